#pragma once

#include <string>
#include <string_view>

#include "common/Types.h"
#include "engine/base/Vector.h"
#include "framework/coding/TDCoding.h"

namespace tandrel2d {
class TDDictionary;
}

// What the player receives: an amount, or so many items of one level. Tables write it as "type_count" or
// "type_count_item_level". UserData::addReward pays it.
class Reward : public tandrel2d::TDCoding {
public:
    static Reward* create() { return create(kRewardNone, 0); }
    static Reward* create(RewardType type, int count) { return create(type, count, 0, 0); }
    static Reward* create(RewardType type, int count, ItemID itemID, int itemLevel);
    static Reward* create(const Reward* other);
    static Reward* create(const std::string& text);                    // null for an empty text
    static Reward* create(const tandrel2d::TDDictionary* dictionary);  // type and count only

    Reward() = default;
    Reward(RewardType type, int count, ItemID itemID = 0, int itemLevel = 0)
        : type_(type), count_(count), itemID_(itemID), itemLevel_(itemLevel) {}

    RewardType getType() const { return type_; }
    int getCount() const { return count_; }
    void setCount(int count) { count_ = count; }
    ItemID getItemID() const { return itemID_; }
    void setItemID(ItemID itemID) { itemID_ = itemID; }
    int getItemLevel() const { return itemLevel_; }
    void setItemLevel(int itemLevel) { itemLevel_ = itemLevel; }
    bool isSameKind(const Reward* other) const;  // all but the count

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

    // A list of a table, separated by "|" or, without one, by ";". What pays nothing is left out.
    static engine::Vector<Reward*> parseRewards(std::string_view text);
    // A list of items alone, "item_level" or "item_level_count" each.
    static engine::Vector<Reward*> parseItems(std::string_view text);

    // New rewards, sorted by type: one for each type, and for each item and level.
    static engine::Vector<Reward*> combineRewards(const engine::Vector<Reward*>& rewards);
    // Adds to the first reward of the same kind, or appends a copy: the list keeps its order.
    static void addUpRewards(engine::Vector<Reward*>& sum, const engine::Vector<Reward*>& rewards);

    // Whether the player may get this item at all; one group of the first A/B test gets no capacity bubbles.
    static bool canRewardItem(ItemID itemID);

    // For logs only.
    static std::string getRewardName(RewardType type);
    std::string getRewardName() const { return getRewardName(type_); }
    static std::string getRewardInfo(RewardType type, int count);

private:
    RewardType type_ = kRewardNone;
    int count_ = 0;
    ItemID itemID_ = 0;
    int itemLevel_ = 0;
};
