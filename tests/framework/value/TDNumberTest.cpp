/*
 * Fixes the number class's rules in tables: which type a text or engine value becomes, what each
 * conversion gives and logs, how mixed types compare, and which type a calculation returns.
 * Results are checked for type as well as value, since 5 as an int and as an int64 behave
 * differently later. Conversion warnings are part of the contract and are read from the captured
 * log after each case.
 */
#include "framework/value/TDNumber.h"

#include <gtest/gtest.h>

#include <climits>
#include <functional>

#include "engine/base/Value.h"
#include "framework/LogLines.h"

using namespace tandrel2d;

namespace {

// Equal to nothing, itself included, which the conversion, bool and comparison tests rely on.
constexpr double kNan = std::numeric_limits<double>::quiet_NaN();

// Same type and same value.
void expectSame(const TDNumber& result, const TDNumber& expected, const std::string& what) {
    // The class's own == accepts different types and small differences, so type and held value are
    // compared directly.
    EXPECT_EQ(result.valueType(), expected.valueType()) << what;
    EXPECT_TRUE(result.value() == expected.value()) << what << " gave " << result.doubleValue();
}

std::vector<std::string> warning(const std::string& cast) {
    // No cast named means that no line at all may be logged; otherwise it is exactly this one.
    if (cast.empty()) return {};
    return {"Warning: TDNumber cast " + cast + " overflow!"};
}

}  // namespace

TEST(Number, ReadsTexts) {
    // The words true and false come first, in any of these spellings. A point or an e then makes a
    // double, even the e in hello, while abc without one is an int. Whole numbers are ints from
    // -2147483647 to 2147483647. One step further on either side gives an int64, so -2147483648
    // does too although an int could hold it.
    const struct {
        const char* text;
        TDNumber expected;
    } cases[] = {
        {"", 0},
        {"12abc", 12},
        {"abc", 0},
        {"TRUE", true},
        {"False", false},
        {"1.5", 1.5},
        {"3E2", 300.0},
        {"hello", 0.0},
        {"2147483647", INT_MAX},
        {"-2147483647", -INT_MAX},
        {"2147483648", int64_t{2147483648}},
        {"-2147483648", int64_t{-2147483648}},
    };
    // Wrapped in a string because a bare char pointer would rather convert to bool.
    for (const auto& [text, expected] : cases) expectSame(TDNumber(std::string(text)), expected, text);
}

TEST(Number, TakesTheEnginesValues) {
    // An 8 bit value widens to int, a text is read by the rules above, and an empty value gives
    // the int 0.
    const struct {
        engine::Value value;
        TDNumber expected;
    } cases[] = {
        {uint8_t{200}, 200},
        {4000000000u, 4000000000u},
        {1.5f, 1.5f},
        {2.5, 2.5},
        {true, true},
        {"7.5", 7.5},
        {{}, 0},
    };
    for (const auto& [value, expected] : cases)
        expectSame(*TDNumber::create(&value), expected, value.asText());
    // A null pointer counts like an empty value. The cast selects the overload for engine values.
    expectSame(*TDNumber::create(static_cast<const engine::Value*>(nullptr)), 0, "null");
}

