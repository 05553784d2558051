#pragma once

#include <functional>
#include <string>

#include "engine/menu/Menu.h"
#include "ui/CommonItems.h"
#include "ui/StoreItems.h"

// The one control of an offer: a price, "free", either of them locked, or the tick of what was taken. Its
// middle is its place.
class OfferButton : public engine::Node {
public:
    enum State : int { None = -1, Buy, FreeLocked, Free, Done, BuyLocked };

    // The width is in design units, the scale that of a button at rest. `bounces`: what can be had calls for
    // attention.
    static OfferButton* create(float width, float scale = 1, bool bounces = false) {
        return engine::create<OfferButton>(width, scale, bounces);
    }
    bool init(float width, float scale, bool bounces);

    std::function<void()> onBuy, onFree, onLocked;

    void show(State state);
    void take();  // the button shrinks away and makes room for the tick
    State getState() const { return state_; }
    void setPrice(const std::string& price);
    void setBuyItem(CommonIAPItem* item);  // in place of the usual one

private:
    using engine::Node::init;

    MenuItemSpriteExt* control(State state);
    template <class T>
    T* add(T* button, bool bounces);

    State state_ = None;
    float width_ = 0, scale_ = 1;
    bool bounces_ = false;
    std::string price_;
    engine::Ptr<engine::Menu> menu_;
    engine::Ptr<CommonIAPItem> buy_;  // each made when it is first shown
    engine::Ptr<StoreLockedIAPItem> lockedBuy_;
    engine::Ptr<StoreFreeItem> free_;
    engine::Ptr<SpriteExt> tick_;
};
