#include <set>

#include "config/DataConfig.h"
#include "config/MergeConstant.h"
#include "data/events/MergeEnergySaleData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeGuideManager.h"
#include "data/merge/MergeStoreData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/EnergyData.h"
#include "engine/base/Clock.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "liveops/sales/MergeSaleAlert.h"
#include "liveops/sales/SaleMenuItems.h"
#include "liveops/videospin/VideoSpinMenuItem.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/iteminfo/MergeItemCollectionAlert.h"
#include "merge/store/MergeStoreAlert.h"
#include "platform/AppData.h"
#include "platform/IAPCallback.h"
#include "restaurant/ComingSoonAlert.h"
#include "restaurant/HomeFixture.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "restaurant/RestaurantCard.h"
#include "restaurant/RestaurantCompleteAlert.h"
#include "restaurant/RestaurantHelpAlert.h"
#include "restaurant/RestaurantRateAlert.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "restaurant/RestaurantTaskItems.h"
#include "restaurant/RestaurantUnlockAlert.h"
#include "restaurant/ViewRestaurantLayer.h"
#include "ui/AlertMenuItem.h"
#include "ui/ClaimChestLayer.h"
#include "ui/NodeUtil.h"
#include "ui/PurchaseAlert.h"

using namespace engine;

namespace {

class HomeSceneTest : public HomeFixture {
protected:
    static MergeStoreData& store() { return *DataManager::currentMergeData()->getStoreData(); }
    static MergeGuideManager& guides() { return *DataManager::currentMergeData()->getGuideManager(); }

    static void arrive() {
        Director::shared().replaceScene(RestaurantLayer::scene(kLayerTypeNone, false));
        frame();
        home()->load();
        home()->build();
    }

    // From the task button over the start button to the moment in which the player has the screen back.
    static void buildByTaps() {
        coins().init(progress().getCurrentStepCfg()->getCoinConsume());
        tap(find<RestaurantTaskMenuItem>(home()).first());
        ASSERT_TRUE(awaitWindow<RestaurantTaskAlert>(2));
        tap(window<RestaurantTaskAlert>()->getStartMenuItem());
    }
};

class WholeRestaurantTest : public HomeSceneTest, public testing::WithParamInterface<Size> {
protected:
    WholeRestaurantTest() { frameSize = GetParam(); }

