#pragma once

#include "common/Types.h"
#include "data/merge/ItemTimer.h"
#include "framework/coding/TDCoding.h"

// The bubble around an item that a merge has copied. It bursts after a minute, unless the player buys the
// item out.
class MergeBubbleData : public tandrel2d::TDCoding {
public:
    MergeBubbleData(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel);  // begins now

    ItemID getItemID() const { return itemID_; }
    int getItemLevel() const { return itemLevel_; }
    int getRemainSeconds();

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    static constexpr const char* kCoderKey_BeginTime = "1";

    ItemID itemID_;
    int itemLevel_;
    ItemTimer timer_;
};
