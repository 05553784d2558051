// Which orders come when.

#include <algorithm>

#include "common/EventManager.h"
#include "common/Lists.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeOrderManager.h"
#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "framework/value/TDRandom.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kRoles = 8;

// Whoever carried the fire of a relay may have left when nobody else was there.
void handOnFire(const MergeOrderManager::Orders& orders) {
    FlambeModeData& fire = current::flambe();
    if (!fire.isRelayMode() || !fire.isBoostActive()) return;
    if (std::ranges::any_of(orders, [&fire](const MergeOrderData* order) {
            return fire.isOrderIDAccelerated(order->getOrderID());
        }))
        return;
    fire.refreshBoostItemIDsFromOrders();
    fire.dataChanged();
    EventManager::postEventCheckFlambeMode();
}

}  // namespace

MergeOrderManager::Orders MergeOrderManager::checkNewOrders() {
    current::leaderboard().checkActive();
    const bool isRanking = current::leaderboard().isOpen();
    // Those of a round that rests or was forgotten: nobody could serve them.
    if (!isRanking) clearLeaderboardOrders();
    const Orders added = isRanking ? checkLeaderboardOrders() : checkMainOrders();
    if (added.empty()) return added;
    handOnFire(orders_);
    needs();  // of the new ones, too
    return added;
}

MergeOrderManager::Orders MergeOrderManager::checkMainOrders() {
    Orders added;
    if (isOrderLocked()) return added;

    const int level = current::merge().getOrderLevel();
    const auto isFinished = [this](int id) { return isMainOrderDidFinished(id); };
    const auto isOpen = [this](int id) {
        return std::ranges::any_of(orders_,
                                   [id](const MergeOrderData* order) { return order->getOrderID() == id; });
    };
    const auto add = [&](const MergeOrderCfg* cfg) {
        const Ptr<MergeOrderData> order = make<MergeOrderData>(codingMark, cfg);
        added.append(order);
        addNewOrder(order);
    };

    const MergeOrderCfg* waiting = nullptr;
    for (const MergeOrderCfg* cfg : MergeConfig::shareInstance()->getOrderCfgs(level)) {
        if (isFinished(cfg->getOrderID()) || isOpen(cfg->getOrderID())) continue;
        const std::vector<int>& before = cfg->getPreOrderIDs();
        if (std::ranges::all_of(before, isFinished)) add(cfg);
        else if (!waiting) waiting = cfg;
    }
    // A mistake in the tables must not end the game.
    if (orders_.empty() && waiting) {
        log("Warning: order " + toText(waiting->getOrderID()) + " of level " + toText(level) +
            " waits for orders that never come");
        add(waiting);
    }
    return added;
}

void MergeOrderManager::addNewOrder(MergeOrderData* order) {
    if (!order) return;
    if (order->getOrderRoleID() == 0) order->setOrderRoleID(getRandomRoleID());
    updateLiveOpsReward(order);
    orders_.append(order);
    for (const MergeOrderItem* item : order->getOrderItems())
        current::itemCollection().checkItemCollection(item->getItemID(), item->getItemLevel(),
                                                      kCollectionSeen);
    dataChanged();
}

RoleID MergeOrderManager::getRandomRoleID() const {
    std::vector<RoleID> free;
    for (RoleID role = 1; role <= kRoles; ++role)
        if (std::ranges::none_of(orders_, [role](const MergeOrderData* order) {
                return !order->isServed() && order->getOrderRoleID() == role;
            }))
            free.push_back(role);
    if (free.empty()) return TDRandom::randomIntBetween(1, kRoles);
    return drawOne(free);
}
