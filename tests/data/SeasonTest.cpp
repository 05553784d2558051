/*
 * Checks the monthly season pass and the weekly missions by moving a fake clock, restarting the
 * game and handing in purchases, then reading back what the player has. SeasonTest sets the scene
 * on top of APlayer, and MissionTest inherits it with shortcuts of its own. Seasons and weeks have
 * to be begun, usually by checkActive, and an ended one that still owes rewards blocks its
 * successor until claimUnclaimedRewards has paid. Many tests therefore follow one path: begin,
 * earn, pass the end, claim, begin again. The free functions near the end play on the board
 * itself, so that deeds reach the missions through the game's rules.
 */
#include <filesystem>

#include "common/Scenes.h"
#include "config/IAPProductCfg.h"
#include "config/MissionCfg.h"
#include "data/APlayer.h"
#include "data/Current.h"
#include "data/LiveOpsManager.h"
#include "data/ReadBack.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/EnergyData.h"
#include "data/player/RestaurantBuildData.h"
#include "framework/coding/Changes.h"
#include "framework/event/TDEventCenter.h"
#include "platform/IAPCallback.h"
#include "platform/IAPManager.h"
#include "platform/IAPTransaction.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// Noon on the last day of September leaves a season begun here twelve hours, so pass(12 * 3600)
// lands on the first second of October and pass(86400) on its first noon.
class SeasonTest : public APlayer {
protected:
    void SetUp() override {
        APlayer::SetUp();
        // Missions need level 7, as AWeekEndsWithSunday shows, so 8 lets the derived tests begin a
        // week straight away.
        merge()->orderUpgrade(8);
        comeTo("2026-09-30 12:00:00");
    }
    // The server's clock, too.
    static void comeTo(const char* time) {
        setTime(time);
        askServer();
    }
    static SeasonPassData& season() { return *user()->getSeasonPassData(); }
    // Goes past the shop and the waiting list straight to the season. False means that the season
    // does not take the purchase now and it has to wait; products that are no passes get true.
    static bool buy(IAPProductID id) { return season().onCompletedPurchase(IAPTransaction::create("t", id)); }
    static int top() { return season().getMaxLevel(); }
    static const SeasonPassCfg& table() { return *DataConfig::shareInstance()->getSeasonPassCfg(); }
    // From the first level to this one.
    static int pointsTo(int level) {
        // A level's target is what it takes to climb to it from the one below, so the sum starts
        // at 2: pointsTo(1) is 0, and pointsTo(3) adds the targets of levels 2 and 3.
        int points = 0;
        for (int i = 2; i <= level; ++i) points += table().getLevels().find(i)->getTarget();
        return points;
    }
};

TEST_F(SeasonTest, ASeasonLastsUntilTheMonthEnds) {
    EXPECT_TRUE(season().checkActive());
    EXPECT_EQ(season().getSeasonPassID(), kSeasonPassSeptember);
    EXPECT_EQ(season().getRemainSeconds(), 12 * 3600);
    EXPECT_TRUE(season().canAutoShow());
    // The mark has to outlive the restart, or the window would open by itself again in each run.
    season().didAutoShow();
    restart();
    EXPECT_FALSE(season().canAutoShow());
    pass(12 * 3600);
    EXPECT_FALSE(season().checkActive()) << "the old one still owes its first reward";
    // An ended season takes no more points, even while it is kept for its unpaid rewards.
    EXPECT_EQ(season().onOrderCompleted(3), 0);
    EXPECT_FALSE(season().claimUnclaimedRewards().empty());
    EXPECT_TRUE(season().checkActive());
    EXPECT_EQ(season().getSeasonPassID(), kSeasonPassOctober);
    // October has 31 days and November 30, so 70 days lead into December. The claim must come
    // before the check: a reward still owed would also make checkActive false and hide the reason
    // meant here.
    pass(70 * 86400);
    season().claimUnclaimedRewards();
    EXPECT_FALSE(season().checkActive()) << "December has none";
}

