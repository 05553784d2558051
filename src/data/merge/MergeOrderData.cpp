#include "data/merge/MergeOrderData.h"

#include <algorithm>
#include <cmath>

#include "common/Records.h"
#include "config/Reward.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeTilePageData.h"

using namespace engine;
using namespace tandrel2d;

MergeOrderData::MergeOrderData(TDCodingMark* mark, const MergeOrderCfg* cfg) : TDCoding(mark) {
    if (!cfg) return;
    orderID_ = cfg->getOrderID();
    orderLevel_ = cfg->getOrderLevel();
    roleID_ = cfg->getRoleID();
    for (const MergeOrderItem* item : cfg->getOrderItems())
        items_.append(make<MergeOrderItem>(codingMark, item->getItemID(), item->getItemLevel(), 1));
    addConfiguredRewards(cfg);
}

void MergeOrderData::addConfiguredRewards(const MergeOrderCfg* cfg) {
    for (const MergeOrderReward* reward : cfg->getOrderRewards())
        addOrderReward(make<MergeOrderReward>(codingMark, reward->getRewardType(), reward->getCount(),
                                              reward->getItemID(), reward->getItemLevel()));
    createCoinsReward(cfg->getRewardCoins());
}

void MergeOrderData::syncMainOrderConfig(const MergeOrderCfg* cfg) {
    if (!cfg || type_ != kOrderMain) return;
    items_.clear();
    for (const MergeOrderItem* item : cfg->getOrderItems())
        items_.append(make<MergeOrderItem>(codingMark, item->getItemID(), item->getItemLevel(),
                                           item->getRequiredCount()));
    Rewards ofEvents;
    for (MergeOrderReward* reward : rewards_)
        if (reward->getRewardType() != kOrderRewardCoins && reward->getRewardType() != kOrderRewardItem)
            ofEvents.append(reward);
    rewards_.clear();
    addConfiguredRewards(cfg);
    rewards_.append(ofEvents);
    status_ = kOrderIncomplete;
    dataChanged();
}

// --- What it asks for

void MergeOrderData::addOrderItems(MergeOrderItem* item) {
    if (!item) return;
    items_.append(item);
    sortItems();
    dataChanged();
}

void MergeOrderData::sortItems() {
    const auto key = [](const MergeOrderItem* item) {
        return int64_t{item->getItemID()} * 100 + item->getItemLevel();
    };
    items_.sort([key](const MergeOrderItem* a, const MergeOrderItem* b) { return key(a) < key(b); });
}

int MergeOrderData::getOrderItemCount(ItemID itemID, int itemLevel) const {
    int count = 0;
    for (const MergeOrderItem* item : items_)
        count += item->getItemID() == itemID && item->getItemLevel() == itemLevel;
    return count;
}

int MergeOrderData::getOrderItemDifficulty() const {
    int difficulty = 0;
    for (const MergeOrderItem* item : items_) difficulty = addAmounts(difficulty, item->getItemDifficulty());
    return difficulty;
}

void MergeOrderData::recount(const MergeTilePageData& page, const MergeInventoryData& inventory) {
    if (isServed()) return;
    bool isCovered = true, isPresent = true;
    for (int i = 0; i < items_.size(); ++i) {
        MergeOrderItem* const item = items_[i];
        const ItemID id = item->getItemID();
        const int level = item->getItemLevel(), required = item->getRequiredCount();
        int64_t available = page.getItemCount(id, level) + inventory.getItemCount(id, level);
        // Equal items before this one take their share.
        for (int before = 0; before < i; ++before)
            if (items_[before]->getItemID() == id && items_[before]->getItemLevel() == level)
                available -= items_[before]->getRequiredCount();
        available = std::clamp<int64_t>(available, 0, required);

        item->setCount(static_cast<int>(available));
        item->setCookDoneCount(page.getCookDoneDishCount(id, level));
        item->setCookingCount(page.getCookingDishCount(id, level));
        isCovered &= !item->isNeedMore();
        isPresent &= available == required;
    }
    for (MergeOrderItem* item : items_) item->setAllChecked(isPresent);
    status_ = isPresent ? kOrderReady : isCovered ? kOrderCooking : kOrderIncomplete;
}

// --- What it pays

MergeOrderData::Rewards MergeOrderData::getOrderRewards() const {
    Rewards rewards;
    for (MergeOrderReward* reward : rewards_)
        if (reward->getRewardType() != kOrderRewardItem || Reward::canRewardItem(reward->getItemID()))
            rewards.append(reward);
    return rewards;
}

int MergeOrderData::getRewardCount(OrderRewardType type) const {
    for (const MergeOrderReward* reward : rewards_)
        if (reward->getRewardType() == type) return reward->getCount();
    return 0;
}

void MergeOrderData::addOrderReward(MergeOrderReward* reward) {
    if (!reward) return;
    rewards_.append(reward);
    dataChanged();
}

