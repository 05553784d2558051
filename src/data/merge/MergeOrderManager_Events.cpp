// What live events pay for an order, beside its own rewards.

#include <algorithm>

#include "common/Lists.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"
#include "engine/base/Random.h"

using namespace engine;

void MergeOrderManager::updateLiveOpsReward() {
    for (MergeOrderData* order : orders_) updateLiveOpsReward(order);
}

void MergeOrderManager::updateLiveOpsReward(MergeOrderData* order) const {
    if (!order || order->isServed()) return;
    // Points of an event stay as they were given; only the season pass follows its tables.
    if (!current::pinataParty().isActive()) order->setPinataPartyReward(0);
    else if (!current::pinataParty().isExpired() && order->getRewardCount(kOrderRewardPinataParty) == 0)
        order->setPinataPartyReward(
            PinataPartyData::getOrderPointCount(getOrderEstimatedEnergyConsume(order)));

    SeasonPassData& pass = current::seasonPass();
    const bool canProgress = pass.isActive() && !pass.isExpired() &&
                             (pass.getCurrentLevel() < pass.getMaxLevel() || pass.isSuperPassUnlocked());
    order->setSeasonPassReward(canProgress ? pass.getOrderProgress(order->getOrderID()) : 0);

    if (!current::miniMerge().isActive()) order->setMiniMergeReward(0, 0);
    else if (!current::miniMerge().isExpired() && order->getRewardCount(kOrderRewardMiniMerge) == 0) {
        int level = 0, count = 0;
        MiniMergeData::getOrderReward(getOrderEstimatedEnergyConsume(order), level, count);
        order->setMiniMergeReward(level, count);
    }
}

void MergeOrderManager::createItemRewards(MergeTilePageData* page, Vector<MergeItemData*>& items,
                                          int maxCount, int difficulty, int maxItemDifficulty) const {
    MergeConfig* const config = MergeConfig::shareInstance();
    ItemIndexes missing, others;
    for (const MergeOrderData* order : getOrderDatas()) {
        for (const MergeOrderItem* item : order->getOrderItems()) {
            const bool isMissing =
                item->isNeedMore() && page->getItemValue(item->getItemID(), item->getItemLevel()) <
                                          levelUnits(item->getItemLevel());
            ItemIndexes& list = isMissing ? missing : others;
            const int index = MergeConfig::getItemIndex(item->getItemID(), item->getItemLevel());
            addOnce(list, index);
        }
    }

    int total = 0;
    const auto isFull = [&] { return total >= difficulty || items.size() >= maxCount; };
    while (!isFull() && (!missing.empty() || !others.empty())) {
        const bool isMissing = !missing.empty();
        const int index = takeOne(isMissing ? missing : others);
        const ItemID id = MergeConfig::getItemID(index);
        std::vector<int> levels;
        for (int level = MergeConfig::getItemLevel(index); level >= 1 && levels.size() < 4; --level)
            if (config->getItemGroupCfg(id) && config->getItemDifficulty(id, level) <= maxItemDifficulty)
                levels.push_back(level);
        const int64_t wanted = levelUnits(MergeConfig::getItemLevel(index));
        int64_t held = page->getItemValue(id, MergeConfig::getItemLevel(index));
        do {
            if (isMissing)
                std::erase_if(levels, [&](int level) { return levelUnits(level) > wanted - held; });
            if (levels.empty()) break;
            const int level = drawOne(levels);
            items.append(MergeItemData::create(id, level));
            total += config->getItemDifficulty(id, level);
            held += levelUnits(level);
        } while (!isFull());
    }
    for (auto i = static_cast<uint32_t>(items.size()); i > 1; --i)
        items.swap(i - 1, Random::shared().below(i));
}
