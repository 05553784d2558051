/*
 * Pins down how the containers treat null, bad positions, repeated objects and values of another
 * kind. Much of it is checked through reference counts: an object on the stack starts at 1 and
 * each place that holds it adds 1. Such objects are declared before their containers, so that
 * these let go first. The typed getters are run over one table, so they must agree on conversions
 * and fallbacks.
 */
#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "framework/value/TDArray.h"
#include "framework/value/TDDictionary.h"
#include "framework/value/TDNull.h"

using namespace tandrel2d;

namespace {

// Reads the list back as numbers, so one comparison covers both length and order.
std::vector<int> ints(const TDArray& array) {
    std::vector<int> result;
    for (int64_t i = 0; i < array.count(); ++i) result.push_back(array.tryToGetIntValue(i));
    return result;
}

}  // namespace

TEST(Array, IgnoresNullAndPlacesOutside) {
    TDNumber a = 1, b = 2, c = 3;
    engine::Ref* null = nullptr;
    // The list ends at the first null, so c is not taken although it follows.
    TDArray array(&a, &b, null, &c);
    EXPECT_EQ(ints(array), (std::vector{1, 2}));

    // With two entries, insert accepts places 0 to 2 and the other calls 0 to 1. These calls all
    // miss or pass null, so nothing may change.
    array.insert(3, &c);
    array.insert(-1, &c);
    array.add(null);
    array.replace(2, &c);
    array.swap(0, 2);
    array.removeAtIndex(2);
    array.remove(null);
    EXPECT_EQ(ints(array), (std::vector{1, 2}));
    EXPECT_EQ(array.getIndex(null), -1);
    EXPECT_EQ(array[2], null);
    EXPECT_EQ(array[-1], null);
    // A plain 0 makes an empty list, not a list holding the number 0.
    EXPECT_EQ(TDArray(0).count(), 0);

    // Place 2 equals the count and is valid: it appends.
    array.insert(2, &c);
    array.swap(0, 2);
    EXPECT_EQ(ints(array), (std::vector{3, 2, 1}));
}

TEST(Array, HoldsEachOccurrence) {
    TDNumber a = 1;
    TDArray array(&a, &a);
    // Replacing an object by itself must leave its count alone: 1 for the variable and 2 for the
    // places.
    array.replace(0, &a);
    EXPECT_EQ(a.referenceCount(), 3);
    // The source grows while it is read, yet only the two entries it had at the start may be
    // added.
    array.addObjectsFromArray(&array);
    EXPECT_EQ(array.count(), 4);
    EXPECT_EQ(TDArray(&array).count(), 4);  // a copy, not a list that holds the array
    array.randomSwapObjects();
    EXPECT_EQ(a.referenceCount(), 5);
    // Takes out one occurrence, not all four.
    array.remove(&a);
    EXPECT_EQ(array.count(), 3);
    array.clear();
    EXPECT_EQ(a.referenceCount(), 1);
}

TEST(Array, ShufflesWithOneDrawForEachChoice) {
    TDNumber numbers[] = {0, 1, 2, 3, 4};
    TDArray array;
    for (TDNumber& number : numbers) array.add(&number);
    engine::Random& random = engine::Random::shared();
    random.seed(7);
    std::vector<int> left = {0, 1, 2, 3, 4}, expected;
    while (!left.empty()) {
        // Draws a place among those left and closes the gap, keeping the rest in order. The
        // shuffle has to ask for the same limits, 5 down to 1, and pick in the same way, or the
        // same seed gives another order.
        const auto pick = left.begin() + random.below(static_cast<uint32_t>(left.size()));
        expected.push_back(*pick);
        left.erase(pick);
    }
    random.seed(7);
    array.randomSwapObjects();
    EXPECT_EQ(ints(array), expected);
}

TEST(Dictionary, StoresAndReplaces) {
    TDNumber a = 1, b = 2;
    TDDictionary dictionary;
    dictionary.set(&a, "a");
    dictionary.set(static_cast<engine::Ref*>(nullptr), "a");
    dictionary.set(&a, "a");
    // After the null and the second set of the same object, the dictionary holds it just once.
    EXPECT_EQ(a.referenceCount(), 2);
    // Taking over its own entries must neither add nor lose one.
    dictionary.set(&dictionary);
    EXPECT_EQ(dictionary.count(), 1);
    EXPECT_EQ(dictionary.getRandomObject(), &a);
    dictionary.set(&b, "a");
    // Replacing a value releases the old one.
    EXPECT_EQ(a.referenceCount(), 1);
    dictionary.remove("b");
    dictionary.remove("a");
    EXPECT_TRUE(dictionary.empty());
    EXPECT_EQ(dictionary.getRandomObject(), nullptr);
}

