/*
 * Checks how rewards are read from text, added up, saved and allowed for a player. Most tests turn
 * the result into a short text and compare that, so type, count, item and order are checked at
 * once.
 */
#include "config/Reward.h"

#include <gtest/gtest.h>

#include "common/Player.h"
#include "framework/coding/TDCoder.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// Writes type, count and, if there is an item, its ID and level: 4_2_1005_3 becomes 4x2:1005.3.
std::string textOf(const Reward* reward) {
    std::string text = std::to_string(reward->getType()) + "x" + std::to_string(reward->getCount());
    if (reward->getItemID() == 0) return text;
    return text + ":" + std::to_string(reward->getItemID()) + "." + std::to_string(reward->getItemLevel());
}

std::string textOf(const Vector<Reward*>& rewards) {
    std::string text;
    for (const Reward* reward : rewards) text += (text.empty() ? "" : " ") + textOf(reward);
    return text;
}

TEST(Reward, ListsAreReadFromTheirTexts) {
    constexpr struct {
        const char* text;
        const char* rewards;
    } kCases[] = {
        {"", ""},
        {"1_100", "1x100"},
        {"4_2_1005_3", "4x2:1005.3"},
        {"1_100|2_5", "1x100 2x5"},
        {"1_100;2_5", "1x100 2x5"},
        {"1_100||2_5", "1x100 2x5"},
        // What pays nothing is left out.
        {"0_5|1_0|3_10", "3x10"},
        {"4_2_1005|4_2_1005_0|7|x_y", ""},
        // Bars win: the semicolon is then only the end of a number.
        {"1_100;2_5|3_1", "1x100 3x1"},
    };
    for (const auto& [text, rewards] : kCases) EXPECT_EQ(textOf(Reward::parseRewards(text)), rewards) << text;
}

TEST(Reward, OneRewardMayBeEmptyButNotItsText) {
    EXPECT_EQ(Reward::create(std::string()), nullptr);
    // A single reward that pays nothing is still returned as an object, whereas the list parser
    // leaves it out.
    EXPECT_EQ(textOf(Reward::create("7")), "0x0");
    // Without a level the item is dropped, but type and count stay.
    EXPECT_EQ(textOf(Reward::create("4_2_1005")), "4x2");
}

TEST(Reward, ItemsOfLevelsAndStepsHaveACountOfOneUnlessTold) {
    EXPECT_EQ(textOf(Reward::parseItems("1001_3|1002_2_4|7")), "4x1:1001.3 4x4:1002.2");
}

TEST(Reward, CombiningSortsAndAddsUp) {
    // The coins of type 1 add up to 15 and the two 1005 of level 2 to 4. The result is sorted by
    // type, then item ID, then level.
    const Vector<Reward*> rewards = Reward::parseRewards("1_10|4_1_1005_2|1_5|4_3_1005_2|4_1_1001_1|2_2");
    const std::string before = textOf(rewards);
    EXPECT_EQ(textOf(Reward::combineRewards(rewards)), "1x15 2x2 4x1:1001.1 4x4:1005.2");
    // Combining must not change the counts of the rewards passed in.
    EXPECT_EQ(textOf(rewards), before);
    EXPECT_EQ(textOf(Reward::combineRewards(Reward::parseRewards("4_1_1005_3|4_1_1005_2"))),
              "4x1:1005.2 4x1:1005.3");
    // The sum stops at the largest int instead of overflowing.
    EXPECT_EQ(textOf(Reward::combineRewards(Reward::parseRewards("1_2147483647|1_5"))), "1x2147483647");
}

TEST(Reward, AddingUpKeepsTheOrder) {
    Vector<Reward*> sum;
    Reward::addUpRewards(sum, Reward::parseRewards("4_1_1005_2|1_10"));
    Reward::addUpRewards(sum, Reward::parseRewards("1_5|2_1|4_2_1005_2|4_2_1005_1"));
    // The first list gets its counts raised in place, 1 + 2 = 3 and 10 + 5 = 15; new kinds follow
    // at the end as they come.
    EXPECT_EQ(textOf(sum), "4x3:1005.2 1x15 2x1 4x2:1005.1");
}

TEST(Reward, SavesOnlyWhatItHas) {
    TDCoder* coder = TDCoder::create();
    Reward::create(kRewardEnergy, 0)->encodeWithCoder(coder);
    // Only the type is written, as a count of 0 is left out.
    EXPECT_EQ(coder->getEncodeDic()->count(), 1);
    Reward* loaded = Reward::create(kRewardCoin, 7);
    loaded->initWithCoder(coder);
    // A key missing from the save leaves the old value, so the type is replaced and the 7 stays.
    EXPECT_EQ(textOf(loaded), "3x7");

    coder->encodeIntForKey(-5, "2");  // damaged
    loaded->initWithCoder(coder);
    EXPECT_EQ(loaded->getCount(), 0);
}

TEST(Reward, OneGroupOfPlayersGetsNoCapacityBubbles) {
    struct InGroup : Player {
        explicit InGroup(ABTestTag group) : group(group) {}
        ABTestTag getABTest1() override { return group; }
        ABTestTag group;
    };
    EXPECT_TRUE(Reward::canRewardItem(kItemCapacityBubble));
    // The player is not passed on: constructing it is enough to change the answer, and the next
    // one takes its place.
    const InGroup player(1);
    EXPECT_FALSE(Reward::canRewardItem(kItemCapacityBubble));
    EXPECT_TRUE(Reward::canRewardItem(kItemRainbow));
    const InGroup other(0);
    EXPECT_TRUE(Reward::canRewardItem(kItemCapacityBubble));
}

}  // namespace
