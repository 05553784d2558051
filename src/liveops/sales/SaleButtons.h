#pragma once

#include "liveops/sales/SaleMenuItems.h"

class MainLayerBoard;

// The offers at the right side of the restaurant: there while they last.
class SaleButtons {
public:
    explicit SaleButtons(MainLayerBoard& screen) : screen_(screen) {}

    void create();
    void update();
    bool check();  // shows the offer for starters once, when the player knows the store

private:
    void add(MainMenuItem* item, const std::function<void()>& click);
    void open(MergeSaleType type);

    MainLayerBoard& screen_;
    engine::Vector<MainMenuItem*> items_;
};
