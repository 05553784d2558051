#pragma once

#include "ui/ClaimRewardsLayer.h"

// Celebrates a finished order level: its rewards come out of a plate, and when the player has taken them, the
// number on the chef's hat turns.
class ClaimPlateRewardsLayer : public ClaimRewardsLayer {
public:
    // The plate is an animation without a parent, at its place in the world.
    static ClaimPlateRewardsLayer* create(const engine::Vector<Reward*>& rewards, UISpineAnimation* plate) {
        return createAlert<ClaimPlateRewardsLayer>(rewards, plate);
    }
    ClaimPlateRewardsLayer(const engine::Vector<Reward*>& rewards, UISpineAnimation* plate);
    ~ClaimPlateRewardsLayer() override;

    MenuItemSpriteExt* getSkipItem() const { return skipItem_; }

    std::function<void(engine::Vec2)> onCollectChefHat;  // when the layer leaves: where the hat was

    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
    void onKeyBackClicked() override;

protected:
    void runShowAlertAction(Animation animation) override;
    void runDismissAlertAction(Animation animation, bool done) override;
    void showRewards() override;
    void showTitle() override;
    void claimMenuItemAction(engine::Ref* sender) override;

private:
    enum Step { kPlate, kRewards, kClaimed, kDone };

    // --- Rewards
    void openPlate();
    UISpineAnimation* addCharacter(const std::string& number, float fromX);
    void createTitleAnimation();
    static void shrinkAway(engine::Node* node);

    // --- Claiming
    void showTapHint();
    void hideTapHint();

    // --- The hat
    void showHat();
    void createLevelUpTitle();
    void createHat();
    engine::Node* addToHat(const char* slot, engine::Node* content);
    static void showLater(engine::Node* node, float seconds);
    void showDone();

    // --- Skipping
    void createSkipButton();
    void skipMenuItemAction();
    void endAtOnce();

    const int oldLevel_;
    Step step_ = kPlate;
    bool isSkipped_ = false;
    engine::Ptr<MenuItemSpriteExt> skipItem_;
    engine::Ptr<engine::Node> items_;
    engine::Ptr<UISpineAnimation> title_, leftCharacter_, rightCharacter_;
    engine::Ptr<LocalizedLabel> tapHint_;
    engine::Ptr<LocalizedLabel> levelUpTitle_;  // this and what follows appear with the hat
    engine::Ptr<UISpineAnimation> firework_, shine_, hat_;
};
