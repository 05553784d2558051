/*
 * Posts events through EventManager and reads their payloads in listeners on the shared event
 * centre, then checks the text form and key of tile positions. The listeners write to local
 * variables that are compared right after the posts, so delivery has to finish before a post
 * returns.
 */
#include <gtest/gtest.h>

#include "common/EventManager.h"
#include "common/MergeTilePos.h"
#include "engine/base/Create.h"
#include "framework/event/TDEventCenter.h"
#include "framework/value/TDNumber.h"

using namespace tandrel2d;

TEST(Events, CarryTheirPayload) {
    // One owner for both listeners lets a single removeListener drop them; they capture locals by
    // reference and must not outlive the test.
    const auto owner = engine::make<engine::Ref>();
    auto* center = TDEventCenter::sharedInstance();
    int row = -1, col = -1, boost = -1;
    center->addListener(EventManager::kEventItemBubbleDisappear, owner, [&](TDEvent* event) {
        const auto* tile = dynamic_cast<MergeTilePos*>(event->getUserData());
        ASSERT_NE(tile, nullptr);
        row = tile->getRow();
        col = tile->getCol();
    });
    center->addListener(EventManager::kEventActivatedEnergyBoost, owner, [&](TDEvent* event) {
        const auto* number = dynamic_cast<TDNumber*>(event->getUserData());
        ASSERT_NE(number, nullptr);
        boost = number->intValue();
    });
    EventManager::postEventItemBubbleDisappear(3, 5);
    EventManager::postEventActivatedEnergyBoost(4);
    EventManager::postEventUpdatedCoin();
    EXPECT_EQ(row, 3);
    EXPECT_EQ(col, 5);
    EXPECT_EQ(boost, 4);
    center->removeListener(owner);
}

TEST(TilePosition, ReadsItsTextForm) {
    EXPECT_TRUE(MergeTilePos::createWithString("3,4")->isEqual(3, 4));
    EXPECT_TRUE(MergeTilePos::createWithString("3,4,9")->isEqual(3, 4));
    EXPECT_TRUE(MergeTilePos::createWithString("a,2")->isEqual(0, 2));
    EXPECT_EQ(MergeTilePos::createWithString("3"), nullptr);
    // The key is row times 14 plus column: 8 * 14 + 6 = 118.
    EXPECT_EQ(MergeTilePos::create(8, 6)->getTilePosKey(), 118);
    EXPECT_EQ(MergeTilePos::create(1, 0)->getTilePosKey(), 14);
}