TEST(Number, ConvertsAndWarns) {
    // These wrap the result in a number again, so that expectSame can also check the type that was
    // returned.
    const auto asInt = [](const TDNumber& n) { return TDNumber(n.intValue()); };
    const auto asUInt = [](const TDNumber& n) { return TDNumber(n.uintValue()); };
    const auto asFloat = [](const TDNumber& n) { return TDNumber(n.floatValue()); };
    const auto asInt64 = [](const TDNumber& n) { return TDNumber(n.int64Value()); };
    const auto asUInt64 = [](const TDNumber& n) { return TDNumber(n.uint64Value()); };
    // Whole numbers keep their low bits: 1 << 32 | 5 becomes 5, and 4294967295u becomes -1. Floats
    // and doubles stop at the nearest limit instead, so 5e9f gives 4294967295, and NaN gives 0.
    // Negative fractions give 0 as unsigned.
    const struct {
        TDNumber held;
        std::function<TDNumber(const TDNumber&)> read;
        TDNumber expected;
        // The middle of the warning, or empty for none. A warning does not prove a loss: INT_MIN
        // held as a double or int64 warns although it fits, unsigned to float warns even for 0,
        // and int64 to float warns from 8388608 on. Nor does silence prove an exact result: 1e20f
        // is cut to INT_MAX and 16777217 becomes 16777216 without a word.
        const char* warned;
    } cases[] = {
        {2147483647u, asInt, INT_MAX, ""},
        {4294967295u, asInt, -1, "unsigned to int"},
        {2147483647.0, asInt, INT_MAX, ""},
        {2147483648.0, asInt, INT_MAX, "double to int"},
        {-2147483648.0, asInt, INT_MIN, "double to int"},
        {kNan, asInt, 0, ""},
        {-3.9f, asInt, -3, ""},
        {1e20f, asInt, INT_MAX, ""},
        {true, asInt, 1, ""},
        {int64_t{INT_MIN}, asInt, INT_MIN, "int64 to int"},
        {int64_t{INT_MIN} + 1, asInt, INT_MIN + 1, ""},
        {int64_t{1} << 32 | 5, asInt, 5, "int64 to int"},
        {uint64_t{1} << 31, asInt, INT_MIN, "uint64 to int"},
        {-1, asUInt, 4294967295u, "int to uint"},
        {-0.5f, asUInt, 0u, "float to uint"},
        {-0.5, asUInt, 0u, "double to uint"},
        {5e9f, asUInt, 4294967295u, ""},
        {int64_t{1} << 32, asUInt, 0u, "int64 to uint"},
        {int64_t{4294967295}, asUInt, 4294967295u, ""},
        {uint64_t{1} << 32, asUInt, 0u, "uint64 to uint"},
        {1u, asFloat, 1.0f, "unsigned to float"},
        {0u, asFloat, 0.0f, "unsigned to float"},
        {1e39, asFloat, std::numeric_limits<float>::infinity(), "double to float"},
        {int64_t{8388607}, asFloat, 8388607.0f, ""},
        {int64_t{8388608}, asFloat, 8388608.0f, "int64 to float"},
        {int64_t{-8388608}, asFloat, -8388608.0f, "int64 to float"},
        {uint64_t{0}, asFloat, 0.0f, "uint64 to float"},
        {16777217, asFloat, 16777216.0f, ""},
        {uint64_t{1} << 63, asInt64, INT64_MIN, "uint64 to int64"},
        {1e30, asInt64, INT64_MAX, ""},
        {-1, asUInt64, UINT64_MAX, "int to uint64"},
        {-1.0f, asUInt64, uint64_t{0}, "float to uint64"},
        {-1.0, asUInt64, uint64_t{0}, "double to uint64"},
        {int64_t{-1}, asUInt64, UINT64_MAX, "int64 to uint64"},
    };
    // Opened before the loop and emptied by each take, so a case sees only its own lines. The text
    // for failures is built in between, so doubleValue must not log either.
    LogLines log;
    for (const auto& [held, read, expected, warned] : cases) {
        const std::string what =
            "type " + std::to_string(held.valueType()) + " value " + std::to_string(held.doubleValue());
        expectSame(read(held), expected, what);
        EXPECT_EQ(log.take(), warning(warned)) << what;
    }
}

TEST(Number, ReadsAsBool) {
    // The same 1e-8 is false as a float and true as a double: the tolerance around 0 depends on
    // the type.
    EXPECT_FALSE(TDNumber(1e-8f).boolValue());
    EXPECT_TRUE(TDNumber(1e-8).boolValue());
    EXPECT_TRUE(TDNumber(kNan).boolValue());
    EXPECT_TRUE(TDNumber(-1).boolValue());
    EXPECT_FALSE(TDNumber(uint64_t{0}).boolValue());
}

TEST(Number, ComparesExactlyButForgivesWhenEqual) {
    // The order is exact while equality has a tolerance, so 1 and 1 + 2^-23 are both less and
    // equal. Signs are respected: -1 is below 4294967295u instead of wrapping to it. 2^53 + 1
    // stays above the double 2^53, though turned into a double it would be the same. The tolerance
    // depends on the pair: 1e-17 equals an int 0 but not an int64 0.
    const struct {
        TDNumber a, b;
        bool less, equal;
    } cases[] = {
        {1, 1 + 0x1p-23f, true, true},
        {1, 1 + 0x1p-22f, true, false},
        {-1, 4294967295u, true, false},
        {-1, 0u, true, false},
        {int64_t{-1}, UINT64_MAX, true, false},
        {0, 1e-17, true, true},
        {int64_t{0}, 1e-17, true, false},
        {int64_t{0}, 1e-35, true, true},
        {-1e-30f, 0u, true, false},
        {0x1p53, (int64_t{1} << 53) + 1, true, false},
        {UINT64_MAX, 0x1p64, true, false},
        {16777217, 16777216.0f, false, true},   // met as floats
        {16777216.0f, 16777217u, true, false},  // met as doubles
        {5u, int64_t{5}, false, true},
    };
    for (const auto& [a, b, less, equal] : cases) {
        const std::string what = std::to_string(a.doubleValue()) + " with " + std::to_string(b.doubleValue());
        EXPECT_EQ(a < b, less) << what;
        // In each row a is the smaller or the same, so the reverse must fail throughout.
        EXPECT_FALSE(b < a) << what;
        EXPECT_EQ(a == b, equal) << what;
        EXPECT_EQ(b == a, equal) << what;
        // Unlike <, the > operator also asks that the two are not equal within the tolerance.
        EXPECT_EQ(b > a, less && !equal) << what;
    }
}

