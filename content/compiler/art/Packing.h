#pragma once

#include <optional>
#include <vector>

namespace pack {

struct Place {
    int x = 0, y = 0;
    bool rotated = false;  // lies on its side: its height goes to the right
};

struct Packing {
    int width = 0, height = 0;
    std::vector<Place> places;  // in the order of the boxes
};

struct BoxSize {
    int width = 0, height = 0;
};

// Puts boxes into the smallest sheet found that is at most `side` wide and high; none when they don't fit.
std::optional<Packing> packBoxes(const std::vector<BoxSize>& boxes, int side);

}  // namespace pack
