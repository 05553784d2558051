#include "common/CommonUtil.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <ctime>

#include "common/Constants.h"
#include "common/Times.h"
#include "engine/base/Text.h"
#include "framework/date/TDDate.h"
#include "framework/resolution/TDResolutionManager.h"

using namespace tandrel2d;

namespace {

int64_t midnightIn(int days) { return static_cast<int64_t>(midnight(deviceTime(), days)); }

std::string twoDigits(int value) {
    char text[16];
    std::snprintf(text, sizeof text, "%.2d", value);
    return text;
}

}  // namespace

std::string CommonUtil::numberFormatting(int value, const std::string& separator) {
    std::string digits = engine::toText(value);
    const int sign = value < 0;
    for (int at = digits.size() - 3; at > sign; at -= 3) digits.insert(at, separator);
    return digits;
}

std::string CommonUtil::secondsFormatting(int seconds, bool canBeShort) {
    const std::string rest = twoDigits(seconds % kSecondsPerHour / kSecondsPerMinute) + ":" +
                             twoDigits(seconds % kSecondsPerMinute);
    if (canBeShort && seconds < kSecondsPerHour) return rest;
    return twoDigits(seconds / kSecondsPerHour) + ":" + rest;
}

void CommonUtil::timerNormalize(int seconds, int& days, int& hours, int& minutes, int& rest) {
    days = seconds / kSecondsPerDay;
    hours = seconds % kSecondsPerDay / kSecondsPerHour;
    minutes = seconds % kSecondsPerHour / kSecondsPerMinute;
    rest = seconds % kSecondsPerMinute;
}

int64_t CommonUtil::getEventStartTime(int firstWeekday, int lastWeekday) {
    const int today = TDDate().getWeekday();
    return today < firstWeekday || today > lastWeekday ? -1 : midnightIn(firstWeekday - today);
}

int64_t CommonUtil::getEventEndTime(int lastWeekday) {
    const int days = lastWeekday - TDDate().getWeekday();
    return midnightIn((days < 0 ? days + 7 : days) + 1);
}

int CommonUtil::getLocalTimeZone() {
    const auto now = static_cast<std::time_t>(deviceTime());
    std::tm utc{};
    gmtime_r(&now, &utc);
    const int hours = TDDate().getHour() - utc.tm_hour;
    if (hours < -12) return hours + 24;
    return hours > 12 ? hours - 24 : hours;
}

std::string CommonUtil::replaceSubstring(std::string text, const std::string& from, const std::string& to) {
    if (from.empty()) return text;
    for (std::size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size())
        text.replace(at, from.size(), to);
    return text;
}

float CommonUtil::getSafeTopEdge() { return TDResolutionManager::getSafeTopEdge(); }

float CommonUtil::getSafeBottomEdge() { return TDResolutionManager::getSafeBottomEdge(); }

int trimRight(int value, int skipped, int count) {
    return value / static_cast<int64_t>(std::pow(10, skipped)) % static_cast<int64_t>(std::pow(10, count));
}

int trimValue(const std::string& text, int skipped, int count) {
    const int length = text.size();
    if (skipped >= length) return 0;
    const int start = std::max(0, length - skipped - count);
    return engine::parseInt(text.substr(start, length - skipped - start));
}
