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
    EXPECT_EQ(ask(4), kLater) << "guide 3 comes first";
    guides().didFinishGuide(3);
    EXPECT_EQ(ask(4), kStarts);
    guides().didFinishGuide(4);
    EXPECT_EQ(ask(4), kOver);
    EXPECT_EQ(ask(20), kOver) << "a retired one";
    EXPECT_EQ(ask(13), kStarts);
    EXPECT_EQ(ask(17), kLater) << "order 4 is still open";
    EXPECT_EQ(ask(29), kLater);
    EXPECT_EQ(ask(30), kLater);
    EXPECT_EQ(ask(46), kLater);
    EXPECT_EQ(ask(11), kLater) << "the first building costs coins";
    user()->getCoinData()->add(1000, false);
    EXPECT_EQ(ask(11), kStarts);

    merge()->orderUpgrade(11);
    for (const MergeGuideID passed : {11, 14, 17, 21, 29, 30, 37}) EXPECT_EQ(ask(passed), kOver) << passed;
    EXPECT_EQ(ask(46), kStarts);
}

TEST_F(GuideTest, TheFreeEnergyIsShownToThoseWhoNeedIt) {
    EXPECT_EQ(ask(38), kLater);
    user()->getEnergyData()->use(100, false);
    EXPECT_EQ(ask(38), kStarts);
}

TEST_F(GuideTest, TheBoostWaitsForItsGuide) {
    merge()->orderUpgrade(25);
    MergeEnergyBoostData* const boost = merge()->getEnergyBoostData();
    EXPECT_EQ(ask(53), kLater);
    boost->checkEnergyBoostActive(100);
    EXPECT_EQ(ask(54), kLater);
    EXPECT_EQ(boost->getEnergyBoost(), kEnergyBoostX2) << "no guide has begun";
    EXPECT_EQ(ask(53), kStarts);
    EXPECT_EQ(boost->getEnergyBoost(), kEnergyBoostNone);
}

TEST_F(GuideTest, AskingSavesNothing) {
    restart();
    EXPECT_EQ(ask(20), kOver);
    DataManager::forget();
    EXPECT_FALSE(guides().isGuideFinished(20)) << "it waits for the next save";
}

TEST_F(GuideTest, AreRememberedAtOnce) {
    guides().didFinishGuide(5);
    guides().disableNewPlayerGuide();
    DataManager::forget();
    EXPECT_TRUE(guides().isGuideFinished(5));
    EXPECT_FALSE(guides().showNewPlayerGuide());

    TDCoder coder;
    coder.encodeArrayForKey(
        TDArray::create({TDNumber::create(5), TDString::create("6"), TDNumber::create(7)}),
        MergeGuideManager::kCoderKey_FinishedGuideIDs);
    MergeGuideManager read;
    read.initWithCoder(TDCoder::getDecodeObject(coder.getEncodeDic()));
    EXPECT_TRUE(read.isGuideFinished(5) && read.isGuideFinished(7));
    EXPECT_FALSE(read.isGuideFinished(6));
}

}  // namespace
