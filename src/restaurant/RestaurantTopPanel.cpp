/*
 * Makes the common top bar taller and moves its contents into an upper row, beside which the
 * profile picture and the settings button are placed. The base class builds the counters and the
 * shop button first, and they are lifted afterwards, once per item. The two extra buttons are made
 * by the first call of their callback setter, and later calls only swap the callback. Since the
 * settings button gives way to the shop button, its place is worked out again when that one
 * appears.
 */
#include "restaurant/RestaurantTopPanel.h"

#include <algorithm>

#include "ui/Look.h"

using namespace engine;

namespace {

constexpr float kHigher = 100;
constexpr float kLift = kHigher / 2;  // of the upper row
constexpr float kProfileX = 125, kMostProfileX = 150;
constexpr float kMargin = 25, kWidestMargin = 30;
constexpr float kBelowShop = 200, kFarthestBelowShop = 240;

void lift(Node* node) { node->setPositionY(node->getPositionY() + design(kLift)); }

}  // namespace

bool RestaurantTopPanel::init(float fitScale) {
    if (!MainTopCommonPanel::init(fitScale)) return false;
    for (const MainPanelType type :
         {kMainPanelEnergy, kMainPanelCoins, kMainPanelDiamonds, kMainPanelCookingBoost})
        lift(getMainPanel(type));
    return true;
}

float RestaurantTopPanel::getPanelHeight() const {
    return MainTopCommonPanel::getPanelHeight() + design(kHigher);
}

void RestaurantTopPanel::setProfileCallback(const Callback& callback) {
    if (!profile_) {
        profile_ = MainProfileMenuItem::create(true);
        addMenuItem(profile_);
        profile_->setAnchorPoint(anchor::middle);
        // With a common height H the middle lies at (H + 100) / 2 + 50 = H / 2 + 100, as far below
        // the top edge as in the common bar.
        profile_->setPosition(design(std::min(kProfileX / scale_, kMostProfileX)),
                              getPanelHeight() / 2 + design(kLift));
    }
    profile_->setCallback(callback);
}

void RestaurantTopPanel::setSettingsCallback(const Callback& callback) {
    if (!settings_) {
        settings_ = MainSettingsMenuItem::create();
        settings_->setAnchorPoint(anchor::right);
        addMenuItem(settings_);
        updateSettingsMenuItemPosition();
    }
    settings_->setCallback(callback);
}

void RestaurantTopPanel::setSettingsMenuItemVisible(bool visible) {
    if (settings_) settings_->setVisible(visible);
}

// Below the store's button when that is there.
void RestaurantTopPanel::updateSettingsMenuItemPosition() {
    if (!settings_) return;
    // At scale 1 the distance is 200; at 0.8 it would be 250 and is cut to 240.
    const float below = getShopMenuItem() ? std::min(kBelowShop / scale_, kFarthestBelowShop) : 0;
    settings_->setPosition(getContentSize().width - design(std::min(kMargin / scale_, kWidestMargin)),
                           getPanelHeight() / 2 + design(kLift - below));
}

bool RestaurantTopPanel::updateShopMenuItem() {
    const bool stood = getShopMenuItem();
    const bool isSeen = MainTopCommonPanel::updateShopMenuItem();
    // Lifts on the first appearance only; without this check every update would push the button
    // another 50 up.
    if (!stood && getShopMenuItem()) {
        lift(getShopMenuItem());
        updateSettingsMenuItemPosition();
    }
    return isSeen;
}

void RestaurantTopPanel::setInStore(bool inStore) {
    MainTopCommonPanel::setInStore(inStore);
    setSettingsMenuItemVisible(!inStore);
}
