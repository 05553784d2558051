#pragma once

#include <map>
#include <vector>

#include "common/SavedRecord.h"
#include "config/MergeItemPartCfg.h"
#include "engine/base/Map.h"

class MergeItemData;

enum CollectionStatus : int {
    kCollectionUnknown = 1,
    kCollectionSeen = 2,
    kCollectionCollected = 3,  // its reward waits
    kCollectionClaimed = 4,
};

// The book of all items that the player has met. It has a save file of its own.
//
// Who meets an item learns which generator gives it, and which gives that one.
class MergeItemCollection : public SavedRecord {
public:
    static constexpr ItemCategoryID kChapters[] = {kCategoryProduce, kCategoryCookware, kCategoryCurrency,
                                                   kCategoryDish};

    MergeItemCollection();
    static std::vector<ItemID> getRows(ItemCategoryID chapter);  // each generator with all that it gives

    void addItems(const engine::Map<int, MergeItemData*>& items);
    void addItem(const MergeItemData* item);  // that lies on the board: marks it as far as the player sees it

    bool isActive() const { return true; }
    CollectionStatus getItemCollection(ItemID itemID, int itemLevel) const;
    void setItemCollection(ItemID itemID, int itemLevel, CollectionStatus status);
    bool checkItemCollection(ItemID itemID, int itemLevel, CollectionStatus status);  // only forwards
    int getMaxCollectedItemLevel(ItemID itemID) const;

    // --- Rewards that wait
    void clearUnclaimedReward(ItemID itemID);
    bool checkUnclaimedReward(ItemCategoryID category) const;
    bool checkUnclaimedReward(ItemID itemID) const;
    int getUnclaimedRewardCount() const;

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    static constexpr const char* kCoderKey_ItemCollection = "1";

    void markUnclaimedReward(ItemID itemID);

    std::map<int, CollectionStatus> statuses_;  // by item index
    std::map<ItemCategoryID, std::map<ItemID, int>> unclaimed_;
};
