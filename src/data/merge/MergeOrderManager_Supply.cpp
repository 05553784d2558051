// What the open orders still lack, down to raw ingredients, so that chance can lean towards it.

#include <algorithm>
#include <bit>
#include <cmath>
#include <ranges>
#include <set>
#include <utility>

#include "common/Lists.h"
#include "common/Records.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"

using namespace engine;
using current::page;

namespace {

constexpr ItemID kUsualCommon = 1001, kUsualRare = 1002;
constexpr int kProducers = 6;

MergeConfig* config() { return MergeConfig::shareInstance(); }

bool isCollected(ItemID id) { return current::itemCollection().getMaxCollectedItemLevel(id) >= 1; }

template <class Fits>
std::vector<ItemID> ingredients(Fits fits) {
    std::vector<ItemID> ids;
    for (const ItemID id : config()->getCollectionItemIDsByType(kCategoryIngredient))
        if (fits(id)) ids.push_back(id);
    return ids;
}

// Rare ingredients come two levels lower.
int offeredLevel(ItemID id, int level) {
    if (!config()->isRareIngredient(id)) return level;
    return level < 4 ? 1 : level - 2;
}

}  // namespace

// --- Counting against what the player has

int MergeOrderManager::getNeededCountByCache(int count, int itemIndex, Counts& cache) const {
    const auto found = cache.find(itemIndex);
    const int held = found == cache.end() ? getTotalItemCount(itemIndex) : found->second;
    cache[itemIndex] = std::max(held - count, 0);
    return count - held;
}

int MergeOrderManager::getNeededCountWithLowerItems(int count, ItemID itemID, int& level,
                                                    Counts& cache) const {
    while (count > 0 && level >= 2) {
        --level;
        count =
            getNeededCountByCache(addAmounts(count, count), MergeConfig::getItemIndex(itemID, level), cache);
    }
    return count;
}

int MergeOrderManager::getNeededCountWithCookwareIngredients(int count, int ingredient, int dish,
                                                             PreparedIngredients& prepared) {
    const auto found = prepared.find(ingredient);
    if (found == prepared.end()) return count;
    std::vector<std::vector<int>>& cookware = found->second;
    for (; count >= 1; --count) {
        // The one with the fewest other uses.
        auto best = cookware.end();
        for (auto at = cookware.begin(); at != cookware.end(); ++at)
            if (contains(*at, dish) && (best == cookware.end() || at->size() < best->size())) best = at;
        if (best == cookware.end()) break;
        cookware.erase(best);
    }
    return count;
}

int MergeOrderManager::getMaxDropItemLevel(int count, int maxLevel) {
    if (count < 2 || maxLevel < 2) return 1;
    return std::min(maxLevel, static_cast<int>(std::bit_width(static_cast<unsigned>(count))));
}

// --- Energy

double MergeOrderManager::getItemConsume(ItemID itemID, int itemLevel, int depth) const {
    const MergeItemCfg* producer = depth > kMaxChain ? nullptr : config()->getItemProduceByItemCfg(itemID);
    if (!producer) return 0;
    int level = producer->getItemLevel();
    if (producer->isItemProduceMain())
        if (const int owned = page().getProduceItemLevel(producer->getItemID())) level = owned;
    const MergeItemProduceCfg* cfg = config()->getProduceCfg(producer->getItemID(), level);
    if (!cfg || cfg->getTotalRate() <= 0) return 0;

    double weight = 0;
    for (const MergeDropItemCfg* drop : cfg->getDropItemCfgs())
        if (drop->getDropItemID() == itemID)
            weight += drop->getRate() * static_cast<double>(levelUnits(drop->getDropItemLevel()));
    if (weight <= 0) return 0;

    double cost = cfg->isConsumeEnergy() ? 1 : 0;
    if (!producer->isItemProduceMain() && cfg->getProduceType() == kProduceChanging)
        cost += getItemConsume(producer->getItemID(), producer->getItemLevel(), depth + 1);
    return cost * levelUnits(itemLevel) * cfg->getTotalRate() / weight;
}

double MergeOrderManager::getOrderItemEstimatedEnergyConsume(ItemID itemID, int itemLevel, int depth) const {
    if (itemID == kItemLeaderboardIngredient) return 0;
    const MergeItemCfg* cfg = config()->getItemCfg(itemID, itemLevel);
    if (!cfg || depth > kMaxChain) return -1;
    if (!cfg->isItemDish()) {
        const double energy = getItemConsume(itemID, itemLevel);
        return energy > 0 ? energy : -1;
    }
    double sum = 0;
    for (const MergeItemRecipeCfg* entry : cfg->getDishCfg()->getItemRecipeCfgs()) {
        const double energy =
            getOrderItemEstimatedEnergyConsume(entry->getItemID(), entry->getItemLevel(), depth + 1);
        if (energy < 0) return -1;
        sum += energy;
    }
    return cfg->getDishCfg()->getItemRecipeCfgs().empty() ? -1 : sum;
}

