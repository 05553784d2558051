#pragma once

#include <vector>

#include "common/MergeTilePos.h"
#include "data/merge/MergeItemData.h"
#include "engine/base/Ptr.h"
#include "engine/base/Vector.h"

class MergeTilePageData;
class Reward;

// What the player's moves do to the records. The board calls one function a move and shows what it answers:
// the items named there have changed already and lie on their tiles. Its last step after every move is to let
// the order cards recount, and then to ask anew which items the orders want.
class MergeRules {
public:
    using Items = engine::Vector<MergeItemData*>;

    // --- Merging

    struct Merged {
        bool didUnlock = false;             // the target has lost a step of its lock
        Items broken;                       // locked neighbours that can be merged from now on
        bool isNew = false;                 // to the book of items
        engine::Ptr<MergeItemData> bubble;  // a copy to be bought
    };
    // Of two items that can: the dragged one is gone, the target a level higher.
    static Merged merge(MergeTilePageData& page, MergeItemData* dragged, MergeItemData* target);
    // Beside the tiles of both.
    static Items breakLockedNeighbours(MergeTilePageData& page, const MergeTilePos& dragged,
                                       const MergeTilePos& target);
    // Mostly null: chance decides, and there may be no more than a few.
    static MergeItemData* createBubble(MergeTilePageData& page, MergeItemData* merged);

    // --- Giving new items

    enum class Refusal {
        None,
        Unready,     // a locked box, or a generator without drops
        Recharging,  // no charge is left
        OutOfEnergy,
        BoardFull,
        NotNeeded,  // the orders have enough of what it would become: after the player's consent, `change` it
    };
    enum class Emptied {
        No,
        Recharging,
        RolledBack,  // some levels lower
        Gone,
    };
    struct Produced {
        Refusal refusal = Refusal::None;
        engine::Ptr<MergeItemData> item;  // null when refused
        bool isNew = false;               // to the book of items
        Emptied emptied = Emptied::No;    // what has become of the generator or box
        int energy = 0;                   // spent
        int energySaved = 0;              // of what the energy boost may cost
        bool gaveEventItem = false;       // to the mini-merge event
    };
    static Produced produce(MergeTilePageData& page, MergeItemData* generator);
    // Boxes, and generators that fill the tiles beside them: for no energy.
    static Produced produceFree(MergeTilePageData& page, MergeItemData* source, bool isWide);
    static Items automaticGenerators(const MergeTilePageData& page, int row,
                                     int col);  // that may fill this tile
    static Produced change(MergeTilePageData& page,
                           MergeItemData* generator);  // into what it would have given

    struct SpedUp {
        engine::Ptr<MergeItemData> generator;
        bool wasEmpty;
        float percentBefore, percentAfter;  // still to charge
    };
    static std::vector<SpedUp> useClock(MergeTilePageData& page, MergeItemData* clock);
    // False when the player can't pay. The first refill of some generators is free.
    static bool buyRefill(MergeTilePageData& page, MergeItemData* generator);

    // --- Cooking

    static bool addIngredient(MergeTilePageData& page, MergeItemData* ingredient, MergeItemData* cookware);
    static bool returnIngredient(MergeTilePageData& page, MergeItemData* ingredient, MergeItemData* cookware);
    static bool startCooking(MergeTilePageData& page, MergeItemData* cookware);
    static bool cancelCooking(MergeTilePageData& page, MergeItemData* cookware);
    static bool skipCooking(MergeTilePageData& page,
                            MergeItemData* cookware);  // false when the player can't pay
    static Produced takeDish(MergeTilePageData& page, MergeItemData* cookware);

    // --- Leaving the board

    static Reward* collect(MergeTilePageData& page, MergeItemData* item);  // null when it can't be
    static Reward* sell(MergeTilePageData& page, MergeItemData* item);
    // Back onto its tile, or another one when that is taken. On a full board the item in its place goes into
    // the reward queue and is answered.
    static MergeItemData* undoSale(MergeTilePageData& page, MergeItemData* item);
    static void remove(MergeTilePageData& page, MergeItemData* item);

    // After any other change of the board.
    static void boardDidChange(MergeTilePageData& page);
    // Enters an item that lies free into the book of its board; true when it is new there.
    static bool enterInBook(const MergeTilePageData& page, ItemID itemID, int itemLevel);

private:
    static bool unlock(MergeTilePageData& page, MergeItemData* item);
    static Produced give(MergeTilePageData& page, MergeItemData* source, bool isWide, int extraLevels,
                         int& cost);
    static Produced place(MergeTilePageData& page, ItemID itemID, int itemLevel, const MergeTilePos& tile);
    static Emptied checkEmptied(MergeTilePageData& page, MergeItemData* source);
};
