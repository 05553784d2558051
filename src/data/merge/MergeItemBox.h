#pragma once

#include "data/merge/ItemTimer.h"
#include "data/merge/MergeItemBasic.h"
#include "engine/base/Vector.h"

class MergeItemBoxCfg;

// A box: locked until its timer has run, then it gives a fixed number of items from a shuffled bag. Only an
// untouched box merges.
class MergeItemBox : public MergeItemBasic {
public:
    MergeItemBox(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel, MergeItemBoxCfg* cfg);
    MergeItemBox(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel, tandrel2d::TDCoder* coder);

    // --- Unlocking. A page lets one box at a time run its timer.
    bool isLocked();  // a box without an unlock time opens when asked
    bool getLocked() const { return isLocked_; }
    void unlock();  // starts the timer
    bool isUnlocking();
    void accelerate();  // opens it at once

    bool canProduce() override;
    bool canMerge() const { return capacity_ > 0 && !didProduce_; }
    MergeDropItem* produceNewItem() override;
    void didProduce() override;

    int getRemainSeconds() override;
    float getRemainPercentage() override;  // 100 while no timer runs

    int getCapacity() override { return capacity_; }
    MergeItemBoxCfg* getBoxCfg();
    int getCapacityCfg();
    int getUnlockCDCfg();  // seconds

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    static constexpr const char* kCoderKey_Capacity = "1";
    static constexpr const char* kCoderKey_UnlockBeginTime = "2";
    static constexpr const char* kCoderKey_Locked = "3";
    static constexpr const char* kCoderKey_DidProduced = "4";

    void checkUnlock();  // opens the box when its time has come
    void reloadDropItemsPool();

    bool isLocked_ = true;
    bool didProduce_ = false;
    int capacity_ = 0;
    ItemTimer timer_;  // of unlocking
    engine::Ptr<MergeItemBoxCfg> cfg_;
    engine::Vector<MergeDropItem*> bag_;  // not saved: filled anew after a restart
};
