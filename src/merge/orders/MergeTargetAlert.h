#pragma once

#include <functional>

#include "config/Reward.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "ui/AlertBoard.h"

// Tells how far the player is on the way to the next order level, and what it pays.
class MergeTargetAlert : public AlertBoard {
public:
    static MergeTargetAlert* create() { return createAlert<MergeTargetAlert>(); }
    MergeTargetAlert();

    bool createView() override;

private:
    void createTitle();
    void createCookProgress();
    void createRewardPanel();
    void createStand();
    void showItemInfoAlert(ItemID itemID, int itemLevel);
    void showHelpAlert();
};

// One of the rewards. An item can be asked about.
class MergeTargetRewardNode : public engine::Node {
public:
    static MergeTargetRewardNode* create(Reward* reward);  // null without a reward

    std::function<void(ItemID, int)> onClickItemInfo;

private:
    using engine::Node::init;
    bool init(Reward* reward);
    void createInfoButton();

    tandrel2d::TDSpriteFrameLoader sheet_;
    engine::Ptr<Reward> reward_;
};

// The fires of flambe mode that orders have lit.
class MergeTargetStand : public engine::Node {
public:
    static MergeTargetStand* create(int fireCount, int litCount) {
        return engine::create<MergeTargetStand>(fireCount, litCount);
    }

    std::function<void()> onShowHelp;

    using engine::Node::init;
    bool init(int fireCount, int litCount);
};
