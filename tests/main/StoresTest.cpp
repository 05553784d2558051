#include "common/Scenes.h"
#include "data/events/MergeEnergyStoreData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeStoreData.h"
#include "data/player/EnergyData.h"
#include "engine/base/Clock.h"
#include "engine/input/EventDispatcher.h"
#include "framework/date/TDDateOnline.h"
#include "framework/view/TDScrollView.h"
#include "main/SampleScreen.h"
#include "merge/energy/MergeEnergyStoreAlert.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "merge/store/MergeStoreAlert.h"
#include "platform/IAPCallback.h"
#include "player/Find.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

class StoresTest : public MainScreenFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        latePlayer();
        for (const char* sheet : {"Common/Common", "MergeLayer/MergeGameLayer/MergeGameLayer"})
            sheets.load(sheet, tandrel2d::kTextureWebp);
        open();
        guides = DataManager::currentMergeData()->getGuideManager();
    }
    MainTopCommonPanel* bar() const { return find<MainTopCommonPanel>(screen).first(); }

    MergeGuideManager* guides = nullptr;
};

TEST_F(StoresTest, TheCountersStayInSightWhileTheStoreIsOpen) {
    for (const MergeGuideID guide : {kGuideDailyBox, kGuideNextDailyBox}) guides->didFinishGuide(guide);
    const Vec2 place = bar()->convertToWorldSpace({});
    tap(bar()->getMainPanel(kMainPanelDiamonds));
    wait(1);
    MergeStoreAlert* const store = window<MergeStoreAlert>();
    ASSERT_TRUE(store);
    EXPECT_EQ(find<MainTopCommonPanel>(store).size(), 1);
    EXPECT_LT(bar()->convertToWorldSpace({}).distance(place), 1);
    EXPECT_FALSE(bar()->getShopMenuItem()->isVisible() && screen->isOn() && !screen->isAlertShowedInLayer());
    store->dismissAlert();
    wait(1);
    EXPECT_FALSE(screen->isAlertShowedInLayer());
    EXPECT_EQ(find<MainTopCommonPanel>(screen).size(), 1);
    EXPECT_LT(bar()->convertToWorldSpace({}).distance(place), 1);
    tap(bar()->getMainPanel(kMainPanelEnergy));
    wait(1);
    EXPECT_TRUE(window<MergeEnergyStoreAlert>()) << "they lead on again";
}

TEST_F(StoresTest, TheCountersAreSeenOverAWindowToo) {
    guides->didFinishGuide(kGuideFreeEnergy);
    DataManager::currentMergeData()->getEnergyStoreData()->didPurchase();
    DiamondData* const diamonds = DataManager::currentUser()->getDiamondData();
    diamonds->use(diamonds->getDiamonds(), true);
    const Vec2 place = bar()->convertToWorldSpace({});
    const auto hasCounters = [this](Node* node) {
        return node && find<MainTopCommonPanel>(node).first() == bar();
    };
    for (const bool hidesPanels : {true, false}) {
        SCOPED_TRACE(hidesPanels);
        screen->showAlertInLayer(MergeEnergyStoreAlert::create(), hidesPanels);
        wait(1);
        MergeEnergyStoreAlert* const below = window<MergeEnergyStoreAlert>();
        tap(find<CommonDiamondsItem>(below).first());
        wait(1);
        EXPECT_TRUE(hasCounters(window<MergeStoreAlert>()));
        EXPECT_LT(bar()->convertToWorldSpace({}).distance(place), 1);
        window<MergeStoreAlert>()->dismissAlert();
        wait(1);
        EXPECT_FALSE(hasCounters(below));
        EXPECT_EQ(bar()->convertToWorldSpace({}).distance(place) > 1, hidesPanels);
        below->dismissAlert();
        wait(1);
        EXPECT_LT(bar()->convertToWorldSpace({}).distance(place), 1);
    }
}

TEST_F(StoresTest, AGuideLeadsToTheDailyBox) {
    guides->didFinishGuide(kGuideStore);
    screen->showShopAlert(kPaySceneShop);
    wait(1.5f);
    MergeGuideLayer* const guide = screen->getGuideLayer();
    ASSERT_TRUE(guide);
    auto* const box = dynamic_cast<MergeStoreItemCell*>(guide->getMaskStoreDailyBoxCell());
    ASSERT_TRUE(box);
    tap(box->getPurchaseItem());
    EXPECT_TRUE(box->getStoreItem()->isSoldOut());
    EXPECT_TRUE(guides->isGuideFinished(kGuideDailyBox));
    EXPECT_EQ(window<MergeStoreAlert>()->getSpecialsPanel()->getDailyBoxCell()->getParent(),
              window<MergeStoreAlert>()->getSpecialsPanel());
}

TEST_F(StoresTest, NothingBehindAGuideAnswers) {
    guides->didFinishGuide(kGuideStore);
    screen->showShopAlert(kPaySceneShop);
    wait(1.5f);
    MergeStoreAlert* const store = window<MergeStoreAlert>();
    auto* const list = find<tandrel2d::TDScrollView>(store).first();
    const float top = list->getContentOffset().y;
    DiamondData* const diamonds = DataManager::currentUser()->getDiamondData();
    const int before = diamonds->getDiamonds();
    const auto tryIt = [&] {
        EventDispatcher& events = Director::shared().events();
        events.wheelTurned(NodeUtil::convertToWorldSpace(list), {0, -1});
        events.touchBegan(1, {10, 10});
        tap(find<CommonDiamondsItem>(list).first());
        wait(1);
        EXPECT_EQ(list->getContentOffset().y, top);
        EXPECT_EQ(diamonds->getDiamonds(), before);
        events.touchEnded(1, {10, 10});
    };
    tryIt();
    tap(store->getSpecialsPanel()->getDailyBoxCell()->getPurchaseItem());
    ASSERT_TRUE(awaitWindow<ClaimRewardsLayer>(4));
    wait(3);
    tap(Vec2{10, 10});
    ASSERT_TRUE(until([&] { return screen->isGuideShowing(); }, 4));
    wait(1);
    tryIt();
}

