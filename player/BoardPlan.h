#pragma once

#include <string>
#include <vector>

#include "data/merge/MergeRules.h"
#include "player/ShoppingList.h"

// What somebody who knows the rules does next on the board. It reads the player's records and changes none:
// whoever asks carries the step out, and asks anew.
class BoardPlan {
public:
    struct Step {
        enum Kind {
            None,
            Tap,         // the item gives what it has, opens, acts or asks
            Drag,        // onto the target: to merge, into a pot, or to use a tool
            Cook,        // what is in the cookware
            PutAway,     // into the inventory
            TakeReward,  // the next one that waits
            GiveUp,      // sells it, or throws away what is worth nothing
        };

        Kind kind = None;
        MergeItemData* item = nullptr;
        MergeItemData* target = nullptr;
        int energy = 0;  // that it takes

        explicit operator bool() const { return kind != None; }
    };

    explicit BoardPlan(MergeData& merge);

    Step next() const;

    // What the customers want, and what the player has.
    static std::string describe(MergeData& merge);

private:
    Step collect() const;
    Step cook() const;
    Step fill(MergeItemData* cookware, const MergeItemDishCfg& dish) const;
    Step mergeTwo() const;
    Step takeReward() const;
    Step useSpecial() const;
    Step useClock(MergeItemData* clock) const;
    Step useTool(MergeItemData* tool) const;
    Step changeSource() const;
    Step tapGenerator() const;
    static Step use(MergeItemData* generator);
    Step makeRoom() const;
    Step putAway() const;

    bool suits(const MergeItemData* tool, MergeItemData* target) const;
    bool canOpen(MergeItemData* box) const;
    bool canGive(MergeItemData* generator) const;
    bool isBest(const MergeItemData* tool) const;  // of its kind on the board

    MergeData& merge_;
    MergeTilePageData& page_;
    const MergeRules rules_;
    const ShoppingList list_;
    std::vector<MergeItemData*> free_;  // items neither locked nor in a bubble
};
