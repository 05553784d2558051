#include "liveops/seasonpass/SeasonPassEntry.h"

#include "data/Current.h"
#include "data/merge/MergeOrderManager.h"
#include "liveops/seasonpass/SeasonPassAlert.h"
#include "liveops/seasonpass/SeasonPassItems.h"
#include "liveops/seasonpass/SeasonPassPurchaseAlert.h"
#include "liveops/seasonpass/SeasonPassWindows.h"

using namespace engine;

void SeasonPassEntry::update() { showButton(current::seasonPass().isActive(), SeasonPassItem::create); }

// Orders earn other points in another season, and with another pass.
void SeasonPassEntry::refresh() {
    current::seasonPass().checkActive();
    current::orders().updateLiveOpsReward();
    save();
    update();
}

bool SeasonPassEntry::check() {
    if (!mayOpen()) return false;
    refresh();
    SeasonPassData& pass = current::seasonPass();
    if (!pass.isActive()) return false;
    if (pass.isExpired()) {
        finish();
        return true;
    }
    SeasonPassStateAlert* const start =
        pass.canAutoShow() ? SeasonPassStateAlert::createStartAlert() : nullptr;
    if (!start) return false;
    pass.didAutoShow();
    announce(start);
    return true;
}

bool SeasonPassEntry::open() {
    SeasonPassData& pass = current::seasonPass();
    if (!mayOpen() || !pass.isActive()) return false;
    if (pass.isExpired()) {
        finish();
        return true;
    }
    SeasonPassAlert* const window = SeasonPassAlert::create();
    if (!window) return false;
    pass.didAutoShow();
    save();
    show(window, [this, window] {
        refresh();
        if (window->isDidClickPlay() && playCallback) playCallback();
        else resume();
    });
    return true;
}

// --- The end ---

void SeasonPassEntry::finish() {
    current::seasonPass().checkFinished();
    save();
    show(SeasonPassStateAlert::createFinishAlert(), [this] {
        SeasonPassPurchaseAlert* const offer =
            current::seasonPass().canShowFinalVipOffer() ? SeasonPassPurchaseAlert::create(true) : nullptr;
        if (offer) {
            current::seasonPass().didShowFinalVipOffer();
            save();
        }
        show(offer, [this] { settleSeason(); });
    });
}

void SeasonPassEntry::settleSeason() {
    const Vector<Reward*> rewards = current::seasonPass().claimUnclaimedRewards();
    save();
    update();
    show(SeasonPassRewardsAlert::create(rewards), [this] {
        refresh();
        resume();
    });
}
