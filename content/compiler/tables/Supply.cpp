/*
 * Counts each generator and cookware a player owns in units of level 1, and tells from that what
 * can be made and for how much energy. The constructor notes where dropped items come from and
 * adds the open part of the board; give() adds more later. canMake() and energy() both walk down
 * through recipes and sources, each with a limit on the depth.
 */
#include "compiler/tables/Supply.h"

#include <bit>
#include <cmath>

namespace pack {

Supply::Supply(const Tables& tables) : tables_(tables) {
    for (const auto& [id, item] : tables.items)
        for (const auto& [level, values] : item.levels) {
            if (!values.produce) continue;
            // The first source found for an item stays; later ones that drop it too change
            // nothing. It points into the tables, so these must outlive the Supply.
            for (const Tables::Drop& drop : values.produce->drops)
                if (drop.rate > 0) sources_.try_emplace(drop.id, Source{id, level, &*values.produce});
        }
    for (const Tables::Cell& cell : tables.board)
        if (cell.area == 0) give({cell.item});
}

void Supply::give(const Tables::Items& items) {
    // Levels outside 1 to 15 are left out, which bounds the shift. Two items of level 3 add 2 << 2
    // = 8 units.
    for (const auto& item : items)
        if ((isMainGenerator(item.id) || isCookware(item.id)) && item.level > 0 && item.level < 16)
            units_[item.id] += item.count << (item.level - 1);
}

Supply Supply::atLevel(const Tables& tables, int orderLevel) {
    // This counts area 0 already, so only the areas above it are added below.
    Supply supply(tables);
    for (const Tables::Cell& cell : tables.board)
        if (cell.area > 0 && cell.area <= orderLevel) supply.give({cell.item});
    for (const auto& [level, reward] : tables.cookLevels)
        if (level < orderLevel) supply.give(reward.items);
    for (const auto& [id, restaurant] : tables.restaurants) {
        if (id < 1 || id > static_cast<int>(std::size(kOrderLocks)) || orderLevel < kOrderLocks[id - 1])
            continue;
        for (const Tables::Building& building : restaurant.buildings) supply.give(building.items);
    }
    return supply;
}

int Supply::level(int id) const {
    const auto units = units_.find(id);
    const auto item = tables_.items.find(id);
    if (units == units_.end() || item == tables_.items.end()) return 0;
    // The highest bit tells the level: 8 units merge into level 4, while 7 reach only level 3.
    return std::min<int>(std::bit_width(static_cast<unsigned>(units->second)), item->second.maxLevel);
}

bool Supply::cooks(int cookware) const {
    const Tables::Level* const best = tables_.level(cookware, level(cookware));
    return best && best->cooks;
}

const Supply::Source* Supply::source(int item) const {
    const auto found = sources_.find(item);
    return found == sources_.end() ? nullptr : &found->second;
}

const Tables::Produce* Supply::generator(int id) const {
    const Tables::Level* const best = tables_.level(id, level(id));
    return best && best->produce ? &*best->produce : nullptr;
}

bool Supply::canMake(const Tables::ItemCount& item) const { return canMake(item, 0); }

bool Supply::canMake(const Tables::ItemCount& item, int depth) const {
    const Tables::Level* const level = tables_.level(item.id, item.level);
    // The depth limit ends chains in which an item leads back to itself.
    if (!level || depth > kMaxChain) return false;
    if (level->dish) {
        if (!cooks(level->dish->cookware)) return false;
        for (const auto& part : level->dish->recipe)
            if (!canMake(part, depth + 1)) return false;
        return true;
    }
    const Source* const from = source(item.id);
    if (!from) return false;
    if (!isMainGenerator(from->id)) return canMake({from->id, from->level, 1}, depth + 1);
    // The level the player owns decides here, because the one noted as the source may be higher.
    const Tables::Produce* const owned = generator(from->id);
    return owned && owned->yield(item.id) > 0;
}

double Supply::energy(const Tables::ItemCount& item) const { return energy(item, 0); }

double Supply::energy(const Tables::ItemCount& item, int depth) const {
    const Tables::Level* const level = tables_.level(item.id, item.level);
    if (!level || depth > kMaxChain) return -1;
    if (level->dish) {
        double sum = 0;
        for (const auto& part : level->dish->recipe) {
            const double energy = this->energy(part, depth + 1);
            // Added to the sum, a negative part would make the dish cheaper.
            if (energy < 0) return -1;
            sum += energy;
        }
        return sum;
    }
    const Source* const from = source(item.id);
    if (!from) return -1;
    const Tables::Produce* const produce = isMainGenerator(from->id) ? generator(from->id) : from->produce;
    const double yield = produce ? produce->yield(item.id) : 0;
    if (yield <= 0) return -1;
    double tap = produce->type == kProduceAutomatic ? 0 : 1;
    if (produce->type == kProduceChanging)
        tap += energy({from->id, from->level, 1}, depth + 1);  // it turns into its product
    // At a yield of 0.5, an item of level 3 is worth 4 units and costs 8 taps.
    return tap * std::exp2(item.level - 1) / yield;
}

}  // namespace pack
