#pragma once

#include <map>
#include <vector>

#include "config/MergeOrderItem.h"
#include "engine/base/Vector.h"

namespace tandrel2d {
class TDArray;
class TDDictionary;
}  // namespace tandrel2d

// How hard each level of an item is to make.
class MergeItemDifficulty : public engine::Ref {
public:
    explicit MergeItemDifficulty(const tandrel2d::TDArray* cfg);

    void setItemDifficulty(ItemID itemID, int itemLevel, int value) { values_[itemID][itemLevel] = value; }
    int getItemDifficulty(ItemID itemID, int itemLevel) const;  // 0: none

private:
    std::map<ItemID, std::map<int, int>> values_;
};

class MergeOrderDifficultyOption : public engine::Ref {
public:
    MergeOrderDifficultyOption(OrderDifficulty difficulty, const tandrel2d::TDDictionary* cfg);

    OrderDifficulty getDifficulty() const { return difficulty_; }
    int getOption() const { return option_; }
    int getRate() const { return rate_; }
    const std::vector<int>& getItemDifficultys() const { return itemDifficulties_; }  // largest first

private:
    OrderDifficulty difficulty_;
    int option_, rate_;
    std::vector<int> itemDifficulties_;
};

// What orders of one difficulty may ask for.
class MergeOrderDifficulty : public engine::Ref {
public:
    MergeOrderDifficulty(OrderDifficulty difficulty, const tandrel2d::TDArray* options);

    OrderDifficulty getDifficulty() const { return difficulty_; }
    MergeOrderDifficultyOption* getRandomOption() const;  // null when no option has a rate

private:
    OrderDifficulty difficulty_;
    engine::Vector<MergeOrderDifficultyOption*> options_;
};
