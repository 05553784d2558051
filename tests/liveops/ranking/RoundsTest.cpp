/*
 * Plays whole rounds in the running game, across both main screens and restarts of the app, and
 * checks that each reward is paid once and the next round follows. RoundsTest watches the windows
 * and the state of the round. StarChestsTest earns stars with orders and compares what the player
 * gained with what the tables promise. FirstGuestsTest looks at the orders of a kitchen that
 * learns the time late. A restart goes on from the saved data, so what was saved before it decides
 * what comes back.
 */
#include <algorithm>
#include <array>

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/EnergyData.h"
#include "data/player/ValueData.h"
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

// In seconds. It leaves room for the start and the first window, and a restart after just as long
// lies past the end.
constexpr float kRound = 90;

struct FirstGuestsTest : EventFixture {
    // Set in the constructor because that runs before SetUp. The tests then choose the moment at
    // which the time becomes known.
    FirstGuestsTest() { knowsTime = false; }
};

// On both main screens.
struct RoundsTest : FirstGuestsTest, testing::WithParamInterface<LayerType> {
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
    // The round stays within reach on the free screen, through one card and not two.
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
    // Saved while the round still runs, so the restart finds a running round whose time is up, and
    // has to end and pay it.
    DataManager::saveDataManager();
    restartAfter(kRound);
    ASSERT_TRUE(comes<ClaimRewardsLayer>());
    EXPECT_EQ(board().getState(), kLeaderboardClaimed);
    restartAfter(1);  // before the rewards have flown
    ASSERT_TRUE(comes<LeaderboardAlert>());
    // The restart must not bring the paid round back: the claim was kept although its rewards
    // never arrived on the screen.
    EXPECT_EQ(board().getRound(), round + 1);
}

TEST_P(RoundsTest, AFinishedRoundComesBackUntilItIsClaimed) {
    tellTime();
    SampleRound{.stars = 1, .displayedStars = 1, .isFinished = true}.begin();
    goTo(GetParam());
    ASSERT_TRUE(comes<LeaderboardStarRewardsAlert>());
    ASSERT_EQ(board().getState(), kLeaderboardFinished);
    restartAfter(1);  // the chest was never opened, and comes again unless the game has just saved
    // Waits for the state and not for the chest, because the chest may come again or not. Either
    // way the round has to end up claimed.
    ASSERT_TRUE(comes([] { return board().getState() == kLeaderboardClaimed; }));
    EXPECT_TRUE(awaitWindow<ClaimRewardsLayer>());
}

TEST_P(RoundsTest, WithoutANetworkTheNextRoundWaitsAndThePlayerPlays) {
    SampleRound{.isFinished = true}.begin();
    const int round = board().getRound();
    goTo(GetParam());
    ASSERT_TRUE(comes<ClaimRewardsLayer>());
    ASSERT_TRUE(comes(isFree));
    // This wait is meant to run out. For five seconds no window may come to announce a round that
    // cannot begin.
    EXPECT_FALSE(until([] { return !isFree(); }, 5));
    EXPECT_EQ(board().getRound(), round);

    tellTime();
    ASSERT_TRUE(comes<LeaderboardAlert>());
    EXPECT_EQ(board().getRound(), round + 1);
}

// Coins, diamonds, energy, and items in the queue that outlive the round.
using Wealth = std::array<int, 4>;

// Somebody who cooks all five special dishes of a round.
struct StarChestsTest : EventFixture {
    static LeaderboardData& board() { return current::leaderboard(); }
    // Items of the leaderboard itself are left out, since they go with the round and would change
    // the count without a reward being paid or lost. The order of the four values is the one that
    // expect() relies on.
    static Wealth wealth() {
        const auto& items = current::queue().getItemDatas();
        const auto stays = [](const MergeItemData* item) { return !item->isOfLeaderboard(); };
        return {current::coins().getCoins(), current::diamonds().getDiamonds(),
                current::energy().getEnergys(), static_cast<int>(std::ranges::count_if(items, stays))};
    }
    void expect(const Vector<Reward*>& rewards) {
        // The type less one is the place in Wealth, so coins are type 1 and queued items type 4.
        // Only rewards of types 1 to 4 may be passed, and a reordered Wealth would need this line
        // changed.
        for (const Reward* const reward : rewards) expected[reward->getType() - 1] += reward->getCount();
    }

    // Guides and levels are finished before the scene opens, so that theirs do not mix with the
    // windows of the round. It returns with a free screen, the announcement of the round already
    // behind it.
    void beginRound() {
        latePlayer();
        finishGuides();
        finishLevels();
        current::energy().add(1000, true);  // none comes back by itself
        SampleRound{.secondsLeft = kLongRound}.begin();
        goTo(kLayerTypeMerge);
        ASSERT_TRUE(comes<LeaderboardAlert>());
        ASSERT_TRUE(comes(isFree));
    }
    // Serves the first order again and again until the stars have grown, as one star may take
    // several. New orders are asked for after each, or the list could run out. The Ptr keeps the
    // order alive through the call, whatever the list does with it.
    static void earnStar() {
        MergeOrderManager& orders = current::orders();
        for (const int stars = board().getStars(); board().getStars() == stars; orders.checkNewOrders())
            orders.onOrderDidSubmited(Ptr<MergeOrderData>(orders.getOrderDatas().first()), nullptr);
    }