void MergeOrderData::createCoinsReward(int coins) {
    if (coins == 0)
        for (const MergeOrderItem* item : items_) coins = addAmounts(coins, item->getCashReward());
    if (coins >= 1) addOrderReward(make<MergeOrderReward>(codingMark, kOrderRewardCoins, coins));
}

void MergeOrderData::replaceReward(OrderRewardType type, MergeOrderReward* reward) {
    for (int i = rewards_.size() - 1; i >= 0; --i) {
        if (rewards_[i]->getRewardType() != type) continue;
        rewards_.removeAt(i);
        dataChanged();
    }
    addOrderReward(reward);
}

void MergeOrderData::setPinataPartyReward(int points) {
    const Ptr<MergeOrderReward> reward =
        points >= 1 ? make<MergeOrderReward>(codingMark, kOrderRewardPinataParty, points) : nullptr;
    replaceReward(kOrderRewardPinataParty, reward);
}

void MergeOrderData::setSeasonPassReward(int points) {
    if (getRewardCount(kOrderRewardSeasonPass) == points) return;
    const Ptr<MergeOrderReward> reward =
        points >= 1 ? make<MergeOrderReward>(codingMark, kOrderRewardSeasonPass, points) : nullptr;
    replaceReward(kOrderRewardSeasonPass, reward);
}

void MergeOrderData::setMiniMergeReward(int itemLevel, int count) {
    const bool isReal = itemLevel >= 1 && count >= 1;
    const Ptr<MergeOrderReward> reward =
        isReal ? make<MergeOrderReward>(codingMark, kOrderRewardMiniMerge, count, kItemMiniMerge, itemLevel)
               : nullptr;
    replaceReward(kOrderRewardMiniMerge, reward);
}

// --- Its customer, and its place on the leaderboard

void MergeOrderData::setOrderRoleID(RoleID role) {
    roleID_ = role;
    dataChanged();
}

void MergeOrderData::setPanelPriority(int priority) {
    if (panelPriority_ == priority) return;
    panelPriority_ = priority;
    dataChanged();
}

void MergeOrderData::setLeaderboardContext(int round, int group, int sequence) {
    round_ = round;
    group_ = group;
    sequence_ = sequence;
    dataChanged();
}

void MergeOrderData::setLeaderboardEnergy(double energy) {
    energy_ = energy;
    dataChanged();
}

// --- Saving

void MergeOrderData::encodeWithCoder(TDCoder* coder) {
    if (isLeaderboardOrder()) {
        coder->encodeIntForKey(round_, kCoderKey_LeaderboardRound);
        coder->encodeIntForKey(group_, kCoderKey_LeaderboardGroup);
        coder->encodeIntForKey(sequence_, kCoderKey_LeaderboardSequence);
        coder->encodeDoubleForKey(energy_, kCoderKey_LeaderboardEnergy);
    }
    coder->encodeIntForKey(orderID_, kCoderKey_ID);
    coder->encodeIntForKey(roleID_, kCoderKey_RoleID);
    coder->encodeIntForKey(type_, kCoderKey_Type);
    coder->encodeIntForKey(orderLevel_, kCoderKey_OrderLevel);
    coder->encodeIntForKey(panelPriority_, kCoderKey_PanelPriority);
    if (difficulty_ != kOrderDifficultyNone) coder->encodeIntForKey(difficulty_, kCoderKey_Difficulty);
    if (!items_.empty()) encodeRecords(coder, items_, kCoderKey_OrderItems);
    if (!rewards_.empty()) encodeRecords(coder, rewards_, kCoderKey_OrderRewards);
}

void MergeOrderData::initWithCoder(TDCoder* coder) {
    round_ = decodeAmount(coder, kCoderKey_LeaderboardRound);
    group_ = decodeAmount(coder, kCoderKey_LeaderboardGroup);
    sequence_ = decodeAmount(coder, kCoderKey_LeaderboardSequence);
    energy_ = coder->decodeDoubleForKey(kCoderKey_LeaderboardEnergy, 0);
    if (!std::isfinite(energy_)) energy_ = 0;
    orderID_ = coder->decodeIntForKey(kCoderKey_ID, 0);
    roleID_ = decodeAmount(coder, kCoderKey_RoleID);
    type_ = static_cast<OrderType>(coder->decodeIntForKey(kCoderKey_Type, kOrderMain));
    orderLevel_ = coder->decodeIntForKey(kCoderKey_OrderLevel, 0);
    panelPriority_ = coder->decodeIntForKey(kCoderKey_PanelPriority, 0);
    difficulty_ =
        static_cast<OrderDifficulty>(coder->decodeIntForKey(kCoderKey_Difficulty, kOrderDifficultyNone));
    items_.clear();
    for (MergeOrderItem* item : decodeRecords<MergeOrderItem>(coder, kCoderKey_OrderItems, codingMark))
        if (item->getItemID() != 0 && item->getItemLevel() > 0) items_.append(item);
    sortItems();
    rewards_ = decodeRecords<MergeOrderReward>(coder, kCoderKey_OrderRewards, codingMark);
}
