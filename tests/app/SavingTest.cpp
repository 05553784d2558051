#include <atomic>
#include <future>

#include "data/Current.h"
#include "data/events/MissionData.h"
#include "data/player/EnergyData.h"
#include "engine/files/Files.h"
#include "framework/coding/SaveSet.h"
#include "liveops/events/EventFixture.h"
#include "support/SavedRecords.h"

using engine::Files;
using tandrel2d::SaveSet;
using tandrel2d::TDDate;
using tandrel2d::TDDateOnline;

namespace {

// What the game saves by itself.
class Saving : public EventFixture {
protected:
    // Whether it writes anything while so much time passes.
    static bool writesWithin(float seconds) {
        SaveSet::finish();
        bool writes = false;
        Files::shared().onEveryChange([&](int) { writes = true; });
        wait(seconds);
        SaveSet::finish();
        Files::shared().onEveryChange(nullptr);
        return writes;
    }
    static int coins() { return DataManager::currentUser()->getCoinData()->getCoins(); }
    static void earn() { DataManager::currentUser()->getCoinData()->add(1, false); }
};

struct SavingWithoutTime : Saving {
    SavingWithoutTime() { knowsTime = false; }
};

}  // namespace

TEST_F(Saving, HappensEveryFewSecondsAndAtOnceWhenThePlayerLeaves) {
    show(engine::Node::create());
    wait(10);
    const int before = coins();
    earn();
    EXPECT_TRUE(writesWithin(kFrame));
    earn();
    EXPECT_FALSE(writesWithin(2)) << "too soon";
    EXPECT_TRUE(writesWithin(3));
    EXPECT_FALSE(writesWithin(10)) << "nothing has changed";
    earn();
    leaveApp();
    EXPECT_FALSE(writesWithin(kFrame)) << "all is on the disk";
    earn();  // a video is reported late
    EXPECT_TRUE(writesWithin(kFrame));
    comeBack();
    DataManager::forget();
    EXPECT_EQ(coins(), before + 4);
}

// Once the device has started again, its clock no longer knows when this began.
TEST_F(Saving, KeepsTheEnergyThatOnlyTheDevicesClockBrings) {
    show(engine::Node::create());
    TDDateOnline::setServerDate(nullptr);
    current::energy().init(20);
    current::energy().use(10, false);
    awaitSave();
    wait(600);
    current::energy().updateEnergy();
    awaitSave();
    DataManager::forget();
    DataManager::loadGame();
    EXPECT_EQ(current::energy().getEnergys(), 15);
}

TEST_F(SavingWithoutTime, KeepsTheTimeAsSoonAsItIsKnown) {
    show(engine::Node::create());
    ASSERT_EQ(current::missions().getNowTimestamp(), 0);
    awaitSave();
    TDDateOnline::setServerDate(TDDate::now());
    EXPECT_GT(current::missions().getNowTimestamp(), 0);
    awaitSave();
    DataManager::forget();
    TDDateOnline::setServerDate(nullptr);
    DataManager::loadGame();
    EXPECT_GT(current::missions().getNowTimestamp(), 0);
}

// Energy comes back, and events run on.
TEST_F(Saving, CostsNothingWhileNobodyPlays) {
    isDrawn = false;
    startEvents();
    current::energy().init(20);
    current::energy().use(1, false);
    for (const LayerType screen : {kLayerTypeMerge, kLayerTypeRestaurant}) {
        goTo(screen);
        ASSERT_TRUE(comes(isFree));
        wait(30);
        EXPECT_FALSE(writesWithin(600)) << screen;
    }
    EXPECT_GT(current::energy().getEnergys(), 25);
}

TEST_F(Saving, NeverLetsThePlayerWaitForASlowDisk) {
    show(engine::Node::create());
    isDiskSlow = true;
    const int before = coins();
    std::promise<void> played;
    const std::shared_future<void> end = played.get_future();
    std::atomic<bool> didWait = false;
    Files::shared().onEveryChange([&](int) {
        if (!didWait) didWait = end.wait_for(std::chrono::seconds(10)) == std::future_status::timeout;
    });
    for (int i = 0; i < 60; ++i) {
        earn();
        wait(1);
    }
    played.set_value();
    EXPECT_FALSE(didWait);
    SaveSet::finish();
    Files::shared().onEveryChange(nullptr);
    wait(kFrame);
    DataManager::forget();
    EXPECT_EQ(coins(), before + 60);
}
