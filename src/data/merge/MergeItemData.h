#pragma once

#include "common/MergeTilePos.h"
#include "config/MergeItemCfg.h"
#include "data/merge/MergeItemBasic.h"
#include "engine/base/Ptr.h"
#include "engine/base/Vector.h"

class MergeBubbleData;
class MergeDropItem;
class MergeItemBox;
class MergeItemCookware;
class MergeItemProduce;

enum ItemLockedLevel : int {
    kItemUnlocked = 0,
    kItemLockedMergeable = 1,  // frees itself by a merge
    kItemLocked = 2,           // becomes mergeable by a merge beside it
};

// What the board does with an item at the moment.
enum ItemStatus : int {
    kItemStatusIdle = 0,
    kItemStatusBusy = 1,  // an animation runs
    kItemStatusCleared = 2,
    kItemStatusDragged = 3,
};

using ItemTag = int;  // of a live event; 0 for none

// One item of the merge game, wherever it lies: on a board, in the inventory, in the reward queue, in a pot.
//
// Two items of the same id and level merge into one of the next level. Beyond that the tables say what an
// item can do, and the part for it is made when it is first asked for: a generator, a box or cookware. Any
// item may lie in a bubble.
//
// The item answers questions for whichever part it has: false, 0 or null without one. Who works with a part
// takes it: `pan->getCookwareData().startCook()`.
class MergeItemData : public tandrel2d::TDCoding {
public:
    using Items = engine::Vector<MergeItemData*>;

    static MergeItemData* create(ItemID itemID, int itemLevel);  // with a mark of its own

    explicit MergeItemData(tandrel2d::TDCodingMark* mark) : MergeItemData(mark, 0, 0) {}  // to be read
    MergeItemData(ItemID itemID, int itemLevel) : MergeItemData(nullptr, itemID, itemLevel) {}
    MergeItemData(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel, int areaUnlockLevel = 0,
                  ItemLockedLevel lockedLevel = kItemUnlocked);
    MergeItemData(tandrel2d::TDCodingMark* mark, const MergeItemCfg* cfg)
        : MergeItemData(mark, cfg ? cfg->getItemID() : 0, cfg ? cfg->getItemLevel() : 0) {}
    ~MergeItemData() override;

    // --- What it is
    ItemID getItemID() const { return itemID_; }
    int getItemLevel() const { return itemLevel_; }
    int getItemIndex() const;  // id and level in one number
    bool isValidItem() const { return itemID_ != 0 && itemLevel_ > 0; }
    bool isSameItem(const MergeItemData* other) const {
        return other && isSameItem(other->itemID_, other->itemLevel_);
    }
    bool isSameItem(ItemID itemID, int itemLevel) const {
        return itemID_ == itemID && itemLevel_ == itemLevel;
    }

    // By the id
    bool isItemCoin() const { return itemID_ == kItemCoin; }
    bool isItemEnergy() const { return itemID_ == kItemEnergy; }
    bool isItemDiamond() const { return itemID_ == kItemDiamond; }
    bool isItemCurrency() const { return isCurrency(itemID_); }
    bool isCanCollected() const { return isItemCurrency(); }
    bool isItemCapacityBubble() const { return itemID_ == kItemCapacityBubble; }
    bool isItemRainbow() const { return itemID_ == kItemRainbow; }
    bool isItemScissors() const { return itemID_ == kItemScissors; }
    bool isItemChoice() const { return isChoice(itemID_); }
    bool isItemChest() const { return isChest(itemID_); }
    bool isItemClock() const { return itemID_ == kItemClock; }
    bool isOfLeaderboard() const {
        return itemID_ == kItemLeaderboardIngredient || itemID_ == kItemLeaderboardDish;
    }

