#include "data/Current.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeOrderManager.h"
#include "debug/SampleRound.h"
#include "liveops/events/EventFixture.h"
#include "liveops/leaderboard/LeaderboardAlert.h"
#include "liveops/leaderboard/LeaderboardItems.h"
#include "liveops/leaderboard/LeaderboardStarRewardsAlert.h"
#include "liveops/ranking/TimeServer.h"
#include "merge/orders/MergeOrderPanel.h"
#include "ui/ClaimRewardsLayer.h"

using namespace engine;

namespace {

constexpr float kRound = 90;

// On both main screens.
struct RoundsTest : EventFixture, testing::WithParamInterface<LayerType> {
    static LeaderboardData& board() { return *DataManager::currentMergeData()->getLeaderboardData(); }
};

TEST_P(RoundsTest, ARoundShowsItselfEndsAndLeadsToTheNext) {
    tellTime();
    SampleRound{.secondsLeft = kRound}.begin();
    const int round = board().getRound();
    goTo(GetParam());
    ASSERT_TRUE(comes<LeaderboardAlert>());
    window<LeaderboardAlert>()->onKeyBackClicked();
    ASSERT_TRUE(comes(isFree));
    EXPECT_EQ(shown<LeaderboardEntryNode>().size(), 1);

    // Ignored to its end. Then it comes by itself, pays, and the next one is announced.
    Clock::shared().advance(board().getRemainSeconds() - 2);
    ASSERT_TRUE(awaitWindow<ClaimRewardsLayer>());
    EXPECT_EQ(board().getState(), kLeaderboardClaimed);
    tap(Vec2{100, 100});
    ASSERT_TRUE(until([&] { return board().getRound() == round + 1; }, 5));
    ASSERT_TRUE(comes<LeaderboardAlert>(5));
    window<LeaderboardAlert>()->onKeyBackClicked();
    EXPECT_TRUE(comes(isFree));
}

TEST_P(RoundsTest, WhoeverClosesTheAppOverTheEndIsPaidAndPlaysOn) {
    tellTime();
    SampleRound{.stars = 1, .secondsLeft = kRound}.begin();
    const int round = board().getRound();
    goTo(GetParam());
    ASSERT_TRUE(comes<LeaderboardAlert>());
    DataManager::saveDataManager();
    restartAfter(kRound);
    ASSERT_TRUE(comes<ClaimRewardsLayer>());
    EXPECT_EQ(board().getState(), kLeaderboardClaimed);
    restartAfter(1);  // before the rewards have flown
    ASSERT_TRUE(comes<LeaderboardAlert>());
    EXPECT_EQ(board().getRound(), round + 1);
}

TEST_P(RoundsTest, AFinishedRoundComesBackUntilItIsClaimed) {
    tellTime();
    SampleRound{.stars = 1, .displayedStars = 1, .isFinished = true}.begin();
    goTo(GetParam());
    ASSERT_TRUE(comes<LeaderboardStarRewardsAlert>());
    ASSERT_EQ(board().getState(), kLeaderboardFinished);
    restartAfter(1);  // the chest was never opened
    ASSERT_TRUE(comes<ClaimRewardsLayer>());
    EXPECT_EQ(board().getState(), kLeaderboardClaimed);
}

TEST_P(RoundsTest, WithoutANetworkTheNextRoundWaitsAndThePlayerPlays) {
    SampleRound{.isFinished = true}.begin();
    const int round = board().getRound();
    goTo(GetParam());
    ASSERT_TRUE(comes<ClaimRewardsLayer>());
    ASSERT_TRUE(comes(isFree));
    EXPECT_FALSE(until([] { return !isFree(); }, 5));
    EXPECT_EQ(board().getRound(), round);

    tellTime();
    ASSERT_TRUE(comes<LeaderboardAlert>());
    EXPECT_EQ(board().getRound(), round + 1);
}

// The strip is empty: only the time tells that somebody may come.
TEST_F(EventFixture, TheRankingsFirstGuestsComeToAStandingKitchenWithTheTime) {
    finishLevels();
    goTo(kLayerTypeMerge);
    ASSERT_TRUE(comes(isFree));
    ASSERT_TRUE(shown<MergeOrderPanel>().empty());

    tellTime();
    EXPECT_TRUE(comes([] { return !shown<MergeOrderPanel>().empty(); }, 10));
    EXPECT_EQ(shown<MergeOrderPanel>().size(), current::orders().getOrderDatas().size());
}

INSTANTIATE_TEST_SUITE_P(Screens, RoundsTest, testing::Values(kLayerTypeRestaurant, kLayerTypeMerge));

}  // namespace
