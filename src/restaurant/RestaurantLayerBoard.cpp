#include "restaurant/RestaurantLayerBoard.h"

#include <algorithm>

#include "engine/action/InstantActions.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "restaurant/RestaurantChoseAlert.h"
#include "settings/QuitGameAlert.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kTopHeight = 350, kSideWidth = 810;
constexpr float kLeastMapScale = 0.8f;

constexpr const char* kSheets[] = {
    "Common/Common", "MainMenuLayer/MainMenuLayer", "MergeLayer/MergeGameLayer/MergeGameLayer",
    "RestaurantLayer/RestaurantLayer/RestaurantLayer", "RestaurantLayer/MainButton/MainButton"};

}  // namespace

RestaurantLayerBoard::RestaurantLayerBoard(LayerType fromType)
    : MainLayerBoard(kLayerTypeRestaurant, fromType) {}

void RestaurantLayerBoard::load() {
    MainLayerBoard::load();
    for (const char* const sheet : kSheets) spriteFrameLoader_.load(sheet, kTextureWebp);
}

float RestaurantLayerBoard::getTopUIPanelHeight() const { return design(kTopHeight); }
float RestaurantLayerBoard::getLeftUIPanelWidth() const { return design(kSideWidth); }
float RestaurantLayerBoard::getRightUIPanelWidht() const { return design(kSideWidth); }

bool RestaurantLayerBoard::createBuildingLayer(int restaurantID) {
    buildingLayer_ = RestaurantBuildingLayer::create(std::max(getFitScale(), kLeastMapScale), restaurantID);
    if (!buildingLayer_) return false;
    addChild(buildingLayer_, 1);
    people_.emplace(*buildingLayer_, [this](Vec2 place) { return isBehindButtons(place); });
    return true;
}

void RestaurantLayerBoard::createMapItem(Vec2 place, std::function<void(RestaurantChoseAlert*)> lead) {
    RestaurantMapMenuItem* const item = RestaurantMapMenuItem::create();
    item->setCallback(onClick([this, lead = std::move(lead)] {
        RestaurantChoseAlert* const alert = RestaurantChoseAlert::create();
        if (alert) lead(alert);
        showAlertInLayer(alert, true, true);
    }));
    item->setAnchorPoint(anchor::left);
    item->setPosition(design(place));
    leftPanel_->addMenuItem(item);
}

// The key that asks must not answer at once.
void RestaurantLayerBoard::onKeyBackClicked() {
    if (!canShowAlert()) return;
    runAction(Call::create([this] {
        if (canShowAlert()) showAlertInLayer(QuitGameAlert::create());
    }));
}

void RestaurantLayerBoard::leaveFor(Scene* scene) {
    dismissBanner();
    replaceSceneWithLoading(scene);
}
