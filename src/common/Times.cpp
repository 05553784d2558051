#include "common/Times.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "framework/coding/Changes.h"
#include "framework/date/TDDate.h"
#include "framework/date/TDDateBoot.h"
#include "framework/date/TDDateOnline.h"

using namespace tandrel2d;

namespace {

constexpr double kAnchorAge = 60;               // seconds after which the trusted time is taken over again
constexpr double kAnchorTolerance = 1;          // between the carried time and the server's
constexpr double kMostAhead = kSecondsPerHour;  // of the carried time, more than it was

}  // namespace

double deviceTime() { return engine::Clock::shared().wallSeconds(); }

double serverTime() {
    return TDDateOnline::isUpdated() ? TDDateOnline::serverDate()->getSecondsSince1970() : -1;
}

void askForServerTime() {
    if (!TDDateOnline::isUpdated()) TDDateOnline::keepAsking(kServerTimeTimeout);
}

double bootTime() {
    const double told = TDDateBoot().getSeconds();
    return told >= 0 ? told : engine::Clock::shared().bootSeconds();
}

int wholeSeconds(double seconds) { return std::max(engine::saturate<int>(seconds), 0); }

bool isSameDay(double a, double b) {
    const auto first = engine::Clock::toCalendar(engine::saturate<int64_t>(a));
    const auto second = engine::Clock::toCalendar(engine::saturate<int64_t>(b));
    return first && second && first->tm_year == second->tm_year && first->tm_yday == second->tm_yday;
}

double midnight(double moment, int daysLater) {
    TDDate* const date = TDDate::createWithSecondsSince1970(moment);
    date->setDate(date->getYear(), date->getMonth(), date->getDay() + daysLater);
    date->setTime(0, 0, 0);
    return date->getSecondsSince1970();
}

double SavedMoment::remaining(double usual, double longest, TDCoding& owner) {
    const double now = deviceTime();
    if (at - now > longest) {
        at = now + usual;
        owner.dataChanged();
    }
    return at - now;
}

double TrustedClock::now(TDCoding& owner) {
    const double running = bootTime();
    const double carried = date + running - boot;
    const bool canCarry = date > 0 && boot >= 0 && running >= boot;

    if (TDDateOnline::isUpdated()) {
        const double server = serverTime();
        if (server <= 0) return 0;
        const bool isFresh = server >= date && server - date < kAnchorAge;
        const bool isRight = canCarry && std::abs(carried - server) <= kAnchorTolerance;
        if (isRight && isFresh) return server;
        date = server;
        boot = running;
        behind = std::max(server - deviceTime(), 0.0);
        // An anchor that was right carries on as well from the last save.
        isRight ? owner.dataRenewed() : owner.dataChanged();
        return server;
    }

    if (canCarry && carried - behind - deviceTime() <= kMostAhead) return carried;
    // The device has restarted since, or is another one.
    if (date > 0 && boot >= 0) {
        date = boot = -1;
        owner.dataRenewed();
        didChange();
    }
    return 0;
}

bool EventWindow::repair(double now) {
    const double moved = nextOpen - end;  // by whole weeks
    if (now >= end && now >= begin + moved && now < nextOpen) {
        begin += moved;
        end = nextOpen;
        return true;
    }
    if (now >= begin) return false;
    // Not to before 1970, where no moment is.
    const int weeks = (std::min(remainSeconds(now), wholeSeconds(begin)) - 1) / kSecondsPerWeek;
    if (weeks > 0) {
        begin -= 1.0 * weeks * kSecondsPerWeek;
        end -= 1.0 * weeks * kSecondsPerWeek;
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

bool EventWindow::mayOpen(double now) const { return now > std::min(end, nextOpen) || now < begin; }
