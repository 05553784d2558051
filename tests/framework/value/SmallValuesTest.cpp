/*
 * Covers the small value classes: ranges and points read from text, bytes written to and read from
 * files, and random draws. Ranges reorder their ends after each change. Failed reads must leave
 * earlier bytes alone, and draws without a choice must leave the shared random sequence alone.
 */
#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/value/TDData.h"
#include "framework/value/TDGeometry.h"
#include "framework/value/TDRandom.h"

using namespace tandrel2d;

TEST(Range, KeepsItsEndsInOrder) {
    // A single number is the far end, so 5 means 0 to 5. A third number is ignored.
    const struct {
        const char* text;
        float from, to;
    } texts[] = {{"3,1", 1, 3}, {"5", 0, 5}, {"", 0, 0}, {"1,2,9", 1, 2}};
    for (const auto& [text, from, to] : texts) {
        const TDRange range{std::string(text)};
        EXPECT_EQ(range.floatFrom(), from) << text;
        EXPECT_EQ(range.floatTo(), to) << text;
    }

    TDRange range(8, 2);
    EXPECT_TRUE(range.contains(2) && range.contains(8) && !range.contains(9));
    // The new start of 10 lies beyond the end, so the two change places and give 8 to 10. setTo(1)
    // does the same from the other side.
    range.setFrom(10);
    EXPECT_TRUE(range.intFrom() == 8 && range.intTo() == 10);
    range.set(2, 8);
    range.setTo(1);
    EXPECT_TRUE(range.intFrom() == 1 && range.intTo() == 2);
}

TEST(Vec2, ReadsTexts) {
    EXPECT_EQ(TDVec2(std::string("1.5,2")).getPoint(), (engine::Vec2{1.5f, 2}));
    // A missing part counts as 0, on either side of the comma.
    EXPECT_EQ(TDVec2(std::string("7")).getPoint(), (engine::Vec2{7, 0}));
    EXPECT_EQ(TDVec2(std::string(",4")).getPoint(), (engine::Vec2{0, 4}));
}

TEST(Data, WritesAndReadsFiles) {
    const TemporaryFolder folder;
    const std::string path = folder.path() + "data.bin";
    // The length is given because the literal would otherwise end at its zero byte.
    const std::string bytes("a\0b", 3);
    EXPECT_TRUE(TDData(bytes).writeToFile(path, true));
    EXPECT_EQ(TDData::createWithFile(path)->asString(), bytes);

    // Writing nothing reports failure, but the file is left there and empty.
    EXPECT_FALSE(TDData().writeToFile(path, true));
    EXPECT_TRUE(TDData::createWithFile(path)->empty());
    EXPECT_FALSE(TDData(bytes).writeToFile("", true));
    // This Linux device accepts being opened and refuses the bytes, so the write itself has to be
    // checked.
    EXPECT_FALSE(TDData(bytes).writeToFile("/dev/full", true));

    engine::Files::shared().remove(path);
    EXPECT_EQ(TDData::createWithFile(path), nullptr);
    TDData data(bytes);
    EXPECT_FALSE(data.readFromFile(path));
    EXPECT_FALSE(data.readFromFile("/sys/devices/system/cpu/online"));  // shorter than it says
    // Both failed reads must leave the old content in place.
    EXPECT_EQ(data.asString(), bytes);
}

TEST(Random, DrawsOnlyWhenThereIsAChoice) {
    engine::Random& random = engine::Random::shared();
    random.seed(1);
    const uint32_t first = random.next();
    random.seed(1);
    EXPECT_EQ(TDRandom::randomIntBetween(5, 5), 5);
    EXPECT_EQ(TDRandom::randomFloatBetween(2, 2), 2);
    // The next draw is still the seed's first, so equal ends have used none up.
    EXPECT_EQ(random.next(), first);

    for (int i = 0; i < 100; ++i) {
        // A negative limit turns the range round: -3 to 0.
        const int whole = TDRandom::randomInt(-3);
        const float real = TDRandom::randomFloat(-1);
        EXPECT_TRUE(whole >= -3 && whole <= 0 && real >= -1 && real <= 0);
    }
}
