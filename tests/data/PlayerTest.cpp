#include "common/FileConfig.h"
#include "data/APlayer.h"
#include "data/LiveOpsManager.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/EnergyData.h"
#include "framework/coding/SaveSet.h"

TEST_F(APlayer, StartsWithABoardAndOrders) {
    merge()->checkProgressItemRewards();
    EXPECT_FALSE(merge()->getTilePageData()->getItemDatas().empty());
    EXPECT_EQ(merge()->getTempInventoryData()->getItemCount(), 0) << "the board holds all that is owed";
    EXPECT_FALSE(merge()->getOrderManager()->checkNewOrders().empty());
    EXPECT_EQ(merge()->getOrderLevel(), 1);
    EXPECT_EQ(user()->getEnergyData()->getEnergys(), 100);
}

TEST_F(APlayer, ComesBackAsItLeft) {
    merge()->checkProgressItemRewards();
    LiveOpsManager::getInstance()->checkActive();
    const int orders = static_cast<int>(merge()->getOrderManager()->checkNewOrders().size());
    user()->addReward(Reward::create(kRewardCoin, 500));
    user()->addReward(Reward::create(kRewardItem, 2, 1001, 3));
    const auto items = merge()->getTilePageData()->getItemDatas().size();
    DataManager::saveDataManager();

    DataManager::forget();
    EXPECT_EQ(user()->getCoinData()->getRealValue(), 500);
    EXPECT_EQ(merge()->getTempInventoryData()->getItemCount(), 2);
    EXPECT_EQ(merge()->getOrderManager()->getOrderDatas().size(), orders);
    EXPECT_EQ(merge()->getTilePageData()->getItemDatas().size(), items);
}

TEST_F(APlayer, WritesNothingWhenNothingChanged) {
    merge()->checkProgressItemRewards();
    DataManager::saveDataManager();
    tandrel2d::SaveSet::finish();
    int changes = 0;
    engine::Files::shared().onEveryChange([&](int) { ++changes; });
    DataManager::saveDataManager();
    tandrel2d::SaveSet::finish();
    engine::Files::shared().onEveryChange(nullptr);
    EXPECT_EQ(changes, 0);
}

TEST_F(APlayer, KeepsTheBookWhenTheBoardIsLost) {
    constexpr ItemID kRareFind = 1009;
    merge()->getItemCollection()->checkItemCollection(kRareFind, 1, kCollectionCollected);
    merge()->dataChanged();
    restart();
    for (const std::string& path : {FileConfig::getDataFilePath(FileConfig::kDataFileName_Merge),
                                    FileConfig::getDataFilePathForBackup(FileConfig::kDataFileName_Merge)})
        ASSERT_TRUE(engine::Files::shared().remove(path));

    const int items = static_cast<int>(merge()->getTilePageData()->getItemDatas().size());
    EXPECT_GT(items, 0) << "a new board";
    EXPECT_EQ(merge()->getItemCollection()->getItemCollection(kRareFind, 1), kCollectionCollected);
}
