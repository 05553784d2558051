/*
 * Checks that the restaurant tables can be played from the first step to the last: numbering
 * without gaps, pictures for every change, and sounds that belong to real steps and files. Each
 * check walks the tables by itself and reports through its callback, and `restaurantRules()` hands
 * out the list of them. Steps are identified by restaurant, chest and step throughout.
 */
#include <algorithm>
#include <set>

#include "compiler/tables/Rules.h"
#include "config/MainRestaurantCfg.h"

namespace pack {
namespace {

using Report = Rule::Report;

std::string nameOf(int restaurant, int chest, int step) {
    return "restaurant " + std::to_string(restaurant) + " chest " + std::to_string(chest) + " step " +
           std::to_string(step);
}

void checkSteps(const Tables& tables, const Report& report) {
    int expected = 1;
    for (const auto& [id, restaurant] : tables.restaurants) {
        // The map is sorted, so counting along finds a gap. With 1, 2 and 4, the third entry meets
        // an expected 3 and is reported.
        if (id != expected++) report("restaurant " + std::to_string(id) + " follows a gap");
        if (restaurant.buildings.empty())
            report("restaurant " + std::to_string(id) + " has nothing to build");
        int chest = 1, step = 1;  // what comes next
        for (const auto& building : restaurant.buildings) {
            // Moves on to the next chest only after at least one step of the current one, so no
            // chest can be empty. After (1,1) and (1,2), (2,1) is accepted; after (1,1), a (1,3)
            // reports that chest 1 step 2 is missing. The walk stops there, since nothing further
            // would match.
            if (building.chest == chest + 1 && step > 1) ++chest, step = 1;
            if (building.chest != chest || building.step != step) {
                report(nameOf(id, chest, step) + " is missing");
                break;
            }
            ++step;
        }
    }
}

void checkSlots(const Tables& tables, const Report& report) {
    // The highest animation of each restaurant, found at its number less 1. The test for 1 to 5
    // below keeps that index in range.
    constexpr int kAnimations[] = {10, 30, 44, 44, 45};
    for (const auto& [id, restaurant] : tables.restaurants) {
        if (id < 1 || id > 5) {
            report("restaurant " + std::to_string(id) + " has no pictures");
            continue;
        }
        std::set<int> animations;
        for (const auto& building : restaurant.buildings) {
            const std::string name = nameOf(id, building.chest, building.step);
            std::set<int> slots;
            for (const auto& slot : building.slots) {
                if (slot.id < 1 || slot.id >= 1000 || !slots.insert(slot.id).second)
                    report(name + " mixes up its slots");
                if (slot.animation < 1 || slot.animation > kAnimations[id - 1] ||
                    (slot.type != RestaurantSlotCfg::kSkeleton && slot.type != RestaurantSlotCfg::kSprite))
                    report(name + " shows the unknown animation " + std::to_string(slot.animation));
                // The set's last element is the highest animation so far in this restaurant. After
                // 3, 3 and 4, another 4 passes and a 2 is reported.
                if (!animations.empty() && slot.animation < *animations.rbegin())
                    report(name + " has a lower animation than the step before");
                animations.insert(slot.animation);
            }
            if (slots.empty()) report(name + " changes nothing");
        }
        if (restaurant.idleSpots < 1)
            report("restaurant " + std::to_string(id) + " has no place for the chef");
        // These are animation numbers, not slot ids: a guest needs one that some step shows.
        for (const int slot : restaurant.customerSlots)
            if (!animations.contains(slot))
                report("a guest of restaurant " + std::to_string(id) + " waits for animation " +
                       std::to_string(slot));
    }
}

void checkSounds(const Tables& tables, const Report& report) {
    for (const auto& [number, file] : tables.soundFiles) {
        // The files are numbered with two digits except for 9: "08", "9", "10". The writer of the
        // sound table in Restaurants.cpp follows the same pattern, so change both together.
        const std::string digits = (number < 10 && number != 9 ? "0" : "") + std::to_string(number);
        if (file != "restaurant_build_sfx_" + digits || number == 31 || number == 32 || number == 56 ||
            number > 59)
            report("sound " + std::to_string(number) + " names \"" + file + "\"");
    }
    std::set<std::string> places;
    for (const auto& sound : tables.buildSounds) {
        const std::string name = nameOf(sound.restaurant, sound.chest, sound.step);
        if (!places.insert(name).second) report(name + " has its sounds twice");
        const auto restaurant = tables.restaurants.find(sound.restaurant);
        if (restaurant == tables.restaurants.end() ||
            std::ranges::none_of(restaurant->second.buildings, [&](const auto& building) {
                return building.chest == sound.chest && building.step == sound.step;
            }))
            report(name + " does not exist");
        for (const int number : sound.sounds)
            if (!tables.soundFiles.contains(number))
                report(name + " plays the unknown sound " + std::to_string(number));
    }
}

constexpr Rule kRules[] = {
    {"Restaurants, chests and steps run from 1 without gaps", checkSteps},
    {"Every step changes slots that have pictures", checkSlots},
    {"Every building sound has its step and its file", checkSounds},
};

}  // namespace

std::span<const Rule> restaurantRules() { return kRules; }

}  // namespace pack