double MergeOrderManager::getOrderEstimatedEnergyConsume(const MergeOrderData* order) const {
    double sum = 0;
    if (!order) return sum;
    for (const MergeOrderItem* item : order->getOrderItems()) {
        const double energy = getOrderItemEstimatedEnergyConsume(item->getItemID(), item->getItemLevel());
        if (energy < 0 || !std::isfinite(energy)) return 0;
        sum += energy * item->getRequiredCount();
    }
    return sum;
}

// --- From an order down to raw ingredients

// What an order still lacks, in raw ingredients.
struct MergeOrderManager::OrderLack {
    struct Ingredient {
        int count = 0;         // in items of level 1
        double energy = 0;     // to produce them
        int maxDropLevel = 1;  // of a single piece that the order could use whole
    };
    struct Item {
        double energy = 0;
        std::map<int, Ingredient> ingredients;  // by item index
    };
    MergeOrderData* order = nullptr;
    double energy = 0;
    std::vector<Item> items;  // the cheapest first
};

struct MergeOrderManager::SupplyWalk {
    Counts cache;
    PreparedIngredients prepared;
    OrderLack::Item item;
};

void MergeOrderManager::checkOrderItem(SupplyWalk& walk, int itemIndex, int count, double energySoFar,
                                       int depth) const {
    count = getNeededCountByCache(count, itemIndex, walk.cache);
    if (count < 1 || depth > kMaxChain) return;
    const ItemID itemID = MergeConfig::getItemID(itemIndex);
    int level = MergeConfig::getItemLevel(itemIndex);

    if (const MergeItemDishCfg* dish = config()->getDishCfg(itemID, level)) {
        for (const MergeItemRecipeCfg* entry : dish->getItemRecipeCfgs()) {
            const int part = MergeConfig::getItemIndex(entry->getItemID(), entry->getItemLevel());
            const int missing = getNeededCountWithCookwareIngredients(count, part, itemIndex, walk.prepared);
            if (missing >= 1) checkOrderItem(walk, part, missing, energySoFar, depth + 1);
        }
        return;
    }

    count = getNeededCountWithLowerItems(count, itemID, level, walk.cache);
    const MergeItemCfg* producer = count < 1 ? nullptr : config()->getItemProduceByItemCfg(itemID);
    if (!producer) return;
    if (producer->isItemProduceMain()) {
        const double energy = getItemConsume(itemID, 1) * count;
        walk.item.energy += energy;
        OrderLack::Ingredient& ingredient = walk.item.ingredients[itemIndex];
        ingredient.count += count;
        ingredient.energy += energy + energySoFar;
        ingredient.maxDropLevel = getMaxDropItemLevel(ingredient.count, MergeConfig::getItemLevel(itemIndex));
        return;
    }
    const MergeItemProduceCfg* cfg = producer->getProduceCfg();
    const int extra = cfg && cfg->getProduceType() == kProduceChanging && cfg->isConsumeEnergy() ? count : 0;
    walk.item.energy += extra;
    checkOrderItem(walk, MergeConfig::getItemIndex(producer->getItemID(), producer->getItemLevel()), count,
                   energySoFar + extra, depth + 1);
}

std::vector<MergeOrderManager::OrderLack> MergeOrderManager::getLacks() const {
    std::vector<OrderLack> lacks;
    for (MergeOrderData* const order : getOrderDatas()) {
        if (order->getStatus() != kOrderIncomplete) continue;
        OrderLack lack;
        lack.order = order;
        SupplyWalk walk;
        walk.prepared = page().getCookwarePreparedIngredients();
        for (const MergeOrderItem* item : order->getOrderItems()) {
            checkOrderItem(walk, MergeConfig::getItemIndex(item->getItemID(), item->getItemLevel()),
                           item->getRequiredCount(), 0, 0);
            lack.energy += walk.item.energy;
            lack.items.push_back(std::exchange(walk.item, {}));
        }
        std::ranges::stable_sort(lack.items, {}, &OrderLack::Item::energy);
        lacks.push_back(std::move(lack));
    }
    std::ranges::stable_sort(lacks, {}, &OrderLack::energy);
    return lacks;
}

MergeOrderManager::OrderEnergies MergeOrderManager::getOrderEnergyConsumes() {
    OrderEnergies energies;
    for (const OrderLack& lack : getLacks()) energies[lack.order] = lack.energy;
    return energies;
}

MergeOrderData* MergeOrderManager::getOrderWithMinEnergyConsume(bool isLeaderboardOnly) {
    const auto counts = [=](const MergeOrderData* order) {
        return !isLeaderboardOnly || order->isLeaderboardOrder();
    };
    for (const OrderStatus status : {kOrderReady, kOrderCooking}) {
        MergeOrderData* first = nullptr;
        for (MergeOrderData* order : getOrderDatas())
            if (counts(order) && order->getStatus() == status &&
                (!first || order->getOrderID() < first->getOrderID()))
                first = order;
        if (first) return first;
    }
    MergeOrderData* cheapest = nullptr;
    double least = 0;
    for (const auto& [order, energy] : getOrderEnergyConsumes()) {
        if (!counts(order)) continue;
        if (cheapest && std::pair(energy, order->getOrderID()) >= std::pair(least, cheapest->getOrderID()))
            continue;
        cheapest = order;
        least = energy;
    }
    return cheapest;
}

