#include <algorithm>
#include <set>

#include "common/EventManager.h"
#include "config/MergeConfig.h"
#include "config/MissionCfg.h"
#include "data/ReadBack.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTilePageData.h"
#include "framework/event/TDEventCenter.h"
#include "support/MergeTables.h"
#include "support/Tables.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// Level 1 comes in two waves. The orders of level 2 wait for each other.
constexpr char kOrders[] = R"({
    "1": [{"ID": 1, "RoleIDs": 3, "OrderItems": "1001_2", "RewardCoins": 10, "RewardItems": "301_1"},
          {"ID": 2, "OrderItems": "1005_1_3|1001_1", "RewardCoins": 7},
          {"ID": 3, "PreIDs": "1_2", "OrderItems": "2001_1", "RewardCoins": 50}],
    "2": [{"ID": 1, "PreIDs": "2", "OrderItems": "1001_1"}, {"ID": 2, "PreIDs": "1_9", "OrderItems": "1001_1"}],
    "8": [{"ID": 1, "OrderItems": "1001_1", "RewardCoins": 5},
          {"ID": 2, "PreIDs": "1", "OrderItems": "1001_1"}]})";

using Ids = std::vector<int>;

class OrderTest : public MergeTables {
protected:
    static void SetUpTestSuite() {
        MergeTables::SetUpTestSuite();
        MergeConfig::shareInstance()->parseOrderCfg(rowOf(kOrders));
    }

    MergeOrderManager& orders = *player.merge->getOrderManager();
    MergeTilePageData& page = *player.merge->getTilePageData();
    MergeInventoryData& inventory = *player.merge->getInventoryData();
    MergeRules rules{&page};

    static Ids ids(const MergeOrderManager::Orders& list) {
        Ids found;
        for (const MergeOrderData* order : list) found.push_back(order->getOrderID());
        return found;
    }

    MergeItemData* put(ItemID itemID, int itemLevel = 1) {
        const Ptr<MergeItemData> made = item(itemID, itemLevel);
        const MergeTilePos* tile = page.getEmptyTilePos(false);
        made->setPos(tile->getRow(), tile->getCol());
        page.setItemData(made);
        return made;
    }
    void store(ItemID itemID, int itemLevel = 1) { inventory.pushItem(item(itemID, itemLevel)); }

    // A customer who wants these items, one of each entry.
    MergeOrderData* ask(std::initializer_list<std::pair<ItemID, int>> items, int id = 90) {
        const Ptr<MergeOrderData> order = make<MergeOrderData>(nullptr, id, kOrderDifficultyNone, kOrderMain);
        for (const auto& [itemID, level] : items)
            order->addOrderItems(make<MergeOrderItem>(nullptr, itemID, level, 1));
        orders.addNewOrder(order);
        return order;
    }
    void recount() { orders.updateOrderItemIndexs(); }
    bool serve(MergeOrderData* order) {
        recount();
        const auto plan = rules.planServing(order);
        return plan && rules.serve(order, *plan).isAccepted;
    }
};

TEST_F(OrderTest, RewardsOfEventsComeAndGo) {
    TDCodingMark* const mark = makePooled<TDCodingMark>();
    MergeOrderData order(mark, MergeConfig::shareInstance()->getOrderCfgs(1)[1]);
    EXPECT_EQ(order.getOrderItems()[1]->getRequiredCount(), 1) << "a new order asks for one of each";
    order.setSeasonPassReward(5);
    order.setPinataPartyReward(2);
    order.setMiniMergeReward(3, 4);
    order.coderCompleted();
    order.setSeasonPassReward(5);
    EXPECT_FALSE(order.isCoderNeed()) << "the same points change nothing";
    order.setSeasonPassReward(7);
    EXPECT_EQ(order.getRewardCount(kOrderRewardSeasonPass), 7);

    order.syncMainOrderConfig(MergeConfig::shareInstance()->getOrderCfgs(1)[1]);
    EXPECT_EQ(order.getOrderItems()[1]->getRequiredCount(), 3) << "after a repair as many as the table says";
    std::vector<int> types;
    for (const MergeOrderReward* reward : order.getOrderRewards()) types.push_back(reward->getRewardType());
    EXPECT_EQ(types, (std::vector<int>{kOrderRewardCoins, kOrderRewardPinataParty, kOrderRewardMiniMerge,
                                       kOrderRewardSeasonPass}));
    order.setMiniMergeReward(2, 0);
    order.setSeasonPassReward(0);
    order.setPinataPartyReward(0);
    EXPECT_EQ(order.getOrderRewards().size(), 1);
}

