#include "config/MergeConfig.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MiniMergeData.h"
#include "data/player/EnergyData.h"
#include "support/BoardFixture.h"

using namespace engine;

namespace {

struct LeavingTest : BoardFixture {
    MergeInventoryData& inventory() { return *user->getMergeData()->getInventoryData(); }
    void addInventoryButton() { stand->inventoryButton = {0, 0, 60, 60}; }
    void store(Tile tile) { drag(place(tile), {30, 30}, 0.1f); }
};

TEST_F(LeavingTest, CoinsAreCollected) {
    open({{101, 2}, {101, 1, kItemLockedMergeable}});
    const int coins = user->getCoinData()->getRealValue();
    const int worth = MergeConfig::shareInstance()->getItemCfg(101, 2)->getRewardValue();
    ASSERT_GT(worth, 0);
    tapTwice({0, 0});
    EXPECT_EQ(user->getCoinData()->getRealValue(), coins + worth);
    EXPECT_EQ(stand->heard("onCollectItemAction"), 1);
    EXPECT_FALSE(board->collectItem(node({0, 1})));
    rest();
    expectAgreement();
}

TEST_F(LeavingTest, WhatIsSoldInTheMiddleOfAMergeComesBackWhole) {
    open({{1001, 6}, {1001, 6}});
    dragTile({0, 0}, {0, 1});
    wait(0.3f);
    const Ptr<MergeItemNode> sold = node({0, 1});
    board->onSellItemNode(sold);
    rest();
    EXPECT_TRUE(board->onCancelItemNode(sold));
    expectFreshLooks();
}

TEST_F(LeavingTest, ASaleCanBeUndoneUntilItsEnergyIsSpent) {
    open({{1001, 8}});
    const int energy = user->getEnergyData()->getEnergys();
    const Ptr<MergeItemNode> sold = node({0, 0});
    const int price = item({0, 0})->getSellPrice();
    ASSERT_GT(price, 0);
    board->onSellItemNode(sold);
    board->onSellItemNode(sold);
    EXPECT_EQ(user->getEnergyData()->getEnergys(), energy + price);
    EXPECT_TRUE(board->onCancelItemNode(sold)) << "while it still vanishes";
    EXPECT_EQ(user->getEnergyData()->getEnergys(), energy);
    rest();
    expectAgreement();
    EXPECT_EQ(node({0, 0}), sold);

    board->onSellItemNode(sold);
    rest();
    user->getEnergyData()->use(user->getEnergyData()->getEnergys(), true);
    EXPECT_FALSE(board->onCancelItemNode(sold));
    EXPECT_EQ(stand->heard("onOutOfEnergy"), 1);
    expectAgreement();
    user->getEnergyData()->add(price, true);
    EXPECT_TRUE(board->onCancelItemNode(sold));
    rest();
    expectAgreement();
    board->onDeleteItemNode(sold);
    rest();
    EXPECT_EQ(page->getItemDatas().size(), 0u);
}

TEST_F(LeavingTest, TheInventoryTakesAndGivesBack) {
    open({{1001, 1}, {1001, 2}, {407, 1}});
    addInventoryButton();
    store({0, 0});
    EXPECT_EQ(item({0, 0}), nullptr);
    EXPECT_EQ(inventory().getItemCount(1001, 1), 1);
    EXPECT_EQ(stand->heard("onPushItemToInventory"), 1);
    tapTwice({0, 2});
    store({0, 2});
    rest();
    EXPECT_EQ(stand->heard("showTip9"), 1) << "a box that unlocks stays";
    while (!inventory().isInventoryFull()) inventory().pushItem(MergeItemData::create(1005, 1));
    store({0, 1});
    rest();
    EXPECT_EQ(stand->heard("showTip8"), 1);
    EXPECT_TRUE(holds({0, 1}, 1001, 2));

    inventory().reloadItemDatasCache();
    ASSERT_TRUE(inventory().popItem(0));
    board->popItemFromInventory();
    rest();
    expectAgreement();
    EXPECT_EQ(page->getItemDatas().size(), 3u);

    const Ptr<MergeItemData> won = MergeItemData::create(601, 2);
    won->setPos(5, 5);
    board->onPopTempInventory(won, {});
    EXPECT_TRUE(holds({5, 5}, 601, 2));
    rest();
    expectAgreement();
}

// The screen was left before it could let the item appear; the next one finds it lying there.
TEST_F(LeavingTest, WhatCameOutOfTheInventoryComesOnce) {
    open({{1001, 3}});
    inventory().pushItem(MergeItemData::create(1001, 1));
    inventory().reloadItemDatasCache();
    ASSERT_TRUE(inventory().popItem(0));
    open(page);
    board->onSellItemNode(node({0, 1}));
    rest();
    board->popItemFromInventory();
    rest();
    EXPECT_FALSE(node({0, 1})) << "it was sold";
    expectAgreement();
}

TEST_F(LeavingTest, OrdersTakeTheirItemsInTheOrderOfTheTiles) {
    open({{1001, 3}, {1005, 1}, {1001, 3}, {1001, 3}});
    const Ptr<MergeOrderData> order = make<MergeOrderData>(nullptr, 1, kOrderDifficultyEasy, kOrderMain);
    order->addOrderItems(make<MergeOrderItem>(nullptr, 1001, 3, 2));
    user->getMergeData()->getOrderManager()->addNewOrder(order);
    const std::optional<MergeRules::Serving> serving = MergeRules(page).planServing(order);
    ASSERT_TRUE(serving);
    const Ptr<MergeItemNode> served = node({0, 2});

    EXPECT_TRUE(board->submitOrder(order, *serving, [](int) { return Vec2{200, 700}; }).isAccepted);
    EXPECT_EQ(page->getItemCount(1001, 3), 1);
    rest();
    EXPECT_FALSE(served->getParent());
    EXPECT_TRUE(holds({0, 3}, 1001, 3));
    expectAgreement();
}

TEST_F(LeavingTest, TheEndOfARoundClearsItsItemsAlsoFromTheHand) {
    open({{1501, 1}, {1501, 1}, {1001, 1}});
    down(place({0, 0}));
    frame();
    move(place({3, 3}));
    EXPECT_EQ(board->removeItems(1501).size(), 2);
    move(place({4, 4}));
    up(place({4, 4}));
    rest();
    expectAgreement();
    EXPECT_EQ(page->getItemDatas().size(), 1u);
}

TEST_F(LeavingTest, AnEventsBoardGivesWhatItsItemsHold) {
    const Ptr<MiniMergeTilePage> event = MiniMergeTilePage::create(make<tandrel2d::TDCodingMark>());
    BoardStand::fill(event, {{5002, 1}, {5002, 1}, {301, 1}, {101, 3}});
    open(event);
    dragTile({0, 0}, {0, 1});
    const std::size_t before = event->getItemDatas().size();
    rest();
    expectAgreement();
    EXPECT_GE(event->getItemDatas().size(), before);
    tapTwice({0, 2});
    EXPECT_EQ(stand->heard("onCollectLiveOpsItemAction"), 1);
    EXPECT_TRUE(user->getMergeData()->getTempInventoryData()->hasTempRewards() ||
                user->getMergeData()->getTempInventoryData()->containItem(301, 1));
    tapTwice({0, 3});
    EXPECT_EQ(stand->heard("onCollectItemAction"), 1);
    rest();
    expectAgreement();
}

}  // namespace
