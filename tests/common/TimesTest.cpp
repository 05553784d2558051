/*
 * Drives the time helpers with a clock that moves by hand: event days of a week, repair of event
 * windows, a time that trusts the server, and saved moments. Each test sets or advances the clock
 * first and then compares results with local dates or offsets. Where a helper takes a record, the
 * test also looks at whether it was marked for saving.
 */
#include "common/Times.h"

#include "common/CommonUtil.h"
#include "common/HandClock.h"
#include "engine/base/Ptr.h"
#include "framework/date/TDDate.h"
#include "framework/date/TDDateOnline.h"

namespace {

class Times : public HandClock {};

// Encodes nothing, because the tests need just the mark that TDCoding keeps about a pending save.
class Record : public tandrel2d::TDCoding {
    void encodeWithCoder(tandrel2d::TDCoder*) override {}
    void initWithCoder(tandrel2d::TDCoder*) override {}
};

std::string local(double moment) {
    return tandrel2d::TDDate::createWithSecondsSince1970(moment)->getString();
}

}  // namespace

TEST_F(Times, WeeksBeginAndEndAtMidnightAlsoAroundSummerTime) {
    struct Case {
        const char* now;
        int first, last;
        const char *start, *end;  // null: not one of the days
    };
    // Day 4 is Thursday and day 7 Sunday. On Thursday the 22nd, days 1 to 3 do not include today,
    // so the start is -1 and the end is the midnight after the next Wednesday, the 29th.
    const Case cases[] = {
        {"2026-10-22 15:30:10", 4, 7, "2026-10-22 00:00:00",
         "2026-10-26 00:00:00"},  // the clocks change within
        {"2026-10-20 08:00:00", 4, 7, nullptr, "2026-10-26 00:00:00"},
        {"2026-03-29 12:00:00", 1, 7, "2026-03-23 00:00:00", "2026-03-30 00:00:00"},
        {"2026-10-22 15:30:10", 1, 3, nullptr, "2026-10-29 00:00:00"},
    };
    for (const Case& c : cases) {
        setTime(c.now);
        const int64_t start = CommonUtil::getEventStartTime(c.first, c.last);
        if (c.start) EXPECT_EQ(local(static_cast<double>(start)), c.start) << c.now;
        else EXPECT_EQ(start, -1) << c.now;
        EXPECT_EQ(local(static_cast<double>(CommonUtil::getEventEndTime(c.last))), c.end) << c.now;
    }
}

TEST_F(Times, AWindowFollowsAClockSetBack) {
    constexpr double kDay = kSecondsPerDay, kNow = 1000 * kDay;
    struct Case {
        double begin, end;  // days from now
        double newBegin, newEnd;
    };
    // A window that lies ahead moves back by whole weeks if it still covers now: 14.5 to 21.5
    // becomes -6.5 to 0.5. For 2 to 6 a week back would be over, so just its begin moves to now.
    // The last case would keep a mere 1e-6 days and is treated the same way.
    const Case cases[] = {
        {-1, 3, -1, 3}, {7, 10, 0, 3}, {2, 6, 0, 6}, {14.5, 21.5, -6.5, 0.5}, {1, 7 + 1e-6, 0, 7 + 1e-6}};
    for (const Case& c : cases) {
        EventWindow window{kNow + c.begin * kDay, kNow + c.end * kDay, -1};
        EXPECT_EQ(window.repair(kNow), c.begin > 0);
        // Repeats until repair reports no change; a repair that never settled would hang here.
        while (window.repair(kNow)) {
        }
        EXPECT_EQ((window.begin - kNow) / kDay, c.newBegin);
        EXPECT_NEAR((window.end - kNow) / kDay, c.newEnd, 1e-9);
    }
}

TEST_F(Times, AClockThatStoodYearsAheadLocksNoEvent) {
    setTime("2026-10-22 15:30:10");
    const double now = deviceTime();
    const auto mayOpen = [now](double begin, double end) {
        return EventWindow{now + begin * kSecondsPerDay, now + end * kSecondsPerDay,
                           now + end * kSecondsPerDay}
            .mayOpen(now);
    };
    // A window of -1 values stands for no event yet, and one may open.
    EXPECT_TRUE((EventWindow{-1, -1, -1}.mayOpen(now)));
    EXPECT_FALSE(mayOpen(-3, 4));
    EXPECT_TRUE(mayOpen(897, 900));
    EXPECT_TRUE(mayOpen(0.5, 7.5)) << "the clock stood ahead over a Sunday";
}

// A save that was copied to a device that has been running for longer.
TEST_F(Times, TheTrustedTimeDoesNotRunAheadOfTheDevice) {
    pass(50 * kSecondsPerDay);  // the device has been running for so long
    setTime("2026-10-22 15:30:10");
    const TrustedClock saved{deviceTime(), bootTime()};
    const struct {
        double longer;  // seconds
        bool isKnown;
    } cases[] = {{0, true}, {3000, true}, {4000, false}, {40 * kSecondsPerDay, false}};
    Record record;
    for (const auto& [longer, isKnown] : cases) {
        // The boot time is shifted back while the date stays, as if the device had run longer than
        // its date admits. A gap of 3000 seconds is tolerated, 4000 is not.
        TrustedClock clock{saved.date, bootTime() - longer};
        EXPECT_EQ(clock.now(record) > 0, isKnown) << longer;
    }
}

// Whoever asks for the time must not change the record each time: all screens would read it again.
TEST_F(Times, TheServersTimeIsTakenOverOnceAlsoWhereTheDevicesClockIsWrong) {
    setTime("2026-10-22 15:30:10");
    for (const double behind : {0.0, 2.0 * kSecondsPerHour}) {
        const double server = deviceTime() + behind;
        tandrel2d::TDDateOnline::setServerDate(tandrel2d::TDDate::createWithSecondsSince1970(server));
        Record record;
        TrustedClock clock;
        EXPECT_NEAR(clock.now(record), server, 1e-3);
        EXPECT_TRUE(record.isCoderNeed());
        // Clears the mark, so that the check after five seconds sees whether the second call set
        // it again.
        record.coderCompleted();
        pass(5);
        EXPECT_NEAR(clock.now(record), server + 5, 1e-3);
        EXPECT_FALSE(record.isCoderNeed()) << behind;
    }
    // The server date is shared state and would reach later tests.
    tandrel2d::TDDateOnline::setServerDate(nullptr);
}

TEST_F(Times, AMomentComesBackWithTheClock) {
    Record record;
    SavedMoment moment;
    moment.setNow();
    pass(5);
    EXPECT_NEAR(moment.elapsed(record), 5, 1e-3);
    moment.at = deviceTime() + 90;
    EXPECT_NEAR(moment.remaining(60, 100, record), 90, 1e-3);
    EXPECT_FALSE(record.isCoderNeed());
    // The moment lies 90 seconds ahead. That passes under the limit of 100, but above 80 the
    // result falls back to 60 and the record is marked.
    EXPECT_NEAR(moment.remaining(60, 80, record), 60, 1e-3);
    EXPECT_TRUE(record.isCoderNeed());
    EXPECT_EQ(moment.elapsed(record), 0);
    EXPECT_EQ(moment.at, deviceTime());
}
