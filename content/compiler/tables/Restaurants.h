#pragma once

#include <filesystem>

#include "compiler/tables/Tables.h"

namespace pack {

// Adds the tables of the restaurants: their parts are those that the art has pictures of, their prices and
// gifts stand in `Restaurants.json`.
void composeRestaurants(const std::filesystem::path& source, TableTexts& texts, Problems& problems);

}  // namespace pack
