#pragma once

#include "common/Constants.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeGuideManager.h"
#include "engine/scene/Scene.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "restaurant/RestaurantFixture.h"
#include "restaurant/RestaurantLayer.h"
#include "restaurant/RestaurantRateAlert.h"
#include "ui/LoadingTransitionScene.h"

// Tests on the real home scene, of somebody who knows the way to the kitchen.
class HomeFixture : public RestaurantFixture {
protected:
    void SetUp() override {
        RestaurantFixture::SetUp();
        DataManager::currentMergeData()->getGuideManager()->didFinishGuide(kGuideKitchen);
    }

    // The running home scene, null during a change.
    static RestaurantLayer* home() {
        engine::Scene* const scene = engine::Director::shared().getRunningScene();
        return scene ? dynamic_cast<RestaurantLayer*>(scene->getChildByTag(kSceneLayerTag)) : nullptr;
    }
    static bool isPlayable() { return home() && home()->getBuildingLayer() && home()->isLayerEnabled(); }

    // As from the splash, with no question about stars.
    static void start(bool knowsStore = true) {
        if (knowsStore) DataManager::currentMergeData()->getGuideManager()->didFinishGuide(kGuideStore);
        DataManager::sharedAppInfo()->setRatedRestaurantID(RestaurantRateAlert::kNeverAgain);
        engine::Director::shared().replaceScene(
            LoadingTransitionScene::create(RestaurantLayer::scene(kLayerTypeNone, false), true));
    }
    static void startPlayable() {
        start();
        ASSERT_TRUE(until(isPlayable));
    }
};
