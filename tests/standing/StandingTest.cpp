#include <tuple>

#include "framework/date/TDDate.h"
#include "framework/view/TDScrollLayer.h"
#include "liveops/events/EventFixture.h"
#include "standing/Subjects.h"
#include "support/Appearance.h"
#include "support/Happenings.h"
#include "ui/AlertMenuItem.h"
#include "ui/ClaimRewardsLayer.h"

using namespace engine;
using namespace tandrel2d;

namespace {

using Case = std::tuple<Subject, Happening>;

class StandingTest : public EventFixture, public testing::WithParamInterface<Case> {
protected:
    StandingTest() { start = std::get<Happening>(GetParam()).before; }
    void SetUp() override {
        EventFixture::SetUp();
        isDrawn = false;
        if (std::get<Happening>(GetParam()).knowsTime) TDDateOnline::setServerDate(TDDate::now());
    }
    void TearDown() override {
        TDDateOnline::setServerDate(nullptr);
        EventFixture::TearDown();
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
    // Where the player has scrolled to is his.
    static void scrollLike(LayerBoard* standing, LayerBoard* fresh) {
        const auto lists = find<TDScrollLayer>(standing), others = find<TDScrollLayer>(fresh);
        for (int i = 0; i < std::min(lists.size(), others.size()); ++i)
            others[i]->setContentOffset(lists[i]->getContentOffset(), false);
    }
    static void decline(AlertBoard& window) {
        if (dynamic_cast<ClaimRewardsLayer*>(&window))
            return window.onTouchEnded(nullptr, nullptr);  // they fly to their counters
        const auto answers = find<NegativeAlertMenuItem>(&window);
        answers.empty() ? window.dismissAlert() : answers.first()->activate();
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

}  // namespace
