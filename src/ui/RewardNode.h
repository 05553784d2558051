#pragma once

#include "config/Reward.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "ui/GridNode.h"

// A reward as a picture, with its amount below if asked for.
class RewardNode : public engine::Node {
public:
    static RewardNode* create(Reward* reward, bool showsCount);  // null without a reward
    static RewardNode* createWithType(RewardType type, int count, bool showsCount) {
        return create(Reward::create(type, count), showsCount);
    }

    Reward* getReward() const { return reward_; }
    RewardType getType() const { return reward_->getType(); }
    int getCount() const { return reward_->getCount(); }

    void updateRewardCount(int count);  // changes the reward too
    void showCount();
    void hiddenCount();
    void setCountPerfectWidth(float width);  // in points

    void setRewardIconScale(float scale) { icon_->setScale(scale); }
    void scaleRewardIcon(float factor) { icon_->setScale(icon_->getScale() * factor); }
    void enlargeSmallIcon();  // of the kinds whose pictures are small

private:
    bool init(Reward* reward, bool showsCount);
    engine::Node* createIcon() const;
    void createCount();

    tandrel2d::TDSpriteFrameLoader sheet_;
    engine::Ptr<Reward> reward_;
    engine::Ptr<engine::Node> icon_;
    engine::Ptr<GridNode> count_;  // null until it is shown
};
