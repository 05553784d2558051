#pragma once

#include <functional>
#include <span>

#include "compiler/tables/Tables.h"

namespace pack {

// What a set of tables must keep so that play never stops. The game itself reports none of it.
struct Rule {
    using Report = std::function<void(const std::string& entry)>;

    const char* name;  // reads as a statement
    void (*check)(const Tables& tables, const Report& report);
};

std::span<const Rule> itemRules();
std::span<const Rule> orderRules();
std::span<const Rule> eventRules();
std::span<const Rule> restaurantRules();
std::span<const Rule> guideRules();

// Adds "rule: entry" for each entry that breaks a rule.
void checkTables(const Tables& tables, Problems& problems);

}  // namespace pack
