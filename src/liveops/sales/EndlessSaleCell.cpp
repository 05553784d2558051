/*
 * Draws one step of the sale: a background, a row of rewards and a button whose state follows the
 * step. The cell changes no sale data itself; it reports taps through its callbacks, and the
 * window decides. After the step's state has changed, the window calls unlockCell for the button
 * and unlockCellCg for the picture.
 */
#include "liveops/sales/EndlessSaleCell.h"

#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "framework/view/Tell.h"
#include "platform/IAPManager.h"
#include "ui/GridNode.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kUsualWidth = 500;
constexpr float kButtonMargin = 50;  // of its picture
constexpr float kSmallIconScale = 1.1f;
constexpr float kCrossFade = 0.15f;

}  // namespace

bool EndlessSaleCell::init(const _EndlessSaleCellOptions& options, EndlessSaleReward* step) {
    options_ = options;
    step_ = step;
    // An id of 0 means that nothing is for sale here; product_ then stays null and no price is
    // set.
    if (step->getProductID() != 0) product_ = IAPManager::sharedInstance()->getProduct(step->getProductID());
    background_ = createBackground();
    setContentSize(background_->getContentSize());
    put(this, background_.get(), anchor::middle, {}, -1);
    createRewards();

    const float scale = options.buttonScale > 0 ? options.buttonScale : 1;
    // The margin is divided by the scale: width 500 at scale 0.8 gives 500 - 50 / 0.8 = 437.5.
    const float width = options.buttonWidth > 0 ? options.buttonWidth : kUsualWidth;
    button_ = put(this, OfferButton::create(width - kButtonMargin / scale, scale), anchor::bottom,
                  {0, options.buttonPositionY}, 1);
    button_->onBuy = [this] {
        if (!step_->isFree() && product_) tell(purchaseCallback, product_.get());
    };
    button_->onFree = [this] { tell(claimCallback, this); };
    button_->onLocked = [this] { tell(lockedInfoCallback); };
    updatePriceLabel();
    // Also sets the first state of the button, locked or not.
    unlockCell();
    return true;
}

Node* EndlessSaleCell::createBackground() const {
    const bool isLocked = step_->isLocked() && !options_.lockedBackground.empty();
    return picture(isLocked ? options_.lockedBackground : options_.background);
}

void EndlessSaleCell::createRewards() {
    Vector<Node*> nodes;
    for (Reward* const reward : step_->getRewards()) {
        RewardNode* const node = RewardNode::create(reward, true);
        if (reward->getType() == kRewardDiamond || reward->getType() == kRewardEnergy)
            node->scaleRewardIcon(kSmallIconScale);
        // Keep the order of the step's rewards: the claim animation pairs both lists by index.
        rewards_.append(node);
        nodes.append(node);
    }
    GridNode* const row = GridNode::createWithNodes(design(options_.rewardSpacing), nodes);
    row->setPerfectWidth(design(options_.rewardPerfectWidth));
    put(this, row, anchor::bottom, {0, options_.rewardPositionY});
}

void EndlessSaleCell::updatePriceLabel() {
    if (product_) button_->setPrice(product_->getPrice()->getString());
}

void EndlessSaleCell::unlockCell() {
    const bool isOpen = step_->isUnlocked();
    // Claimed is tested first, so a finished step shows Done whether it was free or paid.
    button_->show(step_->isClaimed() ? OfferButton::Done
                  : step_->isFree()  ? (isOpen ? OfferButton::Free : OfferButton::FreeLocked)
                                     : (isOpen ? OfferButton::Buy : OfferButton::BuyLocked));
}

void EndlessSaleCell::unlockCellCg() {
    // Without a picture for locked steps the background already is the right one.
    if (options_.lockedBackground.empty()) return;
    background_->runAction(Sequence::create(FadeTo::out(kCrossFade), RemoveSelf::create()));
    // The step must be unlocked in the data by now, because createBackground asks it which picture
    // to use. The old picture fades out on its own and removes itself, while background_ already
    // points to the new one.
    background_ = put(this, createBackground(), anchor::middle, {}, -1);
    background_->setOpacity(0);
    background_->runAction(FadeTo::in(kCrossFade));
}
