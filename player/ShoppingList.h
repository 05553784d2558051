#pragma once

#include <map>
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
    int goal(ItemID itemID) const;  // the highest level that is wanted; 0 for none
    // To be cooked, the first ones first.
    const std::vector<MergeItemDishCfg*>& dishes() const { return dishes_; }
    // Items that others are made of: so many of them turn into it, or give it again and again.
    const std::map<int, int>& sources() const { return sources_; }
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
    std::map<ItemID, int> goals_;
    std::vector<MergeItemDishCfg*> dishes_;
    std::map<int, int> sources_;
    std::map<ItemID, double> taps_;
};
