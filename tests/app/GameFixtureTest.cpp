#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/menu/Menu.h"
#include "support/GameFixture.h"

using namespace engine;

TEST_F(GameFixture, PlaysWithTheScreen) {
    int pressed = 0;
    const auto item = [&](Vec2 at) {
        MenuItem* item = MenuItem::create([&](Ref*) { ++pressed; });
        item->setContentSize({60, 40});
        item->setPosition(at);
        return item;
    };
    MenuItem *left = item({-100, 0}), *right = item({100, 0});
    show(Menu::create({left, right}));
    tap(left);
    EXPECT_EQ(pressed, 1);
    drag(left, right);
    EXPECT_EQ(pressed, 2) << "the menu presses what the finger leaves";

    left->scheduleOnce("late", 1, [&](float) { ++pressed; });
    EXPECT_FALSE(until([&] { return pressed == 3; }, 0.5f));
    EXPECT_TRUE(until([&] { return pressed == 3; }));
}

TEST_F(GameFixture, HasPlayersToBeginWith) {
    latePlayer();
    const MergeData* merge = DataManager::currentMergeData();
    EXPECT_EQ(merge->getOrderLevel(), 60);
    EXPECT_FALSE(merge->getOrderManager()->getOrderDatas().empty());
    EXPECT_TRUE(DataManager::currentMergeData()->getTilePageData()->isBoardFull());

    newPlayer();
    EXPECT_EQ(DataManager::currentMergeData()->getOrderLevel(), 1);
    EXPECT_EQ(DataManager::currentMergeData()->getOrderManager()->getOrderDatas().size(), 1);
}
