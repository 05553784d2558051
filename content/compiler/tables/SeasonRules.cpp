#include <cmath>

#include "compiler/tables/Rules.h"
#include "compiler/tables/Season.h"

namespace pack {
namespace {

using Report = Rule::Report;

// Somebody who wants to play on and can't is lost on the first day.
void checkFirstCharges(const Tables& tables, const Report& report) {
    constexpr int kFirstDay = 7;
    for (const SeasonLevel& level : reckonSeason(tables))
        if (level.level <= kFirstDay && level.chargeMinutes > 0)
            report("level " + std::to_string(level.level) + " takes " +
                   std::to_string(static_cast<int>(std::ceil(level.chargeMinutes))) + " minutes longer");
}

constexpr Rule kRules[] = {
    {"Generators keep pace with new players", checkFirstCharges},
};

}  // namespace

std::span<const Rule> seasonRules() { return kRules; }

}  // namespace pack
