#pragma once

#include <map>

#include "config/MissionCfg.h"
#include "data/events/MissionData.h"
#include "engine/menu/Menu.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/MenuItemSpriteExt.h"
#include "ui/ProgressNode.h"
#include "ui/RewardNode.h"
#include "ui/SpriteExt.h"

// What enough medals of a week bring; ticked off once it was won.
class MissionRewardNode : public engine::Node {
public:
    static MissionRewardNode* create(Reward* reward) { return engine::create<MissionRewardNode>(reward); }
    bool init(Reward* reward);
    void updateNode(bool isClaimed);

private:
    using engine::Node::init;

    engine::Ptr<RewardNode> reward_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> count_;
    engine::Ptr<SpriteExt> mark_;
};

// The medals of the week on their way to the chest. Each reward takes the same part of the bar.
class MissionProgressPanel : public engine::Node {
public:
    static MissionProgressPanel* create() { return engine::create<MissionProgressPanel>(); }
    MissionProgressPanel();
    bool init() override;

    std::function<void()> boxCallback;             // the chest was tapped
    std::function<void()> updateProgressCallback;  // an animated change has ended

    void updateProgress(bool animated);
    void refresh();
    engine::Vec2 getMedalPosition() const;  // both in the world
    engine::Vec2 getBoxPosition() const;

private:
    void addTarget(int step, float x);
    float fractionOf(int medals) const;

    const engine::Ptr<MissionData> missions_;
    engine::Ptr<ProgressNode> bar_;
    engine::Ptr<SpriteExt> medal_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> total_;
    engine::Ptr<engine::Menu> menu_;
    engine::Ptr<MenuItemSpriteExt> box_;
    std::map<int, engine::Ptr<MissionRewardNode>> rewards_;  // by step
};
