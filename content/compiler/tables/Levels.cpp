/*
 * Composes the orders and rewards of a range of cook levels from a JSON description and writes
 * them into the table texts. readRules turns the JSON into LevelRules, and Composer then builds
 * one level after another. It remembers what was asked for and when, when something new last came
 * and which upgrades are used up, so levels have to be composed in ascending order. Each result
 * goes into Tables, where the next level builds on it, and as text into the tables "MergeOrderCfg"
 * and "CookLevel".
 */
#include "compiler/tables/Levels.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "compiler/tables/Supply.h"
#include "config/CookLevelCfg.h"
#include "engine/base/ReleasePool.h"
#include "framework/json/TDJson.h"

namespace pack {
namespace {

using ItemCount = Tables::ItemCount;
using Items = Tables::Items;

constexpr int kWaitingGuests = 3;
// Shares run evenly from 0.6 to 1.4, so their mean stays 1 and the level costs what its waypoint
// says.
constexpr double kFirstShare = 0.6;  // of the mean energy; the last guest asks for that much more
// The allowed pause is level / 50 in whole numbers: at level 30 news may come in every level, at
// level 120 two levels pass without.
constexpr int kNewsGetRarer = 50;    // levels until one more passes without any
constexpr int kUpgradesRest = 3;     // every third level brings none
constexpr int kLowestRaw = 4;        // nobody asks for less than a bowl
constexpr double kLeastEnergy = 12, kMostEnergy = 260;  // of one thing
constexpr int kLongAgo = 12;  // levels: what was asked for earlier is missed no more than that
// Used as 9 * |ln(cost / wanted)|, so costing half as much weighs like costing twice as much,
// about 6 levels.
constexpr int kFit = 9;       // levels of absence outweigh a thing that costs e times too much

// What a level costs, how many guests it has and what energy it gives back; levels between two of these lie
// in proportion.
struct Waypoint {
    int level = 0;
    double energy = 0;
    double guests = 0;
    double reward = 0;
};

struct News {
    int level = 0;
    Items asks;   // for the first time
    Items gives;  // with the level's reward
};

struct LevelRules {
    int from = 0;
    int to = 0;
    double coinsPerEnergy = 0;
    std::vector<Waypoint> course;
    std::vector<News> news;
    std::vector<int> upgrades;  // generators and cookware, each time by one level
    Items treats;
};

// A bad list is noted as a problem and read as empty, so that reading goes on and finds further
// mistakes.
Items itemsOf(Record& record, std::string_view key) {
    const std::optional<Items> items = parseItems(record.text(key));
    if (!items) record.fail("\"" + std::string(key) + "\" is no list of items");
    return items.value_or(Items());
}

LevelRules readRules(const std::string& json, Problems& problems) {
    LevelRules rules;
    const auto* parsed = tandrel2d::TDJson::parseJson(json);
    if (!parsed || !parsed->isDictionary()) {
        // The empty rules returned here are never used, because composeLevels stops as soon as
        // there is a problem.
        problems.push_back("Levels: no sound JSON");
        return rules;
    }
    Record record(*parsed->dictionaryValue(), "Levels", problems);
    rules.from = record.integer("From");
    rules.to = record.integer("To");
    rules.coinsPerEnergy = record.number("CoinsPerEnergy");
    record.list("Course", [&](Record& point) {
        rules.course.push_back(
            {point.integer("Level"), point.number("Energy"), point.number("Guests"), point.number("Reward")});
    });
    record.list("News", [&](Record& news) {
        rules.news.push_back({news.integer("Level"), itemsOf(news, "Asks"), itemsOf(news, "Gives")});
    });
    // Ids are separated by blanks, and reading stops at the first thing that is no number. An id
    // may stand there several times, once for each level gained.
    std::istringstream upgrades(record.text("Upgrades"));
    for (int id = 0; upgrades >> id;) rules.upgrades.push_back(id);
    rules.treats = itemsOf(record, "Treats");
    record.finish();
    // Both are needed later without further checks: courseAt takes the last waypoint, and rewardOf
    // divides by the number of treats.
    if (rules.course.empty() || rules.treats.empty()) record.fail("no \"Course\" or no \"Treats\"");
    return rules;
}

// Expects the waypoints in ascending order. Levels before the first or after the last get that
// waypoint's values. Between level 10 with energy 100 and level 20 with 200, level 15 gets 150.
Waypoint courseAt(const std::vector<Waypoint>& course, int level) {
    const auto next = std::ranges::find_if(course, [&](const auto& point) { return point.level >= level; });
    if (next == course.end()) return course.back();
    if (next == course.begin()) return *next;
    const Waypoint& last = *std::prev(next);
    // The point before is below the level and the next one isn't, so the divisor is at least 1.
    // The 1.0 keeps the division from being cut to a whole number.
    const double part = 1.0 * (level - last.level) / (next->level - last.level);
    return {level, std::lerp(last.energy, next->energy, part), std::lerp(last.guests, next->guests, part),
            std::lerp(last.reward, next->reward, part)};
}

// Never gives less than 5: 12 becomes 10, 13 becomes 15, and 0 becomes 5.
int roundToFive(double value) { return std::max(1, static_cast<int>(std::lround(value / 5))) * 5; }

class Composer {
public:
    Composer(Tables& tables, const LevelRules& rules)
        : tables_(tables), rules_(rules), worth_(Supply::atLevel(tables, rules.from)) {
        // worth_ sees all gifts of the whole range from the start and doesn't change afterwards,
        // which keeps the coins for a thing the same at every level.
        for (const News& news : rules.news) worth_.give(news.gives);
        // Orders that are already in the tables count as asked for, so the first composed levels
        // don't repeat them or take them for new.
        for (const auto& [level, orders] : tables.orders)
            for (const auto& order : orders)
                for (const auto& item : order.items) lastAsked_[item] = level;
        // Holds back the item at all its levels, not just the one named in the news.
        for (const News& news : rules.news)
            for (const auto& item : news.asks) firstLevels_[item.id] = news.level;
    }

