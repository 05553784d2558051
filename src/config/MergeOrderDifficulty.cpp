/*
 * Answers two questions about difficulty: how hard a given item level is, and which mix of item
 * difficulties an order may use. The first is a lookup by item and then level. For the second, a
 * difficulty holds several options, each with a rate, and one of them is drawn by that rate.
 */
#include "config/MergeOrderDifficulty.h"

#include <algorithm>
#include <functional>

#include "common/Lists.h"
#include "config/Tables.h"
#include "engine/base/Create.h"
#include "engine/base/Text.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kLevels = 15;

}  // namespace

MergeItemDifficulty::MergeItemDifficulty(const TDArray* cfg) {
    for (const TDDictionary* row : tableRows(cfg)) {
        const ItemID itemID = row->tryToGetIntValue("ItemID");
        // A row needs a positive id. Only positive values are stored, which is why 0 can stand for
        // "none" in lookups. A second row for the same item overwrites just the levels it gives a
        // value for.
        if (itemID <= 0) continue;
        for (int level = 1; level <= kLevels; ++level)
            if (const int value = row->tryToGetIntValue("Lv" + toText(level)); value > 0)
                setItemDifficulty(itemID, level, value);
    }
}

int MergeItemDifficulty::getItemDifficulty(ItemID itemID, int itemLevel) const {
    // Uses find instead of operator[], which would insert empty entries and could not be called in
    // a const method.
    const auto levels = values_.find(itemID);
    if (levels == values_.end()) return 0;
    const auto value = levels->second.find(itemLevel);
    return value == levels->second.end() ? 0 : value->second;
}

MergeOrderDifficultyOption::MergeOrderDifficultyOption(OrderDifficulty difficulty, const TDDictionary* cfg)
    : difficulty_(difficulty),
      option_(TDDictionary::tryToGetIntValue(cfg, "Option")),
      rate_(TDDictionary::tryToGetIntValue(cfg, "Rate")),
      itemDifficulties_(splitInts(tableText(cfg, "ItemDifficulty"))) {
    // Cells may list the numbers in any order: 2, 5, 3 becomes 5, 3, 2, as the getter promises.
    std::sort(itemDifficulties_.begin(), itemDifficulties_.end(), std::greater());
}

MergeOrderDifficulty::MergeOrderDifficulty(OrderDifficulty difficulty, const TDArray* options)
    : difficulty_(difficulty) {
    for (const TDDictionary* row : tableRows(options))
        options_.append(make<MergeOrderDifficultyOption>(difficulty, row));
}

// The rate is a weight, not a percentage: with rates 30 and 10 the first option comes up three
// times in four.
MergeOrderDifficultyOption* MergeOrderDifficulty::getRandomOption() const {
    return drawByWeight(options_, [](const MergeOrderDifficultyOption* option) { return option->getRate(); });
}
