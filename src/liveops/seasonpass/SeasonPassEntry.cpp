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

bool SeasonPassEntry::settle() {
    beginSeason();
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
