#include "common/Times.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "framework/date/TDDateBoot.h"
#include "framework/date/TDDateOnline.h"

using namespace tandrel2d;

namespace {

constexpr double kAnchorAge = 60;       // seconds after which the trusted time is taken over again
constexpr double kAnchorTolerance = 1;  // between the carried time and the server's
constexpr double kLongestWait = 8 * kSecondsPerDay;

}  // namespace

double deviceTime() { return engine::Clock::shared().wallSeconds(); }

double serverTime() {
    return TDDateOnline::isUpdated() ? TDDateOnline::serverDate()->getSecondsSince1970() : -1;
}

void askForServerTime() {
    if (!TDDateOnline::isUpdated()) TDDateOnline::updateServerTime(kServerTimeTimeout);
}

double bootTime() { return TDDateBoot().getSeconds(); }

int wholeSeconds(double seconds) { return std::max(engine::saturate<int>(seconds), 0); }

bool isSameDay(double a, double b) {
    const auto first = engine::Clock::toCalendar(engine::saturate<int64_t>(a));
    const auto second = engine::Clock::toCalendar(engine::saturate<int64_t>(b));
    return first && second && first->tm_year == second->tm_year && first->tm_yday == second->tm_yday;
}

double secondsSince(double& moment, TDCoding& owner) {
    const double now = deviceTime();
    if (moment > now) {
        moment = now;
        owner.dataChanged();
    }
    return now - moment;
}

double TrustedClock::now(TDCoding& owner) {
    const double running = bootTime();
    const bool canCarry = date > 0 && boot >= 0 && running >= boot;
    const double carried = date + running - boot;

    if (TDDateOnline::isUpdated()) {
        const double server = serverTime();
        if (server <= 0) return 0;
        const bool isFresh = server >= date && server - date < kAnchorAge;
        if (!canCarry || !isFresh || std::abs(carried - server) > kAnchorTolerance) {
            date = server;
            boot = running;
            owner.dataChanged();
        }
        return server;
    }

    if (canCarry) return carried;
    // The device has restarted since.
    if (date > 0 && boot >= 0 && running >= 0) {
        date = boot = -1;
        owner.dataChanged();
    }
    return 0;
}

bool EventWindow::repair(double now) {
    if (now >= begin) return false;
    const int remaining = remainSeconds(now);
    if (remaining > kSecondsPerWeek) {
        const double weeks = remaining / kSecondsPerWeek * kSecondsPerWeek;
        begin -= weeks;
        end -= weeks;
    } else {
        begin = now;
    }
    return true;
}

bool EventWindow::restart(double now, double length) {
    if (now >= begin) return false;
    begin = now;
    end = now + length;
    return true;
}

bool EventWindow::mayOpen(double now) const {
    return nextOpen <= 0 || now > nextOpen || nextOpen - now > kLongestWait;
}
