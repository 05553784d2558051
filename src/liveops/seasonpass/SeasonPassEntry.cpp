#include "liveops/seasonpass/SeasonPassEntry.h"

#include "data/Current.h"
#include "liveops/seasonpass/SeasonPassAlert.h"
#include "liveops/seasonpass/SeasonPassItems.h"
#include "liveops/seasonpass/SeasonPassPurchaseAlert.h"
#include "liveops/seasonpass/SeasonPassWindows.h"

using namespace engine;

void SeasonPassEntry::update() { showButton(current::seasonPass().isActive(), SeasonPassItem::create); }

bool SeasonPassEntry::settle() {
    current::seasonPass().checkActive();
    if (!current::seasonPass().isActive() || !current::seasonPass().isExpired()) return false;
    finish();
    return true;
}

bool SeasonPassEntry::offer() {
    SeasonPassData& pass = current::seasonPass();
    SeasonPassStateAlert* const start =
        pass.canAutoShow() ? SeasonPassStateAlert::createStartAlert() : nullptr;
    if (!start) return false;
    pass.didAutoShow();
    announce(start);
    return true;
}

bool SeasonPassEntry::showWindow() {
    SeasonPassData& pass = current::seasonPass();
    SeasonPassAlert* const window = pass.isActive() ? SeasonPassAlert::create() : nullptr;
    if (!window) return false;
    pass.didAutoShow();
    show(window, [this, window] {
        current::seasonPass().checkActive();
        if (window->isDidClickPlay() && playCallback) playCallback();
        else resume();
    });
    return true;
}

// --- The end ---

void SeasonPassEntry::finish() {
    current::seasonPass().checkFinished();
    showNext(SeasonPassStateAlert::createFinishAlert(), [this] {
        SeasonPassPurchaseAlert* const offer =
            current::seasonPass().canShowFinalVipOffer() ? SeasonPassPurchaseAlert::create(true) : nullptr;
        if (offer) current::seasonPass().didShowFinalVipOffer();
        showNext(offer, [this] { settleSeason(); });
    });
}

void SeasonPassEntry::settleSeason() {
    const Vector<Reward*> rewards = current::seasonPass().claimUnclaimedRewards();
    showNext(SeasonPassRewardsAlert::create(rewards), [this] {
        current::seasonPass().checkActive();
        resume();
    });
}
