#pragma once

#include <string>
#include <vector>

#include "engine/scene/Node.h"

// What a player reads off a screen or window: a line for each text, picture, bar and button that is seen,
// with its place in the node. What moves by itself counts by its name alone.
std::vector<std::string> appearanceOf(engine::Node* node);

// The lines that only one of two has, a line each: "- " before those of the first, "+ " before those of the
// second. Empty when both look alike.
std::string differences(std::vector<std::string> first, std::vector<std::string> second);
