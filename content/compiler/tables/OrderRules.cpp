/*
 * Holds the order levels, and the tables that depend on them, to what the game needs, with one
 * function for each rule. The checks read the same constant tables, keep no state between them and
 * pass what they find to `report` as a short text, so their order doesn't matter. Most of the
 * level-wide checks walk `tables.orders`, which is sorted by level, and the ones about what can be
 * cooked ask a `Supply` built for a level. Where an entry is missing that another rule already
 * reports, a check passes over it. `kRules` joins each function to its sentence, and
 * `orderRules()` hands them out.
 */
#include <algorithm>
#include <set>

#include "compiler/tables/Rules.h"
#include "compiler/tables/Supply.h"
#include "config/CookLevelCfg.h"
#include "config/EndlessSaleCfg.h"
#include "config/LeaderboardOrderGenerator.h"
#include "config/LegacyRewards.h"
#include "config/MergeConstant.h"
#include "config/MissionCfg.h"

namespace pack {
namespace {

using Report = Rule::Report;

std::string nameOf(int level, const Tables::Order& order) {
    return "order " + std::to_string(order.id) + " of level " + std::to_string(level);
}

// Gives a pointer into `tables`, so it holds only as long as they do. It is null both when the
// level is missing and when the level lacks this order; callers that must tell the two apart ask
// for the level first, as checkTutorialOrders does.
const Tables::Order* find(const Tables& tables, int level, int id) {
    const auto orders = tables.orders.find(level);
    if (orders == tables.orders.end()) return nullptr;
    const auto order = std::ranges::find(orders->second, id, &Tables::Order::id);
    return order == orders->second.end() ? nullptr : &*order;
}

void checkLevels(const Tables& tables, const Report& report) {
    // The map is sorted, so its last key is the highest level. Without orders this is 0 and the
    // loop has no turn, which leaves a single report instead of one for each level.
    const int highest = tables.orders.empty() ? 0 : tables.orders.rbegin()->first;
    if (highest < 1) report("no orders at all");
    // With orders for 1, 2 and 4 the loop runs to 4 and reports level 3. Cook levels are looked up
    // over the same range, so each order level needs one of its own.
    for (int level = 1; level <= highest; ++level) {
        if (!tables.orders.contains(level)) report("level " + std::to_string(level) + " has no orders");
        if (!tables.cookLevels.contains(level)) report("cook level " + std::to_string(level) + " is missing");
    }
}

// What the game opens at an order level. The inventory's drawers are not among it: whatever lies beyond the
// last level opens with that.
constexpr std::pair<const char*, int> kOpenings[] = {
    {"videos", MergeConstant::kAdsUnlockLevel},
    {"the generators' drawers", MergeConstant::kProduceInventoryUnlockLevel},
    {"bubbles", MergeConstant::kBubbleItemUnlockLevel},
    {"the endless sale", EndlessSaleConstant::kEndlessSaleUnlockLevel},
    {"missions", MissionConstant::kUnlockLevel},
    {"the wheel", MergeConstant::kVideoSpinUnlockLevel},
    {"the pinata party", MergeConstant::kPinataPartyUnlockLevel},
    {"the summer garden", MergeConstant::kMiniMergeUnlockLevel},
    {"the double energy boost", MergeConstant::kEnergyBoostX2UnlockLevel},
    {"the fourfold energy boost", MergeConstant::kEnergyBoostX4UnlockLevel},
};

// An opening tied to an order level that isn't in the table could not come at that level, so every
// level named by a constant, a restaurant lock or a cell of the board must have orders.
void checkOpenings(const Tables& tables, const Report& report) {
    const auto need = [&](const std::string& what, int level) {
        if (!tables.orders.contains(level)) report("level " + std::to_string(level) + ", for " + what);
    };
    for (const auto& [what, level] : kOpenings) need(what, level);
    for (const int level : kOrderLocks) need("the end of a restaurant", level);
    // A cell's `area` is the order level it waits for; 0 or less means that it waits for none.
    for (const Tables::Cell& cell : tables.board)
        if (cell.area > 0) need("an area of the board", cell.area);
}

void checkChains(const Tables& tables, const Report& report) {
    for (const auto& [level, orders] : tables.orders) {
        // Grows until a whole round adds nobody. Say 1 waits for nothing, 2 for 1, 3 for 4 and 4
        // for 3: the first round serves 1 and 2, the second serves no one, and 3 and 4 are
        // reported as stuck. An order that waits for a number missing from its level is caught the
        // same way.
        std::set<int> served;
        for (bool more = true; more;) {  // as a player would: whoever stands at the counter gets served
            more = false;
            for (const Tables::Order& order : orders) {
                const auto isServed = [&](int id) { return served.contains(id); };
                // An order with an empty `after` passes at once, since all_of holds for an empty
                // list. The number is new to the set here, so the insertion succeeds and asks for
                // another round; as every further round needs such a success, the loop must end.
                if (!isServed(order.id) && std::ranges::all_of(order.after, isServed))
                    more = served.insert(order.id).second;
            }
        }
        for (const Tables::Order& order : orders)
            if (!served.contains(order.id)) report(nameOf(level, order));
    }
}

void checkForm(const Tables& tables, const Report& report) {
    for (const auto& [level, orders] : tables.orders) {
        std::set<int> ids;
        for (const Tables::Order& order : orders) {
            // The number is only inserted once its range is right, so one outside 1 to 9999 is
            // reported by itself and doesn't take a place in the set. Numbers need to be unique
            // within their level only.
            if (order.id < 1 || order.id > 9999 || !ids.insert(order.id).second)
                report(nameOf(level, order) + " shares its number");
            // Item and level together make a thing: levels 1 and 2 of the same item may stand side
            // by side, but a count of 2 is refused just like the same pair listed twice.
            std::set<std::pair<int, int>> items;
            for (const auto& item : order.items)
                if (item.count != 1 || !items.emplace(item.id, item.level).second)
                    report(nameOf(level, order) + " asks for a thing twice");
            if (order.items.empty() || order.items.size() > 3)
                report(nameOf(level, order) + " needs 1 to 3 items");
        }
    }
}

void checkTutorialOrders(const Tables& tables, const Report& report) {
    // Only the first pair spells out its type, and the others in braces take it over. An order is
    // only missed when its level exists, because checkLevels reports a missing level.
    for (const auto& [level, id] : {std::pair(1, 1), {1, 2}, {1, 3}, {1, 4}, {4, 4}, {5, 3}})
        if (tables.orders.contains(level) && !find(tables, level, id))
            report("level " + std::to_string(level) + " has no order " + std::to_string(id));
    // Null when level 5 or its order 3 is missing. Then both checks below are skipped, as there is
    // no lesson to compare with.
    const Tables::Order* const lesson = find(tables, 5, 3);
    if (lesson && lesson->items != Tables::Items{{2001, 1, 1}})
        report("order 3 of level 5 asks for something else than the first dish alone");
    // Orders 1 and 2 come before the lesson's order 3. Items they paid would land on top of the
    // cookware that the lesson points at, so their rewards must stay empty.
    for (int id = 1; lesson && id < 3; ++id)
        if (const auto* order = find(tables, 5, id); order && !order->rewards.empty())
            report(nameOf(5, *order) + " pays items, which cover the cookware of the lesson");
}

void checkMakeable(const Tables& tables, const Report& report) {
    for (const auto& [level, orders] : tables.orders) {
        // Built once for each level and shared by its orders, because what can be made depends on
        // the level.
        const Supply supply = Supply::atLevel(tables, level);
        for (const Tables::Order& order : orders)
            for (const auto& item : order.items)
                if (!supply.canMake(item))
                    report(nameOf(level, order) + " asks for item " + std::to_string(item.id));
    }
}

// Orders are the only steady source of coins, and none come while a lock holds.
void checkRestaurantsAreAffordable(const Tables& tables, const Report& report) {
    // Both sums run from the start of the game: the coins of all levels below a lock against the
    // prices of all restaurants up to it. With locks at 10 and 20 and restaurants for 100 and 150
    // coins, levels 1 to 9 must pay 100 and levels 1 to 19 must pay 250.
    const int highest = tables.orders.empty() ? 0 : tables.orders.rbegin()->first;
    int prices = 0;
    for (int id = 1; id <= static_cast<int>(std::size(kOrderLocks)); ++id) {
        const int lock = kOrderLocks[id - 1];
        const auto restaurant = tables.restaurants.find(id);
        // A lock beyond the last level has no complete sum of coins to compare with, so the check
        // ends here without a report.
        if (highest < lock) return;
        // Ends the check as well: without this restaurant's prices, the sum for each later one
        // would be too low.
        if (restaurant == tables.restaurants.end())
            return report("restaurant " + std::to_string(id) + " is missing, so level " +
                          std::to_string(lock) + " never begins");
        for (const auto& building : restaurant->second.buildings) prices += building.coins;
        int coins = 0;
        for (const auto& [level, orders] : tables.orders)
            if (level < lock)
                for (const auto& order : orders) coins += order.coins;
        if (coins < prices)
            report("restaurant " + std::to_string(id) + " needs " + std::to_string(prices) +
                   " coins by then, " + std::to_string(coins) + " were paid");
    }
}

// What a level asks for shouldn't feel like the last one, and now and then there must be something to look
// forward to.
void checkVariety(const Tables& tables, const Report& report) {
    constexpr double kMostRepeated = 0.75;
    constexpr int kLongestWait = 3;
    // `last` holds what the previous level asked for, `known` what any earlier level did. Things
    // are compared with their level and count.
    std::set<Tables::ItemCount> known, last;
    int newest = 1;  // the last level with news
    for (const auto& [level, orders] : tables.orders) {
        std::set<Tables::ItemCount> asked;
        for (const Tables::Order& order : orders) asked.insert(order.items.begin(), order.items.end());
        const auto countIn = [&](const auto& others) {
            return std::ranges::count_if(asked, [&](const auto& item) { return others.contains(item); });
        };
        const auto size = std::ssize(asked);
        // Exactly three quarters is still allowed: of 8 things, 6 may come from the level before,
        // while 7 are reported. For the first level `last` is empty, so nothing repeats.
        if (countIn(last) > kMostRepeated * size)
            report("level " + std::to_string(level) + " repeats the level before");
        // News is a thing that no earlier level asked for, or a lock, where a restaurant has to be
        // finished. After news at level 5, levels 6 and 7 may go without; level 8 is reported if
        // it brings none, since 8 - 5 reaches the wait of 3.
        if (countIn(known) < size || std::ranges::count(kOrderLocks, level)) newest = level;
        if (level - newest >= kLongestWait)
            report("level " + std::to_string(level) + " has had nothing new for long");
        known.insert(asked.begin(), asked.end());
        // Must stay the last step, since it empties `asked`, which `known` and the counts above
        // still need.
        last = std::move(asked);
    }
}

void checkFirstBuilding(const Tables& tables, const Report& report) {
    const auto restaurant = tables.restaurants.find(1);
    if (restaurant == tables.restaurants.end() || restaurant->second.buildings.empty()) return;
    int coins = 0;
    // A missing order adds no coins here; checkTutorialOrders names it.
    for (int id = 1; id <= 3; ++id)
        if (const auto* order = find(tables, 1, id)) coins += order->coins;
    if (coins < restaurant->second.buildings.front().coins)
        report("they pay " + std::to_string(coins) + " coins");
}

// Old players count as having got these already, so new ones must get them too.
void checkPromisedRewards(const Tables& tables, const Report& report) {
    for (const LegacyReward& old : kLegacyRewards) {
        const auto reward = tables.cookLevels.find(old.cookLevel);
        if (reward == tables.cookLevels.end()) continue;
        // Only item and level are compared, so a different count of the same reward passes.
        if (std::ranges::none_of(reward->second.items, [&](const auto& given) {
                return given.id == old.itemID && given.level == old.itemLevel;
            }))
            report("cook level " + std::to_string(old.cookLevel) + " lacks item " +
                   std::to_string(old.itemID));
    }
    // The lesson counts on item 501 being the last of the rewards, so a new reward for this level
    // belongs in front of it. The test for an empty list comes first because `back()` needs an
    // element.
    const auto lesson = tables.cookLevels.find(4);
    if (lesson != tables.cookLevels.end() &&
        (lesson->second.items.empty() || lesson->second.items.back().id != 501))
        report("cook level 4 gives the cookware of the lesson last");
}

// A level whose number of orders equals `kFiveFireOrders` is reported too: once those are served,
// no other order would be left for the fire to burn for.
void checkFires(const Tables& tables, const Report& report) {
    for (const auto& [level, reward] : tables.cookLevels) {
        const auto orders = tables.orders.find(level);
        if (reward.flambe == CookLevelCfg::kCombeFiveFire && orders != tables.orders.end() &&
            orders->second.size() <= CookLevelCfg::kFiveFireOrders)
            report("level " + std::to_string(level) + " has only " + std::to_string(orders->second.size()));
    }
}

// Past the last level only the leaderboard orders, from groups of seven.
void checkLeaderboardOrders(const Tables& tables, const Report& report) {
    if (tables.orders.empty()) return;
    // One level past the last, so that the supply is that of a player who has finished all order
    // levels.
    const Supply supply = Supply::atLevel(tables, tables.orders.rbegin()->first + 1);
    std::set<Tables::ItemCount> ordered;
    for (const auto& [level, orders] : tables.orders)
        for (const auto& order : orders) ordered.insert(order.items.begin(), order.items.end());
    const std::vector<ItemID> raw = LeaderboardOrderGenerator::Settings().rawIngredientIds;
    std::vector<double> energies;
    std::set<int> bases;
    for (const auto& item : ordered) {
        const Tables::Level* const level = tables.level(item.id, item.level);
        // Keeps what a leaderboard order could ask for: dishes, and the raw ingredients named in
        // the generator's settings, provided that the player can make them. The test for null has
        // to come first.
        if (!level || (!level->dish && !std::ranges::count(raw, item.id)) || !supply.canMake(item)) continue;
        energies.push_back(supply.energy(item));
        if (!level->dish) bases.insert(item.id);
        else
            for (const auto& part : level->dish->recipe) bases.insert(part.id);
    }
    // Counts the single things and the pairs whose energy lies from 30 to 520, each pair once.
    // Energies of 20, 25 and 510 give 2: 510 alone and 20 + 25 = 45, while both pairs with 510 go
    // beyond 520.
    int fitting = 0;
    for (std::size_t first = 0; first < energies.size(); ++first) {
        fitting += energies[first] >= 30 && energies[first] <= 520;
        for (std::size_t second = first + 1; second < energies.size(); ++second)
            fitting += energies[first] + energies[second] >= 30 && energies[first] + energies[second] <= 520;
    }
    if (fitting < 7) report("only " + std::to_string(fitting) + " orders fit");
    if (bases.size() < 3) report("they need only " + std::to_string(bases.size()) + " ingredients");
}

// The row that prices an ingredient. What is made from another one stands in the same table, and further down
// when that one is used up.
const Tables::Price* priceOf(const Tables& tables, const Supply& supply, int id, int level) {
    // Null for an ingredient that comes from no other item. Both ids must be in `tables.items`, as
    // `at` throws otherwise.
    const Supply::Source* const source = supply.source(id);
    const auto isCommon = [&](int item) { return tables.items.at(item).rarity == kRarityCommon; };
    const auto& prices =
        isCommon(id) || (source && isCommon(source->id)) ? tables.mainPrices : tables.otherPrices;
    const bool isChanged = source && source->produce->type == kProduceChanging;
    // A changed ingredient continues the rows of its source: from a source at level 5, its level 1
    // is priced by row 5 and its level 3 by row 7. All others use their own level as the row.
    const auto price = prices.find(isChanged ? source->level - 1 + level : level);
    return price == prices.end() ? nullptr : &price->second;
}

void checkPrices(const Tables& tables, const Report& report) {
    const Supply supply(tables);
    for (const auto& [id, item] : tables.items) {
        if (!isIngredient(id)) continue;
        // A negative price counts as missing, 0 doesn't. The leaderboard's own ingredient is never
        // ordered raw, so it only needs the price for cooking.
        for (int level = 1; level <= item.maxLevel; ++level) {
            const Tables::Price* const price = priceOf(tables, supply, id, level);
            const bool isOrderedAlone = id != kItemLeaderboardIngredient;
            if (!price || price->cook < 0 || (isOrderedAlone && price->raw < 0))
                report("item " + std::to_string(id) + " level " + std::to_string(level));
        }
    }
}

// Each round of the leaderboard asks for dishes of a recipe that the player has just been given.
void checkSpecialDishes(const Tables& tables, const Report& report) {
    if (tables.orders.empty()) return;
    const Supply supply = Supply::atLevel(tables, tables.orders.rbegin()->first + 1);
    for (int level = 1; level <= 10; ++level) {
        const std::string name = "item 2501 level " + std::to_string(level);
        const Tables::Level* const values = tables.level(kItemLeaderboardDish, level);
        // Everything below reads the dish, so a level without one is reported and left.
        if (!values || !values->dish) {
            report(name + " is no dish");
            continue;
        }
        // The ten dishes go through the five ingredient levels twice: dish 5 needs level 5, dish 6
        // level 1 and dish 10 level 5. The count is compared as well, so the recipe must ask for
        // exactly one.
        const Tables::ItemCount recipe{kItemLeaderboardIngredient, (level - 1) % 5 + 1, 1};
        if (!std::ranges::count(values->dish->recipe, recipe))
            report(name + " needs item 1501 level " + std::to_string(recipe.level));
        if (!supply.cooks(values->dish->cookware)) report(name + " needs cookware that nobody has");
        for (const auto& part : values->dish->recipe)
            if (part.id != kItemLeaderboardIngredient && !supply.canMake(part))
                report(name + " needs item " + std::to_string(part.id) + ", which nobody can make");
    }
}

void checkLeaderboardRewards(const Tables& tables, const Report& report) {
    // A missing entry and an empty list are the same fault here; `contains` is asked first because
    // `at` throws for a missing key.
    for (const int stars : {1, 3, 5})
        if (!tables.starRewards.contains(stars) || tables.starRewards.at(stars).empty())
            report(std::to_string(stars) + " stars bring nothing");
    for (int rank = 1; rank <= 10; ++rank)
        if (!tables.rankRewards.contains(rank) || tables.rankRewards.at(rank).empty())
            report("rank " + std::to_string(rank) + " brings nothing");
}

// A check only runs if it is listed here. The sentence says what holds when the check finds
// nothing, and some reports lean on it: "they pay 40 coins" only makes sense after the one about
// the first three orders.
constexpr Rule kRules[] = {
    {"Order levels run from 1 without gaps", checkLevels},
    {"Every order level that the game names is there", checkOpenings},
    {"Every order's turn comes", checkChains},
    {"An order asks for 1 to 3 different things", checkForm},
    {"The orders of the lessons are there", checkTutorialOrders},
    {"Every order can be made at its level", checkMakeable},
    {"The coins paid before a lock pay for the restaurants up to it", checkRestaurantsAreAffordable},
    {"Levels differ and bring something new", checkVariety},
    {"The first three orders pay for the first building", checkFirstBuilding},
    {"Cook levels give what old players got", checkPromisedRewards},
    {"Five served orders light the fire for others", checkFires},
    {"Seven leaderboard orders can follow the last level", checkLeaderboardOrders},
    {"Every ingredient has its price in medals", checkPrices},
    {"The leaderboard's special dishes can be cooked", checkSpecialDishes},
    {"Every rank and star of the leaderboard brings a reward", checkLeaderboardRewards},
};

}  // namespace

std::span<const Rule> orderRules() { return kRules; }

}  // namespace pack
