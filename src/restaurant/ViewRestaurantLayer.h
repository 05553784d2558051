#pragma once

#include "restaurant/RestaurantLayerBoard.h"

// A finished restaurant, to look at. The map button leads on or home.
class ViewRestaurantLayer : public RestaurantLayerBoard {
public:
    static engine::Scene* scene(int restaurantID);
    explicit ViewRestaurantLayer(int restaurantID);

    int getRestaurantID() const { return restaurantID_; }

    bool createView() override;
    void onEnterTransitionDidFinish() override;

protected:
    void createBottomUIItems() override;

private:
    const int restaurantID_;
};
