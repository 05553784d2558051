/*
 * Checks that version texts become four numbers, that comparing goes by number (1.10 above 1.9),
 * and that an encoded version reads back.
 */
#include "framework/coding/TDVersion.h"

#include <gtest/gtest.h>

#include "framework/coding/TDCoder.h"

using namespace tandrel2d;

TEST(Version, ReadsTexts) {
    // A fifth part is dropped; an absent, empty or wordy part counts as 0, so "ver1.2" gives 0, 2,
    // 0, 0.
    const struct {
        const char* text;
        TDVersion expected;
    } cases[] = {
        {"1.2.3.4", {1, 2, 3, 4}}, {"1.2.3.4.5", {1, 2, 3, 4}}, {"1.2", {1, 2, 0, 0}},
        {"1..3", {1, 0, 3, 0}},    {"ver1.2", {0, 2, 0, 0}},    {"", {0, 0, 0, 0}},
    };
    for (const auto& [text, expected] : cases) EXPECT_TRUE(TDVersion(text) == expected) << text;

    TDVersion version(3, 4, 5, 6);
    version = std::string("1.2");
    EXPECT_TRUE(version == "1.2.5.6");
}

TEST(Version, ComparesAsNumbers) {
    const TDVersion version("1.10");
    EXPECT_TRUE(version.isHigherThan("1.9") && version < "2" && version >= TDVersion("1.10.0.0"));
    EXPECT_TRUE(TDVersion("2").isHigherThan("1.99.99.99"));

    TDVersion* null = nullptr;
    EXPECT_TRUE(TDVersion("0.0.0.1").isHigherThan(null) && TDVersion("0.0.0.-1").isSmallerThan(null));
    EXPECT_TRUE(TDVersion() == null && TDVersion() >= null && TDVersion() <= null && version != null);
    TDVersion copy = version;
    copy = null;
    EXPECT_TRUE(copy == TDVersion());
}

TEST(Version, ReadsItselfBack) {
    TDCoder coder;
    TDVersion("1.2.3.4").encodeWithCoder(&coder);
    TDVersion version(9, 9, 9, 9);
    version.initWithCoder(&coder);
    EXPECT_TRUE(version == "1.2.3.4");
    // An empty coder resets the version to zeros.
    version.initWithCoder(TDCoder::create());
    EXPECT_TRUE(version == "0");
}
