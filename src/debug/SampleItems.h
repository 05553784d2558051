#pragma once

#include <functional>

#include "common/Types.h"

class MergeItemData;
class MergeItemNode;

// Items of the board for the gallery, in states that a player needs time to reach.
namespace sample {

void load();  // the player, the tables and what all items share

using Change = std::function<void(MergeItemData*)>;
MergeItemNode* item(ItemID itemID, int itemLevel, const Change& change = {});

void empty(MergeItemData* generator);
void fill(MergeItemData* cookware, int missing = 0);  // but for some ingredients
void cook(MergeItemData* cookware);
void cookHalf(MergeItemData* cookware);
void finish(MergeItemData* cookware);

}  // namespace sample
