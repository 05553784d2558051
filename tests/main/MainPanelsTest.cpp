#include "main/MainMenuItem.h"
#include "main/SampleScreen.h"

using namespace engine;

namespace {

class MainPanelsTest : public MainScreenFixture {
protected:
    static std::string told(const Node* node) {
        std::string texts;
        for (Node* const child : node->getChildren()) {
            if (!child->isVisible()) continue;
            const auto* const label = dynamic_cast<TextNode*>(child);
            texts += label ? label->getString() + " " : told(child);
        }
        return texts;
    }
    std::string counter(MainPanelType type) { return told(screen->getTopBar()->getMainPanel(type)); }
};

TEST_F(MainPanelsTest, CountersFollowThePlayer) {
    user().getCoinData()->add(1200, true);
    EXPECT_EQ(counter(kMainPanelCoins), "0 ");
    wait(2);
    EXPECT_EQ(counter(kMainPanelCoins), "1200 ");
    user().getCoinData()->use(1000, true);
    EXPECT_EQ(counter(kMainPanelCoins), "200 ") << "less is shown at once";
}

TEST_F(MainPanelsTest, EnergyThatComesBackHasAClock) {
    EnergyData& energy = *user().getEnergyData();
    EXPECT_EQ(counter(kMainPanelEnergy), "100 ");
    energy.use(1, true);
    EXPECT_NE(counter(kMainPanelEnergy).find(':'), std::string::npos) << counter(kMainPanelEnergy);
    energy.add(1, true);
    wait(1.1f);
    EXPECT_EQ(counter(kMainPanelEnergy), "100 ");
}

TEST_F(MainPanelsTest, CookingBoostsTakeThePlaceOfDiamonds) {
    MainTopCommonPanel& bar = *screen->getTopBar();
    const float seen = bar.getPanelPosition(kMainPanelCoins, false).y;
    for (const bool boosts : {true, false}) {
        bar.needsCookingBoosts = [=] { return boosts; };
        wait(0.3f);
        for (const MainPanelType type : {kMainPanelCookingBoost, kMainPanelDiamonds}) {
            const bool isSeen = std::abs(bar.getPanelPosition(type, false).y - seen) < 0.01f;
            EXPECT_EQ(isSeen, boosts == (type == kMainPanelCookingBoost)) << type;
        }
    }
}

TEST_F(MainPanelsTest, PanelsSlideOnceAndCanTurnBack) {
    UIPanel& panel = *screen->panel(kDirectionLeft);
    panel.hiddenAction();
    wait(0.15f);
    const float halfway = panel.getPositionX();
    EXPECT_LT(halfway, 0);
    panel.hiddenAction();
    wait(0.2f);
    EXPECT_FLOAT_EQ(panel.getPositionX(), -panel.getContentSize().width);
    panel.showAction();
    wait(0.1f);
    panel.showAction();
    wait(0.25f);
    EXPECT_FLOAT_EQ(panel.getPositionX(), 0);
}

TEST_F(MainPanelsTest, AnEventsButtonShowsItsTimeAndWhatWaits) {
    int seconds = 3, waiting = 0, timeUp = 0;
    MainMenuItem* const item = MainMenuItem::create({.size = {300, 300},
                                                     .badgeAt = {250, 250},
                                                     .secondsLeft = [&] { return seconds; },
                                                     .waiting = [&] { return waiting; }});
    item->timeUpCallback = [&] { ++timeUp; };
    int taps = 0;
    screen->addMenuItem(item, [&] { ++taps; });
    frame();
    EXPECT_EQ(told(item), "00:03 ");
    waiting = 2;
    item->updateMenuItem();
    EXPECT_NE(told(item).find('2'), std::string::npos);
    tap(item);
    EXPECT_EQ(taps, 1);
    seconds = 0;
    wait(2);
    EXPECT_EQ(timeUp, 1);
    EXPECT_NE(told(item).find("Finished"), std::string::npos);
}

}  // namespace
