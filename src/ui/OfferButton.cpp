#include "ui/OfferButton.h"

#include "framework/view/Tell.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

bool OfferButton::init(float width, float scale) {
    width_ = width;
    scale_ = scale;
    setCascadeOpacityEnabled(true);
    menu_ = Menu::create();
    menu_->setPosition(0, 0);
    menu_->setContentSize({});
    addChild(menu_);
    return true;
}

void OfferButton::show(State state) {
    if (state == state_) return;
    state_ = state;
    MenuItemSpriteExt* const shown = control(state);
    for (Node* const button : menu_->getChildren()) button->setVisible(button == shown);
    mark(tick_, state == Done, this, "Common/tick.png", anchor::middle);
    if (free_ && state == FreeLocked) free_->setLocked();
    if (free_ && state == Free) free_->setUnlocked();
}

template <class T>
T* OfferButton::add(T* button) {
    put(menu_, button, anchor::middle)->setOriginalScale(scale_);
    return button;
}

MenuItemSpriteExt* OfferButton::control(State state) {
    if (state == Buy) {
        if (buy_) return buy_;
        buy_ = add(CommonIAPItem::create(onClick([this] { tell(onBuy); }), width_));
        buy_->setRepeatBonuceAction(true);
        buy_->updatePrice(price_);
        return buy_;
    }
    if (state == BuyLocked) {
        if (lockedBuy_) return lockedBuy_;
        lockedBuy_ = add(StoreLockedIAPItem::create(onClick([this] { tell(onLocked); }), width_));
        lockedBuy_->updatePrice(price_);
        return lockedBuy_;
    }
    if (state != Free && state != FreeLocked) return nullptr;
    if (free_) return free_;
    free_ = add(StoreFreeItem::create(onClick([this] { tell(state_ == Free ? onFree : onLocked); }), width_));
    free_->setRepeatBonuceAction(true);
    return free_;
}

void OfferButton::setPrice(const std::string& price) {
    price_ = price;
    if (buy_) buy_->updatePrice(price);
    if (lockedBuy_) lockedBuy_->updatePrice(price);
}

void OfferButton::setEnabled(bool enabled) { menu_->setEnabled(enabled); }
