#pragma once

#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "main/MainMenuItem.h"
#include "merge/orders/MergeLiveOpsPanel.h"

// How the leaderboard shows itself outside its window.

// The player's rank and medals, and how long the round lasts. Medals on their way to it are not counted yet.
class LeaderboardEntryNode : public engine::Node {
public:
    static LeaderboardEntryNode* create(bool main) { return engine::create<LeaderboardEntryNode>(main); }
    bool init(bool main);  // for the home scene, else for the strip

    void updateEntry();
    engine::Vec2 getCollectPosition() const;
    void beginCollect(int medals);              // after they were booked
    void finishCollect(int medals, int round);  // that they were won in

private:
    struct Look;
    using engine::Node::init;

    const Look* look_ = nullptr;
    tandrel2d::TDSpriteFrameLoader sheet_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> rank_, medals_;
    engine::Ptr<SpriteExt> medalIcon_;
    engine::Ptr<TimerLabel> timer_;
    int collectRound_ = 0;
    int64_t pendingMedals_ = 0;
};

class LeaderboardItem : public MainMenuItem {
public:
    static LeaderboardItem* create() { return engine::create<LeaderboardItem>(); }
    bool init() override;

    std::function<void()> tickCallback;  // once a second

    void updateMenuItem() override;
    void onEnter() override;

private:
    void tick(float seconds);

    engine::Ptr<LeaderboardEntryNode> entry_;
};

class LeaderboardPanel : public MergeLiveOpsPanel {
public:
    static LeaderboardPanel* create(const Callback& callback);

    std::function<void()> tickCallback;     // once a second
    std::function<void()> expiredCallback;  // the round has ended

    void updatePanel(bool animated) override;
    void onEnter() override;

    engine::Vec2 getCollectPosition() const override { return entry_->getCollectPosition(); }
    void beginCollect(int medals) { entry_->beginCollect(medals); }
    void finishCollect(int medals, int round) { entry_->finishCollect(medals, round); }

private:
    bool initPanel(const Callback& callback);
    void tick(float seconds);

    engine::Ptr<LeaderboardEntryNode> entry_;
    bool isExpired_ = false;
};
