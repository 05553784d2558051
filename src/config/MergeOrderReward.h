#pragma once

#include <string>

#include "common/Types.h"
#include "framework/coding/TDCoding.h"

enum OrderRewardType : int {
    kOrderRewardNone = 0,
    kOrderRewardCoins = 1,
    kOrderRewardItem = 2,
    kOrderRewardChefMedals = 3,
    kOrderRewardLeaderboard = 4,  // marks leaderboard orders, pays nothing
    kOrderRewardSmile = 10,  // no order pays these any more
    kOrderRewardPinataParty = 11,
    kOrderRewardMiniMerge = 12,
    kOrderRewardSeasonPass = 13,
};

// One thing that an order pays: a row of the table as well as part of a saved order.
class MergeOrderReward : public tandrel2d::TDCoding {
public:
    static constexpr const char* kCoderKey_RewardType = "1";
    static constexpr const char* kCoderKey_Count = "2";
    static constexpr const char* kCoderKey_ItemID = "3";
    static constexpr const char* kCoderKey_ItemLevel = "4";

    explicit MergeOrderReward(tandrel2d::TDCodingMark* mark) : TDCoding(mark) {}
    MergeOrderReward(tandrel2d::TDCodingMark* mark, OrderRewardType type, int count, ItemID itemID = 0,
                     int itemLevel = 0)
        : TDCoding(mark), type_(type), count_(count), itemID_(itemID), itemLevel_(itemLevel) {}
    MergeOrderReward(OrderRewardType type, int count) : MergeOrderReward(nullptr, type, count) {}
    explicit MergeOrderReward(const std::string& text);  // an item: "item_level" or "item_level_count"

    OrderRewardType getRewardType() const { return type_; }
    int getCount() const { return count_; }
    ItemID getItemID() const { return itemID_; }
    int getItemLevel() const { return itemLevel_; }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    OrderRewardType type_ = kOrderRewardNone;
    int count_ = 0;
    ItemID itemID_ = 0;
    int itemLevel_ = 0;
};
