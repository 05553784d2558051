/*
 * Reads an item reward from table text and carries any kind of reward to and from a save.
 */
#include "config/MergeOrderReward.h"

#include "common/Lists.h"
#include "common/Records.h"

using namespace tandrel2d;

// The type is item even when the text is too short; id and level then stay 0, and readEntries
// drops the entry.
MergeOrderReward::MergeOrderReward(const std::string& text) : TDCoding(nullptr), type_(kOrderRewardItem) {
    const std::vector<int> numbers = splitInts(text);
    if (numbers.size() < 2) return;
    itemID_ = numbers[0];
    itemLevel_ = numbers[1];
    count_ = numbers.size() > 2 ? numbers[2] : 1;
}

void MergeOrderReward::encodeWithCoder(TDCoder* coder) {
    coder->encodeIntForKey(type_, kCoderKey_RewardType);
    coder->encodeIntForKey(count_, kCoderKey_Count);
    // Rewards without an item, such as coins, save no id or level. On loading, the fields' present
    // values are passed as defaults, which are 0 in a new object.
    if (itemID_ != 0) coder->encodeIntForKey(itemID_, kCoderKey_ItemID);
    if (itemLevel_ >= 1) coder->encodeIntForKey(itemLevel_, kCoderKey_ItemLevel);
}

void MergeOrderReward::initWithCoder(TDCoder* coder) {
    type_ = static_cast<OrderRewardType>(coder->decodeIntForKey(kCoderKey_RewardType, type_));
    count_ = decodeAmount(coder, kCoderKey_Count, count_);
    itemID_ = decodeAmount(coder, kCoderKey_ItemID, itemID_);
    itemLevel_ = decodeAmount(coder, kCoderKey_ItemLevel, itemLevel_);
}
