#pragma once

#include <algorithm>

#include "common/Times.h"

// What costs something answers only when no finger has been at anything like it for a moment: a second tap
// still means what stood there before. `onPrice` keeps to it.
class PricePause {
public:
    static bool isOver() { return bootTime() >= end_; }
    static void begin() { end_ = bootTime() + kLength; }
    // A press in vain: the finger is still at it. Whoever taps slowly wants to be heard.
    static void goOn() { end_ = std::max(end_, bootTime() + kBetweenTaps); }
    static void skip() { end_ = 0; }  // what comes next is what the player has just chosen

private:
    static constexpr double kLength = 0.6, kBetweenTaps = 0.35;
    static inline double end_ = 0;  // on the boot clock
};
