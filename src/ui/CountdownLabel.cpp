/*
 * Shows a remaining time as at most two units, each a number followed by its short name. init
 * makes the labels for all four units once, and updateLabel then picks which to show, lines them
 * up from the left with place and lets fit scale the row. init gives no unit a horizontal
 * position, so updateLabel must run before the row is shown.
 */
#include "ui/CountdownLabel.h"

#include <algorithm>

#include "common/CommonUtil.h"
#include "common/Constants.h"
#include "framework/AppConstants.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kGap = 5, kNumberSize = 75;
constexpr ByLanguage kUnitSize{70,
                               {{kLanguageSimplifiedChinese, 60},
                                {kLanguageTraditionalChinese, 60},
                                {kLanguageJapanese, 60},
                                {kLanguageKorean, 60},
                                {kLanguageHindi, 60},
                                {kLanguageThai, 80}}};
constexpr ByLanguage kUnitY{0, {{kLanguageHindi, -6}, {kLanguageThai, -16}}};
// In the order of the enum kDays to kSeconds, which indexes this array too.
constexpr const char* kNames[] = {"Days.Short", "Hours.Short", "Minutes.Short", "Seconds.Short"};

}  // namespace

CountdownLabel* CountdownLabel::create() { return create(design(kNumberSize), design(kUnitSize)); }

CountdownLabel* CountdownLabel::create(float numberFontSize, float unitFontSize) {
    return createWith<CountdownLabel>(
        [&](CountdownLabel& label) { return label.init(numberFontSize, unitFontSize); });
}

bool CountdownLabel::init(float numberFontSize, float unitFontSize) {
    for (int i = 0; i < kUnits; ++i) {
        Unit& unit = units_[i];
        unit.number = LabelExt::createWithTTF("0", kDefaultFontName, numberFontSize);
        unit.name = LabelExt::createWithLocalizationTTF(text(kNames[i], kTDDateTextFile), unitFontSize);
        for (LabelExt* const label : {unit.number.get(), unit.name.get()}) {
            label->setTextColor(kInfoLabelColor4B);
            label->setAnchorPoint(anchor::bottomLeft);
            addChild(label);
        }
        unit.name->setPositionY(design(kUnitY));
    }
    // Only the height lasts: updateLabel replaces the width and keeps this height.
    setContentSize(units_[kDays].name->getContentSize());
    return true;
}

void CountdownLabel::updateLabel(int seconds) {
    int values[kUnits];
    CommonUtil::timerNormalize(seconds, values[kDays], values[kHours], values[kMinutes], values[kSeconds]);
    // Units of 0 are skipped, so 2 days, 0 hours and 5 minutes show days and minutes. The search
    // stops at the seconds even if they are 0: exactly one day shows 1 day and 0 seconds.
    const auto nextUnit = [&](int unit) {  // that is not 0; the seconds always count
        while (unit < kSeconds && values[unit] == 0) ++unit;
        return unit;
    };
    Shown now;
    now.first = nextUnit(kDays);
    now.firstValue = values[now.first];
    // With only seconds left there is no smaller unit, and second stays -1, which matches no index
    // below.
    if (now.first != kSeconds) {
        now.second = nextUnit(now.first + 1);
        now.secondValue = values[now.second];
    }
    // Skips the layout while the visible values stay the same. A new label has first = -1, so its
    // first call always gets through.
    if (now == shown_) return;
    shown_ = now;

    for (int i = 0; i < kUnits; ++i) {
        const bool isShown = i == now.first || i == now.second;
        units_[i].number->setVisible(isShown);
        units_[i].name->setVisible(isShown);
    }
    float width = place(now.first, now.firstValue, 0);
    if (now.second >= 0) width = place(now.second, now.secondValue, width + design(kGap));
    setContentSize({width, getContentSize().height});
    fit();
}

// Answers where the next unit may stand.
float CountdownLabel::place(int unit, int value, float x) {
    const auto& [number, name] = units_[unit];
    number->setString(std::to_string(value));
    number->setPositionX(x);
    // Adding widths to positions works because init anchors the labels at their bottom left.
    name->setPositionX(x + number->getContentSize().width);
    return name->getPositionX() + name->getContentSize().width;
}

void CountdownLabel::setPerfectWidth(float width) {
    perfectWidth_ = width;
    fit();
}

void CountdownLabel::updatePerfectWidth(float width) {
    // Lasts until an updateLabel that changes the shown values measures the row again.
    setContentSize({width, getContentSize().height});
    fit();
}

void CountdownLabel::fit() {
    // Only ever shrinks: a limit of 200 scales a row of 250 to 0.8 and leaves one of 150 at 1. The
    // inner max avoids a division by 0 for an empty row.
    if (perfectWidth_ > 0) setScale(std::min(perfectWidth_ / std::max(getContentSize().width, 1.0f), 1.0f));
}
