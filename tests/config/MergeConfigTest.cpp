/*
 * Feeds small JSON tables straight into MergeConfig and checks what its getters answer, damaged
 * rows included. The fixture parses the item table before each of its tests, since sources, bubble
 * prices and order levels are worked out from those rows; a test then parses the further table it
 * needs on top. The tests of a rarity row and of tile positions stand outside the fixture, and the
 * latter works on the shared instance and the opened pack instead.
 */
#include "config/MergeConfig.h"

#include <gtest/gtest.h>

#include "config/MergeTileUtil.h"
#include "engine/base/Random.h"
#include "framework/LogLines.h"
#include "support/Tables.h"

namespace {

// Two generators, an ingredient that generates, a box, cookware and its dish.
constexpr const char* kItems = R"([
  {"ItemID": 601, "Type": {"CategoryID": 6, "MaxLevel": 5}, "Levels": [
    {"Level": 1, "Produce": {"Capacity": 4, "Rule": [{"DropID": 1003, "Rate": 0}]}},
    {"Level": 3, "Produce": {"Rule": [{"DropID": 1003, "Rate": 1}, {"DropID": 1001, "DropLevel": 2, "Rate": 3}]}},
    {"Level": 5, "Produce": {"ProduceType": 2, "Rule": [{"DropID": 1003, "Rate": 1}, {"DropID": 77, "Rate": 9}]}}]},
  {"ItemID": 1001, "Type": {"CategoryID": 7, "Rarity": 1, "MaxLevel": 8}, "Levels": [
    {"Level": 4, "Produce": {"Rule": [{"DropID": 1009, "Rate": 1}]}},
    {"Level": 6, "Produce": {"Rule": [{"DropID": 1009, "Rate": 1}, {"DropID": 1004, "Rate": 1}]}}]},
  {"ItemID": 1003, "Type": {"CategoryID": 7, "Rarity": 2, "MaxLevel": 4}, "Levels": [{"Level": 2, "SellPrice": 1}, {"Level": 2}]},
  {"ItemID": 1004, "Type": {"CategoryID": 7, "MaxLevel": 3}},
  {"ItemID": 1009, "Type": {"CategoryID": 7, "MaxLevel": 3}},
  {"ItemID": 101, "Type": {"CategoryID": 1, "MaxLevel": 5}},
  {"ItemID": 103, "Type": {"CategoryID": 1, "MaxLevel": 5}},
  {"ItemID": 102, "Type": {"CategoryID": 1, "MaxLevel": 5}},
  {"ItemID": 406, "Type": {"CategoryID": 3, "MaxLevel": 1}, "Levels": [
    {"Box": {"Capacity": 3, "UnlockCD": 60, "Rule": [{"DropID": 1004}]}}]},
  {"ItemID": 502, "Type": {"CategoryID": 5, "MaxLevel": 9}, "Levels": [
    {"Level": 3}, {"Level": 4, "Cookware": {"TimeScale": 80}}, {"Level": 5, "Cookware": {}}]},
  {"ItemID": 2001, "Type": {"CategoryID": 8, "MaxLevel": 1}, "Levels": [
    {"Dish": {"CookwareID": 502, "CookTime": 30, "Recipes": [
      {"IngredientID": 1001, "IngredientLevel": 2}, {"IngredientID": 1001, "IngredientLevel": 2},
      {"IngredientID": 1003}, 7]}}]},
  {"ItemID": 9, "Levels": [{"Level": 1}]},
  "damaged"
])";

class MergeConfigTest : public testing::Test {
protected:
    // Only the item table is loaded here, so the other look-ups start without data. The fixed seed
    // makes the random draws repeat from run to run.
    void SetUp() override {
        config.parseItemCfg(tableOf(kItems));
        engine::Random::shared().seed(1);
    }

    // gtest builds a new fixture for each test, so nothing parsed in one reaches the next.
    MergeConfig config;
};

