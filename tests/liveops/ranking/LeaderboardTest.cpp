/*
 * Drives the leaderboard's windows, card and panel with rounds made to order. A SampleRound names
 * the stars, medals, time left and what the player has already been shown, and begin() makes it
 * the current round. The test then opens the window through the entry, or shows a node alone, and
 * compares it with LeaderboardData. A displayed value that differs from the real one is what gives
 * the window something to play. The time is told before the round begins, except where its absence
 * is the case.
 */
#include "config/MergeConfig.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeData.h"
#include "debug/SampleRound.h"
#include "liveops/leaderboard/LeaderboardAlert.h"
#include "liveops/leaderboard/LeaderboardEntry.h"
#include "liveops/leaderboard/LeaderboardHelpAlert.h"
#include "liveops/leaderboard/LeaderboardItems.h"
#include "liveops/leaderboard/LeaderboardStarRewardsAlert.h"
#include "liveops/ranking/TimeServer.h"
#include "main/SampleScreen.h"
#include "player/Find.h"
#include "ui/Languages.h"

using namespace engine;
using namespace tandrel2d;

namespace {

class LeaderboardTest : public MainScreenFixture {
protected:
    void SetUp() override {
        MainScreenFixture::SetUp();
        // The entry needs the screen of the base fixture, so that is set up first. Its check is
        // the only step given to the screen, which keeps other popups out of these tests.
        entry = std::make_unique<LeaderboardEntry>(*screen);
        screen->steps = {[this] { return entry->check(); }};
    }

    void TearDown() override {
        MergeConfig::shareInstance()->init();  // one test changes the tables
        MainScreenFixture::TearDown();
    }

    static LeaderboardData& board() { return *DataManager::currentMergeData()->getLeaderboardData(); }
    // Needs a window that already holds a ranking.
    static int rankOf(Node* window) { return find<LeaderboardRanking>(window).first()->getPlayerRank(); }

