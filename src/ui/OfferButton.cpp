#include "ui/OfferButton.h"

#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "framework/view/Tell.h"
#include "ui/Look.h"
#include "ui/MotionActions.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kUntilTick = 0.1f;  // the taken button gives way to the tick

}  // namespace

bool OfferButton::init(float width, float scale, bool bounces) {
    width_ = width;
    scale_ = scale;
    bounces_ = bounces;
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

void OfferButton::take() {
    const Ptr<MenuItemSpriteExt> button = control(state_);
    show(Done);
    NodeUtil::runShowAction(tick_, kUntilTick);
    if (!button) return;
    button->setVisible(true);
    button->runAction(Sequence::create(shrinkOut(), Show::hide()));
}

template <class T>
T* OfferButton::add(T* button, bool bounces) {
    put(menu_, button, anchor::middle)->setOriginalScale(scale_);
    button->setRepeatBonuceAction(bounces);
    return button;
}

MenuItemSpriteExt* OfferButton::control(State state) {
    if (state == Buy) {
        if (!buy_) setBuyItem(CommonIAPItem::create(nullptr, width_));
        return buy_;
    }
    if (state == BuyLocked) {
        if (lockedBuy_) return lockedBuy_;
        lockedBuy_ = add(StoreLockedIAPItem::create(onClick([this] { tell(onLocked); }), width_), false);
        lockedBuy_->updatePrice(price_);
        return lockedBuy_;
    }
    if (state != Free && state != FreeLocked) return nullptr;
    if (free_) return free_;
    free_ = add(StoreFreeItem::create(onClick([this] { tell(state_ == Free ? onFree : onLocked); }), width_),
                bounces_);
    return free_;
}

void OfferButton::setBuyItem(CommonIAPItem* item) {
    item->setCallback(onPrice([this] { tell(onBuy); }));
    buy_ = add(item, bounces_);
    buy_->updatePrice(price_);
}

void OfferButton::setPrice(const std::string& price) {
    price_ = price;
    if (buy_) buy_->updatePrice(price);
    if (lockedBuy_) lockedBuy_->updatePrice(price);
}