    // By the tables: all false for an item that they don't know
    bool isItemProduce() const;  // any generator
    bool isItemProduceMain() const;
    bool isItemBox() const;
    bool isItemIngredient() const;
    bool isItemDish() const;
    bool isItemCookware() const;
    bool isItemSpecial() const;
    bool isItemLiveOps() const { return getItemCategoryID() == kCategoryLiveOps; }

    MergeItemCfg* getItemCfg() const;  // null for an item that the tables don't know
    MergeItemGroupCfg* getItemGroupCfg() const;
    int getMaxLevel() const;
    bool isMaxLevel() const;
    int getWidth() const;  // in tiles
    int getHeight() const;
    ItemRarity getItemRarity() const;
    ItemCategoryID getItemCategoryID() const;
    int getItemDifficulty() const;
    ItemProduceType getItemProduceType() const;

    // --- Where it lies: row 0 and column 0 without a place
    MergeTilePos* getTilePos() const { return pos_; }
    int getRow() const { return pos_ ? pos_->getRow() : 0; }
    int getCol() const { return pos_ ? pos_->getCol() : 0; }
    int getTilePosKey() const { return pos_ ? pos_->getTilePosKey() : 0; }
    void setRow(int row) { setPos(row, getCol()); }
    void setCol(int col) { setPos(getRow(), col); }
    void setPos(int row, int col);
    void exchangeData(MergeItemData* other);  // the two change places

    // --- Locks
    int getAreaUnlockLevel() const { return areaUnlockLevel_; }  // the order level that opens its area
    ItemLockedLevel getItemLockedLevel() const { return lockedLevel_; }
    bool isLocked() const { return areaUnlockLevel_ != 0 || lockedLevel_ != kItemUnlocked; }
    void unlock();  // one step
    void unlockArea();
    void assignProduceItemPool();  // for a main generator that has come free

    // --- Merging and other changes of level. Called on the target; `other` is the dragged item.
    bool canMerge(MergeItemData* other);
    void mergeData(MergeItemData* other);  // only when they can merge
    void didMerge(MergeItemData* other);   // a level up, with what both have left
    void didSplit();                       // a level down
    void rollback(int levels);
    void didChange();  // becomes what it would have given
    void didAddBoostCapacity(int count);
    bool checkNewBubbleItem() const;  // rolls whether the merge gives a copy in a bubble

    // --- Giving new items: generators and boxes
    bool canProduce() { return !isItemBubble() && part().canProduce(); }
    MergeDropItem* produceNewItem() { return part().produceNewItem(); }
    void didProduce() { part().didProduce(); }
    bool isConsumeEnergy() { return part().isConsumeEnergy(); }
    bool canEnergyBoost();
    int getBoostCapacity() { return part().getBoostCapacity(); }
    int getTotalCapacity() { return part().getCapacity() + getBoostCapacity(); }
    bool isProduceEmpty();
    bool isResting();  // a generator that the player waits for

    // --- The timer that runs: the bubble's, else the part's
    int getRemainSeconds();
    float getRemainSecondsWithoutAccelerate();
    float getRemainPercentage() { return part().getRemainPercentage(); }
    int getAccelerateCost();  // cooking-boost points that finish it
    int getAccelerateDiamonds();

    bool isAccelerateModeActive() { return !isLocked() && part().isAccelerateModeActive(); }
    void checkFlambeMode();  // follows the fire, which burns for some cookware and main generators

    // --- Cooking
    const Items& getIngredientItems();
    MergeItemData* getDishItem();
    bool takesIngredients();  // cookware that neither cooks nor holds a dish
    bool isCooking();
    bool isCookDone();
    bool isCookwareEmpty();       // true too for an item that can't cook
    int getDishCookTime() const;  // asked of a dish

    // --- The bubble
    bool isItemBubble() const { return bubble_; }
    void setBubble(bool isBubble);
    int getBubbleDiamonds() const;

    // --- What it is worth, and where it may go
    int getSellPrice() const;  // in energy; -1 when the tables don't know it
    bool canSell() const;
    bool canDelete() const;
    int getCurrency() const;  // what a coin, a diamond … pays
    int getStoreCoins() const;
    bool canStoreToInventory();

