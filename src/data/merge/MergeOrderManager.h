#pragma once

#include <map>
#include <vector>

#include "data/merge/MergeOrderData.h"
#include "framework/coding/Changes.h"

class MergeItemData;
class MergeItemDishCfg;
class MergeTilePageData;

// The customers' orders: which are open, what they need, and when the order level rises. The level itself is
// kept by MergeData.
//
// The sources: _Creation (new orders), _Needs (what is missing, for marks and hints), _Supply (what chance
// should rather give), _Leaderboard (orders of that event), _Events (what live events pay beside).
class MergeOrderManager : public tandrel2d::TDCoding {
public:
    static constexpr const char* kCoderKey_OrderDatas = "1";
    static constexpr const char* kCoderKey_FinishedOrderIDs = "2";
    static constexpr const char* kCoderKey_OrderConfigVersion = "3";

    using Orders = engine::Vector<MergeOrderData*>;
    using ItemIndexes = std::vector<int>;
    using Counts = std::map<int, int>;               // by item index
    using Dishes = std::map<int, std::vector<int>>;  // those that need an ingredient, by its item index
    using PreparedIngredients = std::map<int, std::vector<std::vector<int>>>;
    using OrderEnergies = std::map<MergeOrderData*, double>;

    using TDCoding::TDCoding;

    // --- The open orders
    const Orders& getOrderDatas() const {
        needs();  // and how far the player is with each
        return orders_;
    }
    bool hasMultipleOrders() const { return orders_.size() > 1; }
    bool isMainOrderDidFinished(int orderID) const;
    int getCurrentLevelOrderCount() const;
    int getFinishedOrderCount() const;
    bool isBeginOrdersDone() const;  // the first four of all

    // --- Serving
    bool canSubmitOrder(MergeOrderData* order) const;
    // Takes a served order off the list and tells everybody; answers the season points that it earned. Who
    // serves pays: main orders before, leaderboard orders only after they were accepted.
    int onOrderDidSubmited(MergeOrderData* order, bool* isAccepted);
    void clearLeaderboardOrders();

    // --- The order level
    bool checkUpgrade() const;
    void upgradeOrderLevel(int level);
    // Some levels wait for a restaurant, as long as the player can pay its next step without new orders.
    bool isOrderLocked() const;
    int getOrderLockRestaurantID() const;
    int getOrderLockBuildTimes() const;
    bool migrateOrderConfig();

    // --- New orders
    Orders checkNewOrders();
    Orders checkLeaderboardOrders();
    void addNewOrder(MergeOrderData* order);
    RoleID getRandomRoleID() const;

    // --- What they need, counted when it is first asked for after a change
    void updateOrderItemIndexs() const { needs(); }
    // Of which there is at least one, and of orders that are complete.
    const ItemIndexes& getCheckedItemIndexs() const { return needs().checked; }
    const ItemIndexes& getAllCheckedItemIndexs() const { return needs().allChecked; }
    const ItemIndexes& getProduceHintItemIndexs() const { return needs().produceHints; }
    bool isCheckedItemIndex(ItemID itemID, int itemLevel) const;
    bool isAllCheckedItemIndex(ItemID itemID, int itemLevel) const;
    int getTotalItemCount(int itemIndex) const;
    bool isNeededIngredientIndex(ItemID itemID, int itemLevel) const;
    ItemIndexes getUncookedDishIndexs(ItemID itemID, int itemLevel) const;
    engine::Vector<MergeItemDishCfg*> getUncookedDishCfgs(ItemID itemID, int itemLevel) const;
    std::vector<ItemID> getRequiredCookwareIDs(ItemID itemID, int itemLevel) const;
    int getMergeHintRequiredCount(ItemID itemID, int itemLevel) const;
    bool isNeededDish(ItemID itemID, int itemLevel) const;
    bool isOrderDish(ItemID itemID, int itemLevel) const;
    bool isChangedItemEnough(ItemID itemID) const;

    // --- What boxes, choices and the store should rather give
    ItemID getDropIngredientItemID(bool isRare, int level);
    ItemIndexes getChoiceIngredientItemIndexes(const std::vector<int>& levels);  // 0: nothing fits
    ItemIndexes getStoreItemIndexPool();
    std::vector<ItemID> getProduceItems() const;
    OrderEnergies getOrderEnergyConsumes();  // that each incomplete order still costs
    MergeOrderData* getOrderWithMinEnergyConsume(bool isLeaderboardOnly);
    double getOrderEstimatedEnergyConsume(const MergeOrderData* order) const;  // 0: not known
    double getOrderItemEstimatedEnergyConsume(ItemID itemID, int itemLevel,
                                              int depth = 0) const;  // -1: not known
    static int getMaxDropItemLevel(int count, int maxLevel);

    // --- What live events pay
    void updateLiveOpsReward();
    void updateLiveOpsReward(MergeOrderData* order) const;
    void createItemRewards(MergeTilePageData* page, engine::Vector<MergeItemData*>& items, int maxCount,
                           int difficulty, int maxItemDifficulty) const;

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    Orders checkMainOrders();
    bool canPayNextBuildStep() const;

    // --- What they need
    struct Needs {
        ItemIndexes checked, allChecked, produceHints;
        Dishes uncooked;  // dishes to be cooked that no prepared cookware covers
    };
    const Needs& needs() const;
    Needs countNeeds() const;
    Counts countTotals() const;
    Dishes checkRemindIngredients(const Counts& dishNeeds) const;
    void checkIntermediateDishes(Dishes level, Dishes& ingredients, const PreparedIngredients& prepared,
                                 Counts& cache, Dishes& uncooked) const;
    ItemIndexes checkProduceHints(const Dishes& uncooked) const;
    bool isIntermediateOrderDish(const MergeItemDishCfg* dish, ItemID itemID, int itemLevel,
                                 int depth = 0) const;
    static bool checkedChangedItem(int level, int64_t need, std::map<int, int64_t>& held);
    int getNeededCountByCache(int count, int itemIndex, Counts& cache) const;
    int getNeededCountWithLowerItems(int count, ItemID itemID, int& level, Counts& cache) const;

    // --- From an order down to raw ingredients
    struct OrderLack;
    struct SupplyWalk;  // what is known on the way
    static int getNeededCountWithCookwareIngredients(int count, int ingredient, int dish,
                                                     PreparedIngredients& prepared);
    double getItemConsume(ItemID itemID, int itemLevel, int depth = 0) const;
    void checkOrderItem(SupplyWalk& walk, int itemIndex, int count, double energySoFar, int depth) const;
    std::vector<OrderLack> getLacks() const;  // of incomplete orders, the cheapest first

    Orders orders_;
    std::vector<int> finished_;  // ids of this level's orders, as served
    int configVersion_ = kOrderConfigVersion;

    // Worked out, not saved.
    mutable tandrel2d::WorkedOut<Counts> totals_;  // held, cooking and cooked
    mutable tandrel2d::WorkedOut<Needs> needs_;

    static constexpr int kOrderConfigVersion = 1013;
};
