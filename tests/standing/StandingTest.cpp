#include <tuple>

#include "config/DataConfig.h"
#include "config/MissionCfg.h"
#include "data/Current.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/events/MissionTask.h"
#include "framework/view/TDScrollLayer.h"
#include "liveops/events/EventFixture.h"
#include "merge/orders/MergeOrderLayer.h"
#include "platform/IAPCallback.h"
#include "standing/Subjects.h"
#include "support/Appearance.h"
#include "support/Happenings.h"
#include "ui/PurchaseAlert.h"

using namespace engine;
using namespace tandrel2d;
using namespace std::literals;

namespace {

using Case = std::tuple<Subject, Happening>;

class StandingTest : public EventFixture, public testing::WithParamInterface<Case> {
protected:
    StandingTest() {
        start = std::get<Happening>(GetParam()).before;
        knowsTime = std::get<Happening>(GetParam()).knowsTime;
    }
    void SetUp() override {
        EventFixture::SetUp();
        isDrawn = false;
    }

    // The player declines whatever opens over them, until nothing has moved for a while.
    static void rest(const Boards& standing) {
        constexpr float kFrame = 0.1f, kQuiet = 5, kLongest = 90;
        float quiet = 0;
        for (float seconds = 0; quiet < kQuiet && seconds < kLongest; seconds += kFrame) {
            AlertBoard* const other = otherWindow(standing);
            if (other && other->isEnabled()) decline(*other);
            quiet = other || std::ranges::any_of(standing, isBusy) ? 0 : quiet + kFrame;
            frame(kFrame);
        }
        EXPECT_GE(quiet, kQuiet) << "something always opens again";
    }
    static AlertBoard* otherWindow(const Boards& standing) {
        AlertBoard* front = nullptr;
        for (AlertBoard* const window : shown<AlertBoard>())
            if (std::ranges::none_of(standing, [=](const auto& each) { return each.second == window; }))
                front = window;
        return front;
    }
    static bool isBusy(const Boards::value_type& each) {
        return each.second->isRunning() && each.second->isHeld();
    }
    // Where the player has scrolled to is his, but the customers' strip keeps its own place.
    static void scrollLike(LayerBoard* standing, LayerBoard* fresh) {
        const auto lists = find<TDScrollLayer>(standing), others = find<TDScrollLayer>(fresh);
        for (int i = 0; i < std::min(lists.size(), others.size()); ++i)
            if (!dynamic_cast<MergeOrderContainer*>(others[i]))
                others[i]->setContentOffset(lists[i]->getContentOffset(), false);
    }
};

TEST_P(StandingTest, LooksLikeOneThatIsOpenedAfterwards) {
    const auto& [subject, happening] = GetParam();
    subject.prepare();
    const Boards standing = subject.open();
    rest(standing);
    happening.happen();
    rest(standing);
    std::map<std::string, std::vector<Sight>> before;  // of those that have not closed with their event
    for (const auto& [name, board] : standing)
        if (board->isRunning()) before[name] = appearanceOf(board);
    const Boards fresh = subject.open();
    rest(fresh);
    for (const auto& [name, board] : fresh) {
        if (!before.contains(name)) continue;
        scrollLike(standing.at(name), board);
        const std::string left = differences(before[name], appearanceOf(board));
        EXPECT_TRUE(left.empty()) << name << ":\n" << left;
    }
}

std::vector<Case> cases() {
    std::vector<Case> all;
    for (const Happening& happening : happenings()) {
        for (const Subject& screen : screens()) all.emplace_back(screen, happening);
        if (happening.onlyOnScreens) continue;
        for (const Subject& group : windows()) all.emplace_back(group, happening);
    }
    return all;
}

std::string nameOf(const testing::TestParamInfo<Case>& info) {
    const auto& [subject, happening] = info.param;
    return std::string(subject.name) + "_" + happening.name;
}

INSTANTIATE_TEST_SUITE_P(, StandingTest, testing::ValuesIn(cases()), nameOf);

// While rewards fly a task is done, a purchase is reported and a boost begins, and something happens.
class WaitingTest : public StandingTest {
protected:
    static MainLayerBoard* screen() { return shown<MainLayerBoard>().first(); }
    static void fly() {
        screen()->flights().collectRewardAction(Director::shared().getWinSize().corner() / 2,
                                                Reward::create(kRewardDiamond, 30));
    }
    static Ptr<MissionTask> finishATask() {
        MissionTaskCfg* const cfg =
            DataConfig::shareInstance()->getMissionGroupCfg(1)->getMissionCfgs().last();
        const Ptr<MissionTask> task = MissionTask::create(cfg, make<TDCodingMark>());
        task->unlock();
        task->collect(task->getTarget());
        return task;
    }
    static bool hasToldOfBoost() {  // which only the kitchen does
        const auto* const kitchen = dynamic_cast<MergeGameLayer*>(screen());
        return !kitchen || !kitchen->getEnergyBoost().isBoostTipDue();
    }
};

TEST_P(WaitingTest, AllThatWaitsForTheScreenComesAndNothingOpensOverWhatFlies) {
    constexpr float kFrame = 0.1f, kLongest = 120;
    const auto& [subject, happening] = GetParam();
    subject.prepare();
    rest(subject.open());
    fly();
    const Ptr<MissionTask> task = finishATask();
    IAPCallback::purchaseCompleted(IAPTransaction::create("meanwhile", 1));
    current::energyBoost().activeEnergyBoost(kEnergyBoostX2);
    happening.happen();

    bool isPaid = false;
    Vector<AlertBoard*> seen;
    const auto isOver = [&] {
        isPaid |= isOpen<PurchaseSuccessLayer>();
        const bool isTold = task->getTempCount() == task->getCount() && hasToldOfBoost();
        return isPaid && isTold && screen() && screen()->isQuiet();
    };
    for (float seconds = 0; !isOver() && seconds < kLongest; seconds += kFrame) {
        AlertBoard* const open = window<AlertBoard>();
        if (open && !seen.contains(open)) {
            EXPECT_FALSE(screen()->flights().isAnythingFlying()) << typeid(*open).name();
            seen.append(open);
        }
        if (open && open->isEnabled()) decline(*open);
        frame(kFrame);
    }
    EXPECT_TRUE(isOver());
}

std::vector<Case> screenCases() {
    std::vector<Case> all;
    for (const Happening& happening : happenings())
        for (const Subject& screen : screens())
            if (screen.name == "Home"sv || screen.name == "KitchenInARound"sv)  // where most can happen
                all.emplace_back(screen, happening);
    return all;
}

INSTANTIATE_TEST_SUITE_P(, WaitingTest, testing::ValuesIn(screenCases()), nameOf);

}  // namespace
