#pragma once

#include "common/Types.h"
#include "engine/base/Ref.h"

// What a generator or box gives next.
class MergeDropItem : public engine::Ref {
public:
    MergeDropItem(ItemID itemID, int itemLevel) : itemID_(itemID), itemLevel_(itemLevel) {}

    ItemID getItemID() const { return itemID_; }
    int getItemLevel() const { return itemLevel_; }

private:
    ItemID itemID_;
    int itemLevel_;
};