TEST_F(OrderTest, CustomersComeInWaves) {
    EXPECT_EQ(ids(orders.checkNewOrders()), (Ids{1, 2}));
    EXPECT_TRUE(orders.checkNewOrders().empty());
    EXPECT_EQ(orders.getOrderDatas()[0]->getOrderRoleID(), 3) << "as the table says";
    EXPECT_EQ(player.merge->getItemCollection()->getItemCollection(1005, 1), kCollectionSeen);

    put(1001, 2);
    ASSERT_TRUE(serve(orders.getOrderDatas()[0]));
    EXPECT_TRUE(orders.checkNewOrders().empty());
    EXPECT_FALSE(orders.checkUpgrade());
    put(1005);
    put(1001);
    ASSERT_TRUE(serve(orders.getOrderDatas()[0]));
    EXPECT_EQ(ids(orders.checkNewOrders()), Ids{3});
    put(2001);
    ASSERT_TRUE(serve(orders.getOrderDatas()[0]));
    EXPECT_EQ(player.missions[kMissionServeOrder], 3);
    ASSERT_TRUE(orders.checkUpgrade());
    orders.upgradeOrderLevel(2);
    EXPECT_EQ(player.missions[kMissionOrderLevel], 1);
    EXPECT_EQ(orders.getFinishedOrderCount(), 0);
}

TEST_F(OrderTest, AFireWhoseCustomerWasAloneGoesOnWithTheNextOne) {
    FlambeModeData& fire = *player.merge->getFlambeModeData();
    fire.active(CookLevelCfg::kCombeRelay);
    orders.checkNewOrders();
    put(1001, 2);
    put(1005);
    put(1001);
    ASSERT_TRUE(serve(orders.getOrderDatas()[0]));
    ASSERT_TRUE(fire.isOrderIDAccelerated(2));
    pass(600);
    ASSERT_TRUE(serve(orders.getOrderDatas()[0]));

    fire.coderCompleted();
    Ref listener;
    int told = 0;
    TDEventCenter::sharedInstance()->addListener(EventManager::kEventCheckFlambeMode, &listener,
                                                 [&](TDEvent*) { ++told; });
    ASSERT_EQ(ids(orders.checkNewOrders()), Ids{3});
    TDEventCenter::sharedInstance()->removeListener(&listener);
    EXPECT_TRUE(fire.isOrderIDAccelerated(3));
    EXPECT_TRUE(fire.isItemAccelerated(501)) << "the pan of his dish";
    EXPECT_TRUE(fire.isCoderNeed());
    EXPECT_EQ(told, 1) << "the board shows who burns";
    EXPECT_EQ(fire.getRemainBoostSeconds(), 6600);
}

TEST_F(OrderTest, OrdersThatWaitForEachOtherComeAllTheSame) {
    player.merge->orderUpgrade(2);
    for (const int id : {1, 2}) {
        ASSERT_EQ(ids(orders.checkNewOrders()), Ids{id});
        put(1001);
        ASSERT_TRUE(serve(orders.getOrderDatas()[0]));
    }
    EXPECT_TRUE(orders.checkUpgrade());
}

TEST_F(OrderTest, SomeLevelsWaitForARestaurant) {
    player.merge->orderUpgrade(8);
    const int cost = player.restaurants->getCurrentStepCfg()->getCoinConsume();
    player.coins->init(cost);
    EXPECT_TRUE(orders.isOrderLocked());
    EXPECT_EQ(orders.getOrderLockRestaurantID(), 1);
    EXPECT_TRUE(orders.checkNewOrders().empty());

    // What was built is forgotten, and its coins are spent.
    player.coins->init(cost - 5);
    EXPECT_EQ(ids(orders.checkNewOrders()), Ids{1});
    EXPECT_TRUE(orders.isOrderLocked()) << "this customer brings the rest";
    player.coins->init(0);
    EXPECT_FALSE(orders.isOrderLocked());
}

