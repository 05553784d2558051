#pragma once

#include "engine/base/Geometry.h"

// Screens are drawn on a page of 1620 x 2880 units. `design(80)` is the length of 80 of them in points.
inline constexpr float kDesignScale = 3.375f;  // units a point

constexpr float design(float length) { return length / kDesignScale; }
constexpr engine::Vec2 design(engine::Vec2 point) { return {design(point.x), design(point.y)}; }
constexpr engine::Size design(engine::Size size) { return {design(size.width), design(size.height)}; }
constexpr engine::Rect design(const engine::Rect& rect) {
    return {design(rect.x), design(rect.y), design(rect.width), design(rect.height)};
}
