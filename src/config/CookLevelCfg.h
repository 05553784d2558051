#pragma once

#include "config/Reward.h"

// What the player gets for reaching the end of an order level.
class CookLevelCfg : public engine::Ref {
public:
    // Which flambe mode runs at this level.
    enum CombeMode : int { kCombeNone = 0, kCombeRelay = 1, kCombeFiveFire = 2 };
    static constexpr int kFiveFireOrders = 5;  // light the fire for those behind them

    explicit CookLevelCfg(const tandrel2d::TDDictionary* cfg);

    int getLevel() const { return level_; }
    const engine::Vector<Reward*>& getRewards() const { return rewards_; }
    CombeMode getCombeMode() const { return combeMode_; }

private:
    int level_;
    engine::Vector<Reward*> rewards_;
    CombeMode combeMode_;
};
