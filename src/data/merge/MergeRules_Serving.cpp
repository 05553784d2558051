// How customers are served.

#include <algorithm>

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTilePageData.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"

using namespace engine;

namespace {

bool canBeServed(const MergeItemData* item) {
    return !item->isItemBubble() && !item->isLocked() && item->getStatus() == kItemStatusIdle;
}

// What a reward puts on the player's account; null for what live events pay. A recipe of the leaderboard is
// given when the order is recorded.
Reward* payable(const MergeOrderReward* reward, const MergeOrderData* order) {
    if (reward->getRewardType() == kOrderRewardCoins) return Reward::create(kRewardCoin, reward->getCount());
    const ItemID itemID = reward->getItemID();
    if (reward->getRewardType() != kOrderRewardItem || itemID == 0) return nullptr;
    if (reward->getItemLevel() < 1 || reward->getCount() < 1) return nullptr;
    if (order->isLeaderboardOrder() && itemID == kItemLeaderboardIngredient) return nullptr;
    return Reward::create(kRewardItem, reward->getCount(), itemID, reward->getItemLevel());
}

}  // namespace

std::optional<MergeRules::Serving> MergeRules::planServing(const MergeOrderData* order) const {
    if (order->isServed()) return {};
    Serving serving;
    Items taken;
    ItemCounts stored = current::inventory().getItemCountCache();
    for (const MergeOrderItem* wanted : order->getOrderItems()) {
        Items items;
        for (int row = 0; row < page_->getMaxTileHeight(); ++row) {
            for (int col = 0; col < page_->getMaxTileWidth(); ++col) {
                MergeItemData* const item = page_->getItemData(row, col);
                if (items.size() == wanted->getRequiredCount() || !item || !canBeServed(item) ||
                    !item->isSameItem(wanted->getItemID(), wanted->getItemLevel()) || taken.contains(item))
                    continue;
                items.append(item);
                taken.append(item);
            }
        }
        const int missing = wanted->getRequiredCount() - items.size();
        const int index = MergeConfig::getItemIndex(wanted->getItemID(), wanted->getItemLevel());
        if (stored.of(index) < missing) return {};
        stored.remove(index, missing);
        serving.fromBoard.push_back(items);
        serving.fromInventory.push_back(missing);
    }
    return serving;
}

MergeRules::Served MergeRules::serve(MergeOrderData* order, const Serving& serving) {
    const Ptr<MergeOrderData> held = order;
    Served served;
    if (!current::orders().canSubmitOrder(order)) return served;
    // Medals count as soon as the order is recorded, other orders are recorded once they are paid.
    if (order->isLeaderboardOrder()) {
        recordOrder(order, served);
        if (!served.isAccepted) return served;  // its round has just ended
    }
    payOrder(order, served);
    for (const Items& items : serving.fromBoard)
        for (MergeItemData* item : items) page_->removeItemData(item);
    for (int i = 0; i < order->getOrderItems().size(); ++i) {
        const MergeOrderItem* const wanted = order->getOrderItems()[i];
        for (int count = serving.fromInventory[i]; count > 0; --count)
            current::inventory().removeItem(wanted->getItemID(), wanted->getItemLevel());
    }
    order->setStatus(kOrderServed);
    if (!order->isLeaderboardOrder()) recordOrder(order, served);
    return served;
}

void MergeRules::payOrder(MergeOrderData* order, Served& served) {
    for (const MergeOrderReward* reward : order->getOrderRewards()) {
        if (Reward* const paid = payable(reward, order)) {
            current::user().addReward(paid, {.display = true});
            served.rewards.append(paid);
        }
        if (reward->getRewardType() == kOrderRewardChefMedals) served.medals = reward->getCount();
    }

    const int points = order->getRewardCount(kOrderRewardPinataParty);
    if (current::pinataParty().addPointCount(points)) served.pinataPoints = points;
    order->setPinataPartyReward(0);

    for (const MergeOrderReward* reward : order->getOrderRewards()) {
        if (reward->getRewardType() != kOrderRewardMiniMerge || !current::miniMerge().isActive()) continue;
        served.miniMergeLevel = reward->getItemLevel();
        served.miniMergeCount = reward->getCount();
        current::miniMerge().addItem(served.miniMergeLevel, served.miniMergeCount);
    }
    order->setMiniMergeReward(0, 0);
}

void MergeRules::recordOrder(MergeOrderData* order, Served& served) {
    FlambeModeData& fire = current::flambe();
    const int id = order->getOrderID();
    const bool didBurn = fire.isBoostActive();
    const bool hadFire = didBurn && fire.isRelayMode() && fire.isOrderIDAccelerated(id);
    served.seasonPoints = current::orders().onOrderDidSubmited(order, &served.isAccepted);
    served.didLightFire = !didBurn && fire.isBoostActive();
    served.didHandOnFire = hadFire && !fire.isOrderIDAccelerated(id);
}