// The time server lied when it began, and perhaps once more.
TEST_F(SeasonTest, ASeasonThatBeganYearsAheadBeginsNow) {
    // The clock is put right once while the season of 2030 still runs and once after it has ended
    // by the wrong clock, 60 days after 5 October. Both must end in the same state.
    for (const bool isOverToo : {false, true}) {
        // Both the player in memory and the files have to go, else the second round would go on
        // with the first one's season.
        DataManager::forget();
        std::filesystem::remove_all(folder.path() + "Data");
        merge()->orderUpgrade(8);
        comeTo("2030-10-05 12:00:00");
        season().checkActive();
        // Exactly the points for level 3, with nothing left over, so that the level can be
        // compared after the jump back.
        season().addExp(pointsTo(3));
        season().didAutoShow();
        ASSERT_TRUE(buy(501));
        if (isOverToo) pass(60 * 86400);
        EXPECT_EQ(season().checkFinished(), isOverToo);

        comeTo("2026-09-30 12:00:00");
        // The jump back moves the season to the present month: its end becomes that of September,
        // level and pass stay, and only the mark of having been shown is taken back.
        EXPECT_FALSE(season().checkFinished());
        EXPECT_EQ(season().getRemainSeconds(), 12 * 3600);
        EXPECT_EQ(season().getCurrentLevel(), 3);
        EXPECT_TRUE(season().isVipPassUnlocked());
        EXPECT_TRUE(season().canAutoShow());
        // False although twelve hours remain: checkActive tells whether a new season has begun,
        // not whether one is running.
        EXPECT_FALSE(season().checkActive());
        pass(12 * 3600);
        EXPECT_FALSE(season().claimUnclaimedRewards().empty());
        EXPECT_TRUE(season().checkActive()) << "October";
    }
}

TEST_F(SeasonTest, PointsRaiseLevelsAndFillBoxes) {
    season().checkActive();
    // The first orders have their own entries in the table; a number far beyond the list, such as
    // 500, gets the one value for the rest.
    EXPECT_EQ(season().getOrderProgress(1), table().getOrderBaseProgress().front());
    EXPECT_EQ(season().getOrderProgress(500), table().getOrderBaseProgressAfterIndex7());
    // One point short of level 4. The player stands at level 3, and what he has within the level
    // is one less than it needs.
    const int points = pointsTo(4) - 1;
    EXPECT_EQ(season().addExp(points), points);
    EXPECT_EQ(season().getCurrentLevel(), 3);
    EXPECT_EQ(season().getCurrentExp(), season().getLevelNeedExp() - 1);
    EXPECT_TRUE(season().canClaimFreeRewards(3));
    EXPECT_FALSE(season().canClaimPremiumRewards(3) || season().canClaimFreeRewards(4));
    // Levels 1 to 3 each have a free reward due, but only levels that have been shown are counted.
    // Before didSyned that is level 1 alone, afterwards all three; premium rewards do not count
    // without a pass.
    EXPECT_EQ(season().getCanClaimRewardsCount(), 1) << "the others have not been shown yet";
    season().didSyned();
    EXPECT_EQ(season().getCanClaimRewardsCount(), 3);

    // Far more than the table asks for in all, which shows that the level stops at the top.
    season().addExp(1'000'000);
    EXPECT_EQ(season().getCurrentLevel(), top());
    EXPECT_EQ(season().onOrderCompleted(1), 0) << "without the super pass nothing lies behind the top";
    ASSERT_TRUE(buy(502));
    // Read after the purchase instead of taken as 0, since a pass can bring points of its own. Two
    // more fillings must add exactly two boxes, whatever the current one already holds.
    const int boxes = season().getEndlessBoxCount();
    season().addExp(2 * season().getMaxLevelNeedExp());
    EXPECT_EQ(season().getEndlessBoxCount(), boxes + 2);
    restart();
    EXPECT_EQ(season().getEndlessBoxCount(), boxes + 2);
}

TEST_F(SeasonTest, OrdersPayPointsAsLongAsTheyCount) {
    merge()->orderUpgrade(9);
    season().checkActive();
    MergeOrderManager& orders = *merge()->getOrderManager();
    orders.checkNewOrders();
    const MergeOrderData* const order = orders.getOrderDatas().first();
    // The order keeps the points it was last given, so they have to be worked out anew before each
    // reading. The same order is watched through four states: climbing, at the top, filling boxes,
    // and after the season's end.
    const auto points = [&] {
        orders.updateLiveOpsReward();
        return order->getRewardCount(kOrderRewardSeasonPass);
    };
    const int before = points();
    EXPECT_EQ(before, season().getOrderProgress(order->getOrderID()));
    season().addExp(1'000'000);
    EXPECT_EQ(points(), 0) << "at the last level";
    buy(502);
    EXPECT_GT(points(), before) << "they fill boxes now";
    pass(86400);
    EXPECT_EQ(points(), 0);
}

