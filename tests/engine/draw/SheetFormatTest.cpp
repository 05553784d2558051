/*
 * Writes a small sheet as text and reads it back, then damages that text in one place at a time
 * and expects a refusal that gives a reason.
 */
#include "engine/draw/SheetFormat.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// The frames just fit into 64 by 32: the turned one covers 40 by 12 and ends at x 60, the last one
// ends at y 32.
Sheet sample() {
    return {"Digits.webp",
            64,
            32,
            {{"Number//.png", 1, 2, 10, 20, 3, 4, 16, 30, false},
             {"Number/ .png", 20, 0, 12, 40, 0, 0, 12, 40, true},
             {"Number/<&>.png", 0, 30, 2, 2, 0, 0, 2, 2, false}}};
}

std::string replaced(std::string text, const std::string& what, const std::string& with) {
    // Fails when the text is not found, as the case would otherwise go on with an undamaged list.
    const std::size_t at = text.find(what);
    EXPECT_NE(at, std::string::npos) << what;
    return at == std::string::npos ? text : text.replace(at, what.size(), with);
}

TEST(SheetFormat, KeepsEveryNumberAndOddNames) {
    std::string problem;
    EXPECT_EQ(readSheet(writeSheet(sample()), problem), sample()) << problem;
}

TEST(SheetFormat, RefusesDamagedLists) {
    const std::string good = writeSheet(sample());
    // The bounds in numbers: 55 + 10 is 65 of 64, 7 + 10 is 17 of 16, and a height of 40 that is
    // not turned exceeds 32.
    const struct {
        const char* what;
        const char* with;
    } cases[] = {
        {"</plist>", ""},
        {"Digits.webp", ""},
        {"64 32", "64"},
        {"1 2 10 20 3 4 16 30 0", "1 2 10 20 3 4 16 30"},
        {"1 2 10 20 3 4 16 30 0", "1 2 10 20 3 4 16 30 0 5"},
        {"1 2 10 20 3 4 16 30 0", "-1 2 10 20 3 4 16 30 0"},
        {"1 2 10 20 3 4 16 30 0", "99999999999 2 10 20 3 4 16 30 0"},
        {"1 2 10 20 3 4 16 30 0", "55 2 10 20 3 4 16 30 0"},   // beyond the texture's right edge
        {"1 2 10 20 3 4 16 30 0", "1 2 10 20 7 4 16 30 0"},    // beyond the whole picture
        {"20 0 12 40 0 0 12 40 1", "20 0 12 40 0 0 12 40 0"},  // fits only when turned
    };
    for (const auto& each : cases) {
        std::string problem;
        EXPECT_FALSE(readSheet(replaced(good, each.what, each.with), problem)) << each.with;
        EXPECT_FALSE(problem.empty()) << each.with;
    }
}

}  // namespace
}  // namespace engine
