#include "data/APlayer.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeStoreData.h"
#include "data/player/RestaurantBuildData.h"
#include "data/player/ValueData.h"
#include "framework/coding/TDCoder.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// Chest 2 has no step, chest 3 lacks its step 2, restaurant 2 has one step in chest 1.
constexpr char kRestaurants[] = R"({
    "1": {"Chests": {"1": [{"Step": 1, "CoinConsume": 10, "Energy": 5, "ChestDiamond": 3}, {"Step": 2}],
                     "2": [],
                     "3": [{"Step": 1}, {"Step": 3, "ChestEnergy": 7}]}},
    "2": {"Chests": {"1": [{"Step": 1, "ChestDiamond": 9}]}}})";

using Place = std::tuple<int, int, int>;

class RestaurantTest : public APlayer {
protected:
    void SetUp() override {
        APlayer::SetUp();
        DataConfig::shareInstance()->parseRestaurantCfg(rowOf(kRestaurants));
    }
    void TearDown() override {
        APlayer::TearDown();
        DataConfig::shareInstance()->init();
    }
    static RestaurantBuildData& progress() { return *user()->getRestaurantBuildData(); }
    static Place place() {
        return {progress().getRestaurantID(), progress().getChestID(), progress().getStep()};
    }
    static int diamonds() { return user()->getDiamonds(); }
};

TEST_F(RestaurantTest, BuildingLeadsThroughEveryGap) {
    EXPECT_FALSE(progress().upgradeBuilding()) << "it costs coins";
    user()->getCoinData()->add(15, false);
    const Place course[] = {{1, 1, 2}, {1, 3, 1}, {1, 3, 3}, {2, 1, 1}, {3, 1, 1}};
    for (const Place& next : course) {
        ASSERT_TRUE(progress().upgradeBuilding());
        EXPECT_EQ(place(), next);
    }
    EXPECT_EQ(user()->getCoinData()->getCoins(), 5);
    EXPECT_FALSE(progress().canUpgrade()) << "the next one costs more";
}

TEST_F(RestaurantTest, AChestNobodyOpenedIsNotLost) {
    user()->getCoinData()->add(10, false);
    const int before = diamonds();
    for (int i = 0; i < 2; ++i) progress().upgradeBuilding();
    ASSERT_EQ(progress().getUnclaimChestRewards().size(), 1);
    EXPECT_EQ(progress().getUnclaimChestRewards()[0]->getCount(), 3);
    for (int i = 0; i < 2; ++i) progress().upgradeBuilding();
    EXPECT_EQ(diamonds(), before + 3) << "the next one has taken its place";
    EXPECT_EQ(progress().getUnclaimChestRewards()[0]->getCount(), 7) << "of the restaurant that is left";
    progress().upgradeBuilding();
    EXPECT_EQ(progress().getUnclaimChestRewards()[0]->getCount(), 9);
    progress().didClaimChestReward();
    EXPECT_TRUE(progress().getUnclaimChestRewards().empty());
}

TEST_F(RestaurantTest, SavesThatTheTablesLackGoOnBehind) {
    constexpr struct {
        int saved[3];
        Place now;
    } kCases[] = {
        {{0, 7, 7}, {1, 1, 1}}, {{1, 1, 9}, {1, 3, 1}},   {{1, 2, 1}, {1, 3, 1}}, {{1, 3, 2}, {1, 3, 3}},
        {{1, 9, 1}, {2, 1, 1}}, {{1, -5, -5}, {1, 1, 1}}, {{9, 1, 1}, {9, 1, 1}},
    };
    for (const auto& row : kCases) {
        RestaurantBuildData* saved = RestaurantBuildData::create(row.saved[0], row.saved[1], row.saved[2]);
        saved->dataChanged();
        saved->save();
        DataManager::forget();
        EXPECT_EQ(place(), row.now) << row.saved[0] << ", " << row.saved[1] << ", " << row.saved[2];
    }
}

// --- The store, which opens at a step of the second restaurant

