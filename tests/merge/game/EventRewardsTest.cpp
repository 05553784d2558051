/*
 * Serves a customer while several events run and follows what he pays: the data has it at once,
 * the panels show it when it lands. SetUp() starts the events, refreshes the rewards of the orders
 * and only then opens the kitchen with all that the first customer wants. Most tests go on from
 * serve(), which returns while the rewards are still on their way. The others look at cards,
 * windows and sales that depend on the same events.
 */
#include "common/Times.h"
#include "config/MissionCfg.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"
#include "framework/date/TDDateOnline.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "liveops/mission/MissionCompletedPanel.h"
#include "liveops/sales/EndlessSaleAlert.h"
#include "liveops/sales/EnergySaleAlert.h"
#include "merge/energy/MergeEnergyStoreAlert.h"
#include "merge/game/KitchenFixture.h"
#include "merge/orders/MergeOrderRewardNode.h"
#include "support/BoardStand.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr double kHour = 3600;

// The kitchen late in the game, with every event under way and a customer who can be served.
class EventRewardsTest : public KitchenFixture {
protected:
    void SetUp() override {
        KitchenFixture::SetUp();
        latePlayer();
        finishGuides();
        beginSeason(9);
        ASSERT_TRUE(party().active(deviceTime(), deviceTime() + kHour));
        ASSERT_TRUE(garden().active(deviceTime(), deviceTime() + kHour));
        // Comes after the events have started, as the open orders are to carry their rewards, and
        // before the kitchen shows the cards.
        orders().updateLiveOpsReward();
        openKitchenForFirstCustomer();
        // Comes last, so that isSyned() is true at the start of a test and turns false with the
        // next points.
        pass().didSyned();
    }
    void TearDown() override {
        // The server date is static and would otherwise reach into the tests that follow.
        TDDateOnline::setServerDate(nullptr);
        KitchenFixture::TearDown();
    }

    static SeasonPassData& pass() { return *DataManager::currentUser()->getSeasonPassData(); }
    static PinataPartyData& party() { return *merge().getPinataPartyData(); }
    static MiniMergeData& garden() { return *DataManager::currentUser()->getMiniMergeData(); }
    static MergeOrderLayer& strip() { return *kitchen()->getOrderLayer(); }

    // All that he wants lies on the board.
    void openKitchenForFirstCustomer() {
        // Takes one spot for each piece and not for each kind: an item with a required count of 2
        // is laid twice.
        std::vector<BoardStand::Spot> wanted;
        for (const MergeOrderItem* const item : orders().getOrderDatas().first()->getOrderItems())
            for (int i = 0; i < item->getRequiredCount(); ++i)
                wanted.push_back({item->getItemID(), item->getItemLevel()});
        BoardStand::fill(&page(), wanted);
        openKitchen();
    }

    // Orders of the leaderboard ask for what the player can make.
    static void beginSeason(int month) {
        // Sets the server date to the 15th of that month in the current year before the pass is
        // activated, as the date decides which season begins.
        TDDate* const date = TDDate::create();
        date->setDate(date->getYear(), month, 15);
        TDDateOnline::setServerDate(date);
        ASSERT_TRUE(pass().active(kSeasonPassNone));
    }

    static void serve() {
        MergeOrderPanel* const card = strip().getLeftmostSubmitOrderPanel();
        ASSERT_TRUE(card);
        tap(card->getHintTargetNode());
        // Only the start of the serving is awaited here. The data has changed by now, but what
        // flies has not landed.
        ASSERT_TRUE(strip().isOrderActioning());
    }

    static void closeWindow() {
        ASSERT_TRUE(awaitWindow<AlertBoard>());
        window<AlertBoard>()->dismissAlert();
        ASSERT_TRUE(until([] { return !kitchen()->isAlertShowedInLayer(); }));
        frame();  // of what follows it
    }

    // Whether this number stands on the panel.
    static bool shows(Node* panel, int number) {
        for (const auto* const digits : find<TDLabelSpriteFrame>(panel))
            if (digits->getString() == std::to_string(number)) return true;
        return false;
    }
};

TEST_F(EventRewardsTest, PanelsShowWhatAnOrderEarnedWhenItLands) {
    // Taken before the serving, as the panel is to show the old number while the data already
    // holds the new one.
    const int bats = party().getPointCount(), items = garden().getItemCount();
    serve();
    ASSERT_GT(party().getPointCount(), bats);
    ASSERT_GT(garden().getItemCount(), items);
    ASSERT_FALSE(pass().isSyned());
    EXPECT_TRUE(shows(strip().getPinataPartyPanel(), bats));
    // The points land between 0.9 and 1.1 after the serving: the pass is still behind at the first
    // check and has caught up at the second.
    wait(0.9f);
    EXPECT_FALSE(pass().isSyned());
    wait(0.2f);
    EXPECT_TRUE(pass().isSyned());
    EXPECT_TRUE(until([] { return shows(strip().getPinataPartyPanel(), party().getPointCount()); }, 1));
}

