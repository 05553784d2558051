/*
 * Plays through the order levels once, in numbers alone, and gives one row of costs and waits for
 * each. At each level the player makes the orders from stock and taps, spends the coins on
 * buildings, waits for energy and then for generators, and last takes the level's reward. Stock,
 * charges, coins, energy and the clock carry over from level to level, so changing the order of
 * these steps changes the later rows too.
 */
#include "compiler/tables/Season.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <utility>

#include "compiler/tables/Supply.h"

namespace pack {
namespace {

constexpr double kStartEnergy = 200;       // the full bar and the first free refill
constexpr double kSecondsPerEnergy = 120;  // until a point comes back
constexpr double kSecondsPerTap = 5;       // with looking around and merging what came out
constexpr double kSecondsPerOrder = 15;
constexpr double kSecondsPerBuilding = 25;
constexpr double kWatchedCooking = 0.3;  // part of the cooking time in which nothing else can be done

// Ingredients, counted in items of level 1.
using Units = std::map<int, double>;

// Two items merge into one of the next level, so each level doubles the worth: 2 items of level 3
// are 2 * 4 = 8 units.
double unitsOf(const Tables::ItemCount& item) { return item.count * std::exp2(item.level - 1); }

// Holds what is left between orders. make() adds to taps_ and recharge() empties it, so recharge()
// has to follow the orders whose taps it counts.
class Player {
public:
    explicit Player(const Tables& tables) : tables_(tables), supply_(tables) {}

    void give(const Tables::Items& items) {
        supply_.give(items);
        for (const auto& item : items)
            if (isIngredient(item.id)) stock_[item.id] += unitsOf(item);
    }

    // Makes all that an order asks for; answers the energy. What comes out besides is kept for later.
    double make(const Tables::Order& order) {
        Units needs;
        for (const auto& item : order.items) addParts(item, needs);
        // Derived ingredients go first, because they add what gives them to the needs; tapping
        // before that would leave those out.
        const double derived = takeDerived(needs);
        return derived + tapGenerators(needs);
    }

    double cookingSeconds(const Tables::Order& order) const {
        double seconds = 0;
        for (const auto& item : order.items)
            if (const auto* level = tables_.level(item.id, item.level); level && level->dish)
                seconds += level->dish->seconds;
        return seconds;
    }

    // How much longer than so many seconds the generators need for what was taken out of them since the last
    // call.
    double recharge(double seconds) {
        double longest = 0;
        // Taking taps_ out empties it for the next level. An id gets there only when
        // tapGenerators() found a generator for it.
        for (const auto& [id, taps] : std::exchange(taps_, {})) {
            const Tables::Produce& generator = *supply_.generator(id);
            double& charges = charges_.try_emplace(id, generator.capacity).first->second;
            const double perSecond = 1.0 * generator.capacity / generator.period;
            // With 10 charges, a capacity of 10 and a period of 100 seconds, 20 taps in 60 seconds
            // leave 10 + 6 - 20 = -4, which takes 40 seconds more.
            charges += seconds * perSecond - taps;
            longest = std::max(longest, -charges / perSecond);
            charges = std::clamp<double>(charges, 0, generator.maxCapacity);
        }
        return longest;
    }

private:
    void addParts(const Tables::ItemCount& item, Units& needs) const {
        const Tables::Level* const level = tables_.level(item.id, item.level);
        if (!level || !level->dish) {
            needs[item.id] += unitsOf(item);
            return;
        }
        for (const auto& part : level->dish->recipe) addParts(part, needs);
    }

    // What ingredients turn into or give needs those ingredients first.
    double takeDerived(Units& needs) {
        double energy = 0;
        for (const auto& [id, units] : Units(needs)) {
            const Supply::Source* const source = supply_.source(id);
            if (!source || isMainGenerator(source->id)) continue;
            needs.erase(id);
            // With 3 in stock and 5 needed, 2 are missing and the stock falls to 0; with 8 in
            // stock nothing is missing and 3 stay.
            const double missing = std::max(0.0, units - stock_[id]);
            stock_[id] -= units - missing;
            energy += missing;
            // A giver of level 3 is worth 4 units. Type 12 takes one giver for each missing unit;
            // other types take one giver once, which givers_ remembers for later orders.
            const double parent = std::exp2(source->level - 1);
            if (source->produce->type == 12) needs[source->id] += missing * parent;
            else if (givers_.insert(source->id).second) needs[source->id] += parent;
        }
        return energy;
    }

