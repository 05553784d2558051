#pragma once

#include <algorithm>

#include "common/Times.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"

// What costs something answers only to a finger that can mean it. One that taps on at one spot still means
// what answered it there first, whatever lies there by now; and one that is on its way means what stood there
// when it set out. `onPrice` keeps to it.
class PricePause {
public:
    // Whether the press that ends right now is meant.
    static bool hears() {
        engine::EventDispatcher& events = engine::Director::shared().events();
        if (events.isTappingOn()) return false;
        const double now = bootTime();
        if (now >= end_) return true;
        end_ = std::max(end_, now + kBetweenTaps);
        events.forgetTaps();  // whoever taps slowly wants to be heard
        return false;
    }
    static void begin() { end_ = bootTime() + kLength; }  // what stands there has changed by itself
    static void skip() { end_ = 0; }  // what comes next is what the player has just chosen

private:
    static constexpr double kLength = 0.6, kBetweenTaps = 0.35;
    static inline double end_ = 0;  // on the boot clock
};
