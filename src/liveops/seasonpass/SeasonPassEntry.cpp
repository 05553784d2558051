#include "liveops/seasonpass/SeasonPassEntry.h"

#include "data/Current.h"
#include "liveops/seasonpass/SeasonPassAlert.h"
#include "liveops/seasonpass/SeasonPassItems.h"
#include "liveops/seasonpass/SeasonPassPurchaseAlert.h"
#include "liveops/seasonpass/SeasonPassWindows.h"

using namespace engine;

void SeasonPassEntry::update() { showButton(current::seasonPass().isActive(), SeasonPassItem::create); }

void SeasonPassEntry::beginSeason() {
    current::seasonPass().checkActive();
    save();
}

bool SeasonPassEntry::check() {
    if (!mayOpen()) return false;
    beginSeason();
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
        beginSeason();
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
    show(SeasonPassRewardsAlert::create(rewards), [this] {
        beginSeason();
        resume();
    });
}
