#include "common/Times.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "debug/Gallery.h"
#include "debug/Shelf.h"
#include "liveops/minimerge/MiniMergeCollectionAlert.h"
#include "liveops/minimerge/MiniMergeMainAlert.h"
#include "liveops/minimerge/MiniMergeWindows.h"
#include "liveops/pinata/PinataPartyAlert.h"
#include "liveops/pinata/PinataPartyWindows.h"

using namespace engine;

namespace {

constexpr double kTwoDays = 2 * 86400;

// In the middle of a party.
void startPinataParty() {
    PinataPartyData& party = current::pinataParty();
    party.active(deviceTime(), deviceTime() + kTwoDays);
    party.addPointCount(200);
    while (party.getIndex() < 3 || party.getSmashCount() < 10)
        if (!party.didClaimReward()) party.smashPinata();
    party.setSmashBoost(10);
}

template <class T>
std::function<Node*()> inPinataParty(T* (*create)()) {
    return [create] {
        startPinataParty();
        return create();
    };
}

void startMiniMerge() {
    MergeConfig::shareInstance()->initConfig();
    MiniMergeData& event = current::miniMerge();
    event.active(deviceTime(), deviceTime() + kTwoDays);
    event.didShowHelp();
    for (int level = 1; level <= 4; ++level) {
        event.checkItemCollection(kItemMiniMerge, level, kCollectionCollected);
        event.didUnlockItem(kItemMiniMerge, level);
        event.addItem(level, 1);
    }
    event.claimCollectionItem(kItemMiniMerge, 1);
}

template <class T>
std::function<Node*()> inMiniMerge(T* (*create)()) {
    return [create] {
        startMiniMerge();
        return create();
    };
}

Node* miniMergeButtons() {
    startMiniMerge();
    const auto nothing = [](Ref*) {};
    return Shelf::create()
        ->row({MiniMergeMainItem::create()}, 500)
        ->row({MiniMergePanel::create(nothing)}, 700);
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
        {"MiniMerge", inMiniMerge(MiniMergeMainAlert::create)},
        {"MiniMergeBook", inMiniMerge(MiniMergeCollectionAlert::create)},
        {"MiniMergeButtons", miniMergeButtons},
        {"MiniMergeFinal", inMiniMerge(MiniMergeFinalAlert::create)},
        {"MiniMergeFinish", inMiniMerge(MiniMergeStateAlert::createFinishAlert)},
        {"MiniMergeHelp", MiniMergeHelpAlert::create},
        {"MiniMergeStart", inMiniMerge(MiniMergeStateAlert::createStartAlert)},
        {"PinataButtons", pinataButtons},
        {"PinataParty", inPinataParty(PinataPartyAlert::create)},
        {"PinataPartyFinish", inPinataParty(PinataPartyStateAlert::createFinishAlert)},
        {"PinataPartyHelp", PinataPartyHelpAlert::create},
        {"PinataPartyStart", inPinataParty(PinataPartyStateAlert::createStartAlert)},
        {"PinataPartyTimeout", inPinataParty(PinataPartyStateAlert::createTimeoutAlert)},
    };
}
