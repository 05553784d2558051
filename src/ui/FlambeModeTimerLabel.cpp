#include "ui/FlambeModeTimerLabel.h"

#include "common/Constants.h"
#include "ui/Look.h"

using namespace tandrel2d;

namespace {

constexpr float kGap = design(2);
constexpr ByLanguage kNamesY{0, {{kLanguageHindi, -2}}};  // points

}  // namespace

void FlambeModeTimerLabel::updateTimerLabel(int seconds) {
    if (seconds < 1 || seconds > kSecondsPerDay) return TimerLabel::updateTimerLabel(seconds);
    const int hours = seconds / kSecondsPerHour;
    const int minutes = seconds % kSecondsPerHour / kSecondsPerMinute;
    std::vector<Unit> units;
    const auto add = [&units](int value, const char* name) {
        if (value == 0) return;
        if (!units.empty()) units.back().name += " ";
        units.push_back({value, text(name, kTDDateTextFile)});
    };
    add(hours, "Hours.Short");
    add(minutes, "Minutes.Short");
    if (hours == 0) add(seconds % kSecondsPerMinute, "Seconds.Short");
    showUnits(kOther, units, kGap, kNamesY, options_.daysAndHoursY);
}
