#pragma once

#include "data/events/MergeEnergyBoostData.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "ui/SpriteExt.h"

// Drops into the middle of the screen and tells what the boost has gained.
class MergeEnergyBoostTipNode : public engine::Node {
public:
    // Null without minutes.
    static MergeEnergyBoostTipNode* create(EnergyBoost boost, int minutes, int extraMinutes, float scale);
    ~MergeEnergyBoostTipNode() override;

    std::function<void(engine::Vec2)> onCollect;  // from where the icon flies on
    void runShowAction();                         // once; then it leaves

private:
    std::string picture_;
    tandrel2d::TDSpriteFrameLoader sheets_;
    engine::Ptr<SpriteExt> icon_;
};
