// What the open orders still need: which items to mark on the board, which cookware and merges to point at.

#include <algorithm>
#include <utility>

#include "common/Lists.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"

using namespace engine;

namespace {

const MergeItemCfg* itemCfg(int index) {
    return MergeConfig::shareInstance()->getItemCfg(MergeConfig::getItemID(index),
                                                    MergeConfig::getItemLevel(index));
}

const MergeItemDishCfg* dishCfg(int index) {
    const MergeItemCfg* cfg = itemCfg(index);
    return cfg ? cfg->getDishCfg() : nullptr;
}

int indexOf(const MergeOrderItem* item) {
    return MergeConfig::getItemIndex(item->getItemID(), item->getItemLevel());
}

// Like the crate of tomatoes that turns into sauce; 0 for what comes out of a generator.
int ingredientThatGives(int index) {
    const MergeItemCfg* source =
        MergeConfig::shareInstance()->getItemProduceByItemCfg(MergeConfig::getItemID(index));
    const bool isIngredient = source && source->isItemIngredient();
    return isIngredient ? MergeConfig::getItemIndex(source->getItemID(), source->getItemLevel()) : 0;
}

// Each ingredient of a dish is needed `count` times for it.
void addIngredients(MergeOrderManager::Dishes& ingredients, int dish, int count) {
    const MergeItemDishCfg* cfg = count > 0 ? dishCfg(dish) : nullptr;
    if (!cfg) return;
    for (const MergeItemRecipeCfg* entry : cfg->getItemRecipeCfgs()) {
        std::vector<int>& dishes =
            ingredients[MergeConfig::getItemIndex(entry->getItemID(), entry->getItemLevel())];
        dishes.insert(dishes.end(), count, dish);
    }
}

// Gives as many dishes as possible a cookware of their own that can still become them.
class CookwareMatching {
public:
    CookwareMatching(const std::vector<int>& dishes, const std::vector<std::vector<int>>& cookware)
        : dishes_(dishes), cookware_(cookware), taken_(cookware.size(), -1) {}

    std::vector<int> unmatched() {
        std::vector<int> left;
        for (int dish = 0; dish < static_cast<int>(dishes_.size()); ++dish) {
            tried_.assign(cookware_.size(), false);
            if (!place(dish)) left.push_back(dishes_[dish]);
        }
        return left;
    }

private:
    // A dish that holds a wanted cookware moves to another one if it can.
    bool place(int dish) {
        for (std::size_t i = 0; i < cookware_.size(); ++i) {
            if (tried_[i] || !contains(cookware_[i], dishes_[dish])) continue;
            tried_[i] = true;
            if (taken_[i] >= 0 && !place(taken_[i])) continue;
            taken_[i] = dish;
            return true;
        }
        return false;
    }

    const std::vector<int>& dishes_;
    const std::vector<std::vector<int>>& cookware_;
    std::vector<int> taken_;
    std::vector<bool> tried_;
};

std::vector<int> checkUnmatchedDishes(const std::vector<int>& dishes, int ingredient,
                                      const MergeOrderManager::PreparedIngredients& prepared) {
    const auto cookware = prepared.find(ingredient);
    return cookware == prepared.end() ? dishes : CookwareMatching(dishes, cookware->second).unmatched();
}

}  // namespace

MergeOrderManager::Counts MergeOrderManager::countTotals() const {
    Counts totals;
    for (const ItemCounts* counts :
         {&current::page().getItemCountCache(), &current::page().getCookingDishCountCache(),
          &current::page().getCookDoneDishCountCache(), &current::inventory().getItemCountCache()})
        for (const auto& [index, count] : *counts) totals[index] += count;
    for (MergeItemData* stored : current::inventory().getItemDatas())
        if (stored->isCooking() || stored->isCookDone()) ++totals[stored->getDishItem()->getItemIndex()];
    return totals;
}

const MergeOrderManager::Needs& MergeOrderManager::needs() const {
    return needs_.get([this] { return countNeeds(); });
}

MergeOrderManager::Needs MergeOrderManager::countNeeds() const {
    Needs needs;
    Counts dishNeeds;
    for (MergeOrderData* order : orders_) {
        order->recount(current::page(), current::inventory());
        for (const MergeOrderItem* item : order->getOrderItems()) {
            const int index = indexOf(item);
            if (item->isAllChecked() && current::leaderboard().mayServe(order))
                addOnce(needs.allChecked, index);
            if (item->getCount() > 0) addOnce(needs.checked, index);
            if (dishCfg(index)) dishNeeds[index] += item->getRequiredCount();
        }
    }
    needs.uncooked = checkRemindIngredients(dishNeeds);
    needs.produceHints = checkProduceHints(needs.uncooked);
    return needs;
}

