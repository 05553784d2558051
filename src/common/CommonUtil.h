#pragma once

#include <cstdint>
#include <string>

// Numbers and durations as texts, the weeks of events, and the safe edges of the screen.
class CommonUtil {
public:
    static std::string numberFormatting(int value, const std::string& separator);  // 1234567 as 1 234 567
    static std::string secondsFormatting(int seconds, bool canBeShort);            // 59:59 or 01:00:00
    static void timerNormalize(int seconds, int& days, int& hours, int& minutes, int& rest);

    // The midnights around the days of an event that comes every week; 1 is Monday, 7 Sunday. -1 when today
    // is none of them.
    static int64_t getEventStartTime(int firstWeekday, int lastWeekday);
    static int64_t getEventEndTime(int lastWeekday);
    static int getLocalTimeZone();  // whole hours east of UTC

    static std::string replaceSubstring(std::string text, const std::string& from, const std::string& to);
    static float getSafeTopEdge();
    static float getSafeBottomEdge();
    static void copyTextToPasteboard(const std::string& text) {}  // phones of this kind offer none
};

// So many decimal digits, after dropping the last ones: trimRight(123456, 2, 3) is 234.
int trimRight(int value, int skipped, int count);
int trimValue(const std::string& text, int skipped, int count);
