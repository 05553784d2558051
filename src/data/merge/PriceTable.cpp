#include "data/merge/PriceTable.h"

#include <algorithm>

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"

namespace {

MergeConfig* config() { return MergeConfig::shareInstance(); }

}  // namespace

PriceTable::PriceTable(const MergeOrderManager& orders) : orders_(orders) {
    for (const auto& [key, item] : current::page().getItemDatas()) own(item);
    for (const MergeItemData* item : current::inventory().getItemDatas()) own(item);
    for (const auto& [id, item] : current::inventory().getProduceItemDatas()) own(item);

    for (const ItemID id : config()->getCollectionItemIDsByType(kCategoryIngredient))
        for (int level = 1; level <= config()->getItemMaxLevel(id); ++level) evaluate(id, level, 0);
    for (ItemID id = kFirstCookware; id <= kLastCookware; ++id)
        for (const MergeItemDishCfg* dish : config()->getDishCfgs(id))
            evaluate(dish->getItemID(), dish->getItemLevel(), 0);
}

void PriceTable::own(const MergeItemData* item) {
    if (item->isLocked() || item->isItemBubble()) return;
    int& level = levels_[item->getItemID()];
    level = std::max(level, item->getItemLevel());
    if (item->isItemIngredient() || item->isItemDish()) held_.add(item->getItemIndex());
}

int PriceTable::ownedLevel(ItemID id) const {
    const auto found = levels_.find(id);
    return found == levels_.end() ? 0 : found->second;
}

// Whether a chain of owned generators leads to the item.
bool PriceTable::canProduce(ItemID id, int depth) const {
    const MergeItemCfg* producer = depth > kMaxChain ? nullptr : config()->getItemProduceByItemCfg(id);
    if (!producer) return false;
    if (!producer->isItemProduceMain()) return canProduce(producer->getItemID(), depth + 1);
    const MergeItemCfg* owned =
        config()->getItemCfg(producer->getItemID(), ownedLevel(producer->getItemID()));
    return owned && owned->canProduceItem(id);
}

// Answers whether the item has a price in energy.
bool PriceTable::evaluate(ItemID id, int level, int depth) {
    const int index = MergeConfig::getItemIndex(id, level);
    if (depth > kMaxChain || open_.contains(index)) return false;
    if (const auto known = items_.find(index); known != items_.end()) return known->second.energy >= 0;
    const MergeItemCfg* cfg = config()->getItemCfg(id, level);
    if (!cfg) return false;

    open_.insert(index);
    Item item;
    item.itemID = id;
    item.itemLevel = level;
    item.isIngredient = cfg->isItemIngredient();
    if (item.isIngredient) {
        item.energy = orders_.getOrderItemEstimatedEnergyConsume(id, level);
        item.isAvailable = canProduce(id, 0);
        if (item.energy > 0) item.baseIngredientEnergy[id] = item.energy;
    } else if (cfg->isItemDish()) {
        evaluateDish(item, cfg->getDishCfg(), depth);
    }
    open_.erase(index);
    items_[index] = item;
    return item.energy >= 0;
}

void PriceTable::evaluateDish(Item& item, const MergeItemDishCfg* dish, int depth) {
    const ItemID cookwareID = dish->getCookwareItemID();
    const MergeItemCfg* cookware = config()->getItemCfg(cookwareID, ownedLevel(cookwareID));
    item.isAvailable = cookware && cookware->canCookItem();
    double energy = dish->getItemRecipeCfgs().empty() ? -1 : 0;
    for (const MergeItemRecipeCfg* entry : dish->getItemRecipeCfgs()) {
        const int part = MergeConfig::getItemIndex(entry->getItemID(), entry->getItemLevel());
        item.parts.push_back(part);
        if (!evaluate(entry->getItemID(), entry->getItemLevel(), depth + 1)) {
            energy = -1;
            continue;
        }
        const Item& known = items_[part];
        if (energy >= 0) energy += known.energy;
        item.isAvailable &= known.isAvailable;
        for (const auto& [id, cost] : known.baseIngredientEnergy) item.baseIngredientEnergy[id] += cost;
    }
    item.energy = energy;
}
