#include "framework/value/TDString.h"

#include <gtest/gtest.h>

using namespace tandrel2d;

TEST(String, ParsesTheNumberAtItsStart) {
    EXPECT_EQ(TDString::intValue(" 42abc"), 42);
    EXPECT_EQ(TDString::intValue("3.9"), 3);
    EXPECT_EQ(TDString::intValue("abc"), 0);
    EXPECT_EQ(TDString::intValue(""), 0);
    EXPECT_EQ(TDString::uintValue("-1"), 4294967295u);
    EXPECT_EQ(TDString::uintValue("4294967295"), 4294967295u);
    EXPECT_EQ(TDString::uint64Value("5000000000"), 5000000000u);
    EXPECT_EQ(TDString::uint64Value("18446744073709551615"), UINT64_MAX);
    EXPECT_EQ(TDString::uint64Value("-1"), UINT64_MAX);
    EXPECT_EQ(TDString("1e3").floatValue(), 1000);
}

TEST(String, ParsesBools) {
    for (const char* text : {"False", "FALSE", "0", ""}) EXPECT_FALSE(TDString::boolValue(text)) << text;
    for (const char* text : {"00", " 0", "0.0", "no", "off"}) EXPECT_TRUE(TDString::boolValue(text)) << text;
}

TEST(String, Splits) {
    using Pieces = std::vector<std::string>;
    const struct {
        const char *text, *separator;
        bool dropEmpty;
        Pieces expected;
    } cases[] = {
        {"a,b", ",", false, {"a", "b"}},
        {"a,,b", ",", false, {"a", "", "b"}},
        {",a", ",", false, {"", "a"}},
        {"a,", ",", false, {"a", ""}},
        {",", ",", false, {"", ""}},
        {"abc", ",", false, {"abc"}},
        {"", ",", false, {}},
        {"a", "", false, {}},
        {"a,,b", ",", true, {"a", "b"}},
        {",a", ",", true, {"a"}},
        {"a,", ",", true, {"a"}},
        {",", ",", true, {}},
        {"a::b", "::", false, {"a", "b"}},
        {"aaa", "aa", false, {"", "a"}},
    };
    for (const auto& [text, separator, dropEmpty, expected] : cases)
        EXPECT_EQ(TDString::componentsSeparatedByStringV(text, separator, dropEmpty), expected) << text;
}

TEST(String, ComparesAndSearches) {
    const TDString text("straße");
    const char* noText = nullptr;
    const TDString* noString = nullptr;
    EXPECT_EQ(text.uppercaseString(), "STRAßE");
    EXPECT_TRUE(text == "straße" && text == std::string("straße") && text == TDString(&text) &&
                text == &text);
    EXPECT_TRUE(text != noText && text != noString && !text.isEqual(noText));
    EXPECT_TRUE(text.containsString("") && text.containsString("aß") && !text.containsString(noText));
    EXPECT_TRUE(TDString(std::string("ab\0c", 4)) == "ab");
}

TEST(String, FormatsUpToItsLimit) {
    EXPECT_EQ(TDString::createWithFormat("%d of %s", 3, "four")->getString(), "3 of four");
    EXPECT_EQ(TDString::createWithFormat("%200000d", 1)->length(), 102399u);
}
