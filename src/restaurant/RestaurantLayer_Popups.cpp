// What opens by itself over the restaurant, and its guides.
#include "config/MergeGuideCfg.h"
#include "data/Current.h"
#include "data/events/MergeSaleData.h"
#include "data/merge/MergeGuideManager.h"
#include "merge/game/MergeGuideLayer.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "restaurant/RestaurantLayer.h"
#include "restaurant/RestaurantRateAlert.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "restaurant/RestaurantTaskItems.h"

using namespace engine;

namespace {

constexpr int kGuideZOrder = 100;

constexpr MergeGuideID kTaskButtonGuides[] = {kGuideTask, kGuideTask2, kGuideTask3, kGuideTask4};

}  // namespace

// --- Pop-ups ---

// After a build the player is not kept from the next one by offers.
bool RestaurantLayer::showFirstPopup() {
    if (hasBuilt_) return showLaterPopup();
    return checkPendingTransaction() || checkTask() || checkMainChestOpen() || checkRestaurantComplete() ||
           sales_.check() || checkNewVersion() || checkRate() || checkPersonalizedAds() || spin_.check() ||
           events_.check() || endlessSale_.check();
}

bool RestaurantLayer::showLaterPopup() {
    if (checkMainChestOpen() || checkRestaurantComplete() || sales_.check() || events_.checkAgain())
        return true;
    hasBuilt_ = false;
    return false;
}

void RestaurantLayer::didFinishAutoPopup() {
    if (!checkGuide(kGuideKitchen) && !checkTaskButtonGuide()) checkShopButtonGuide();
    updateHint();
}

// Whom the guide has led to the store is then shown the offer for starters.
void RestaurantLayer::onShopAlertDidDismiss() {
    if (!std::exchange(isLedToShop_, false)) return;
    current::merge().getBeginSaleData()->activate();
    holdForPopups();
    delayCheckAutoPopup();
}

// Once, when the player has come to build.
bool RestaurantLayer::checkTask() {
    return std::exchange(showTaskAlert_, false) && !isFinished() && showRestaurantTaskAlert();
}

// Each restaurant from the second on asks once.
bool RestaurantLayer::checkRate() {
    AppInfo* const info = DataManager::sharedAppInfo();
    if (restaurantID_ > RestaurantBuildingLayer::kNewestRestaurant ||
        info->getRatedRestaurantID() > restaurantID_)
        return false;
    RestaurantRateAlert* const alert = RestaurantRateAlert::create();
    if (!alert) return false;
    info->setRatedRestaurantID(restaurantID_ + 1);
    return show(alert);
}

// --- Guides ---

// They lead from the task button over the start button in its window.
bool RestaurantLayer::checkTaskButtonGuide() {
    for (const MergeGuideID guide : kTaskButtonGuides)
        if (checkGuide(guide)) return true;
    return false;
}

// The store's button comes with a build step.
bool RestaurantLayer::checkShopButtonGuide() {
    return topBar_->updateShopMenuItem() && checkGuide(kGuideStore);
}

bool RestaurantLayer::checkGuide(MergeGuideID guideID) {
    if (isGuideShowing()) return false;
    MergeGuideData* const guide = current::guides().checkGuide(guideID);
    if (!guide || !isGuideTargetSeen(guide->getGuideCfg()->getGuideStepCfg(1))) return false;
    MergeGuideLayer* const layer = addGuideLayer(guide, kGuideZOrder, taskAlert_, [this, guideID] {
        isLedToShop_ = guideID == kGuideStore;
        updateHint();
    });
    if (!layer) return false;
    layer->maskMergeButtonCallback = [this] { return GuideTarget{cookMenuItem_}; };
    layer->maskTaskAlertButtonCallback = [this] {
        return taskAlert_ ? GuideTarget{taskAlert_->getStartMenuItem()} : GuideTarget{taskMenuItem_};
    };
    layer->maskShopItemCallback = [this] { return GuideTarget{topBar_->getShopMenuItem()}; };
    cookMenuItem_->hideBackToMergeArrow();
    layer->startGuide();
    return true;
}

bool RestaurantLayer::isGuideTargetSeen(const MergeGuideStepCfg* first) const {
    if (!first) return false;
    return (first->isGuideMergeButton() && cookMenuItem_->isVisible()) || first->isGuideTaskAlertButton() ||
           first->isGuideShop();
}
