#include "merge/game/MergeGuideLayer.h"

#include "data/merge/MergeData.h"
#include "data/merge/MergeTilePageData.h"
#include "framework/LogLines.h"
#include "main/SampleScreen.h"
#include "merge/board/MergeItemNode.h"
#include "ui/Look.h"
#include "ui/PurchaseAlert.h"

using namespace engine;

namespace {

class MergeGuideLayerTest : public MainScreenFixture {
protected:
    void SetUp() override {
        MainScreenFixture::SetUp();
        button = MenuItemSpriteExt::create(group({400, 300}), nullptr, [this](Ref*) { ++taps; });
        put(screen->menu(), button.get(), anchor::middle);
    }

    MergeGuideLayer* add(MergeGuideID id) {
        MergeGuideLayer* const guide = screen->addGuideLayer(MergeGuideData::createWithID(id), 100);
        const auto found = [this] { return GuideTarget{button}; };
        guide->maskMergeButtonCallback = guide->maskTaskAlertButtonCallback = found;
        return guide;
    }
    static bool isSeen(MergeGuideID id) {
        return DataManager::currentMergeData()->getGuideManager()->isGuideFinished(id);
    }

    Ptr<MenuItemSpriteExt> button;
    int taps = 0;
};

TEST_F(MergeGuideLayerTest, LiftsAButtonUntilItHasBeenPressed) {
    Node* const home = button->getParent();
    const Vec2 place = button->convertToWorldSpace({});
    MergeGuideLayer* const guide = add(kGuideTask);
    guide->startGuide();
    wait(0.2f);
    EXPECT_EQ(guide->getMaskTaskAlertButton(), button);
    EXPECT_NE(button->getParent(), home);
    EXPECT_NEAR(button->convertToWorldSpace({}).distance(place), 0, 0.01f);
    EXPECT_FALSE(screen->isOn());

    button->setCallback([&](Ref*) { screen->getGuideLayer()->didClickTaskAlertButton(); });
    tap(Vec2{10, 10});
    EXPECT_TRUE(screen->isGuideShowing());
    tap(button);
    EXPECT_FALSE(screen->isGuideShowing());
    EXPECT_EQ(button->getParent(), home);
    EXPECT_TRUE(screen->isOn());
    EXPECT_TRUE(isSeen(kGuideTask));
}

TEST_F(MergeGuideLayerTest, StepsBackWhenTheLiftedButtonGoesByItself) {
    Node* const home = button->getParent();
    add(kGuideTask)->startGuide();
    wait(1);
    EXPECT_TRUE(screen->isGuideShowing());
    button->setVisible(false);
    wait(1);
    EXPECT_FALSE(screen->isGuideShowing());
    EXPECT_FALSE(isSeen(kGuideTask)) << "it has taught nothing yet";
    EXPECT_TRUE(screen->isOn());
    EXPECT_EQ(button->getParent(), home);
}

TEST_F(MergeGuideLayerTest, ATapAnywhereGoesOnButForLiftedControls) {
    MergeGuideLayer* const guide = add(kGuideManyGuests);
    guide->startGuide();
    guide->addMenuItem(MenuItem::create([this](Ref*) { ++taps; }));
    MenuItem* const above = MenuItem::create([this](Ref*) { ++taps; });
    above->setContentSize({100, 100});
    above->setPosition(200, 200);
    guide->addMenuItem(above);
    tap(above);
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(screen->isGuideShowing());
    tap(Vec2{10, 10});
    EXPECT_FALSE(screen->isGuideShowing());
    EXPECT_TRUE(isSeen(kGuideManyGuests));
}

TEST_F(MergeGuideLayerTest, AllowsOneMoveOnTheBoardAndWaitsForIt) {
    MergeTilePageData& board = *DataManager::currentMergeData()->getTilePageData();
    MergeGuideLayer* const guide = add(kGuideMerge);
    guide->itemNodeCallback = [&](int row, int col) {
        return MergeItemNode::createWithData(board.createNewItemData(1001, 1, row, col));
    };
    guide->startGuide();
    EXPECT_TRUE(guide->canTouchBeganAt(4, 2));
    EXPECT_FALSE(guide->canTouchBeganAt(4, 4));
    EXPECT_TRUE(guide->canTouchEndedAt(4, 4));
    guide->didProduceItem();
    EXPECT_TRUE(screen->isGuideShowing());
    guide->didMergeItem();
    EXPECT_FALSE(screen->isGuideShowing());
}

TEST_F(MergeGuideLayerTest, LiftsTheSameControlStepAfterStep) {
    MergeGuideLayer* const guide = add(kGuideBoostX2);
    guide->maskEnergyBoostItemCallback = [this] { return GuideTarget{button}; };
    guide->startGuide();
    for (int step = 1; step <= 2; ++step) {
        EXPECT_EQ(guide->getMaskEnergyBoostItem(), button) << step;
        guide->didClickEnergyBoostItem();
    }
    EXPECT_EQ(button->getParent(), screen->menu());
    tap(Vec2{10, 10});
    EXPECT_TRUE(isSeen(kGuideBoostX2));
}

TEST_F(MergeGuideLayerTest, EndsWhenATargetIsMissingAndSaysWhich) {
    LogLines log;
    for (const auto& [id, target] : {std::pair(kGuideKitchen, "merge button"), {kGuideMerge, "item"}}) {
        MergeGuideLayer* const guide = add(id);
        guide->maskMergeButtonCallback = nullptr;
        guide->startGuide();
        EXPECT_FALSE(screen->isGuideShowing());
        EXPECT_TRUE(isSeen(id));
        const std::vector<std::string> lines = log.take();
        ASSERT_EQ(lines.size(), 1u);
        EXPECT_EQ(lines[0], "Guide " + std::to_string(id) + " ends at step 1: no " + target);
    }
}

TEST_F(MergeGuideLayerTest, OneRunsAtATimeAndNoPopUpComesMeanwhile) {
    add(kGuideKitchen)->startGuide();
    EXPECT_EQ(screen->addGuideLayer(MergeGuideData::createWithID(kGuideManyGuests), 100), nullptr);
    screen->checkAutoPopup();
    EXPECT_FALSE(screen->isOn());
    screen->removeGuideLayer();
    EXPECT_TRUE(screen->isOn());
    EXPECT_FALSE(isSeen(kGuideKitchen)) << "it can go on elsewhere";
}

TEST_F(MergeGuideLayerTest, LeavesWithItsWindow) {
    const Ptr<AlertBoard> window = PurchaseAlert::createWithProductID(1, true);
    screen->showAlertInLayer(window);
    ASSERT_TRUE(until([&] { return window->isEnabled(); }, 2));
    screen->addGuideLayer(MergeGuideData::createWithID(kGuideManyGuests), 20, window)->startGuide();
    EXPECT_TRUE(window->isEnabled());
    EXPECT_TRUE(window->isHeld(LayerBoard::kHoldBackKey));
    window->dismissAlert();
    EXPECT_FALSE(screen->isGuideShowing());
    EXPECT_FALSE(isSeen(kGuideManyGuests));
}

TEST_F(MergeGuideLayerTest, TheBubbleTypesItsText) {
    sheets.load("GuideNode/GuideNode", tandrel2d::kTextureWebp);
    GuideInfoNode* const info = GuideInfoNode::create();
    screen->addChild(info);
    for (const char* text : {"", "a"}) {
        info->updateContent(text, true);
        EXPECT_FALSE(info->isUpdatingContent()) << "there is nothing to wait for";
    }
    info->updateContent("Tap #here# now", true);
    EXPECT_TRUE(info->isUpdatingContent());
    wait(0.8f);
    EXPECT_FALSE(info->isUpdatingContent());
}

}  // namespace
