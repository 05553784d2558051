#include "data/Current.h"
#include "data/events/EndlessSaleData.h"
#include "data/events/MissionData.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"
#include "liveops/events/EventFixture.h"
#include "liveops/minimerge/MiniMergeMainAlert.h"
#include "liveops/minimerge/MiniMergeWindows.h"
#include "liveops/sales/EndlessSaleAlert.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "restaurant/RestaurantTaskItems.h"

using namespace engine;

namespace {

struct SundayNightTest : EventFixture {
    SundayNightTest() { start = "2026-09-13 23:58:00"; }
};

TEST_F(SundayNightTest, WhatEndsBehindAnOpenWindowIsSettledWhenItCloses) {
    goTo(kLayerTypeMerge);
    ASSERT_TRUE(comes(isFree));
    ASSERT_TRUE(current::pinataParty().isActive());
    current::miniMerge().didShowHelp();
    ASSERT_TRUE(shown<MergeGameLayer>().first()->showMiniMergeAlert());
    ASSERT_TRUE(awaitWindow<MiniMergeMainAlert>());
    Clock::shared().advance(300);
    wait(2);
    EXPECT_TRUE(current::pinataParty().isActive()) << "nothing ends below a window";
    window<MiniMergeMainAlert>()->dismissAlert();
    ASSERT_TRUE(awaitWindow<MiniMergeFinalAlert>());
    EXPECT_TRUE(comes([] { return !current::pinataParty().isActive(); })) << "the party is paid";
    EXPECT_TRUE(comes([] { return !current::missions().isExpired(); })) << "so are the missions";
    EXPECT_TRUE(comes(isFree));
    EXPECT_FALSE(current::miniMerge().isExpired()) << "the next garden has begun";
}

// He builds before anything else is shown, and nothing is offered to who builds. What is over ends all the
// same.
TEST_F(SundayNightTest, WhoBuildsAtHomeComesBackToTheNextWeek) {
    const auto build = [] {
        ASSERT_TRUE(awaitWindow<RestaurantTaskAlert>());
        tap(window<RestaurantTaskAlert>()->getStartMenuItem());
        wait(1);
        ASSERT_TRUE(comes(isFree));
    };
    const auto isOver = [](auto& event) { return event.isActive() && event.isExpired(); };
    const auto isSettled = [&] { return !isOver(current::missions()) && !isOver(current::pinataParty()); };
    const auto comeToBuild = [] {
        Scene* const home = RestaurantLayer::scene(kLayerTypeMerge, true);
        Director::shared().replaceScene(LoadingTransitionScene::create(home, true));
        frame();
    };
    comeToBuild();
    build();
    leaveApp();
    Clock::shared().advance(12 * 3600);
    comeBack();
    EXPECT_TRUE(comes(isSettled)) << "he has left the app at home";

    show(Node::create());
    Clock::shared().advance(7 * 86400);
    comeToBuild();
    build();
    EXPECT_TRUE(comes(isSettled)) << "he comes from the kitchen";
}

TEST_F(SundayNightTest, ASaleIsNotReplacedBelowItsOpenWindow) {
    goTo(kLayerTypeRestaurant);
    ASSERT_TRUE(comes(isFree));
    EndlessSaleData& sale = current::endlessSale();
    const EndlessSaleID shown = sale.getEndlessSaleID();
    const Ptr<AlertBoard> window = EndlessSaleAlert::create();
    ASSERT_TRUE(window);
    window->showInNode(::shown<MainLayerBoard>().first(), true);
    wait(1);
    Clock::shared().advance(300);
    wait(2);
    EXPECT_EQ(sale.getEndlessSaleID(), shown) << "a tap would claim what another sale offers";
    window->dismissAlert();
    EXPECT_TRUE(comes([&] { return sale.getEndlessSaleID() != shown && !sale.isExpired(); }));
}

}  // namespace
