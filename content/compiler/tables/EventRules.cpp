/*
 * Checks the event tables of the pack against what the game's screens expect. Each check gets the
 * tables and a function that takes a message; it reports what is wrong and goes on, so one run can
 * show several faults. Numbered lists with rewards share checkSteps, and the array at the end
 * pairs the checks with the sentences that describe them.
 */
#include <algorithm>
#include <set>

#include "compiler/tables/Rules.h"
#include "config/EndlessSaleCfg.h"
#include "config/MissionCfg.h"
#include "data/events/MergeSaleData.h"

namespace pack {
namespace {

using Report = Rule::Report;

// Steps that must be numbered from `first` to `last`, each with rewards.
void checkSteps(const std::string& table, std::vector<Tables::Step> steps, int first, int last,
                const Report& report) {
    // The steps are a copy, so sorting them leaves the table in its own order.
    std::ranges::sort(steps, {}, &Tables::Step::index);
    // With the right count and sorted indices, comparing place by place finds gaps and duplicates
    // alike: 1, 2, 2, 4 fails at the third entry, which should be 3.
    bool whole = static_cast<int>(steps.size()) == last - first + 1;
    for (std::size_t i = 0; whole && i < steps.size(); ++i)
        whole = steps[i].index == first + static_cast<int>(i);
    if (!whole) report(table + " needs the entries " + std::to_string(first) + " to " + std::to_string(last));
    for (const auto& step : steps)
        if (step.rewards.empty()) report(table + " " + std::to_string(step.index) + " has no rewards");
}

bool isRising(const std::vector<Tables::Step>& steps) {
    // With less_equal, two equal neighbours count as unsorted, so targets have to rise strictly:
    // 10, 10 fails. The order is that of the table.
    return std::ranges::is_sorted(steps, std::ranges::less_equal(), &Tables::Step::target);
}

void checkProducts(const Tables& tables, const Report& report) {
    std::set<int> sold{1,   2,   3,   4,   5,   6,   101, 201, 202, 203, 401,
                       402, 403, 404, 405, 406, 407, 408, 501, 502, 503};
    // The merge sales bring their own product numbers, so a sale added to that list needs a
    // product as well.
    for (const MergeSale& sale : kMergeSales) sold.insert(sale.productID);
    std::set<std::string> identifiers;
    for (const auto& product : tables.products) {
        const std::string name = "product " + std::to_string(product.id);
        if (!sold.contains(product.id)) report(name + " is sold nowhere");
        if (product.identifier.empty() || !identifiers.insert(product.identifier).second)
            report(name + " needs an identifier of its own");
        if (product.price <= 0) report(name + " has no price");
        const bool paysElsewhere = product.id > 400;  // by the sale's steps or the pass
        // Both ways of being wrong meet here: a product above 400 that pays by itself would pay on
        // top of the sale or pass, and one up to 400 that doesn't would give nothing.
        if (product.pays == paysElsewhere)
            report(name + (product.pays ? " would pay twice" : " pays nothing"));
    }
    const auto priceOf = [&](int id) {
        const auto product = std::ranges::find(tables.products, id, &Tables::Product::id);
        return product == tables.products.end() ? 0 : product->price;
    };
    for (const int id : sold) {
        if (std::ranges::count(tables.products, id, &Tables::Product::id) != 1)
            report("product " + std::to_string(id) + " must be there once");
        // Products 1 and 201 begin a series, and 2 to 6, 202 and 203 must each cost more than
        // their predecessor. A product that is missing counts as 0 here and is reported for its
        // price too.
        if (((id > 1 && id <= 6) || id == 202 || id == 203) && priceOf(id) <= priceOf(id - 1))
            report("product " + std::to_string(id) + " costs no more than the one before");
    }
}

void checkParties(const Tables& tables, const Report& report) {
    // The wheel counts from 0 and so has nine entries, the pinata party from 1 and has eight.
    checkSteps("the wheel", tables.wheel, 0, 8, report);
    checkSteps("the pinata party", tables.pinatas, 1, 8, report);
    for (const auto& pinata : tables.pinatas)
        if (pinata.target < 1) report("pinata " + std::to_string(pinata.index) + " needs no hit");
}

void checkMissions(const Tables& tables, const Report& report) {
    std::map<int, std::set<int>> days;
    int medals = 0;
    for (const auto& mission : tables.missions) {
        const std::string name =
            "mission " + std::to_string(mission.kind) + " of day " + std::to_string(mission.day);
        // The kinds from login to build step are accepted as one unbroken range, and purchase on
        // its own. The order of these constants therefore matters.
        if (mission.kind < kMissionLogin ||
            (mission.kind > kMissionBuildStep && mission.kind != kMissionPurchase))
            report(name + " never progresses");
        if (mission.target < 1 || mission.medals < 1 || mission.rewards.size() != 1)
            report(name + " is not complete");
        if (!days[mission.day].insert(mission.kind).second) report(name + " stands there twice");
        medals += mission.medals;
    }
    // Looking up a day without missions creates an empty set, which is then reported like any
    // other empty day.
    for (int day = 1; day <= 7; ++day)
        if (days[day].empty() || days[day].size() > 5)
            report("day " + std::to_string(day) + " shows 1 to 5 missions");
    checkSteps("the milestones", tables.missionBoxes, 1, 5, report);
    if (!isRising(tables.missionBoxes)) report("the milestones don't rise");
    // The last milestone is the highest when they rise, so the medals of all missions together
    // must reach it.
    if (!tables.missionBoxes.empty() && medals < tables.missionBoxes.back().target)
        report("the week pays " + std::to_string(medals) + " medals");
}

void checkSeasonPass(const Tables& tables, const Report& report) {
    const int levels = tables.seasonLevels.size();
    // The table's own size sets the last number, so a season may have any number of levels from 2
    // up. A single level is reported, since 1 to 2 is asked for.
    checkSteps("the season", tables.seasonLevels, 1, std::max(levels, 2), report);
    for (const auto& level : tables.seasonLevels) {
        if (level.premium.empty()) report("level " + std::to_string(level.index) + " has no premium rewards");
        // Compares two conditions that must agree: level 1 costs 0, and a level that costs 0 is
        // level 1.
        if ((level.target == 0) != (level.index == 1))
            report("only level 1 costs no points, not level " + std::to_string(level.index));
    }
    if (tables.seasonBoxes.empty() || tables.seasonBoxes.size() > 6)
        report("the last box holds 1 to 6 rewards");
    for (const auto& box : tables.seasonBoxes)
        if (box.rewards.size() != 1) report("an entry of the last box is not one reward");
}

void checkSale(const std::string& name, const std::vector<Tables::Step>& steps, int least,
               std::size_t freeAtEnd, const Report& report) {
    const int count = steps.size();
    // The sale may be longer than `least`, up to 99 steps. With five entries and a least of 6, the
    // range becomes 1 to 6 and the gap is reported.
    checkSteps(name, steps, 1, std::clamp(count, least, 99), report);
    for (std::size_t i = 0; i < steps.size(); ++i) {
        // 0 marks a step that is a gift.
        const int product = steps[i].product;
        if (product && (product < 401 || product > 408))
            report(name + " sells product " + std::to_string(product));
        // The last `freeAtEnd` steps must be gifts. In a sale of six with five gifts, 1 + 5
        // reaches the size, so just the first step may sell.
        if (product && i + freeAtEnd >= steps.size())
            report(name + " ends with " + std::to_string(freeAtEnd) + " gifts");
    }
}

// Sales begin on any day and end with Sunday: a holiday that begins later misses its week, and one that ends
// later comes twice.
bool isWholeWeek(const std::string& start, const std::string& end) {
    tandrel2d::TDDate* const day = EndlessSaleHolidayCfg::parseDateFromString(start);
    if (!day || day->getWeekday() != 1) return false;
    // Moves the date in place to the Sunday. The number can pass the month's end, as with 30 + 6 =
    // 36, and setDay has to carry it over for the comparison to hold.
    day->setDay(day->getDay() + 6);
    return day->isEqual(EndlessSaleHolidayCfg::parseDateFromString(end));
}

void checkSales(const Tables& tables, const Report& report) {
    checkSale("the six-step sale", tables.sixStepSale, 6, 5, report);
    checkSale("the three-step sale", tables.threeStepSale, 3, 2, report);
    for (const auto& holiday : tables.holidays) {
        const std::string name = "holiday " + std::to_string(holiday.theme);
        // A holiday needs a window for its pair of type and theme, not for the theme alone.
        if (!EndlessSaleHolidayCfg::hasWindow(holiday.type, holiday.theme))
            report(name + " has no window of type " + std::to_string(holiday.type));
        if (!isWholeWeek(holiday.start, holiday.end))
            report(name + " of " + holiday.start + " does not last from Monday to Sunday");
    }
}

constexpr Rule kRules[] = {
    {"Every product that a screen sells is there and pays once", checkProducts},
    {"Wheel and pinata party are complete", checkParties},
    {"The week of missions is complete", checkMissions},
    {"The season pass is complete", checkSeasonPass},
    {"The endless sales are complete", checkSales},
};

}  // namespace

// The span points into an array that lives as long as the program, so callers may keep it.
std::span<const Rule> eventRules() { return kRules; }

}  // namespace pack