TEST_F(EventRewardsTest, ABannerLeavesTheCountersFreeWhileCoinsFlyThere) {
    MissionData& missions = *DataManager::currentUser()->getMissionData();
    // A banner left from the login would be mistaken below for the one that the serving brings.
    ASSERT_TRUE(until([] { return !window<MissionCompletedPanel>(); }, 5)) << "the login's";
    // Leaves the mission one short of its target: with a target of 5 and a count of 2 it collects
    // 2, which makes 4, and the customer served below is the fifth.
    for (const MissionTask* const task : missions.getMissionGroup(1)->getMissions())
        if (task->getMissionID() == kMissionServeOrder)
            missions.collect(kMissionServeOrder, task->getTarget() - task->getCount() - 1);
    serve();
    ASSERT_TRUE(comes([] { return window<MissionCompletedPanel>(); }));
    // Looked at as soon as the banner is there, since it may only come once the flights are over.
    EXPECT_FALSE(kitchen()->flights().isAnythingFlying());
}

TEST_F(EventRewardsTest, TheSeasonsPointsFlyFromBelowWhatTheCustomerWants) {
    const MergeOrderPanel* const card = strip().getLeftmostSubmitOrderPanel();
    ASSERT_TRUE(card);
    // Both heights are in world space, and y grows upwards, so the smaller one is further down.
    for (int i = 0; i < card->getOrderItems().size(); ++i)
        EXPECT_LT(card->getSeasonPassRewardPosition().y,
                  card->getOrderItemNode(i)->convertToWorldSpace({}).y);
}

TEST_F(EventRewardsTest, CardsNoLongerPromiseWhatAnEventPaidThatHasEnded) {
    const auto isPromised = [](OrderRewardType type) {
        for (const MergeOrderRewardNode* const node : find<MergeOrderRewardNode>(&strip()))
            if (node->getOrderReward()->getRewardType() == type) return true;
        return false;
    };
    ASSERT_TRUE(isPromised(kOrderRewardPinataParty));
    ASSERT_TRUE(kitchen()->showPinataPartyAlert());
    // The party ends while its own window is open; the cards have to be right once that window has
    // closed.
    party().didFinished();
    closeWindow();
    EXPECT_FALSE(isPromised(kOrderRewardPinataParty));
    closeWindow();  // which tells of the end

    ASSERT_TRUE(isPromised(kOrderRewardMiniMerge));
    garden().didShowHelp();
    ASSERT_TRUE(kitchen()->showMiniMergeAlert());
    ASSERT_TRUE(awaitWindow<AlertBoard>());
    window<AlertBoard>()->dismissAlert();  // first: a garden that is over asks about the seeds that are left
    garden().didFinished();
    // Polled, because the window was only told to go and nothing has waited for it.
    EXPECT_TRUE(until([&] { return !isPromised(kOrderRewardMiniMerge); }, 2));
}

TEST_F(EventRewardsTest, MedalsAreCountedAsTheyLand) {
    // Takes the kitchen of SetUp() off the stage before its player is replaced by another one.
    show(Node::create());
    latePlayer();
    finishGuides();
    finishLevels();
    LeaderboardData& board = *merge().getLeaderboardData();
    // The leaderboard has to be active before orders are checked, so that the first customer can
    // pay medals.
    ASSERT_TRUE(board.checkActive());
    orders().checkNewOrders();
    ASSERT_FALSE(orders().getOrderDatas().empty());
    openKitchenForFirstCustomer();

    Node* const panel = strip().getLeaderboardPanel();
    // Whole numbers, as shows() compares the digits on the panel with the text of an int.
    const auto before = static_cast<int>(board.getMedals());
    serve();
    const auto after = static_cast<int>(board.getMedals());
    ASSERT_GT(after, before);
    EXPECT_TRUE(shows(panel, before));
    EXPECT_FALSE(shows(panel, after));
    EXPECT_TRUE(until([&] { return shows(panel, after); }, 4));
}

TEST_F(EventRewardsTest, PointsOfASeasonThatEndsMeanwhileDoNotReachTheNext) {
    serve();
    // The next season begins while the points of the last one are in the air. The single point
    // added after it leaves the new pass behind, and a late landing that still reached it would
    // mark it as synced.
    beginSeason(10);
    pass().addExp(1);
    // Longer than a flight takes, which is about 1.1 at most.
    wait(2);
    EXPECT_FALSE(pass().isSyned());
}

TEST_F(EventRewardsTest, EventsDoNotOpenWhileACustomerIsServed) {
    // Shows that the window does open when nobody is being served, so the refusal below can only
    // come from the serving.
    ASSERT_TRUE(kitchen()->showPinataPartyAlert());
    closeWindow();
    serve();
    EXPECT_FALSE(kitchen()->showPinataPartyAlert());
}

TEST_F(EventRewardsTest, TwoSalesTakeTurnsForThoseWhoLeaveTheEnergyStoreWithoutEnergy) {
    // Runs out of energy, waits for the store and leaves it without buying, which is what brings
    // on a sale.
    const auto runOut = [] {
        kitchen()->onOutOfEnergy();
        ASSERT_TRUE(awaitWindow<MergeEnergyStoreAlert>());
        window<MergeEnergyStoreAlert>()->dismissAlert();
    };
    runOut();
    ASSERT_TRUE(awaitWindow<EnergySaleAlert_BuyAll>());
    closeWindow();
    runOut();
    ASSERT_TRUE(awaitWindow<EndlessSaleBaseAlert>());
    closeWindow();
    runOut();  // both have been offered a moment ago
    // Leaves time for a third sale to appear, as a check made at once would prove nothing.
    wait(3);
    EXPECT_FALSE(kitchen()->isAlertShowedInLayer());
}

}  // namespace
