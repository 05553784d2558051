#include "data/merge/MergeOrderManager.h"

#include <algorithm>

#include "common/Lists.h"
#include "common/Records.h"
#include "config/MergeConfig.h"
#include "config/MissionCfg.h"
#include "data/Current.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/player/RestaurantBuildData.h"
#include "data/player/ValueData.h"
#include "platform/TAManager.h"

using namespace engine;
using namespace tandrel2d;
using current::leaderboard;

namespace {

constexpr int kBeginOrders[] = {1, 2, 3, 4};

}  // namespace

// --- The open orders

bool MergeOrderManager::isMainOrderDidFinished(int orderID) const { return contains(finished_, orderID); }

int MergeOrderManager::getCurrentLevelOrderCount() const {
    if (leaderboard().isOpen()) return LeaderboardOrderGenerator::kGroupOrders;
    return MergeConfig::shareInstance()->getOrderCfgs(current::merge().getOrderLevel()).size();
}

int MergeOrderManager::getFinishedOrderCount() const {
    if (!leaderboard().isOpen()) return finished_.size();
    int open = 0;
    for (const MergeOrderData* order : orders_) open += order->getOrderType() == kOrderLeaderboard;
    return std::max(LeaderboardOrderGenerator::kGroupOrders - open, 0);
}

bool MergeOrderManager::isBeginOrdersDone() const {
    return current::merge().getOrderLevel() != 1 ||
           std::ranges::all_of(kBeginOrders, [this](int id) { return isMainOrderDidFinished(id); });
}

// --- Serving

bool MergeOrderManager::canSubmitOrder(MergeOrderData* order) const {
    return order && orders_.contains(order) && leaderboard().mayServe(order);
}

int MergeOrderManager::onOrderDidSubmited(MergeOrderData* order, bool* isAccepted) {
    const bool canSubmit = canSubmitOrder(order);
    if (isAccepted) *isAccepted = canSubmit;
    if (!canSubmit) return 0;

    const Ptr<MergeOrderData> served = order;
    const bool isMain = !order->isLeaderboardOrder();
    orders_.remove(order);
    if (isMain) finished_.push_back(order->getOrderID());
    else leaderboard().onOrderCompleted(order);
    // The last customer of a level or a group leaves the fire to nobody.
    const bool isLast =
        isMain ? orders_.empty() : getFinishedOrderCount() == LeaderboardOrderGenerator::kGroupOrders;
    if (!isLast) current::flambe().onOrderCompleted(order->getOrderID());
    TAManager::mergeOrder(TAEventMergeOrder::create(
        isMain ? order->getOrderID() : order->getLeaderboardSequence(), order->getOrderType(),
        order->getOrderDifficulty(), isMain ? order->getOrderLevel() : order->getLeaderboardGroup()));
    current::user().collect(kMissionServeOrder, 1);
    const int points = current::seasonPass().onOrderCompleted(order->getOrderID());
    order->setSeasonPassReward(0);
    dataChanged();
    return points;
}

void MergeOrderManager::clearLeaderboardOrders() {
    for (int i = orders_.size() - 1; i >= 0; --i) {
        if (!orders_[i]->isLeaderboardOrder()) continue;
        orders_.removeAt(i);
        dataChanged();
    }
}

// --- The order level

bool MergeOrderManager::checkUpgrade() const {
    const int level = current::merge().getOrderLevel();
    for (const MergeOrderCfg* cfg : MergeConfig::shareInstance()->getOrderCfgs(level))
        if (!isMainOrderDidFinished(cfg->getOrderID())) return false;
    return level <= MergeConfig::shareInstance()->getMaxOrderLevel();
}

void MergeOrderManager::upgradeOrderLevel(int level) {
    const int before = current::merge().getOrderLevel();
    finished_.clear();
    dataChanged();
    current::merge().orderUpgrade(level);
    if (level > before) current::user().collect(kMissionOrderLevel, level - before);
    TAManager::cookLevelUp(level);
    current::flambe().onCookLevelUpgrade();
}

int MergeOrderManager::getOrderLockRestaurantID() const {
    const auto lock = std::ranges::find(kOrderLocks, current::merge().getOrderLevel());
    return lock == std::end(kOrderLocks) ? 0 : lock - std::begin(kOrderLocks) + 1;
}

bool MergeOrderManager::isOrderLocked() const {
    const int restaurant = getOrderLockRestaurantID();
    return restaurant > 0 && restaurant >= current::restaurants().getRestaurantID() && canPayNextBuildStep();
}

// With what the waiting customers will bring. Only a lost record of what was built makes that too little.
bool MergeOrderManager::canPayNextBuildStep() const {
    const RestaurantStepCfg* step = current::restaurants().getCurrentStepCfg();
    int64_t coins = current::coins().getCoins();
    for (const MergeOrderData* order : orders_) coins += order->getRewardCount(kOrderRewardCoins);
    return step && coins >= step->getCoinConsume();
}

int MergeOrderManager::getOrderLockBuildTimes() const {
    if (!isOrderLocked()) return 0;
    const RestaurantBuildData& progress = current::restaurants();
    return std::max(progress.getTotalRestaurantProgressStep() - progress.getCurrentRestaurantProgressStep(),
                    0);
}

bool MergeOrderManager::migrateOrderConfig() {
    MergeConfig* const config = MergeConfig::shareInstance();
    if (configVersion_ >= kOrderConfigVersion || config->getMaxOrderLevel() < 1) return false;

    std::vector<std::pair<MergeOrderData*, MergeOrderCfg*>> pairs;
    const Vector<MergeOrderCfg*>& cfgs = config->getOrderCfgs(current::merge().getOrderLevel());
    for (MergeOrderData* order : orders_) {
        if (order->getOrderType() != kOrderMain || order->isServed() ||
            isMainOrderDidFinished(order->getOrderID()))
            continue;
        const auto found = std::ranges::find_if(cfgs, [order](const MergeOrderCfg* cfg) {
            return cfg->getOrderLevel() == order->getOrderLevel() && cfg->getOrderID() == order->getOrderID();
        });
        // Nothing changes unless every order finds its row.
        if (found == cfgs.end() || (*found)->getOrderItems().empty()) return false;
        pairs.emplace_back(order, *found);
    }

    for (const auto& [order, cfg] : pairs) {
        order->syncMainOrderConfig(cfg);
        for (const MergeOrderItem* item : order->getOrderItems())
            current::itemCollection().checkItemCollection(item->getItemID(), item->getItemLevel(),
                                                          kCollectionSeen);
    }
    configVersion_ = kOrderConfigVersion;
    dataChanged();
    return true;
}

// --- Saving

void MergeOrderManager::encodeWithCoder(TDCoder* coder) {
    coder->encodeIntForKey(configVersion_, kCoderKey_OrderConfigVersion);
    if (!orders_.empty()) encodeRecords(coder, orders_, kCoderKey_OrderDatas);
    encodeInts(coder, finished_, kCoderKey_FinishedOrderIDs);
}

void MergeOrderManager::initWithCoder(TDCoder* coder) {
    configVersion_ = coder->decodeIntForKey(kCoderKey_OrderConfigVersion, 0);
    orders_.clear();
    for (MergeOrderData* order : decodeRecords<MergeOrderData>(coder, kCoderKey_OrderDatas, codingMark))
        if (!order->getOrderItems().empty()) orders_.append(order);  // else it comes anew, from the tables
    finished_ = decodeInts(coder, kCoderKey_FinishedOrderIDs);
}
