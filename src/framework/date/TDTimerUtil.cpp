#include "framework/date/TDTimerUtil.h"

#include <algorithm>
#include <cstdio>

#include "framework/localization/TDLanguageManager.h"
#include "framework/localization/TDLocalizedString.h"

namespace tandrel2d {
namespace {

using Util = TDTimerUtil;

struct Unit {
    const char *one, *many, *brief;
};
constexpr Unit kDay{Util::kLocalizedKeyDay, Util::kLocalizedKeyDays, Util::kLocalizedKeyDaysShort};
constexpr Unit kHour{Util::kLocalizedKeyHour, Util::kLocalizedKeyHours, Util::kLocalizedKeyHoursShort};
constexpr Unit kMinute{Util::kLocalizedKeyMinute, Util::kLocalizedKeyMinutes,
                       Util::kLocalizedKeyMinutesShort};
constexpr Unit kSecond{Util::kLocalizedKeySecond, Util::kLocalizedKeySeconds,
                       Util::kLocalizedKeySecondsShort};

std::string word(const char* key) {
    return TDLocalizedString::getLocalizedString(key, Util::kLocalizedFile)->getString();
}
std::string word(const Unit& unit, int amount) { return word(amount < 2 ? unit.one : unit.many); }
std::string space() { return Util::hasSpace() ? " " : ""; }

// An amount of a larger unit and what is over in the smaller one, `base` of which make one of the larger.
struct Duration {
    const Unit &larger, &smaller;
    int base;
    int a, b;

    Duration(const Unit& larger, const Unit& smaller, int base, int a, int b)
        : larger(larger), smaller(smaller), base(base), a(a), b(b) {
        normalize(this->a, this->b, base);
    }
    static void normalize(int& a, int& b, int base) {
        if (b < base) return;
        a += b / base;
        b %= base;
    }

    float share() const { return b / static_cast<float>(base); }
    bool hasDecimal() const { return b > 0 && share() > 0.1f; }

    std::string number() const {
        if (!hasDecimal()) return std::to_string(a);
        char digits[32];
        std::snprintf(digits, sizeof digits, "%.1f", a + share());
        std::string text = digits;
        if (Util::isCommaFloat()) std::ranges::replace(text, '.', ',');
        return text;
    }
    std::string unit() const { return word(a > 1 || (a == 1 && hasDecimal()) ? larger.many : larger.one); }
    std::string unitShort() const { return word(larger.brief); }
    std::string text() const { return number() + space() + unit(); }
    std::string textShort() const { return number() + unitShort(); }

    std::string both() const {
        if (b == 0) return text();
        return std::to_string(a) + space() + word(larger, a) + space() + std::to_string(b) + space() +
               word(smaller, b);
    }
    std::string bothShort() const {
        if (b == 0) return textShort();
        return std::to_string(a) + unitShort() + space() + std::to_string(b) + word(smaller.brief);
    }
};

Duration days(int days, int hours) { return {kDay, kHour, 24, days, hours}; }
Duration hours(int hours, int minutes) { return {kHour, kMinute, 60, hours, minutes}; }
Duration minutes(int minutes, int seconds) { return {kMinute, kSecond, 60, minutes, seconds}; }

bool isLanguageOneOf(std::initializer_list<TDLanguageType> languages) {
    return std::ranges::find(languages, TDLanguageManager::currentGameLanguage()) != languages.end();
}

}  // namespace

std::string Util::localizedDays(int d, int h) { return days(d, h).text(); }
std::string Util::localizedDaysNumber(int d, int h) { return days(d, h).number(); }
std::string Util::localizedUnitDays(int d, int h) { return days(d, h).unit(); }
std::string Util::localizedDaysShort(int d, int h) { return days(d, h).textShort(); }
std::string Util::localizedUnitDaysShort(int d, int h) { return days(d, h).unitShort(); }
std::string Util::localizedDaysHours(int d, int h) { return days(d, h).both(); }
std::string Util::localizedDaysHoursShort(int d, int h) { return days(d, h).bothShort(); }
void Util::normalizeDays(int& d, int& h) { Duration::normalize(d, h, 24); }

std::string Util::localizedHours(int h, int m) { return hours(h, m).text(); }
std::string Util::localizedHoursNumber(int h, int m) { return hours(h, m).number(); }
std::string Util::localizedUnitHours(int h, int m) { return hours(h, m).unit(); }
std::string Util::localizedHoursShort(int h, int m) { return hours(h, m).textShort(); }
std::string Util::localizedUnitHoursShort(int h, int m) { return hours(h, m).unitShort(); }
std::string Util::localizedHoursMinutes(int h, int m) { return hours(h, m).both(); }
std::string Util::localizedHoursMinutesShort(int h, int m) { return hours(h, m).bothShort(); }
void Util::normalizeHours(int& h, int& m) { Duration::normalize(h, m, 60); }

std::string Util::localizedMinutes(int m, int s) { return minutes(m, s).text(); }
std::string Util::localizedMinutesNumber(int m, int s) { return minutes(m, s).number(); }
std::string Util::localizedUnitMinutes(int m, int s) { return minutes(m, s).unit(); }
std::string Util::localizedMinutesShort(int m, int s) { return minutes(m, s).textShort(); }
std::string Util::localizedUnitMinutesShort(int m, int s) { return minutes(m, s).unitShort(); }
std::string Util::localizedMinutesSeconds(int m, int s) { return minutes(m, s).both(); }
std::string Util::localizedMinutesSecondsShort(int m, int s) { return minutes(m, s).bothShort(); }
void Util::normalizeMinutes(int& m, int& s) { Duration::normalize(m, s, 60); }

std::string Util::localizedSeconds(int s) {
    return localizedSecondsNumber(s) + space() + localizedUnitSeconds(s);
}
std::string Util::localizedSecondsNumber(int s) { return std::to_string(s); }
std::string Util::localizedUnitSeconds(int s) { return word(kSecond, s); }
std::string Util::localizedSecondsShort(int s) {
    return localizedSecondsNumber(s) + localizedUnitSecondsShort(s);
}
std::string Util::localizedUnitSecondsShort(int) { return word(kSecond.brief); }

bool Util::hasSpace() {
    return !isLanguageOneOf({kLanguageSimplifiedChinese, kLanguageTraditionalChinese, kLanguageJapanese});
}

bool Util::isCommaFloat() {
    return isLanguageOneOf({kLanguageFrench, kLanguageItalian, kLanguageGerman, kLanguageSpanish,
                            kLanguageDutch, kLanguageRussian, kLanguagePortuguese, kLanguageNorwegian,
                            kLanguageTurkish, kLanguageVietnamese});
}

}  // namespace tandrel2d
