#pragma once

#include <vector>

#include "compiler/tables/Tables.h"

namespace pack {

// What an order level costs and pays a player who serves every order, builds whenever the coins allow it, and
// buys nothing.
struct SeasonLevel {
    int level = 0;
    double energy = 0;
    int coins = 0;
    double playMinutes = 0;
    double waitMinutes = 0;    // for energy
    double chargeMinutes = 0;  // of waiting for a generator to recharge, with energy left
    double hours = 0;          // on the clock since the first start
    int buildings = 0;         // finished by then, over all restaurants
    int restaurant = 0;        // the one being built
};

std::vector<SeasonLevel> reckonSeason(const Tables& tables);

}  // namespace pack