TEST_F(MergeConfigTest, ItemsKnowTheirLevelsAndParts) {
    const MergeItemProduceCfg* generator = config.getProduceCfg(601, 1);
    ASSERT_NE(generator, nullptr);
    // The row says Capacity 4 and the getter answers 12, so it does not hand out the raw number;
    // the box below gives its 3 unchanged.
    EXPECT_EQ(generator->getMaxCapacity(), 12);
    EXPECT_TRUE(generator->canChargeCapacity());
    EXPECT_TRUE(generator->isConsumeEnergy());
    // ProduceType 2 at level 5 turns energy off; level 1 names no type and uses energy.
    EXPECT_FALSE(config.getProduceCfg(601, 5)->isConsumeEnergy());
    EXPECT_EQ(generator->randomDropItemCfg()->getDropItemID(), 1003) << "a single drop needs no rate";
    EXPECT_EQ(config.getProduceCfg(601, 3)->getTotalRate(), 4);
    // Level 1 lists 1003 at rate 0, which does not count as producing, although the draw above
    // still hands it out.
    EXPECT_FALSE(config.getItemCfg(601, 1)->canProduceItem());
    EXPECT_TRUE(config.getItemCfg(601, 3)->canProduceItem(1001, 2));
    // The drop level has to match: 1001 falls at level 2, not at 1.
    EXPECT_FALSE(config.getItemCfg(601, 3)->canProduceItem(1001, 1));

    // Level 1 has only a rate of 0, so the first producing level is 3. Item 77 falls only at level
    // 5.
    EXPECT_EQ(config.getItemGroupCfg(601)->getMinProduceLevel(), 3);
    EXPECT_EQ(config.getItemGroupCfg(601)->getMinProduceLevel(77), 5);
    EXPECT_EQ(config.getItemGroupCfg(1001)->getMinProduceLevel(), 0) << "no generator by its category";
    EXPECT_EQ(config.getItemGroupCfg(502)->getMinCookLevel(), 4);
    EXPECT_EQ(config.getBoxCfg(406, 1)->getCapacity(), 3);
    EXPECT_FLOAT_EQ(config.getCookwareCfg(502, 4)->getTimeScale(), 0.8f);
    // Both rows of item 1003 are for level 2. The second has no SellPrice, and a missing price
    // reads as -1 instead of keeping the 1 of the first row.
    EXPECT_EQ(config.getItemCfg(1003, 2)->getSellPrice(), -1) << "the later row of a level holds";
    EXPECT_EQ(config.getItemMaxLevel(9), 1);
    // Item 601 has rows for levels 1, 3 and 5; a gap gives null, not the nearest level.
    EXPECT_EQ(config.getItemCfg(601, 2), nullptr);

    const auto added = config.getItemCfg(601, 3)->getNewDropItemCfgs(config.getItemCfg(601, 1));
    EXPECT_EQ(added.size(), 2u) << "the level before has no rate for either";
    EXPECT_EQ(config.getItemCfg(601, 3)->getNewDropItemCfgs(nullptr).size(), 0u);
}

TEST_F(MergeConfigTest, DishesStandWithTheirCookware) {
    ASSERT_EQ(config.getDishCfgs(502).size(), 1u);
    const MergeItemDishCfg* dish = config.getDishCfgs(502).first();
    EXPECT_EQ(dish->getItemID(), 2001);
    // Of the four recipe entries the bare 7 is skipped. The two equal ones stay separate and are
    // counted together as 2.
    EXPECT_EQ(dish->getItemRecipeCfgs().size(), 3u);
    EXPECT_EQ(dish->getRecipeCount(1001, 2), 2);
    EXPECT_TRUE(config.getDishCfgs(503).empty());
}

TEST_F(MergeConfigTest, ItemsKnowWhatMakesThem) {
    // Packs the source into one number, ID times 10000 plus level, so 601 at level 3 is 6010003; 0
    // stands for no source.
    const auto sourceOf = [&](ItemID id) {
        const MergeItemCfg* source = config.getItemProduceByItemCfg(id);
        return source ? MergeConfig::getItemIndex(source->getItemID(), source->getItemLevel()) : 0;
    };
    // 601 lists 1003 at levels 1, 3 and 5. Level 1 has rate 0 and does not count, which leaves 3
    // as the lowest.
    EXPECT_EQ(sourceOf(1003), 6010003) << "main generators: the lowest level";
    EXPECT_EQ(sourceOf(1009), 10010006) << "others: the highest";
    // 601 does drop 77 at level 5, but 77 has no row of its own.
    EXPECT_EQ(sourceOf(77), 0) << "no such item";
    EXPECT_EQ(sourceOf(601), 0);
    // The order is that of first appearance, 1003 is named once although three levels drop it, and
    // 77 is left out for want of a row.
    EXPECT_EQ(config.getItemGroupCfg(601)->getProduceItemIDs(), (std::vector<ItemID>{1003, 1001}));
}

