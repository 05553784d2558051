// Serving customers, what they pay, the rise of the order level, and the strip's panels.

#include <map>
#include <vector>

#include "config/MergeConfig.h"
#include "config/MergeConstant.h"
#include "data/DataManager.h"
#include "data/LiveOpsManager.h"
#include "data/events/MergeSaleData.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"
#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/iteminfo/CookHelpAlert.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "merge/orders/ClaimPlateRewardsLayer.h"
#include "merge/orders/MergeOrderLayer.h"
#include "merge/orders/MergeTargetAlert.h"
#include "platform/SoundManager.h"
#include "ui/NodeUtil.h"
#include "ui/UISpineLoader.h"

using namespace engine;

namespace {

constexpr float kCoinsY = 160, kItemsY = 100;  // on a card, where rewards start
constexpr float kNextPopup = 0.5f;
constexpr float kUntilFire = 0.2f;
constexpr float kCookGuideCheck = 0.5f;
constexpr MergeGuideID kRecipeGuide = 32;
constexpr int kCookSaleLevel = 14;

MergeData& merge() { return *DataManager::currentMergeData(); }
MergeOrderManager& orders() { return *merge().getOrderManager(); }
FlambeModeData& flambe() { return *merge().getFlambeModeData(); }

Vec2 placeOn(const MergeOrderPanel* card, float y) {
    return card->convertToWorldSpace({card->getContentSize().width / 2, design(y)});
}

// What an order's reward puts on the player's account; null for what live events pay.
Ptr<Reward> payable(const MergeOrderReward* reward, const MergeOrderData* order) {
    if (reward->getRewardType() == kOrderRewardCoins) return Reward::create(kRewardCoin, reward->getCount());
    if (reward->getRewardType() != kOrderRewardItem) return nullptr;
    const ItemID itemID = reward->getItemID();
    if (itemID == 0 || reward->getItemLevel() < 1 || reward->getCount() < 1) return nullptr;
    if (order->isLeaderboardOrder() && itemID == kItemLeaderboardIngredient) return nullptr;
    return Reward::create(kRewardItem, reward->getCount(), itemID, reward->getItemLevel());
}

}  // namespace

// --- Serving ---

// Where the dishes come from, by their number on the card, and what the order has set off.
struct MergeGameLayer::Serving {
    std::map<int, MergeTilePageLayer::Nodes> fromBoard;
    std::map<int, std::vector<int>> fromInventory;  // item indexes
    bool didLightFire = false, didHandOnFire = false;
};

void MergeGameLayer::onSubmitOrder(MergeOrderPanel* card) {
    if (!card || !card->canSubmitOrder() || !orders().canSubmitOrder(card->getOrderData())) return;
    const Ptr<MergeOrderPanel> held = card;
    Serving serving;
    if (!planServing(card, serving)) return;
    if (MergeGuideLayer* const guide = getGuideLayer()) {
        if (guide->getMaskOrderPanel() != card) return;
        guide->didSubmitOrder();
    }

    const bool mayBeRefused = card->getOrderData()->isLeaderboardOrder();
    if (mayBeRefused && !recordOrder(card, serving)) return;
    claimOrderReward(card);
    playEffect(kSoundOrderSubmit);
    takeItems(card, serving);
    card->setOrderStatus(kOrderServed);
    if (!mayBeRefused) recordOrder(card, serving);
    DataManager::saveUserData();

    strip_->didSubmitedOrder(card);
    strip_->updateOrderStatus();
    board_->checkOrderItems();
    startFlambeMode(serving);
}

// Each dish from the board first, and what is missing from the inventory. False when that isn't enough.
bool MergeGameLayer::planServing(const MergeOrderPanel* card, Serving& serving) const {
    const MergeInventoryData& inventory = *merge().getInventoryData();
    MergeTilePageLayer::Nodes candidates = board_->checkSubmitOrder(card->getOrderData());
    std::map<int, int> taken;  // from the inventory, by item index
    int number = 0;
    for (const MergeOrderItem* const item : card->getOrderItems()) {
        int missing = item->getRequiredCount();
        MergeTilePageLayer::Nodes& nodes = serving.fromBoard[number];
        for (MergeItemNode* const node : MergeTilePageLayer::Nodes(candidates)) {
            if (missing < 1) break;
            if (!node->getItemData()->isSameItem(item->getItemID(), item->getItemLevel())) continue;
            nodes.append(node);
            candidates.remove(node);
            --missing;
        }
        if (missing > 0) {
            const int index = MergeConfig::getItemIndex(item->getItemID(), item->getItemLevel());
            int& sum = taken[index];
            sum += missing;
            if (inventory.getItemCount(item->getItemID(), item->getItemLevel()) < sum) return false;
            serving.fromInventory[number].assign(missing, index);
        }
        ++number;
    }
    return true;
}

