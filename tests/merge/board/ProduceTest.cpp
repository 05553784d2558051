#include "common/EventManager.h"
#include "config/MergeConfig.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemProduce.h"
#include "data/player/EnergyData.h"
#include "support/BoardFixture.h"
#include "support/Tables.h"

using namespace engine;

namespace {

constexpr int kCharge = 3600;  // seconds, more than any generator of these tests needs

// Kinds of generators that the pack has not: one that fills its surroundings, one that goes, one that falls.
constexpr char kItems[] = R"([
    {"ItemID": 601, "Type": {"CategoryID": 6, "MaxLevel": 8}, "Levels": [
        {"Produce": {"ProduceType": 2, "Capacity": 5, "MaxCapacity": 5, "ChargeCD": 60,
                     "Rule": [{"DropID": 1001, "Rate": 1}]}}]},
    {"ItemID": 701, "Type": {"CategoryID": 6, "MaxLevel": 8}, "Levels": [
        {"Produce": {"ProduceType": 3, "Capacity": 1, "Rule": [{"DropID": 1001, "Rate": 1}]}},
        {"Level": 2},
        {"Level": 3, "Produce": {"ProduceType": 4, "Capacity": 1, "Rule": [{"DropID": 1001, "Rate": 1}]}}]},
    {"ItemID": 1001, "Type": {"CategoryID": 7, "MaxLevel": 8}, "Levels": [{}, {"Level": 2}]}])";

struct ProduceTest : BoardFixture {
    EnergyData& energy() { return *user->getEnergyData(); }
    std::size_t count() const { return page->getItemDatas().size(); }
    void empty(Tile tile) {
        while (item(tile)->canProduce()) item(tile)->didProduce();
        node(tile)->updateNode();
    }
};

TEST_F(ProduceTest, AGeneratorGivesAtEveryTapAsLongAsThereIsWhatItNeeds) {
    open({{601, 2}});
    tapTile({0, 0});
    for (int taps = 1; taps <= 5; ++taps) {
        tapTile({0, 0});
        EXPECT_EQ(count(), 1u + taps) << "also while others are on their way";
    }
    EXPECT_EQ(stand->heard("showOrderNeedReminder"), 5);
    rest();
    expectAgreement();

    empty({0, 0});
    tapTile({0, 0});
    EXPECT_EQ(stand->heard("showTip2"), 1);
    ASSERT_TRUE(board->onItemDidDiamondsSkip(node({0, 0})));
    rest();
    energy().use(energy().getEnergys(), true);
    tapTile({0, 0});
    EXPECT_EQ(stand->heard("onOutOfEnergy"), 1);
    EXPECT_EQ(count(), 6u);

    energy().add(5, true);
    std::vector<Spot> full(63, {1005, 1});
    full[0] = {601, 2};
    open(full);
    tapTwice({0, 0});
    EXPECT_EQ(stand->heard("showTip1"), 1);
    EXPECT_EQ(energy().getEnergys(), 5);
}

TEST_F(ProduceTest, AWatchedVideoAlsoRefillsWhatHasChargedMeanwhile) {
    open({{601, 2}});
    empty({0, 0});
    frame(kCharge);
    const int charged = item({0, 0})->getTotalCapacity();
    ASSERT_GT(charged, 0);
    board->onItemDidVideoSkip(item({0, 0}));
    EXPECT_GT(item({0, 0})->getTotalCapacity(), charged);
    rest();
    expectAgreement();
}

TEST_F(ProduceTest, AGeneratorComesBackToLifeWithItsTimer) {
    open({{601, 2}});
    empty({0, 0});
    frame(kCharge);
    frame();
    EXPECT_TRUE(item({0, 0})->canProduce());
    rest();
    EXPECT_EQ(node({0, 0})->getStatus(), kItemStatusIdle);

    empty({0, 0});
    down(place({0, 0}));
    frame();
    move(place({2, 2}));
    frame(kCharge);
    move(place({3, 3}));
    EXPECT_LT(node({0, 0})->getPosition().distance(board->getTilePosition(3, 3)), 1)
        << "a timer takes nothing out of the player's hand";
    up(place({3, 3}));
    rest();
    expectAgreement();
    EXPECT_NE(node({3, 3}), nullptr);
}

