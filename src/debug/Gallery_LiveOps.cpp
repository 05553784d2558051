#include "common/Times.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "debug/Gallery.h"
#include "debug/Shelf.h"
#include "liveops/pinata/PinataPartyAlert.h"
#include "liveops/pinata/PinataPartyAlerts.h"

using namespace engine;

namespace {

constexpr double kTwoDays = 2 * 86400;

// In the middle of a party.
void startPinataParty() {
    PinataPartyData* const party = DataManager::currentMergeData()->getPinataPartyData();
    party->active(deviceTime(), deviceTime() + kTwoDays);
    party->addPointCount(200);
    while (party->getIndex() < 3 || party->getSmashCount() < 10)
        if (!party->didClaimReward()) party->smashPinata();
    party->setSmashBoost(10);
}

template <class T>
std::function<Node*()> inPinataParty(T* (*create)()) {
    return [create] {
        startPinataParty();
        return create();
    };
}

Node* pinataButtons() {
    startPinataParty();
    Shelf* const shelf = Shelf::create();
    shelf->load("MainMenuLayer/MainMenuLayer");
    const auto nothing = [](Ref*) {};
    return shelf->row({PinataPartyMainItem::create()}, 500)->row({PinataPartyPanel::create(nothing)}, 1200);
}

}  // namespace

std::vector<GalleryEntry> Gallery::liveOps() {
    return {
        {"PinataButtons", pinataButtons},
        {"PinataParty", inPinataParty(PinataPartyAlert::create)},
        {"PinataPartyFinish", inPinataParty(PinataPartyStateAlert::createFinishAlert)},
        {"PinataPartyHelp", PinataPartyHelpAlert::create},
        {"PinataPartyStart", inPinataParty(PinataPartyStateAlert::createStartAlert)},
        {"PinataPartyTimeout", inPinataParty(PinataPartyStateAlert::createTimeoutAlert)},
    };
}