    void compose(int level) {
        const Supply supply = Supply::atLevel(tables_, level);
        const Waypoint course = courseAt(rules_.course, level);
        const int guests = std::lround(course.guests);
        std::vector<Tables::Order>& orders = tables_.orders[level];
        // Each announced thing opens an order of its own; fill adds the rest to it later.
        for (const News& news : rules_.news)
            if (news.level == level)
                for (const auto& item : news.asks) orders.push_back({0, {}, {item}, 0, {}});
        // Announced news count as this level's news, so choose won't add more of its own.
        if (!orders.empty()) lastNews_ = level;
        isNewsWanted_ = level - lastNews_ > level / kNewsGetRarer;
        orders.resize(guests);
        for (int i = 0; i < guests; ++i) {
            Tables::Order& order = orders[i];
            order.id = i + 1;
            // Order 4 waits for order 1, order 5 for order 2, so no more than three are open at
            // once.
            if (i >= kWaitingGuests) order.after.assign(1, order.id - kWaitingGuests);
            // With five guests the shares are 0.6, 0.8, 1, 1.2 and 1.4.
            const double share = std::lerp(kFirstShare, 2 - kFirstShare, 1.0 * i / (guests - 1));
            fill(order, level, course.energy / guests * share, supply);
        }
        orders.back().rewards = {{101 + level % 4, 2, 1}};
        // Has to come after the orders, because rewardOf counts them.
        tables_.cookLevels[level] = rewardOf(level, roundToFive(course.reward), supply);
    }

private:
    // Adds things until the order is worth its energy.
    void fill(Tables::Order& order, int level, double energy, const Supply& supply) {
        // Orders with an even number get up to three things, the others two.
        const std::size_t count = order.id % 2 == 0 ? 3 : 2;
        for (const auto& item : order.items) energy -= supply.energy(item);
        while (order.items.size() < count && energy > kLeastEnergy) {
            // Spreads what is left over the open places: of 100 for two things the first should
            // cost 50, and if it costs 60, the second should cost 40.
            const double wanted = energy / (count - order.items.size());
            ItemCount item = choose(level, wanted, order.items.empty(), supply);
            if (item.id == 0)
                item = choose(level, wanted, false, supply);  // all dishes were on the last menu
            // Id 0 means that nothing suits; the order stays shorter.
            if (item.id == 0) break;
            energy -= supply.energy(item);
            order.items.push_back(item);
            // Noted at once, so that the next choice, in this order or another of the level,
            // doesn't take the same thing.
            lastAsked_[item] = level;
        }
        for (const auto& item : order.items) {
            lastAsked_[item] = level;
            // The same for a thing at every level, however good the generators have become.
            order.coins += roundToFive(worth_.energy(item) * rules_.coinsPerEnergy);
        }
    }

    // What was missed longest and costs about so much energy; nothing that this level or the last one asked
    // for.
    ItemCount choose(int level, double energy, bool isDish, const Supply& supply) {
        ItemCount best;
        double bestScore = 1e9;
        for (const auto& [id, item] : tables_.items) {
            const auto first = firstLevels_.find(id);
            if (id == kItemLeaderboardDish || (first != firstLevels_.end() && level < first->second))
                continue;
            for (const auto& [itemLevel, values] : item.levels) {
                const bool isRaw = isIngredient(id) && itemLevel >= kLowestRaw;
                // A dish passes at any level; a raw ingredient only from kLowestRaw on and only
                // when no dish is demanded.
                if (!values.dish && (isDish || !isRaw)) continue;
                const ItemCount thing{id, itemLevel, 1};
                const auto last = lastAsked_.find(thing);
                const bool isNew = last == lastAsked_.end();
                // Something new is let in only when news are due; anything else needs at least one
                // level of pause.
                if (isNew ? !isNewsWanted_ : last->second >= level - 1) continue;
                // What can't be made costs 0 here and so drops out at the lower limit.
                const double cost = supply.canMake(thing) ? supply.energy(thing) : 0;
                if (cost < kLeastEnergy || cost > kMostEnergy) continue;
                const int absence = isNew ? 2 * kLongAgo : std::min(level - last->second, kLongAgo);
                // The lowest score wins. Something that costs twice the wanted energy but was
                // missed for 12 levels gets about 6.2 - 12 = -5.8 and beats an exact fit missed
                // for 3 levels with -3. New things count as missed for 24 levels.
                const double score = kFit * std::abs(std::log(cost / energy)) - absence;
                if (score >= bestScore) continue;
                bestScore = score;
                best = thing;
            }
        }
        // Asks before fill notes the choice in lastAsked_, since afterwards nothing would look
        // new. Further choices for this level then keep to known things.
        if (best.id && !lastAsked_.contains(best)) {
            lastNews_ = level;
            isNewsWanted_ = false;
        }
        return best;
    }

