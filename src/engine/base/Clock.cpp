#include "engine/base/Clock.h"

#include <cstdio>
#include <cstdlib>

namespace engine {
namespace {

constexpr int64_t kSecond = 1'000'000'000;  // nanoseconds

int64_t read(clockid_t clock) {
    timespec now{};
    clock_gettime(clock, &now);
    return now.tv_sec * kSecond + now.tv_nsec;
}

}  // namespace

Clock& Clock::shared() {
    static Clock* clock = new Clock;  // never destroyed: other threads may still ask it
    return *clock;
}

int64_t Clock::wallMicroseconds() const {
    const std::lock_guard lock(mutex_);
    return (hand_ ? hand_->wall : read(CLOCK_REALTIME)) / 1000 + wallShift_;
}

int64_t Clock::steadyNanoseconds() const {
    const std::lock_guard lock(mutex_);
    return hand_ ? hand_->steady : read(CLOCK_MONOTONIC);
}

int64_t Clock::bootNanoseconds() const {
    const std::lock_guard lock(mutex_);
    return hand_ ? hand_->boot : read(CLOCK_BOOTTIME);
}

bool Clock::startAt(std::string_view localTime) {
    std::tm fields{};
    const std::string text(localTime);
    int end = 0;
    const auto matches = [&](int wanted, int found) { return found == wanted && text[end] == '\0'; };
    const bool date = matches(
        3, std::sscanf(text.c_str(), "%d-%d-%d%n", &fields.tm_year, &fields.tm_mon, &fields.tm_mday, &end));
    if (!date &&
        !matches(6, std::sscanf(text.c_str(), "%d-%d-%d%*1[ T]%d:%d:%d%n", &fields.tm_year, &fields.tm_mon,
                                &fields.tm_mday, &fields.tm_hour, &fields.tm_min, &fields.tm_sec, &end)))
        return false;
    fields.tm_year -= 1900;
    fields.tm_mon -= 1;
    const std::tm asked = fields;
    const std::optional<int64_t> seconds = fromCalendar(fields);
    if (!seconds || fields.tm_mon != asked.tm_mon || fields.tm_mday != asked.tm_mday) return false;

    const int64_t now = wallMicroseconds();
    const std::lock_guard lock(mutex_);
    wallShift_ += *seconds * 1'000'000 - now;
    return true;
}

// From whole seconds on, so that what ends at one ends in the same frame in every run.
void Clock::driveByHand() {
    const std::lock_guard lock(mutex_);
    const auto start = [](clockid_t clock) { return read(clock) / kSecond * kSecond; };
    if (!hand_) hand_ = Hand{start(CLOCK_REALTIME), start(CLOCK_MONOTONIC), start(CLOCK_BOOTTIME)};
}

bool Clock::isDrivenByHand() const {
    const std::lock_guard lock(mutex_);
    return hand_.has_value();
}

void Clock::advance(double seconds) {
    const std::lock_guard lock(mutex_);
    if (!hand_ || !(seconds > 0)) return;
    const double exact = seconds * 1e9 + remainder_;
    const auto step = static_cast<int64_t>(exact);
    remainder_ = exact - static_cast<double>(step);
    hand_->wall += step;
    hand_->steady += step;
    hand_->boot += step;
}

std::optional<std::tm> Clock::toCalendar(int64_t secondsSince1970) {
    const std::time_t time = secondsSince1970;
    std::tm fields{};
    if (!localtime_r(&time, &fields)) return std::nullopt;
    return fields;
}

// Summer time skips some local times, in Cairo even a midnight. Phones find nothing for them unless they are
// called winter time; then it is an hour later, as on a desktop.
std::optional<int64_t> Clock::fromCalendar(std::tm& fields) {
    for (const int isSummerTime : {-1, 0}) {
        std::tm found = fields;
        found.tm_isdst = isSummerTime;
        found.tm_wday = -1;  // stays only when the conversion fails: -1 is also a valid time
        const std::time_t time = std::mktime(&found);
        if (time == -1 && found.tm_wday == -1) continue;
        fields = found;
        return time;
    }
    return std::nullopt;
}

void Clock::setTimeZone(const std::string& name) {
    ::setenv("TZ", name.c_str(), 1);
    ::tzset();
}

}  // namespace engine
