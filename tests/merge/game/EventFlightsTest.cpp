/*
 * Sends won party points flying to their panel and checks where they land and when the panel
 * counts them. The data gets the points before the flight starts, so the tests can tell the number
 * that is due from the number still shown. SetUp() starts the party before it builds the strip and
 * the flights.
 */
#include "merge/game/EventFlights.h"

#include <optional>

#include "common/Times.h"
#include "data/merge/MergeData.h"
#include "data/merge/PinataPartyData.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "main/SampleScreen.h"
#include "support/StripStand.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr double kHour = 3600;

// A screen and a strip without a kitchen, while a party is on.
class EventFlightsTest : public MainScreenFixture {
protected:
    void SetUp() override {
        MainScreenFixture::SetUp();
        latePlayer();
        open();
        party = DataManager::currentMergeData()->getPinataPartyData();
        ASSERT_TRUE(party->active(deviceTime(), deviceTime() + kHour));
        stand = StripStand::create();
        screen->addChild(stand);
        flights.emplace(*screen, *stand->strip());
    }

    // Bats that the player has won already.
    Ptr<Node> fly(int count) {
        // The data goes first, as the panel is to lag behind it. The bat is taken as the newest
        // child of the screen, and the Ptr keeps it alive after it has left its parent.
        party->addPointCount(count);
        flights->collectPinataPointsAnimation({400, 100}, count, 0);
        return screen->getChildren().last();
    }
    bool isShown(int points) const {
        for (const TDLabelSpriteFrame* const digits : find<TDLabelSpriteFrame>(stand))
            if (digits->getString() == std::to_string(points)) return true;
        return false;
    }

    PinataPartyData* party = nullptr;
    StripStand* stand = nullptr;
    // Optional because it needs the screen and the strip, which exist only once SetUp() has run.
    std::optional<EventFlights> flights;
};

TEST_F(EventFlightsTest, WhatFliesFollowsItsPanelAndIsCountedThere) {
    const MergeLiveOpsPanel* const panel = stand->strip()->getLiveOpsPanel(kPanelPinataParty);
    ASSERT_TRUE(panel);
    const Ptr<Node> bat = fly(1);
    wait(0.5f);
    // Moves the panel in mid-flight, so a target fixed at the start would be missed.
    stand->setPositionX(100);
    EXPECT_FALSE(isShown(party->getPointCount()));
    ASSERT_TRUE(until([&] { return !bat->getParent(); }, 2));
    // The panel's point is converted into the space of the screen, where the bat's own position
    // was set.
    EXPECT_LT(bat->getPosition().distance(screen->convertToNodeSpace(panel->getCollectPosition())), 1);
    EXPECT_TRUE(isShown(party->getPointCount()));
}

TEST_F(EventFlightsTest, WhatFliesToAPanelThatHasGoneVanishes) {
    const Ptr<Node> bat = fly(1);
    wait(0.5f);
    EXPECT_TRUE(bat->isVisible());
    party->didFinished();
    stand->strip()->updatePinataPartyPanel(false);
    frame();
    EXPECT_FALSE(bat->isVisible());
    EXPECT_TRUE(until([&] { return !bat->getParent(); }, 2));
}

}  // namespace
