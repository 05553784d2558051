#pragma once

#include <map>

#include "config/CookLevelCfg.h"
#include "config/LeaderboardCfg.h"
#include "config/MergeConstant.h"
#include "config/MergeItemCfg.h"
#include "config/MergeItemRarityCfg.h"
#include "config/MergeOrderCfg.h"
#include "config/MergeOrderDifficulty.h"
#include "config/MergeTilePageCfg.h"
#include "config/ProduceItemPoolCfg.h"
#include "engine/base/Number.h"

// The tables of the merge game: items, orders, levels, boards. Whoever asks for something that they lack gets
// null, 0 or an empty list.
class MergeConfig : public engine::Ref {
public:
    static constexpr const char* kConfigKey_MergeItemRarity = "MergeItemRarity";
    static constexpr const char* kConfigKey_MergeItemCfg = "MergeItemCfg";
    static constexpr const char* kConfigKey_MergeOrderCfg = "MergeOrderCfg";
    static constexpr const char* kConfigKey_MergeTilePage = "MergeTilePage";
    static constexpr const char* kConfigKey_MiniMergeTilePage = "MiniMergeTilePage";
    static constexpr const char* kConfigKey_MergeItemDifficulty = "MergeItemDifficulty";
    static constexpr const char* kConfigKey_MergeOrderDifficulty = "MergeOrderDifficulty";
    static constexpr const char* kConfigKey_CookLevelCfg = "CookLevel";
    static constexpr const char* kConfigKey_ProduceItemPool = "ProduceItemPool";

    static MergeConfig* shareInstance();  // loads at the first call

    bool init();        // loads again; a table that the file lacks stays as it is
    void initConfig();  // takes the sizes for the screen that the game runs on
    float getTileSize() const { return tileSize_; }
    float getBoardBorderWidth() const { return boardBorder_; }

    // --- Items.
    MergeItemGroupCfg* getItemGroupCfg(ItemID itemID) const { return itemGroups_.find(itemID); }
    MergeItemTypeCfg* getItemTypeCfg(ItemID itemID) const;
    MergeItemCfg* getItemCfg(ItemID itemID, int itemLevel) const;
    MergeItemProduceCfg* getProduceCfg(ItemID itemID, int itemLevel) const;
    MergeItemBoxCfg* getBoxCfg(ItemID itemID, int itemLevel) const;
    MergeItemCookwareCfg* getCookwareCfg(ItemID itemID, int itemLevel) const;
    MergeItemDishCfg* getDishCfg(ItemID itemID, int itemLevel) const;
    const engine::Vector<MergeItemDishCfg*>& getDishCfgs(ItemID cookwareID) const;
    int getItemMaxLevel(ItemID itemID) const;
    ItemRarity getItemRarity(ItemID itemID, int itemLevel) const;
    ItemCategoryID getItemCategoryID(ItemID itemID, int itemLevel) const;
    ItemProduceType getItemProduceType(ItemID itemID, int itemLevel) const;
    MergeItemRarityCfg* getItemRarityCfg(ItemRarity rarity) const { return rarities_.find(rarity); }
    ProduceItemPoolCfg* getProduceItemPoolCfg(ItemID itemID) const { return producePools_.find(itemID); }
    // The generator that drops an item: as a whole, and the level that counts, which is the lowest that drops
    // it for main generators and the highest for all others.
    MergeItemGroupCfg* getItemProduceByGroupCfg(ItemID itemID) const;
    MergeItemCfg* getItemProduceByItemCfg(ItemID itemID) const;
    std::vector<ItemID> getCollectionItemIDsByType(ItemCategoryID category) const;  // ascending
    bool isCommonIngredient(ItemID itemID) const { return isIngredientOf(kRarityCommon, itemID); }
    bool isRareIngredient(ItemID itemID) const { return isIngredientOf(kRarityRare, itemID); }

    // --- Prices.
    int getItemStoreCoins(ItemID itemID, int itemLevel) const;
    int getItemStoreCoins(int itemIndex) const;
    int getItemBubbleDiamonds(ItemID itemID, int itemLevel) const;
    int getItemBubbleRate(ItemID itemID, int itemLevel) const;
    int getItemAccelerateCost(float seconds) const;     // cooking-boost points that end a timer
    int getItemAccelerateDiamond(float seconds) const;  // diamonds that end it
    int getInventoryUnlockDiamonds(int slot) const;

