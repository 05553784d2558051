#include "liveops/pinata/PinataEntry.h"

#include "data/Current.h"
#include "liveops/pinata/PinataPartyAlert.h"
#include "liveops/pinata/PinataPartyWindows.h"

using namespace engine;
using current::pinataParty;

void PinataEntry::update() {
    showButton(pinataParty().isActive(), [] { return PinataPartyMainItem::create(); });
}

// Bats that are left can still be used.
bool PinataEntry::settle() {
    if (!pinataParty().isActive() || !pinataParty().isExpired()) return false;
    const bool canPlay = pinataParty().getPointCount() > 0 && !pinataParty().isClaimAllRewards();
    if (!canPlay || !showWindow()) end(false);
    return true;
}

bool PinataEntry::offer() {
    if (!pinataParty().isActive() || !pinataParty().canAutoShowStart()) return false;
    PinataPartyStateAlert* const start = PinataPartyStateAlert::createStartAlert();
    if (!start) return false;
    pinataParty().didAutoShowStart();
    announce(start);
    return true;
}

bool PinataEntry::showWindow() {
    PinataPartyAlert* const window = pinataParty().isActive() ? PinataPartyAlert::create() : nullptr;
    if (!window) return false;
    pinataParty().didAutoShowStart();
    pinataParty().didAutoShowMain();
    show(window, [this] {
        if (pinataParty().isClaimAllRewards() || pinataParty().isExpired())
            end(pinataParty().isClaimAllRewards());
        else resume();
    });
    return true;
}

void PinataEntry::end(bool complete) {
    if (complete) pinataParty().didFinished();
    showNext(
        complete ? PinataPartyStateAlert::createFinishAlert() : PinataPartyStateAlert::createTimeoutAlert(),
        [this] { pinataParty().isActive() ? payTheRest() : resume(); });
}

// What the bats that are left would still have won.
void PinataEntry::payTheRest() {
    const Vector<Reward*> rest = pinataParty().claimUnclaimedRewards();
    showRewards(rest, text("PinataParty.finished"), [this] { resume(); });
}
