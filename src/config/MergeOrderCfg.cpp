/*
 * Builds one order from its table row. The id lists and the item lists come out of text cells, and
 * readEntries turns such a cell into objects for both the wanted items and the rewards.
 */
#include "config/MergeOrderCfg.h"

#include <utility>

#include "common/Lists.h"
#include "config/Tables.h"
#include "engine/base/Create.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// The entries of a text that name an item and its level.
template <class Entry>
Vector<Entry*> readEntries(const std::string& text) {
    // Pieces with fewer than two numbers leave the entry with id 0 and level 0, and the test below
    // drops them, so "101_3_2|102" yields one entry.
    Vector<Entry*> entries;
    for (const std::string& piece : TDString::componentsSeparatedByStringV(text, "|", true)) {
        const Ptr<Entry> entry = make<Entry>(piece);
        if (entry->getItemID() != 0 && entry->getItemLevel() > 0) entries.append(entry);
    }
    return entries;
}

}  // namespace

MergeOrderCfg::MergeOrderCfg(int orderLevel, const TDDictionary* cfg)
    : orderLevel_(orderLevel),
      orderID_(TDDictionary::tryToGetIntValue(cfg, "ID")),
      preOrderIDs_(splitInts(tableText(cfg, "PreIDs"))),
      roleID_(TDDictionary::tryToGetIntValue(cfg, "RoleIDs")),
      items_(readEntries<MergeOrderItem>(tableText(cfg, "OrderItems"))),
      rewardCoins_(TDDictionary::tryToGetIntValue(cfg, "RewardCoins")),
      rewards_(readEntries<MergeOrderReward>(tableText(cfg, "RewardItems"))) {
    // Sorted by id first and level second, so two rows that list the same items in another
    // sequence end up alike. The rewards keep the order of the table.
    items_.sort([](const MergeOrderItem* a, const MergeOrderItem* b) {
        return std::pair(a->getItemID(), a->getItemLevel()) < std::pair(b->getItemID(), b->getItemLevel());
    });
}