    Tables::CookLevel rewardOf(int level, int energy, const Supply& supply) {
        Tables::CookLevel reward{level, 0, energy, {}};
        // Level 20 gives 30 diamonds, level 15 gives 20 and level 13 gives 10.
        reward.diamonds = level % 10 == 0 ? 30 : level % 5 == 0 ? 20 : 10;
        const bool isCrowded = tables_.orders.at(level).size() > CookLevelCfg::kFiveFireOrders;
        reward.flambe =
            level % 2 != 0 && isCrowded ? CookLevelCfg::kCombeFiveFire : CookLevelCfg::kCombeRelay;
        reward.items.push_back(rules_.treats[level % rules_.treats.size()]);
        for (const News& news : rules_.news)
            if (news.level == level)
                reward.items.insert(reward.items.end(), news.gives.begin(), news.gives.end());
        // One more of the best that the player has: the two merge.
        while (level % kUpgradesRest != 0 && upgrade_ < rules_.upgrades.size()) {
            const int id = rules_.upgrades[upgrade_++];
            // If level 3 is owned, another of level 3 is given, and merging them makes level 4.
            const int owned = supply.level(id);
            if (owned == 0 || owned == tables_.items.at(id).maxLevel) continue;
            reward.items.push_back({id, owned, 1});
            break;
        }
        return reward;
    }

    Tables& tables_;
    const LevelRules& rules_;
    Supply worth_;
    std::map<ItemCount, int> lastAsked_;  // the level that did
    std::map<int, int> firstLevels_;      // of things that wait for their day
    int lastNews_ = 0;                    // the last level that asked for something new
    bool isNewsWanted_ = false;
    std::size_t upgrade_ = 0;
};

// Gives text such as "101_2|1001_4"; the count of an item is not written.
std::string textOf(const Items& items) {
    std::string text;
    for (const auto& item : items)
        text += (text.empty() ? "" : "|") + std::to_string(item.id) + '_' + std::to_string(item.level);
    return text;
}

std::string textOf(const Tables::Order& order) {
    std::string text = "{\"ID\": " + std::to_string(order.id);
    // Members without content are left out. Only the first predecessor is written, and compose
    // sets no more than one.
    if (!order.after.empty()) text += ", \"PreIDs\": \"" + std::to_string(order.after.front()) + '"';
    text +=
        ", \"OrderItems\": \"" + textOf(order.items) + "\", \"RewardCoins\": " + std::to_string(order.coins);
    if (!order.rewards.empty()) text += ", \"RewardItems\": \"" + textOf(order.rewards) + '"';
    return text + '}';
}

std::string textOf(const Tables::CookLevel& level) {
    return "{\"CookLevel\": " + std::to_string(level.level) +
           ", \"Diamonds\": " + std::to_string(level.diamonds) +
           ", \"Energy\": " + std::to_string(level.energy) + ", \"Items\": \"" + textOf(level.items) +
           "\", \"FlambeMode\": " + std::to_string(level.flambe) + '}';
}

// Puts more members or elements before the table's closing bracket.
void append(std::string& table, const std::string& more) {
    // Finds the last closing bracket, steps back over blanks and line ends and inserts behind the
    // last entry. The added text brings its own leading comma, so the table must already have an
    // entry.
    table.insert(table.find_last_not_of(" \n", table.find_last_of("]}") - 1) + 1, more);
}

}  // namespace

void composeLevels(const std::string& json, TableTexts& texts, Problems& problems) {
    // Declared first and so destroyed last, after the tables and rules read below.
    const engine::ReleasePool pool;
    Tables tables = readTables(texts, problems);
    const LevelRules rules = readRules(json, problems);
    // Problems that were in the list before the call stop it too; the texts then stay as they
    // were.
    if (!problems.empty()) return;  // whoever reads the texts will name them again
    Composer composer(tables, rules);
    auto& mergeTables = texts.at("MergeConfig");
    for (int level = rules.from; level <= rules.to; ++level) {
        composer.compose(level);
        std::string orders;
        for (const Tables::Order& order : tables.orders.at(level))
            orders += (orders.empty() ? "\n    " : ",\n    ") + textOf(order);
        // Orders are members of an object, with the level as key; cook levels are elements of an
        // array and carry their number inside.
        append(mergeTables.at("MergeOrderCfg"),
               ",\n  \"" + std::to_string(level) + "\": [" + orders + "\n  ]");
        append(mergeTables.at("CookLevel"), ",\n  " + textOf(tables.cookLevels.at(level)));
    }
}

}  // namespace pack