TEST_F(StoresTest, WhoComesForDiamondsIsNotLedToTheDailyBox) {
    guides->didFinishGuide(kGuideStore);
    screen->showShopAlert(kPaySceneShop, true);
    wait(1.5f);
    EXPECT_FALSE(screen->isGuideShowing()) << "it lies out of sight, and nothing else would answer";
}

TEST_F(StoresTest, AGuideLeadsToTheFreeEnergy) {
    EnergyData* const energy = DataManager::currentUser()->getEnergyData();
    energy->use(energy->getEnergys(), true);
    MergeEnergyStoreAlert* closed = nullptr;
    screen->showEnergyStoreAlert([&](MergeEnergyStoreAlert* store) { closed = store; });
    wait(1.5f);
    ASSERT_TRUE(screen->getGuideLayer());
    tap(window<MergeEnergyStoreAlert>()->getFreeEnergyItem());
    EXPECT_EQ(energy->getEnergys(), 100);
    EXPECT_FALSE(screen->isGuideShowing());
    wait(3);
    tap(Vec2{10, 10});
    wait(1);
    window<MergeEnergyStoreAlert>()->dismissAlert();
    EXPECT_TRUE(until([&] { return closed; }, 2));
}

TEST_F(StoresTest, WhatIsBoughtWhileTheStoreClosesIsGivenAndTheStoreStaysClosed) {
    for (const MergeGuideID guide : {kGuideDailyBox, kGuideNextDailyBox}) guides->didFinishGuide(guide);
    DiamondData* const diamonds = DataManager::currentUser()->getDiamondData();
    const int before = diamonds->getDiamonds();
    screen->showShopAlert(kPaySceneShop);
    wait(1);
    const Ptr<MergeStoreAlert> store = window<MergeStoreAlert>();
    IAPCallback::purchaseCompleted(IAPTransaction::create("a", 1));
    store->dismissAlert();
    wait(4);
    EXPECT_GT(diamonds->getDiamonds(), before);
    EXPECT_FALSE(store->isRunning());
    ASSERT_TRUE(window<ClaimRewardsLayer>());
    tap(Vec2{10, 10});
    EXPECT_TRUE(until([&] { return diamonds->getDisplayDiamonds() == diamonds->getDiamonds(); }, 5));
}

TEST_F(StoresTest, ARefillCostsWhatTheDayAsksThatHasBegunMeanwhile) {
    guides->didFinishGuide(kGuideFreeEnergy);
    const auto tellTime = [](const char* time) {
        ASSERT_TRUE(Clock::shared().startAt(time));
        tandrel2d::TDDateOnline::setServerDate(tandrel2d::TDDate::create());
    };
    tellTime("2026-03-10 23:59:58");
    MergeEnergyStoreData& data = *DataManager::currentMergeData()->getEnergyStoreData();
    data.didPurchase();
    const int first = data.getEnergyDiamonds();
    for (int i = 0; i < 10; ++i) data.didPurchase();
    ASSERT_GT(data.getEnergyDiamonds(), first);
    DiamondData* const diamonds = DataManager::currentUser()->getDiamondData();
    diamonds->init(first);

    screen->showEnergyStoreAlert();
    wait(4);
    CommonDiamondsItem* const price = find<CommonDiamondsItem>(window<MergeEnergyStoreAlert>()).first();
    EXPECT_EQ(find<tandrel2d::TDLabelSpriteFrame>(price).first()->getString(), std::to_string(first));
    tap(price);
    EXPECT_EQ(diamonds->getDiamonds(), 0);
    EXPECT_FALSE(window<MergeStoreAlert>());
    tandrel2d::TDDateOnline::setServerDate(nullptr);
}

TEST_F(StoresTest, ALatePaymentWaitsUntilTheStoreIsFree) {
    for (const bool isGuided : {true, false}) {
        SCOPED_TRACE(isGuided ? "of a guide" : "of another window");
        if (isGuided) guides->didFinishGuide(kGuideStore);
        screen->showShopAlert(kPaySceneShop);
        wait(1.5f);
        MergeStoreAlert* const store = window<MergeStoreAlert>();
        ASSERT_EQ(screen->isGuideShowing(), isGuided);
        if (!isGuided) store->open(MergeItemInfoAlert::create(1001, 1, false, false));
        IAPCallback::purchaseCompleted(IAPTransaction::create(isGuided ? "guided" : "late", 1));
        wait(1.5f);
        EXPECT_FALSE(window<ClaimRewardsLayer>());

        if (isGuided) screen->removeGuideLayer();
        else window<MergeItemInfoAlert>()->dismissAlert();
        EXPECT_TRUE(awaitWindow<ClaimRewardsLayer>(4));
        for (const MergeGuideID guide : {kGuideDailyBox, kGuideNextDailyBox}) guides->didFinishGuide(guide);
        open();
    }
}

}  // namespace