MergeOrderManager::Dishes MergeOrderManager::checkRemindIngredients(const Counts& dishNeeds) const {
    Dishes uncooked;
    if (dishNeeds.empty()) return uncooked;
    Counts cache;
    Dishes ingredients, next;
    for (const auto& [dish, required] : dishNeeds)
        addIngredients(ingredients, dish, getNeededCountByCache(required, dish, cache));

    const PreparedIngredients& prepared = current::page().getCookwarePreparedIngredients();
    for (const auto& [ingredient, dishes] : ingredients) {
        const std::vector<int> left = checkUnmatchedDishes(dishes, ingredient, prepared);
        if (left.empty()) continue;
        uncooked[ingredient] = left;
        if (dishCfg(ingredient))
            addIngredients(next, ingredient,
                           getNeededCountByCache(static_cast<int>(left.size()), ingredient, cache));
    }
    checkIntermediateDishes(std::move(next), ingredients, prepared, cache, uncooked);
    return uncooked;
}

void MergeOrderManager::checkIntermediateDishes(Dishes level, Dishes& ingredients,
                                                const PreparedIngredients& prepared, Counts& cache,
                                                Dishes& uncooked) const {
    for (int depth = 0; depth < kMaxChain && !level.empty(); ++depth) {
        Dishes next;
        for (const auto& [ingredient, dishes] : level) {
            std::vector<int>& all = ingredients[ingredient];
            all.insert(all.end(), dishes.begin(), dishes.end());
            const std::vector<int> left = checkUnmatchedDishes(all, ingredient, prepared);
            if (left.empty()) continue;
            // Some were there already, when a dish of the levels before needs it too.
            const std::vector<int> before = std::exchange(uncooked[ingredient], left);
            const int added = static_cast<int>(left.size()) - static_cast<int>(before.size());
            if (dishCfg(ingredient))
                addIngredients(next, ingredient, getNeededCountByCache(added, ingredient, cache));
        }
        level = std::move(next);
    }
}

MergeOrderManager::ItemIndexes MergeOrderManager::checkProduceHints(const Dishes& uncooked) const {
    ItemIndexes hints;
    const bool isAnyIncomplete = std::ranges::any_of(
        orders_, [](const MergeOrderData* order) { return order->getStatus() == kOrderIncomplete; });
    if (!isAnyIncomplete) return hints;

    const auto isRaw = [](int index) {
        const MergeItemCfg* cfg = itemCfg(index);
        return cfg && !cfg->isItemDish();
    };
    Counts needs;
    for (const MergeOrderData* order : orders_)
        if (!order->isServed())
            for (const MergeOrderItem* item : order->getOrderItems())
                if (isRaw(indexOf(item))) needs[indexOf(item)] += item->getRequiredCount();
    for (const auto& [ingredient, dishes] : uncooked)
        if (isRaw(ingredient)) needs[ingredient] += static_cast<int>(dishes.size());

    Counts cache;
    for (const auto& [index, need] : needs) {
        int level = MergeConfig::getItemLevel(index);
        const int missing = getNeededCountByCache(need, index, cache);
        if (getNeededCountWithLowerItems(missing, MergeConfig::getItemID(index), level, cache) <= 0) continue;
        addOnce(hints, index);
        const int source = ingredientThatGives(index);
        if (source != 0 && getTotalItemCount(source) == 0) addOnce(hints, source);
    }
    return hints;
}

// --- Questions

bool MergeOrderManager::isCheckedItemIndex(ItemID itemID, int itemLevel) const {
    return contains(needs().checked, MergeConfig::getItemIndex(itemID, itemLevel));
}

bool MergeOrderManager::isAllCheckedItemIndex(ItemID itemID, int itemLevel) const {
    return contains(needs().allChecked, MergeConfig::getItemIndex(itemID, itemLevel));
}

int MergeOrderManager::getTotalItemCount(int itemIndex) const {
    const Counts& totals = totals_.get([this] { return countTotals(); });
    const auto found = totals.find(itemIndex);
    return found == totals.end() ? 0 : found->second;
}

bool MergeOrderManager::isNeededIngredientIndex(ItemID itemID, int itemLevel) const {
    return needs().uncooked.contains(MergeConfig::getItemIndex(itemID, itemLevel));
}

