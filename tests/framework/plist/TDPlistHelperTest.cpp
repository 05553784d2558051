/*
 * Sends a mixed list through a plist file in a temporary folder and compares what comes back by
 * position and number type. The same path is then read as the wrong container and read again after
 * removal, so the steps must stay in this order. A second test converts an integer-keyed map in
 * memory, without a file.
 */
#include "framework/plist/TDPlistHelper.h"

#include <gtest/gtest.h>

#include "engine/files/Files.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/LogLines.h"
#include "framework/value/TDNull.h"

using namespace tandrel2d;

TEST(PlistHelper, ReadsWhatItWrote) {
    const TemporaryFolder folder;
    const std::string path = folder.path() + "values.plist";
    TDDictionary* inner = TDDictionary::create();
    inner->set(TDString::create("text"), "t");
    // The TDNull does not come back, so later entries move down one place: 2.5 goes in at 2 and is
    // read at 1.
    TDArray* array = TDArray::create(TDNumber::create(-5), TDNull::create(), TDNumber::create(2.5),
                                     TDNumber::create(true), inner, TDNumber::create(int64_t{1} << 40));
    LogLines log;
    ASSERT_TRUE(TDPlistHelper::writeArrayToFile(array, path));
    // The warning comes from 1 << 40, which does not fit an int.
    EXPECT_EQ(log.take(), std::vector<std::string>{"Warning: TDNumber cast int64 to int overflow!"});

    const TDArray* read = TDPlistHelper::createArrayWithPlist(path);
    ASSERT_EQ(read->count(), 5);
    EXPECT_EQ(read->tryToGetIntValue(0), -5);
    EXPECT_EQ(read->tryToGetNumberValue(1, false)->valueType(), kTDNumberDouble);
    EXPECT_EQ(read->tryToGetNumberValue(2, false)->valueType(), kTDNumberBool);
    EXPECT_EQ(read->tryToGetDictionaryValue(3)->tryToGetStringValue("t")->getString(), "text");

    // A list is no dictionary, but the file is there.
    EXPECT_TRUE(TDPlistHelper::createDictionaryWithPlist(path)->empty());
    engine::Files::shared().remove(path);
    // A missing file gives null, unlike the empty dictionary above.
    EXPECT_EQ(TDPlistHelper::createDictionaryWithPlist(path), nullptr);
    EXPECT_EQ(TDPlistHelper::createArrayWithPlist("no/such/name.plist"), nullptr);
    EXPECT_FALSE(TDPlistHelper::writeDictionaryToFile(nullptr, path));
}

TEST(PlistHelper, TurnsNumberKeysIntoTexts) {
    // The entry under -8 holds an empty value and is dropped, which leaves one.
    const auto object = TDPlistHelper::newRefFromValue(engine::ValueIntMap{{7, "seven"}, {-8, {}}});
    const auto* dictionary = valueCast<TDDictionary>(object);
    EXPECT_EQ(dictionary->count(), 1);
    EXPECT_EQ(dictionary->tryToGetStringValue("7")->getString(), "seven");
}