class StoreTest : public APlayer {
protected:
    static MergeStoreData& store() { return *merge()->getStoreData(); }
    static std::vector<int> offers() {
        std::vector<int> ids;
        for (int i = 0; store().getStoreItem(i); ++i)
            ids.push_back(MergeConfig::getItemIndex(store().getStoreItem(i)->getItemID(),
                                                    store().getStoreItem(i)->getItemLevel()));
        return ids;
    }
};

TEST_F(StoreTest, OpensWithARestaurant) {
    constexpr struct {
        int restaurant, chest, step;
        bool isOpen;
    } kCases[] = {{1, 9, 9, false}, {2, 1, 3, false}, {2, 1, 4, true}, {2, 2, 1, true}, {3, 1, 1, true}};
    for (const auto& row : kCases)
        EXPECT_EQ(store().isBuildStepAfterStoreUnlock(row.restaurant, row.chest, row.step), row.isOpen);
    EXPECT_FALSE(store().checkReminder());
}

TEST_F(StoreTest, DrawsNewOffersEveryEightHours) {
    merge()->getOrderManager()->checkNewOrders();
    store().refreshItems(false);
    const std::vector<int> first = offers();
    ASSERT_FALSE(first.empty());
    MergeStoreItem* const item = store().getStoreItem(0);
    for (int i = 0; i < 5; ++i) item->didPurchase();
    EXPECT_FALSE(store().isStoreItem(item->getItemID(), item->getItemLevel()));

    pass(3600);
    store().refreshItems(false);
    EXPECT_EQ(offers(), first);
    store().refreshItems(true);
    EXPECT_EQ(store().getItemsRefreshSeconds(), 7 * 3600) << "a paid refresh leaves the free one as it is";
    EXPECT_EQ(store().getStoreItem(0)->getRemainCount(), 5);
    setTime("2025-01-01 00:00:00");
    EXPECT_EQ(store().getItemsRefreshSeconds(), 8 * 3600) << "the clock was set back";
}

TEST_F(StoreTest, NeverOffersTheRecipeOfTheRanking) {
    const Ptr<MergeOrderData> order =
        make<MergeOrderData>(nullptr, 1, kOrderDifficultyNormal, kOrderLeaderboardSpecial);
    order->addOrderItems(make<MergeOrderItem>(nullptr, kItemLeaderboardDish, 3, 1));
    merge()->getOrderManager()->addNewOrder(order);
    merge()->getOrderManager()->updateOrderItemIndexs();
    store().refreshItems(true);
    ASSERT_FALSE(offers().empty()) << "the dish takes more than that";
    for (const int index : offers()) EXPECT_NE(MergeConfig::getItemID(index), kItemLeaderboardIngredient);
}

TEST_F(StoreTest, SpecialsComeBackInTheMorning) {
    EXPECT_TRUE(store().refreshSpecials());
    ASSERT_EQ(store().getSpecialItem(2)->getItemID(), 302);
    store().didReminder();
    pass(22 * 3600);  // until eight
    EXPECT_FALSE(store().refreshSpecials());
    pass(3600);
    EXPECT_TRUE(store().refreshSpecials());

    restart();
    TDDateOnline::setServerDate(nullptr);
    EXPECT_FALSE(store().refreshSpecials()) << "without trusted time a day goes by on the boot clock";
    pass(24 * 3600 + 1);
    EXPECT_TRUE(store().refreshSpecials());
    EXPECT_FALSE(store().refreshSpecials());
}

TEST_F(StoreTest, SpecialsSkipNoDayWhenThePhoneIsRestarted) {
    for (const bool hasNetwork : {false, true}) {
        TDDateOnline::setServerDate(nullptr);
        store().refreshSpecials();
        TDCoder coder;
        store().encodeWithCoder(&coder);
        for (const char* key : {MergeStoreData::kCoderKey_RefreshSpecialsDateBoot,
                                MergeStoreData::kCoderKey_NextRefreshSpecialsDateBoot})
            coder.encodeDoubleForKey(1e9, key);  // the boot clock of before
        store().initWithCoder(TDCoder::getDecodeObject(coder.getEncodeDic()));
        pass(24 * 3600 + 1);
        if (hasNetwork) askServer();
        EXPECT_TRUE(store().refreshSpecials()) << hasNetwork;
    }
}

}  // namespace
