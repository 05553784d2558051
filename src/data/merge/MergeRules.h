#pragma once

#include "common/MergeTilePos.h"
#include "data/merge/MergeItemData.h"
#include "engine/base/Ptr.h"
#include "engine/base/Vector.h"

class MergeTilePageData;

// What the player's moves do to the records. The board calls one function a move, and shows what it answers.
//
// Items that an answer names lie on their tiles already.
class MergeRules {
public:
    struct Merged {
        bool didUnlock = false;                 // the target was locked and has lost one step of its lock
        engine::Vector<MergeItemData*> broken;  // locked neighbours that can be merged now
        bool isNew = false;                     // to the book of items
        engine::Ptr<MergeItemData> bubble;      // a copy in a bubble
    };
    // `dragged` is gone afterwards, `target` is a level higher. They must be able to merge.
    static Merged merge(MergeTilePageData& page, MergeItemData* dragged, MergeItemData* target);
    // What a merge does to its surroundings: the tiles beside both items.
    static engine::Vector<MergeItemData*> breakLockedNeighbours(MergeTilePageData& page, MergeTilePos* from,
                                                                MergeTilePos* to);
    // Rolls a copy in a bubble for an item that a merge has made; null most of the time.
    static MergeItemData* createBubble(MergeTilePageData& page, MergeItemData* item);

    enum class Refusal {
        None,
        Recharging,
        OutOfEnergy,
        BoardFull,
        Unready,  // a box that is locked, a generator without drops
        Confirm,  // the orders have enough of what it would become: ask the player, then call `change`
    };
    struct Produced {
        Refusal refusal = Refusal::None;
        engine::Ptr<MergeItemData> item;  // null when refused
        bool isNew = false;
        int energy = 0;              // spent
        int energySaved = 0;         // what the energy boost would have cost beyond that
        bool gaveEventItem = false;  // for the mini-merge event
    };
    // A tap on a generator: costs energy.
    static Produced produce(MergeTilePageData& page, MergeItemData* producer);
    // A generator or box gives an item for nothing. `isWide`: also beyond its neighbours' tiles.
    static Produced produceFree(MergeTilePageData& page, MergeItemData* producer, bool isWide);
    // A generator becomes what it would have given.
    static Produced change(MergeTilePageData& page, MergeItemData* producer);

    // What becomes of a generator or box that has given an item.
    enum class Emptied {
        No,
        Recharges,
        Gone,        // taken off the page
        RolledBack,  // some levels lower
    };
    static Emptied checkEmptied(MergeTilePageData& page, MergeItemData* producer);

    // After every change of a board: what waits in cookware is counted before the orders are.
    static void didChange(MergeTilePageData& page);
    // Records an item as collected, in the book of its board; true when it is new there.
    static bool collect(const MergeTilePageData& page, ItemID itemID, int itemLevel);
};