TEST_F(SeasonTest, BoxesGiveEachRewardBeforeAnyTwice) {
    season().checkActive();
    season().addExp(1'000'000);
    buy(502);
    // Empties the boxes that the million points or the purchase may have filled, so that the count
    // below starts from 0.
    season().claimEndlessBoxRewards();
    const Vector<Reward*>& pool = season().getEndlessBoxRewards();
    const int boxes = pool.size();
    // Tops up to exactly one box for each entry of the pool. With 5 entries, 100 points a box and
    // 30 points already there, 5 * 100 - 30 = 470 are added, and 500 points make 5 boxes.
    season().addExp(boxes * season().getMaxLevelNeedExp() - season().getCurrentExp());
    ASSERT_EQ(season().getEndlessBoxCount(), boxes);
    // As many draws as entries must bring out the whole pool. A reward drawn twice too early would
    // push another one out and leave fewer kinds than the pool has.
    EXPECT_EQ(season().drawEndlessBoxRewards().size(), Reward::combineRewards(pool).size());
}

TEST_F(SeasonTest, AnEmptyPoolOfBoxesKeepsNoSeasonAlive) {
    season().checkActive();
    TDCoder coder;
    season().addExp(1'000'000);
    buy(502);
    season().addExp(5 * season().getMaxLevelNeedExp());
    season().encodeWithCoder(&coder);
    // Empties both lists in the saved form and loads it into the same season, as if the save had
    // come without them. The boxes already filled stay, which the assertion below makes sure of.
    for (const char* pool : {"k", "l"}) coder.encodeArrayForKey(TDArray::create(), pool);
    season().initWithCoder(TDCoder::getDecodeObject(coder.getEncodeDic()));
    ASSERT_GT(season().getEndlessBoxCount(), 0);
    // Filled boxes with nothing to draw from must not count as a debt after claiming, or October
    // could not begin.
    pass(86400);
    season().claimUnclaimedRewards();
    EXPECT_TRUE(season().checkActive()) << "October";
}

TEST_F(SeasonTest, ALevelWhoseNumberIsDamagedKeepsItsPlace) {
    season().checkActive();
    season().addExp(1'000'000);
    season().didSyned();
    // Claims the level that is about to be damaged, so that a reward given twice or lost with its
    // number would show in the count of those due.
    season().claimFreeRewards(7);
    const int levels = top(), due = season().getCanClaimRewardsCount();
    // Below the range, above it, and the number of the next level, which then appears twice. Each
    // round saves the season that the round before has mended, so level 7 must be back under its
    // own number to be found again.
    for (const int number : {0, 99999, 8}) {
        TDCoder coder;
        season().encodeWithCoder(&coder);
        TDCoder* const saved = TDCoder::getDecodeObject(coder.getEncodeDic());
        for (Ref* const entry : saved->decodeArrayForKey("j")->objects()) {
            auto* const level = valueCast<TDCoder>(entry);
            if (level->decodeIntForKey(SeasonPassLevel::kCoderKey_Level, 0) == 7)
                level->encodeIntForKey(number, SeasonPassLevel::kCoderKey_Level);
        }
        season().initWithCoder(saved);
        ASSERT_EQ(top(), levels) << number;
        // The place in the list decides, so levels can be looked up from 1 to the top without a
        // gap and each answers with its own number.
        for (int level = 1; level <= levels; ++level) {
            ASSERT_TRUE(season().getLevel(level)) << number;
            EXPECT_EQ(season().getLevel(level)->getLevel(), level);
        }
        EXPECT_EQ(season().getCanClaimRewardsCount(), due) << number;
    }
}

