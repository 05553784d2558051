#pragma once

#include <optional>
#include <vector>

#include "common/MergeTilePos.h"
#include "data/merge/MergeItemData.h"
#include "engine/base/Ptr.h"
#include "engine/base/Vector.h"

class MergeDropItem;
class MergeOrderData;
class MergeTilePageData;
class Reward;

// What the player's moves on a board do to the records. The board calls one function a move and shows what it
// answers: the items named there have changed already and lie on their tiles.
//
// The sources: _Produce (generators), _Cooking (cookware), _Special (tools, boxes, bubbles), _Leaving (what
// is collected, sold or put away), _Serving (customers).
class MergeRules {
public:
    using Items = engine::Vector<MergeItemData*>;

    explicit MergeRules(MergeTilePageData* page);
    ~MergeRules();

    // Onto another tile; what lies there comes here.
    void move(MergeItemData* item, const MergeTilePos& tile);

    // --- Merging

    struct Merged {
        bool didUnlock = false;             // the target has lost a step of its lock
        Items broken;                       // locked neighbours that can be merged from now on
        bool isNew = false;                 // to the book of items
        engine::Ptr<MergeItemData> bubble;  // a copy to be bought
    };
    // Of two items that can: the dragged one is gone, the target a level higher.
    Merged merge(MergeItemData* dragged, MergeItemData* target);
    Items openAreas();  // those of the player's order level; answers their items

    // --- Giving new items

    enum class Refusal {
        None,
        Unready,     // a locked box, a generator without drops, a dish that still cooks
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
        Emptied emptied = Emptied::No;    // what has become of the source
        int energy = 0;                   // spent
        int energySaved = 0;              // of what the energy boost may cost
        bool gaveEventItem = false;       // to the mini-merge event
    };
    static int energyFor(MergeItemData* generator);     // that `produce` may cost
    Refusal refusalOf(MergeItemData* generator) const;  // why `produce` would give nothing now
    Produced produce(MergeItemData* generator);
    // Boxes, and generators that fill the tiles beside them, cost no energy.
    Produced produceFree(MergeItemData* source, bool isWide);
    Items automaticGenerators(int row, int col) const;  // that may fill this tile
    Produced change(MergeItemData* generator);          // into what it would have given

    struct SpedUp {
        engine::Ptr<MergeItemData> generator;
        bool wasEmpty;
        float percentBefore, percentAfter;  // still to charge
    };
    std::vector<SpedUp> useClock(MergeItemData* clock);  // nothing happens while no generator rests

    // --- Paid with diamonds: false when the player has too few. Some things are free once.
    bool buyRefill(MergeItemData* generator);
    bool buyUnlocking(MergeItemData* box);
    bool buyBubble(MergeItemData* bubble);
    bool skipCooking(MergeItemData* cookware);  // for cooking-boost points, as far as they go
    // What a video is offered for: to free the item from its bubble, or else to refill it.
    struct VideoOffer {
        VideoOffer(MergeItemData* item);

        engine::Ptr<MergeItemData> item;
        bool isBubble;
        ItemID itemID;
        int itemLevel;
    };
    // The player has watched it. Meanwhile he may have bought, merged or put away the item: then he gets
    // another one into the reward queue, or another generator of its kind is refilled. Answers what was freed
    // or refilled.
    MergeItemData* didWatchVideo(const VideoOffer& offer);

    // --- Cooking
    bool addIngredient(MergeItemData* ingredient, MergeItemData* cookware);
    bool returnIngredient(MergeItemData* ingredient, MergeItemData* cookware);
    bool startCooking(MergeItemData* cookware);
    bool cancelCooking(MergeItemData* cookware);
    Produced takeDish(MergeItemData* cookware);

    // --- Tools: a rainbow raises an item, scissors make two lower ones of it, a capacity bubble adds charges
    bool canUseRainbow(const MergeItemData* target) const;
    bool canSplit(MergeItemData* target) const;  // with scissors, when there is room
    bool canUseScissors(const MergeItemData* scissors, MergeItemData* target) const;
    bool canUseCapacityBubble(const MergeItemData* target) const;
    Merged useRainbow(MergeItemData* rainbow, MergeItemData* target);
    Produced useScissors(MergeItemData* scissors, MergeItemData* target);  // answers the second item
    void useCapacityBubble(MergeItemData* bubble, MergeItemData* target);
    void joinTools(MergeItemData* dragged, MergeItemData* target);  // their uses add up

    // --- Boxes, chests, choices and bubbles
    bool startUnlocking(MergeItemData* box);      // false while another one is being unlocked
    Produced releaseReward(MergeItemData* item);  // of a chest, or of an event's item
    void offerChoices(MergeItemData* choice);
    Produced choose(MergeItemData* choice, const MergeItemData* option);
    Reward* burstBubble(MergeItemData* bubble);  // null when it held nothing

    // --- Leaving the board
    Reward* collect(MergeItemData* item);  // null when it can't be
    // What an item on the board of a live event brings: a currency, or itself for the main board. Null for
    // the event's own.
    static Reward* worthOf(const MergeItemData* item);
    Reward* sell(MergeItemData* item);
    struct Undone {
        bool isPaid = false;                   // else the energy is spent already, and the sale stands
        engine::Ptr<MergeItemData> displaced;  // on a full board: from its tile into the reward queue
    };
    Undone undoSale(MergeItemData* item);  // back onto its tile, or another one when that is taken
    bool store(MergeItemData* item);       // false when the inventory has no place for it
    void remove(MergeItemData* item);
    Produced receive(MergeItemData* item);  // from the reward queue, onto the tile that it names

    // --- Serving a customer
    // What an order takes, those on the board first. By the number of the wanted item.
    struct Serving {
        std::vector<Items> fromBoard;
        std::vector<int> fromInventory;  // how many
    };
    std::optional<Serving> planServing(const MergeOrderData* order) const;  // none when it can't be served
    struct Served {
        bool isAccepted = false;          // else the order's time is over, and nothing has changed
        engine::Vector<Reward*> rewards;  // coins and items, which are still to reach their counters
        int medals = 0;                   // and what live events have got
        int seasonPoints = 0, pinataPoints = 0;
        int miniMergeLevel = 0, miniMergeCount = 0;
        bool didLightFire = false, didHandOnFire = false;  // of flambe mode
    };
    Served serve(MergeOrderData* order, const Serving& serving);

private:
    Merged didRaise(MergeItemData* item, const MergeTilePos& from);
    Items breakLockedNeighbours(const MergeTilePos& from, const MergeTilePos& to);
    MergeItemData* createBubble(const MergeItemData* merged);
    void unlockBubble(MergeItemData* bubble);
    MergeItemData* findGenerator(const VideoOffer& offer) const;
    // Enters an item that lies free into the book of this board; true when it is new there.
    bool enterInBook(ItemID itemID, int itemLevel);
    void recordGenerator(const MergeItemData* item);

    Produced give(MergeItemData* source, ItemID itemID, int itemLevel, const MergeTilePos& tile);
    int boostedLevel(const MergeDropItem& drop);
    std::optional<int> wantedLevel(ItemID itemID, int first, int last) const;
    Produced place(ItemID itemID, int itemLevel, const MergeTilePos& tile);
    Emptied checkEmptied(MergeItemData* source);
    void spend(int energy, Produced& produced);
    void takeUse(MergeItemData* tool);

    void payOrder(MergeOrderData* order, Served& served);
    void recordOrder(MergeOrderData* order, Served& served);

    engine::Ptr<MergeTilePageData> page_;
};
