#include "data/DataManager.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeData.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "liveops/flambe/FireModeHelpAlert.h"
#include "liveops/flambe/FlambeChefAlert.h"
#include "liveops/flambe/FlambeModePanel.h"
#include "player/Find.h"
#include "support/GameFixture.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kBoost = 7200;

class FlambeTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        newPlayer();
        sheet.load(FlambeClock::kSheet, kTextureWebp);
    }

    static FlambeModeData& flambe() { return *DataManager::currentMergeData()->getFlambeModeData(); }
    static void serve(int orders) {
        for (int i = 0; i < orders; ++i) flambe().onOrderCompleted(i);
    }
    Ptr<FlambeModePanel> openPanel() {
        const Ptr<FlambeModePanel> panel = FlambeModePanel::create(nullptr);
        show(panel);
        return panel;
    }
    static std::vector<std::string> playing(Node* node, int fileID) {
        std::vector<std::string> names;
        for (UISpineAnimation* const animation : find<UISpineAnimation>(node))
            if (animation->getFileID() == fileID && animation->isVisible() && animation->getCurrent())
                names.push_back(animation->getCurrent()->getName());
        return names;
    }
    static std::string chef(Node* panel) { return playing(panel, kSpineFlambeChefCharacter).at(0); }

    TDSpriteFrameLoader sheet;
};

TEST_F(FlambeTest, TheNewestFireFlaresUpButTheLastOneLightsTheBoost) {
    flambe().active(CookLevelCfg::kCombeFiveFire);
    serve(3);
    const auto panel = openPanel();
    EXPECT_TRUE(playing(panel, kSpineFlambeCount).empty());
    EXPECT_EQ(chef(panel), "Idle");

    serve(2);
    panel->updatePanel(true);
    EXPECT_EQ(panel->getRemainSeconds(), static_cast<int>(kBoost));
    EXPECT_TRUE(playing(panel, kSpineFlambeCount).empty());
    EXPECT_EQ(chef(panel), "FlambeBegin");
    EXPECT_TRUE(until([&] { return chef(panel) == "FlambeIdle"; }, 2));
}

TEST_F(FlambeTest, ThePanelGoesOutWithTheFire) {
    flambe().active(CookLevelCfg::kCombeRelay);
    serve(1);
    const auto panel = openPanel();
    EXPECT_EQ(chef(panel), "FlambeIdle");  // it burnt before the panel came

    frame(kBoost - 10);
    EXPECT_FALSE(playing(panel, kSpineFlambeChef).empty());
    wait(15);
    EXPECT_TRUE(playing(panel, kSpineFlambeChef).empty());
}

TEST_F(FlambeTest, TheChefDoesSomethingAfterTwoIdleRounds) {
    const auto panel = openPanel();
    panel->onOrderServed();
    EXPECT_EQ(chef(panel), "Yummy");
    EXPECT_TRUE(until([&] { return chef(panel) == "Idle"; }, 2));
    EXPECT_FALSE(until([&] { return chef(panel) != "Idle"; }, 5.5f));
    EXPECT_TRUE(until([&] { return chef(panel) != "Idle"; }, 1));
}

TEST_F(FlambeTest, TheAnnouncementClosesByItselfAndTheHelpByATap) {
    for (const bool isRelay : {false, true}) {
        Node* const stage = Layer::create();
        show(stage);
        FlambeChefAlert::create(isRelay, 7200)->showInNode(stage, true);
        wait(0.5f);
        tap(Vec2{100, 100});
        wait(2);
        EXPECT_EQ(stage->getChildrenCount(), 1);
        EXPECT_TRUE(until([&] { return stage->getChildrenCount() == 0; }, 1.5f));

        FireModeHelpAlert::create(isRelay)->showInNode(stage, true);
        wait(0.3f);
        tap(Vec2{100, 100});
        wait(1);
        EXPECT_EQ(stage->getChildrenCount(), 1);
        tap(Vec2{100, 100});
        EXPECT_TRUE(until([&] { return stage->getChildrenCount() == 0; }, 1));
    }
}

}  // namespace
