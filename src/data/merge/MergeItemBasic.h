#pragma once

#include "common/Types.h"
#include "framework/coding/TDCoding.h"

class MergeDropItem;

// What an item can do beside merging: give new items (MergeItemProduce, MergeItemBox) or cook
// (MergeItemCookware). The answers here are those of an item that can do nothing.
//
// Questions may move a timer on: a generator that is asked after an hour has recharged for an hour.
class MergeItemBasic : public tandrel2d::TDCoding {
public:
    MergeItemBasic(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel)
        : TDCoding(mark), itemID_(itemID), itemLevel_(itemLevel) {}

    static MergeItemBasic& none();

    ItemID getItemID() const { return itemID_; }
    int getItemLevel() const { return itemLevel_; }

    // --- Giving new items: draw one, place it, then tell the part that it is gone.
    virtual bool canProduce() { return false; }
    virtual MergeDropItem* produceNewItem() { return nullptr; }
    virtual void didProduce() {}
    virtual bool isConsumeEnergy() { return false; }
    virtual int getCapacity() { return 0; }  // how many it can still give
    virtual int getBoostCapacity() const { return 0; }

    // --- The timer that runs: recharging, unlocking or cooking.
    virtual bool isCharging() { return false; }
    virtual int getRemainSeconds() { return 0; }
    virtual float getRemainPercentage() { return 0; }
    virtual float getRemainSecondsWithoutAccelerate() { return getRemainSeconds(); }
    virtual float getSecondsToBuy() { return getRemainSeconds(); }

    // --- The fire of flambe mode: generators give for nothing, cookware cooks ten times as fast.
    virtual bool isAccelerateModeActive() const { return false; }
    virtual void activateAccelerateMode() {}
    virtual void deactivateAccelerateMode() {}

protected:
    ItemID itemID_;
    int itemLevel_;
};
