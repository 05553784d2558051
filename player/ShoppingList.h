#pragma once

#include <map>
#include <set>
#include <vector>

#include "common/Lists.h"
#include "config/MergeConfig.h"

class MergeData;
class MergeOrderData;

// What somebody who looks at the open orders and at the board would do next: which items to keep, which to
// merge on, what to cook, and which generators to tap.
class ShoppingList {
public:
    ShoppingList(MergeData& merge, int ordersAtOnce);  // the cheapest of them

    int kept(int itemIndex) const { return kept_.of(itemIndex); }  // so many stay as they are
    bool isNeeded(int itemIndex) const { return kept(itemIndex) > 0 || merged_.of(itemIndex) > 0; }
    // To be cooked, the first ones first.
    const std::vector<MergeItemDishCfg*>& dishes() const { return dishes_; }
    // Items on the board that others are made of: they turn into them, or give them again and again.
    bool isSource(int itemIndex) const { return sources_.contains(itemIndex); }
    const std::map<ItemID, double>& taps() const { return taps_; }  // that main generators still need

private:
    void want(const MergeOrderData* order);
    void want(ItemID itemID, int itemLevel, int count, int depth);
    void gather(ItemID itemID, int itemLevel, int count, int depth);
    static int take(ItemCounts& from, int itemIndex, int count);

    MergeData& merge_;
    MergeConfig& config_ = *MergeConfig::shareInstance();
    ItemCounts board_, stored_, cooking_;  // what nobody has claimed yet
    ItemCounts kept_, merged_;             // as they are, and on the way to a higher level
    std::vector<MergeItemDishCfg*> dishes_;
    std::set<int> sources_;
    std::map<ItemID, double> taps_;
};
