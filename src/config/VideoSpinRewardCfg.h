#pragma once

#include "config/Reward.h"
#include "engine/base/Map.h"

namespace tandrel2d {
class TDArray;
}

// What the video spin wheel pays: eight segments, and a jackpot.
class VideoSpinRewardCfg : public engine::Ref {
public:
    static VideoSpinRewardCfg* createWithCfg(const tandrel2d::TDArray* cfg);  // null unless all are there

    bool initWithCfg(const tandrel2d::TDArray* cfg);

    Reward* getSpinReward(int segment) const { return spinRewards_.find(segment); }  // 1 to 8
    const engine::Vector<Reward*>& getJackpotRewards() const { return jackpotRewards_; }

private:
    engine::Map<int, Reward*> spinRewards_;
    engine::Vector<Reward*> jackpotRewards_;
};
