#include "data/APlayer.h"
#include "data/ReadBack.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/merge/MergeGuideManager.h"
#include "data/merge/MergeOrderManager.h"
#include "data/player/EnergyData.h"
#include "data/player/RestaurantBuildData.h"
#include "framework/value/TDNumber.h"

using namespace engine;
using namespace tandrel2d;

namespace {

class GuideTest : public APlayer {
protected:
    static MergeGuideManager& guides() { return *merge()->getGuideManager(); }
    enum Answer { kStarts, kLater, kOver };
    // Guides without a file of steps start all the same for the rule; only their answer is null.
    static Answer ask(MergeGuideID id) {
        if (guides().checkGuide(id)) return kStarts;
        return guides().isGuideFinished(id) ? kOver : kLater;
    }
};

TEST_F(GuideTest, StartWhenTheirMomentComes) {
    EXPECT_EQ(ask(kGuideMergeGarden), kLater) << "the one before it comes first";
    guides().didFinishGuide(kGuideMergeAgain);
    EXPECT_EQ(ask(kGuideMergeGarden), kStarts);
    guides().didFinishGuide(kGuideMergeGarden);
    EXPECT_EQ(ask(kGuideMergeGarden), kOver);
    EXPECT_EQ(ask(kGuideTask2), kOver) << "a retired one";
    EXPECT_EQ(ask(kGuideMergePair), kStarts);
    EXPECT_EQ(ask(kGuideFire), kLater) << "order 4 is still open";
    EXPECT_EQ(ask(kGuideCrate), kLater);
    EXPECT_EQ(ask(kGuideDelivery), kLater);
    EXPECT_EQ(ask(kGuideTakeClock), kLater);
    EXPECT_EQ(ask(kGuideBuild), kLater) << "the first building costs coins";
    user()->getCoinData()->add(1000, false);
    EXPECT_EQ(ask(kGuideBuild), kStarts);

    merge()->orderUpgrade(11);
    for (const MergeGuideID passed : {kGuideBuild, kGuideOrderItem, kGuideFire, kGuideManyGuests, kGuideCrate,
                                      kGuideDelivery, kGuideTakeDish})
        EXPECT_EQ(ask(passed), kOver) << passed;
    EXPECT_EQ(ask(kGuideTakeClock), kStarts);
}

TEST_F(GuideTest, TheFreeEnergyIsShownToThoseWhoNeedIt) {
    EXPECT_EQ(ask(kGuideFreeEnergy), kLater);
    user()->getEnergyData()->use(100, false);
    EXPECT_EQ(ask(kGuideFreeEnergy), kStarts);
}

TEST_F(GuideTest, TheBoostWaitsForItsGuide) {
    merge()->orderUpgrade(25);
    MergeEnergyBoostData* const boost = merge()->getEnergyBoostData();
    EXPECT_EQ(ask(kGuideBoostX2), kLater);
    boost->checkEnergyBoostActive(100);
    EXPECT_EQ(ask(kGuideBoostX4), kLater);
    EXPECT_EQ(boost->getEnergyBoost(), kEnergyBoostX2) << "no guide has begun";
    EXPECT_EQ(ask(kGuideBoostX2), kStarts);
    EXPECT_EQ(boost->getEnergyBoost(), kEnergyBoostNone);
}

TEST_F(GuideTest, AskingSavesNothing) {
    restart();
    EXPECT_EQ(ask(kGuideTask2), kOver);
    DataManager::forget();
    EXPECT_FALSE(guides().isGuideFinished(kGuideTask2)) << "it waits for the next save";
}

TEST_F(GuideTest, AreRemembered) {
    guides().didFinishGuide(kGuideHarvest);
    guides().disableNewPlayerGuide();
    DataManager::saveDataManager();
    DataManager::forget();
    EXPECT_TRUE(guides().isGuideFinished(kGuideHarvest));
    EXPECT_FALSE(guides().showNewPlayerGuide());

    TDCoder coder;
    coder.encodeArrayForKey(
        TDArray::create({TDNumber::create(5), TDString::create("6"), TDNumber::create(7)}),
        MergeGuideManager::kCoderKey_FinishedGuideIDs);
    MergeGuideManager read;
    read.initWithCoder(TDCoder::getDecodeObject(coder.getEncodeDic()));
    EXPECT_TRUE(read.isGuideFinished(kGuideHarvest) && read.isGuideFinished(kGuideMergeHarvest));
    EXPECT_FALSE(read.isGuideFinished(kGuideHarvestAgain));
}

}  // namespace