TEST_F(MergeConfigTest, LoadingAgainReplacesWhatWasThere) {
    config.parseItemCfg(tableOf(kItems));
    // A second load that added to the first would give two dishes here.
    EXPECT_EQ(config.getDishCfgs(502).size(), 1u);
    // The rows run 101, 103, 102; the answer is ascending and leaves out 101.
    EXPECT_EQ(config.getCollectionItemIDsByType(kCategoryCurrency), (std::vector<ItemID>{102, 103}));
    // A null table keeps what is loaded, whereas the empty list below clears it.
    config.parseItemCfg(nullptr);
    EXPECT_NE(config.getItemCfg(2001, 1), nullptr);
    config.parseItemCfg(tableOf("[]"));
    EXPECT_EQ(config.getItemCfg(2001, 1), nullptr);
    EXPECT_TRUE(config.getDishCfgs(502).empty());
    EXPECT_TRUE(config.getCollectionItemIDsByType(kCategoryCurrency).empty());
}

TEST_F(MergeConfigTest, PricesFallBackToRules) {
    EXPECT_EQ(config.getItemStoreCoins(301, 1), 20);
    EXPECT_EQ(config.getItemStoreCoins(302, 1), 0);
    // A single argument is the packed index: item 401 at level 1.
    EXPECT_EQ(config.getItemStoreCoins(4010001), 100);
    EXPECT_EQ(config.getItemStoreCoins(1003, 4), 35);

    // Common items go by 8 a level and rare ones by 12: 3 * 8 = 24 and 3 * 12 = 36. The main
    // generator 601 makes both, and its level adds nothing.
    EXPECT_EQ(config.getItemBubbleDiamonds(1001, 3), 24) << "common";
    EXPECT_EQ(config.getItemBubbleDiamonds(1003, 3), 36) << "rare";
    // 1004 comes from 1001 at level 6, and that 6 is added to its own level 2 before multiplying.
    EXPECT_EQ(config.getItemBubbleDiamonds(1004, 2), (2 + 6) * 8) << "made by a common ingredient";
    EXPECT_EQ(config.getItemBubbleDiamonds(2003, 2), 19);

    EXPECT_EQ(config.getItemAccelerateCost(0), 0);
    EXPECT_EQ(config.getItemAccelerateCost(1), 1);
    EXPECT_EQ(config.getItemAccelerateCost(10), 2);
    EXPECT_EQ(config.getItemAccelerateDiamond(-5), 0);
    EXPECT_EQ(config.getItemAccelerateDiamond(300), 2);
    // Prices begin between 6 and 7, so both sides of that edge are checked.
    EXPECT_EQ(config.getInventoryUnlockDiamonds(6), 0);
    EXPECT_EQ(config.getInventoryUnlockDiamonds(7), 6);
    EXPECT_EQ(config.getInventoryUnlockDiamonds(10), 12);
}