    double tapGenerators(const Units& needs) {
        std::map<int, double> taps;
        for (const auto& [id, units] : needs) {
            const Supply::Source* const source = supply_.source(id);
            const Tables::Produce* const generator = source ? supply_.generator(source->id) : nullptr;
            const double yield = generator ? generator->yield(id) : 0;
            // One tap serves all products of a generator, so the neediest sets the count: 6 taps
            // for one and 4 for another make 6, not 10. The 0 it starts from keeps a full stock
            // from giving negative taps.
            if (yield > 0) taps[source->id] = std::max(taps[source->id], (units - stock_[id]) / yield);
        }
        double energy = 0;
        for (const auto& [id, count] : taps) {
            energy += count;
            taps_[id] += count;
            // yield() already sums all drops of a product, so each product may be added only once.
            std::set<int> products;
            for (const auto& drop : supply_.generator(id)->drops) products.insert(drop.id);
            for (const int product : products)
                stock_[product] += count * supply_.generator(id)->yield(product);
        }
        for (const auto& [id, units] : needs) stock_[id] -= units;
        return energy;
    }

    const Tables& tables_;
    Supply supply_;
    Units stock_;
    std::map<int, double> taps_;     // by generator
    std::map<int, double> charges_;  // left in each
    std::set<int> givers_;           // ingredients that are kept because they give others
};

}  // namespace

std::vector<SeasonLevel> reckonSeason(const Tables& tables) {
    std::vector<const Tables::Building*> buildings;
    for (const auto& [id, restaurant] : tables.restaurants)
        for (const auto& building : restaurant.buildings) buildings.push_back(&building);

    Player player(tables);
    std::vector<SeasonLevel> season;
    double seconds = 0, used = 0, given = kStartEnergy;
    int coins = 0, chestEnergy = 0;
    std::size_t built = 0;
    for (const auto& [level, orders] : tables.orders) {
        SeasonLevel row;
        row.level = level;
        double play = 0;
        for (const auto& order : orders) {
            row.energy += player.make(order);
            row.coins += order.coins;
            play += kSecondsPerOrder + kWatchedCooking * player.cookingSeconds(order);
        }
        play += row.energy * kSecondsPerTap;
        used += row.energy;
        coins += row.coins;
        // Building stops at the first one that is too dear, and the coins left over stay for later
        // levels.
        for (; built < buildings.size() && buildings[built]->coins <= coins; ++built) {
            const Tables::Building& building = *buildings[built];
            coins -= building.coins;
            given += building.energy;
            chestEnergy += building.chestEnergy;
            // A chest ends where no building follows or the next one is step 1; only then is its
            // energy paid out.
            const bool lastOfChest = built + 1 == buildings.size() || buildings[built + 1]->step == 1;
            if (lastOfChest) given += std::exchange(chestEnergy, 0);
            player.give(building.items);
            play += kSecondsPerBuilding;
        }
        seconds += play;
        // A point comes back every 120 seconds: 260 used and 200 given need 7200 seconds on the
        // clock, so after 3600 another 3600 are waited.
        const double wait = std::max(0.0, (used - given) * kSecondsPerEnergy - seconds);
        const double recharge = player.recharge(play + wait);
        seconds += wait + recharge;
        if (const auto reward = tables.cookLevels.find(level); reward != tables.cookLevels.end()) {
            given += reward->second.energy;
            player.give(reward->second.items);
        }
        row.playMinutes = play / 60;
        row.waitMinutes = wait / 60;
        row.chargeMinutes = recharge / 60;
        row.hours = seconds / 3600;
        row.buildings = static_cast<int>(built);
        row.restaurant = built < buildings.size() ? buildings[built]->restaurant : 0;
        season.push_back(row);
    }
    return season;
}

}  // namespace pack
