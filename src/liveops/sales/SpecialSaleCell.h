#pragma once

#include "common/Types.h"
#include "platform/IAPProduct.h"
#include "ui/OfferButton.h"

// One offer of a sale: a product, and the control that shows how far the player is with it. What it looks
// like is up to the sale.
class SpecialSaleCell : public engine::Node {
public:
    using Status = OfferButton::State;

    // Cells count from 1. The product can be missing.
    SpecialSaleCell(int index, IAPProduct* product) : index_(index), product_(product) {}
    void initCell();  // once, before anything else

    std::function<void(IAPProduct*)> buyCallback;
    std::function<void(int)> freeCallback, lockedCallback;  // told the index

    void updateCell(Status status) { button_->show(status); }
    virtual void updatePriceLabel();

    int getIndex() const { return index_; }
    IAPProduct* getProduct() const { return product_; }
    Status getStatus() const { return button_->getState(); }
    int getDiscount() const;  // percent
    int getRewardCount(RewardType type) const;

protected:
    virtual void createBackgroundNode() {}  // gives the cell its size
    virtual void createRewards() {}
    virtual void createDiscountNode() {}
    virtual CommonIAPItem* createBuyMenuItem() { return nullptr; }  // null: the usual one

    // Of the control; lengths are design units, the height counts from the lower edge.
    float buttonWidth_ = 500, buttonY_ = 0, buttonScale_ = 1;

private:
    const int index_;
    const engine::Ptr<IAPProduct> product_;
    engine::Ptr<OfferButton> button_;
};