TEST(MergeItemRarity, PricesAndBubblesGoByLevel) {
    const MergeItemRarityCfg rarity(
        rowOf(R"({"BubbleRateLevel": 4, "BubbleRate": 10, "StoreLv1": 15, "StoreLv2": 16, "OrderLv15": 7})"));
    // Below BubbleRateLevel the rate is 0. From level 4 it starts at 10 and grows by 5 a level
    // until it stops at 30 from level 8 on; level 16 is out of range and gets 0.
    constexpr int kRates[] = {0, 0, 0, 0, 10, 15, 20, 25, 30, 30, 30, 30, 30, 30, 30, 30, 0};
    for (int level = 0; level <= 16; ++level) EXPECT_EQ(rarity.getBubbleRate(level), kRates[level]) << level;
    // The rate at level 3 is 0, so this holds whatever the random generator says.
    EXPECT_FALSE(rarity.checkNewBubbleItem(3));
    // The store prices 15 and 16 differ, yet both end in 12 diamonds.
    EXPECT_EQ(rarity.getBubbleDiamonds(1), 12);
    EXPECT_EQ(rarity.getBubbleDiamonds(2), 12);
    EXPECT_EQ(rarity.getOrderCash(15), 7);
    // A missing OrderLv1 pays 0, while level 16 pays 1.
    EXPECT_EQ(rarity.getOrderCash(1), 0);
    EXPECT_EQ(rarity.getOrderCash(16), 1);
}

TEST_F(MergeConfigTest, OrdersAreReadByLevelAndNeedAnItem) {
    // Has to exist before the parse to catch what it logs.
    LogLines log;
    config.parseOrderCfg(rowOf(R"({
      "3": [{"ID": 1, "PreIDs": "1003_1004", "RoleIDs": 2, "OrderItems": "2005_1|1003_4|2005_1_2|0_3|1003_0|7",
             "RewardCoins": 40, "RewardItems": "5002_1_3|403_1"},
            "damaged",
            {"ID": "5", "OrderItems": "0_3"}],
      "2": [{"ID": 1, "OrderItems": "1001_1"}], "x": 5})"));
    // The only item of order 5 has ID 0 and is dropped, which leaves the order empty. The text
    // entry and the key x are passed over without a log line.
    EXPECT_EQ(log.take(), (std::vector<std::string>{"order 5 of level 3 asks for no item: left out"}));
    EXPECT_EQ(config.getMaxOrderLevel(), 3);
    ASSERT_EQ(config.getOrderCfgs(3).size(), 1u);
    const MergeOrderCfg* order = config.getOrderCfgs(3).first();
    EXPECT_EQ(order->getPreOrderIDs(), (std::vector{1003, 1004}));
    // Entries with ID 0, level 0 or no level are dropped, which leaves three of six. They are
    // sorted by ID, so 1003_4 moves to the front, and the two entries for 2005_1 are not merged.
    ASSERT_EQ(order->getOrderItems().size(), 3u);
    EXPECT_EQ(order->getOrderItems()[0]->getItemID(), 1003);
    EXPECT_EQ(order->getOrderItems()[1]->getRequiredCount(), 1);
    EXPECT_EQ(order->getOrderItems()[2]->getRequiredCount(), 2);
    // These are the two RewardItems; the 40 RewardCoins are not part of the list.
    ASSERT_EQ(order->getOrderRewards().size(), 2u);
    EXPECT_EQ(order->getOrderRewards()[0]->getCount(), 3);
    EXPECT_EQ(order->getOrderRewards()[1]->getRewardType(), kOrderRewardItem);
    EXPECT_TRUE(config.getOrderCfgs(4).empty());
}

TEST_F(MergeConfigTest, DifficultyDecidesWhichLevelsAreOrdered) {
    EXPECT_EQ(config.getItemDifficulty(1003, 1), 0) << "no table";
    config.parseItemDifficulty(tableOf(
        R"([{"ItemID": 1003, "Lv1": 10, "Lv2": 20, "Lv3": 50, "Lv4": 190}, {"ItemID": 1009, "Lv1": 5, "Lv3": 60}, {"Lv1": 3}])"));
    EXPECT_EQ(config.getItemDifficulty(10030004), 190);
    // 1009 has no Lv2 column, and level 16 is out of range; both read as 0.
    EXPECT_EQ(config.getItemDifficulty(1009, 2), 0);
    EXPECT_EQ(config.getItemDifficulty(1009, 16), 0);
    // Levels 1 and 2, at 10 and 20, are easier than level 3 at 50 and still left out, because low
    // levels of a main generator's item are not ordered. Level 4 at 190 is too hard for easy.
    EXPECT_EQ(config.getOrderItemLevels(1003, kOrderDifficultyEasy), (std::vector{3}))
        << "from a main generator";
    EXPECT_EQ(config.getOrderItemLevels(1003, kOrderDifficultyNormal), (std::vector{3, 4}));
    // 1009 is made by the ingredient 1001, so its low levels stay in. Level 2 has no difficulty,
    // and level 3 at 60 is too hard.
    EXPECT_EQ(config.getOrderItemLevels(1009, kOrderDifficultyEasy), (std::vector{1}));
    EXPECT_TRUE(config.getOrderItemLevels(55, kOrderDifficultyEasy).empty());
}

