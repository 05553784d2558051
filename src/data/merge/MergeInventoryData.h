#pragma once

#include <map>

#include "common/Lists.h"
#include "data/merge/MergeItemData.h"
#include "engine/base/Map.h"

// What the player has put away: items in slots, of which more can be bought, and beside them one finished
// generator of each kind, which needs no slot.
class MergeInventoryData : public tandrel2d::TDCoding {
public:
    using Items = engine::Vector<MergeItemData*>;

    // The order level from which a finished generator of a kind needs no slot.
    static const std::map<ItemID, int> KMaxProduceUnlockDates;
    // The same, but what lies beyond the last level opens with it. For kinds of that list.
    static int getProduceUnlockLevel(ItemID itemID);

    explicit MergeInventoryData(tandrel2d::TDCodingMark* mark) : TDCoding(mark) {}

    bool isActive() const { return true; }
    bool isFinalInventoryActive() const { return false; }
    bool isProduceInventoryActive() const;
    bool isMaxProduceInventoryActive() const;

    // --- Slots
    int getCapacity() const { return capacity_; }
    bool isInventoryFull() const { return items_.size() >= capacity_; }
    int getNewSlotUnlockDiamonds() const;
    void unlockNewSlot();  // the caller has charged its price

    // --- Putting away
    const Items& getItemDatas() const { return items_; }
    bool pushItem(MergeItemData* item);  // false when there is no slot
    void pushProduceItem(MergeItemData* item);
    bool checkProduceItem(ItemID itemID) const { return produceItems_.contains(itemID); }
    const engine::Map<ItemID, MergeItemData*>& getProduceItemDatas() const { return produceItems_; }
    MergeItemData* getProduceItemData(ItemID itemID) const { return produceItems_.find(itemID); }
    void checkMainProduceItems();  // finished generators leave their slots

    // --- Back onto the board: on the page at once, and in a list until the board has shown them
    bool popItem(int displayIndex);  // false when the board is full
    bool popProduceItem(ItemID itemID);
    const Items& getPopItemDatas() const { return popItems_; }
    void clearPopItemDatas() { popItems_.clear(); }

    // --- The slots as the screen shows them: a taken item leaves its slot empty until the next reload
    void reloadItemDatasCache();
    MergeItemData* getItemDataCache(int displayIndex) const { return shownItems_.find(displayIndex); }
    const engine::Map<int, MergeItemData*>& getItemDatasCache() const { return shownItems_; }
    void removeItemDatasCache(int displayIndex) { shownItems_.erase(displayIndex); }

    // --- Counts of what lies in the slots, by item index
    int getItemCount(ItemID itemID, int itemLevel) const;
    const ItemCounts& getItemCountCache() const { return itemCounts_; }
    int64_t getItemValue(ItemID itemID) const;  // in items of level 1

    void removeItem(ItemID itemID, int itemLevel);  // the first one
    Items removeItems(ItemID itemID);               // finished generators stay
    void clearItemTag(ItemTag tag);

    void checkFlambeMode();

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    static constexpr const char* kCoderKey_Capacity = "1";
    static constexpr const char* kCoderKey_ItemDatas = "2";
    static constexpr const char* kCoderKey_ProduceItemDatas = "3";

    void reloadItemCount();
    bool needsNoSlot(const MergeItemData* item) const;
    void takeOut(MergeItemData* item);
    bool placeOnBoard(MergeItemData* item);

    int capacity_ = 6;
    Items items_;
    engine::Map<ItemID, MergeItemData*> produceItems_;
    Items popItems_;
    engine::Map<int, MergeItemData*> shownItems_;
    ItemCounts itemCounts_;
};
