#pragma once

#include <string>

#include "config/Reward.h"
#include "ui/AlertBoard.h"
#include "ui/Look.h"
#include "ui/NodeUtil.h"
#include "ui/RewardNode.h"
#include "ui/UISpineAnimation.h"

// The moment in which the player sees what he has won. A tap anywhere lets it fly to its counters. Whoever
// opens the layer pays the rewards.
class ClaimRewardsLayer : public AlertBoard {
public:
    // The rewards can come out of a chest or the like: an animation without a parent, at its place in the
    // world. It flies to the middle and opens.
    static ClaimRewardsLayer* create(const engine::Vector<Reward*>& rewards,
                                     UISpineAnimation* source = nullptr) {
        return createAlert<ClaimRewardsLayer>(rewards, source);
    }
    static ClaimRewardsLayer* create(Reward* reward, UISpineAnimation* source = nullptr) {
        return create(engine::Vector<Reward*>{reward}, source);
    }
    explicit ClaimRewardsLayer(const engine::Vector<Reward*>& rewards, UISpineAnimation* source = nullptr,
                               float height = 2880);
    ~ClaimRewardsLayer() override;  // what it has not let fly is at its counters now

    std::function<void(engine::Ref*)> claimCallback;  // before the rewards fly

    const std::string& getSubtitle() const { return subtitle_; }
    void setSubtitle(const std::string& subtitle) { subtitle_ = subtitle; }

    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
    void onKeyBackClicked() override {}

protected:
    virtual const char* getTitleLocalizedKey() const { return "Common.Reward!"; }
    virtual float getTitlePerfectWidth() const { return 1100; }
    virtual void showTitle();
    void showSubtitle();
    virtual void showInfo() {}
    virtual void createTapToContinue();
    virtual void claimMenuItemAction(engine::Ref* sender);

    void runShowAlertAction(Animation animation) override;
    void runDismissAlertAction(Animation animation, bool done) override;
    void showActionDone() override;

    // --- The steps of showing
    void createStarlightAnimation();  // hidden behind everything
    void showStarlightAnimation();
    virtual void showRewards();
    engine::Node* addRewards();  // rows of up to four, in a node of their own
    void createRewardItemShine(engine::Node* parent, engine::Vec2 point);  // behind one of them
    void showTexts();  // title, subtitle, information, and the hint to tap
    void awaitClaim();
    void flyRewards();  // to their counters

    // A piece appears in its turn, at a height from the middle. All of them shrink when there are too many
    // for the screen.
    template <class T>
    T* appear(T* piece, float y, float delay, int zOrder = 0) {
        put(stage_.get(), piece, anchor::middle, {0, y}, zOrder);
        NodeUtil::runShowAction(piece, delay);
        return piece;
    }
    float getTitlePositionY() const;
    LabelExt* createInfoLabel(const std::string& text) const;

    const engine::Vector<Reward*> rewards_;  // as they are shown
    engine::Vector<Reward*> held_;           // as they were paid, until they fly
    const engine::Ptr<UISpineAnimation> source_;
    engine::Vector<RewardNode*> rewardNodes_;
    float rewardsHeight_ = 1000;
    engine::Ptr<engine::Node> stage_;  // of rewards and texts
    engine::Ptr<UISpineAnimation> starlight_;

private:
    void openSource();

    std::string subtitle_;
    bool isReady_ = false;
};