    static void look() { ASSERT_TRUE(shown<MergeGameLayer>().first()->showLeaderboardAlert()); }
    // Taps whatever asks for it until he has the kitchen again, and notes what that has brought.
    void claim() {
        // Read before waiting for the window, so that a payment made while it comes up is counted
        // too. The gain is added to received, which lets several claims of one round sum up.
        const Wealth before = wealth();
        ASSERT_TRUE(until([] { return window<LeaderboardAlert>(); }));
        ASSERT_TRUE(until([this] { return goOn(); }, 90));
        for (std::size_t i = 0; i < before.size(); ++i) received[i] += wealth()[i] - before[i];
    }
    // One step of the player, repeated by claim() until the screen is free. The chest wants its
    // button and the rewards take a tap beside them; both are asked for before AlertBoard, whose
    // back key answers whatever else is open.
    bool goOn() {
        // Noted while the round is finished, because the rank is needed for the sum after the next
        // round has begun.
        if (board().getState() == kLeaderboardFinished) finalRank = board().getFinalRank();
        if (isOpen<LeaderboardStarRewardsAlert>())
            tap(find<CommonTitleItem>(window<LeaderboardStarRewardsAlert>()).first());
        else if (isOpen<ClaimRewardsLayer>()) tap(Vec2{100, 100});
        else if (isOpen<AlertBoard>()) window<AlertBoard>()->onKeyBackClicked();
        return isFree();
    }

    // An hour, in seconds, so that no round runs out while stars are earned. The test moves the
    // clock when it wants the end.
    static constexpr double kLongRound = 3600;
    Wealth expected{}, received{};
    int finalRank = 0;
};

TEST_F(StarChestsTest, ArePaidOnceHoweverTheyAreOpened) {
    // The window is opened after each star, not at all before the end, or with one second left.
    // The sum must be the same for all three.
    enum Habit { kAtEachStar, kNever, kAsTheRoundEnds };
    tellTime();
    for (const Habit habit : {kAtEachStar, kNever, kAsTheRoundEnds}) {
        SCOPED_TRACE(habit);
        expected = received = {};
        beginRound();
        const int round = board().getRound();
        while (board().getStars() < 5) {
            earnStar();
            if (habit != kAtEachStar) continue;
            look();
            claim();
        }
        // One second is left, so a window opened now is up when the round ends. For the other
        // habits it has to come by itself.
        Clock::shared().advance(board().getRemainSeconds() - 1);
        if (habit == kAsTheRoundEnds) look();
        claim();
        // Five stars make all three chests due. The sum is made only now because the rank's reward
        // depends on finalRank, which claim() has just found out.
        for (const int stars : {1, 3, 5}) expect(board().getStarRewards(stars));
        expect(MergeConfig::shareInstance()->getLeaderboardCfg()->getRankRewards(finalRank));
        EXPECT_EQ(received, expected);
        EXPECT_TRUE(until([round] { return board().getRound() == round + 1; }));
    }
}

// As soon as one opens, or once the game has saved that.
TEST_F(StarChestsTest, ArePaidOnceWhenTheGameIsKilled) {
    // Without the save the restart goes back to a chest that is unpaid and a balance without its
    // reward. With it both are there already. One payment has to come out either way.
    for (const bool isSaved : {false, true}) {
        SCOPED_TRACE(isSaved);
        expected = received = {};
        beginRound();
        SampleRound{.stars = 1, .displayedStars = 1, .isFinished = true}.begin();
        expect(board().getStarRewards(1));
        expect(board().getRankRewards());
        current::merge().checkProgressItemRewards();  // else the start does
        DataManager::saveDataManager();
        // The balance that was just saved. Gains are measured from it across the restart, so
        // received is set below and not added to.
        const Wealth before = wealth();
        goTo(kLayerTypeRestaurant);
        ASSERT_TRUE(comes([] { return window<LeaderboardStarRewardsAlert>(); }));
        if (isSaved) awaitSave();
        restartAfter(1);
        ASSERT_TRUE(comes([] { return board().getState() == kLeaderboardClaimed; }));
        for (std::size_t i = 0; i < before.size(); ++i) received[i] = wealth()[i] - before[i];
        EXPECT_EQ(received, expected);
    }
}

// The strip is empty: only the time tells that somebody may come.
TEST_F(FirstGuestsTest, ComeToAStandingKitchenWithTheTime) {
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
