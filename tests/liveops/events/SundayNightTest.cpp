#include "data/Current.h"
#include "data/events/EndlessSaleData.h"
#include "data/events/MissionData.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"
#include "liveops/events/EventFixture.h"
#include "liveops/minimerge/MiniMergeMainAlert.h"
#include "liveops/minimerge/MiniMergeWindows.h"
#include "liveops/sales/EndlessSaleAlert.h"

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