TEST_F(OrderTest, EveryCustomerIsSomebodyElse) {
    std::set<RoleID> roles;
    for (int i = 0; i < 8; ++i) roles.insert(ask({{1001, 1}}, 50 + i)->getOrderRoleID());
    EXPECT_EQ(roles.size(), 8u);
    orders.getOrderDatas()[4]->setStatus(kOrderServed);
    EXPECT_EQ(orders.getRandomRoleID(), orders.getOrderDatas()[4]->getOrderRoleID());
}

// --- Serving

TEST_F(OrderTest, TakesItemsFromTheBoardFirst) {
    MergeOrderData* const order = ask({{1001, 1}, {1001, 1}, {1005, 1}});
    MergeItemData* const onBoard = put(1001);
    put(1005);
    recount();
    EXPECT_EQ(order->getStatus(), kOrderIncomplete);
    EXPECT_TRUE(order->getOrderItems()[1]->isNeedMore()) << "the first of the two has taken the only one";
    EXPECT_FALSE(rules.planServing(order));

    store(1001);
    store(1001);
    recount();
    EXPECT_EQ(order->getStatus(), kOrderReady);
    const auto plan = rules.planServing(order);
    ASSERT_TRUE(plan);
    EXPECT_EQ(plan->fromBoard[0].first(), onBoard);
    EXPECT_EQ(plan->fromInventory, (std::vector<int>{0, 1, 0}));
    EXPECT_TRUE(rules.serve(order, *plan).isAccepted);
    EXPECT_EQ(page.getItemDatas().size(), 0);
    EXPECT_EQ(inventory.getItemCount(1001, 1), 1);
}

TEST_F(OrderTest, PaysCoinsAndItems) {
    orders.checkNewOrders();
    put(1001, 2);
    recount();
    const Ptr<MergeOrderData> order = orders.getOrderDatas()[0];
    const MergeRules::Served served = rules.serve(order, *rules.planServing(order));
    ASSERT_EQ(served.rewards.size(), 2);
    EXPECT_EQ(served.rewards[0]->getItemID(), 301);
    EXPECT_EQ(served.rewards[1]->getCount(), 10);
    EXPECT_EQ(player.rewards.size(), 2);
    EXPECT_TRUE(order->isServed());
    EXPECT_FALSE(rules.serve(order, {}).isAccepted) << "nobody is served twice";
    EXPECT_EQ(player.rewards.size(), 2);
}

// --- What orders need

TEST_F(OrderTest, KnowsWhatIsStillToBeMade) {
    ask({{2001, 1}}, 50);
    ask({{2001, 1}}, 51);
    ask({{2001, 1}}, 52);
    put(2001);
    recount();
    EXPECT_EQ(orders.getUncookedDishIndexs(1005, 1).size(), 2u) << "two of three dishes are missing";
    EXPECT_EQ(orders.getRequiredCookwareIDs(1005, 1), std::vector<ItemID>{501});
    EXPECT_TRUE(orders.getProduceHintItemIndexs().empty()) << "each of them alone could be served";
    EXPECT_TRUE(orders.isCheckedItemIndex(2001, 1));
    EXPECT_TRUE(orders.isNeededDish(2001, 1));
    EXPECT_TRUE(orders.isOrderDish(1005, 1)) << "it goes into one";

    // An egg that lies in a pan already is as good as used.
    MergeItemData* const pan = put(501);
    rules.addIngredient(put(1005), pan);
    recount();
    EXPECT_EQ(orders.getUncookedDishIndexs(1005, 1).size(), 1u);

    // So is one in a dish whose pan was put away.
    for (int i = 0; i < 2; ++i) rules.addIngredient(put(1001, 2), pan);
    ASSERT_TRUE(rules.startCooking(pan));
    for (const bool isStored : {false, true}) {
        if (isStored) rules.store(pan);
        recount();
        EXPECT_EQ(orders.getUncookedDishIndexs(1005, 1).size(), 1u) << isStored;
    }
}