TEST_F(SeasonTest, APassIsBoughtForASeasonThatCanTakeIt) {
    // False keeps the purchase on the waiting list; true here would use it up without a season to
    // unlock.
    EXPECT_FALSE(buy(501)) << "none runs: the purchase waits";
    season().checkActive();
    EXPECT_FALSE(buy(503)) << "it raises the VIP pass";
    const int energy = user()->getEnergyData()->getEnergys();
    EXPECT_TRUE(season().canPurchase(kSeasonPassPurchaseVip));
    EXPECT_TRUE(buy(501));
    EXPECT_EQ(user()->getEnergyData()->getEnergys(), energy + table().getPurchaseEnergy());
    EXPECT_FALSE(season().canPurchase(kSeasonPassPurchaseVip));
    EXPECT_TRUE(season().canPurchase(kSeasonPassPurchaseSuperUpgrade));
    EXPECT_TRUE(buy(503));
    EXPECT_TRUE(season().isSuperPassUnlocked());
    // The points of the levels climbed plus those within the current one give all that was ever
    // earned, so the two purchases together must have brought the pass's points once.
    EXPECT_EQ(pointsTo(season().getCurrentLevel()) + season().getCurrentExp(), table().getPurchaseExp());
    EXPECT_TRUE(buy(1)) << "other products are none of its business";
}

TEST_F(SeasonTest, APassThatMustWaitHoldsUpNoOtherPurchase) {
    // Tries each waiting purchase once and returns how many still wait afterwards, so 0 means that
    // all were taken.
    const auto takeOver = [] {
        for (IAPTransaction* purchase : DataManager::sharedAppPurchase()->getWaiting())
            IAPCallback::handlePendingTransaction(purchase);
        return DataManager::sharedAppPurchase()->getWaiting().size();
    };
    const IAPProductCfg& diamonds = *IAPManager::sharedInstance()->getProductCfg(1);
    const int before = user()->getDiamonds();
    // The pass is reported first and cannot be taken while no season runs. The diamonds reported
    // after it must still arrive.
    IAPManager_Android::purchaseCompleted("velmorrand.pass.vip", "A", 1, false);
    IAPManager_Android::purchaseCompleted(diamonds.getProductIdentifier(), "B", 1, false);
    EXPECT_EQ(takeOver(), 1) << "no season runs";
    EXPECT_EQ(user()->getDiamonds(), before + diamonds.getRewardCount(kRewardDiamond));
    // The purchase left over has to survive the restart and be taken once a season has begun.
    restart();
    season().checkActive();
    EXPECT_EQ(takeOver(), 0);
    EXPECT_TRUE(season().isVipPassUnlocked());
}

TEST_F(SeasonTest, APassThatIsOwnedAlreadyWaitsForTheNextSeason) {
    // What the store says in one message. The quantity can be above 1, as in {501, 2}, where one
    // pass is given now and the other has to wait.
    struct Report {
        IAPProductID product;
        int quantity = 1;
    };
    // Each case ends with one pass too many for September: the same again, a VIP pass for an owner
    // of the super pass, or an upgrade to what is owned already. The last entry names the product
    // that is left over.
    const std::vector<Report> cases[] = {
        {{501}, {501}}, {{502}, {501}}, {{501}, {503}, {501}}, {{502}, {502}}, {{502}, {503}},
        {{501, 2}},     {{502, 2}},
    };
    const auto takeOver = [] {
        for (IAPTransaction* const purchase : DataManager::sharedAppPurchase()->getWaiting()) {
            IAPCallback::handlePendingTransaction(purchase);
            purchase->setIsAnnounced(purchase->isPending());
        }
        return DataManager::sharedAppPurchase()->getWaiting().size();
    };
    for (const std::vector<Report>& reports : cases) {
        SCOPED_TRACE(testing::Message() << reports.front().product << " to " << reports.back().product);
        DataManager::forget();
        std::filesystem::remove_all(folder.path() + "Data");
        merge()->orderUpgrade(8);
        comeTo("2026-09-30 12:00:00");
        ASSERT_TRUE(season().checkActive());
        int waiting = 0, number = 0;
        // Each report is taken over before the next comes, so that the earlier pass is already
        // owned when the later one is tried.
        for (const auto& [product, quantity] : reports) {
            const std::string name =
                IAPManager::sharedInstance()->getProduct(product)->getProductIdentifier();
            IAPManager_Android::purchaseCompleted(name, std::to_string(++number), quantity, false);
            waiting = takeOver();
        }
        EXPECT_EQ(waiting, 1);

        // The old season must be paid out first, since October cannot begin before. Then the pass
        // left over goes to the new season.
        pass(86400);
        season().claimUnclaimedRewards();
        ASSERT_TRUE(season().checkActive()) << "October";
        const int energy = user()->getEnergyData()->getEnergys();
        EXPECT_EQ(takeOver(), 0);
        EXPECT_TRUE(season().isVipPassUnlocked());
        // Only a leftover 501 stays a VIP pass. After {502}, {503} the upgrade gives October the
        // super pass although no VIP pass was bought there.
        EXPECT_EQ(season().isSuperPassUnlocked(), reports.back().product != 501);
        // An upgrade brings no energy. The flag multiplies as 0 or 1, so 501 and 502 add the
        // table's amount once, even when the report had a quantity of 2.
        const bool hasEnergy = reports.back().product != 503;
        EXPECT_EQ(user()->getEnergyData()->getEnergys(), energy + hasEnergy * table().getPurchaseEnergy());
    }
}

