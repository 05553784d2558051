#pragma once

#include <string>
#include <vector>

#include "engine/scene/Node.h"

// A text, picture, bar or button that a player sees.
struct Sight {
    std::string what;
    // Its middle and its size, with a margin, in the node that is looked at. What moves by itself has
    // neither, and a clock is as wide as its digits.
    engine::Vec2 at{}, across{};
    double end = 0;  // of a clock that runs down: when it gets there
};

// What a player reads off a screen or window.
std::vector<Sight> appearanceOf(engine::Node* node);

// The sights that only one of two has, a line each: "- " before those of the first, "+ " before those of the
// second. Empty when both look alike.
std::string differences(const std::vector<Sight>& first, std::vector<Sight> second);
