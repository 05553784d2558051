/*
 * Checks the number, text and list helpers with fixed inputs and exact results. The cases sit on
 * the edges: thousands boundaries, a full hour, an empty pattern, rows with too few numbers and
 * weights of zero or below. The tests share no state, so their order does not matter.
 */
#include "common/CommonUtil.h"

#include <gtest/gtest.h>

#include "common/Lists.h"

TEST(CommonUtil, GroupsNumbersInThousands) {
    const std::pair<int, const char*> cases[] = {
        {0, "0"},        {999, "999"},           {1000, "1 000"},
        {1005, "1 005"}, {1234567, "1 234 567"}, {1000000, "1 000 000"}};
    for (const auto& [value, expected] : cases) EXPECT_EQ(CommonUtil::numberFormatting(value, " "), expected);
}

TEST(CommonUtil, WritesDurationsLikeAClock) {
    // With true the hours drop out while they are zero, so 3599 gives 59:59; with false they stay.
    EXPECT_EQ(CommonUtil::secondsFormatting(3599, true), "59:59");
    EXPECT_EQ(CommonUtil::secondsFormatting(3600, true), "01:00:00");
    EXPECT_EQ(CommonUtil::secondsFormatting(59, false), "00:00:59");
    EXPECT_EQ(CommonUtil::secondsFormatting(360000, true), "100:00:00");
}

TEST(CommonUtil, ReplacesWhatStandsThereOnly) {
    // Inserted text is not searched again: three letters become six.
    EXPECT_EQ(CommonUtil::replaceSubstring("aaa", "a", "aa"), "aaaaaa");
    EXPECT_EQ(CommonUtil::replaceSubstring("abc", "", "x"), "abc");
}

TEST(CommonUtil, CutsDigitsOutOfNumbers) {
    EXPECT_EQ(trimRight(123456, 2, 3), 234);
    EXPECT_EQ(trimValue("123456", 2, 3), 234);
    // Skipping four digits from the right leaves 12, fewer than the five asked for.
    EXPECT_EQ(trimValue("123456", 4, 5), 12);
    EXPECT_EQ(trimValue("12", 2, 1), 0);
}

TEST(Lists, ReadRowsThatHaveAllTheirNumbers) {
    using Rows = std::vector<std::vector<int>>;
    // The lone 7 has fewer than two numbers and drops out, while x reads as 0.
    EXPECT_EQ(splitRows("5_6|7|8_9_1||x_2", 2), (Rows{{5, 6}, {8, 9, 1}, {0, 2}}));
    EXPECT_EQ(splitRows("", 1), Rows());
    EXPECT_EQ(joinRows({{5, 6}, {7}}), "5_6|7");
    EXPECT_EQ(splitInts("1,2,,3", ','), (std::vector{1, 2, 0, 3}));
}

TEST(Lists, DrawOnlyWhatHasARate) {
    const std::pair<int, int> rows[] = {{1, 0}, {2, 7}, {3, -4}};
    const std::vector<const std::pair<int, int>*> list = {&rows[0], &rows[1], &rows[2]};
    for (int i = 0; i < 50; ++i)
        EXPECT_EQ(drawByWeight(list, [](auto* row) { return row->second; })->first, 2);
    EXPECT_EQ(drawByWeight(list, [](auto*) { return 0; }), nullptr);
}

TEST(Lists, CountHighItemsInUnitsOfTheLowest) {
    // levelUnits(31) is 2^30, and three times that exceeds a 32-bit int, so the result type must
    // be wider.
    EXPECT_EQ(3 * levelUnits(31), 3221225472);
    for (const int impossible : {-1, 0, 32, 2147483647}) EXPECT_EQ(levelUnits(impossible), 0) << impossible;
}
