/*
 * Reads a wanted item from table text, asks MergeConfig about its cash and difficulty, and carries
 * it to and from a save. Cash and difficulty are looked up on each call and not stored here.
 */
#include "config/MergeOrderItem.h"

#include "common/Lists.h"
#include "common/Records.h"
#include "config/MergeConfig.h"

using namespace tandrel2d;

namespace {

// What a damaged save may not exceed: every piece that an order lacks is walked through.
constexpr int kMostPieces = 999;

}  // namespace

// Text with fewer than two numbers leaves id and level at 0, which marks the entry as unusable to
// readEntries. Without a third number the count stays 1.
MergeOrderItem::MergeOrderItem(const std::string& text) : TDCoding(nullptr) {
    const std::vector<int> numbers = splitInts(text);
    if (numbers.size() < 2) return;
    itemID_ = numbers[0];
    itemLevel_ = numbers[1];
    if (numbers.size() > 2) requiredCount_ = numbers[2];
}

int MergeOrderItem::getCashReward() const {
    const MergeItemCfg* item = MergeConfig::shareInstance()->getItemCfg(itemID_, itemLevel_);
    return item ? item->getCashReward() : 0;
}

int MergeOrderItem::getItemDifficulty() const {
    return MergeConfig::shareInstance()->getItemDifficulty(itemID_, itemLevel_);
}

OrderDifficulty MergeOrderItem::getOrderDifficulty() const {
    const int difficulty = getItemDifficulty();
    // Both limits are inclusive lower bounds: a difficulty equal to kMergeItemDifficultyHardMin is
    // already hard.
    if (difficulty < kMergeItemDifficultyNormalMin) return kOrderDifficultyEasy;
    return difficulty < kMergeItemDifficultyHardMin ? kOrderDifficultyNormal : kOrderDifficultyHard;
}

// Only what the order asks for is written. The counted amounts and the checked flag are left out,
// so they have to be set again after loading.
void MergeOrderItem::encodeWithCoder(TDCoder* coder) {
    coder->encodeIntForKey(itemID_, kCoderKey_ItemID);
    coder->encodeIntForKey(itemLevel_, kCoderKey_ItemLevel);
    coder->encodeIntForKey(requiredCount_, kCoderKey_RequiredCount);
}

void MergeOrderItem::initWithCoder(TDCoder* coder) {
    // The present values serve as defaults for the decoding calls.
    itemID_ = decodeAmount(coder, kCoderKey_ItemID, itemID_);
    itemLevel_ = decodeItemLevel(coder, kCoderKey_ItemLevel, itemLevel_);
    requiredCount_ = decodeWithin(coder, kCoderKey_RequiredCount, 1, kMostPieces, requiredCount_);
}
