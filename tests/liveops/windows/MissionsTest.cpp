/*
 * Checks the mission window against the data behind it: a claim pays once, a tip stands at the
 * task that was tapped, and the rewards for medals come in turn. SetUp starts the missions with
 * the first day unlocked. A test then changes tasks in the data, calls open() and finds the cells
 * by their tasks. What has to be there when the window appears must be done before open().
 */
#include "config/MissionCfg.h"
#include "data/DataManager.h"
#include "data/events/MissionData.h"
#include "framework/date/TDDateOnline.h"
#include "liveops/mission/MissionAlert.h"
#include "player/Find.h"
#include "support/GameFixture.h"
#include "ui/ClaimRewardsLayer.h"

using namespace engine;
using namespace tandrel2d;

namespace {

class MissionsTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        latePlayer();
        // The missions start with a server date in place, so it is set before active(). TearDown
        // takes it away again, or later tests would know the time.
        TDDateOnline::setServerDate(TDDate::create());
        missions = DataManager::currentUser()->getMissionData();
        missions->active();
        missions->getMissionGroup(1)->unlock();
    }
    void TearDown() override {
        // Let go before forget() throws the user's data away, so that the fixture does not hold on
        // to them.
        missions = nullptr;
        TDDateOnline::setServerDate(nullptr);
        GameFixture::TearDown();
        DataManager::forget();
    }

    // Returns once the window can be used. That is when it takes input, or when a layer of rewards
    // already covers it, as happens if rewards are due on opening; waiting for input alone would
    // then run out.
    void open() {
        stage = Layer::create();
        show(stage);
        window = MissionAlert::create();
        // Stands in for the flight of the rewards and counts them.
        window->collectRewardCallback = [this](Vec2, Reward*) { ++flown; };
        window->showInNode(stage, true);
        ASSERT_TRUE(
            until([this] { return window->isEnabled() || !find<ClaimRewardsLayer>(window).empty(); }, 2));
        wait(0.8f);  // all rows are there
    }
    // Compares the task objects themselves and not their ids, as two tasks may share an id. Null
    // if no cell shows the task.
    MissionCell* cellOf(const MissionTask* task) const {
        for (MissionCell* const cell : find<MissionCell>(window))
            if (cell->getMissionTask() == task) return cell;
        return nullptr;
    }

    Ptr<MissionData> missions;
    Node* stage = nullptr;
    Ptr<MissionAlert> window;
    int flown = 0;
};

TEST_F(MissionsTest, AClaimPaysOnceAndTheWindowAnswersAgainWhenTheMedalsAreCounted) {
    MissionTask* const task = missions->getMissionGroup(1)->getMissions().last();
    open();
    const int medals = missions->getMedals();
    tap(cellOf(task));
    EXPECT_EQ(missions->getMedals(), medals);  // it is not done yet

    task->collect(task->getTarget());
    wait(0.2f);
    tap(cellOf(task));
    EXPECT_FALSE(window->isEnabled());
    // The second tap meets a window that is locked by the first. Medals and flown below show that
    // it paid nothing.
    tap(cellOf(task));
    EXPECT_EQ(missions->getMedals(), medals + task->getMedals());
    EXPECT_EQ(flown, 1);
    EXPECT_TRUE(until([this] { return window->isEnabled(); }, 3));
}

TEST_F(MissionsTest, ATipStandsAtTheTaskThatWasTappedAlsoBesideOneOfItsKind) {
    const Vector<MissionTask*>& tasks = missions->getMissionGroup(1)->getMissions();
    // Gives the group a second task of serving orders. A tip that looked for its cell by the
    // mission's id would now stand at the same cell for both.
    tasks.last()->replaceByOrders(6);
    std::vector<MissionCell*> orders;
    open();
    for (MissionTask* const task : tasks)
        if (task->getMissionID() == kMissionServeOrder) orders.push_back(cellOf(task));
    ASSERT_EQ(orders.size(), 2);
    const auto tips = [this] {
        wait(1);
        return find<TipNode>(window);
    };
    for (const MissionCell* const cell : orders) {
        tap(cell);
        // Just one: the tap on the second cell also has to take away the tip of the first.
        ASSERT_EQ(tips().size(), 1);
        EXPECT_GT(tips().first()->convertToWorldSpace({}).y, cell->convertToWorldSpace({}).y);
    }
    // A further tap on the same cell closes its tip.
    tap(orders.back());
    EXPECT_TRUE(tips().empty());
}

TEST_F(MissionsTest, ReachedRewardsComeOneAfterAnother) {
    // Claims every task of all days, so that the medals reach even the last reward before the
    // window opens.
    for (int day = 1; day <= MissionConstant::kMaxDay; ++day) {
        missions->getMissionGroup(day)->unlock();
        for (MissionTask* const task : missions->getMissionGroup(day)->getMissions()) {
            task->collect(task->getTarget());
            missions->claimMission(task);
        }
    }
    ASSERT_TRUE(missions->isCanClaimReward(MissionConstant::kRewardTotalCount));
    open();
    for (int step = 1; step <= MissionConstant::kRewardTotalCount; ++step) {
        SCOPED_TRACE(step);
        // A reward is claimed as its own layer appears, not all of them at the start. So step is
        // claimed and step + 1 is not yet.
        EXPECT_TRUE(missions->isClaimedReward(step));
        EXPECT_FALSE(missions->isClaimedReward(step + 1));
        const auto layers = find<ClaimRewardsLayer>(window);
        ASSERT_EQ(layers.size(), 1);
        // Held, so that it can still be asked for its parent after it has been removed. Taps are
        // repeated because one that comes while the layer is still appearing may do nothing.
        const Ptr<ClaimRewardsLayer> layer = layers.first();
        ASSERT_TRUE(until(
            [&] {
                tap(Vec2{20, 20});
                return !layer->getParent();
            },
            15));
        wait(0.1f);
    }
}

}  // namespace
