#include "engine/base/Clock.h"

#include <dlfcn.h>
#include <gtest/gtest.h>

#include "engine/base/GameThread.h"

using namespace engine;

namespace {

std::string localText(int64_t microseconds) {
    char text[32];
    const std::tm fields = Clock::toCalendar(microseconds / 1'000'000).value();
    return {text, std::strftime(text, sizeof text, "%F %T", &fields)};
}

}  // namespace

// As on phones, which find no moment for a local time that summer time skips.
extern "C" std::time_t mktime(std::tm* fields) noexcept {
    static auto* const find = reinterpret_cast<std::time_t (*)(std::tm*)>(dlsym(RTLD_NEXT, "mktime"));
    const std::tm asked = *fields;
    const std::time_t found = find(fields);
    if (asked.tm_isdst >= 0 || fields->tm_hour == asked.tm_hour) return found;
    *fields = asked;
    return -1;
}

TEST(Clock, OnlyAdvanceMovesAClockDrivenByHand) {
    Clock clock;
    clock.advance(1e6);  // the system drives: nothing happens
    clock.driveByHand();
    ASSERT_TRUE(clock.startAt("2026-10-31 18:30:00"));
    const int64_t steady = clock.steadyNanoseconds(), boot = clock.bootNanoseconds();
    for (int i = 0; i < 3600; ++i) clock.advance(1.0 / 60);
    EXPECT_EQ(localText(clock.wallMicroseconds() + 5), "2026-10-31 18:31:00");
    EXPECT_NEAR(static_cast<double>(clock.steadyNanoseconds() - steady), 60e9, 2);
    EXPECT_EQ(clock.bootNanoseconds() - boot, clock.steadyNanoseconds() - steady);
    EXPECT_TRUE(clock.startAt("2027-01-02"));
    EXPECT_EQ(localText(clock.wallMicroseconds()), "2027-01-02 00:00:00");
    for (const char* bad : {"", "tomorrow", "2026-02-30", "2026-13-01", "2026-10-31 18", "2026-10-31x"})
        EXPECT_FALSE(clock.startAt(bad)) << bad;
}

TEST(Clock, CalendarRollsOverAndFollowsTheZone) {
    Clock::setTimeZone("Europe/Berlin");
    std::tm fields{};
    fields.tm_year = 126, fields.tm_mon = 2, fields.tm_mday = 32;  // 1 April, in summer time
    const int64_t berlin = Clock::fromCalendar(fields).value();
    EXPECT_EQ(fields.tm_mon, 3);
    EXPECT_EQ(fields.tm_mday, 1);
    Clock::setTimeZone("UTC");
    EXPECT_EQ(localText(berlin * 1'000'000), "2026-03-31 22:00:00");
}

TEST(Clock, ADayWithoutAMidnightBeginsAnHourLater) {
    Clock::setTimeZone("Africa/Cairo");
    std::tm fields{};
    fields.tm_year = 127, fields.tm_mon = 3, fields.tm_mday = 30;
    const std::optional<int64_t> begin = Clock::fromCalendar(fields);
    ASSERT_TRUE(begin);
    EXPECT_EQ(localText(*begin * 1'000'000), "2027-04-30 01:00:00");
    Clock::setTimeZone("UTC");
}

TEST(GameThread, RunsInOrderAndLaterCallsWaitForTheNextTime) {
    GameThread thread;
    std::string seen;
    thread.run([&] {
        seen += 'a';
        thread.run([&] { seen += 'c'; });
    });
    thread.run([&] { seen += 'b'; });
    thread.serve();
    EXPECT_EQ(seen, "ab");
    thread.runAfter(0, [&] { seen += 'd'; });
    thread.runAfter(1e6, [&] { seen += 'e'; });
    thread.serve();
    EXPECT_EQ(seen, "abcd");
}