// False when the order isn't accepted any more.
bool MergeGameLayer::recordOrder(const MergeOrderPanel* card, Serving& serving) {
    const int id = card->getOrderID();
    const bool wasBurning = flambe().isBoostActive();
    const bool hadFire = wasBurning && flambe().isRelayMode() && flambe().isOrderIDAccelerated(id);
    bool isAccepted = false;
    orders().onOrderDidSubmited(card->getOrderData(), &isAccepted);
    if (!isAccepted) return false;
    serving.didLightFire = !wasBurning && flambe().isBoostActive();
    serving.didHandOnFire = hadFire && !flambe().isOrderIDAccelerated(id);
    return true;
}

void MergeGameLayer::takeItems(const MergeOrderPanel* card, const Serving& serving) {
    const auto places = [card](int number) { return card->getOrderItemPosition(number); };
    board_->didSubmitOrder(card->getOrderData(), serving.fromBoard, places);
    board_->didSubmitOrderFromInventory(card->getOrderData(), serving.fromInventory, places);
}

void MergeGameLayer::claimOrderReward(MergeOrderPanel* card) {
    MergeOrderData* const order = card->getOrderData();
    Vector<Reward*> paid;
    for (const MergeOrderReward* const reward : card->getOrderRewards()) {
        if (const Ptr<Reward> made = payable(reward, order)) {
            DataManager::currentUser()->addReward(made, true);
            paid.append(made);
        } else if (reward->getRewardType() == kOrderRewardPinataParty) {
            merge().getPinataPartyData()->addPointCount(reward->getCount());
            order->setPinataPartyReward(0);
        } else if (reward->getRewardType() == kOrderRewardMiniMerge) {
            MiniMergeData* const event = DataManager::currentUser()->getMiniMergeData();
            if (event->isActive()) event->addItem(reward->getItemLevel(), reward->getCount());
            order->setMiniMergeReward(0, 0);
        }
    }
    strip_->updateBuildingPanel(false);
    strip_->updateTempInventoryPanel(false);
    for (Reward* const reward : paid) {
        if (reward->getType() == kRewardCoin)
            runCollectCoinsAction(reward, placeOn(card, kCoinsY), kMergeOrderSubmitDuration);
        else onCollectItemReward(reward, placeOn(card, kItemsY), kMergeOrderSubmitDuration);
    }
}

// --- The fire of flambe mode ---

void MergeGameLayer::startFlambeMode(const Serving& serving) {
    if (serving.didLightFire) {
        isFlambeChefDue_ = true;
        if (orders().checkUpgrade()) return;
        strip_->prepareFlambeModeCharge();
        board_->prepareFlambeModeCharge();
    } else if (serving.didHandOnFire) {
        strip_->prepareFlambeModeOrderScroll();
        strip_->prepareFlambeModeCharge();
        board_->prepareFlambeModeCharge();
        playFlambeModeCharge();
    }
}

void MergeGameLayer::showPendingFlambeChefAlert() {
    if (!std::exchange(isFlambeChefDue_, false) || !flambe().isBoostActive()) return;
    strip_->prepareFlambeModeCharge();
    board_->prepareFlambeModeCharge();
    playFlambeModeCharge();
}

void MergeGameLayer::playFlambeModeCharge() {
    delayPlayEffect(kSoundFlambeFire, kUntilFire);
    strip_->playFlambeModeCharge();
    board_->playFlambeModeCharge();
}

void MergeGameLayer::checkFlambeMode() { strip_->checkFlambeFire(); }

// --- The order level ---

bool MergeGameLayer::checkOrderUpgrade() {
    if (!orders().checkUpgrade()) return false;
    showOrderLevelUpgradeRewards();
    return true;
}

