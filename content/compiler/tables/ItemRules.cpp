/*
 * Checks the item tables for contradictions in levels, production, recipes, categories and prices,
 * and checks the items that other tables name. Each rule in kRules works alone, leaves the tables
 * unchanged and reports one text per violation, so their order has no influence on the result.
 * Rules about mentions share visitNamedItems, which walks through boards, orders, rewards and the
 * like and hands each item to a callback. Where an item comes from and whether it can be made at
 * all is answered by Supply.
 */
#include <algorithm>
#include <cmath>
#include <set>

#include "compiler/tables/Rules.h"
#include "compiler/tables/Supply.h"

namespace pack {
namespace {

using Report = Rule::Report;

std::string nameOf(int id, int level) {
    return "item " + std::to_string(id) + " level " + std::to_string(level);
}

// Every place that names an item. `forGood` is set where the game can give a lost one back.
void visitNamedItems(
    const Tables& tables,
    const std::function<void(const std::string& place, const Tables::ItemCount&, bool forGood)>& visit) {
    // Recipes, rewards and other lists go through here; forGood stays false unless the place asks
    // for it.
    const auto items = [&](const std::string& place, const Tables::Items& list, bool forGood = false) {
        for (const auto& item : list) visit(place, item, forGood);
    };
    // Drops carry a rate instead of a count, so each is passed on as one piece. In boxes 6001 and
    // 6002 are left out, and no rule that uses this walk sees them there.
    const auto drops = [&](const std::string& place, const std::vector<Tables::Drop>& list,
                           bool box = false) {
        for (const auto& drop : list)
            if (!box || (drop.id != 6001 && drop.id != 6002)) visit(place, {drop.id, drop.level, 1}, false);
    };

    for (const auto& [id, item] : tables.items)
        for (const auto& [level, values] : item.levels) {
            const std::string place = nameOf(id, level);
            if (values.produce) drops(place, values.produce->drops);
            if (values.box) drops(place, values.box->drops, true);
            if (values.dish) items(place, values.dish->recipe);
        }
    // Start board, cook levels and buildings pass true, the event board doesn't, so a generator
    // lying there is reported by checkGivenForGood.
    for (const Tables::Cell& cell : tables.board) items("start board", {cell.item}, true);
    for (const Tables::Cell& cell : tables.eventBoard) items("event board", {cell.item});
    for (const Tables::Pool& pool : tables.pools)
        drops("first products of " + std::to_string(pool.generator), pool.drops);
    for (const auto& [level, orders] : tables.orders)
        for (const Tables::Order& order : orders) {
            const std::string place =
                "order " + std::to_string(order.id) + " of level " + std::to_string(level);
            // These items are asked for, not given. Passing true keeps checkGivenForGood from
            // objecting to them, while the rewards below are held to that rule.
            items(place, order.items, true);
            items(place, order.rewards);
        }
    for (const auto& [level, values] : tables.cookLevels)
        items("cook level " + std::to_string(level), values.items, true);
    for (const auto& [id, restaurant] : tables.restaurants)
        for (const Tables::Building& building : restaurant.buildings)
            items("restaurant " + std::to_string(id) + " chest " + std::to_string(building.chest),
                  building.items, true);
    for (const auto& [place, item] : tables.rewardItems) visit(place, item, false);
}

void checkLevels(const Tables& tables, const Report& report) {
    for (const auto& [id, item] : tables.items) {
        // An item without levels has 0 as its highest, which fits only a maxLevel of 0.
        const int highest = item.levels.empty() ? 0 : item.levels.rbegin()->first;
        // Comparing the number of levels with the highest finds gaps: levels 1, 2 and 4 are three
        // entries with 4 as the highest.
        if (highest != item.maxLevel || static_cast<int>(item.levels.size()) != highest)
            report("item " + std::to_string(id) + " of " + std::to_string(item.maxLevel) + " levels");
        // Rarity 0 means none and passes here; checkWorth demands one for ingredients and dishes.
        if (item.rarity && !std::ranges::count(tables.rarities, item.rarity))
            report("item " + std::to_string(id) + " with the unknown rarity " + std::to_string(item.rarity));
    }
}

void checkItemsExist(const Tables& tables, const Report& report) {
    visitNamedItems(tables, [&](const std::string& place, const Tables::ItemCount& item, bool) {
        if (!tables.level(item.id, item.level)) report(place + " names " + nameOf(item.id, item.level));
    });
}

// Generators and recipes alike: what an item is made from must not be made from it.
void checkChains(const Tables& tables, const Report& report) {
    const Supply supply(tables);
    // Follows an item back to what it is made from: a dish to each ingredient, anything else to
    // its one source. An item without a source ends the chain. There is no memory of visited
    // items; a loop shows itself by going deeper than kMaxChain, so a longer chain without a loop
    // would be reported too.
    const std::function<bool(int, int, int)> ends = [&](int id, int level, int depth) {
        if (depth > kMaxChain) return false;
        const Tables::Level* const values = tables.level(id, level);
        // The recipe goes first, so a dish is never looked up as a product of a generator.
        if (values && values->dish)
            return std::ranges::all_of(
                values->dish->recipe, [&](const auto& part) { return ends(part.id, part.level, depth + 1); });
        const Supply::Source* const source = supply.source(id);
        return !source || ends(source->id, source->level, depth + 1);
    };
    // Starts anew from each item, so a loop is reported for all its members and for everything
    // that is made from them.
    for (const auto& [id, item] : tables.items)
        for (const auto& [level, values] : item.levels)
            if (!ends(id, level, 0)) report(nameOf(id, level));
}

void checkGenerators(const Tables& tables, const Report& report) {
    for (const auto& [id, item] : tables.items)
        for (const auto& [level, values] : item.levels) {
            const std::string name = nameOf(id, level);
            // Only generators that recharge need a period; one that is used up may have none.
            if (values.produce && values.produce->recharges() && values.produce->period < 1)
                report(name + " recharges without a \"ChargeCD\"");
            // Adds up the rates. A sum below 1 would leave nothing to draw from.
            int drops = 0;
            if (values.produce || values.box)
                for (const auto& drop : values.produce ? values.produce->drops : values.box->drops)
                    drops += drop.rate;
            if ((values.produce || values.box) && drops < 1) report(name + " has no drop with a \"Rate\"");
            // In a box the rates are compared with the capacity like a stock: rates of 2 and 3 are
            // enough for 5 things, not for 6.
            if (values.box && drops < values.box->capacity) report(name + " holds more than its drops");
            // Everything below concerns only the types from kProduceRollback to
            // kProduceRollbackLast.
            if (!values.produce || values.produce->type < kProduceRollback ||
                values.produce->type > kProduceRollbackLast)
                continue;
            if (isMainGenerator(id)) report(name + " would lose levels that the game gives back");
            // The first of these types needs at least level 2, the next one level 3, and so on.
            // With type kProduceRollback + 1, level 2 is reported because 2 <= 1 + 1.
            if (level <= values.produce->type - kProduceRollback + 1) report(name + " falls below level 1");
        }
}

// Orders and recipes ask for level 1 too, and nothing turns an item into a lower one for sure.
void checkFirstLevels(const Tables& tables, const Report& report) {
    for (const auto& [id, item] : tables.items)
        for (const auto& [level, values] : item.levels) {
            if (!isMainGenerator(id) || !values.produce) continue;
            std::map<int, int> lowest;
            for (const auto& drop : values.produce->drops) {
                // emplace leaves an existing entry alone and returns it, so the minimum is taken
                // over all drops of the product.
                const auto known = lowest.emplace(drop.id, drop.level).first;
                known->second = std::min(known->second, drop.level);
            }
            // With drops of levels 3 and 2 the lowest is 2, and level 1 is reported as lacking.
            for (const auto& [product, first] : lowest)
                if (first > 1) report(nameOf(id, level) + " lacks " + nameOf(product, 1));
        }
}

void checkSources(const Tables& tables, const Report& report) {
    // Collects generator ids, not levels, so several levels of one generator count once. Boxes are
    // not looked at.
    std::map<int, std::set<int>> generators;
    for (const auto& [id, item] : tables.items)
        for (const auto& [level, values] : item.levels)
            if (values.produce)
                for (const auto& drop : values.produce->drops) generators[drop.id].insert(id);
    for (const auto& [id, from] : generators)
        if (isIngredient(id) && from.size() > 1)
            report("item " + std::to_string(id) + " comes from several generators");
}

void checkRecipes(const Tables& tables, const Report& report) {
    // The key is the cookware with its sorted ingredients, the value the first dish found with
    // them.
    std::map<std::pair<int, Tables::Items>, std::string> known;
    for (const auto& [id, item] : tables.items)
        for (const auto& [level, values] : item.levels) {
            if (!values.dish) continue;
            const std::string name = nameOf(id, level);
            // Works on a copy, because sorting is needed only for the comparison: the same
            // ingredients in another order are the same recipe.
            Tables::Items recipe = values.dish->recipe;
            std::sort(recipe.begin(), recipe.end());
            if (recipe.empty()) report(name + " has no ingredients");
            // Empty recipes are entered as well, so two of them in one cookware are also reported
            // as alike.
            const auto [other, isNew] = known.emplace(std::pair(values.dish->cookware, recipe), name);
            if (!isNew) report(name + " is cooked like " + other->second);
        }
}

// A lost generator or cookware comes back only when it was given by one of these places.
void checkGivenForGood(const Tables& tables, const Report& report) {
    visitNamedItems(tables, [&](const std::string& place, const Tables::ItemCount& item, bool forGood) {
        // Other items may come from anywhere, so only generators and cookware are held to the
        // flag.
        if (!forGood && (isMainGenerator(item.id) || isCookware(item.id)))
            report(place + " gives " + nameOf(item.id, item.level));
    });
}

void checkCookware(const Tables& tables, const Report& report) {
    for (const auto& [id, item] : tables.items) {
        // Checks both directions: cookware without the category and the category on something
        // else.
        if (isCookware(id) != (item.category == kCategoryCookware))
            report("item " + std::to_string(id) + " has the wrong category");
        // Raise these limits only together with the pictures, which go up to id 506 and level 10.
        if (isCookware(id) && (id > 506 || item.maxLevel > 10))
            report("item " + std::to_string(id) + " has no picture");
        for (const auto& [level, values] : item.levels)
            if (values.dish && !tables.items.contains(values.dish->cookware))
                report(nameOf(id, level) + " needs the unknown cookware " +
                       std::to_string(values.dish->cookware));
    }
}

// Boxes and choice items fall back to these two.
void checkFirstIngredients(const Tables& tables, const Report& report) {
    // It isn't enough that the items exist; Supply has to find a way to make level 1 of each.
    for (const int id : {1001, 1002})
        if (!Supply(tables).canMake({id, 1, 1})) report("item " + std::to_string(id));
}

void checkEventItems(const Tables& tables, const Report& report) {
    // More levels are as wrong as fewer: the number has to match exactly.
    for (const auto& [id, levels] : {std::pair(kItemMiniMerge, 12),
                                     {kItemMiniMergeFlower, 8},
                                     {kItemLeaderboardDish, 10},
                                     {kItemLeaderboardIngredient, 5}}) {
        const auto item = tables.items.find(id);
        if (item == tables.items.end() || item->second.maxLevel != levels)
            report("item " + std::to_string(id) + " needs exactly " + std::to_string(levels) + " levels");
    }
}

// An exchange that gives more energy than it costs would never end.
void checkSelling(const Tables& tables, const Report& report) {
    // Merging two into one makes level 3 out of four pieces of level 1, so its limit is 4. Even a
    // price of exactly 4 is reported; 3 passes.
    for (const auto& [id, item] : tables.items)
        for (const auto& [level, values] : item.levels)
            if (isIngredient(id) && values.sellPrice >= std::exp2(level - 1)) report(nameOf(id, level));
}

// Prices, chances, store and gifts go by these. The ranking's own things are given, not drawn.
void checkWorth(const Tables& tables, const Report& report) {
    for (const auto& [id, item] : tables.items) {
        if (!(isIngredient(id) || isDish(id)) || id == kItemLeaderboardIngredient ||
            id == kItemLeaderboardDish)
            continue;
        const std::string name = "item " + std::to_string(id);
        if (item.category != (isDish(id) ? kCategoryDish : kCategoryIngredient))
            report(name + " has the wrong category");
        if (item.rarity == 0) report(name + " has no rarity");
        // The difficulty is looked up by id and level together, so every single level needs its
        // own entry.
        for (const auto& [level, values] : item.levels)
            if (!tables.difficulties.contains({id, level})) report(nameOf(id, level) + " has no difficulty");
    }
}

constexpr Rule kRules[] = {
    {"The levels of an item run from 1 to its highest", checkLevels},
    {"Every item that is named exists", checkItemsExist},
    {"Generators and recipes have no loops", checkChains},
    {"Generators and boxes can give something again and again", checkGenerators},
    {"Generators give what they give from level 1 on", checkFirstLevels},
    {"An ingredient comes from one kind of generator", checkSources},
    {"A cookware tells its dishes apart", checkRecipes},
    {"Generators and cookware come from the start board, cook levels or buildings", checkGivenForGood},
    {"Cookware has pictures and cooks", checkCookware},
    {"Tomatoes and corn grow from the start", checkFirstIngredients},
    {"Event items are complete", checkEventItems},
    {"Nothing sells for more energy than it costs", checkSelling},
    {"Ingredients and dishes say what they are worth", checkWorth},
};

}  // namespace

std::span<const Rule> itemRules() { return kRules; }

}  // namespace pack
