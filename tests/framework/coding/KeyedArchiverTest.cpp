#include <gtest/gtest.h>

#include "framework/coding/TDEncryptRC4.h"

using namespace tandrel2d;

TEST(EncryptRC4, MatchesThePublishedStream) {
    TDData data("Plaintext");
    TDEncryptRC4::encrypt(&data, "Key");
    const uint8_t expected[] = {0xBB, 0xF3, 0x16, 0xE8, 0xD9, 0x40, 0xAF, 0x0A, 0xD3};
    EXPECT_EQ(data.asString(), std::string(std::begin(expected), std::end(expected)));
    TDEncryptRC4::decrypt(&data, "Key");
    EXPECT_EQ(data.asString(), "Plaintext");
    TDEncryptRC4::encrypt(&data, "");
    EXPECT_EQ(data.asString(), "Plaintext");
}
