#include "framework/date/TDDate.h"

#include <cstdio>

#include "engine/base/Clock.h"
#include "engine/base/Create.h"
#include "engine/base/Number.h"
#include "framework/coding/TDCoder.h"
#include "framework/value/TDNumber.h"

namespace tandrel2d {
namespace {

double presentSeconds() { return engine::Clock::shared().wallSeconds(); }

}  // namespace

TDDate::TDDate() : seconds_(presentSeconds()) {}
TDDate::TDDate(const TDDate* date) : seconds_(date ? date->seconds_ : presentSeconds()) {}

TDDate* TDDate::create() { return createWithSecondsSinceNow(0); }

TDDate* TDDate::createWithSecondsSinceNow(double seconds) {
    return createWithSecondsSince1970(presentSeconds() + seconds);
}

TDDate* TDDate::createWithSecondsSince1970(double seconds) {
    return engine::createWith<TDDate>([=](TDDate& date) {
        date.seconds_ = seconds;
        return true;
    });
}

TDDate* TDDate::createWithSinceDate(const TDDate* date, double seconds) {
    return date ? createWithSecondsSince1970(date->seconds_ + seconds) : create();
}

const std::tm& TDDate::calendar() const {
    if (!calendar_)
        calendar_ = engine::Clock::toCalendar(engine::saturate<int64_t>(seconds_)).value_or(std::tm{});
    return *calendar_;
}

template <class Change>
void TDDate::changeCalendar(Change change) {
    std::tm fields = calendar();
    change(fields);
    const std::optional<int64_t> seconds = engine::Clock::fromCalendar(fields);
    if (!seconds) return;
    seconds_ = static_cast<double>(*seconds);
    calendar_ = fields;
}

void TDDate::addSeconds(double seconds) {
    seconds_ += seconds;
    calendar_.reset();
}

void TDDate::setDate(int year, int month, int day) {
    changeCalendar([=](std::tm& fields) {
        fields.tm_year = year - 1900;
        fields.tm_mon = month - 1;
        fields.tm_mday = day;
    });
}

void TDDate::setTime(int hour, int minute, int second) {
    changeCalendar([=](std::tm& fields) {
        fields.tm_hour = hour;
        fields.tm_min = minute;
        fields.tm_sec = second;
    });
}

void TDDate::setYear(int year) {
    changeCalendar([=](std::tm& fields) { fields.tm_year = year - 1900; });
}
void TDDate::setMonth(int month) {
    changeCalendar([=](std::tm& fields) { fields.tm_mon = month - 1; });
}
void TDDate::setDay(int day) {
    changeCalendar([=](std::tm& fields) { fields.tm_mday = day; });
}
void TDDate::setHour(int hour) {
    changeCalendar([=](std::tm& fields) { fields.tm_hour = hour; });
}
void TDDate::setMinute(int minute) {
    changeCalendar([=](std::tm& fields) { fields.tm_min = minute; });
}
void TDDate::setSecond(int second) {
    changeCalendar([=](std::tm& fields) { fields.tm_sec = second; });
}

std::string TDDate::getString(StringFormat format) const {
    char date[40], time[40];
    std::snprintf(date, sizeof date, "%04d-%02d-%02d", getYear(), getMonth(), getDay());
    std::snprintf(time, sizeof time, "%02d:%02d:%02d", getHour(), getMinute(), getSecond());
    if (format == kDateOnly) return date;
    if (format == kTimeOnly) return time;
    return std::string(date) + " " + time;
}

bool TDDate::isSameDay(const TDDate* date) const {
    return date && getYear() == date->getYear() && getMonth() == date->getMonth() &&
           getDay() == date->getDay();
}

bool TDDate::isEqual(const TDDate* date) const {
    return date && (date == this || TDNumber::isDoubleEqual(seconds_, date->seconds_));
}

void TDDate::encodeWithCoder(TDCoder* coder) { coder->encodeDoubleForKey(seconds_, "s"); }

void TDDate::initWithCoder(TDCoder* coder) {
    seconds_ = coder->decodeDoubleForKey("s", seconds_);
    calendar_.reset();
}

}  // namespace tandrel2d
