#pragma once

#include <array>

#include "ui/LabelExt.h"

// The time left in its two largest units: "2d 5h". Lengths are points.
class CountdownLabel : public engine::Node {
public:
    static CountdownLabel* create();
    static CountdownLabel* create(float numberFontSize, float unitFontSize);

    void updateLabel(int seconds);  // cheap enough for every frame
    void setPerfectWidth(float width);
    void updatePerfectWidth(float width);  // takes this width for the row's own

private:
    struct Unit {
        engine::Ptr<LabelExt> number, name;
    };
    enum { kDays, kHours, kMinutes, kSeconds, kUnits };
    struct Shown {
        int first = -1, firstValue = 0, second = -1, secondValue = 0;
        bool operator==(const Shown&) const = default;
    };

    bool init(float numberFontSize, float unitFontSize);
    float place(int unit, int value, float x);
    void fit();

    std::array<Unit, kUnits> units_;
    Shown shown_;
    float perfectWidth_ = -1;
};