    static void pinchAndPan() {
        const Size window = Director::shared().getWinSize();
        const Vec2 left{window.width * 0.4f, window.height / 2},
            right{window.width * 0.6f, window.height / 2};
        down(left, 0);
        down(right, 1);
        for (int i = 0; i < 10; ++i) {
            move(left - Vec2{static_cast<float>(i) * 5, 0}, 0);
            move(right + Vec2{static_cast<float>(i) * 5, 0}, 1);
            frame();
        }
        up(left, 0);
        up(right, 1);
        drag(left, left + Vec2{100, 200});
    }
};

TEST_P(WholeRestaurantTest, IsBuiltStepByStep) {
    startPlayable();
    const int steps = progress().getTotalRestaurantProgressStep();
    for (int step = 1; step < steps; ++step) {
        SCOPED_TRACE(step);
        pinchAndPan();
        const int chest = progress().getChestID();
        buildByTaps();
        if (progress().getChestID() != chest) {
            ASSERT_TRUE(awaitWindow<ClaimRestaurantMainChestLayer>());
            const int diamonds = DataManager::currentUser()->getDiamonds();
            tap(Vec2{100, 100});
            EXPECT_GT(DataManager::currentUser()->getDiamonds(), diamonds);
            EXPECT_EQ(progress().getUnclaimChestID(), 0);
        }
        ASSERT_TRUE(until(isPlayable, 15));
        EXPECT_EQ(progress().getCurrentRestaurantProgressStep(), step);
    }

    buildByTaps();
    ASSERT_TRUE(awaitWindow<ClaimRestaurantMainChestLayer>());
    tap(Vec2{100, 100});
    ASSERT_TRUE(awaitWindow<RestaurantCompleteAlert>());
    tap(Vec2{100, 100});
    ASSERT_TRUE(awaitWindow<RestaurantUnlockAlert>());
    wait(1.5f);
    tap(find<BigAlertMenuItem>(home()).first());
    ASSERT_TRUE(until([] { return home() && home()->getRestaurantID() == 2 && isPlayable(); }, 15));
}

TEST_P(WholeRestaurantTest, OpensWithNobodyBehindTheLowerButtons) {
    buildRestaurants(4);
    for (; progress().getRestaurantID() == 5; build(7)) {
        SCOPED_TRACE(progress().getCurrentRestaurantProgressStep());
        arrive();
        const auto topOf = [](const Node* button) {
            return button->convertToWorldSpace(button->getContentSize().corner()).y;
        };
        const float row = topOf(find<RestaurantTaskMenuItem>(home()).first());
        for (const UISpineAnimation* const person : find<UISpineAnimation>(home()->getBuildingLayer())) {
            const int file = person->getFileID();
            const bool isGuest = file >= kSpineRestaurantCustomer && file < kSpineRestaurantCustomer + 8;
            if (isGuest || file == kSpineRestaurantMainRole) {
                EXPECT_GT(person->convertToWorldSpace({}).y, row);
            }
        }
        const Node* const book = find<MergeCollectionMenuItem>(home()).first();
        const Node* const next = home()->getBuildingLayer()->getBuildItem();
        EXPECT_TRUE(next->convertToWorldSpace({}).x >
                        book->convertToWorldSpace(book->getContentSize().corner()).x ||
                    next->convertToWorldSpace({}).y > topOf(book));
    }
}

TEST_P(WholeRestaurantTest, OpensWithTheChefClearOfTheCounters) {
    // Steps of the fourth restaurant at which most of her places lie beyond the screen.
    const std::set<int> fewPlaces{408, 409, 411};
    buildRestaurants(3);
    for (; progress().getRestaurantID() <= 5; build(1)) {
        const int built = progress().getCurrentRestaurantProgressStep();
        const int step = progress().getRestaurantID() * 100 + built;
        if (built % 7 != 0 && !fewPlaces.contains(step)) continue;
        SCOPED_TRACE(step);
        arrive();
        RestaurantBuildingLayer* const map = home()->getBuildingLayer();
        const Rect screen({}, Director::shared().getWinSize());
        for (const UISpineAnimation* const person : find<UISpineAnimation>(map)) {
            if (person->getFileID() != kSpineRestaurantMainRole) continue;
            const float height = design(RestaurantBuildingLayer::kPerson.height) * map->getZoomScale();
            const Vec2 head = person->convertToWorldSpace({}) + Vec2{0, height};
            EXPECT_TRUE(screen.contains(head));
            EXPECT_LE(head.y, home()->getTopBar()->convertToWorldSpace({}).y);
        }
    }
}

// A phone, a long one and a tablet.
INSTANTIATE_TEST_SUITE_P(Screens, WholeRestaurantTest,
                         testing::Values(Size{720, 1280}, Size{1080, 2400}, Size{1536, 2048}),
                         [](const auto& screen) {
                             return "High" + std::to_string(int(screen.param.height));
                         });

// Black bars frame the work; what it brings reaches the counters and the queue.
TEST_F(HomeSceneTest, AStepIsShownAndPaysItsRewards) {
    while (progress().getCurrentStepCfg()->getRewards().size() < 2) build(1);
    MergeTempInventoryData* const queue = DataManager::currentMergeData()->getTempInventoryData();
    queue->clearTempRewards();
    const int energy = DataManager::currentUser()->getEnergyData()->getRealValue(),
              items = queue->getItemCount();
    const Vector<Reward*> rewards = progress().getCurrentStepCfg()->getRewards();
    startPlayable();
    const auto seenBars = [] {
        const Size window = Director::shared().getWinSize();
        int seen = 0;
        for (Node* const child : home()->getChildren())
            if (dynamic_cast<ColorLayer*>(child))
                seen += Rect(Vec2{}, window).contains(NodeUtil::convertToWorldSpace(child));
        return seen;
    };
    buildByTaps();
    wait(1);
    EXPECT_EQ(seenBars(), 2);
    EXPECT_FALSE(home()->isLayerEnabled());
    ASSERT_TRUE(until(isPlayable, 15));
    wait(2);
    EXPECT_EQ(seenBars(), 0);
    EXPECT_EQ(DataManager::currentUser()->getEnergyData()->getDisplayValue(),
              energy + rewards[0]->getCount());
    EXPECT_EQ(queue->getItemCount(), items + rewards[1]->getCount());
}

TEST_F(HomeSceneTest, CoinsCountForTheNextStepOnceTheirCounterHasThem) {
    startPlayable();
    const auto percent = [] {
        return find<tandrel2d::TDLabelSpriteFrame>(home()->getBuildingLayer()->getBuildItem())
            .first()
            ->getString();
    };
    const auto isDotted = [] {
        const auto dots = find<ReminderNode>(find<RestaurantTaskMenuItem>(home()).first());
        return !dots.empty() && dots.first()->isVisible();
    };
    ASSERT_EQ(percent(), "0%");
    const Ptr<Reward> won = Reward::create(kRewardCoin, progress().getCurrentStepCfg()->getCoinConsume());
    DataManager::currentUser()->addReward(won, {.display = true});
    home()->flights().collectRewardAction(Director::shared().getWinSize().corner() / 2, won);
    frame();
    EXPECT_EQ(percent(), "0%");
    ASSERT_TRUE(until([&] { return percent() == "100%"; }, 3));
    EXPECT_TRUE(isDotted());

    tap(find<RestaurantTaskMenuItem>(home()).first());
    ASSERT_TRUE(awaitWindow<RestaurantTaskAlert>(2));
    tap(window<RestaurantTaskAlert>()->getStartMenuItem());
    EXPECT_EQ(coins().getCoins(), 0);
    EXPECT_EQ(percent(), "100%") << "paid, not yet built";
    EXPECT_TRUE(isDotted());
    ASSERT_TRUE(until(isPlayable, 15));
    EXPECT_EQ(percent(), "0%");
    EXPECT_FALSE(isDotted());
}

TEST_F(HomeSceneTest, WhoCannotPayIsToldHow) {
    const auto askForHelp = [] {
        coins().init(0);
        tap(home()->getBuildingLayer()->getBuildItem());
        ASSERT_TRUE(awaitWindow<RestaurantTaskAlert>(2));
        tap(window<RestaurantTaskAlert>()->getStartMenuItem());
        ASSERT_TRUE(awaitWindow<RestaurantHelpAlert>(3));
    };
    startPlayable();
    askForHelp();
    tap(Vec2{10, 10});
    ASSERT_TRUE(until([] { return isPlayable() && !window<RestaurantHelpAlert>(); }, 3));
    EXPECT_EQ(progress().getCurrentRestaurantProgressStep(), 0);

    askForHelp();
    tap(find<MenuItemSpriteExt>(window<RestaurantHelpAlert>()).first());
    EXPECT_TRUE(until(
        [] {
            return dynamic_cast<MergeGameLayer*>(
                Director::shared().getRunningScene()->getChildByTag(kSceneLayerTag));
        },
        5));
}

// The step that opens the store brings its button and a guide; whoever follows it is then shown an offer.
TEST_F(HomeSceneTest, AGuideLeadsToTheStoreAndAnOfferFollows) {
    buildRestaurants(1);
    while (!store().isBuildStepAfterStoreUnlock(2, 1, progress().getStep() + 1)) build(1);
    start(false);
    ASSERT_TRUE(until(isPlayable));
    EXPECT_FALSE(find<MainShopMenuItem>(home()).first());
    buildByTaps();
    ASSERT_TRUE(until([] { return home()->isGuideShowing(); }, 15));
    tap(find<MainShopMenuItem>(home()).first());
    ASSERT_TRUE(awaitWindow<MergeStoreAlert>(2));
    window<MergeStoreAlert>()->dismissAlert();
    EXPECT_TRUE(awaitWindow<MergeSaleAlert>(3));
}

TEST_F(HomeSceneTest, TheButtonOfAnOfferCountsDownFromItsBeginAndGoesAtItsEnd) {
    buildRestaurants(1);
    while (!store().isBuildStepAfterStoreUnlock(2, 1, progress().getStep())) build(1);
    MergeEnergySaleData* const energy = DataManager::currentMergeData()->getEnergySaleData();
    energy->activeSale();
    startPlayable();
    MainMenuItem* const energyItem = find<MergeEnergySaleItem>(home()).first();
    ASSERT_TRUE(energyItem->isVisible());
    Clock::shared().advance(energy->getRemainSeconds() - 1);
    EXPECT_TRUE(until([&] { return !energyItem->isVisible(); }, 3));

    MainMenuItem* const beginItem = find<MergeSaleItem>(home()).first();
    EXPECT_FALSE(beginItem->isVisible());
    buildByTaps();
    ASSERT_TRUE(until([&] { return beginItem->isVisible(); }, 20));
    EXPECT_FALSE(find<tandrel2d::TDLabelSpriteFrame>(beginItem).empty()) << "its clock stands";
}

TEST_F(HomeSceneTest, NoGuestHidesTheChef) {
    for (int id = 1; MainRestaurantCfg* const cfg = DataConfig::shareInstance()->getRestaurantCfg(id); ++id)
        for (const RestaurantCustomerCfg& guest : cfg->getCustomers())
            for (const RestaurantRoleCfg& chef : cfg->getRoleIdles()) {
                const Vec2 way = guest.position - chef.position;
                EXPECT_TRUE(std::abs(way.x) > 200 || std::abs(way.y) > 320)
                    << "restaurant " << id << ", part " << guest.animationID;
            }
}

TEST_F(HomeSceneTest, GuestsComeWithTheFirstTables) {
    constexpr float kWholeWalk = 3;
    const auto guests = [] { return find<UISpineAnimation>(home()->getBuildingLayer()).size(); };
    startPlayable();
    const int before = guests();
    buildByTaps();
    ASSERT_TRUE(until(isPlayable, 15));
    EXPECT_EQ(guests(), before + 1);
    wait(kWholeWalk);
    EXPECT_EQ(find<UISpineAnimation>(home()->getBuildingLayer()).last()->getDisplayedOpacity(), 255);
}

// A chest that was not opened in the last session waits; a restaurant that was finished too.
TEST_F(HomeSceneTest, WhatWasNotSeenIsShownAtTheNextStart) {
    for (int i = 0; i < 5; ++i) {
        coins().init(progress().getCurrentStepCfg()->getCoinConsume());
        progress().upgradeBuilding();
    }
    start();
    ASSERT_TRUE(awaitWindow<ClaimRestaurantMainChestLayer>());
    EXPECT_FALSE(home()->isLayerEnabled());
    tap(Vec2{100, 100});
    EXPECT_TRUE(until(isPlayable, 5));
}

// The app is closed at each window that celebrates a finished restaurant.
class CelebrationTest : public HomeSceneTest, public testing::WithParamInterface<int> {
protected:
    static void restart() {
        awaitSave();
        show(Node::create());
        DataManager::forget();
        DataManager::loadGame();
        start();
    }
    template <class T>
    static void findAgain() {
        ASSERT_TRUE(awaitWindow<T>());
        restart();
        ASSERT_TRUE(awaitWindow<T>());
        EXPECT_EQ(home()->getBuildingLayer()->getRestaurantDisplayID(), GetParam());
        EXPECT_TRUE(home()->getBuildingLayer()->isRestaurantDisplayFullyBuilt());
        EXPECT_FALSE(home()->flights().isAnythingFlying());
    }
};

TEST_P(CelebrationTest, GoesOnAfterARestart) {
    const int last = RestaurantBuildingLayer::kNewestRestaurant;
    buildRestaurants(GetParam() - 1);
    while (progress().getCurrentRestaurantProgressStep() + 1 < progress().getTotalRestaurantProgressStep())
        build(1);
    startPlayable();
    buildByTaps();
    findAgain<ClaimRestaurantMainChestLayer>();
    tap(Vec2{100, 100});
    findAgain<RestaurantCompleteAlert>();
    tap(Vec2{100, 100});
    const auto isLastOpen = GetParam() == last ? isOpen<ComingSoonAlert> : isOpen<RestaurantUnlockAlert>;
    ASSERT_TRUE(until(isLastOpen));
    restart();
    ASSERT_TRUE(until(isLastOpen)) << "he has seen that it is complete";
    window<AlertBoard>()->dismissAlert();
    ASSERT_TRUE(comes(isPlayable));
    restart();
    ASSERT_TRUE(comes(isPlayable));
    EXPECT_EQ(home()->getRestaurantID(), GetParam() + 1);
    EXPECT_EQ(progress().getFinishedID(), 0);
}

INSTANTIATE_TEST_SUITE_P(Restaurants, CelebrationTest,
                         testing::Range(1, RestaurantBuildingLayer::kNewestRestaurant + 1));

// With the buttons of all events.
class NextButtonTest : public HomeSceneTest, public testing::WithParamInterface<Size> {
protected:
    NextButtonTest() { frameSize = GetParam(); }

