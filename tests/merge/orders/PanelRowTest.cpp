#include <gtest/gtest.h>

#include "merge/orders/MergePanelRow.h"
#include "player/Find.h"
#include "support/GameFixture.h"
#include "ui/Look.h"

using namespace engine;

namespace {

class Panel : public MergeLiveOpsPanel {
public:
    static Panel* create(MergeLiveOpsPanelType type, Size size = {300, 400}) {
        return createWith<Panel>([&](Panel& panel) { return panel.initPanel(type, size, nullptr); });
    }
    int getRemainSeconds() override { return secondsLeft; }
    int secondsLeft = 0;
    void showTime() {
        timerLabel_ = TimerLabel::create();
        addChild(timerLabel_);
    }
    std::string shownTime() const {
        std::string text;
        for (const Label* const label : find<Label>(timerLabel_)) text += label->getString();
        return text;
    }
};

class PanelRowTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        menu = Menu::create();
        show(menu);
        row.setMenu(menu);
    }
    Panel* add(MergeLiveOpsPanelType type, Size size = {300, 400}) {
        Panel* const panel = Panel::create(type, size);
        row.add(panel);
        EXPECT_TRUE(row.show(type, true));
        return panel;
    }
    static Vec2 placeOf(const Node* panel) { return panel->getPosition() * kDesignScale; }

    Ptr<Menu> menu;
    MergePanelRow row;
};

}  // namespace

TEST_F(PanelRowTest, PanelsStandByTheirKind) {
    const Panel* const flambe = add(kPanelFlambeMode, {450, 700});
    const Panel* const leaderboard = add(kPanelLeaderboard);
    const Panel* const pinata = add(kPanelPinataParty);
    const Panel* const miniMerge = add(kPanelMiniMerge);
    const Panel* const mission = add(kPanelMission);
    const Panel* const pass = add(kPanelSeasonPass);
    row.layOut(false);
    float x = 150;
    for (const Panel* const panel : {pass, mission, miniMerge, pinata, leaderboard}) {
        EXPECT_LT(placeOf(panel).distance({x, 5}), 0.1f) << panel->getPanelType();
        x += 300;
    }
    EXPECT_LT(placeOf(flambe).distance({x + 75, 0}), 0.1f);
    EXPECT_FLOAT_EQ(row.getWidth(), design(1950));

    EXPECT_FALSE(row.hasChanged());
    EXPECT_TRUE(row.show(kPanelMission, false));
    EXPECT_FALSE(row.show(kPanelMission, false));
    EXPECT_TRUE(row.hasChanged());
    row.layOut(true);  // seen: they glide
    EXPECT_FLOAT_EQ(row.getLeftEdge(kPanelFlambeMode), design(1200))
        << "whoever scrolls there goes with them";
    EXPECT_LT(placeOf(flambe).distance({x + 75, 0}), 0.1f);
    wait(0.5f);
    EXPECT_LT(placeOf(flambe).distance({x - 225, 0}), 0.1f);
}

TEST_F(PanelRowTest, TheRestaurantStandsAboveWaitingItems) {
    const Panel* const building = add(kPanelBuilding, {290, 260});
    const Panel* const queue = add(kPanelTempInventory, {290, 260});
    row.layOut(false);
    EXPECT_LT(placeOf(queue).distance({145, 0}), 0.1f);
    EXPECT_LT(placeOf(building).distance({145, 275}), 0.1f);
    EXPECT_FLOAT_EQ(row.getWidth(), design(290));
    row.show(kPanelTempInventory, false);
    row.layOut(false);
    EXPECT_LT(placeOf(building).distance({145, 0}), 0.1f);
}

TEST_F(PanelRowTest, APanelCountsWhileThereIsTime) {
    Panel* const panel = add(kPanelMission);
    panel->scheduleUpdateTime();  // has no clock yet
    panel->showTime();
    for (const int seconds : {5, 4, 0, 5}) {
        panel->secondsLeft = seconds;
        if (seconds == 5) panel->scheduleUpdateTime();  // an event begins
        wait(0.2f);
        EXPECT_EQ(panel->shownTime(), seconds > 0 ? "00:0" + std::to_string(seconds) : "Finished");
    }
}

// What stands at the view's left edge, for whoever looks at the events, at the chef or at the customers.
TEST_F(PanelRowTest, TheViewStaysWithWhatItShows) {
    const auto at = [](float x) { return design(x); };
    struct Case {
        const char* what;
        float seen;  // from there on
        MergeLiveOpsPanelType changed;
        bool comes;
        float then;
    };
    const Case cases[] = {
        {"the chef stays where an event comes", 600, kPanelMission, true, 900},
        {"and where it goes", 900, kPanelMission, false, 600},
        {"an event that is half seen stays, too", 450, kPanelMission, true, 750},
        {"what has gone leaves its place to the chef", 750, kPanelPinataParty, false, 600},
        {"waiting items are seen beside him", 600, kPanelTempInventory, true, 600},
        {"and leave their place to him", 700, kPanelTempInventory, false, 600},
        {"a customer stays", 1700, kPanelTempInventory, true, 1990},
    };
    add(kPanelSeasonPass);
    add(kPanelPinataParty);
    add(kPanelMission);
    add(kPanelTempInventory, {290, 260});
    add(kPanelFlambeMode, {450, 700});
    row.show(kPanelMission, false);
    row.show(kPanelTempInventory, false);
    row.layOut(false);
    for (const Case& each : cases) {
        row.show(each.changed, each.comes);
        EXPECT_NEAR(row.follow(at(each.seen)), at(each.then), 0.1f) << each.what;
        row.layOut(false);
    }
}
