#pragma once

#include <algorithm>

#include "common/Times.h"

// Something of an item that takes its time: recharging, unlocking, cooking, the life of a bubble. It runs on
// the device's clock, also while the game is closed; a clock that was set back lets it begin anew.
struct ItemTimer {
    double begin = -1;  // not above 0: nothing runs

    bool isRunning() const { return begin > 0; }
    void start() { begin = deviceTime(); }
    void stop() { begin = -1; }

    // While it runs. `owner` is told when the begin had to be moved.
    double elapsed(tandrel2d::TDCoding& owner) { return secondsSince(begin, owner); }
    int remainSeconds(double duration, tandrel2d::TDCoding& owner) {
        return wholeSeconds(duration - elapsed(owner));
    }
    float remainPercentage(double duration, tandrel2d::TDCoding& owner) {
        if (duration <= 0) return 0;
        return 100 - std::min(elapsed(owner) * 100 / duration, 100.0);
    }
};
