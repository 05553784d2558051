#pragma once

#include <cstdint>
#include <ctime>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The one clock behind everything that asks for the time. It follows the system; once it is driven by hand
// only `advance` moves it, so that a run can be repeated exactly. Any thread may read it.
class Clock {
public:
    static Clock& shared();

    int64_t wallMicroseconds() const;  // since 1970; feels a changed system clock at once
    double wallSeconds() const { return static_cast<double>(wallMicroseconds()) / 1e6; }
    int64_t steadyNanoseconds() const;  // never jumps
    int64_t bootNanoseconds() const;    // since the device started, asleep or not
    double bootSeconds() const { return static_cast<double>(bootNanoseconds()) / 1e9; }

    // Shifts the wall clock so that it reads this local time now: "2026-10-31" or "2026-10-31 18:30:00" (a
    // "T" may stand between the two). False when the text is no date.
    bool startAt(std::string_view localTime);

    void driveByHand();
    bool isDrivenByHand() const;
    // The director calls it in every frame. Without effect while the system drives.
    void advance(double seconds);

    // Local calendar, with the system's rules for daylight saving. Fields out of range roll over and come
    // back normalised; nothing when the system cannot tell.
    static std::optional<std::tm> toCalendar(int64_t secondsSince1970);
    static std::optional<int64_t> fromCalendar(std::tm& fields);
    static void setTimeZone(const std::string& name);  // "Asia/Tokyo"; at the start, before other threads run

private:
    struct Hand {
        int64_t wall = 0, steady = 0, boot = 0;  // nanoseconds
    };

    mutable std::mutex mutex_;
    std::optional<Hand> hand_;  // nothing while the system drives
    int64_t wallShift_ = 0;     // microseconds
    double remainder_ = 0;      // nanoseconds too few to count
};

}  // namespace engine
