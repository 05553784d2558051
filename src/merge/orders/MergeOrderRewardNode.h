#pragma once

#include "config/MergeOrderReward.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/sprite/TDSpriteFrameManager.h"

// What a customer pays: a picture and an amount.
class MergeOrderRewardNode : public engine::Node {
public:
    static MergeOrderRewardNode* create(MergeOrderReward* reward);  // null without a reward

    MergeOrderReward* getOrderReward() const { return reward_; }
    engine::Vec2 getIconPosition() const;    // in the world
    void createRewardBg(engine::Size size);  // behind the amount

private:
    bool initNode(MergeOrderReward* reward);
    engine::Node* createIcon();
    void createStar();
    void createEventReward();
    void createReward();

    tandrel2d::TDSpriteFrameLoader sheet_;
    engine::Ptr<MergeOrderReward> reward_;
    engine::Ptr<engine::Node> icon_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> count_;  // null for a star
};