TEST_F(SeasonTest, TheLastChanceComesOnce) {
    season().checkActive();
    // Enough points to leave rewards behind, so that the ended season stays and has something to
    // offer the pass for.
    season().addExp(1000);
    EXPECT_FALSE(season().canShowFinalVipOffer());
    pass(86400);
    EXPECT_TRUE(season().canShowFinalVipOffer());
    season().didShowFinalVipOffer();
    EXPECT_FALSE(season().canShowFinalVipOffer());
    // After the end the VIP pass is still sold for the rewards already reached, but the super pass
    // is not.
    EXPECT_TRUE(season().canPurchase(kSeasonPassPurchaseVip));
    EXPECT_FALSE(season().canPurchase(kSeasonPassPurchaseSuper));
}

// --- Missions

class MissionTest : public SeasonTest {
protected:
    static MissionData& missions() { return *user()->getMissionData(); }
    static MissionTask* firstTask(int day) { return missions().getMissionGroup(day)->getMissions().first(); }
    // With this one task every day, whatever the game's table asks for.
    static void beginWeekOf(MissionID mission) {
        // The target of 100 lies above what the tests add by single deeds, the largest being 30
        // coins, so a count is not cut off and can be compared exactly.
        const std::string task =
            R"([{"Target": 100, "Medal": 1, "Reward": "3_1", "MissionID": )" + std::to_string(mission) + "}]";
        const Ptr<TDDictionary> week = make<TDDictionary>();
        for (int day = 1; day <= MissionConstant::kMaxDay; ++day)
            week->set(tableOf(task), std::to_string(day));
        // The table has to be replaced before active() builds the week from it. This also begins
        // anew while a week is running, which checkActive would not do.
        DataConfig::shareInstance()->parseMissionGroupCfg(week);
        ASSERT_TRUE(missions().active());
    }
    static int logins() {
        // The login task may stand on several days, each with its own count. The highest one tells
        // on how many days the player has come, and 0 means that no day has counted him.
        int count = 0;
        for (int day = 1; day <= 7; ++day)
            if (MissionTask* task = missions().getMissionGroup(day)->getMissionByID(kMissionLogin))
                count = std::max(count, task->getCount());
        return count;
    }
};

TEST_F(MissionTest, AWeekEndsWithSunday) {
    comeTo("2026-10-24 15:00:00");  // a Saturday; on Sunday the clocks change
    // Lowers the 8 from SetUp: the level is set, not only raised.
    merge()->orderUpgrade(6);
    EXPECT_FALSE(missions().checkActive());
    merge()->orderUpgrade(7);
    EXPECT_TRUE(missions().checkActive());
    // Nine hours are left of Saturday, and Sunday has 25 because the clocks go back, which makes
    // 34 hours. Counting days of 24 hours would end the week an hour early.
    EXPECT_EQ(missions().getRemainSeconds(), (9 + 25) * 3600);
    missions().unlockMissionGroup();
    EXPECT_FALSE(missions().getMissionGroup(6)->isLocked());
    EXPECT_TRUE(missions().getMissionGroup(7)->isLocked());
    // One second into Monday, so the new week has a second less than its seven days.
    pass(34 * 3600 + 1);
    EXPECT_TRUE(missions().checkActive()) << "nothing was owed: the next week has begun";
    EXPECT_EQ(missions().getRemainSeconds(), 7 * 86400 - 1);
}

