/*
 * Builds one offer around its button. initCell calls the sale's overrides in turn, and a tap goes
 * out through a callback looked up at that moment, so callbacks may also be set after initCell.
 */
#include "liveops/sales/SpecialSaleCell.h"

#include "config/IAPProductCfg.h"
#include "framework/view/Tell.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kUsualDiscount = 50;

}  // namespace

void SpecialSaleCell::initCell() {
    createBackgroundNode();
    button_ =
        put(this, OfferButton::create(buttonWidth_, buttonScale_, true), anchor::bottom, {0, buttonY_}, 1);
    button_->onBuy = [this] {
        if (product_) tell(buyCallback, product_.get());
    };
    button_->onFree = [this] { tell(freeCallback, index_); };
    button_->onLocked = [this] {
        // A locked gift goes to freeCallback as well; the listener is told just the index and can
        // tell the two cases apart by the cell's status.
        tell(getStatus() == OfferButton::FreeLocked ? freeCallback : lockedCallback, index_);
    };
    if (CommonIAPItem* const item = createBuyMenuItem()) button_->setBuyItem(item);
    createRewards();
    createDiscountNode();
    updatePriceLabel();
}

void SpecialSaleCell::updatePriceLabel() {
    if (product_) button_->setPrice(product_->getPrice()->getString());
}

int SpecialSaleCell::getDiscount() const {
    return product_ ? product_->getProductCfg()->getDiscount() : kUsualDiscount;
}

int SpecialSaleCell::getRewardCount(RewardType type) const {
    return product_ ? product_->getProductCfg()->getRewardCount(type) : 0;
}
