#include "liveops/pinata/PinataEntry.h"

#include "data/Current.h"
#include "liveops/pinata/PinataPartyAlert.h"
#include "liveops/pinata/PinataPartyWindows.h"

using namespace engine;
using current::pinataParty;

void PinataEntry::update() {
    showButton(pinataParty().isActive(), [] { return PinataPartyMainItem::create(); });
}

bool PinataEntry::check() {
    if (!mayOpen() || !pinataParty().isActive()) return false;
    if (pinataParty().isExpired()) {
        const bool canPlay = pinataParty().getPointCount() > 0 && !pinataParty().isClaimAllRewards();
        if (!canPlay || !open()) end(false);
        return true;
    }
    PinataPartyStateAlert* const start =
        pinataParty().canAutoShowStart() ? PinataPartyStateAlert::createStartAlert() : nullptr;
    if (!start) return false;
    pinataParty().didAutoShowStart();
    announce(start);
    return true;
}

bool PinataEntry::open() {
    PinataPartyAlert* const window =
        mayOpen() && pinataParty().isActive() ? PinataPartyAlert::create() : nullptr;
    if (!window) return false;
    pinataParty().didAutoShowStart();
    pinataParty().didAutoShowMain();
    save();
    show(window, [this] {
        if (pinataParty().isClaimAllRewards() || pinataParty().isExpired())
            end(pinataParty().isClaimAllRewards());
        else resume();
    });
    return true;
}

void PinataEntry::end(bool complete) {
    if (complete) {
        pinataParty().didFinished();
        save();
    }
    show(complete ? PinataPartyStateAlert::createFinishAlert() : PinataPartyStateAlert::createTimeoutAlert(),
         [this] { pinataParty().isActive() ? payTheRest() : resume(); });
}

// What the bats that are left would still have won.
void PinataEntry::payTheRest() {
    const Vector<Reward*> rest = pinataParty().claimUnclaimedRewards();
    settle(rest, text("PinataParty.finished"), [this] { resume(); });
}
