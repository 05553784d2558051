#include "compiler/tables/Rules.h"

namespace pack {

void checkTables(const Tables& tables, Problems& problems) {
    for (const auto& rules : {itemRules(), orderRules(), eventRules(), restaurantRules(), guideRules()})
        for (const Rule& rule : rules)
            rule.check(tables, [&](const std::string& entry) {
                problems.push_back(std::string(rule.name) + ": " + entry);
            });
}

}  // namespace pack
