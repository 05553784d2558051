#include <algorithm>
#include <memory>

#include "engine/base/Clock.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Window.h"
#include "framework/date/TDDateOnline.h"
#include "merge/game/MergeGameLayer.h"
#include "restaurant/RestaurantLayer.h"
#include "support/GameFixture.h"
#include "support/SavedRecords.h"
#include "ui/LoadingTransitionScene.h"

using namespace engine;

namespace {

constexpr int kBudget = 150;  // of a frame

// These draw, unlike other tests of the game.
class DrawCallsTest : public GameFixture {
protected:
    void SetUp() override {
        frameSize = {360, 640};
        window = Window::open({.size = frameSize, .offscreen = true, .verticalSync = false});
        if (!window) GTEST_SKIP() << "no GL driver";
        GameFixture::SetUp();
    }
    void TearDown() override {
        tandrel2d::TDDateOnline::setServerDate(nullptr);
        GameFixture::TearDown();
        window.reset();
    }

    // In any frame from the cover on, with the first windows that open by themselves.
    static int mostCallsOf(Scene* scene) {
        Director::shared().replaceScene(LoadingTransitionScene::create(scene, true));
        int most = 0;
        for (int i = 0; i < 60; ++i) {
            frame(0.1f);
            most = std::max(most, Director::shared().renderer().lastFrame().drawCalls);
        }
        return most;
    }

    std::unique_ptr<Window> window;
};

TEST_F(DrawCallsTest, TheMainScreensStayInTheirBudgetLateInTheGame) {
    Clock::shared().startAt("2026-03-13 10:00:00");  // a Friday: every event may run
    latePlayer();
    startEvents();
    EXPECT_LT(mostCallsOf(RestaurantLayer::scene(kLayerTypeNone, false)), kBudget);
    EXPECT_LT(mostCallsOf(MergeGameLayer::scene()), kBudget);
}

}  // namespace
