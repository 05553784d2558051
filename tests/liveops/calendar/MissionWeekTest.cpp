#include "config/MissionCfg.h"
#include "liveops/calendar/CalendarFixture.h"
#include "liveops/mission/MissionAlert.h"
#include "liveops/mission/MissionCompletedPanel.h"
#include "liveops/mission/MissionItems.h"
#include "settings/SettingsAlert.h"

using namespace engine;

namespace {

class MissionWeekTest : public CalendarFixture {
protected:
    void SetUp() override {
        CalendarFixture::SetUp();
        begin("2026-03-09 09:00:00");  // a Monday
    }

    static MissionData& missions() { return *DataManager::currentUser()->getMissionData(); }
    static int diamonds() { return DataManager::currentUser()->getDiamonds(); }
    static int diamondsOfWeek() {
        int count = 0;
        for (int day = 1; day <= MissionConstant::kMaxDay; ++day)
            for (const MissionTask* const task : missions().getMissionGroup(day)->getMissions())
                count += sum({task->getReward()}, kRewardDiamond);
        for (int step = 1; step <= MissionConstant::kRewardTotalCount; ++step)
            count += sum(missions().getRewards(step), kRewardDiamond);
        return count;
    }

    static void finishTasks(int day) {
        for (const MissionTask* const task : missions().getMissionGroup(day)->getMissions())
            if (task->getMissionID() != kMissionLogin)
                missions().collect(task->getMissionID(), task->getTarget());
    }
    static void open() {
        tap(window<MissionItem>());
        ASSERT_TRUE(awaitWindow<MissionAlert>());
        wait(1);  // all rows are there
    }
    // A row that can be claimed, null when all are.
    static MissionCell* dueCell() {
        for (MissionCell* const cell : find<MissionCell>(window<MissionAlert>())) {
            const MissionTask* const task = cell->getMissionTask();
            if (cell->isVisibleWithAncestors() && task->isCanClaim() && !task->isLocked()) return cell;
        }
        return nullptr;
    }
    static void claimDay() {
        ASSERT_TRUE(until(
            [] {
                if (window<ClaimRewardsLayer>()) tap(Vec2{20, 20});
                else if (window<MissionAlert>()->isEnabled() && dueCell()) tap(dueCell());
                return !window<ClaimRewardsLayer>() && window<MissionAlert>()->isEnabled() && !dueCell();
            },
            60));
    }
    static void leave() { ASSERT_TRUE(comeToRest()); }
};

TEST_F(MissionWeekTest, IsPlayedDayByDayAndTheNextOneBegins) {
    start();
    ASSERT_TRUE(comes<MissionAlert>()) << "it shows itself once a day";
    const int before = diamonds();
    leave();
    for (int day = 1; day <= MissionConstant::kMaxDay; ++day) {
        SCOPED_TRACE(day);
        comeTo(("2026-03-" + std::to_string(8 + day) + " 10:00:00").c_str());
        wait(1.1f);
        finishTasks(day);
        if (day == MissionConstant::kMaxDay) break;  // nobody claims on Sunday
        open();
        claimDay();
        leave();
    }
    const int all = diamondsOfWeek();
    comeTo("2026-03-16 00:00:01");
    tap(window<MissionItem>());
    ASSERT_TRUE(awaitWindow<ClaimRewardsLayer>());
    takeRewards();
    EXPECT_EQ(diamonds(), before + all);
    EXPECT_EQ(missions().getMedals(), 0);
    ASSERT_TRUE(until([] { return window<MissionAlert>() != nullptr || isQuiet(); }));
    EXPECT_EQ(timeOn(window<MissionItem>()), "6d23h") << "the button counts again";
    if (window<MissionAlert>()) leave();
    open();
    EXPECT_TRUE(missions().getMissionGroup(2)->isLocked());
}

TEST_F(MissionWeekTest, ThatOwesNothingMakesWayForTheNextOneAtATap) {
    start();
    ASSERT_TRUE(comes<MissionAlert>());
    wait(1);
    claimDay();
    leave();
    comeTo("2026-03-16 00:00:01");
    tap(window<MissionItem>());
    EXPECT_TRUE(window<MissionAlert>());
}

TEST_F(MissionWeekTest, TheScreenTellsWhichTaskIsDone) {
    start();
    ASSERT_TRUE(comes<MissionAlert>());
    leave();
    ASSERT_TRUE(until([] { return !window<MissionCompletedPanel>(); })) << "the login's";
    finishTasks(1);
    home()->showAlertInLayer(ClaimRewardsLayer::create(Reward::create(kRewardCoin, 5)));
    EXPECT_FALSE(until([] { return window<MissionCompletedPanel>(); }, 1)) << "it would cover their title";
    takeRewards();
    EXPECT_TRUE(until([] { return window<MissionCompletedPanel>(); }));
}

TEST_F(MissionWeekTest, NoBannerStandsOverAWindow) {
    start();
    ASSERT_TRUE(comes<MissionAlert>());
    leave();
    ASSERT_TRUE(until([] { return !window<MissionCompletedPanel>(); }));
    home()->showAlertInLayer(SettingsAlert::create());
    finishTasks(1);
    EXPECT_FALSE(until([] { return window<MissionCompletedPanel>(); }, 3));
    window<SettingsAlert>()->dismissAlert();
    ASSERT_TRUE(until([] { return window<MissionCompletedPanel>(); }));
    home()->showAlertInLayer(SettingsAlert::create());
    EXPECT_TRUE(until([] { return !window<MissionCompletedPanel>(); }, 0.5f)) << "it would cover its title";
}

TEST_F(MissionWeekTest, ThatEndsUnderItsWindowPaysWhenThisCloses) {
    start();
    ASSERT_TRUE(comes<MissionAlert>());
    finishTasks(1);
    comeTo("2026-03-16 00:00:01");
    wait(1.1f);
    EXPECT_EQ(timeOn(window<MissionAlert>()), "Finished");
    window<MissionAlert>()->dismissAlert();
    ASSERT_TRUE(awaitWindow<ClaimRewardsLayer>());
    takeRewards();
    EXPECT_TRUE(missions().isActive());
    EXPECT_EQ(missions().getMedals(), 0);
}

}  // namespace