TEST_F(MergeConfigTest, OptionsComeByTheirRate) {
    config.parseOrderDifficulty(rowOf(R"({
      "1": [{"Option": 1, "Rate": 30, "ItemDifficulty": "40_120_80"}, {"Option": 2}, {"Option": 3, "Rate": 70}],
      "2": [{"Option": 1}], "3": 7})"));
    // Indexed by option number, 1 to 3; slot 0 stays unused.
    int draws[4] = {};
    for (int i = 0; i < 1000; ++i)
        ++draws[config.getOrderDifficultyOption(kOrderDifficultyEasy)->getOption()];
    EXPECT_EQ(draws[2], 0);
    // Rates of 30 and 70 add up to 100, so about 300 of 1000 draws are expected. The margin of 60
    // is about four standard deviations.
    EXPECT_NEAR(draws[1], 300, 60);
    // A lone option without a rate is not chosen, unlike the lone drop of a generator.
    EXPECT_EQ(config.getOrderDifficultyOption(kOrderDifficultyNormal), nullptr) << "no rate at all";
    EXPECT_EQ(config.getOrderDifficultyOption(kOrderDifficultyHard), nullptr);

    const MergeOrderDifficultyOption option(kOrderDifficultyEasy,
                                            rowOf(R"({"ItemDifficulty": "40_120_80"})"));
    // The difficulties are sorted from hardest to easiest, whatever their order in the text.
    EXPECT_EQ(option.getItemDifficultys(), (std::vector{120, 80, 40}));
}

TEST_F(MergeConfigTest, CookLevelsPayDiamondsThenEnergyThenItems) {
    config.parseOrderCookLevelCfg(tableOf(
        R"([{"CookLevel": 4, "Diamonds": 0, "Energy": 20, "Items": "601_3|7|1005_2_2", "FlambeMode": 2}])"));
    const CookLevelCfg* level = config.getCookLevelCfg(4);
    // Diamonds of 0 give no reward and the 7 names no level, so energy and two items remain.
    ASSERT_EQ(level->getRewards().size(), 3u);
    EXPECT_EQ(level->getRewards()[0]->getType(), kRewardEnergy);
    EXPECT_EQ(level->getRewards()[1]->getCount(), 1);
    EXPECT_EQ(level->getRewards()[2]->getItemID(), 1005);
    EXPECT_EQ(config.getCombeModeForCookLevel(4), CookLevelCfg::kCombeFiveFire);
    EXPECT_EQ(config.getCombeModeForCookLevel(5), CookLevelCfg::kCombeNone);
}

TEST_F(MergeConfigTest, PoolsKeepTheirOrder) {
    config.parseProduceItemPoolCfg(tableOf(R"([
      {"ItemID": 601, "Levels": [
        {"Level": 2, "Index": 1, "NotInherit": 1, "Drops": [{"DropID": 1001, "DropLevel": 1}, {"DropID": 5}]},
        {"Level": 2, "Index": 1, "Drops": [{"DropID": 1002, "DropLevel": 3}]},
        {"Level": 2, "Index": 2, "NotInherit": 1, "Drops": []},
        {"Level": 3, "Index": 1}, {"Level": 3, "Drops": []}]},
      {"Levels": []}])"));
    const ProduceItemPoolCfg* pool = config.getProduceItemPoolCfg(601);
    ASSERT_NE(pool, nullptr);
    // Two entries share level 2 and index 1: the drops of the second are appended to those of the
    // first. Drop 5 has no level and is skipped.
    EXPECT_EQ(pool->getDropItems(2, 1), (std::vector<ProduceItemPoolCfg::DropItem>{{1001, 1}, {1002, 3}}));
    EXPECT_EQ(*pool->getDropItem(2, 1, 1), (ProduceItemPoolCfg::DropItem{1002, 3}));
    EXPECT_EQ(pool->getDropItem(2, 1, 2), nullptr);
    EXPECT_EQ(pool->getDropItem(2, 1, -1), nullptr);
    EXPECT_TRUE(pool->canInherit(2, 1)) << "the later entry decides";
    EXPECT_FALSE(pool->canInherit(2, 2));
    EXPECT_TRUE(pool->canInherit(9, 9));
    // An entry without drops or without an index does not make level 3 a producing one.
    EXPECT_FALSE(pool->hasProduceLevel(3));
    // The row without an ItemID must not end up under 0.
    EXPECT_EQ(config.getProduceItemPoolCfg(0), nullptr);
}