// One table for the whole family: what each getter gives for each kind of value. -5 (or true) is the
// fallback.
TEST(TypedReads, ConvertNumbersAndTexts) {
    const auto text = [](const char* content) { return TDString::create(content); };
    // Numbers and texts are converted even when the text has no digits: abc gives 0, not the
    // fallback. As a bool the same text is true, while FALSE and the empty text are false. TDNull,
    // a list and a missing value give the fallback.
    const struct {
        engine::Ref* value;
        int asInt;
        double asDouble;
        bool asBool;
    } cases[] = {
        {TDNumber::create(7.5), 7, 7.5, true},
        {TDNumber::create(0), 0, 0, false},
        {text("12abc"), 12, 12, true},
        {text("abc"), 0, 0, true},
        {text("FALSE"), 0, 0, false},
        {text(""), 0, 0, false},
        {TDNull::create(), -5, -5, true},
        {TDArray::create(), -5, -5, true},
        {nullptr, -5, -5, true},
    };
    for (const auto& [value, asInt, asDouble, asBool] : cases) {
        TDDictionary dictionary;
        // The null case stores nothing, so the reads below meet a missing key or, for the list, a
        // place outside.
        dictionary.set(value, "key");
        TDDictionaryInt byNumber;
        byNumber.set(value, 0);
        TDArray array(value);
        EXPECT_EQ(dictionary.tryToGetIntValue("key", -5), asInt);
        EXPECT_EQ(TDDictionary::tryToGetInt64Value(&dictionary, "key", -5), asInt);
        EXPECT_EQ(byNumber.tryToGetIntValue(0, -5), asInt);
        EXPECT_EQ(array.tryToGetInt64Value(0, -5), asInt);
        EXPECT_EQ(TDArray::tryToGetIntValue(&array, 0, -5), asInt);
        // The expected value is narrowed in the same way, so the comparison can be exact.
        EXPECT_EQ(dictionary.tryToGetFloatValue("key", -5), static_cast<float>(asDouble));
        EXPECT_EQ(array.tryToGetDoubleValue(0, -5), asDouble);
        EXPECT_EQ(dictionary.tryToGetBoolValue("key", true), asBool);
    }
}

TEST(TypedReads, KeepWideNumbersWhole) {
    // Both exceed 4294967295, so a detour through 32 bits would lose the upper part.
    TDArray array(TDNumber::create(uint64_t{1} << 40), TDString::create("5000000000"));
    EXPECT_EQ(array.tryToGetUInt64Value(0), uint64_t{1} << 40);
    EXPECT_EQ(TDArray::tryToGetUInt64Value(&array, 1), 5000000000u);
}

TEST(TypedReads, GiveObjectsOfTheirClassOnly) {
    TDDictionary inner, dictionary;
    TDDictionaryInt byNumber;
    TDString fallback("none");
    dictionary.set(&inner, "dictionary");
    dictionary.set(TDString::create("1.5"), "text");
    dictionary.set(TDNumber::create(3), "number");
    byNumber.set(&inner, 1);

    EXPECT_EQ(dictionary.tryToGetDictionaryValue("dictionary"), &inner);
    EXPECT_EQ(dictionary.tryToGetDictionaryValue("text"), nullptr);
    EXPECT_EQ(dictionary.tryToGetStringValue("number", &fallback), &fallback);
    // The dictionary held here has text keys, and the getter of the number-keyed class does not
    // give it.
    EXPECT_EQ(byNumber.tryToGetDictionaryValue(1), nullptr);

    TDNumber five = 5;
    // The flag decides whether a text may become a number: without it 1.5 is refused and the
    // fallback comes back, with it a new double is made.
    EXPECT_EQ(dictionary.tryToGetNumberValue("text", &five, false), &five);
    EXPECT_EQ(dictionary.tryToGetNumberValue("text", &five, true)->valueType(), kTDNumberDouble);
    EXPECT_EQ(dictionary.tryToGetNumberValue("number", true)->intValue(), 3);

    const TDDictionary* none = nullptr;
    // The static getters accept a missing container and give the fallback, so callers need no
    // check of their own.
    EXPECT_EQ(TDDictionary::tryToGetIntValue(none, "number", 9), 9);
    EXPECT_EQ(TDDictionary::tryToGetStringValue(nullptr, "text", &fallback), &fallback);
}
