#pragma once

#include <map>

#include "common/Player.h"
#include "common/Scenes.h"
#include "config/Reward.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MiniMergeData.h"
#include "data/player/EnergyData.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/base/Create.h"

// A player for tests of rules, on records that nobody saves. He only notes what he gets.
struct Cook : Player {
    engine::Ptr<MergeData> merge = engine::make<MergeData>();
    engine::Ptr<EnergyData> energy = engine::make<EnergyData>(nullptr, 100);
    engine::Ptr<DiamondData> diamonds = engine::make<DiamondData>(nullptr, 10);
    engine::Ptr<CookingBoostData> boost = engine::make<CookingBoostData>(nullptr, 0);
    engine::Ptr<CoinData> coins = engine::make<CoinData>(nullptr, 0);
    engine::Ptr<RestaurantBuildData> restaurants = engine::make<RestaurantBuildData>(1, 1, 1);
    engine::Ptr<SeasonPassData> season = engine::make<SeasonPassData>();
    engine::Ptr<MiniMergeData> garden = engine::make<MiniMergeData>();
    ABTestTag group = 0;
    std::map<MissionID, int> missions;
    engine::Vector<Reward*> rewards;
    TAGemBonus lastScene = kGemBonusNone;  // of those rewards
    int saves = 0;

    int getOrderLevel() override { return merge->getOrderLevel(); }
    MergeData* getMergeData() override { return merge; }
    ABTestTag getABTest1() override { return group; }
    void collect(MissionID mission, int amount) override { missions[mission] += amount; }
    void addReward(Reward* reward, const RewardOptions& options) override {
        rewards.append(reward);
        lastScene = options.scene;
    }
    void saveAll() override { ++saves; }
    EnergyData* getEnergyData() const override { return energy; }
    DiamondData* getDiamondData() const override { return diamonds; }
    CookingBoostData* getCookingBoostData() const override { return boost; }
    CoinData* getCoinData() const override { return coins; }
    RestaurantBuildData* getRestaurantBuildData() override { return restaurants; }
    SeasonPassData* getSeasonPassData() override { return season; }
    MiniMergeData* getMiniMergeData() override { return garden; }
};
