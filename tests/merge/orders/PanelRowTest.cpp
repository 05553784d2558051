#include <gtest/gtest.h>

#include "merge/orders/MergePanelRow.h"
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
    bool counts() const { return isScheduled(&MergeLiveOpsPanel::updateTimeLabel); }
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
    panel->showTime();
    panel->scheduleUpdateTime();
    EXPECT_FALSE(panel->counts());
    panel->secondsLeft = 5;
    panel->scheduleUpdateTime();
    panel->scheduleUpdateTime();
    EXPECT_TRUE(panel->counts());
    panel->secondsLeft = 0;
    wait(1.1f);
    EXPECT_FALSE(panel->counts());
}
