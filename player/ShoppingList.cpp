#include "player/ShoppingList.h"

#include <algorithm>

#include "data/merge/MergeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"

namespace {

constexpr int kDeepest = 16;  // chain of recipes and generators

}  // namespace

ShoppingList::ShoppingList(MergeData& merge, int ordersAtOnce)
    : merge_(merge),
      board_(merge.getTilePageData()->getItemCountCache()),
      stored_(merge.getInventoryData()->getItemCountCache()),
      cooking_(merge.getTilePageData()->getCookingDishCountCache()) {
    for (const auto& [index, count] : merge.getTilePageData()->getCookDoneDishCountCache())
        cooking_.add(index, count);

    const MergeOrderManager& manager = *merge.getOrderManager();
    std::vector<std::pair<double, const MergeOrderData*>> orders;
    for (const MergeOrderData* order : manager.getOrderDatas())
        orders.emplace_back(manager.getOrderEstimatedEnergyConsume(order), order);
    std::stable_sort(orders.begin(), orders.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    for (const auto& [energy, order] : orders)
        if (ordersAtOnce-- > 0) want(order);
}

int ShoppingList::take(ItemCounts& from, int itemIndex, int count) {
    const int taken = std::min(count, from.of(itemIndex));
    from.remove(itemIndex, taken);
    return taken;
}

void ShoppingList::want(const MergeOrderData* order) {
    for (const MergeOrderItem* item : order->getOrderItems()) {
        const int index = MergeConfig::getItemIndex(item->getItemID(), item->getItemLevel());
        const int missing = item->getRequiredCount() - take(stored_, index, item->getRequiredCount());
        want(item->getItemID(), item->getItemLevel(), missing, 0);
    }
}

void ShoppingList::want(ItemID itemID, int itemLevel, int count, int depth) {
    const int index = MergeConfig::getItemIndex(itemID, itemLevel);
    const int there = take(board_, index, count);
    kept_.add(index, there);
    count -= there;
    if (count < 1 || depth > kDeepest) return;
    MergeItemDishCfg* const dish = config_.getDishCfg(itemID, itemLevel);
    if (!dish) return gather(itemID, itemLevel, count, depth);
    count -= take(cooking_, index, count);
    dishes_.insert(dishes_.end(), count, dish);
    for (const MergeItemRecipeCfg* part : dish->getItemRecipeCfgs())
        want(part->getItemID(), part->getItemLevel(), count, depth + 1);
}

// Of lower levels, and in the end of generators.
void ShoppingList::gather(ItemID itemID, int itemLevel, int count, int depth) {
    for (int level = itemLevel - 1; level >= 1 && count > 0; --level) {
        const int index = MergeConfig::getItemIndex(itemID, level);
        const int there = take(board_, index, 2 * count);
        merged_.add(index, there);
        count = 2 * count - there;
    }
    const MergeItemCfg* source = count > 0 ? config_.getItemProduceByItemCfg(itemID) : nullptr;
    if (!source) return;

    const ItemID sourceID = source->getItemID();
    if (source->isItemProduceMain()) {
        const int level = merge_.getTilePageData()->getProduceItemLevel(sourceID);
        const MergeItemProduceCfg* generator = config_.getProduceCfg(sourceID, level);
        if (!generator || generator->getTotalRate() < 1) return;
        double units = 0;  // that a tap gives on average
        for (const MergeDropItemCfg* drop : generator->getDropItemCfgs())
            if (drop->getDropItemID() == itemID)
                units += drop->getRate() * levelUnits(drop->getDropItemLevel());
        if (units > 0) taps_[sourceID] += count * generator->getTotalRate() / units;
        return;
    }
    const int needed = source->getItemProduceType() == kProduceChanging ? count : 1;
    const int index = MergeConfig::getItemIndex(sourceID, source->getItemLevel());
    if (board_.of(index) > 0) sources_.insert(index);
    want(sourceID, source->getItemLevel(), needed, depth + 1);
}
