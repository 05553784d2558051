/*
 * Checks calendar fields, comparisons, archiving and timers of dates. The fixture pins local time
 * to Berlin, so that days of 23 and 25 hours occur on known dates, and puts the device's zone back
 * afterwards.
 */
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Create.h"
#include "framework/coding/TDCoder.h"
#include "framework/date/TDDate.h"
#include "framework/date/TDDateTimer.h"

using namespace tandrel2d;

namespace {

// Local time in Berlin, where clocks change on the last Sundays of March and October.
class Date : public testing::Test {
protected:
    void SetUp() override { engine::Clock::setTimeZone("Europe/Berlin"); }
    void TearDown() override { engine::Clock::setTimeZone(":/etc/localtime"); }

    static TDDate* at(int year, int month, int day, int hour = 0, int minute = 0, int second = 0) {
        TDDate* date = TDDate::create();
        // Noon exists on each day, so changing the date from there cannot land in an hour that a
        // clock change skips; the wanted time comes last.
        date->setTime(12, 0, 0);
        date->setDate(year, month, day);
        date->setTime(hour, minute, second);
        return date;
    }
};

}  // namespace

TEST_F(Date, SettersRollOverAndFollowClockChanges) {
    TDDate* date = at(2024, 4, 5);
    // April has 30 days, so day 31 rolls over to 1 May.
    date->setDay(31);
    EXPECT_EQ(date->getString(TDDate::kDateOnly), "2024-05-01");
    date->setTime(24, 0, 0);
    EXPECT_EQ(date->getString(), "2024-05-02 00:00:00");

    // Days on which the clock changes: midnight stays midnight.
    for (const auto& [month, day] : {std::pair{3, 31}, {10, 27}}) {
        date = at(2024, month, day, 12);
        // On 31 March noon is 11 hours after midnight and on 27 October 13, so subtracting twelve
        // hours would miss it.
        date->setTime(0, 0, 0);
        EXPECT_EQ(date->getHour(), 0);
        EXPECT_EQ(date->getDay(), day);
        EXPECT_EQ(TDDate(date).getString(), date->getString()) << "seconds and kept fields";
    }
}

TEST_F(Date, WeekdaysAndDays) {
    // Weeks run from Monday as 1 to Sunday as 7.
    EXPECT_EQ(at(2024, 3, 3)->getWeekday(), 7);
    EXPECT_EQ(at(2024, 3, 4)->getWeekday(), 1);
    EXPECT_FALSE(at(2024, 3, 4)->isSameDay(at(2024, 3, 3, 23, 59, 59)));
    EXPECT_TRUE(at(2024, 3, 4)->isSameDay(at(2024, 3, 4, 23, 59, 59)));
    EXPECT_FALSE(at(2024, 3, 4)->isSameDay(nullptr));
}

TEST_F(Date, ComparesWithinTheSmallestDifference) {
    const TDDate zero(TDDate::createWithSecondsSince1970(0)), tiny(TDDate::createWithSecondsSince1970(1e-17));
    // Equality allows a tiny difference while the plain < does not, so both hold for 0 and 1e-17.
    EXPECT_TRUE(zero == tiny && zero <= tiny && zero >= tiny && zero < tiny);
    const TDDate* none = nullptr;
    EXPECT_FALSE(zero == none || zero < none || zero >= none);
    // A null date counts as 1970 here, though the comparisons above are all false for null.
    EXPECT_EQ(TDDate::createWithSecondsSince1970(100)->timeIntervalSinceDate(nullptr), 100);
    EXPECT_EQ((zero + 5) - zero, 5);
}

TEST_F(Date, ArchivesItsSeconds) {
    TDCoder* coder = TDCoder::create();
    TDDate::createWithSecondsSince1970(1.5)->encodeWithCoder(coder);
    TDDate date;
    date.initWithCoder(coder);
    EXPECT_EQ(date.getSecondsSince1970(), 1.5);
    date.initWithCoder(TDCoder::create());
    // An empty coder leaves the date as it was.
    EXPECT_EQ(date.getSecondsSince1970(), 1.5);
}

TEST_F(Date, TimersMeasureFromOffsets) {
    const TDDateTimer start;
    EXPECT_DOUBLE_EQ((start + 8.0) - (start + 5.0), 3);
    EXPECT_NEAR(TDDateTimer::createWithSecondsSinceNow(10)->timeIntervalSinceDate(start), 10, 0.5);
}
