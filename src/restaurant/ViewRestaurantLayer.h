#pragma once

#include "restaurant/RestaurantLayer.h"

// A finished restaurant, to look at. The map button leads on or home.
class ViewRestaurantLayer : public RestaurantLayer {
public:
    static engine::Scene* scene(int restaurantID);
    explicit ViewRestaurantLayer(int restaurantID);

    bool createView() override;
    void onEnterTransitionDidFinish() override;

protected:
    void createTopUIItems() override {}
    void createBottomUIItems() override;
    void createLeftUIItems() override {}
    void createRightUIItems() override {}
    void mapAction() override;

private:
    const int viewedID_;
};
