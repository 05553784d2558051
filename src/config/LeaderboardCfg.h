/*
 * Holds the rewards and the generator settings of a leaderboard, filled by the constructor and
 * read through const getters.
 */
#pragma once

#include <map>

#include "config/LeaderboardOrderGenerator.h"
#include "config/Reward.h"

namespace tandrel2d {
class TDArray;
}

// What a leaderboard round pays, and how its orders are made up.
class LeaderboardCfg : public engine::Ref {
public:
    LeaderboardCfg(const tandrel2d::TDDictionary* cfg, const tandrel2d::TDArray* mainPrices,
                   const tandrel2d::TDArray* subPrices);

    engine::Vector<Reward*> getStarRewards(int stars) const { return find(starRewards_, stars); }
    engine::Vector<Reward*> getRankRewards(int rank) const { return find(rankRewards_, rank); }
    // A LeaderboardOrderGenerator keeps a reference to its settings, so this object must outlive a
    // generator that is given these.
    const LeaderboardOrderGenerator::Settings& getSettings() const { return settings_; }

private:
    using Rewards = std::map<int, engine::Vector<Reward*>>;

    static engine::Vector<Reward*> find(const Rewards& rewards, int key);

    Rewards starRewards_, rankRewards_;
    LeaderboardOrderGenerator::Settings settings_;
};