// A dish that goes into itself, and generators that make each other.
TEST_F(OrderTest, TablesThatLoopAnswerAllTheSame) {
    MergeConfig::shareInstance()->parseItemCfg(tableOf(R"([
        {"ItemID": 501, "Type": {"CategoryID": 5, "MaxLevel": 3}, "Levels": [{"Cookware": {}}]},
        {"ItemID": 1001, "Type": {"CategoryID": 7, "MaxLevel": 2}, "Levels": [
            {"Produce": {"ProduceType": 12, "Capacity": 1, "Rule": [{"DropID": 1002, "Rate": 1}]}}]},
        {"ItemID": 1002, "Type": {"CategoryID": 7, "MaxLevel": 2}, "Levels": [
            {"Produce": {"ProduceType": 12, "Capacity": 1, "Rule": [{"DropID": 1001, "Rate": 1}]}}]},
        {"ItemID": 2001, "Type": {"CategoryID": 8, "MaxLevel": 1}, "Levels": [{"Dish": {"CookwareID": 501,
            "CookTime": 1, "Recipes": [{"IngredientID": 1001}, {"IngredientID": 2001}]}}]}])"));
    MergeOrderData* const order = ask({{2001, 1}, {1002, 1}});
    put(501);
    recount();
    EXPECT_TRUE(orders.isNeededIngredientIndex(1001, 1));
    EXPECT_TRUE(orders.isOrderDish(1001, 1));
    EXPECT_FALSE(orders.isOrderDish(1005, 1));
    EXPECT_EQ(orders.getOrderEstimatedEnergyConsume(order), 0) << "nobody can make it";
    EXPECT_EQ(orders.getOrderWithMinEnergyConsume(false), order);
    orders.getDropIngredientItemID(false, 1);
    MergeTables::SetUpTestSuite();
}

TEST_F(OrderTest, LowerLevelsCountAsWhatTheyMergeInto) {
    ask({{1001, 3}});
    put(1001, 2);
    put(1001, 1);
    recount();
    EXPECT_EQ(orders.getProduceHintItemIndexs(), std::vector<int>{10010003});
    EXPECT_FALSE(orders.isChangedItemEnough(1001));
    put(1001, 1);
    recount();
    EXPECT_TRUE(orders.getProduceHintItemIndexs().empty());
    EXPECT_TRUE(orders.isChangedItemEnough(1001));
    EXPECT_TRUE(orders.getDropIngredientItemID(false, 1) == 1001) << "the usual one when nothing is missing";
}

TEST_F(OrderTest, ChanceLeansTowardsTheCheapestOrder) {
    ask({{1005, 4}}, 50);
    ask({{1001, 3}}, 51);
    recount();
    EXPECT_EQ(orders.getDropIngredientItemID(false, 1), 1001) << "three of four drops are this one";
    EXPECT_EQ(orders.getOrderWithMinEnergyConsume(false)->getOrderID(), 51);
    EXPECT_EQ(orders.getOrderWithMinEnergyConsume(true), nullptr) << "there is no leaderboard";
    EXPECT_EQ(orders.getStoreItemIndexPool(), (std::vector<int>{10050004, 10010003}));

    constexpr struct { int count, highest, level; } kDrops[] = {{1, 5, 1}, {3, 5, 2}, {8, 3, 3}, {15, 9, 4}};
    for (const auto& drop : kDrops)
        EXPECT_EQ(MergeOrderManager::getMaxDropItemLevel(drop.count, drop.highest), drop.level) << drop.count;
}

TEST_F(OrderTest, TheStoreOffersWhatOrdersNeedAlsoBeforeTheKitchenHasCounted) {
    ask({{2001, 1}});
    EXPECT_EQ(orders.getStoreItemIndexPool(), (std::vector<int>{10010002, 10050001}));
}

// A menu in which dishes go into dishes: the cake takes an egg and a batter, which takes an egg as well. And
// one that needs itself.
constexpr char kMenu[] = R"([
    {"ItemID": 501, "Type": {"CategoryID": 5, "MaxLevel": 1}, "Levels": [{"Cookware": {}}]},
    {"ItemID": 601, "Type": {"CategoryID": 6, "MaxLevel": 1}, "Levels": [
        {"Produce": {"Capacity": 1, "Rule": [{"DropID": 1005, "Rate": 1}]}}]},
    {"ItemID": 1005, "Type": {"CategoryID": 7, "MaxLevel": 1}, "Levels": [{}]},
    {"ItemID": 2001, "Type": {"CategoryID": 8, "MaxLevel": 1}, "Levels": [
        {"Dish": {"CookwareID": 501, "Recipes": [{"IngredientID": 1005}, {"IngredientID": 2002}]}}]},
    {"ItemID": 2002, "Type": {"CategoryID": 8, "MaxLevel": 1}, "Levels": [
        {"Dish": {"CookwareID": 501, "Recipes": [{"IngredientID": 1005}]}}]},
    {"ItemID": 2003, "Type": {"CategoryID": 8, "MaxLevel": 1}, "Levels": [
        {"Dish": {"CookwareID": 501, "Recipes": [{"IngredientID": 2003}]}}]}])";

