#pragma once

#include "config/Reward.h"
#include "engine/base/Map.h"

// One pinata of the party's eight. A running party saves its own copy.
class PinataPartyCfg : public tandrel2d::TDCoding {
public:
    static PinataPartyCfg* create();
    // Null when a reward of the row cannot be read.
    static PinataPartyCfg* create(const tandrel2d::TDDictionary* cfg);

    bool init(const tandrel2d::TDDictionary* cfg);

    int getIndex() const { return index_; }
    int getTargetCount() const { return targetCount_; }  // hits that break it
    const engine::Vector<Reward*>& getRewards() const { return rewards_; }

    // All eight with target and rewards; `checksItems`: whose items the merge tables know.
    static bool isValidConfig(const engine::Map<int, PinataPartyCfg*>& steps, bool checksItems);

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    int index_ = 0, targetCount_ = 0;
    engine::Vector<Reward*> rewards_;
};
