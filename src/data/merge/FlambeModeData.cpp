#include "data/merge/FlambeModeData.h"

#include "common/EventManager.h"
#include "common/FileConfig.h"
#include "common/Lists.h"
#include "common/Records.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeOrderManager.h"

using namespace engine;
using namespace tandrel2d;
using current::leaderboard;

namespace {

constexpr int kBoostSeconds = 2 * kSecondsPerHour;

constexpr const char* kCoderKey_BoostEndTime = "1";
constexpr const char* kCoderKey_FiveFireOrderCount = "2";
constexpr const char* kCoderKey_CombeModeAtCurrentLevel = "3";
constexpr const char* kCoderKey_FiveFireBoostTriggeredThisLevel = "4";
constexpr const char* kCoderKey_BoostCookware = "5";
constexpr const char* kCoderKey_BoostProduce = "6";
constexpr const char* kCoderKey_OrderIDs = "7";
constexpr const char* kCoderKey_DidShowFiveFireHelpAlert = "8";
constexpr const char* kCoderKey_DidShowRelayHelpAlert = "9";

bool isWithinMainLevels() {
    return current::merge().getOrderLevel() <= MergeConfig::shareInstance()->getMaxOrderLevel();
}

// When the customers are the leaderboard's, the fire burns in rounds alone. Ends no round: the question may
// come in the middle of a merge.
bool isEligible() { return leaderboard().isOpen() ? leaderboard().isUnderWay() : isWithinMainLevels(); }

}  // namespace

// --- The mode

FlambeModeData::FlambeModeData() : SavedRecord(FileConfig::kDataFileName_FlambeMode) {}

bool FlambeModeData::isActive() const { return mode_ != CookLevelCfg::kCombeNone && isEligible(); }

void FlambeModeData::reset() {
    end_.clear();
    orderCount_ = 0;
    isTriggered_ = false;
    cookware_.clear();
    producers_.clear();
    orders_.clear();
    dataChanged();
}

void FlambeModeData::active(CookLevelCfg::CombeMode mode) {
    mode_ = mode;
    reset();
}

void FlambeModeData::checkActive() {
    if (leaderboard().isOpen()) {
        if (!leaderboard().canCollect()) return;
        const int group = leaderboard().getGroup();
        const auto mode =
            group >= 1 && group % 3 == 0 ? CookLevelCfg::kCombeRelay : CookLevelCfg::kCombeFiveFire;
        if (mode != mode_) active(mode);
        return;
    }
    if (isWithinMainLevels() && mode_ != CookLevelCfg::kCombeNone) return;
    const auto mode =
        MergeConfig::shareInstance()->getCombeModeForCookLevel(current::merge().getOrderLevel());
    if (mode != CookLevelCfg::kCombeNone) active(mode);
}

void FlambeModeData::onCookLevelUpgrade() {
    active(CookLevelCfg::kCombeNone);
    EventManager::postEventCheckFlambeMode();
    checkActive();
}

// --- The fire

int FlambeModeData::getRemainBoostSeconds() {
    if (!end_.isSet() || !isActive()) return 0;
    return wholeSeconds(end_.remaining(kBoostSeconds, kBoostSeconds, *this));
}

void FlambeModeData::light() {
    end_.at = deviceTime() + kBoostSeconds;
    refreshBoostItemIDsFromOrders();
    dataChanged();
    EventManager::postEventCheckFlambeMode();
}

void FlambeModeData::onOrderCompleted(int orderID) {
    if (!isActive()) return;
    if (isRelayMode()) {
        if (isOrderIDAccelerated(orderID) || !isBoostActive()) light();
        return;
    }
    orderCount_ = addAmounts(orderCount_, 1);
    dataChanged();
    if (orderCount_ < CookLevelCfg::kFiveFireOrders || isTriggered_) return;
    isTriggered_ = true;
    light();
}

void FlambeModeData::refreshBoostItemIDsFromOrders() {
    cookware_.clear();
    producers_.clear();
    orders_.clear();
    const bool isLeaderboardOnly = leaderboard().isOpen();
    Vector<MergeOrderData*> burning;
    if (isRelayMode()) {
        if (MergeOrderData* next = current::orders().getOrderWithMinEnergyConsume(isLeaderboardOnly))
            burning.append(next);
    } else {
        for (MergeOrderData* order : current::orders().getOrderDatas())
            if (!isLeaderboardOnly || order->isLeaderboardOrder()) burning.append(order);
    }
    std::set<std::pair<ItemID, int>> visited;
    for (const MergeOrderData* order : burning) {
        addOnce(orders_, order->getOrderID());
        for (const MergeOrderItem* item : order->getOrderItems())
            addOrderItemToBoostRecursive(item->getItemID(), item->getItemLevel(), visited);
    }
}