// Both boards are there while the window of the garden is open in the kitchen.
TEST_F(ProduceTest, TimersOfAnotherBoardMoveNothingHere) {
    open({{1005, 1}});
    EventManager::postEventItemChargeFinished(0, 0);
    EventManager::postEventItemUnlockFinished(0, 0);
    EXPECT_EQ(node({0, 0})->getStatus(), kItemStatusIdle);
}

TEST_F(ProduceTest, OtherGeneratorsFillTheirSurroundingsGoOrFallBack) {
    MergeConfig::shareInstance()->parseItemCfg(tableOf(kItems));
    open({{0, 0},
          {0, 0},
          {0, 0},
          {0, 0},
          {0, 0},
          {0, 0},
          {0, 0},  //
          {0, 0},
          {601, 1},
          {0, 0},
          {0, 0},
          {0, 0},
          {701, 1},
          {701, 3}});
    EXPECT_EQ(count(), 8u) << "from the first moment";
    rest();
    expectAgreement();

    tapTwice({1, 5});
    rest();
    EXPECT_TRUE(!item({1, 5}) || item({1, 5})->getItemID() == 1001);
    tapTwice({1, 6});
    EXPECT_TRUE(holds({1, 6}, 701, 2));
    rest();
    expectAgreement();

    // One from the inventory lies on the page before the board shows it.
    open({{0, 0}, {101, 1}});
    MergeInventoryData& inventory = *DataManager::currentMergeData()->getInventoryData();
    inventory.pushItem(MergeItemData::create(601, 1));
    inventory.reloadItemDatasCache();
    ASSERT_TRUE(inventory.popItem(0));
    ASSERT_TRUE(holds({0, 0}, 601, 1));
    board->onDeleteItemNode(node({0, 1}));
    rest();
    EXPECT_EQ(count(), 1u);
    board->popItemFromInventory();
    rest();
    EXPECT_EQ(count(), 4u);
    expectAgreement();
    MergeConfig::shareInstance()->init();
}

TEST_F(ProduceTest, WhatIsRipeChangesForEnergy) {
    open({{1001, 6}, {1001, 6}});
    frame(kCharge);
    rest();
    tapTwice({0, 0});
    EXPECT_EQ(stand->heard("onShowItemChangeEnsureAlert"), 1) << "no order wants it";
    const int before = energy().getEnergys();
    board->changeItem(node({0, 0}));
    EXPECT_TRUE(holds({0, 0}, 1003, 1));
    EXPECT_EQ(energy().getEnergys(), before - 1);
    rest();
    expectAgreement();

    energy().use(before - 1, true);
    board->changeItem(node({0, 1}));
    EXPECT_TRUE(holds({0, 1}, 1001, 6));
    EXPECT_EQ(stand->heard("onOutOfEnergy"), 1);
}

TEST_F(ProduceTest, AClockDrivesAllGenerators) {
    open({{409, 1}, {409, 1}, {601, 2}, {602, 3}});
    empty({0, 2});
    dragTile({0, 0}, {0, 1});
    EXPECT_EQ(item({0, 1})->getLimitedUses(), 2);
    rest();
    const int charged = item({0, 3})->getTotalCapacity();
    tapTwice({0, 1});
    EXPECT_EQ(item({0, 1})->getLimitedUses(), 1);
    EXPECT_TRUE(item({0, 2})->canProduce());
    EXPECT_GE(item({0, 3})->getTotalCapacity(), charged);
    EXPECT_EQ(node({0, 2})->getStatus(), kItemStatusBusy);
    rest();
    tapTwice({0, 1});
    EXPECT_EQ(item({0, 1})->getLimitedUses(), 1) << "no generator rests any more";
    EXPECT_EQ(stand->heard("showTip10"), 1);
    empty({0, 2});
    tapTwice({0, 1});
    EXPECT_EQ(item({0, 1}), nullptr);
    rest();
    expectAgreement();
    EXPECT_EQ(node({0, 2})->getStatus(), kItemStatusIdle);
}

}  // namespace
