/*
 * Checks how Value converts between kinds of content and how the text helpers read and write
 * UTF-8, numbers and geometry. Inputs stand beside the results they must give, and the tests share
 * no state, so they can run in any order. Integers out of range clamp to the nearest limit, text
 * without a number reads as zero, and broken UTF-8 gives a result that tests false.
 */
#include "engine/base/Value.h"

#include <gtest/gtest.h>

#include <climits>
#include <cmath>

#include "engine/base/Text.h"

using namespace engine;

TEST(Value, ScalarsConvertIntoOneAnother) {
    const struct {
        Value value;
        int whole;
        double real;
        bool truth;
        const char* text;
    } cases[] = {
        {{}, 0, 0, false, ""},
        {uint8_t{200}, 200, 200, true, "200"},
        {4000000000u, INT_MAX, 4e9, true, "4000000000"},
        {1e300, INT_MAX, 1e300, true, "1e+300"},
        {-0.5f, 0, -0.5, true, "-0.5"},
        {100000.0, 100000, 100000, true, "100000"},
        {NAN, 0, NAN, true, "nan"},
        {true, 1, 1, true, "true"},
        {" -12.5 points", -12, -12.5, true, " -12.5 points"},
        {"false", 0, 0, false, "false"},
        {ValueList{1, 2}, 0, 0, false, ""},
        {ValueMap{{"a", 1}}, 0, 0, false, ""},
        {ValueIntMap{{1, 1}}, 0, 0, false, ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        EXPECT_EQ(c.value.asInt(), c.whole);
        // NaN equals nothing, itself included, so that row needs isnan in place of a comparison.
        if (std::isnan(c.real)) EXPECT_TRUE(std::isnan(c.value.asDouble()));
        else EXPECT_EQ(c.value.asDouble(), c.real);
        EXPECT_EQ(c.value.asBool(), c.truth);
        EXPECT_EQ(c.value.asText(), c.text);
    }
    // Narrowing clamps and does not wrap: a plain cast would make 300 into 44.
    EXPECT_EQ(Value(-5).asUnsignedInt(), 0u);
    EXPECT_EQ(Value(300).asByte(), 255);
}

TEST(Value, ContainersCopyDeeplyAndReadEmptyWhenOfAnotherKind) {
    ValueMap map{{"list", ValueList{1, "two"}}};
    const Value value = map;
    // The source changes after the copy was made, so finding "two" below shows that the nested
    // list was copied as well.
    map["list"] = 3;
    EXPECT_EQ(value.asMap().at("list").asList()[1].asText(), "two");
    EXPECT_TRUE(Value(3).asMap().empty());
    EXPECT_TRUE(value.asIntMap().empty());
}

TEST(Text, Utf8GoesBothWaysAndBrokenTextFails) {
    // One character of each length from one to four bytes; C3 A9, for instance, is 3 * 64 + 0x29 =
    // 0xE9.
    const std::string sample = "a\xC3\xA9\xE0\xB8\x81\xF0\x9F\x8D\xB0";
    const auto points = toCodePoints(sample);
    ASSERT_TRUE(points);
    EXPECT_EQ(*points, (std::u32string{U'a', 0xE9, 0xE01, 0x1F370}));
    EXPECT_EQ(toUtf8(*points), sample);
    // In order: a stray continuation byte, a missing one, two overlong forms, a surrogate, a point
    // above 0x10FFFF, a wrong second byte and a byte that UTF-8 does not use.
    for (const char* broken :
         {"\x80", "\xC3", "\xC0\x80", "\xE0\x80\x80", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\xC3(", "\xFF"})
        EXPECT_FALSE(toCodePoints(broken));
    EXPECT_FALSE(toUtf8(std::u32string{0xD800}));
    EXPECT_FALSE(toUtf8(std::u32string{0x110000}));
}

TEST(Text, NumbersSaturateAndIgnoreWhatFollows) {
    EXPECT_EQ(parseInt64("9223372036854775807"), INT64_MAX);
    EXPECT_EQ(parseInt64("-9223372036854775808"), INT64_MIN);
    EXPECT_EQ(parseInt64("-99999999999999999999"), INT64_MIN);
    EXPECT_EQ(parseUint64("18446744073709551615"), UINT64_MAX);
    EXPECT_EQ(parseUint64("-1"), 0u);
    EXPECT_EQ(parseInt("99999999999"), INT_MAX);
    EXPECT_EQ(parseInt("+7apples"), 7);
    // One sign is accepted; the second minus ends the number before any digit.
    EXPECT_EQ(parseInt("--7"), 0);
    EXPECT_EQ(parseDouble("+.5e1x"), 5);
    EXPECT_EQ(parseDouble("1e999"), HUGE_VAL);
    EXPECT_EQ(parseDouble("1e-999"), 0);
    EXPECT_EQ(parseDouble("inf"), 0);
    EXPECT_EQ(parseDouble("0x10"), 0);
    // The view ends before the 5 that follows in memory, so a parser that runs on to the
    // terminator would give 1.25.
    EXPECT_EQ(parseDouble(std::string_view("1.25").substr(0, 3)), 1.2);

    EXPECT_EQ(saturate<int>(3e9f), INT_MAX);
    EXPECT_EQ(saturate<int64_t>(9.3e18), INT64_MAX);
    EXPECT_EQ(saturate<uint64_t>(-1.0), 0u);
    EXPECT_EQ(saturate<int>(std::nanf("")), 0);
}

TEST(Text, WideIntegersCompareExactlyWithFloats) {
    // 2^53 + 1 has no exact double: converting it before comparing would round it to 2^53 and
    // report equality.
    const int64_t large = (int64_t{1} << 53) + 1;
    EXPECT_TRUE(compareExactly(large, std::ldexp(1.0, 53)) > 0);
    EXPECT_TRUE(compareExactly(INT64_MAX, std::ldexp(1.0, 63)) < 0);
    EXPECT_TRUE(compareExactly(INT64_MIN, -std::ldexp(1.0, 63)) == 0);
    EXPECT_TRUE(compareExactly(UINT64_MAX, std::ldexp(1.0, 64)) < 0);
    EXPECT_TRUE(compareExactly(uint64_t{0}, -0.5) > 0);
    EXPECT_TRUE(compareExactly(int64_t{2}, 2.5) < 0);
    EXPECT_TRUE(compareExactly(int64_t{-2}, -2.5) > 0);
    EXPECT_FALSE(compareExactly(int64_t{0}, NAN) == 0);
}

TEST(Text, GeometryFormsReadBackAndBadOnesGiveZeros) {
    const Rect rect{1.5f, -2, 100000, 0.1f};
    EXPECT_EQ(toText(rect), "{{1.5,-2},{100000,0.1}}");
    EXPECT_EQ(parseRect(toText(rect)), rect);
    EXPECT_EQ(parsePoint(" { 3 , -4.5 } "), (Vec2{3, -4.5f}));
    EXPECT_EQ(parseSize("{3,4}"), (Size{3, 4}));
    // Missing or surplus braces, a wrong count and letters reject the whole text; no half-read
    // point such as {1,0} comes back.
    for (const char* bad : {"", "{", "{1}", "{1,2", "{1,2}}", "1,2", "{a,b}", "{1,2,3}"})
        EXPECT_EQ(parsePoint(bad), Vec2{});
    EXPECT_EQ(parseRect("{1,2}"), Rect{});
}
