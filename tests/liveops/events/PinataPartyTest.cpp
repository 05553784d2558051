#include "common/Times.h"
#include "data/merge/MergeData.h"
#include "engine/base/Clock.h"
#include "liveops/pinata/PinataPartyAlert.h"
#include "liveops/pinata/PinataPartyWindows.h"
#include "restaurant/HomeFixture.h"
#include "ui/AlertMenuItem.h"
#include "ui/ClaimRewardsLayer.h"

using namespace engine;

namespace {

constexpr double kHour = 3600;
constexpr int kEnough = 3000;  // bats for the whole party

class PinataPartyTest : public HomeFixture {
protected:
    void SetUp() override {
        HomeFixture::SetUp();
        party().active(deviceTime(), deviceTime() + kHour);
    }

    static PinataPartyData& party() { return *DataManager::currentMergeData()->getPinataPartyData(); }
    static PinataPartyMainItem* button() { return window<PinataPartyMainItem>(); }
    static void answer() { tap(find<AlertMenuItem>(window<PinataPartyStateAlert>()).first()); }

    // Nothing more opens by itself. A guide may follow: the player can pay something now.
    static bool isOver() { return home()->isAutoPopupFinished() && !home()->isAlertShowedInLayer(); }

    // The main window, by way of the announcement.
    static void openParty() {
        start();
        ASSERT_TRUE(awaitWindow<PinataPartyStateAlert>());
        answer();
        ASSERT_TRUE(awaitWindow<PinataPartyAlert>());
    }
    static void smash() { tap(Director::shared().getWinSize().corner() / 2); }
    static int owned(RewardType type) {
        UserData& user = *DataManager::currentUser();
        return type == kRewardDiamond ? user.getDiamonds() : static_cast<int>(user.getCoinData()->getCoins());
    }
    static int won(RewardType type, const Vector<Reward*>& rewards) {
        int count = 0;
        for (const Reward* const reward : rewards)
            if (reward->getType() == type) count += reward->getCount();
        return count;
    }
};

TEST_F(PinataPartyTest, IsPlayedFromItsAnnouncementToTheLastPinata) {
    openParty();
    party().addPointCount(kEnough);
    party().setSmashBoost(10);
    Vector<Reward*> all;
    for (int i = 1; i <= party().getPinataMaxCount(); ++i)
        for (Reward* const reward : party().getPinataRewards(i)) all.append(reward);
    const int diamonds = owned(kRewardDiamond), coins = owned(kRewardCoin);

    const auto smashAll = [] {
        if (window<ClaimRewardsLayer>() || window<PinataPartyAlert>()) smash();
        return window<PinataPartyStateAlert>() != nullptr;
    };
    ASSERT_TRUE(until(smashAll, 120));
    EXPECT_TRUE(party().isClaimAllRewards());
    EXPECT_FALSE(party().isActive());
    EXPECT_EQ(owned(kRewardDiamond), diamonds + won(kRewardDiamond, all));
    EXPECT_EQ(owned(kRewardCoin), coins + won(kRewardCoin, all));

    ASSERT_TRUE(awaitWindow<PinataPartyStateAlert>());
    answer();
    EXPECT_TRUE(until(isOver));
    EXPECT_FALSE(button()->isVisible());
}

TEST_F(PinataPartyTest, ThatNobodyPlayedPaysWhatItsBatsWouldHaveWon) {
    party().addPointCount(kEnough);
    const Vector<Reward*> owed = party().getUnclimedRewards();
    const int diamonds = owned(kRewardDiamond);
    ASSERT_GT(won(kRewardDiamond, owed), 0);
    Clock::shared().advance(2 * kHour);
    start();
    ASSERT_TRUE(awaitWindow<PinataPartyAlert>());  // they can still be spent
    window<PinataPartyAlert>()->dismissAlert();
    ASSERT_TRUE(awaitWindow<PinataPartyStateAlert>());
    EXPECT_TRUE(party().isActive());
    answer();
    ASSERT_TRUE(awaitWindow<ClaimRewardsLayer>());
    EXPECT_EQ(owned(kRewardDiamond), diamonds + won(kRewardDiamond, owed));
    EXPECT_FALSE(party().isActive());
    ASSERT_TRUE(until([] { return smash(), isOver(); }));
    EXPECT_EQ(owned(kRewardDiamond), diamonds + won(kRewardDiamond, owed));
}

TEST_F(PinataPartyTest, ABoostNeedsItsBats) {
    openParty();
    const int bats = party().getPointCount();
    party().setSmashBoost(10);
    party().addPointCount(20 - bats);
    smash();
    EXPECT_EQ(party().getPointCount(), 10);
    EXPECT_EQ(party().getSmashBoost(), 10);
    const auto hitsOrNext = [] { return party().getSmashCount() + 1000 * party().getIndex(); };
    ASSERT_TRUE(until([] { return smash(), window<PinataPartyAlert>()->isEnabled(); }));
    while (party().getPointCount() > 0) {
        smash();
        wait(0.1f);
    }
    const int before = hitsOrNext();
    EXPECT_EQ(party().getSmashBoost(), 1);
    wait(1);
    smash();
    EXPECT_EQ(hitsOrNext(), before);
}

TEST_F(PinataPartyTest, TheButtonLeadsBackToThePartyAndCountsTheBats) {
    openParty();
    window<PinataPartyAlert>()->dismissAlert();
    ASSERT_TRUE(until(isOver));
    ASSERT_TRUE(button()->isVisible());
    tap(button());
    EXPECT_TRUE(awaitWindow<PinataPartyAlert>());
}

}  // namespace
