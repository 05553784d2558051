#pragma once

#include "compiler/tables/Tables.h"

namespace pack {

// Adds the order levels that the rules in `Levels.json` describe to those of the tables `MergeOrderCfg` and
// `CookLevel`, in the same form, so that they are checked alike.
void composeLevels(const std::string& rules, TableTexts& texts, Problems& problems);

}  // namespace pack
