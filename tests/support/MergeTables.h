#pragma once

#include <map>

#include "common/HandClock.h"
#include "common/Player.h"
#include "config/Reward.h"
#include "data/merge/MergeData.h"
#include "data/player/EnergyData.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/base/Create.h"

class MergeItemData;
class MergeTilePageData;

// A player with a merge game and nothing else, a clock driven by hand, and a small table of items:
//
//     101 a coin              401 a rainbow           601 a main generator of 1001 and 1005
//     301 a box of 3 items    407 a locked box        701 a generator that disappears when it is empty
//     501 a pan               2001 a dish of two 1001 of level 2 and a 1005    2002 a dish of a 1001 of level
//     2 1001, 1005 common ingredients, 1002 a rare one   5002 an item of an event, with a coin at each level
class MergeTables : public HandClock {
protected:
    static void SetUpTestSuite();
    static void TearDownTestSuite();  // the real tables again

    void SetUp() override;

    static engine::Ptr<MergeItemData> item(ItemID itemID, int itemLevel = 1);

    struct Cook : Player {
        engine::Ptr<MergeData> merge = engine::make<MergeData>();
        engine::Ptr<EnergyData> energy = engine::make<EnergyData>(nullptr, 100);
        engine::Ptr<DiamondData> diamonds = engine::make<DiamondData>(nullptr, 10);
        engine::Ptr<CookingBoostData> boost = engine::make<CookingBoostData>(nullptr, 0);
        engine::Ptr<CoinData> coins = engine::make<CoinData>(nullptr, 0);
        engine::Ptr<RestaurantBuildData> restaurants = engine::make<RestaurantBuildData>(1, 1, 1);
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
    } player;
};
