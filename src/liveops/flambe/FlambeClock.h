#pragma once

#include "ui/FlambeModeTimerLabel.h"

// A clock and how long the fire of flambe mode still burns, blue for a relay and red for five fires.
class FlambeClock : public GridNode {
public:
    static constexpr const char* kSheet = "MergeLayer/MergeGameLayer/MergeGameLayer";

    // Sizes are design units.
    static FlambeClock* create(bool isRelay, float fontSize, float outlineWidth);

    void showSeconds(int seconds);

private:
    engine::Ptr<FlambeModeTimerLabel> time_;
};