// --- What chance should rather give

ItemID MergeOrderManager::getDropIngredientItemID(bool isRare, int level) {
    const auto isWanted = [isRare](ItemID id) {
        return isRare ? config()->isRareIngredient(id) : config()->isCommonIngredient(id);
    };
    for (const OrderLack& order : getLacks())
        for (const OrderLack::Item& item : order.items) {
            std::vector<ItemID> cheapest;
            double least = 0;
            for (const auto& [itemIndex, ingredient] : item.ingredients) {
                const ItemID id = MergeConfig::getItemID(itemIndex);
                if (ingredient.maxDropLevel < level || !isWanted(id)) continue;
                if (!cheapest.empty() && ingredient.energy > least) continue;
                if (cheapest.empty() || ingredient.energy < least) cheapest.clear();
                least = ingredient.energy;
                addOnce(cheapest, id);
            }
            if (!cheapest.empty()) return drawOne(cheapest);
        }
    const std::vector<ItemID> known = ingredients([&](ItemID id) { return isWanted(id) && isCollected(id); });
    if (!known.empty()) return drawOne(known);
    return isRare ? kUsualRare : kUsualCommon;
}

MergeOrderManager::ItemIndexes MergeOrderManager::getChoiceIngredientItemIndexes(
    const std::vector<int>& levels) {
    ItemIndexes result(levels.size(), 0);
    std::vector<int> open(levels.size());
    for (int i = 0; i < static_cast<int>(open.size()); ++i) open[i] = i;
    std::stable_sort(open.begin(), open.end(), [&](int a, int b) { return levels[a] > levels[b]; });

    std::set<ItemID> used;
    // Fills each open slot with one of the ids that `fits` takes for the level.
    const auto fill = [&](const auto& ids, auto fits) {
        std::erase_if(open, [&](int slot) {
            std::vector<ItemID> options;
            for (const ItemID id : ids) {
                const int level = offeredLevel(id, levels[slot]);
                const bool isKnown = config()->isCommonIngredient(id) || config()->isRareIngredient(id);
                if (isKnown && !used.contains(id) && config()->getItemMaxLevel(id) >= level &&
                    fits(id, level))
                    options.push_back(id);
            }
            if (options.empty()) return false;
            const ItemID id = drawOne(options);
            result[slot] = MergeConfig::getItemIndex(id, offeredLevel(id, levels[slot]));
            used.insert(id);
            return true;
        });
    };

    for (const OrderLack& order : getLacks()) {
        std::map<ItemID, int> best;  // the highest piece that it could use
        for (const OrderLack::Item& item : order.items)
            for (const auto& [itemIndex, ingredient] : item.ingredients) {
                int& level = best[MergeConfig::getItemID(itemIndex)];
                level = std::max(level, ingredient.maxDropLevel);
            }
        fill(std::views::keys(best), [&best](ItemID id, int level) { return best[id] >= level; });
    }
    const std::vector<ItemID> all = ingredients([](ItemID) { return true; });
    fill(all, [](ItemID id, int) { return isCollected(id); });
    fill(all, [](ItemID, int) { return true; });
    return result;
}

MergeOrderManager::ItemIndexes MergeOrderManager::getStoreItemIndexPool() {
    ItemIndexes pool;
    for (const auto& [ingredient, dishes] : needs().uncooked)
        if (getTotalItemCount(ingredient) < static_cast<int>(dishes.size())) pool.push_back(ingredient);
    for (const MergeOrderData* order : orders_) {
        for (const MergeOrderItem* item : order->getOrderItems()) {
            const int index = MergeConfig::getItemIndex(item->getItemID(), item->getItemLevel());
            const bool isDish = config()->getDishCfg(item->getItemID(), item->getItemLevel());
            if (!isDish) addOnce(pool, index);
        }
    }
    return pool;
}

std::vector<ItemID> MergeOrderManager::getProduceItems() const {
    std::vector<ItemID> result;
    int count = 0;
    const std::map<ItemID, int>& levels = page().getProduceItemLevels();
    for (auto at = levels.rbegin(); at != levels.rend() && count < kProducers; ++at) {
        if (!isMainGenerator(at->first)) continue;
        ++count;
        result.push_back(at->first);
        const MergeItemGroupCfg* group = config()->getItemGroupCfg(at->first);
        const MergeItemCfg* cfg = config()->getItemCfg(at->first, at->second);
        if (!group) continue;
        for (const ItemID id : group->getProduceItemIDs()) {
            const MergeItemGroupCfg* below = config()->getItemGroupCfg(id);
            if (below && !below->getProduceItemIDs().empty() && (!cfg || cfg->canProduceItem(id)))
                result.push_back(id);
        }
    }
    return result;
}
