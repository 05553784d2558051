/*
 * Checks the safe area's arithmetic on a view of its own, then two helpers that keep shared state:
 * the pending review callback and the director's ending flag.
 */
#include <gtest/gtest.h>

#include "engine/scene/Director.h"
#include "engine/scene/View.h"
#include "framework/system/TDAppHelper.h"
#include "framework/system/TDDeviceHelper.h"
#include "framework/system/TDInAppReview.h"
#include "framework/system/TDSystemAlert.h"

using namespace tandrel2d;

TEST(Device, SafeAreaLeavesOutWhatTheBordersCoverAnyway) {
    engine::View* view = engine::View::create("");
    view->setFrameSize({1080, 1920});
    view->setDesignSize({480, 853.3333f});
    // One design unit is 1080 / 480 = 2.25 pixels, so the insets become 90 / 2.25 = 40 and 120 /
    // 2.25 = 53.33.
    const engine::Rect safe = TDDeviceHelper::safeArea(*view, {90, 0, 0, 120});
    EXPECT_NEAR(safe.y, 40, 0.01f);
    EXPECT_NEAR(view->getVisibleRect().height - safe.maxY(), 53.33f, 0.01f);
    EXPECT_EQ(TDDeviceHelper::safeArea(*view, {90, 0, 0}), view->getVisibleRect());

    view->setFrameSize({1080, 2120});  // 100 pixels of border above and below
    // The 100 pixel border already covers the inset of 90.
    EXPECT_EQ(TDDeviceHelper::safeArea(*view, {90, 0, 0, 0}).y, 0);
}

TEST(Review, OnlyTheLastCallBackComes) {
    std::string calls;
    TDInAppReview::tryToShow([&] { calls += "a"; });
    TDInAppReview::tryToShow([&] { calls += "b"; });
    // The first completion uses up the callback; the second finds none, so b is not added twice.
    TDInAppReview::onCompleted();
    TDInAppReview::onCompleted();
    EXPECT_EQ(calls, "b");
}

TEST(App, QuitsWithoutItsJavaPart) {
    TDAppHelper::exitGame();
    EXPECT_TRUE(engine::Director::shared().isEnding());
    engine::Director::shared().shutDown();
}