// Each day is open as long as at home, and none comes later than where the player is.
TEST_F(MissionTest, TravellersAndClockChangesTakeNoDayAway) {
    constexpr const char *kWest = "America/Los_Angeles", *kEast = "Australia/Sydney",
                         *kHome = "Europe/Berlin";
    // The greater of two days counts, the one at home and the one on the spot. Sunday 09:00 in
    // Sydney is Saturday 14:00 in Los Angeles, and 7 days are open; Saturday 06:00 in Los Angeles
    // is Sunday 01:00 in Sydney, again 7. The last two rows rule out dividing the time left by 24
    // hours: 23.5 hours before the end it is still Saturday in March, 24.5 hours before it already
    // Sunday in October.
    const struct {
        const char *from, *begin, *to, *now;  // local times
        int days;                             // that are open
    } cases[] = {
        {kWest, "2026-11-16 09:00:00", kEast, "2026-11-22 09:00:00", 7},
        {kWest, "2026-11-16 09:00:00", kEast, "2026-11-23 09:00:00", 7},  // it is Sunday at home
        {kEast, "2026-11-16 09:00:00", kWest, "2026-11-15 20:00:00", 1},  // Monday at home
        {kEast, "2026-11-16 09:00:00", kWest, "2026-11-21 04:00:00", 6},
        {kEast, "2026-11-16 09:00:00", kWest, "2026-11-21 06:00:00", 7},
        {kHome, "2026-03-23 09:00:00", kHome, "2026-03-28 23:30:00", 6},  // a day of 23 hours follows
        {kHome, "2026-10-19 09:00:00", kHome, "2026-10-25 00:30:00", 7},  // one of 25 has begun
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.now);
        DataManager::forget();
        std::filesystem::remove_all(folder.path() + "Data");
        merge()->orderUpgrade(8);
        // The zone comes before the time, because the strings are read as local times in it.
        Clock::setTimeZone(each.from);
        comeTo(each.begin);
        ASSERT_TRUE(missions().checkActive());
        Clock::setTimeZone(each.to);
        comeTo(each.now);
        missions().unlockMissionGroup();
        for (int day = 1; day <= MissionConstant::kMaxDay; ++day)
            EXPECT_EQ(missions().getMissionGroup(day)->isLocked(), day > each.days) << day;
    }
    // The zone outlives the test, and others count on the clock changes at home.
    Clock::setTimeZone(kHome);
}

TEST_F(MissionTest, AWeekThatBeganYearsAheadBeginsNow) {
    comeTo("2030-10-05 12:00:00");
    ASSERT_TRUE(missions().checkActive());
    missions().unlockMissionGroup();
    MissionTask* const task = missions().getMissionGroup(1)->getMissions().last();
    // More than a task can ask for, so it is complete and can be claimed, which brings the medals
    // checked after the jump.
    missions().collect(task->getMissionID(), 1'000'000);
    ASSERT_TRUE(missions().claimMission(task));
    missions().didAutoShow();
    missions().checkLoginMission();

    comeTo("2026-10-24 15:00:00");
    EXPECT_EQ(missions().getRemainSeconds(), (9 + 25) * 3600);
    EXPECT_EQ(missions().getMedals(), task->getMedals());
    EXPECT_TRUE(missions().canAutoShow());
    // The date is now earlier than that of the last login, yet it is another day and has to count.
    missions().checkLoginMission();
    EXPECT_EQ(logins(), 2);
}

// Else each save would end the hint on the board and let bars move in open windows.
TEST_F(MissionTest, ASaveIsNothingNewToTheScreens) {
    missions().checkActive();
    pass(120);
    const unsigned before = changes();
    missions().save();
    EXPECT_EQ(changes(), before);
}

TEST_F(MissionTest, TasksCountPayAndFillTheBar) {
    ASSERT_TRUE(missions().checkActive());
    missions().unlockMissionGroup();
    int events = 0;
    TDEventCenter::sharedInstance()->addListener(MissionConstant::kMissionDidCompleted, user(),
                                                 [&](TDEvent*) { ++events; });
    MissionTask* const task = firstTask(1);
    missions().collect(task->getMissionID(), task->getTarget() - 1);
    EXPECT_FALSE(missions().claimMission(task));
    // Five more than the one that was missing; the count stops at the target.
    missions().collect(task->getMissionID(), 5);
    EXPECT_EQ(task->getCount(), task->getTarget());
    EXPECT_GE(events, 1);
    // Has to happen before the restart, while user() is still the one under which the listener was
    // added.
    TDEventCenter::sharedInstance()->removeListener(user());
    restart();
    // The task is fetched again, since the old pointer belongs to the run before the restart.
    EXPECT_TRUE(missions().claimMission(firstTask(1)));
    EXPECT_FALSE(missions().claimMission(firstTask(1)));
    EXPECT_EQ(missions().getMedals(), firstTask(1)->getMedals());
    EXPECT_FALSE(missions().isCanClaimReward(6) || missions().isCanClaimReward(0));
}

