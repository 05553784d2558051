#pragma once

#include "data/merge/MergeRules.h"

class MergeGameLayer;

// The fire of flambe mode in the kitchen. When an order has lit it, its chef comes as soon as the customer
// has left, and explains it once in each mode.
class KitchenFire {
public:
    explicit KitchenFire(MergeGameLayer& kitchen) : kitchen_(kitchen) {}

    void startFlambeMode(const MergeRules::Served& served);
    void showPendingFlambeChefAlert();
    void dropChef() { isChefDue_ = false; }  // the order level rises in his place

private:
    void prepareCharge();
    void announce();
    void explain();
    void playCharge();

    MergeGameLayer& kitchen_;
    bool isChefDue_ = false;
};