class DishesInDishes : public OrderTest {
protected:
    static void SetUpTestSuite() {
        OrderTest::SetUpTestSuite();
        MergeConfig::shareInstance()->parseItemCfg(tableOf(kMenu));
    }
    static constexpr int kCake = 20010001, kBatter = 20020001;
};

TEST_F(DishesInDishes, EachOfThemNeedsItsIngredientsOnce) {
    ask({{2001, 1}});
    recount();
    EXPECT_EQ(orders.getUncookedDishIndexs(2002, 1), Ids{kCake});
    EXPECT_EQ(orders.getUncookedDishIndexs(1005, 1), (Ids{kCake, kBatter}));
    EXPECT_EQ(orders.getProduceHintItemIndexs(), Ids{10050001});
    EXPECT_DOUBLE_EQ(orders.getOrderEstimatedEnergyConsume(orders.getOrderDatas()[0]), 2);
    put(1005);
    put(1005);
    recount();
    EXPECT_TRUE(orders.getProduceHintItemIndexs().empty()) << "two eggs are enough";
    EXPECT_TRUE(orders.isChangedItemEnough(1005));
}

TEST_F(DishesInDishes, ADishThatNeedsItselfEndsNoGame) {
    MergeOrderData* const order = ask({{2003, 1}});
    recount();
    EXPECT_TRUE(orders.isNeededIngredientIndex(2003, 1));
    EXPECT_FALSE(orders.isOrderDish(1005, 1));
    EXPECT_EQ(orders.getOrderEstimatedEnergyConsume(order), 0);
    EXPECT_EQ(orders.getOrderWithMinEnergyConsume(false), order);
}

// --- Saves

TEST_F(OrderTest, ComesBackFromASave) {
    orders.checkNewOrders();
    orders.getOrderDatas()[1]->setMiniMergeReward(2, 3);
    put(1001, 2);
    ASSERT_TRUE(serve(orders.getOrderDatas()[0]));
    MergeOrderManager again(nullptr);
    readBack(orders, again);
    EXPECT_EQ(ids(again.getOrderDatas()), Ids{2});
    EXPECT_TRUE(again.isMainOrderDidFinished(1));
    EXPECT_EQ(again.getOrderDatas()[0]->getRewardCount(kOrderRewardMiniMerge), 3);
    EXPECT_FALSE(again.migrateOrderConfig()) << "the tables are the same";
}

TEST_F(OrderTest, TakesNoNonsenseFromASave) {
    ask({{1001, 1}}, 50)->addOrderItems(make<MergeOrderItem>(nullptr, 1005, 2'000'000'000, 2'000'000'000));
    ask({{0, 1}}, 51);
    ask({{1001, 0}}, 52);
    MergeOrderManager again(nullptr);
    readBack(orders, again);
    ASSERT_EQ(ids(again.getOrderDatas()), Ids{50}) << "orders without an item would be served for nothing";
    EXPECT_EQ(again.getOrderDatas()[0]->getOrderItems().size(), 1);
}

TEST_F(OrderTest, OldSavesTakeOverTheTables) {
    TDCoder coder;
    orders.checkNewOrders();
    orders.encodeWithCoder(&coder);
    TDDictionary* const saved = coder.getEncodeDic();
    coder.encodeIntForKey(1012, MergeOrderManager::kCoderKey_OrderConfigVersion);
    MergeOrderManager old(nullptr);
    old.initWithCoder(TDCoder::getDecodeObject(saved));
    EXPECT_TRUE(old.migrateOrderConfig());
    EXPECT_EQ(old.getOrderDatas()[1]->getOrderItems()[1]->getRequiredCount(), 3);
    EXPECT_FALSE(old.migrateOrderConfig());

    player.merge->orderUpgrade(2);  // where the tables have no such orders
    MergeOrderManager lost(nullptr);
    lost.initWithCoder(TDCoder::getDecodeObject(saved));
    EXPECT_FALSE(lost.migrateOrderConfig()) << "it tries again at the next start";
}

}  // namespace
