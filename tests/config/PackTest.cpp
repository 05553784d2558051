/*
 * Runs MergeConfig and DataConfig through their full init on the opened pack and probes one or a
 * few entries of many tables. The probes catch tables that load as empty, and the log lines
 * collected meanwhile catch complaints made along the way. The pack has to be open before either
 * config is initialised.
 */
#include <gtest/gtest.h>

#include "config/DataConfig.h"
#include "config/MergeConfig.h"
#include "framework/LogLines.h"
#include "support/Tables.h"

namespace {

// Every table of the real pack is read, whole and without a word.
TEST(Pack, AllTablesLoad) {
    openPack();
    // Created before the first init, so that messages from both loads are collected.
    LogLines log;

    MergeConfig merge;
    merge.init();
    EXPECT_EQ(merge.getItemMaxLevel(1001), 8);
    ASSERT_NE(merge.getItemCfg(2001, 1), nullptr);
    EXPECT_TRUE(merge.getItemCfg(2001, 1)->isItemDish());
    EXPECT_GT(merge.getItemCfg(1001, 1)->getCashReward(), 0);
    EXPECT_GT(merge.getItemDifficulty(1001, 8), 0);
    EXPECT_NE(merge.getProduceItemPoolCfg(601), nullptr);
    EXPECT_NE(merge.getOrderDifficultyOption(kOrderDifficultyHard), nullptr);
    // With a maximum of 0 the loop below would check nothing and still pass.
    EXPECT_GT(merge.getMaxOrderLevel(), 0);
    // Levels must run from 1 without a gap, and each order level needs a cook level that pays
    // something.
    for (int level = 1; level <= merge.getMaxOrderLevel(); ++level) {
        EXPECT_FALSE(merge.getOrderCfgs(level).empty()) << level;
        ASSERT_NE(merge.getCookLevelCfg(level), nullptr) << level;
        EXPECT_FALSE(merge.getCookLevelCfg(level)->getRewards().empty()) << level;
    }
    ASSERT_NE(merge.getTilePageCfg(), nullptr);
    EXPECT_FALSE(merge.getTilePageCfg()->getItemCfgs().empty());
    ASSERT_NE(merge.getMiniMergeTilePageCfg(), nullptr);
    EXPECT_EQ(merge.getMiniMergeTilePageCfg()->getMaxTileHeight(), 8);
    ASSERT_NE(merge.getLeaderboardCfg(), nullptr);
    EXPECT_FALSE(merge.getLeaderboardCfg()->getRankRewards(10).empty());
    EXPECT_FALSE(merge.getLeaderboardCfg()->getSettings().subIngredientPrices.empty());

    DataConfig data;
    data.init();
    EXPECT_FALSE(data.getAllIAPProductCfgArray().empty());
    EXPECT_NE(data.getVideoSpinRewardCfg(), nullptr);
    EXPECT_TRUE(PinataPartyCfg::isValidConfig(data.getPinataPartyCfgs(), true));
    // Days and reward indices count from 1, with the upper bound included.
    for (int day = 1; day <= MissionConstant::kMaxDay; ++day)
        EXPECT_NE(data.getMissionGroupCfg(day), nullptr) << day;
    for (int index = 1; index <= MissionConstant::kRewardTotalCount; ++index)
        EXPECT_NE(data.getMissionRewardCfg(index), nullptr) << index;
    EXPECT_FALSE(data.getEndlessSaleRewards_6X().empty());
    EXPECT_FALSE(data.getEndlessSaleRewards_3X().empty());
    EXPECT_FALSE(data.getEndlessSaleHolidayCfgs().empty());
    EXPECT_NE(data.getSeasonPassCfg(), nullptr);
    // Each step of this chain is asserted before the next one dereferences it.
    ASSERT_NE(data.getRestaurantCfg(1), nullptr);
    ASSERT_NE(data.getRestaurantCfg(1)->getChestCfg(1), nullptr);
    const RestaurantStepCfg* step = data.getRestaurantCfg(1)->getChestCfg(1)->getStepCfg(1);
    ASSERT_NE(step, nullptr);
    EXPECT_FALSE(step->getBuildSoundEvents().empty());
    EXPECT_FALSE(step->getSlotCfgs().empty());
    ASSERT_NE(data.getMergeGuideCfg(kGuideMerge), nullptr);
    EXPECT_TRUE(data.getMergeGuideCfg(kGuideMerge)->getGuideStepCfg(1)->isDragAction());
    EXPECT_EQ(data.getMergeGuideCfg(999), nullptr);

    // Compared as a list, so that a failure prints the messages themselves.
    EXPECT_EQ(log.take(), std::vector<std::string>());
}

}  // namespace
