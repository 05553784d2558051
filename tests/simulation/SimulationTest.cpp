#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>

#include "compiler/simulation/SimulatedPlayer.h"
#include "config/MergeConfig.h"
#include "data/DataManager.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeOrderManager.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/coding/SaveSet.h"
#include "framework/date/TDDate.h"
#include "framework/date/TDDateOnline.h"
#include "support/Tables.h"

using namespace pack;
using tandrel2d::TDDate;
using tandrel2d::TDDateOnline;

namespace {

constexpr double kDay = kSecondsPerDay, kSitting = 10 * kSecondsPerMinute;
constexpr const char* kNames[] = {"missions",    "season pass", "pinata party", "garden",
                                  "leaderboard", "fire",        "chain",        "energy sale"};
static_assert(std::size(kNames) == kEventOffers);

const char* nameOf(int event) {
    return event < kEventOffers ? kNames[event] : kMergeSales[event - kEventOffers].name;
}

class Simulation : public testing::Test {
protected:
    void SetUp() override {
        openPack();
        SimulatedPlayer::begin("2025-09-01 09:00:00", 1);
    }
    void TearDown() override {
        player.reset();
        TDDateOnline::setServerDate(nullptr);
    }

    // The app starts, with what it saved when it was last closed.
    void start() {
        if (player) DataManager::saveDataManager();
        player.reset();
        player = std::make_unique<SimulatedPlayer>(folder.path());
        player->buysOffers();
    }

    // Somebody who has served every customer of every order level, and for whom all events run at once.
    void startBehindTheLastLevel() {
        engine::Files::shared().setWritablePath(folder.path());
        DataManager::forget();
        MergeData& merge = *DataManager::currentMergeData();
        const int last = MergeConfig::shareInstance()->getMaxOrderLevel();
        for (int level = 1; level <= last; ++level)
            for (const MergeOrderCfg* order : MergeConfig::shareInstance()->getOrderCfgs(level))
                for (const MergeOrderItem* item : order->getOrderItems())
                    merge.getItemCollection()->checkItemCollection(item->getItemID(), item->getItemLevel(),
                                                                   kCollectionCollected);
        merge.getOrderManager()->upgradeOrderLevel(last + 1);
        MergeRules(merge.getTilePageData()).openAreas();
        DataManager::saveDataManager();
        start();
    }

    // Each morning and each evening.
    void playDays(int days) {
        for (int i = 0; i < 2 * days; ++i) {
            ASSERT_TRUE(player->playFor(kSitting)) << player->deadEnd();
            engine::Clock::shared().advance(kDay / 2 - kSitting);
        }
    }

    void expectThatAllBeginPayAndEnd(LiveEvent except = kEventCount) {
        for (int i = 0; i < kEventCount; ++i) {
            if (i == except) continue;
            const LiveEventCount& event = player->event(static_cast<LiveEvent>(i));
            EXPECT_GE(event.begun, 1) << nameOf(i);
            EXPECT_GE(event.ended, 1) << nameOf(i);
            EXPECT_GE(event.paid, i == kEventFire ? 0 : 1) << nameOf(i);
        }
    }

    const TemporaryFolder folder;
    std::unique_ptr<SimulatedPlayer> player;
};

}  // namespace

// Somebody who wants to play on and can't is lost on the first day.
TEST_F(Simulation, TheFirstRestaurantTakesAnEvening) {
    start();
    do {
        ASSERT_TRUE(player->playLevel()) << player->deadEnd();
        EXPECT_TRUE(player->level().level > 7 || player->level().waitMinutes < 30) << player->level().level;
    } while (player->level().restaurant < 2);
    EXPECT_GE(player->level().level, 7);
    EXPECT_LE(player->level().level, 8);
    EXPECT_LT(player->level().hours, 3);
}

