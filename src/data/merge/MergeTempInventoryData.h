#pragma once

#include "data/merge/MergeItemData.h"

class Reward;

// Items that the player has won and not yet taken onto the board. The last one in is the first one out.
//
// A reward that still flies to the queue's panel becomes its items when it arrives, or at the next start.
class MergeTempInventoryData : public tandrel2d::TDCoding {
public:
    using Items = engine::Vector<MergeItemData*>;

    explicit MergeTempInventoryData(tandrel2d::TDCodingMark* mark);
    ~MergeTempInventoryData() override;

    const Items& getItemDatas() const { return items_; }
    int getItemCount() const { return items_.size(); }
    bool isEmpty() const { return items_.empty() && !hasTempRewards(); }
    bool containItem(ItemID itemID, int itemLevel) const;

    void addItem(ItemID itemID, int itemLevel, int count);
    void insertItem(ItemID itemID, int itemLevel, int count);     // below all others
    MergeItemData* getLastItem() const { return items_.last(); }  // the next one out
    void didPopItem();
    Items removeItems(ItemID itemID);

    // --- Rewards on their way
    void addTempReward(Reward* reward);
    void clearTempReward(Reward* reward);  // it has arrived
    bool hasTempRewards() const { return !tempRewards_.empty(); }
    void clearTempRewards();

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    static constexpr const char* kCoderKey_ItemDatas = "1";
    static constexpr const char* kCoderKey_TempRewards = "2";

    Items items_;  // the next one out is the last
    engine::Vector<Reward*> tempRewards_;
};
