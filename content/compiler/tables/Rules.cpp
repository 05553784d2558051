/*
 * Goes through five groups of rules in a fixed order; a breach is only noted, so the rules after
 * it still run and add theirs.
 */
#include "compiler/tables/Rules.h"

namespace pack {

void checkTables(const Tables& tables, Problems& problems) {
    const auto check = [&](std::span<const Rule> rules) {
        for (const Rule& rule : rules)
            rule.check(tables, [&](const std::string& entry) {
                problems.push_back(std::string(rule.name) + ": " + entry);
            });
    };
    for (const auto& rules : {itemRules(), orderRules(), eventRules(), restaurantRules(), guideRules()})
        check(rules);
}

}  // namespace pack
