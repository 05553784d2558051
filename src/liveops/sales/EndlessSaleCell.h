#pragma once

#include "config/EndlessSaleCfg.h"
#include "platform/IAPProduct.h"
#include "ui/OfferButton.h"
#include "ui/RewardNode.h"

// How the cells of one theme look. Lengths are design units, heights count from the lower edge.
struct _EndlessSaleCellOptions {
    float buttonWidth, buttonPositionY, buttonScale;
    float rewardSpacing, rewardPositionY, rewardPerfectWidth;
    std::string background, lockedBackground;  // pictures; the second one may be missing
};

// One step of the endless sale.
class EndlessSaleCell : public engine::Node {
public:
    static EndlessSaleCell* create(const _EndlessSaleCellOptions& options, EndlessSaleReward* step) {
        return engine::create<EndlessSaleCell>(options, step);
    }
    bool init(const _EndlessSaleCellOptions& options, EndlessSaleReward* step);

    std::function<void(IAPProduct*)> purchaseCallback;
    std::function<void(EndlessSaleCell*)> claimCallback;
    std::function<void()> lockedInfoCallback;

    EndlessSaleReward* getEndlessSaleReward() const { return step_; }
    IAPProduct* getProduct() const { return product_; }  // null for a free step
    const engine::Vector<RewardNode*>& getRewardNodes() const { return rewards_; }

    void updatePriceLabel();
    void claimReward() { button_->take(); }  // the step has just been claimed
    // The step is the next one now:
    void unlockCell();    // its control opens
    void unlockCellCg();  // its picture brightens

private:
    using engine::Node::init;

    engine::Node* createBackground() const;
    void createRewards();

    _EndlessSaleCellOptions options_;
    engine::Ptr<EndlessSaleReward> step_;
    engine::Ptr<IAPProduct> product_;
    engine::Ptr<engine::Node> background_;
    engine::Ptr<OfferButton> button_;
    engine::Vector<RewardNode*> rewards_;
};
