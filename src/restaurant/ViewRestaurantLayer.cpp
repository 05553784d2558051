/*
 * Displays a restaurant the player has already completed, with customers but with the map button
 * as its bottom item. createView turns down a restaurant that isn't finished, and the window
 * behind the map button leads either to another scene of this kind or back to the player's own
 * restaurant layer.
 */
#include "restaurant/ViewRestaurantLayer.h"

#include "data/Current.h"
#include "data/player/RestaurantBuildData.h"
#include "platform/SoundManager.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "restaurant/RestaurantChoseAlert.h"
#include "restaurant/RestaurantLayer.h"

using namespace engine;

namespace {

constexpr Vec2 kMapItem{50, 285};

}  // namespace

Scene* ViewRestaurantLayer::scene(int restaurantID) {
    return sceneOf(make<ViewRestaurantLayer>(restaurantID));
}

ViewRestaurantLayer::ViewRestaurantLayer(int restaurantID)
    : RestaurantLayerBoard(kLayerTypeRestaurant), restaurantID_(restaurantID) {}

bool ViewRestaurantLayer::createView() {
    if (!RestaurantLayerBoard::createView()) return false;
    // The current restaurant doesn't count as finished: when the player is at 5, restaurant 4 can
    // be viewed but 5 can't.
    const bool isFinished = restaurantID_ < current::restaurants().getRestaurantID();
    if (!isFinished || !createBuildingLayer(restaurantID_)) return false;
    people_->createCustomerAnimations();
    return true;
}

void ViewRestaurantLayer::createBottomUIItems() {
    createMapItem(kMapItem, [this](RestaurantChoseAlert* alert) {
        alert->enterRestaurantCallback = [this](int id) { leaveFor(scene(id)); };
        alert->returnCallback = [this] { leaveFor(RestaurantLayer::scene(kLayerTypeRestaurant, false)); };
    });
}

void ViewRestaurantLayer::onEnterTransitionDidFinish() {
    RestaurantLayerBoard::onEnterTransitionDidFinish();
    SoundManager::playMapBackground(true);
}
