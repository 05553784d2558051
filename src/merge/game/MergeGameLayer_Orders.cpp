// Serving customers, what they pay, the rise of the order level, and the strip's panels.

#include "config/MergeConfig.h"
#include "config/MergeConstant.h"
#include "data/Current.h"
#include "data/merge/MergeOrderManager.h"
#include "liveops/flambe/FlambeModePanel.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "merge/iteminfo/CookHelpAlert.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "merge/orders/ClaimPlateRewardsLayer.h"
#include "merge/orders/MergeOrderLayer.h"
#include "merge/orders/MergeTargetAlert.h"
#include "ui/NodeUtil.h"
#include "ui/UISpineLoader.h"

using namespace engine;

namespace {

constexpr float kCoinsY = 160, kItemsY = 100;  // on a card, where rewards start
constexpr float kUntilLanded = 0.05f;

Vec2 placeOn(const MergeOrderPanel* card, float y) {
    return card->convertToWorldSpace({card->getContentSize().width / 2, design(y)});
}

}  // namespace

// --- Serving ---

void MergeGameLayer::onSubmitOrder(MergeOrderPanel* card) {
    MergeOrderData* const order = card->getOrderData();
    const std::optional<MergeRules::Serving> serving = MergeRules(page_).planServing(order);
    if (!current::orders().canSubmitOrder(order)) return;
    if (!serving) return submitOrderSoon(card);
    if (MergeGuideLayer* const guide = getGuideLayer()) {
        if (guide->getMaskOrderPanel() != card) return;
        guide->didSubmitOrder();
    }
    const MergeRules::Served served = board_->submitOrder(
        order, *serving, [card](int number) { return card->getOrderItemPosition(number); });
    if (!served.isAccepted) return;

    playEffect(kSoundOrderSubmit);
    strip_->updateTempInventoryPanel(false);  // where rewards fly to
    collectOrderRewards(card, served);
    strip_->didSubmitedOrder(card);
    fire_.startFlambeMode(served);
}

// What the customer wants is there, but part of it still flies to its tile: the tap counts when it has
// landed.
void MergeGameLayer::submitOrderSoon(MergeOrderPanel* card) {
    if (!card->canSubmitOrder()) return;
    scheduleOnce("submit", kUntilLanded, [this, held = Ptr<MergeOrderPanel>(card)](float) {
        const bool isTaken = isLeaving() || isAlertShowedInLayer() || strip_->isOrderActioning();
        if (held->isRunning() && !isTaken) onSubmitOrder(held);
    });
}

void MergeGameLayer::collectOrderRewards(const MergeOrderPanel* card, const MergeRules::Served& served) {
    for (Reward* const reward : served.rewards) {
        if (reward->getType() == kRewardCoin)
            flights_.runCollectCoinsAction(reward, placeOn(card, kCoinsY), kMergeOrderSubmitDuration);
        else flights_.onCollectItemReward(reward, placeOn(card, kItemsY), kMergeOrderSubmitDuration);
    }
    const Vec2 from = placeOn(card, kCoinsY);
    eventFlights_->collectPinataPointsAnimation(from, served.pinataPoints, kMergeOrderSubmitDuration);
    eventFlights_->collectMiniMergeItemAnimation(from, served.miniMergeLevel, served.miniMergeCount,
                                                 kMergeOrderSubmitDuration);
    eventFlights_->collectChefMedalsAnimation(card->getChefMedalRewardPosition(), served.medals,
                                              kMergeOrderSubmitDuration);
    eventFlights_->collectSeasonPassPointsAnimation(card->getSeasonPassRewardPosition(), served.seasonPoints);
}

// --- The order level ---

bool MergeGameLayer::checkOrderUpgrade() {
    if (!current::orders().checkUpgrade()) return false;
    showOrderLevelUpgradeRewards();
    return true;
}

