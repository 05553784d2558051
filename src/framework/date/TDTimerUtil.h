#pragma once

#include <string>

namespace tandrel2d {

// Durations in words of the current language: "1.5 Days", "2h 30m". Every family takes a larger and a smaller
// unit and first carries what is too much of the smaller one.
class TDTimerUtil {
public:
    static constexpr const char* kLocalizedFile = "Text/TDDateText/TDDateText.plist";
    static constexpr const char* kLocalizedKeyDay = "Day";
    static constexpr const char* kLocalizedKeyDays = "Days";
    static constexpr const char* kLocalizedKeyDaysShort = "Days.Short";
    static constexpr const char* kLocalizedKeyHour = "Hour";
    static constexpr const char* kLocalizedKeyHours = "Hours";
    static constexpr const char* kLocalizedKeyHoursShort = "Hours.Short";
    static constexpr const char* kLocalizedKeyMinute = "Minute";
    static constexpr const char* kLocalizedKeyMinutes = "Minutes";
    static constexpr const char* kLocalizedKeyMinutesShort = "Minutes.Short";
    static constexpr const char* kLocalizedKeySecond = "Second";
    static constexpr const char* kLocalizedKeySeconds = "Seconds";
    static constexpr const char* kLocalizedKeySecondsShort = "Seconds.Short";

    static std::string localizedDays(int days, int hours);
    static std::string localizedDaysNumber(int days, int hours);
    static std::string localizedUnitDays(int days, int hours);
    static std::string localizedDaysShort(int days, int hours);
    static std::string localizedUnitDaysShort(int days, int hours);
    static std::string localizedDaysHours(int days, int hours);
    static std::string localizedDaysHoursShort(int days, int hours);
    static void normalizeDays(int& days, int& hours);

    static std::string localizedHours(int hours, int minutes);
    static std::string localizedHoursNumber(int hours, int minutes);
    static std::string localizedUnitHours(int hours, int minutes);
    static std::string localizedHoursShort(int hours, int minutes);
    static std::string localizedUnitHoursShort(int hours, int minutes);
    static std::string localizedHoursMinutes(int hours, int minutes);
    static std::string localizedHoursMinutesShort(int hours, int minutes);
    static void normalizeHours(int& hours, int& minutes);

    static std::string localizedMinutes(int minutes, int seconds);
    static std::string localizedMinutesNumber(int minutes, int seconds);
    static std::string localizedUnitMinutes(int minutes, int seconds);
    static std::string localizedMinutesShort(int minutes, int seconds);
    static std::string localizedUnitMinutesShort(int minutes, int seconds);
    static std::string localizedMinutesSeconds(int minutes, int seconds);
    static std::string localizedMinutesSecondsShort(int minutes, int seconds);
    static void normalizeMinutes(int& minutes, int& seconds);

    static std::string localizedSeconds(int seconds);
    static std::string localizedSecondsNumber(int seconds);
    static std::string localizedUnitSeconds(int seconds);
    static std::string localizedSecondsShort(int seconds);
    static std::string localizedUnitSecondsShort(int seconds);

    static bool hasSpace();      // between number and word
    static bool isCommaFloat();  // 1,5 in place of 1.5
};

}  // namespace tandrel2d
