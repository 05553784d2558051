#pragma once

#include "common/SavedRecord.h"
#include "common/Times.h"
#include "engine/base/Ptr.h"
#include "engine/base/Vector.h"

class FlambeModeData;
class LeaderboardData;
class MergeEnergyBoostData;
class MergeEnergySaleData;
class MergeEnergyStoreData;
class MergeGuideManager;
class MergeInventoryData;
class MergeItemCollection;
class MergeOrderManager;
class MergeSaleData;
class MergeStoreData;
class MergeTempInventoryData;
class MergeTilePageData;
class PinataPartyData;
class ProduceItemPoolData;
class Reward;
enum MergeSaleType : int;

// The root of the merge game: its board, inventories, orders and level in one save file, and beside it the
// events and sales that have files of their own. Those are made and loaded when they are first asked for.
class MergeData : public SavedRecord {
public:
    static constexpr const char* kCoderKey_TilePageData = "1";
    static constexpr const char* kCoderKey_OrderManager = "5";
    static constexpr const char* kCoderKey_InventoryData = "6";
    static constexpr const char* kCoderKey_TempInventoryData = "8";
    static constexpr const char* kCoderKey_StoreData = "9";
    static constexpr const char* kCoderKey_EnergyStoreData = "10";
    static constexpr const char* kCoderKey_IsLocked = "a";
    static constexpr const char* kCoderKey_DontShowBubbleConfirm = "b";
    static constexpr const char* kCoderKey_OrderLevel = "c";
    static constexpr const char* kCoderKey_ProduceItemPoolData = "d";
    static constexpr const char* kCoderKey_LegacyRestaurantRewardMask = "e";

    MergeData();
    ~MergeData() override;
    bool save() override;  // the file of the game, then those beside it

    MergeTilePageData* getTilePageData();
    MergeInventoryData* getInventoryData() const { return inventory_; }
    MergeTempInventoryData* getTempInventoryData() const { return tempInventory_; }
    MergeOrderManager* getOrderManager() const { return orders_; }
    MergeStoreData* getStoreData() const { return store_; }
    MergeEnergyStoreData* getEnergyStoreData() const { return energyStore_; }
    ProduceItemPoolData* getProduceItemPoolData();

    MergeItemCollection* getItemCollection();
    MergeEnergySaleData* getEnergySaleData();
    const engine::Vector<MergeSaleData*>& getSales();  // all offers of a single product
    MergeSaleData* getSaleData(MergeSaleType type);
    MergeSaleData* getBeginSaleData();
    MergeSaleData* getClockSaleData();
    MergeSaleData* getCookSaleData();
    MergeEnergyBoostData* getEnergyBoostData();
    FlambeModeData* getFlambeModeData();
    LeaderboardData* getLeaderboardData();
    PinataPartyData* getPinataPartyData();
    MergeGuideManager* getGuideManager();

    int getOrderLevel() const { return orderLevel_; }
    void orderUpgrade(int level);
    void unlock();
    bool isActive();
    void setDontShowBubbleConfirm(bool dont);
    bool shouldShowBubbleConfirm();  // answers the reverse of its name: whether not to ask again today
    int getItemCount(int itemID, int itemLevel);

    std::vector<SavedRecord*> getRecords();  // with files beside this one, all loaded

    // What a cook level pays, less what old versions have paid already as rewards of restaurants.
    engine::Vector<Reward*> getCookLevelRewards(int cookLevel) const;
    engine::Vector<Reward*> getLegacyRestaurantRewards(int cookLevel, bool orHigher) const;
    bool migrateRestaurantRewards();
    // Gives the generators and cookware that the player's progress owes and that are nowhere to be found.
    void checkProgressItemRewards();

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    engine::Ptr<MergeInventoryData> inventory_;
    engine::Ptr<MergeTempInventoryData> tempInventory_;
    engine::Ptr<MergeOrderManager> orders_;
    engine::Ptr<MergeStoreData> store_;
    engine::Ptr<MergeEnergyStoreData> energyStore_;
    engine::Ptr<MergeTilePageData> page_;
    engine::Ptr<ProduceItemPoolData> producePools_;

    RecordList<MergeEnergySaleData, MergeEnergyBoostData, FlambeModeData, LeaderboardData, PinataPartyData,
               MergeItemCollection, MergeGuideManager>
        records_;
    engine::Vector<MergeSaleData*> sales_;

    int orderLevel_ = 1;
    bool isLocked_ = true;
    SavedMoment dontShowBubbleConfirm_;
    int legacyRewardMask_ = 0;  // a bit for each row of the old rewards; -1: not worked out yet
};