TEST_F(MissionTest, WhatIsUnclaimedIsPaidAtTheEnd) {
    missions().checkActive();
    for (int kind = 1; kind <= 11; ++kind) missions().collect(static_cast<MissionID>(kind), 1'000'000);
    EXPECT_FALSE(missions().claimReward(5)) << "medals come with claiming";
    // Claiming at the end must pay as many rewards as were announced, and it also settles reward
    // 5, which no medals had opened before.
    const int owed = missions().getUnclaimedRewards().size();
    pass(7 * 86400);
    EXPECT_FALSE(missions().checkActive());
    EXPECT_EQ(missions().claimUnclaimedRewards().size(), owed);
    EXPECT_TRUE(missions().isClaimedReward(5));
    EXPECT_TRUE(missions().checkActive());
    EXPECT_FALSE(missions().isClaimedReward(5));
}

TEST_F(MissionTest, ADayHasOneLogin) {
    missions().checkActive();
    missions().checkLoginMission();
    missions().checkLoginMission();
    EXPECT_EQ(logins(), 1);
    pass(12 * 3600);
    // Midnight exactly, which is already the next day.
    missions().checkLoginMission();
    EXPECT_EQ(logins(), 2);
}

TEST_F(MissionTest, EachDayBeginsWithoutAScreen) {
    LiveOpsManager& events = *LiveOpsManager::getInstance();
    events.checkActive();  // a Wednesday
    for (int day = 3; day <= MissionConstant::kMaxDay; ++day) {
        SCOPED_TRACE(day);
        EXPECT_FALSE(missions().getMissionGroup(day)->isLocked());
        EXPECT_TRUE(day == MissionConstant::kMaxDay || missions().getMissionGroup(day + 1)->isLocked());
        // The first login falls on Wednesday, day 3, so the count is 1 there and 5 on Sunday.
        EXPECT_EQ(logins(), day - 2);
        pass(86400);
        events.hasTimeTurned();
    }
    // The loop has ended on Monday, but the old week stays until its rewards are paid.
    missions().claimUnclaimedRewards();
    events.checkActive();
    EXPECT_FALSE(missions().getMissionGroup(1)->isLocked()) << "the next week";
}

// --- What advances a mission

MergeItemData* put(ItemID itemID, int itemLevel, int col) {
    // Clears the cell first, so that the helpers can use the same places again and again.
    current::page().removeItemData(0, col);
    MergeItemData* const item = current::page().createNewItemData(itemID, itemLevel, 0, col);
    current::page().setItemData(item);
    return item;
}

// The order in which the two calls of put run is unspecified; it makes no difference, as each
// touches only its own column.
void mergeTomatoes() { MergeRules(&current::page()).merge(put(1001, 1, 0), put(1001, 1, 1)); }

void serveAnOrder() {
    const Ptr<MergeOrderData> order = make<MergeOrderData>(nullptr, 1, kOrderDifficultyEasy, kOrderMain);
    current::orders().addNewOrder(order);
    MergeRules(&current::page()).serve(order, {});
}

MergeItemData* beginASalad() {
    MergeRules rules(&current::page());
    const MergeItemDishCfg& salad = *MergeConfig::shareInstance()->getDishCfg(2001, 1);
    // The cookware stays in column 0, while the ingredients pass one after another through column
    // 1. Cooking can start only when all of them are in.
    MergeItemData* const counter = put(salad.getCookwareItemID(), 6, 0);
    for (const MergeItemRecipeCfg* const part : salad.getItemRecipeCfgs())
        rules.addIngredient(put(part->getItemID(), part->getItemLevel(), 1), counter);
    rules.startCooking(counter);
    return counter;
}
void cookASalad() { MergeRules(&current::page()).skipCooking(beginASalad()); }

void buildAStep() {
    // Exactly the price of the step about to be built, read before the upgrade moves on to the
    // next one.
    current::coins().init(current::restaurants().getCurrentStepCfg()->getCoinConsume());
    current::restaurants().upgradeBuilding();
}

