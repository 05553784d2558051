#include "support/OrderItems.h"

#include "common/Lists.h"
#include "config/MergeConfig.h"

namespace {

constexpr double kEnergyOfOne = 2;  // of the first level

}  // namespace

std::map<int, LeaderboardOrderGenerator::Item> orderItems() {
    const MergeConfig& config = *MergeConfig::shareInstance();
    std::map<int, LeaderboardOrderGenerator::Item> items;
    for (const ItemID id : config.getCollectionItemIDsByType(kCategoryIngredient)) {
        for (int level = 1; level <= config.getItemMaxLevel(id); ++level) {
            const double energy = kEnergyOfOne * static_cast<double>(levelUnits(level));
            items[MergeConfig::getItemIndex(id, level)] = {.itemID = id,
                                                           .itemLevel = level,
                                                           .energy = energy,
                                                           .isIngredient = true,
                                                           .isAvailable = true,
                                                           .parts = {},
                                                           .baseIngredientEnergy = {{id, energy}}};
        }
    }
    for (const ItemID dishID : config.getCollectionItemIDsByType(kCategoryDish)) {
        const MergeItemDishCfg* dish = config.getDishCfg(dishID, 1);
        if (dishID == kItemLeaderboardDish || !dish) continue;
        LeaderboardOrderGenerator::Item item{.itemID = dishID,
                                             .itemLevel = 1,
                                             .energy = 0,
                                             .isAvailable = true,
                                             .parts = {},
                                             .baseIngredientEnergy = {}};
        for (const MergeItemRecipeCfg* recipe : dish->getItemRecipeCfgs()) {
            const int part = MergeConfig::getItemIndex(recipe->getItemID(), recipe->getItemLevel());
            item.parts.push_back(part);
            item.energy += items[part].energy;
            item.baseIngredientEnergy[recipe->getItemID()] += items[part].energy;
        }
        items[MergeConfig::getItemIndex(dishID, 1)] = item;
    }
    return items;
}

std::vector<int> orderCandidates(const std::map<int, LeaderboardOrderGenerator::Item>& items,
                                 const LeaderboardOrderGenerator::Settings& settings) {
    const auto& raw = settings.rawIngredientIds;
    std::vector<int> candidates;
    for (const auto& [index, item] : items)
        if (!item.isIngredient || contains(raw, item.itemID)) candidates.push_back(index);
    return candidates;
}
