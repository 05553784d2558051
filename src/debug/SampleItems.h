#pragma once

#include "data/merge/MergeItemData.h"

// Brings items into the states that a player would bring them to.

void useUp(MergeItemData* generator);
void fill(MergeItemData* cookware, int missing = 0);  // for its largest dish, but for so many ingredients
void cook(MergeItemData* cookware);
void finishCooking(MergeItemData* cookware);
