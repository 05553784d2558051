#pragma once

#include "common/Types.h"
#include "compiler/tables/Tables.h"
#include "config/MergeConstant.h"

namespace pack {

// What a player owns for good, and what can be made with it.
class Supply {
public:
    // Where an item comes from when it isn't cooked: the generator, and the lowest of its levels that drops
    // it.
    struct Source {
        int id = 0;
        int level = 0;
        const Tables::Produce* produce = nullptr;
    };

    explicit Supply(const Tables& tables);  // the start board without its closed areas

    void give(const Tables::Items& items);  // adds the generators and cookware among them
    static Supply atLevel(const Tables& tables, int orderLevel);  // with all that is certain by then

    int level(int id) const;  // of the best generator or cookware that all copies merge into, 0 without any
    bool cooks(int cookware) const;
    const Source* source(int item) const;
    const Tables::Produce* generator(int id) const;  // at the player's level
    bool canMake(const Tables::ItemCount& item) const;

    // The energy of one item, each of its parts made alone, as the game estimates it; below 0 when it can't
    // be made.
    double energy(const Tables::ItemCount& item) const;

private:
    bool canMake(const Tables::ItemCount& item, int depth) const;
    double energy(const Tables::ItemCount& item, int depth) const;

    const Tables& tables_;
    std::map<int, Source> sources_;
    std::map<int, int> units_;  // items of level 1 that were merged into what the player owns
};

}  // namespace pack