// The level rises only where its window can be seen: whoever leaves before finds both at the next visit.
void MergeGameLayer::showOrderLevelUpgradeRewards() {
    if (!isFree()) return runWhen(&MainLayerBoard::isFree, [this] { checkOrderUpgrade(); });
    fire_.dropChef();
    const int level = current::merge().getOrderLevel();
    const Vector<Reward*> rewards = current::merge().getCookLevelRewards(level);
    ClaimPlateRewardsLayer* const claim = MergeConfig::shareInstance()->getCookLevelCfg(level)
                                              ? ClaimPlateRewardsLayer::create(rewards, createPlate())
                                              : nullptr;
    if (claim) claim->onCollectChefHat = [this](Vec2 from) { flights_.runCollectChefHatAction(from); };
    DataManager::currentUser()->raiseOrderLevel(rewards, claim != nullptr);

    restartAutoPopup();
    show(claim, [this] { checkCookSaleAutoPopup([this] { didRaiseOrderLevel(); }); });
}

// It lifts off from the small one at the end of the level's progress.
UISpineAnimation* MergeGameLayer::createPlate() const {
    UISpineAnimation* const plate = UISpineLoader::sharedInstance()->getAnimation(kSpineLevelCompletePlate);
    if (!plate) return nullptr;
    const auto* const panel = dynamic_cast<const FlambeModePanel*>(strip_->getLiveOpsPanel(kPanelFlambeMode));
    plate->setAnchorPoint(anchor::middle);
    plate->setPosition(panel ? panel->getPlateWorldPosition() : NodeUtil::convertToWorldSpace(this));
    return plate;
}

void MergeGameLayer::didRaiseOrderLevel() {
    delayCheckAutoPopup();
    strip_->checkNewOrders(true);
    guides_.offerClock();
}

// --- New orders ---

void MergeGameLayer::onCreateNewOrder() { guides_.check(KitchenGuides::kInvited); }

void MergeGameLayer::checkFlambeMode() { strip_->checkFlambeFire(); }

// A guide leads here for two reasons: to show the recipe of the first dish, or just what this window is for.
void MergeGameLayer::onShowOrderItemInfo(MergeOrderItem* item) {
    MergeGuideID guideID = kGuideNone;
    if (MergeGuideLayer* const guide = getGuideLayer()) {
        const MergeGuideStepCfg* const step = guide->getGuideData()->currentStepCfg();
        if (!step || !step->isGuideOrderItemNode()) return;
        guideID = guide->getGuideData()->getGuideID();
        guide->didClickOrderItemNode();
    }
    const bool isFirstDish = guideID == kGuideRecipe;
    MergeItemInfoAlert* const alert =
        MergeItemInfoAlert::create(item->getItemID(), item->getItemLevel(), true, true);
    if (alert && guideID != kGuideNone) {
        alert->didShowCallback = [this, isFirstDish](AlertBoard* window) {
            if (isFirstDish) window->open(CookHelpAlert::create());
            else guides_.explainItemWindow(window);
        };
    }
    show(alert);
}

// --- The strip's panels ---

void MergeGameLayer::onClickBuildingPanel() {
    if (MergeGuideLayer* const guide = getGuideLayer()) {
        if (!guide->getMaskBuildingPanel()) return;
        guide->didClickBuildingPanel();
    }
    leaveForRestaurant(true);
}

void MergeGameLayer::onShowOrderTargetAlert() {
    if (MergeGuideLayer* const guide = getGuideLayer()) {
        if (!guide->getMaskFlambeModePanel()) return;
        guide->didClickFlambeModePanel();
    }
    show(MergeTargetAlert::create());
}

void MergeGameLayer::onUpdateTempInventoryPanel() { strip_->updateTempInventoryPanel(false); }

bool MergeGameLayer::onPopTempInventory(MergeItemData* item, Vec2 from) {
    if (MergeGuideLayer* const guide = getGuideLayer()) {
        if (!guide->getMaskTempInventoryPanel()) return false;
        guide->didClickTempInventoryPanel();
    }
    board_->onPopTempInventory(item, from);
    guides_.check(KitchenGuides::kUnpacked);
    return true;
}
