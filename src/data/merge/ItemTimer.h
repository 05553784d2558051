#pragma once

#include <algorithm>

#include "common/Times.h"

// Something of an item that takes its time: recharging, unlocking, cooking, the life of a bubble. It runs on
// the device's clock, also while the game is closed; a clock that was set back lets it begin anew.
struct ItemTimer : SavedMoment {
    bool isRunning() const { return isSet(); }
    void start() { setNow(); }
    void stop() { clear(); }

    // What is still to come takes `factor` times as long from now on; the share that is done stays.
    void stretch(double factor, tandrel2d::TDCoding& owner) { at = deviceTime() - elapsed(owner) * factor; }

    // While it runs.
    int remainSeconds(double duration, tandrel2d::TDCoding& owner) {
        return wholeSeconds(duration - elapsed(owner));
    }
    float remainPercentage(double duration, tandrel2d::TDCoding& owner) {
        if (duration <= 0) return 0;
        return 100 - std::min(elapsed(owner) * 100 / duration, 100.0);
    }
};
