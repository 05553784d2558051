#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Color.h"
#include "engine/draw/Renderer.h"

// A drawing surface without a screen, for tests that look at pixels. One for the whole program, 400 x 400
// pixels that show 200 x 200 points.
class GlContext {
public:
    static constexpr int side = 400;

    // False when the machine has no driver for it; such a test is skipped.
    static bool make();

    static engine::DrawTarget target();

    // The colour at a place in points of the target's world.
    static engine::Color4 at(float x, float y);
};
