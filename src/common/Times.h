#pragma once

#include "common/Constants.h"
#include "framework/coding/TDCoding.h"

// Points in time are seconds since 1970 in doubles. One that is not above 0 is none: a timer that does not
// run, a time that is not known.

double deviceTime();  // the wall clock, which the player can set
double serverTime();  // the trusted time, none until a time server has answered
double bootTime();    // seconds since the device started

void askForServerTime();  // unless it is known or on its way. May be called all the time

// Whole seconds that are left, never negative.
int wholeSeconds(double seconds);

// Both on the same day of the local calendar.
bool isSameDay(double a, double b);

// The midnight that begins the local day so many days after the moment's. Not every day has 24 hours.
double midnight(double moment, int daysLater);

// A moment on the device's clock that a record saves. The clock may have been set back since: a moment that
// lies further ahead than it can comes nearer, and its owner is told that it has changed.
struct SavedMoment {
    double at = -1;  // not above 0: none

    bool isSet() const { return at > 0; }
    bool isToday() const { return isSet() && isSameDay(at, deviceTime()); }
    void setNow() { at = deviceTime(); }
    void clear() { at = -1; }

    double elapsed(tandrel2d::TDCoding& owner) { return -remaining(0, 0, owner); }
    // Of what is to come. Beyond the longest time that this can take, the usual one begins anew.
    double remaining(double usual, double longest, tandrel2d::TDCoding& owner);
};

// Trusted time for a record that must not follow the device's clock: the last answer of a time server,
// carried on by the boot clock. The record saves all fields.
struct TrustedClock {
    double date = -1;   // the trusted time last taken over
    double boot = -1;   // the boot clock at that moment
    double behind = 0;  // so far was the device's clock behind it, never negative

    // None when it is not known. Nor is it when it would run over an hour further ahead of the device's
    // clock: a save that was copied to another device, whose boot clock says more.
    double now(tandrel2d::TDCoding& owner);
};

// Whether something began more than a day after now: by a clock that stood ahead.
inline bool isAhead(double begin, double now) { return now > 0 && begin - now > kSecondsPerDay; }
// Such a moment counts as unset.
inline void forgetLater(double& moment, double now) {
    if (moment > now) moment = -1;
}

// The days of an event or sale that follows the device's clock, and the moment from which the next may begin.
struct EventWindow {
    double begin = -1, end = -1, nextOpen = -1;

    bool isSet() const { return begin > 0 && end > 0; }
    int remainSeconds(double now) const { return wholeSeconds(end - now); }

    // After the clock was set back: moves a weekly window by whole weeks, or lets it begin now. Once the
    // clock is right again, the window returns to its week. Answers whether anything changed.
    bool repair(double now);
    // The same for an offer of a fixed length, which starts afresh.
    bool restart(double now, double length);

    // Whether the time of the next one has come, asked while none runs. A window that began later than now
    // was set by a clock that stood ahead, and holds up no other.
    bool mayOpen(double now) const;
};
