#pragma once

#include "ui/UISpineAnimation.h"

// The fire over an order that flambe mode speeds up. A charge burns first, then the fire. The order's card
// owns this.
class OrderFire {
public:
    OrderFire(engine::Node& card, int orderID, float height)
        : card_(card), orderID_(orderID), height_(height) {}

    void show();  // not before a charge that is awaited
    void hide();
    void prepareCharge();
    void playCharge();

private:
    void clear();
    void finishCharge();
    UISpineAnimation* add(int fileID, int zOrder);

    engine::Node& card_;
    const int orderID_;
    const float height_;                             // design units
    engine::Ptr<UISpineAnimation> flames_, charge_;  // null until they are first shown
    bool awaitsCharge_ = false;
};