TEST(Number, ComparesBoolsNullAndItself) {
    const TDNumber yes = true, no = false;
    // A bool equals only a bool, so the int 1 is not true.
    EXPECT_TRUE(TDNumber(1) != true);
    EXPECT_TRUE(yes == true);
    // Two different bools are > in both directions and < in neither, so they have no order to sort
    // by.
    EXPECT_TRUE(yes > no && no > yes && yes >= no && !(yes < no) && !(yes <= no) && yes <= true);

    const TDNumber* null = nullptr;
    const TDNumber one = 1, odd = kNan;
    // A null pointer ranks below a number and never equals one.
    EXPECT_TRUE(one != null && one > null && one >= null && !(one < null) && !(one <= null));
    // Compared through its own address a number equals itself, even when it holds NaN. Compared by
    // value, as in the next line, it does not.
    EXPECT_TRUE(odd == &odd && odd <= &odd && odd >= &odd && !(odd < &odd) && !(odd > &odd));
    EXPECT_TRUE(odd != kNan);
    EXPECT_TRUE(TDNumber(0) == 0);  // a plain 0 is a number, not null
}

TEST(Number, Calculates) {
    // Whole numbers wrap round: INT_MAX + 1 is INT_MIN, and INT_MIN / -1 stays INT_MIN, where
    // plain C++ leaves the result undefined. Subtracting or negating unsigned values gives an
    // int64, so 5u - 7u is -2. Mixed signs also give an int64. A float stays a float with an int
    // and becomes a double with an int64. A bool or null on either side leaves the left operand as
    // it is, so 7 divided by false is 7.
    const struct {
        TDNumber result, expected;
        const char* what;
    } cases[] = {
        {TDNumber(INT_MAX) + 1, INT_MIN, "int max + int"},
        {TDNumber(4294967295u) + 1u, 0u, "uint max + uint"},
        {TDNumber(5u) - 7u, int64_t{-2}, "uint - uint"},
        {TDNumber(uint64_t{5}) - uint64_t{7}, int64_t{-2}, "uint64 - uint64"},
        {TDNumber(5) - 7, -2, "int - int"},
        {TDNumber(3) + 4u, int64_t{7}, "int + uint"},
        {TDNumber(uint64_t{10}) + -3, int64_t{7}, "uint64 + int"},
        {TDNumber(5u) + uint64_t{10}, uint64_t{15}, "uint + uint64"},
        {TDNumber(1.5f) + int64_t{2}, 3.5, "float + int64"},
        {TDNumber(1.5f) * 2, 3.0f, "float * int"},
        {TDNumber(1.5f) - 0.5, 1.0, "float - double"},
        {TDNumber(4) * 3, 12, "int * int"},
        {TDNumber(true) + TDNumber(false), true, "bool + bool"},
        {TDNumber(true) - TDNumber(true), true, "bool - bool"},
        {TDNumber(5) + TDNumber(true), 5, "int + bool"},
        {TDNumber(true) * 5, true, "bool * int"},
        {TDNumber(7) / 2, 3, "int / int"},
        {TDNumber(-7) / 2, -3, "negative int / int"},
        {TDNumber(INT_MIN) / -1, INT_MIN, "int min / -1"},
        {TDNumber(INT64_MIN) / int64_t{-1}, INT64_MIN, "int64 min / -1"},
        {TDNumber(uint64_t{1} << 63) / 2u, uint64_t{1} << 62, "uint64 / uint"},
        {TDNumber(7) / TDNumber(false), 7, "int / bool"},
        {TDNumber(7) + static_cast<TDNumber*>(nullptr), 7, "int + null"},
        {-TDNumber(5u), int64_t{-5}, "-uint"},
        {-TDNumber(uint64_t{1}), int64_t{-1}, "-uint64"},
        {-TDNumber(INT_MIN), INT_MIN, "-int min"},
        {-TDNumber(true), true, "-bool"},
    };
    LogLines log;
    for (const auto& [result, expected, what] : cases) expectSame(result, expected, what);
    EXPECT_TRUE(log.take().empty());
}

TEST(Number, StaysAsItIsWhenDividedByZero) {
    LogLines log;
    for (const TDNumber& number : {TDNumber(7), TDNumber(1.0f), TDNumber(true)})
        for (const TDNumber& zero : {TDNumber(0), TDNumber(-0.0), TDNumber(uint64_t{0})}) {
            // The left side keeps its type too: 7 divided by the double -0.0 stays an int.
            expectSame(number / zero, number, "divided by 0");
            // One line for each division, also when the left side is a bool.
            EXPECT_EQ(log.take(), std::vector<std::string>{"Warning: TDNumber divide 0 is illegal!"});
        }
}