TEST_F(MissionTest, EveryDeedAdvancesItsTask) {
    // The lambdas capture nothing and so fit a plain function pointer. The count is an amount for
    // coins, diamonds and energy, and 1 for deeds that are counted singly.
    const struct {
        MissionID mission;
        void (*doIt)();
        int count;
    } deeds[] = {
        {kMissionLogin, [] { missions().checkLoginMission(); }, 1},
        {kMissionMerge, mergeTomatoes, 1},
        {kMissionServeOrder, serveAnOrder, 1},
        {kMissionOrderLevel, [] { user()->raiseOrderLevel({}, false); }, 1},
        {kMissionEarnCoins, [] { user()->addReward(Reward::create(kRewardCoin, 30)); }, 30},
        {kMissionCookDish, cookASalad, 1},
        {kMissionSpendDiamonds, [] { current::diamonds().use(4, kGemConsumeSpeedUp, true); }, 4},
        {kMissionSpendEnergy, [] { current::energy().use(2, true); }, 2},
        {kMissionBuildStep, buildAStep, 1},
        {kMissionPurchase, [] { user()->completePurchase(IAPTransaction::create("t", 1)); }, 1},
    };
    current::diamonds().init(100);
    for (const auto& [mission, doIt, count] : deeds) {
        beginWeekOf(mission);
        doIt();
        EXPECT_EQ(firstTask(1)->getCount(), count) << "mission " << mission;
    }
}

TEST_F(MissionTest, ADishCountsOnceItIsReadyAndNoQuestionPays) {
    beginWeekOf(kMissionCookDish);
    MergeItemData* const counter = beginASalad();
    // Merely looking at the counter shows the dish as done but must not advance the task. The
    // first turn of the clock counts it, and neither the second turn nor taking the dish counts it
    // again.
    pass(counter->getRemainSeconds() + 1);
    EXPECT_TRUE(counter->isCookDone());
    EXPECT_TRUE(counter->getIngredientItems().empty());
    EXPECT_EQ(firstTask(1)->getCount(), 0);
    for (int second = 0; second < 2; ++second) LiveOpsManager::getInstance()->hasTimeTurned();
    EXPECT_EQ(firstTask(1)->getCount(), 1);
    EXPECT_TRUE(MergeRules(&current::page()).takeDish(counter).item);
    EXPECT_EQ(firstTask(1)->getCount(), 1);
}

// On Monday the game starts anew, and nothing else is owed.
TEST_F(MissionTest, TheLastDishOfAWeekIsPaidThoughTheGameWasClosed) {
    beginWeekOf(kMissionCookDish);
    missions().unlockMissionGroup();
    // 99 of 100, so the salad alone can complete the task, and a reward owed at the end can only
    // come from it.
    missions().collect(kMissionCookDish, firstTask(1)->getTarget() - 1);
    ASSERT_TRUE(missions().getUnclaimedRewards().empty());
    beginASalad();
    restart();
    pass(7 * 86400);
    // The dish has to be counted for the old week before that is closed. Otherwise nothing would
    // be owed, and the new week would replace it without paying.
    LiveOpsManager::getInstance()->checkActive();
    EXPECT_FALSE(missions().getUnclaimedRewards().empty());
}

TEST_F(MissionTest, WhoHasBuiltEverythingServesOrdersInstead) {
    beginWeekOf(kMissionBuildStep);
    buildAStep();
    EXPECT_EQ(firstTask(1)->getMissionID(), kMissionBuildStep);
    while (!user()->isAllBuilt()) buildAStep();
    beginWeekOf(kMissionBuildStep);
    // Nothing is left to build, so the new week's task could never advance. It is exchanged for
    // serving orders, which must then count.
    missions().checkLoginMission();
    EXPECT_EQ(firstTask(1)->getMissionID(), kMissionServeOrder);
    serveAnOrder();
    EXPECT_EQ(firstTask(1)->getCount(), 1);
}

TEST_F(MissionTest, WhoHasTheHighestChefLevelServesOrdersInstead) {
    merge()->orderUpgrade(MergeConfig::shareInstance()->getMaxOrderLevel());
    beginWeekOf(kMissionOrderLevel);
    missions().checkLoginMission();
    EXPECT_EQ(firstTask(1)->getMissionID(), kMissionOrderLevel) << "one is left";
    // Uses up the last level; the exchange follows at once, within the running week.
    user()->raiseOrderLevel({}, false);
    EXPECT_EQ(firstTask(1)->getMissionID(), kMissionServeOrder);
}

}  // namespace
