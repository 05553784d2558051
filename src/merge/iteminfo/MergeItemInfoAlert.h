#pragma once

#include "common/Types.h"
#include "ui/AlertBoard.h"

// Explains an item: its levels, where it comes from and what it is good for.
class MergeItemInfoAlert : public AlertBoard {
public:
    // `sells`: what the store has today can be bought here. Null for an item that the tables don't know.
    static MergeItemInfoAlert* create(ItemID itemID, int itemLevel, bool sells, bool isOfOrder) {
        return nullptr;
    }
};
