#pragma once

#include "config/MergeOrderCfg.h"
#include "framework/coding/TDCoding.h"

class MergeInventoryData;
class MergeTilePageData;

enum OrderType : int {
    kOrderMain = 1,
    kOrderLeaderboard = 3,
    kOrderLeaderboardSpecial = 4,  // asks for the event's own dish
};

// How far the player is with an order. The order manager counts.
enum OrderStatus : int {
    kOrderIncomplete = 0,  // something must still be produced
    kOrderCooking = 1,     // all is there or cooks
    kOrderReady = 2,
    kOrderServed = 3,
};

// What one customer asks for and pays.
class MergeOrderData : public tandrel2d::TDCoding {
public:
    static constexpr const char* kCoderKey_ID = "1";
    static constexpr const char* kCoderKey_Type = "2";
    static constexpr const char* kCoderKey_Difficulty = "3";
    static constexpr const char* kCoderKey_OrderItems = "4";
    static constexpr const char* kCoderKey_OrderRewards = "5";
    static constexpr const char* kCoderKey_RoleID = "6";
    static constexpr const char* kCoderKey_OrderLevel = "7";
    static constexpr const char* kCoderKey_PanelPriority = "8";
    static constexpr const char* kCoderKey_LeaderboardRound = "9";
    static constexpr const char* kCoderKey_LeaderboardGroup = "a";
    static constexpr const char* kCoderKey_LeaderboardSequence = "b";
    static constexpr const char* kCoderKey_LeaderboardEnergy = "c";

    using Items = engine::Vector<MergeOrderItem*>;
    using Rewards = engine::Vector<MergeOrderReward*>;

    explicit MergeOrderData(tandrel2d::TDCodingMark* mark) : TDCoding(mark) {}
    MergeOrderData(tandrel2d::TDCodingMark* mark, const MergeOrderCfg* cfg);
    MergeOrderData(tandrel2d::TDCodingMark* mark, int orderID, OrderDifficulty difficulty, OrderType type)
        : TDCoding(mark), orderID_(orderID), type_(type), difficulty_(difficulty) {}

    int getOrderID() const { return orderID_; }  // of its level
    OrderType getOrderType() const { return type_; }
    bool isLeaderboardOrder() const {
        return type_ == kOrderLeaderboard || type_ == kOrderLeaderboardSpecial;
    }
    OrderDifficulty getOrderDifficulty() const { return difficulty_; }
    int getOrderLevel() const { return orderLevel_; }
    OrderStatus getStatus() const { return status_; }
    void setStatus(OrderStatus status) { status_ = status; }
    bool isServed() const { return status_ == kOrderServed; }
    // Counts what the player has of it, and how far that leads.
    void recount(const MergeTilePageData& page, const MergeInventoryData& inventory);

    const Items& getOrderItems() const { return items_; }
    void addOrderItems(MergeOrderItem* item);
    int getOrderItemCount(ItemID itemID, int itemLevel) const;  // entries, not pieces
    int getOrderItemDifficulty() const;

    Rewards getOrderRewards() const;  // without items that the player may not get
    int getRewardCount(OrderRewardType type) const;
    void addOrderReward(MergeOrderReward* reward);
    void createCoinsReward(int coins);  // 0: as much as its items are worth
    // What live events pay beside; 0 takes it away.
    void setPinataPartyReward(int points);
    void setSeasonPassReward(int points);
    void setMiniMergeReward(int itemLevel, int count);

    void syncMainOrderConfig(const MergeOrderCfg* cfg);  // after a change of the tables

    // The customer, and the place in the row.
    RoleID getOrderRoleID() const { return roleID_; }
    void setOrderRoleID(RoleID role);
    int getPanelPriority() const { return panelPriority_; }
    void setPanelPriority(int priority);

    int getLeaderboardRound() const { return round_; }
    int getLeaderboardGroup() const { return group_; }
    int getLeaderboardSequence() const { return sequence_; }
    void setLeaderboardContext(int round, int group, int sequence);
    double getLeaderboardEnergy() const { return energy_; }
    void setLeaderboardEnergy(double energy);

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    void sortItems();
    void addConfiguredRewards(const MergeOrderCfg* cfg);
    void replaceReward(OrderRewardType type, MergeOrderReward* reward);  // null: none

    int orderID_ = 0;
    OrderType type_ = kOrderMain;
    OrderDifficulty difficulty_ = kOrderDifficultyNone;
    OrderStatus status_ = kOrderIncomplete;
    int orderLevel_ = 0;
    int round_ = 0, group_ = 0, sequence_ = 0;
    double energy_ = 0;
    RoleID roleID_ = 0;
    int panelPriority_ = 0;
    Items items_;
    Rewards rewards_;
};
