/*
 * Checks how TDCoder turns records and values into plain dictionaries and finds them again. A
 * record becomes a dictionary with the marker "TDC" under TDCK and its values under TDVK; decoding
 * looks for that pair inside nested containers too. The tests also settle what happens to null, to
 * values of the wrong type and to numbers that cannot be stored.
 */
#include "framework/coding/TDCoder.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/base/Create.h"
#include "framework/LogLines.h"
#include "framework/value/TDNull.h"

using namespace tandrel2d;

namespace {

struct Record : TDCoding {
    using TDCoding::TDCoding;
    void encodeWithCoder(TDCoder* coder) override { coder->encodeIntForKey(number, "n"); }
    void initWithCoder(TDCoder* coder) override { number = coder->decodeIntForKey("n", -1); }
    // Opens the inherited mark to the tests, so that a child can be built on its parent's.
    TDCodingMark* mark() { return codingMark; }
    int number = 0;
};

constexpr double kInfinity = std::numeric_limits<double>::infinity();

}  // namespace

TEST(CodingMark, IsSharedByATree) {
    // The child reports through the root's mark, so a change or a completion on one shows on the
    // other.
    Record root, child(root.mark()), other(nullptr);
    EXPECT_FALSE(root.isCoderNeed());
    child.dataChanged();
    EXPECT_TRUE(root.isCoderNeed());
    EXPECT_FALSE(other.isCoderNeed());
    root.coderCompleted();
    EXPECT_FALSE(child.isCoderNeed());
}

TEST(Coder, FindsRecordsAgainAtEveryDepth) {
    const engine::Ptr<Record> record = engine::make<Record>();
    record->number = 7;
    TDDictionary* half = TDDictionary::create();  // a marker without values is no record
    half->set(TDString::create("TDC"), "TDCK");
    TDDictionary* inner = TDDictionary::create();
    inner->set(TDArray::create(record, half), "list");
    TDCoder coder;
    coder.encodeDictionaryForKey(inner, "inner");
    coder.encodeObjectForKey(record, "record");
    // Encoding null leaves the record stored under this key untouched.
    coder.encodeObjectForKey(nullptr, "record");

    TDCoder* decoded = TDCoder::getDecodeObject(coder.getEncodeDic());
    record->initWithCoder(decoded->decodeObjectForKey("record"));
    EXPECT_EQ(record->number, 7);
    TDArray* list = decoded->decodeDictionaryForKey("inner")->tryToGetArrayValue("list");
    EXPECT_EQ(valueCast<TDCoder>(list->at(0))->decodeIntForKey("n"), 7);
    // The half record is still a dictionary, not dropped and not taken for a coder.
    EXPECT_NE(list->tryToGetDictionaryValue(1), nullptr);
}

TEST(Coder, NeedsItsMarkers) {
    TDDictionary* record = TDDictionary::create();
    EXPECT_EQ(TDCoder::decodeDictionaryToObject(record), nullptr);
    record->set(TDString::create("TDC"), "TDCK");
    EXPECT_EQ(TDCoder::decodeDictionaryToObject(record), nullptr);
    record->set(TDDictionary::create(), "TDVK");
    // Both markers suffice, even without values; a missing key yields the given default, here 7.
    EXPECT_EQ(TDCoder::decodeDictionaryToObject(record)->decodeIntForKey("any", 7), 7);
    record->set(TDString::create("TDX"), "TDCK");
    EXPECT_EQ(TDCoder::decodeDictionaryToObject(record), nullptr);
}

TEST(Coder, TakesNoTextForANumber) {
    TDCoder coder;
    coder.encodeStringForKey("12", "key");
    coder.encodeTDStringForKey(nullptr, "key");
    // The text "12" is not parsed, so the default of 5 comes back.
    EXPECT_EQ(coder.decodeIntForKey("key", 5), 5);
    EXPECT_EQ(coder.decodeStringForKey("key")->getString(), "12");
}

TEST(Coder, SkipsWhatCannotBeArchived) {
    LogLines log;
    TDArray* array = TDArray::create(TDNumber::create(1), TDNull::create(), TDNumber::create(2));
    EXPECT_EQ(TDCoder::getEncodeArray(array)->count(), 2);
    EXPECT_EQ(log.take(), std::vector<std::string>{"TDCoder unsupport object found in array!"});
}

TEST(Coder, KeepsNumbersThatAreNotFiniteOut) {
    LogLines log;
    TDCoder coder;
    coder.encodeFloatForKey(1, "float");
    // Also removes the 1 stored before: decoding gives the default 5 and not the old value.
    coder.encodeFloatForKey(std::numeric_limits<float>::quiet_NaN(), "float");
    EXPECT_EQ(coder.decodeFloatForKey("float", 5), 5);

    TDDictionary* values = TDDictionary::create();
    values->set(TDNumber::create(kInfinity), "gone");
    values->set(TDArray::create(TDNumber::create(1), TDNumber::create(-kInfinity)), "list");
    coder.encodeDictionaryForKey(values, "values");
    TDDictionary* stored = coder.decodeDictionaryForKey("values");
    EXPECT_EQ(stored->count(), 1);
    // In a list the number becomes 0 instead of vanishing, so later elements keep their positions.
    // The default of 5 would mean that nothing is there.
    EXPECT_EQ(stored->tryToGetArrayValue("list")->tryToGetDoubleValue(1, 5), 0);
    // One line each for the NaN, the dictionary's infinity and the one in the list.
    EXPECT_EQ(log.take().size(), 3u);
}