void FlambeModeData::addOrderItemToBoostRecursive(ItemID itemID, int itemLevel,
                                                  std::set<std::pair<ItemID, int>>& visited) {
    const MergeItemCfg* cfg = MergeConfig::shareInstance()->getItemCfg(itemID, itemLevel);
    if (!visited.insert({itemID, itemLevel}).second || !cfg) return;
    if (const MergeItemDishCfg* dish = cfg->getDishCfg()) {
        addOnce(cookware_, dish->getCookwareItemID());
        for (const MergeItemRecipeCfg* entry : dish->getItemRecipeCfgs())
            addOrderItemToBoostRecursive(entry->getItemID(), entry->getItemLevel(), visited);
    } else if (cfg->isItemProduceMain()) {
        addOnce(producers_, itemID);
    } else if (const MergeItemCfg* producer = MergeConfig::shareInstance()->getItemProduceByItemCfg(itemID)) {
        addOrderItemToBoostRecursive(producer->getItemID(), producer->getItemLevel(), visited);
    }
}

bool FlambeModeData::isItemAccelerated(ItemID itemID) {
    return isBoostActive() && (contains(cookware_, itemID) || contains(producers_, itemID));
}

bool FlambeModeData::isOrderIDAccelerated(int orderID) const { return contains(orders_, orderID); }

// --- Its help

bool FlambeModeData::shouldShowHelpAlert() {
    return isBoostActive() && !(isRelayMode() ? didShowRelayHelp_ : didShowFiveFireHelp_);
}

void FlambeModeData::markHelpAlertShown(bool isRelay) {
    bool& didShow = isRelay ? didShowRelayHelp_ : didShowFiveFireHelp_;
    if (didShow) return;
    didShow = true;
    dataChanged();
}

// --- Saving

void FlambeModeData::encodeWithCoder(TDCoder* coder) {
    if (end_.isSet()) coder->encodeDoubleForKey(end_.at, kCoderKey_BoostEndTime);
    if (orderCount_ > 0) coder->encodeIntForKey(orderCount_, kCoderKey_FiveFireOrderCount);
    if (mode_ != CookLevelCfg::kCombeNone) coder->encodeIntForKey(mode_, kCoderKey_CombeModeAtCurrentLevel);
    if (isTriggered_) coder->encodeBoolForKey(true, kCoderKey_FiveFireBoostTriggeredThisLevel);
    encodeInts(coder, cookware_, kCoderKey_BoostCookware);
    encodeInts(coder, producers_, kCoderKey_BoostProduce);
    encodeInts(coder, orders_, kCoderKey_OrderIDs);
    if (didShowFiveFireHelp_) coder->encodeBoolForKey(true, kCoderKey_DidShowFiveFireHelpAlert);
    if (didShowRelayHelp_) coder->encodeBoolForKey(true, kCoderKey_DidShowRelayHelpAlert);
}

void FlambeModeData::initWithCoder(TDCoder* coder) {
    end_.at = decodeMoment(coder, kCoderKey_BoostEndTime);
    orderCount_ = decodeAmount(coder, kCoderKey_FiveFireOrderCount);
    mode_ = static_cast<CookLevelCfg::CombeMode>(
        decodeWithin(coder, kCoderKey_CombeModeAtCurrentLevel, CookLevelCfg::kCombeNone,
                     CookLevelCfg::kCombeFiveFire, CookLevelCfg::kCombeNone));
    isTriggered_ = coder->decodeBoolForKey(kCoderKey_FiveFireBoostTriggeredThisLevel, false);
    cookware_ = decodeInts(coder, kCoderKey_BoostCookware);
    producers_ = decodeInts(coder, kCoderKey_BoostProduce);
    orders_ = decodeInts(coder, kCoderKey_OrderIDs);
    didShowFiveFireHelp_ = coder->decodeBoolForKey(kCoderKey_DidShowFiveFireHelpAlert, false);
    didShowRelayHelp_ = coder->decodeBoolForKey(kCoderKey_DidShowRelayHelpAlert, false);
}