    // --- Tools, choices and chests
    int getLimitedUses() const { return limitedUses_; }
    void decreaseUses() { increaseUses(-1); }
    void increaseUses(int count);
    const Items& getOptionsItems() const { return optionsItems_; }
    void setOptionsItems(const Items& items);
    void clearOptionsItems() { setOptionsItems({}); }
    const Items& getItemRewards() const { return itemRewards_; }
    void setItemRewards(const Items& items);
    MergeItemData* getRandomItemReward();  // takes one out
    const Items& getExtraRewards() const { return extraRewards_; }
    void addExtraRewards(const Items& items);
    void checkExtraRewards();  // adds those of its level
    MergeItemData* getRandomExtraReward();
    ItemTag getItemTag() const { return itemTag_; }
    void setItemTag(ItemTag tag);

    // --- What the board shows. Not saved.
    ItemStatus getStatus() const { return status_; }
    void setStatus(ItemStatus status) { status_ = status; }
    bool isChecked() const { return isChecked_; }
    void setChecked(bool isChecked) { isChecked_ = isChecked; }
    void markChecked() { setChecked(true); }
    void clearChecked() { setChecked(false); }
    bool isLiveOps() const { return isLiveOps_; }  // lies on the board of a live event
    void setLiveOps(bool isLiveOps) { isLiveOps_ = isLiveOps; }
    void markLiveOps() { setLiveOps(true); }
    void clearLiveOps() { setLiveOps(false); }

    // --- Its parts
    MergeItemProduce* getProduceData();  // null when the tables give it none
    MergeItemBox* getBoxData();
    MergeItemCookware& getCookwareData();  // of an item that can't cook: one that takes nothing

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    static constexpr const char* kCoderKey_ItemID = "1";
    static constexpr const char* kCoderKey_ItemLevel = "2";
    static constexpr const char* kCoderKey_LockedLevel = "3";
    static constexpr const char* kCoderKey_Produce = "4";
    static constexpr const char* kCoderKey_Box = "5";
    static constexpr const char* kCoderKey_Cookware = "6";
    static constexpr const char* kCoderKey_Bubble = "7";
    static constexpr const char* kCoderKey_AreaUnlockLevel = "8";
    static constexpr const char* kCoderKey_LimitedUses = "a";
    static constexpr const char* kCoderKey_OptionsItems = "b";
    static constexpr const char* kCoderKey_ItemRewards = "c";
    static constexpr const char* kCoderKey_ItemTag = "d";
    static constexpr const char* kCoderKey_ExtraRewards = "e";

    MergeItemBasic& part();  // the generator, box or cookware; never null
    bool isReadyToMerge();
    void setItemLevel(int itemLevel);
    void inheritCharges(MergeItemProduce* first, MergeItemProduce* second);
    Items copies(const Items& items) const;
    MergeItemData* takeRandom(Items& items);

    ItemID itemID_;
    int itemLevel_;
    int areaUnlockLevel_ = 0;
    ItemLockedLevel lockedLevel_ = kItemUnlocked;
    ItemStatus status_ = kItemStatusIdle;
    bool isChecked_ = false;
    bool isLiveOps_ = false;
    int limitedUses_ = 1;
    ItemTag itemTag_ = 0;
    engine::Ptr<MergeTilePos> pos_;
    mutable engine::Ptr<MergeItemCfg> cfg_;  // of this id and level, looked up once

    engine::Ptr<MergeItemProduce> produce_;
    engine::Ptr<MergeItemBox> box_;
    engine::Ptr<MergeItemCookware> cookware_;
    engine::Ptr<MergeBubbleData> bubble_;
    Items optionsItems_;  // of a choice
    Items itemRewards_;   // of a chest
    Items extraRewards_;  // of a live event's item
};