    std::unique_ptr<LeaderboardEntry> entry;
};

TEST_F(LeaderboardTest, ANewRoundWaitsForTheTimeWithoutHoldingUpTheScreen) {
    // Once told, the process knows the time, so an earlier test may have left it. Null takes it
    // away again.
    TDDateOnline::setServerDate(nullptr);
    SampleRound{.isFinished = true}.begin();
    const int round = board().getRound();
    // With its reward claimed the old round has nothing more to show, and the next one waits for
    // the time alone.
    ASSERT_TRUE(board().claimRankReward(round));
    screen->checkAutoPopup();
    EXPECT_TRUE(screen->isOn());
    EXPECT_FALSE(entry->open());

    tellTime();
    // The first pass of popups ended without a window. It is started over so that the entry is
    // asked again, now with the time known.
    screen->restartAutoPopup();
    entry->checkAutoPopup();
    EXPECT_EQ(board().getRound(), round + 1);
    EXPECT_TRUE(awaitWindow<LeaderboardAlert>());
}

TEST_F(LeaderboardTest, WhatIsNewPlaysBeforeThePlayerHasTheWindow) {
    tellTime();
    // The player was last shown rank 9 and holds 6 by now. The window opens on 9, the chests for 1
    // and 3 stars come first, and only then does it arrive at 6. The chest for 5 stars stays shut,
    // as he has 4.
    SampleRound{.stars = 4, .displayedStars = 1, .displayedRank = 9}.begin();
    ASSERT_TRUE(entry->open());
    EXPECT_EQ(rankOf(window<LeaderboardAlert>()), 9);
    for (const int stars : {1, 3}) {
        ASSERT_TRUE(awaitWindow<LeaderboardStarRewardsAlert>(12)) << stars;
        // Stars and claim are already booked while the chest is on the screen. The button only
        // lets the chest's window go, so closing the app here loses no claim that has been saved.
        EXPECT_EQ(board().getDisplayedStars(), 4);
        EXPECT_TRUE(board().isStarRewardClaimed(stars));
        EXPECT_FALSE(window<LeaderboardAlert>()->isEnabled());
        tap(Vec2{100, 100});  // only the button claims
        EXPECT_FALSE(window<LeaderboardStarRewardsAlert>()->isDidDismiss());
        tap(find<CommonTitleItem>(window<LeaderboardStarRewardsAlert>()).first());
        EXPECT_TRUE(until([] { return !window<LeaderboardStarRewardsAlert>(); }, 2));
    }
    EXPECT_FALSE(board().isStarRewardClaimed(5));
    EXPECT_TRUE(awaitWindow<LeaderboardAlert>());
    EXPECT_EQ(rankOf(window<LeaderboardAlert>()), 6);
    EXPECT_EQ(board().getDisplayedRank(), 6);
}

TEST_F(LeaderboardTest, ARoundThatEndsInTheWindowIsPaidAndTheNextOneOpens) {
    tellTime();
    SampleRound{.stars = 1, .displayedStars = 1, .secondsLeft = 8}.begin();
    // Takes the one chest that is due, so that nothing comes between the open window and the end
    // of the round eight seconds later.
    board().claimStarReward(board().getRound(), 1);
    const int round = board().getRound();
    ASSERT_TRUE(entry->open());
    ASSERT_TRUE(awaitWindow<LeaderboardAlert>());
    ASSERT_TRUE(awaitWindow<ClaimRewardsLayer>(12));
    EXPECT_EQ(board().getState(), kLeaderboardClaimed);
    tap(Vec2{100, 100});
    ASSERT_TRUE(until([&] { return board().getRound() == round + 1; }, 5));
    EXPECT_TRUE(awaitWindow<LeaderboardAlert>());
    EXPECT_EQ(board().getState(), kLeaderboardRunning);
}

TEST_F(LeaderboardTest, WhoeverIsOvertakenAtTheLastMomentSeesItBeforeHeIsPaid) {
    tellTime();
    SampleRound{.medals = 2710, .displayedRank = 1, .secondsLeft = 8, .unanswered = 10}.begin();
    ASSERT_TRUE(entry->open());
    ASSERT_TRUE(awaitWindow<LeaderboardAlert>());
    EXPECT_EQ(rankOf(window<LeaderboardAlert>()), 1);
    ASSERT_TRUE(awaitWindow<ClaimRewardsLayer>());
    // The exact place is left to the sample's rivals. It must be worse than the 1 that was shown,
    // and the ranking behind the rewards must have caught up with it.
    ASSERT_GT(board().getFinalRank(), 1);
    EXPECT_EQ(rankOf(window<LeaderboardAlert>()), board().getFinalRank());
}

TEST_F(LeaderboardTest, ARankWithoutARewardClosesTheWindowAndBeginsTheNextRound) {
    tellTime();
    SampleRound{.isFinished = true}.begin();
    // With nothing to parse the tables hold no reward for the rank, so no reward layer comes and
    // nothing has to be tapped before the next round.
    MergeConfig::shareInstance()->parseLeaderboardCfg(nullptr, nullptr, nullptr);
    const int round = board().getRound();
    ASSERT_TRUE(entry->open());
    ASSERT_TRUE(until([&] { return board().getRound() == round + 1; }, 5));
    EXPECT_TRUE(awaitWindow<LeaderboardAlert>());
}

TEST_F(LeaderboardTest, ItComesByItselfOnlyToAPlayerWhoHasTheScreen) {
    tellTime();
    SampleRound{}.begin();
    screen->restartAutoPopup();
    // The screen counts as busy for as long as this is held. Setting it to null gives the screen
    // back, and the same call that opened nothing before now opens the window.
    Hold busy = screen->hold();
    entry->checkAutoPopup();
    EXPECT_FALSE(window<LeaderboardAlert>());
    busy = nullptr;
    entry->checkAutoPopup();
    EXPECT_TRUE(awaitWindow<LeaderboardAlert>());
}

TEST_F(LeaderboardTest, PlayLeadsToTheGameAndTheCloseButtonBackToTheScreen) {
    tellTime();
    SampleRound{}.begin();
    int played = 0;
    entry->playCallback = [&] { ++played; };
    // Closing comes first and Play second. So played is 0 after the first pass and 1 after the
    // second, and can be compared with the bool itself; the other order would break that.
    for (const bool plays : {false, true}) {
        screen->holdForPopups();
        ASSERT_TRUE(entry->open());
        ASSERT_TRUE(awaitWindow<LeaderboardAlert>());
        if (plays) tap(find<CommonTitleItem>(window<LeaderboardAlert>()).first());
        else window<LeaderboardAlert>()->onKeyBackClicked();
        ASSERT_TRUE(until([] { return !window<LeaderboardAlert>(); }, 2));
        wait(1);
        EXPECT_EQ(played, plays);
        EXPECT_EQ(screen->isOn(), !plays);
    }
}

TEST_F(LeaderboardTest, ChestsAndGiftsShowWhatIsInThem) {
    tellTime();
    SampleRound{.medals = 2500}.begin();
    ASSERT_TRUE(entry->open());
    ASSERT_TRUE(awaitWindow<LeaderboardAlert>());
    LeaderboardAlert* const alert = window<LeaderboardAlert>();
    const auto buttons = find<MenuItemSpriteExt>(find<LeaderboardRow>(alert).first());  // of the player
    ASSERT_EQ(buttons.size(), 1);
    tap(buttons.first());
    EXPECT_EQ(find<TipNode>(alert).size(), 1);
    wait(0.5f);
    // A tap away from the button takes the tip down at once, as the check follows without a wait.
    tap(Vec2{20, 20});
    EXPECT_TRUE(find<TipNode>(alert).empty());
}

TEST_F(LeaderboardTest, TheDotOfAHelpPageTurnsAsTheFingerLetsGo) {
    const Ptr<LeaderboardHelpAlert> help = GameFixture::open(LeaderboardHelpAlert::create());
    // Knows the selected dot by its picture and returns where it stands, or 0 if no dot shows that
    // picture. A later page gives a larger x.
    const auto selected = [&] {
        const Ptr<SpriteExt> look = ::frame("LeaderboardHelpAlert/dot_selected.png");
        for (const SpriteExt* const dot : find<SpriteExt>(help))
            if (dot->isShowing(look->getSpriteFrame())) return dot->getPositionX();
        return 0.0f;
    };
    const float first = selected();
    drag({400, 450}, {60, 450});
    // Much shorter than it takes to look at a page: the dot has to turn with the release and not
    // when the page has come to rest.
    wait(0.1f);
    EXPECT_GT(selected(), first);
}

TEST_F(LeaderboardTest, TheCardCountsMedalsWhenTheyLand) {
    tellTime();
    SampleRound{.medals = 1540}.begin();
    const Ptr<LeaderboardEntryNode> card = LeaderboardEntryNode::create(false);
    show(card);
    // Relies on the order of the labels in the card, with the rank first and the medals second.
    const auto shows = [&](const std::string& rank, const std::string& medals) {
        const auto texts = find<TDLabelSpriteFrame>(card);
        return texts[0]->getString() == rank && texts[1]->getString() == medals;
    };
    EXPECT_TRUE(shows("5", "1540"));
    // Medals on their way are taken off the card: 1540 - 50 = 1490, which costs a rank. Those that
    // land are added back, so 10 make 1500. The last call brings 100 though only 40 are still out,
    // and the card stops at the real 1540.
    card->beginCollect(50);
    EXPECT_TRUE(shows("6", "1490"));
    card->finishCollect(30, board().getRound() - 1);  // of a round that is over
    EXPECT_TRUE(shows("6", "1490"));
    card->finishCollect(10, board().getRound());
    EXPECT_TRUE(shows("5", "1500"));  // a tie counts for the player
    card->finishCollect(100, board().getRound());
    EXPECT_TRUE(shows("5", "1540"));
}

TEST_F(LeaderboardTest, TheTimeStaysOnItsPlateInEveryLanguage) {
    constexpr float kPlate = design(220);  // of the picture, without its round ends
    tellTime();
    SampleRound{.secondsLeft = 3.99 * kSecondsPerDay}.begin();
    for (const TDLanguageType language : TDLanguageManager::sharedInstance()->getAllSupportLanguage()) {
        const InLanguage speaking(language);
        const Ptr<LeaderboardEntryNode> card = LeaderboardEntryNode::create(true);
        show(card);
        const auto words = find<LabelExt>(card);
        // Measured in world space from the left edge of the first label to the right edge of the
        // last, since each label has a position of its own.
        const auto end = words.last()->convertToWorldSpace(words.last()->getContentSize().corner());
        EXPECT_LE(end.x - words.first()->convertToWorldSpace({}).x, kPlate) << language;
    }
}

TEST_F(LeaderboardTest, ThePanelTellsOnceThatTheRoundIsOver) {
    tellTime();
    SampleRound{.secondsLeft = 3}.begin();
    const Ptr<LeaderboardPanel> panel = LeaderboardPanel::create(nullptr);
    int ends = 0, ticks = 0;
    panel->expiredCallback = [&] { ++ends; };
    panel->tickCallback = [&] { ++ticks; };
    show(panel);
    wait(2);
    EXPECT_EQ(ends, 0);
    // Runs on for about three seconds after the end, so that a second report would be counted.
    wait(4);
    EXPECT_EQ(ends, 1);
    EXPECT_GE(ticks, 5);
}

}  // namespace