// It is to last most of its week, and an eager player is to see its end.
TEST_F(Simulation, TheGardenIsFullNeitherOnItsFirstDayNorNever) {
    player = std::make_unique<SimulatedPlayer>(folder.path());  // who buys nothing
    for (int day = 0; day < 21; ++day) ASSERT_TRUE(player->playDay()) << player->deadEnd();
    ASSERT_EQ(player->gardens().size(), 3u);
    int full = 0;
    for (const GardenWeek& garden : player->gardens()) {
        full += garden.daysToFill > 0;
        EXPECT_TRUE(garden.daysToFill == 0 || garden.daysToFill > 2) << garden.daysToFill;
        EXPECT_GT(garden.fromOrders, garden.fromGenerators);
    }
    EXPECT_GE(full, 2);
}

TEST_F(Simulation, EveryEventBeginsPaysAndEnds) {
    startBehindTheLastLevel();
    playDays(56);
    expectThatAllBeginPayAndEnd();
    EXPECT_GE(player->event(kEventMissions).begun, 8);
    EXPECT_GE(player->event(kEventParty).begun, 8);
    EXPECT_GE(player->event(kEventChain).begun, 8);
    EXPECT_GE(player->event(kEventLeaderboard).begun, 10);
}

TEST_F(Simulation, EventsOutliveAClockThatIsSetBackAndAMonthAway) {
    startBehindTheLastLevel();
    playDays(10);
    ASSERT_TRUE(engine::Clock::shared().startAt("2025-08-20 12:00:00"));
    start();
    playDays(14);
    expectThatAllBeginPayAndEnd(kEventSeason);  // the month is not over: its clock is the trusted one

    engine::Clock::shared().advance(30 * kDay);
    start();
    playDays(14);
    expectThatAllBeginPayAndEnd();
}

// Three events follow trusted time, which is unknown after a restart of the device.
TEST_F(Simulation, WithoutATimeServerTrustedEventsWaitAndLoseNothing) {
    EXPECT_EXIT(
        {
            startBehindTheLastLevel();
            playDays(3);
            DataManager::saveDataManager();
            tandrel2d::SaveSet::finish();
            std::_Exit(HasFailure());
        },
        testing::ExitedWithCode(0), "")
        << "in a process of its own, whose boot clock goes on while this one's stands still";
    ASSERT_TRUE(engine::Clock::shared().startAt("2025-09-05 09:00:00"));
    TDDateOnline::setServerDate(nullptr);
    start();
    SeasonPassData* const season = DataManager::currentUser()->getSeasonPassData();
    MissionData* const missions = DataManager::currentUser()->getMissionData();
    LeaderboardData* const board = DataManager::currentMergeData()->getLeaderboardData();
    EXPECT_EQ(season->getNowTimestamp(), 0);
    const int level = season->getCurrentLevel();
    const int64_t medals = board->getMedals();
    EXPECT_GT(medals, 0);

    playDays(35);
    for (const LiveEvent event : {kEventSeason, kEventMissions, kEventLeaderboard}) {
        EXPECT_EQ(player->event(event).begun, 1) << nameOf(event);
        EXPECT_EQ(player->event(event).ended, 0) << nameOf(event);
    }
    for (const LiveEvent event :
         {kEventParty, kEventGarden, kEventChain, kEventFire, offerOf(kMergeSaleClock)}) {
        EXPECT_GE(player->event(event).begun, 1) << nameOf(event);
        EXPECT_GE(player->event(event).ended, 1) << nameOf(event);
    }
    EXPECT_GE(season->getCurrentLevel(), level);
    EXPECT_GE(board->getMedals(), medals);
    EXPECT_TRUE(missions->isActive());

    TDDateOnline::setServerDate(TDDate::now());
    playDays(14);
    for (const LiveEvent event : {kEventSeason, kEventMissions, kEventLeaderboard}) {
        EXPECT_GE(player->event(event).begun, 2) << nameOf(event);
        EXPECT_GE(player->event(event).paid, 1) << nameOf(event);
        EXPECT_GE(player->event(event).ended, 1) << nameOf(event);
    }
}
