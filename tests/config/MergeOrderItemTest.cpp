/*
 * Checks order items and order rewards, which read the same text of ID, level and optional count.
 * An item also reckons what is still needed from its counts, and repairs bad numbers when it is
 * read from a save.
 */
#include "config/MergeOrderItem.h"

#include <gtest/gtest.h>

#include "config/MergeOrderReward.h"
#include "framework/coding/TDCoder.h"

using tandrel2d::TDCoder;

namespace {

TEST(MergeOrderItem, IsWrittenAsItemLevelAndCount) {
    // A text without a level names nothing. The order item then still requires 1, while the reward
    // counts 0.
    const struct {
        const char* text;
        int id, level, count, rewardCount;
    } kCases[] = {
        {"1005_4", 1005, 4, 1, 1}, {"1005_4_3", 1005, 4, 3, 3}, {"1005", 0, 0, 1, 0}, {"", 0, 0, 1, 0}};
    for (const auto& [text, id, level, count, rewardCount] : kCases) {
        const MergeOrderItem item(text);
        EXPECT_EQ(item.getItemID(), id) << text;
        EXPECT_EQ(item.getItemLevel(), level) << text;
        EXPECT_EQ(item.getRequiredCount(), count) << text;
        const MergeOrderReward reward(text);
        EXPECT_EQ(reward.getRewardType(), kOrderRewardItem) << text;
        EXPECT_EQ(reward.getItemID(), id) << text;
        EXPECT_EQ(reward.getCount(), rewardCount) << text;
    }
}

TEST(MergeOrderItem, NeedsWhatIsNeitherThereNorCooking) {
    MergeOrderItem item(nullptr, 2001, 1, 5);
    item.setCount(1);
    item.setCookingCount(2);
    item.setCookDoneCount(1);
    EXPECT_EQ(item.getUncollectCount(), 4);
    // Of 5 required, 1 is there, 2 are cooking and 1 is done: 5 - 1 - 2 - 1 = 1. Uncollected
    // leaves out only what is there.
    EXPECT_EQ(item.getNeedMoreCount(), 1);
    item.setCount(2);
    EXPECT_FALSE(item.isNeedMore());
}

TEST(MergeOrderItem, DamagedNumbersOfASaveDoNoHarm) {
    TDCoder* coder = TDCoder::create();
    coder->encodeIntForKey(2001, "1");
    coder->encodeIntForKey(-1, "2");
    coder->encodeIntForKey(0, "3");
    MergeOrderItem item(nullptr);
    item.initWithCoder(coder);
    EXPECT_EQ(item.getItemID(), 2001);
    // The saved level of -1 becomes 0.
    EXPECT_EQ(item.getItemLevel(), 0);
    EXPECT_EQ(item.getRequiredCount(), 1) << "it would be served for nothing";
}

}  // namespace
