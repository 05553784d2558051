#include "liveops/pinata/PinataEntry.h"

#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "liveops/pinata/PinataPartyAlert.h"
#include "liveops/pinata/PinataPartyWindows.h"

using namespace engine;

namespace {

PinataPartyData& party() { return *DataManager::currentMergeData()->getPinataPartyData(); }

}  // namespace

void PinataEntry::update() {
    showButton(party().isActive(), [] { return PinataPartyMainItem::create(); });
}

bool PinataEntry::check() {
    if (!mayOpen() || !party().isActive()) return false;
    if (party().isExpired()) {
        const bool canPlay = party().getPointCount() > 0 && !party().isClaimAllRewards();
        if (!canPlay || !open()) end(false);
        return true;
    }
    PinataPartyStateAlert* const start =
        party().canAutoShowStart() ? PinataPartyStateAlert::createStartAlert() : nullptr;
    if (!start) return false;
    party().didAutoShowStart();
    save();
    // When the time has run out meanwhile, the chain pays what it owes.
    show(start, [this, start] {
        if (!start->isDidClickPlay() || !open()) resume();
    });
    return true;
}

bool PinataEntry::open() {
    PinataPartyAlert* const window = mayOpen() && party().isActive() ? PinataPartyAlert::create() : nullptr;
    if (!window) return false;
    party().didAutoShowStart();
    party().didAutoShowMain();
    save();
    window->nextPinataCallback = window->smashCallback = window->claimCallback = [this] { update(); };
    show(window, [this] {
        update();
        if (party().isClaimAllRewards() || party().isExpired()) end(party().isClaimAllRewards());
        else resume();
    });
    return true;
}

void PinataEntry::end(bool complete) {
    if (complete) {
        party().didFinished();
        save();
        update();
    }
    show(complete ? PinataPartyStateAlert::createFinishAlert() : PinataPartyStateAlert::createTimeoutAlert(),
         [this] { party().isActive() ? payTheRest() : resume(); });
}

// What the bats that are left would still have won.
void PinataEntry::payTheRest() {
    const Vector<Reward*> rest = party().claimUnclaimedRewards();
    update();
    settle(rest, text("PinataParty.finished"), [this] { resume(); });
}
