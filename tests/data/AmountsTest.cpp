#include "common/Constants.h"
#include "data/APlayer.h"
#include "data/ReadBack.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/events/MergeEnergyStoreData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/ABTestData.h"
#include "data/player/EnergyData.h"
#include "data/player/ProfileData.h"
#include "framework/event/TDEventCenter.h"

using namespace engine;
using namespace tandrel2d;

namespace {

class AmountsTest : public APlayer {
protected:
    static EnergyData& energy() { return *user()->getEnergyData(); }
    static int after(double seconds) {
        pass(seconds);
        energy().updateEnergy();
        return energy().getEnergys();
    }
    // As if it had been saved so.
    static void loadEnergy(const char* key, double moment) {
        TDCoder coder;
        energy().encodeWithCoder(&coder);
        coder.encodeDoubleForKey(moment, key);
        energy().initWithCoder(TDCoder::getDecodeObject(coder.getEncodeDic()));
    }
};

// --- Energy

TEST_F(AmountsTest, EnergyComesBackByItself) {
    energy().use(5, false);
    EXPECT_EQ(after(300), 97);
    EXPECT_EQ(after(59), 97);
    EXPECT_EQ(after(1), 98) << "the minute that had passed counts";
    EXPECT_EQ(after(7000), 100);
    energy().add(30, false);
    EXPECT_EQ(after(1000), 130);
    energy().use(31, false);
    EXPECT_EQ(after(120), 100);
}

TEST_F(AmountsTest, EnergyFollowsNoClockThatThePlayerSets) {
    energy().use(50, false);
    setTime("2026-05-01 10:00:00");
    EXPECT_EQ(after(0), 50);
    TDDateOnline::setServerDate(nullptr);
    EXPECT_EQ(after(240), 52) << "the boot clock carries it on";

    restart();
    askServer();
    EXPECT_EQ(energy().getEnergys(), 52);
    EXPECT_LE(after(0), 100);
}

// The phone was restarted and has no network.
TEST_F(AmountsTest, EnergyComesBackAlsoWhoLooksInForAMinute) {
    TDDateOnline::setServerDate(nullptr);
    energy().use(50, false);
    loadEnergy(EnergyData::kCoderKey_EnergyCoolBeginBoot, 1e9);
    for (int visit = 0; visit < 10; ++visit) {
        restart();
        after(60);
    }
    EXPECT_EQ(energy().getEnergys(), 54);
}

TEST_F(AmountsTest, NoEnergyComesBackFromAMomentThatIsNone) {
    energy().use(50, false);
    loadEnergy(EnergyData::kCoderKey_EnergyCoolBegin, 0);
    EXPECT_EQ(after(0), 50);

    TDDateOnline::setServerDate(nullptr);
    loadEnergy(EnergyData::kCoderKey_EnergyCoolBeginBoot, 0);
    EXPECT_EQ(after(240), 50) << "nothing tells how long it has been";
}

TEST_F(AmountsTest, CountersWaitForTheirRewards) {
    user()->addReward(Reward::create(kRewardCoin, 100));
    const Ptr<Reward> first = Reward::create(kRewardCoin, 50), second = Reward::create(kRewardCoin, 5);
    user()->addReward(first, {.display = true});
    user()->addReward(second, {.multiplier = 2, .display = true});
    CoinData& coins = *user()->getCoinData();
    EXPECT_EQ(coins.getCoins(), 160);
    EXPECT_EQ(coins.getDisplayCoins(), 100);
    ValueData::finishDisplay(first);
    EXPECT_EQ(coins.getDisplayCoins(), 150);
    ValueData::finishDisplay(second);
    EXPECT_EQ(coins.getDisplayCoins(), 160);
}

TEST_F(AmountsTest, CookingBoostsAreShownAtOnceAndOnce) {
    const CookingBoostData& boosts = *user()->getCookingBoostData();
    const Ptr<Reward> first = Reward::create(kRewardCookingBoost, 50),
                      second = Reward::create(kRewardCookingBoost, 5);
    for (Reward* const reward : {first.get(), second.get()}) user()->addReward(reward, {.display = true});
    EXPECT_EQ(boosts.getDisplayPoints(), boosts.getPoints());
    ValueData::finishDisplay(first);
    EXPECT_EQ(boosts.getDisplayPoints(), boosts.getPoints());
}

TEST_F(AmountsTest, ManyItemsOfOneRewardArriveOnce) {
    const Ptr<Reward> items = Reward::create(kRewardItem, 2, 1001, 3);
    user()->addReward(items, {.multiplier = 3, .display = true});
    MergeTempInventoryData& queue = *merge()->getTempInventoryData();
    EXPECT_EQ(queue.getItemCount(), 4) << "two of six are on their way";
    queue.clearTempReward(items);
    EXPECT_EQ(queue.getItemCount(), 6);
}

TEST_F(AmountsTest, AmountsStayWithinTheirNumbers) {
    CoinData& coins = *user()->getCoinData();
    coins.add(2'000'000'000, false);
    coins.add(2'000'000'000, false);
    EXPECT_EQ(coins.getCoins(), 2147483647);
    EXPECT_FALSE(user()->getDiamondData()->use(101, false));

    TDCoder coder;
    coder.encodeIntForKey(-5, ValueData::kCoderKey_RealValue);
    coins.initWithCoder(TDCoder::getDecodeObject(coder.getEncodeDic()));
    EXPECT_EQ(coins.getCoins(), 0);
}

// --- The boost

TEST_F(AmountsTest, MuchEnergyBringsTheBoost) {
    constexpr struct {
        int level, energy;
        EnergyBoost boost;
    } kCases[] = {
        {24, 300, kEnergyBoostNone}, {25, 99, kEnergyBoostNone}, {34, 200, kEnergyBoostX2},
        {40, 199, kEnergyBoostX2},   {35, 200, kEnergyBoostX4},
    };
    for (const auto& row : kCases) {
        MergeEnergyBoostData boost;
        merge()->orderUpgrade(row.level);
        EXPECT_EQ(boost.getAvailableEnergyBoostAfterReceivingEnergy(row.energy), row.boost);
        boost.checkEnergyBoostActive(row.energy);
        EXPECT_EQ(boost.getEnergyBoost(), row.boost) << row.level << ", " << row.energy;
        EXPECT_EQ(boost.getEnergyConsume(), 1 << row.boost);
    }
}

TEST_F(AmountsTest, TheBoostGrowsInsideItsHalfHour) {
    merge()->orderUpgrade(40);
    MergeEnergyBoostData boost;
    boost.checkEnergyBoostActive(150);
    pass(600);
    boost.checkEnergyBoostActive(250);
    EXPECT_EQ(boost.getEnergyBoost(), kEnergyBoostX2) << "the player chooses";
    EXPECT_EQ(boost.getRemainSeconds(), 1200);
    boost.setEnergyBoost(kEnergyBoostX4);
    EXPECT_EQ(boost.getExtraItemLevel(), 2);
    boost.addEnergyStoreDuration(1);
    EXPECT_EQ(boost.getRemainSeconds(), 2100);
    MergeEnergyBoostData again;
    readBack(boost, again);
    EXPECT_EQ(again.getEnergyConsume(), 4);
    pass(2100);
    EXPECT_EQ(boost.getEnergyConsume(), 1) << "also before anybody looks";
    boost.checkExpired();
    EXPECT_EQ(boost.getAvailableEnergyBoost(), kEnergyBoostNone);
    boost.setEnergyBoost(kEnergyBoostX2);
    EXPECT_EQ(boost.getEnergyBoost(), kEnergyBoostNone);
}

TEST_F(AmountsTest, ABoostFromAClockThatStoodAheadLastsItsHalfHour) {
    merge()->orderUpgrade(40);
    MergeEnergyBoostData boost;
    setTime("2027-03-10 10:00:00");
    boost.checkEnergyBoostActive(150);
    setTime("2026-03-10 10:00:00");
    EXPECT_EQ(boost.getRemainSeconds(), 1800);
    pass(1800);
    EXPECT_FALSE(boost.isActive());
}

TEST_F(AmountsTest, DamagedNumbersIndexNoTable) {
    TDCoder coder;
    for (const char* key : {"1", "2"}) coder.encodeIntForKey(77, key);
    coder.encodeDoubleForKey(9e10, "3");
    MergeEnergyBoostData boost;
    boost.initWithCoder(TDCoder::getDecodeObject(coder.getEncodeDic()));
    EXPECT_EQ(boost.getEnergyConsume(), 1);

    MergeEnergyStoreData store(nullptr);
    coder.encodeIntForKey(-9, "2");
    coder.encodeIntForKey(-9, "4");
    store.initWithCoder(TDCoder::getDecodeObject(coder.getEncodeDic()));
    EXPECT_EQ(store.getEnergyDiamonds(), 10);
    EXPECT_EQ(store.getLiveOpsSaleIndex(), 0);
}

TEST_F(AmountsTest, RefillsGrowDearerWithinADay) {
    MergeEnergyStoreData& store = *merge()->getEnergyStoreData();
    for (const int diamonds : {0, 10, 20, 40, 80, 160, 160}) {
        EXPECT_EQ(store.getEnergyDiamonds(), diamonds);
        store.didPurchase();
    }
    TDDateOnline::setServerDate(nullptr);
    pass(kSecondsPerDay);
    EXPECT_EQ(store.getEnergyDiamonds(), 160) << "nobody knows what day it is";
    askServer();
    EXPECT_EQ(store.getEnergyDiamonds(), 10);
    EXPECT_EQ(store.getNextEnergyBoostPurchaseCount(), 1);
    store.didPopupLiveOpsSale(1);
    EXPECT_EQ(store.getLiveOpsSaleIndex(), 0);
}

// --- Who the player is

TEST_F(AmountsTest, AProfileIsUnlockedOnce) {
    ProfileData& profile = *user()->getProfileData();
    EXPECT_FALSE(profile.isAvatarLocked(7));
    EXPECT_TRUE(profile.isAvatarLocked(1001));
    profile.unlockAvatar(1001);
    profile.unlockAvatar(1001);
    profile.unlockAvatar(5);
    EXPECT_EQ(profile.getReminderNewAvatars(), std::vector<AvatarID>{1001});
    profile.setUserName("Ada");
    restart();
    EXPECT_EQ(user()->getProfileData()->getUserName(), "Ada");
    EXPECT_FALSE(user()->getProfileData()->isAvatarLocked(1001));
    EXPECT_TRUE(user()->getProfileData()->isReminderNewProfile());
}

TEST_F(AmountsTest, AGroupIsDrawnOnce) {
    const ABTestTag group = user()->getABTest1();
    EXPECT_TRUE(group == 1 || group == 2);
    restart();
    for (int i = 0; i < 20; ++i) EXPECT_EQ(user()->getABTest1(), group);
}

}  // namespace
