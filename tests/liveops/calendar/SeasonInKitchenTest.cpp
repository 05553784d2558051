#include "data/events/SeasonPassData.h"
#include "liveops/events/EventFixture.h"
#include "liveops/seasonpass/SeasonPassItems.h"
#include "liveops/seasonpass/SeasonPassWindows.h"
#include "merge/orders/MergeOrderPanel.h"

using namespace engine;

namespace {

class SeasonInKitchenTest : public EventFixture {
protected:
    SeasonInKitchenTest() { start = "2026-09-30 22:00:00"; }

    static std::string timeOnPanel() {
        std::string words;
        for (TimerLabel* const time : find<TimerLabel>(shown<SeasonPassPanel>().first()))
            for (const Label* const label : find<Label>(time)) words += label->getString();
        return words;
    }
};

TEST_F(SeasonInKitchenTest, ThePanelGoesFromOneSeasonIntoTheNext) {
    goTo(kLayerTypeMerge);
    ASSERT_TRUE(comes<SeasonPassStateAlert>());
    ASSERT_TRUE(comes(isFree));
    const Size music = shown<SeasonPassPanel>().first()->getContentSize();
    EXPECT_TRUE(timeOnPanel().starts_with("01:5")) << timeOnPanel();

    Clock::shared().advance(2 * 3600);
    wait(1.1f);
    EXPECT_EQ(timeOnPanel(), "Finished");
    ASSERT_TRUE(comes<SeasonPassRewardsAlert>()) << "the first level's reward";
    ASSERT_TRUE(comes<SeasonPassStateAlert>());
    ASSERT_TRUE(comes(isFree));
    EXPECT_EQ(current::seasonPass().getSeasonPassID(), kSeasonPassOctober);
    EXPECT_GT(shown<SeasonPassPanel>().first()->getContentSize().width, music.width);
    EXPECT_EQ(timeOnPanel(), "31Days");
}

}  // namespace
