#pragma once

#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeGuideManager.h"
#include "engine/base/Clock.h"
#include "engine/scene/Scene.h"
#include "framework/date/TDDate.h"
#include "framework/date/TDDateOnline.h"
#include "merge/game/MergeGameLayer.h"
#include "player/Find.h"
#include "restaurant/RestaurantLayer.h"
#include "restaurant/RestaurantRateAlert.h"
#include "support/GameFixture.h"
#include "ui/LoadingTransitionScene.h"

// Nothing during a change of scenes.
template <class T>
engine::Vector<T*> shown() {
    engine::Scene* const scene = engine::Director::shared().getRunningScene();
    return scene ? find<T>(scene) : engine::Vector<T*>();
}

// Somebody for whom everything is open, on the real screens, with all that shows itself there.
class EventFixture : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        ASSERT_TRUE(engine::Clock::shared().startAt(start));
        tandrel2d::TDDateOnline::setServerDate(knowsTime ? tandrel2d::TDDate::now() : nullptr);
        latePlayer();
        finishGuides();
        DataManager::sharedAppInfo()->setRatedRestaurantID(RestaurantRateAlert::kNeverAgain);
        DataManager::saveDataManager();
    }
    void TearDown() override {
        tandrel2d::TDDateOnline::setServerDate(nullptr);
        GameFixture::TearDown();
    }

    static void goTo(LayerType screen) {
        engine::Scene* const scene = screen == kLayerTypeMerge
                                         ? MergeGameLayer::scene()
                                         : RestaurantLayer::scene(kLayerTypeNone, false);
        engine::Director::shared().replaceScene(LoadingTransitionScene::create(scene, true));
        frame();
    }
    // The app is closed without a warning and started again later.
    static void restartAfter(double seconds) {
        show(engine::Node::create());
        DataManager::forget();
        engine::Clock::shared().advance(seconds);
        DataManager::loadGame();
        goTo(kLayerTypeRestaurant);
    }

    static bool isFree() {
        MainLayerBoard* const screen = shown<MainLayerBoard>().first();
        return screen && screen->isLayerEnabled() && !window<AlertBoard>();
    }

    // For SetUp
    const char* start = kStart;
    bool knowsTime = true;  // a time server has answered
};
