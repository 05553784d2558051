#pragma once

#include <tuple>

#include "common/Types.h"

// What building restaurants paid in old versions, and the cook level that pays it today. Saves know the rows
// by their places: none is added.
struct LegacyReward {
    std::tuple<int, int, int> place;  // restaurant, chest, step
    int cookLevel;
    ItemID itemID;
    int itemLevel;
};

inline constexpr LegacyReward kLegacyRewards[] = {
    {{1, 1, 3}, 2, 601, 3}, {{1, 1, 4}, 3, 602, 1},  {{1, 1, 5}, 4, 601, 3},  {{1, 2, 1}, 4, 501, 3},
    {{1, 2, 2}, 5, 601, 3}, {{2, 2, 2}, 11, 604, 1}, {{3, 5, 9}, 32, 606, 4}, {{4, 5, 9}, 52, 607, 4},
};
