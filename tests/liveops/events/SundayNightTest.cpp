#include "data/Current.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"
#include "liveops/events/EventFixture.h"
#include "liveops/minimerge/MiniMergeMainAlert.h"
#include "liveops/minimerge/MiniMergeWindows.h"
#include "ui/AlertMenuItem.h"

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
    find<NegativeAlertMenuItem>(window<MiniMergeFinalAlert>()).first()->activate();
    EXPECT_TRUE(comes([] { return !current::pinataParty().isActive(); })) << "the party is paid";
    EXPECT_TRUE(comes(isFree));
    EXPECT_FALSE(current::miniMerge().isExpired()) << "the next garden has begun";
}

}  // namespace
