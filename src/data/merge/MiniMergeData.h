#pragma once

#include <map>
#include <string>
#include <vector>

#include "common/SavedRecord.h"
#include "common/Times.h"
#include "config/Reward.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeTilePageData.h"

// Items of the event that wait for its board, the oldest first.
class MiniMergeInventory : public tandrel2d::TDCoding {
public:
    using TDCoding::TDCoding;

    void addItem(ItemID itemID, int itemLevel, int count);
    const engine::Vector<MergeItemData*>& getItemDatas() const { return items_; }
    MergeItemData* getFirstItem() const { return items_.first(); }
    int getItemCount() const { return items_.size(); }
    void didPopItem();

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    engine::Vector<MergeItemData*> items_;
};

// The event's own board of 6 x 8 tiles.
class MiniMergeTilePage : public MergeTilePageData {
public:
    static MiniMergeTilePage* create(tandrel2d::TDCodingMark* mark);
    static MiniMergeTilePage* create(tandrel2d::TDCodingMark* mark,
                                     MergeTilePageCfg* cfg);  // null without one

    explicit MiniMergeTilePage(tandrel2d::TDCodingMark* mark) : MergeTilePageData(mark, 6, 8, true) {}
    std::string getTileSpriteFramePrefix() const override { return "SummerGardenTile/"; }
};

// A week with a small board of its own. Orders and generators bring its items; every level that they reach
// fills a book with rewards.
//
// The source _Collection holds the book.
class MiniMergeData : public SavedRecord {
public:
    static constexpr const char* kCoderKey_CookLevel = "g";

    MiniMergeData();
    static MiniMergeData* create();  // loaded

    // --- The event
    bool checkActive();  // answers whether a new one has begun
    bool active(double begin, double end);
    bool isActive() { return repair(); }
    bool isExpired() { return getRemainSeconds() < 1; }
    int getRemainSeconds();
    bool canAutoShowStart() { return !isExpired() && canShowStart_; }
    void didAutoShowStart();
    bool canShowHelp() const { return canShowHelp_; }
    void didShowHelp();
    // Pays what an event that is over still owes, and closes it.
    engine::Vector<Reward*> claimUnclaimedRewards();
    void didFinished();
    double getBeginDate() const { return window_.begin; }

    // --- Its items
    MiniMergeInventory* getInventoryData() const { return inventory_; }
    MiniMergeTilePage* getTilePageData() const { return page_; }
    void addItem(int itemLevel, int count);
    int getItemCount() const { return inventory_ ? inventory_->getItemCount() : 0; }
    bool checkProduceItem(int energy);                                      // whether a production drops one
    static void getOrderReward(double energy, int& itemLevel, int& count);  // of an order that costs so much
    void didUnlockItem(ItemID itemID, int itemLevel);
    int getUnlockedItemLevel() const { return unlockedLevel_; }

    // --- The book
    static const std::vector<ItemID>& getCollectionItemIDs();
    static int getItemMaxLevel(ItemID itemID) { return itemID == kItemMiniMerge ? 12 : 8; }
    bool checkItemCollection(ItemID itemID, int itemLevel, CollectionStatus status);  // only forwards
    CollectionStatus getItemCollection(ItemID itemID, int itemLevel) const;
    int getCollectedItemCount(ItemID itemID) const;
    int getUnclaimedItemCount(ItemID itemID) const;
    void getItemCollectionProgress(ItemID itemID, int& claimed, int& total) const;
    void getAllCollectionProgress(int& claimed, int& total) const;
    bool isItemFullCollected(ItemID itemID) const;
    bool isAllFullCollected() const;
    bool hasClaimedItemFullReward(ItemID itemID) const;
    bool canClaimItemFullReward(ItemID itemID);
    void didClaimItemFullReward(ItemID itemID);
    bool hasClaimedAllCollectionReward() const { return didClaimAll_; }
    bool canClaimAllCollectionReward();
    void didClaimAllCollectionReward();
    engine::Vector<Reward*> getCollectionItemRewards(ItemID itemID) const;
    engine::Vector<Reward*> getAllCollectionItemRewards() const;
    // These pay, and answer what was paid.
    engine::Vector<Reward*> claimCollectionItem(ItemID itemID, int itemLevel);
    engine::Vector<Reward*> claimItemFullReward(ItemID itemID);
    engine::Vector<Reward*> claimAllCollectionReward();
    engine::Vector<Reward*> getUnclimedRewards() const;

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    bool repair();  // answers whether an event runs
    int countOf(ItemID itemID, CollectionStatus from) const;
    void seedCollection();

    EventWindow window_;
    bool isFinished_ = true;
    bool canShowStart_ = false, canShowHelp_ = true;
    int orderLevel_ = 0;  // when it began
    engine::Ptr<MiniMergeInventory> inventory_;
    engine::Ptr<MiniMergeTilePage> page_;
    int unlockedLevel_ = 0;
    std::map<int, CollectionStatus> statuses_;  // by item index
    std::vector<ItemID> claimedChains_;
    bool didClaimAll_ = false;
};
