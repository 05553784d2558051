#pragma once

#include <ctime>
#include <optional>
#include <string>

#include "framework/coding/TDCoding.h"

namespace tandrel2d {

// A point in time with the local calendar around it. The fields are worked out when they are first asked for.
class TDDate : public TDCoding {
public:
    enum StringFormat { kDateTime, kDateOnly, kTimeOnly };

    static TDDate* now() { return create(); }
    static TDDate* create();
    static TDDate* createWithSecondsSinceNow(double seconds);
    static TDDate* createWithSecondsSince1970(double seconds);
    static TDDate* createWithSinceDate(const TDDate* date, double seconds);  // the present, without a date

    TDDate();  // the present
    explicit TDDate(const TDDate* date);

    double getSecondsSince1970() const { return seconds_; }
    double timeIntervalSinceDate(const TDDate* date) const { return seconds_ - (date ? date->seconds_ : 0); }
    double operator-(const TDDate* date) const { return timeIntervalSinceDate(date); }
    double operator-(const TDDate& date) const { return seconds_ - date.seconds_; }

    // Local time.
    int getYear() const { return calendar().tm_year + 1900; }
    int getMonth() const { return calendar().tm_mon + 1; }
    int getDay() const { return calendar().tm_mday; }
    int getHour() const { return calendar().tm_hour; }
    int getMinute() const { return calendar().tm_min; }
    int getSecond() const { return calendar().tm_sec; }
    int getWeekday() const { return (calendar().tm_wday + 6) % 7 + 1; }  // 1 Monday to 7 Sunday
    void loadTimestruct() const { calendar(); }
    std::string getString(StringFormat format = kDateTime) const;
    bool isSameDay(const TDDate* date) const;

    void addSeconds(double seconds);
    TDDate& operator+=(double seconds) {
        addSeconds(seconds);
        return *this;
    }
    TDDate operator+(double seconds) const {
        TDDate date(this);
        date.addSeconds(seconds);
        return date;
    }

    // Set local fields and keep the others; values out of range roll over, fractions of a second go. A date
    // that the calendar cannot tell changes nothing.
    void setDate(int year, int month, int day);
    void setTime(int hour, int minute, int second);
    void setYear(int year);
    void setMonth(int month);
    void setDay(int day);
    void setHour(int hour);
    void setMinute(int minute);
    void setSecond(int second);

    // Equal within the smallest difference of doubles. A missing date is unequal and neither earlier nor
    // later.
    bool isEqual(const TDDate* date) const;
    bool isEqual(const TDDate& date) const { return isEqual(&date); }
    bool operator==(const TDDate& date) const { return isEqual(&date); }
    bool operator==(const TDDate* date) const { return isEqual(date); }
    bool operator<(const TDDate& date) const { return seconds_ < date.seconds_; }
    bool operator<(const TDDate* date) const { return date && *this < *date; }
    bool operator<=(const TDDate& date) const { return *this < date || isEqual(&date); }
    bool operator<=(const TDDate* date) const { return date && *this <= *date; }
    bool operator>(const TDDate& date) const { return seconds_ > date.seconds_; }
    bool operator>(const TDDate* date) const { return date && *this > *date; }
    bool operator>=(const TDDate& date) const { return *this > date || isEqual(&date); }
    bool operator>=(const TDDate* date) const { return date && *this >= *date; }

    void encodeWithCoder(TDCoder* coder) override;
    void initWithCoder(TDCoder* coder) override;

private:
    const std::tm& calendar() const;
    template <class Change>
    void changeCalendar(Change change);

    double seconds_;
    mutable std::optional<std::tm> calendar_;  // of the present seconds, once asked for
};

}  // namespace tandrel2d
