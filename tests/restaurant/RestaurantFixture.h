#pragma once

#include "data/DataManager.h"
#include "data/player/RestaurantBuildData.h"
#include "data/player/ValueData.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "player/Find.h"
#include "support/GameFixture.h"

// A new player's restaurant, which can be built up to any step.
class RestaurantFixture : public GameFixture {
protected:
    void SetUp() override {
        DataManager::forget();
        GameFixture::SetUp();
        for (const char* const sheet : {"Common/Common", "RestaurantLayer/RestaurantLayer/RestaurantLayer",
                                        "RestaurantLayer/RestaurantTaskAlert/RestaurantTaskAlert"})
            sheets.load(sheet, tandrel2d::kTextureWebp);
    }
    void TearDown() override {
        GameFixture::TearDown();
        DataManager::forget();
    }

    static RestaurantBuildData& progress() { return *DataManager::currentRestaurantData(); }
    static CoinData& coins() { return *DataManager::currentUser()->getCoinData(); }

    static void build(int steps) {
        for (; steps > 0 && progress().getCurrentStepCfg(); --steps) {
            coins().init(progress().getCurrentStepCfg()->getCoinConsume());
            progress().upgradeBuilding();
            progress().didClaimChestReward();
            progress().didCelebrate();
        }
    }
    static void buildRestaurants(int count) {
        while (progress().getRestaurantID() <= count) build(1);
    }

    tandrel2d::TDSpriteFrameLoader sheets;  // of what is shown without a screen
};
