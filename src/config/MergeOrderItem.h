/*
 * Pairs what an order asks for with what the player has towards it. Id, level and required count
 * come from a table text, from arguments or from a save, and have no setters. The other counts and
 * the checked flag are set from outside, and the need for more is worked out from them on each
 * call, so it is only as fresh as the last count.
 */
#pragma once

#include <string>

#include "common/Types.h"
#include "framework/coding/TDCoding.h"

enum OrderDifficulty : int {
    kOrderDifficultyNone = 0,
    kOrderDifficultyEasy = 1,
    kOrderDifficultyNormal = 2,
    kOrderDifficultyHard = 3,
};

// One thing that an order asks for: a row of the table as well as part of a saved order.
class MergeOrderItem : public tandrel2d::TDCoding {
public:
    // These keys are part of the save format; changing one makes older saves lose that field.
    static constexpr const char* kCoderKey_ItemID = "1";
    static constexpr const char* kCoderKey_ItemLevel = "2";
    static constexpr const char* kCoderKey_RequiredCount = "3";

    // Starts with the field defaults, ready for initWithCoder to fill.
    explicit MergeOrderItem(tandrel2d::TDCodingMark* mark) : TDCoding(mark) {}
    MergeOrderItem(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel, int requiredCount)
        : TDCoding(mark), itemID_(itemID), itemLevel_(itemLevel), requiredCount_(requiredCount) {}
    explicit MergeOrderItem(const std::string& text);  // "item_level" or "item_level_count"

    ItemID getItemID() const { return itemID_; }
    int getItemLevel() const { return itemLevel_; }
    int getRequiredCount() const { return requiredCount_; }

    // What the player has of it, as the order manager has counted.
    int getCount() const { return count_; }
    void setCount(int count) { count_ = count; }
    int getCookingCount() const { return cookingCount_; }
    void setCookingCount(int count) { cookingCount_ = count; }
    int getCookDoneCount() const { return cookDoneCount_; }
    void setCookDoneCount(int count) { cookDoneCount_ = count; }
    bool isAllChecked() const { return isAllChecked_; }
    void setAllChecked(bool isChecked) { isAllChecked_ = isChecked; }
    void markAllChecked() { setAllChecked(true); }
    void clearAllChecked() { setAllChecked(false); }

    // Turns negative when the player has more than is asked: 2 required and 3 at hand give -1.
    int getUncollectCount() const { return requiredCount_ - count_; }
    // Finished and cooking dishes count as covered. With 5 required, 2 at hand, 1 done and 1
    // cooking, 5 - 2 - 1 - 1 = 1 is still needed.
    int getNeedMoreCount() const { return getUncollectCount() - cookDoneCount_ - cookingCount_; }
    bool isNeedMore() const { return getNeedMoreCount() > 0; }

    int getCashReward() const;
    int getItemDifficulty() const;
    OrderDifficulty getOrderDifficulty() const;

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    ItemID itemID_ = 0;
    int itemLevel_ = 0;
    // One piece is asked for when the text names no count.
    int requiredCount_ = 1;
    int count_ = 0, cookingCount_ = 0, cookDoneCount_ = 0;
    bool isAllChecked_ = false;
};
