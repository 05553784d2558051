#pragma once

#include "ui/ClaimRewardsLayer.h"

// Rewards pop out of a chest that jumps into the middle of the screen.
class ClaimRestaurantMainChestLayer : public ClaimRewardsLayer {
public:
    // The chest has no parent and stands at its place in the world. Without one the rewards come alone.
    static ClaimRestaurantMainChestLayer* create(const engine::Vector<Reward*>& rewards,
                                                 UISpineAnimation* chest) {
        return createAlert<ClaimRestaurantMainChestLayer>(rewards, chest);
    }
    ClaimRestaurantMainChestLayer(const engine::Vector<Reward*>& rewards, UISpineAnimation* chest)
        : ClaimRewardsLayer(rewards, chest, 3240) {}
    ~ClaimRestaurantMainChestLayer() override;

protected:
    virtual const char* getChestSkin() const { return "main"; }
    void runShowAlertAction(Animation animation) override;
    void runDismissAlertAction(Animation animation, bool done) override;
    void showRewards() override;
};

// The pack for those who had registered before the game came out.
class ClaimPreregPackLayer : public ClaimRestaurantMainChestLayer {
public:
    static ClaimPreregPackLayer* create(const engine::Vector<Reward*>& rewards);
    using ClaimRestaurantMainChestLayer::ClaimRestaurantMainChestLayer;

protected:
    const char* getTitleLocalizedKey() const override { return "PreReg.title"; }
    float getTitlePerfectWidth() const override { return 1300; }
    const char* getChestSkin() const override { return "preRegister"; }
};
