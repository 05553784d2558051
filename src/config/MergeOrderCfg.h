/*
 * Describes an order as the table gives it: who asks, what for, what must come before and what it
 * pays. The constructor sets every field and there are no setters. The list getters return
 * references into the order, so they are good only while the order itself is alive.
 */
#pragma once

#include <vector>

#include "config/MergeOrderItem.h"
#include "config/MergeOrderReward.h"
#include "engine/base/Vector.h"

namespace tandrel2d {
class TDDictionary;
}

using RoleID = int;  // a customer, 1 to 8; 0: any

// One order of an order level.
class MergeOrderCfg : public engine::Ref {
public:
    MergeOrderCfg(int orderLevel, const tandrel2d::TDDictionary* cfg);

    int getOrderLevel() const { return orderLevel_; }
    int getOrderID() const { return orderID_; }
    RoleID getRoleID() const { return roleID_; }
    const std::vector<int>& getPreOrderIDs() const { return preOrderIDs_; }          // to be served before
    const engine::Vector<MergeOrderItem*>& getOrderItems() const { return items_; }  // by id and level
    int getRewardCoins() const { return rewardCoins_; }
    const engine::Vector<MergeOrderReward*>& getOrderRewards() const { return rewards_; }

private:
    int orderLevel_;
    int orderID_;
    std::vector<int> preOrderIDs_;
    RoleID roleID_;
    engine::Vector<MergeOrderItem*> items_;
    int rewardCoins_;
    engine::Vector<MergeOrderReward*> rewards_;
};