    // --- Orders and levels.
    const engine::Vector<MergeOrderCfg*>& getOrderCfgs(int orderLevel) const;
    int getMaxOrderLevel() const { return orders_.empty() ? 0 : orders_.rbegin()->first; }
    MergeItemDifficulty* getItemDifficulty() const { return itemDifficulty_; }
    int getItemDifficulty(ItemID itemID, int itemLevel) const;
    int getItemDifficulty(int itemIndex) const;
    std::vector<int> getOrderItemLevels(ItemID itemID, OrderDifficulty difficulty) const;  // that suit it
    MergeOrderDifficulty* getOrderDifficulty(OrderDifficulty difficulty) const;
    MergeOrderDifficultyOption* getOrderDifficultyOption(OrderDifficulty difficulty) const;  // drawn
    CookLevelCfg* getCookLevelCfg(int level) const { return cookLevels_.find(level); }
    CookLevelCfg::CombeMode getCombeModeForCookLevel(int level) const;
    LeaderboardCfg* getLeaderboardCfg() const { return leaderboard_; }

    MergeTilePageCfg* getTilePageCfg() const { return tilePage_; }
    MergeTilePageCfg* getMiniMergeTilePageCfg() const { return miniMergeTilePage_; }

    // One number for an item with its level, which saves know, and one for an order with its level.
    static int getItemIndex(ItemID itemID, int itemLevel) {
        return engine::saturate<int>(int64_t{itemID} * kItemFactor + itemLevel);  // of a damaged save too
    }
    static ItemID getItemID(int itemIndex) { return itemIndex / kItemFactor; }
    static int getItemLevel(int itemIndex) { return itemIndex % kItemFactor; }
    static int getOrderIndex(int orderLevel, int number) { return orderLevel * kOrderFactor + number; }
    static int getOrderID(int orderIndex) { return orderIndex / kOrderFactor; }  // the order level
    static int getOrderSequence(int orderIndex) { return orderIndex % kOrderFactor; }

    double getNowTimestamp(bool isLocal) const;

    // --- Each reads one table; null changes nothing. Tests give them small tables.
    void decrypt();
    void parseLeaderboardCfg(const tandrel2d::TDDictionary* cfg, const tandrel2d::TDArray* mainPrices,
                             const tandrel2d::TDArray* subPrices);
    void parseItemRarity(const tandrel2d::TDArray* table);
    void parseItemCfg(const tandrel2d::TDArray* table);
    void parseTilePageCfg(const tandrel2d::TDArray* table);
    void parseMiniMergeTilePageCfg(const tandrel2d::TDArray* table);
    void parseItemDifficulty(const tandrel2d::TDArray* table);
    void parseProduceItemPoolCfg(const tandrel2d::TDArray* table);
    void parseOrderDifficulty(const tandrel2d::TDDictionary* table);
    void parseOrderCfg(const tandrel2d::TDDictionary* table);
    void parseOrderCookLevelCfg(const tandrel2d::TDArray* table);

private:
    static constexpr int kItemFactor = 10000;
    static constexpr int kOrderFactor = 100;

    bool isIngredientOf(ItemRarity rarity, ItemID itemID) const;
    void linkGenerators();
    void sortItems();

    engine::Ptr<LeaderboardCfg> leaderboard_;
    float tileSize_ = 0, boardBorder_ = 0;
    engine::Map<ItemRarity, MergeItemRarityCfg*> rarities_;
    engine::Map<ItemID, MergeItemGroupCfg*> itemGroups_;
    std::map<ItemCategoryID, std::vector<ItemID>> itemIDsByCategory_;
    std::map<ItemID, engine::Vector<MergeItemDishCfg*>> dishesByCookware_;
    std::map<int, engine::Vector<MergeOrderCfg*>> orders_;  // by order level
    engine::Ptr<MergeTilePageCfg> tilePage_, miniMergeTilePage_;
    engine::Ptr<MergeItemDifficulty> itemDifficulty_;
    engine::Map<int, MergeOrderDifficulty*> orderDifficulties_;
    engine::Map<int, CookLevelCfg*> cookLevels_;
    engine::Map<ItemID, ProduceItemPoolCfg*> producePools_;
};
