/*
 * Checks reading JSON text in two ways, as a view whose parts are asked for typed values and as a
 * tree of framework objects, and writing such trees back to text and files. Both readers are
 * compared with each other, so that a document gives the same values and number types whichever is
 * used. Bad input is answered with null, zero, false or an empty string, in some cases with a line
 * in the log, which the tests collect.
 */
#include "framework/json/TDJson.h"
#include "framework/json/TDJsonReader.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/files/Files.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/LogLines.h"
#include "framework/json/TDJsonWriter.h"

using namespace tandrel2d;

TEST(Json, ParsesStrictTextOnly) {
    for (const char* text : {"", "[1,]", "{\"a\":1,}", "[NaN]", "[1] 2", "// c\n1", "\xEF\xBB\xBF[1]"})
        EXPECT_EQ(TDJson::parseJson(text), nullptr) << text;
    // A byte order mark is refused unless the second argument allows it.
    EXPECT_NE(TDJson::parseJson("\xEF\xBB\xBF[1]", true), nullptr);
    // The length of 11 takes in the zero byte and the words after it; reading ends at the zero
    // byte.
    EXPECT_NE(TDJson::parseJson(std::string_view(" [1] \0 rest", 11)), nullptr);
    TDData marked(std::string("\xEF\xBB\xBF[1]"));
    EXPECT_EQ(TDJson::parseJson(&marked), nullptr);

    // A million open brackets must be turned down without exhausting the stack.
    const std::string deep(1000000, '[');
    EXPECT_EQ(TDJson::parseJson(deep), nullptr);
}

TEST(Json, TypesNumbersByTheirSize) {
    // The first type that fits is taken, in the order int, unsigned int, 64-bit signed, 64-bit
    // unsigned, double. 2147483648 is one too large for int, and 18446744073709551616 is 2 to the
    // 64th, one too large for any integer. A decimal point makes 1.0 a double whatever its size.
    const struct {
        const char* text;
        TDNumberType type;
    } cases[] = {
        {"10", kTDNumberInt},           {"-2147483648", kTDNumberInt},
        {"2147483648", kTDNumberUInt},  {"-2147483649", kTDNumberInt64},
        {"4294967296", kTDNumberInt64}, {"9223372036854775808", kTDNumberUInt64},
        {"1.0", kTDNumberDouble},       {"18446744073709551616", kTDNumberDouble},
        {"true", kTDNumberBool},
    };
    for (const auto& [text, type] : cases)
        EXPECT_EQ(TDJson::parseJson(text)->numberValue()->valueType(), type) << text;
}

TEST(Json, AnswersTypedQuestions) {
    TDJsonObject* root = TDJson::parseJson(
        R"({"yes":true,"TRUE":"TRUE","one":"1","word":"yes","big":"5000000000","half":2.5,"huge":1e300,)"
        R"("list":[1,"2",[3]],"none":null,"twice":1,"twice":2})");
    LogLines log;
    // A bool is not turned into a number, though "TRUE" and "1" are accepted as bools below.
    EXPECT_EQ(root->getIntForKey("yes"), 0);
    EXPECT_TRUE(root->getBoolForKey("yes") && root->getBoolForKey("TRUE") && root->getBoolForKey("one"));
    EXPECT_FALSE(root->getBoolForKey("word") || root->getBoolForKey("missing") ||
                 root->getBoolForKey("none"));
    // Digits in a string are converted, here to a value beyond 32 bits.
    EXPECT_EQ(root->getUint64ForKey("big"), 5000000000u);
    EXPECT_EQ(root->getIntForKey("half"), 2);
    EXPECT_EQ(root->getFloatForKey("half"), 2.5f);
    EXPECT_TRUE(log.take().empty());
    // 1e300 does not fit into a float; this is the first question so far that leaves a line in the
    // log.
    EXPECT_EQ(root->getFloatForKey("huge"), std::numeric_limits<float>::infinity());
    EXPECT_EQ(log.take().size(), 1u);

    // Numbers are not turned into text: one call answers with an empty string, the other with
    // null.
    EXPECT_EQ(root->getStringForKey("half"), "");
    EXPECT_EQ(root->getCStringForKey("half"), nullptr);
    EXPECT_STREQ(root->getCStringForKey("word"), "yes");
    EXPECT_EQ(root->getArrayForKey("yes"), nullptr);
    EXPECT_EQ(root->getObjectForKey("missing"), nullptr);
    // A key that holds null gives an object that says so; a missing key gives no object.
    EXPECT_TRUE(root->getObjectForKey("none")->isNull());
    // Of two equal keys the last one wins.
    EXPECT_EQ(root->dictionaryValue()->tryToGetIntValue("twice"), 2);
    EXPECT_EQ((*root)["list"]->getIntAtIndex(1), 2);
    // The list has three entries, so index 3 lies just past the end and gives 0.
    EXPECT_EQ((*root)["list"]->getIntAtIndex(3), 0);
    EXPECT_EQ(root->getTDArrayForKey("list")->count(), 3);
}

TEST(Json, PartsKeepTheirDocument) {
    engine::Ptr<TDJsonObject> part = TDJson::parseJson(R"({"a":{"b":"text"}})")->getObjectForKey("a");
    // Drops the references that wait in the pool. Only the inner object is held here, so it must
    // itself keep the document with its texts alive.
    engine::ReleasePool::shared().drain();
    EXPECT_STREQ(part->getCStringForKey("b"), "text");
    // Writing a part gives the whole document from its root, not just the part.
    EXPECT_EQ(part->writeToJsonString()->getString(), R"({"a":{"b":"text"}})");
}

