#pragma once

#include <map>
#include <string>
#include <vector>

#include "common/Lists.h"
#include "common/MergeTilePos.h"
#include "common/Types.h"
#include "data/merge/MergeItemData.h"
#include "engine/base/Geometry.h"
#include "engine/base/Map.h"
#include "framework/coding/Changes.h"

class MergeTilePageCfg;

// One merge board: which item lies on which tile, and how many there are of each.
//
// Counts leave out what the player can't use yet: items in bubbles and locked ones.
class MergeTilePageData : public tandrel2d::TDCoding {
public:
    using Items = engine::Map<int, MergeItemData*>;                            // by the key of their tile
    using PreparedIngredients = std::map<int, std::vector<std::vector<int>>>;  // item indexes

    explicit MergeTilePageData(tandrel2d::TDCodingMark* mark)
        : MergeTilePageData(mark, kMergeMaxTileWidth, kMergeMaxTileHeight, false) {}

    bool init(MergeTilePageCfg* cfg);  // the items that a new board begins with
    virtual std::string getTileSpriteFramePrefix() const { return "MergeTile/"; }
    bool isLiveOps() const { return isLiveOps_; }

    // --- Tiles
    int getMaxTileWidth() const { return width_; }
    int getMaxTileHeight() const { return height_; }
    bool isTileActive(int row, int col) const;
    engine::Vec2 getTilePosition(int row, int col) const;   // the centre of a tile on the board
    MergeTilePos* getTilePos(engine::Vec2 position) const;  // may lie outside
    engine::Size getTilePageContentSize() const;

    // --- Items
    const Items& getItemDatas() const { return items_; }
    MergeItemData* getItemData(int key) const { return items_.find(key); }
    MergeItemData* getItemData(int row, int col) const;
    bool isTileEmpty(int row, int col) const { return !getItemData(row, col); }
    bool isBoardFull() const;
    void setItemData(MergeItemData* item);     // onto its own tile
    void removeItemData(MergeItemData* item);  // it lives on until the end of the frame
    void removeItemData(int key);
    void removeItemData(int row, int col);
    engine::Vector<MergeItemData*> removeItems(ItemID itemID);
    MergeItemData* createNewItemData(ItemID itemID, int itemLevel, int row, int col);  // not on the page yet
    void resetItemStatus();
    void clearItemTag(ItemTag tag);
    MergeItemData* getSelectedItem() const { return selectedItem_; }
    void setSelectedItem(MergeItemData* item) { selectedItem_ = item; }

    // --- Counts, by item index. Dishes still in their cookware are counted apart.
    int getItemCount(ItemID itemID, int itemLevel) const;
    int getCookingDishCount(ItemID itemID, int itemLevel) const;
    int getCookDoneDishCount(ItemID itemID, int itemLevel) const;
    const ItemCounts& getItemCountCache() const { return counts().items; }
    const ItemCounts& getCookingDishCountCache() const { return counts().cooking; }
    const ItemCounts& getCookDoneDishCountCache() const { return counts().cookDone; }
    int64_t getItemValue(ItemID itemID, int levelCap) const;  // in items of level 1; cap 0: all levels
    int getChargingMainProducerCount() const;
    bool hasRestingGenerator() const;
    int getBubbleItemCount() const { return counts().bubbles; }
    // Every change of a record does so by itself: only for dishes that have become ready meanwhile.
    static void reloadDishCountCache() { tandrel2d::didChange(); }

    // --- Free tiles; null when there is none
    MergeTilePos* getEmptyTilePos(bool isFromBottom) const;
    engine::Vector<MergeTilePos*> getEmptyTilePosList() const;
    // The nearest to a tile, which may be itself; `isWide` looks farther than its neighbours.
    MergeTilePos* getProductTilePos(int row, int col, bool isWide) const;
    MergeItemData* getGuideInventoryItem() const;  // one that the player may well put away

    // --- The one box that is being unlocked
    void setUnlockingBoxItem(MergeItemData* item);
    MergeItemData* getUnlockingBoxItem();
    bool checkUnlockingBoxItem() { return getUnlockingBoxItem(); }

    // --- Generators: the highest level that the player has had of each
    void setProduceItemLevel(ItemID itemID, int itemLevel);
    int getProduceItemLevel(ItemID itemID) const;
    const std::map<ItemID, int>& getProduceItemLevels() const { return produceItemLevels_; }

    // --- Offers that are free once
    bool canUseFreeProduceRefill(ItemID itemID, int itemLevel) const;
    int getProduceRefillDiamonds(MergeItemData* item) const;
    bool tryUseFreeProduceRefill(MergeItemData* item);
    bool canUseFreeCookingSpeedUp() const { return !didUseFreeCookingSpeedUp_; }
    bool tryUseFreeCookingSpeedUp();

    void checkAreaLock();  // opens the areas of the player's order level
    void checkFlambeMode();

    // --- Cookware and its ingredients
    // Each ingredient that waits in cookware, with the dishes which that cookware can still become.
    const PreparedIngredients& getCookwarePreparedIngredients() const;
    void updatePreparedIngredients() const { getCookwarePreparedIngredients(); }
    int getCookwarePreparedIngredientsCount(int itemIndex) const;
    // Where to point when the player picks up an ingredient: tiles of cookware, and kinds of it.
    std::vector<int> getPopRemindCookwarePosKeys(ItemID itemID, int itemLevel);
    std::vector<ItemID> getPossibleCookwareIDs(ItemID itemID, int itemLevel);

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

protected:
    MergeTilePageData(tandrel2d::TDCodingMark* mark, int width, int height, bool isLiveOps)
        : TDCoding(mark), width_(width), height_(height), isLiveOps_(isLiveOps) {}

private:
    static constexpr const char* kCoderKey_ItemDatas = "1";
    static constexpr const char* kCoderKey_UnlockingBoxItem = "3";
    static constexpr const char* kCoderKey_ProduceItemLevel = "4";
    static constexpr const char* kCoderKey_FreeRefillProduce602Level6Used = "5";
    static constexpr const char* kCoderKey_FreeRefillProduce601Level7Used = "6";
    static constexpr const char* kCoderKey_FreeCookingSpeedUpUsed = "7";

    bool isTileKey(int key) const;
    void place(MergeItemData* item, int key) const;
    struct Counts {
        ItemCounts items, cooking, cookDone;
        int bubbles = 0;
    };
    const Counts& counts() const;
    bool hasFreeRefill(MergeItemData* item) const;
    std::vector<int> bestCookware(MergeItemDishCfg* dish, ItemID itemID, int itemLevel) const;
    void readItem(const std::string& keyText, tandrel2d::TDCoder* record);

    int width_, height_;
    bool isLiveOps_;
    Items items_;
    engine::Ptr<MergeItemData> selectedItem_;
    engine::Ptr<MergeItemData> unlockingBox_;

    mutable tandrel2d::WorkedOut<Counts> counts_;
    mutable tandrel2d::WorkedOut<PreparedIngredients> preparedIngredients_;

    std::map<ItemID, int> produceItemLevels_;
    bool didUseFreeRefill602_ = false;
    bool didUseFreeRefill601_ = false;
    bool didUseFreeCookingSpeedUp_ = false;
};
