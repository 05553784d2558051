#include <tuple>

#include "framework/date/TDDate.h"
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

    // The player declines whatever opens over it, until nothing has moved for a while.
    static void rest(const LayerBoard& subject) {
        constexpr float kFrame = 0.1f, kQuiet = 5, kLongest = 90;
        float quiet = 0;
        for (float seconds = 0; quiet < kQuiet && seconds < kLongest; seconds += kFrame) {
            AlertBoard* const front = window<AlertBoard>();
            const bool isCovered = front && front != &subject;
            if (isCovered && front->isEnabled()) decline(*front);
            quiet = isCovered || subject.isHeld() ? 0 : quiet + kFrame;
            frame(kFrame);
        }
        EXPECT_GE(quiet, kQuiet) << "something always opens again";
    }
    static void decline(AlertBoard& window) {
        if (dynamic_cast<ClaimRewardsLayer*>(&window))
            return tap(Vec2{20, 20});  // they fly to their counters
        const auto answers = find<NegativeAlertMenuItem>(&window);
        answers.empty() ? window.dismissAlert() : answers.first()->activate();
    }
};

TEST_P(StandingTest, LooksLikeOneThatIsOpenedAfterwards) {
    const auto& [subject, happening] = GetParam();
    subject.prepare();
    const Ptr<LayerBoard> standing = subject.open();
    rest(*standing);
    happening.happen(game);
    rest(*standing);
    const auto before = appearanceOf(standing);
    LayerBoard* const fresh = subject.open();
    rest(*fresh);
    const std::string left = differences(before, appearanceOf(fresh));
    EXPECT_TRUE(left.empty()) << left;
}

std::vector<Subject> subjects() {
    std::vector<Subject> all = screens();
    for (const Subject& window : windows()) all.push_back(window);
    return all;
}

std::string nameOf(const testing::TestParamInfo<Case>& info) {
    const auto& [subject, happening] = info.param;
    return std::string(subject.name) + "_" + happening.name;
}

INSTANTIATE_TEST_SUITE_P(, StandingTest,
                         testing::Combine(testing::ValuesIn(subjects()), testing::ValuesIn(happenings())),
                         nameOf);

}  // namespace