TEST_F(MergeConfigTest, PagesTakeWhatFitsTheirSize) {
    config.parseTilePageCfg(tableOf(
        R"([{"Row": 1, "1": "1001_1", "7": "1001_2_1_4", "8": "1001_3"}, {"Row": "9", "7": "5_1"}, {"Row": 10, "1": "5_1"},
            {"Row": 1, "1": "1001_5"}, {"1": "5_1"}, 3])"));
    // The key is (row - 1) * 14 + column - 1, so row 9, column 7 gives 8 * 14 + 6 = 118. Column 8
    // and row 10 lie outside the 7 by 9 page, and the second row 1 overwrites key 0.
    EXPECT_EQ(config.getTilePageCfg()->getItemCfgs(),
              (std::map<int, std::string>{{0, "1001_5"}, {6, "1001_2_1_4"}, {118, "5_1"}}));
    config.parseMiniMergeTilePageCfg(
        tableOf(R"([{"Row": 8, "6": "5002_1", "7": "5002_1"}, {"Row": 9, "1": "5002_1"}])"));
    // The mini page is 6 by 8 but keeps the same step of 14 per row: 7 * 14 + 5 = 103.
    EXPECT_EQ(config.getMiniMergeTilePageCfg()->getItemCfgs(), (std::map<int, std::string>{{103, "5002_1"}}));
    EXPECT_EQ(MergeTilePageCfg::create(nullptr, 6, 8), nullptr);
}

TEST(MergeTileUtil, PointsFindTheirTiles) {
    openPack();
    MergeConfig::shareInstance()->initConfig();
    const float size = MergeConfig::shareInstance()->getTileSize();
    // The coordinates below are written for tiles of 64, so another size ends the test here.
    ASSERT_FLOAT_EQ(size, 64);
    for (int row = 0; row < 9; ++row)
        for (int col = 0; col < 7; ++col) {
            int keyRow, keyCol;
            // The key must lead back to its row and column, and the position of a tile back to
            // that tile.
            MergeTileUtil::decodeTilePosKey(MergeTileUtil::getTilePosKey(row, col), keyRow, keyCol);
            EXPECT_EQ(std::pair(keyRow, keyCol), std::pair(row, col));
            EXPECT_TRUE(MergeTileUtil::getTilePos(MergeTileUtil::getTilePosition(row, col, 7, 9), 7, 9)
                            ->isEqual(row, col));
        }
    // Positions are tile centres with y growing upwards, while row 0 is at the top: x = 64 / 2 =
    // 32, y = 9 * 64 - 32 = 544.
    EXPECT_EQ(MergeTileUtil::getTilePosition(0, 0, 7, 9), (engine::Vec2{32, 544}));
    // Points outside round down to -1 instead of being pulled to 0. A point on a shared edge
    // belongs to the tile on its right or below it: x = 64 is column 1, and y = 64 is row 8.
    const struct {
        engine::Vec2 point;
        int row, col;
    } kEdges[] = {{{-1, 10}, 8, -1}, {{10, 577}, -1, 0}, {{64, 576}, 0, 1}, {{0, 64}, 8, 0}};
    for (const auto& [point, row, col] : kEdges)
        EXPECT_TRUE(MergeTileUtil::getTilePos(point, 7, 9)->isEqual(row, col)) << point.x << " " << point.y;
}

}  // namespace