    static std::string whatHides(const Node* button) {
        const Rect box = boxOf(button), screen({}, Director::shared().getWinSize());
        if (!screen.contains(box.origin()) || !screen.contains({box.maxX(), box.maxY()})) return "the edge";
        for (const MenuItem* const item : find<MenuItem>(home()))
            if (item != button && item->isVisibleWithAncestors() && boxOf(item).intersects(box))
                return typeid(*item).name();
        return "";
    }
};

TEST_P(NextButtonTest, IsInSightAfterEachStep) {
    isDrawn = false;
    untilFrame = 0.1f;
    finishGuides();
    DataManager::currentMergeData()->orderUpgrade(60);
    const auto isQuiet = [] { return isPlayable() && home()->isQuiet(); };
    while (progress().getRestaurantID() <= RestaurantBuildingLayer::kNewestRestaurant) {
        show(Node::create());
        start();
        ASSERT_TRUE(comes(isQuiet));
        const int restaurant = progress().getRestaurantID();
        RestaurantBuildingLayer* const map = home()->getBuildingLayer();
        for (;;) {
            RestaurantStepCfg* const step = progress().getCurrentStepCfg();
            build(1);
            if (progress().getRestaurantID() != restaurant) break;
            map->upgradeSlot(step);
            wait(8);
            ASSERT_TRUE(comes(isQuiet));
            EXPECT_EQ(whatHides(map->getBuildItem()), "") << "restaurant " << restaurant << ", after step "
                                                          << progress().getCurrentRestaurantProgressStep();
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Screens, NextButtonTest,
                         testing::Values(Size{720, 1280}, Size{1080, 2400}, Size{1536, 2048}),
                         [](const auto& screen) {
                             return "High" + std::to_string(int(screen.param.height));
                         });

TEST_F(HomeSceneTest, EachRestaurantFromTheSecondOnAsksForStarsOnce) {
    buildRestaurants(1);
    arrive();
    ASSERT_TRUE(awaitWindow<RestaurantRateAlert>());
    window<RestaurantRateAlert>()->dismissAlert();
    EXPECT_TRUE(until(isPlayable, 3));
    arrive();
    EXPECT_TRUE(until(isPlayable, 3));
    EXPECT_FALSE(window<RestaurantRateAlert>());
}

TEST_F(HomeSceneTest, TheLuckyWheelComesWithItsChefLevel) {
    arrive();
    EXPECT_TRUE(find<VideoSpinMenuItem>(home()).empty()) << "a beginner is asked to watch a video";
    DataManager::currentMergeData()->orderUpgrade(MergeConstant::kVideoSpinUnlockLevel);
    arrive();
    EXPECT_FALSE(find<VideoSpinMenuItem>(home()).empty());
}

TEST_F(HomeSceneTest, TheBookOfItemsComesWithTheSecondChest) {
    const auto button = [] { return find<MergeCollectionMenuItem>(home()).first(); };
    while (progress().getChestID() < 2) build(1);
    build(3);
    startPlayable();
    EXPECT_FALSE(button()->isVisible());
    buildByTaps();
    ASSERT_TRUE(until(isPlayable, 20));
    ASSERT_TRUE(button()->isVisible());
    tap(button());
    EXPECT_TRUE(awaitWindow<MergeItemCollectionAlert>(2));
}

TEST_F(HomeSceneTest, BehindTheLastRestaurantMoreWillCome) {
    buildRestaurants(4);
    while (progress().getCurrentRestaurantProgressStep() + 1 < progress().getTotalRestaurantProgressStep())
        build(1);
    startPlayable();
    buildByTaps();
    ASSERT_TRUE(awaitWindow<ClaimRestaurantMainChestLayer>());
    tap(Vec2{100, 100});
    ASSERT_TRUE(awaitWindow<RestaurantCompleteAlert>());
    tap(Vec2{100, 100});
    ASSERT_TRUE(awaitWindow<ComingSoonAlert>());
    window<ComingSoonAlert>()->dismissAlert();
    ASSERT_TRUE(awaitWindow<MergeSaleAlert>());
    window<MergeSaleAlert>()->dismissAlert();
    ASSERT_TRUE(until(isPlayable, 5));
    RestaurantTaskMenuItem* const tasks = find<RestaurantTaskMenuItem>(home()).first();
    for (const Node* const dot : find<ReminderNode>(tasks)) EXPECT_FALSE(dot->isVisible());
    tap(tasks);
    EXPECT_TRUE(awaitWindow<ComingSoonAlert>(2));
}

TEST_F(HomeSceneTest, FinishedRestaurantsCanBeVisited) {
    buildRestaurants(1);
    startPlayable();
    tap(find<RestaurantMapMenuItem>(home()).first());
    ASSERT_TRUE(until([] { return window<RestaurantCard>() != nullptr; }, 2));
    wait(1);
    window<RestaurantCard>()->enterCallback(1);
    ASSERT_TRUE(until([] { return window<ViewRestaurantLayer>() != nullptr; }));
    EXPECT_EQ(window<ViewRestaurantLayer>()->getRestaurantID(), 1);
    const RestaurantBuildingLayer* const map = window<ViewRestaurantLayer>()->getBuildingLayer();
    EXPECT_EQ(map->getRestaurantDisplayID(), 1);
    EXPECT_FALSE(map->getBuildItem());

    tap(window<RestaurantMapMenuItem>());
    wait(1);
    tap(window<BigAlertMenuItem>());
    EXPECT_TRUE(until(isPlayable));
}

TEST_F(HomeSceneTest, APurchaseWaitsUntilAVisitIsOver) {
    buildRestaurants(1);
    Director::shared().replaceScene(LoadingTransitionScene::create(ViewRestaurantLayer::scene(1), true));
    ASSERT_TRUE(until([] { return window<ViewRestaurantLayer>() != nullptr; }));
    wait(1);
    const int before = DataManager::currentUser()->getDiamonds();
    IAPCallback::purchaseCompleted(IAPTransaction::create("late", 1));
    wait(5);
    ASSERT_TRUE(window<ViewRestaurantLayer>());
    EXPECT_FALSE(window<ViewRestaurantLayer>()->isAlertShowedInLayer());
    EXPECT_EQ(DataManager::currentUser()->getDiamonds(), before);

    start();
    EXPECT_TRUE(awaitWindow<PurchaseSuccessLayer>());
    EXPECT_GT(DataManager::currentUser()->getDiamonds(), before);
}

// The tutorial leads from the task button to the start button in its window.
TEST_F(HomeSceneTest, AGuideLeadsToTheFirstStep) {
    coins().init(progress().getCurrentStepCfg()->getCoinConsume());
    start();
    ASSERT_TRUE(until([] { return home() && home()->isGuideShowing(); }));
    EXPECT_FALSE(home()->isLayerEnabled());
    tap(find<RestaurantTaskMenuItem>(home()).first());
    ASSERT_TRUE(awaitWindow<RestaurantTaskAlert>(2));
    wait(0.5f);
    ASSERT_TRUE(home()->isGuideShowing());
    tap(window<TaskBuildStartMenuItem>());
    EXPECT_TRUE(guides().isGuideFinished(kGuideTask));
    ASSERT_TRUE(until(isPlayable, 15));
    EXPECT_EQ(progress().getCurrentRestaurantProgressStep(), 1);
}

TEST_F(HomeSceneTest, TheScreenLivesOnWhenNoGuideFollowsInTheWindow) {
    coins().init(progress().getCurrentStepCfg()->getCoinConsume());
    start();
    ASSERT_TRUE(until([] { return home() && home()->isGuideShowing(); }));
    coins().init(0);
    tap(find<RestaurantTaskMenuItem>(home()).first());
    ASSERT_TRUE(awaitWindow<RestaurantTaskAlert>(2));
    EXPECT_FALSE(home()->isGuideShowing());
    window<RestaurantTaskAlert>()->dismissAlert();
    EXPECT_TRUE(until([] { return isPlayable() && !window<RestaurantTaskAlert>(); }, 2));
}

}  // namespace
