/*
 * Checks how util::Format fills numbered places, including widths, missing arguments and malformed
 * places.
 */
#include "ui/Format.h"

#include <gtest/gtest.h>

namespace {

TEST(FormatTest, FillsNumberedPlaces) {
    // A positive width pads on the left and a negative one on the right; a number without an
    // argument gives nothing.
    const std::pair<const char*, const char*> cases[] = {
        {"Level {0}", "Level 7"}, {"{0,4}", "   7"}, {"{0,-4}|", "7   |"},
        {"{{0}}", "{0}}"},        {"{1}", ""},       {"{-1}{ 0}", "7"},
        {"{}{x}", "77"},          {"a{0", "a{0"},    {"{0:00.0}", "7"},
        {"{0,3:x}}", "  7}"},     {"", ""}};
    for (const auto& [format, filled] : cases) EXPECT_EQ(util::Format(format, 7), filled) << format;
    EXPECT_EQ(util::Format("{1}, {0} {1,3}", "first", std::string("2nd")), "2nd, first 2nd");
}

}  // namespace