void MergeGameLayer::showOrderLevelUpgradeRewards() {
    isFlambeChefDue_ = false;
    const int level = merge().getOrderLevel();
    const bool pays = MergeConfig::shareInstance()->getCookLevelCfg(level);
    const Vector<Reward*> rewards = pays ? merge().getCookLevelRewards(level) : Vector<Reward*>();
    ClaimPlateRewardsLayer* const claim =
        pays ? ClaimPlateRewardsLayer::create(rewards, createPlate()) : nullptr;
    if (claim) claim->onCollectChefHat = [this](Vec2 from) { runCollectChefHatAction(from); };
    DataManager::currentUser()->addRewards(rewards, kGemBonusOrderLevel, claim != nullptr);
    orders().upgradeOrderLevel(level + 1);

    LiveOpsManager::getInstance()->checkActive();
    strip_->updateMissionPanel(false);
    strip_->updateSeasonPassPanel(false);
    strip_->updateLeaderboardPanel(false);
    strip_->updatePinataPartyPanel(false);
    strip_->updateMiniMergePanel(false);
    strip_->updateOrderRewards();
    restartAutoPopup();
    if (level >= kCookSaleLevel) {
        merge().getCookSaleData()->activate();
        DataManager::saveUserData();
    }
    show(claim, [this] { checkCookSaleAutoPopup([this] { didRaiseOrderLevel(); }); });
}

// It lifts off from its panel.
UISpineAnimation* MergeGameLayer::createPlate() const {
    UISpineAnimation* const plate = UISpineLoader::sharedInstance()->getAnimation(kSpineLevelCompletePlate);
    if (!plate) return nullptr;
    const Node* const panel = strip_->getLiveOpsPanel(kPanelFlambeMode);
    plate->setAnchorPoint(anchor::middle);
    plate->setPosition(NodeUtil::convertToWorldSpace(panel ? panel : this));
    return plate;
}

void MergeGameLayer::didRaiseOrderLevel() {
    delayCheckAutoPopup(kNextPopup);
    strip_->updateFlambeModePanel(false);
    strip_->checkNewOrders(true);
    checkTempInventoryClockGuide();
}

// --- New orders ---

void MergeGameLayer::onCreateNewOrder() {
    board_->checkOrderItems();
    checkGuide(21);
    checkGuide(29);
    schedule(&MergeGameLayer::checkCookGuides, kCookGuideCheck);
}

void MergeGameLayer::onUpdateOrderStatus() {
    if (strip_->updateOrderStatus()) board_->clearOptionsItems();
    board_->checkOrderItems();
}

// A guide leads here for two reasons: to show the recipe of the first dish, or just what this window is for.
void MergeGameLayer::onShowOrderItemInfo(MergeOrderItem* item) {
    MergeGuideID guideID = 0;
    if (MergeGuideLayer* const guide = getGuideLayer()) {
        const MergeGuideStepCfg* const step = guide->getGuideData()->currentStepCfg();
        if (!step || !step->isGuideOrderItemNode()) return;
        guideID = guide->getGuideData()->getGuideID();
        guide->didClickOrderItemNode();
    }
    const bool isFirstDish = guideID == kRecipeGuide;
    MergeItemInfoAlert* const alert =
        MergeItemInfoAlert::create(item->getItemID(), item->getItemLevel(), true, true);
    if (alert && guideID != 0) {
        alert->didShowCallback = [this, isFirstDish](AlertBoard* window) {
            if (isFirstDish) window->open(CookHelpAlert::create());
            else showItemInfoAlertGuideLayer(window);
        };
    }
    show(alert, [this, isFirstDish] {
        if (isFirstDish) checkGuide(kRecipeGuide + 1);
    });
    board_->clearTileTouch();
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
    board_->clearTileTouch();
}

void MergeGameLayer::onUpdateTempInventoryPanel() { strip_->updateTempInventoryPanel(false); }

bool MergeGameLayer::onPopTempInventory(MergeItemData* item, Vec2 from) {
    if (MergeGuideLayer* const guide = getGuideLayer()) {
        if (!guide->getMaskTempInventoryPanel()) return false;
        guide->didClickTempInventoryPanel();
    }
    board_->onPopTempInventory(item, from);
    checkNewItemGuide(item);
    return true;
}
