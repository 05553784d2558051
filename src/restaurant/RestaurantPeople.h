#pragma once

#include <functional>
#include <map>
#include <utility>
#include <vector>

#include "config/MainRestaurantCfg.h"
#include "ui/UISpineAnimation.h"

class RestaurantBuildingLayer;

// The chef and the guests on the map of a restaurant. Guests come to the parts that are built.
class RestaurantPeople {
public:
    // `isBehindButtons`: whether buttons hide somebody who stands at a place of the map.
    RestaurantPeople(RestaurantBuildingLayer& map, std::function<bool(engine::Vec2)> isBehindButtons);
    ~RestaurantPeople();
    RestaurantPeople(const RestaurantPeople&) = delete;

    void createMainRoleAnimation();
    void prepareMainRoleActionLayout(const RestaurantStepCfg* step);
    void playMainRoleAction(const RestaurantStepCfg* step, float renovation);

    void createCustomerAnimations();  // of the parts built since the last call
    void updateCustomers();           // when the build button hangs elsewhere

private:
    using GuestPlaces = std::map<int, std::vector<RestaurantCustomerCfg>>;

    bool isOnScreen(engine::Vec2 place) const;  // as the map lies now
    void placeMainRole();
    void moveMainRole();
    void playMainRoleIdleAnimation();
    GuestPlaces guestPlaces() const;

    RestaurantBuildingLayer& map_;
    const std::function<bool(engine::Vec2)> isBehindButtons_;
    engine::Ptr<UISpineAnimation> mainRole_;
    std::vector<int> awaitedGuests_{0, 1, 2, 3, 4, 5, 6, 7};                      // their kinds
    std::vector<std::pair<engine::Ptr<UISpineAnimation>, engine::Vec2>> guests_;  // with their places
    int newestPartWithGuests_ = 0;
};
