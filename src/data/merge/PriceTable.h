#pragma once

#include <map>
#include <set>

#include "common/Lists.h"
#include "config/LeaderboardOrderGenerator.h"

class MergeItemData;
class MergeItemDishCfg;
class MergeOrderManager;

// What the player owns, and what everything costs that can be made of it: a look at one moment, for new
// leaderboard orders.
class PriceTable {
public:
    using Item = LeaderboardOrderGenerator::Item;

    explicit PriceTable(const MergeOrderManager& orders);

    const std::map<int, Item>& items() const { return items_; }  // by item index
    const ItemCounts& held() const { return held_; }             // ingredients and dishes

private:
    void own(const MergeItemData* item);
    int ownedLevel(ItemID id) const;
    bool canProduce(ItemID id, int depth) const;
    bool evaluate(ItemID id, int level, int depth);
    void evaluateDish(Item& item, const MergeItemDishCfg* dish, int depth);

    const MergeOrderManager& orders_;
    std::map<ItemID, int> levels_;
    ItemCounts held_;
    std::map<int, Item> items_;
    std::set<int> open_;  // being evaluated: tables may loop
};
