#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "engine/base/Clock.h"

// A clock that only the test moves, in a zone with summer time.
class HandClock : public testing::Test {
protected:
    HandClock() {
        setenv("TZ", "Europe/Berlin", 1);
        tzset();
        engine::Clock::shared().driveByHand();
    }

    static void setTime(const char* local) { ASSERT_TRUE(engine::Clock::shared().startAt(local)); }
    static void pass(double seconds) { engine::Clock::shared().advance(seconds); }
};
