#include "restaurant/ViewRestaurantLayer.h"

#include "data/Current.h"
#include "data/player/RestaurantBuildData.h"
#include "platform/SoundManager.h"
#include "restaurant/RestaurantChoseAlert.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kMapItemY = 285;

}  // namespace

Scene* ViewRestaurantLayer::scene(int restaurantID) {
    return sceneOf(make<ViewRestaurantLayer>(restaurantID));
}

ViewRestaurantLayer::ViewRestaurantLayer(int restaurantID)
    : RestaurantLayer(kLayerTypeRestaurant, false), viewedID_(restaurantID) {}

bool ViewRestaurantLayer::createView() {
    if (!MainLayerBoard::createView()) return false;
    const bool isFinished = viewedID_ < current::restaurants().getRestaurantID();
    if (!isFinished || !createBuildingLayer(viewedID_)) return false;
    people_->createCustomerAnimations();
    return true;
}

void ViewRestaurantLayer::createBottomUIItems() { createMapItem(kMapItemY); }

void ViewRestaurantLayer::onEnterTransitionDidFinish() {
    MainLayerBoard::onEnterTransitionDidFinish();
    SoundManager::playMapBackground(true);
}

void ViewRestaurantLayer::mapAction() {
    if (RestaurantChoseAlert* const alert = showRestaurantChoseAlert())
        alert->returnCallback = [this] { leaveFor(RestaurantLayer::scene(kLayerTypeRestaurant, false)); };
}