TEST(Json, WritesValues) {
    TDArray array;
    array.add(TDNumber::create(-1));
    array.add(TDNumber::create(UINT64_MAX));
    array.add(TDNumber::create(2.0f));
    array.add(TDNumber::create(0.0));
    array.add(TDNumber::create(true));
    // Six bytes, as ü takes two. Writing stops at the zero byte, so the b is lost.
    array.add(TDString::create(std::string("a\"ü\0b", 6)));
    array.add(TDNull::create());
    array.add(TDArray::create());
    EXPECT_EQ(TDJson::writeJson(&array)->getString(),
              R"([-1,18446744073709551615,2.0,0.0,true,"a\"ü",null,[]])");

    rapidjson::Document document;
    const rapidjson::Value value = TDJsonWriter::arrayJsonValue(&array, document.GetAllocator());
    EXPECT_EQ(value.Size(), 8u);
}

TEST(Json, LeavesOutWhatItCannotHold) {
    LogLines log;
    TDDictionary dictionary;
    // A value without a JSON form is left out with a warning and the rest is still written.
    dictionary.set(TDData::create(), "data");
    EXPECT_EQ(TDJson::writeJson(&dictionary)->getString(), "{}");
    EXPECT_EQ(log.take(),
              std::vector<std::string>{"Warning: unsupport type to json string in dictionary! ignored!"});

    // NaN, in contrast, makes the whole writing fail, and the target then keeps its old content.
    dictionary.set(TDNumber::create(std::numeric_limits<double>::quiet_NaN()), "data");
    TDData data(std::string("before"));
    EXPECT_FALSE(TDJson::writeData(&dictionary, &data));
    EXPECT_EQ(data.asString(), "before");
    EXPECT_EQ(TDJson::writeJson(&dictionary), nullptr);
    EXPECT_EQ(log.take(), (std::vector<std::string>{"Error: writer to json data failed!",
                                                    "Error: writer to json string failed!"}));
}

TEST(Json, RefusesTheSameDepthEverywhere) {
    for (const auto& [depth, isTaken] : {std::pair{500, true}, {501, false}, {100000, false}}) {
        const std::string text = std::string(depth, '[') + std::string(depth, ']');
        EXPECT_EQ(TDJsonReader::read(text) != nullptr, isTaken) << depth;
        // For a text that is too deep the view itself still exists here, and the refusal shows in
        // its missing array.
        EXPECT_EQ(TDJson::parseJson(text)->arrayValue() != nullptr, isTaken) << depth;
    }
    LogLines log;
    // Starts as one empty array, and each round wraps it once more after writing it. The tree is
    // therefore 501 deep after the loop, one more than the writer takes.
    engine::Ptr<TDArray> tree = TDArray::create();
    for (int depth = 1; depth <= 500; ++depth) {
        EXPECT_NE(TDJson::writeJson(tree), nullptr) << depth;
        TDArray* outer = TDArray::create();
        outer->add(tree);
        tree = outer;
    }
    EXPECT_EQ(TDJson::writeJson(tree), nullptr);
}

TEST(Json, ReadsAndWritesFiles) {
    const TemporaryFolder folder;
    const std::string path = folder.path() + "values.json";
    // Files may begin with a byte order mark, unlike plain text by default.
    engine::Files::shared().write(path, "\xEF\xBB\xBF{\"a\":1}");
    TDJsonObject* view = TDJson::parseFile(path);
    ASSERT_NE(view, nullptr);
    // Overwrites the file the view was read from; the view does not need it any more.
    EXPECT_TRUE(TDJson::writeFile(view, path));
    EXPECT_EQ(TDJson::newJsonStringFromFile(path)->getString(), R"({"a":1})");
    EXPECT_FALSE(TDJson::writeFile(view, "/nowhere/at/all"));
    engine::Files::shared().remove(path);
    EXPECT_EQ(TDJson::parseFile(path), nullptr);
}

TEST(JsonReader, GivesTheValuesOfADocument) {
    const std::string text = R"({"a": [1, -2, 3000000000, 5000000000, 18446744073709551615, 0.5, true, null],
                                 "b": {"": "text", "c": {}, "d": []}, "e": "x\u0041\n", "e": "last"})";
    const engine::Ptr<engine::Ref> read = TDJsonReader::read(text);
    const auto* root = dynamic_cast<const TDDictionary*>(read.get());
    ASSERT_NE(root, nullptr);
    const TDDictionary* same = TDJson::parseJson(text)->dictionaryValue();
    EXPECT_EQ(TDJson::writeJson(root)->getString(), TDJson::writeJson(same)->getString());
    const TDArray *numbers = root->tryToGetArrayValue("a"), *wanted = same->tryToGetArrayValue("a");
    // The written text cannot show whether 1 was held in 32 or 64 bits, so the types are compared
    // one by one. The eighth entry is null and has no number type.
    for (int i = 0; i < 7; ++i)
        EXPECT_EQ(dynamic_cast<TDNumber*>((*numbers)[i])->valueType(),
                  dynamic_cast<TDNumber*>((*wanted)[i])->valueType());

    for (const std::string& bad : {std::string(), std::string("{"), std::string("[1,]"), std::string("[] x"),
                                   std::string(1000000, '[')})
        EXPECT_EQ(TDJsonReader::read(bad), nullptr) << bad.substr(0, 10);
}
