#pragma once

#include <cmath>
#include <cstdint>

#include "engine/base/Clock.h"
#include "engine/base/Geometry.h"
#include "framework/action/TDActions.h"

namespace tandrel2d {

// For views whose two axes follow one rule: the part of a point or a size along an axis, 0 for x and 1 for y.
inline float along(const engine::Vec2& point, int axis) { return axis == 0 ? point.x : point.y; }
inline float& along(engine::Vec2& point, int axis) { return axis == 0 ? point.x : point.y; }
inline float along(const engine::Size& size, int axis) { return axis == 0 ? size.width : size.height; }

// To a place on the axis. What a finger moves meanwhile adds up.
inline TDMoveAxis* moveAlong(int axis, float duration, float to) {
    if (axis == 0) return TDMoveX::create(duration, to);
    return TDMoveY::create(duration, to);
}

// Where a turn of the wheel leads on a list that lies sideways. Most mice only turn up and down.
inline float notchesToTheRight(const engine::Vec2& notches) {
    return std::abs(notches.x) > std::abs(notches.y) ? notches.x : -notches.y;
}

// The steady clock, in nanoseconds.
inline int64_t steadyTime() { return engine::Clock::shared().steadyNanoseconds(); }

// Since such a reading, to the microsecond: for the speed of fingers.
inline float secondsSince(int64_t nanoseconds) {
    return static_cast<float>((steadyTime() - nanoseconds) / 1000) / 1e6f;
}

}  // namespace tandrel2d
