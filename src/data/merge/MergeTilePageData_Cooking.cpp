// Which ingredients wait in cookware, and where the next one may go.

#include <algorithm>

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"

using namespace engine;

const MergeTilePageData::PreparedIngredients& MergeTilePageData::getCookwarePreparedIngredients() const {
    return preparedIngredients_.get([this] {
        PreparedIngredients prepared;
        for (const auto& [key, item] : items_) {
            if (!item->takesIngredients() || item->isCookwareEmpty()) continue;
            std::vector<int> dishes;
            for (const MergeItemDishCfg* dish : item->getCookwareData().getCurrentPossibleDishes())
                dishes.push_back(MergeConfig::getItemIndex(dish->getItemID(), dish->getItemLevel()));
            if (dishes.empty()) continue;
            for (const MergeItemData* ingredient : item->getIngredientItems())
                prepared[ingredient->getItemIndex()].push_back(dishes);
        }
        return prepared;
    });
}

int MergeTilePageData::getCookwarePreparedIngredientsCount(int itemIndex) const {
    const PreparedIngredients& prepared = getCookwarePreparedIngredients();
    const auto found = prepared.find(itemIndex);
    return found == prepared.end() ? 0 : found->second.size();
}

std::vector<int> MergeTilePageData::getPopRemindCookwarePosKeys(ItemID itemID, int itemLevel) {
    std::vector<int> keys;
    for (MergeItemDishCfg* dish : current::orders().getUncookedDishCfgs(itemID, itemLevel)) {
        const std::vector<int> best = bestCookware(dish, itemID, itemLevel);
        keys.insert(keys.end(), best.begin(), best.end());
    }
    return keys;
}

// The cookware that is nearest to a dish and still lacks this ingredient.
std::vector<int> MergeTilePageData::bestCookware(MergeItemDishCfg* dish, ItemID itemID, int itemLevel) const {
    std::vector<int> keys;
    int most = 0;
    for (const auto& [key, item] : items_) {
        if (item->getItemID() != dish->getCookwareItemID() || item->isLocked()) continue;
        if (!item->takesIngredients()) continue;
        const auto& held = item->getIngredientItems();
        if (held.size() < most) continue;
        if (!held.empty() && !item->getCookwareData().getCurrentPossibleDishes().contains(dish)) continue;
        if (std::ranges::any_of(
                held, [&](const MergeItemData* other) { return other->isSameItem(itemID, itemLevel); }))
            continue;
        if (held.size() > most) keys.clear();
        most = held.size();
        keys.push_back(key);
    }
    return keys;
}

std::vector<ItemID> MergeTilePageData::getPossibleCookwareIDs(ItemID itemID, int itemLevel) {
    std::vector<ItemID> cookware = current::orders().getRequiredCookwareIDs(itemID, itemLevel);
    std::erase_if(cookware, [&](ItemID id) {
        return std::ranges::none_of(items_, [&](const auto& entry) {
            return entry.second->getItemID() == id && entry.second->isItemCookware();
        });
    });
    return cookware;
}