MergeOrderManager::ItemIndexes MergeOrderManager::getUncookedDishIndexs(ItemID itemID, int itemLevel) const {
    const Dishes& uncooked = needs().uncooked;
    const auto found = uncooked.find(MergeConfig::getItemIndex(itemID, itemLevel));
    return found == uncooked.end() ? ItemIndexes() : found->second;
}

Vector<MergeItemDishCfg*> MergeOrderManager::getUncookedDishCfgs(ItemID itemID, int itemLevel) const {
    Vector<MergeItemDishCfg*> dishes;
    for (const int index : getUncookedDishIndexs(itemID, itemLevel))
        dishes.append(MergeConfig::shareInstance()->getDishCfg(MergeConfig::getItemID(index),
                                                               MergeConfig::getItemLevel(index)));
    return dishes;
}

std::vector<ItemID> MergeOrderManager::getRequiredCookwareIDs(ItemID itemID, int itemLevel) const {
    std::vector<ItemID> ids;
    for (const MergeItemDishCfg* dish : getUncookedDishCfgs(itemID, itemLevel))
        addOnce(ids, dish->getCookwareItemID());
    return ids;
}

int MergeOrderManager::getMergeHintRequiredCount(ItemID itemID, int itemLevel) const {
    int count = getUncookedDishIndexs(itemID, itemLevel).size();
    for (const MergeOrderData* order : orders_)
        if (!order->isServed())
            for (const MergeOrderItem* item : order->getOrderItems())
                if (item->getItemID() == itemID && item->getItemLevel() == itemLevel)
                    count += item->getRequiredCount();
    return count;
}

bool MergeOrderManager::isNeededDish(ItemID itemID, int itemLevel) const {
    int left = getTotalItemCount(MergeConfig::getItemIndex(itemID, itemLevel));
    for (const MergeOrderData* order : orders_)
        for (const MergeOrderItem* item : order->getOrderItems())
            if (item->getItemID() == itemID && item->getItemLevel() == itemLevel)
                left -= item->getRequiredCount();
    return left < static_cast<int>(getUncookedDishIndexs(itemID, itemLevel).size());
}

bool MergeOrderManager::isOrderDish(ItemID itemID, int itemLevel) const {
    for (const MergeOrderData* order : orders_) {
        for (const MergeOrderItem* item : order->getOrderItems()) {
            if (item->getItemID() == itemID && item->getItemLevel() == itemLevel) return true;
            if (isIntermediateOrderDish(dishCfg(indexOf(item)), itemID, itemLevel)) return true;
        }
    }
    return false;
}

bool MergeOrderManager::isIntermediateOrderDish(const MergeItemDishCfg* dish, ItemID itemID, int itemLevel,
                                                int depth) const {
    if (!dish || depth > kMaxChain) return false;
    for (const MergeItemRecipeCfg* entry : dish->getItemRecipeCfgs()) {
        if (entry->getItemID() == itemID && entry->getItemLevel() == itemLevel) return true;
        const int index = MergeConfig::getItemIndex(entry->getItemID(), entry->getItemLevel());
        if (isIntermediateOrderDish(dishCfg(index), itemID, itemLevel, depth + 1)) return true;
    }
    return false;
}

bool MergeOrderManager::isChangedItemEnough(ItemID itemID) const {
    std::map<int, int64_t> needs, held;
    for (int level = 1; level <= MergeConfig::shareInstance()->getItemMaxLevel(itemID); ++level) {
        needs[level] = getUncookedDishIndexs(itemID, level).size();
        held[level] =
            current::page().getItemCount(itemID, level) + current::inventory().getItemCount(itemID, level);
    }
    for (const MergeOrderData* order : orders_)
        for (const MergeOrderItem* item : order->getOrderItems())
            if (item->getItemID() == itemID) needs[item->getItemLevel()] += item->getRequiredCount();
    return std::ranges::all_of(
        needs, [&held](const auto& need) { return checkedChangedItem(need.first, need.second, held); });
}

bool MergeOrderManager::checkedChangedItem(int level, int64_t need, std::map<int, int64_t>& held) {
    for (; need >= 1; --level) {
        if (level < 1) return false;
        const auto found = held.find(level);
        if (found == held.end()) continue;
        const int64_t taken = std::min(need, found->second);
        found->second -= taken;
        need = 2 * (need - taken);
    }
    return true;
}
