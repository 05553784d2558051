/*
 * A seeded random player works one merge board with taps, drags, second fingers, panel calls and
 * late video reports, and the state is checked after each touch. play() picks one action and
 * carries it out through the fixture, then the test body lets a few frames pass before it
 * compares. The central measure is the weighted sum of the witness items on the board, in the
 * inventory and in the temporary inventory. mayGain is how an action excuses a rise of that sum; a
 * fall is never excused. begin() must run first, since it sets the user that the helpers read.
 */
#include <algorithm>
#include <deque>
#include <set>

#include "common/Lists.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/EnergyData.h"
#include "engine/input/EventDispatcher.h"
#include "support/BoardFixture.h"

using namespace engine;

namespace {

constexpr int kTouches = 20'000;
constexpr uint32_t kSeed = 1;
// The middle of the inventory button that look() sets up: half of 480 across and half of 60 up. A
// drag released here lands on the button.
constexpr Vec2 kInventory{240, 30};

// Nothing on this board consumes them: there must always be as much of them, however they are merged.
constexpr ItemID kWitnesses[] = {1012, 1013};

// restock() draws its new items from these kinds. No witness may be added, or a present would
// raise the sum without mayGain being set.
constexpr ItemID kPresents[] = {101, 102, 201, 301, 401, 402, 403, 406, 407, 409};

// Gives 0 to count - 1, so count must be positive. The draws come from one shared generator: an
// extra draw anywhere shifts all later choices for the same seed.
int below(int count) { return static_cast<int>(Random::shared().below(static_cast<uint32_t>(count))); }
bool oneIn(int count) { return below(count) == 0; }

bool isWitness(const MergeItemData* item) { return std::ranges::count(kWitnesses, item->getItemID()) > 0; }

// Plays without any sense, but never gives up.
struct BoardMonkey : BoardFixture {
    void begin() {
        isDrawn = false;
        untilFrame = 0.1f;
        user = DataManager::currentUser();
        user->getMergeData()->orderUpgrade(8);  // merges leave bubbles
        std::vector<Spot> spots{{601, 5}, {602, 4}, {501, 4}, {501, 5}, {401, 1}, {402, 1},
                                {409, 1}, {201, 1}, {403, 1}, {407, 1}, {301, 1}, {101, 1}};
        // Each witness kind starts with equal pairs at levels 1 and 3 and single items at 2 and 4,
        // so there is something to merge from the first touch.
        for (const ItemID witness : kWitnesses)
            for (const int itemLevel : {1, 1, 2, 3, 3, 4}) spots.push_back({witness, itemLevel});
        spots.insert(spots.end(),
                     {{1001, 1, kItemLocked}, {1001, 1, kItemLockedMergeable}, {1005, 2, kItemLocked}});
        open(spots);
    }
    // The empty node replaces the board before the same page is opened again, so a new board has
    // to be built from the data alone. The inventory button is set after open(); begin() does not
    // set it, which is why the test calls look() before it plays.
    void look() {  // leaves the board and comes back
        show(Node::create());
        open(page);
        stand->inventoryButton = {0, 0, 480, 60};
    }

    Tile anyTile() const { return {below(page->getMaxTileHeight()), below(page->getMaxTileWidth())}; }
    // Answers a position, not the item. After a step the tile may hold something else or nothing,
    // so callers look it up again through item(tile). The page must not be empty.
    Tile anyItem() const {
        const MergeItemData* const item = page->getItemDatas().random();
        return {item->getRow(), item->getCol()};
    }
    // Mostly something that an item can be used with.
    Tile goalFor(Tile tile) const {
        // Each other item gets one throw in map order and the first to win is the goal: one in 2
        // if it can merge, one in 4 for cookware, one in 200 otherwise. With two partners on the
        // board, one of them wins in at least three of four cases unless something else wins
        // earlier.
        for (const auto& [key, other] : page->getItemDatas())
            if (other != item(tile) && oneIn(other->canMerge(item(tile)) ? 2
                                             : other->isItemCookware()   ? 4
                                                                         : 200))
                return {other->getRow(), other->getCol()};
        return oneIn(3) ? anyItem() : anyTile();
    }

    // Now and then the device has much else to do.
    static void step() { frame(oneIn(5) ? 0.7f : 0.05f * static_cast<float>(1 + below(3))); }
    void press(Tile tile, int finger = 0) {
        // Has to come before the finger goes down, because the touch may already turn the item
        // into something else.
        watch(tile);
        down(place(tile), finger);
    }
    void poke(Tile tile) {
        press(tile);
        up(place(tile));
    }

    void play() {
        // Cleared for each action, so that a rise is excused only by what was done since the last
        // count.
        mayGain = false;
        if (stand->openQuestion) return consider();
        stand->consent = oneIn(3) ? std::optional<bool>() : std::optional<bool>(oneIn(2));
        Tile tile = anyItem();
        const auto isFavourite = [&] {
            return item(tile)->isItemProduceMain() || item(tile)->isItemCookware();
        };
        // Draws again up to 29 times until a main producer or cookware turns up. A count of 0
        // keeps the first draw, so ordinary items still get their turn.
        for (int i = below(30); i > 0 && !isFavourite(); --i) tile = anyItem();
        watch(tile);
        // Of 100 throws, 35 tap twice, 50 drag, 8 use a panel, 2 report a video, 4 restock and 1
        // leaves the board. Above 60 items that last one restocks too.
        const int choice = below(100);
        if (choice < 35) {
            poke(tile);
            if (oneIn(3)) step();
            poke(tile);
        } else if (choice < 85) dragSomewhere(tile);
        else if (choice < 93) askBoard(tile);
        else if (choice < 95) reportVideo();
        else if (choice < 99 || page->getItemDatas().size() > 60) restock();
        else look();
    }

    // A question keeps him from the board, but not time and videos.
    void consider() {
        // A quarter of the calls let time pass, a third of the other three quarters report a
        // video, and the remaining half answer the question.
        if (oneIn(4)) return frame(below(4000));
        if (oneIn(3)) return reportVideo();
        mayGain = true;
        // The slot is emptied before the answer runs, so a new question asked by that answer is
        // not wiped out afterwards.
        std::exchange(stand->openQuestion, nullptr)(oneIn(2));
    }

    void dragSomewhere(Tile tile) {
        // The sideways offset runs from 0.45 down to -0.45 in steps of 0.1, so items are also
        // dropped well off the middle of a tile.
        const Vec2 goal = oneIn(12) ? kInventory : place(goalFor(tile), {0.45f - 0.1f * below(10), 0});
        down(place(tile));
        step();
        move(place(anyTile()));
        disturb();
        move(goal);
        if (oneIn(4)) step();
        up(goal);
        // disturb() may have left a second finger down. Lifting it here keeps it from reaching
        // into the next action.
        up(goal, 1);
        if (const MergeItemNode* const dropped = board->getSelectedNode(); dropped && oneIn(2)) {
            // The position is copied before the step, since the node may be gone after it.
            const Tile here{dropped->getRow(), dropped->getCol()};
            step();
            poke(here);
        }
    }

    // What can happen while a finger holds an item.
    void disturb() {
        // Ten of the 40 throws disturb the drag in a way of their own; the other 30 just let a
        // frame pass.
        switch (below(40)) {
            case 0: return frame(below(4000));  // timers run out
            case 1: return poke(anyTile());
            case 2: return press(anyItem(), 1);
            case 3: return up(place(anyTile()), 1);
            case 4: return board->clearTileTouch();
            case 5: leaveApp(); return comeBack();
            case 6: return Director::shared().events().keyReleased(KeyCode::Back);
            case 7: return Director::shared().events().cancelTouches();
            case 8: return look();
            case 9: return askBoard(anyItem());
            default: return step();
        }
    }

    // What the screen's panels let the player do.
    void askBoard(Tile tile) {
        watch(tile);
        MergeItemNode* const chosen = node(tile);
        switch (below(9)) {
            case 0: return board->onStartCooking(chosen);
            case 1: return board->onCancelCooking(chosen);
            case 2: return board->onSkipCooking(chosen);
            case 3: return void(board->onItemDidDiamondsSkip(chosen));
            case 4: return void(watched.emplace_back(chosen->getItemData()));
            case 5: return board->onBreakBubbleItemNode(chosen);
            case 6: return sell(chosen);
            case 7:
                if (!item(tile)->getIngredientItems().empty())
                    board->onReturnIngredient(chosen, item(tile)->getIngredientItems().first(), {});
                return;
            default:
                inventory().reloadItemDatasCache();
                // The item must have left the inventory before the board is told to show it, so a
                // refused popItem() ends the matter.
                if (!inventory().getItemDatas().empty() && inventory().popItem(0))
                    board->popItemFromInventory();
        }
    }
    // Much may have happened to the item since he began to watch.
    void reportVideo() {
        if (watched.empty()) return;
        const MergeRules::VideoOffer offer = watched.front();
        watched.pop_front();
        // countWitnesses() passes over bubbles, so a witness freed from one is new to the sum and
        // adds its full units. Any other report must leave the sum as it was.
        const bool isFreed = offer.isBubble && isWitness(offer.item);
        const int64_t before = countWitnesses();
        const bool isAway = oneIn(3);
        if (isAway) leaveApp();
        board->onItemDidVideoSkip(offer);
        // Counted before comeBack(), so the item must be there even while the app is away.
        EXPECT_EQ(countWitnesses(), before + (isFreed ? levelUnits(offer.itemLevel) : 0));
        if (isAway) comeBack();
        mayGain |= isFreed;
    }
    // Witnesses always come back.
    void sell(const Ptr<MergeItemNode>& chosen) {
        if (chosen->isLocked() || chosen->isItemBubble() || !chosen->getItemData()->canSell()) return;
        user->getEnergyData()->add(chosen->getItemData()->getSellPrice(), true);
        board->onSellItemNode(chosen);
        if (oneIn(2)) step();
        // A sold witness is always bought back, so the sum is whole again before the test body
        // compares it. Other items return in one of three cases.
        if (isWitness(chosen->getItemData()) || oneIn(3)) {
            EXPECT_TRUE(board->onCancelItemNode(chosen));
        }
    }

    // The monkey is rich, its board is never full for long, its pots are, and there is always something new.
    void restock() {
        user->getEnergyData()->refill(true);
        user->getDiamondData()->add(10, true);
        // Draws again when it meets a witness, cookware or main producer. Deleting a witness here
        // would count as a loss.
        while (page->getItemDatas().size() > 45) {
            const Tile tile = anyItem();
            const MergeItemData& old = *item(tile);
            if (!isWitness(&old) && !old.isItemCookware() && !old.isItemProduceMain())
                board->onDeleteItemNode(node(tile));
        }
        // Walks a copy of the items, because starting to cook may change the page's own map during
        // the loop.
        for (const auto& [key, pot] : MergeTilePageData::Items(page->getItemDatas()))
            if (pot->isCookwareEmpty() &&
                pot->getCookwareData().addIngredientItem(MergeItemData::create(1001, 3)))
                board->onStartCooking(node({pot->getRow(), pot->getCol()}));
        for (int i = 0; i < 3; ++i) {
            const MergeTilePos* const tile = page->getEmptyTilePos(oneIn(2));
            const ItemID kind = kPresents[below(static_cast<int>(std::size(kPresents)))];
            const Ptr<MergeItemData> present = MergeItemData::create(kind, 1);
            present->setPos(tile->getRow(), tile->getCol());
            board->onPopTempInventory(present, {});
        }
    }

    // Some items may become more than they were.
    void watch(Tile tile) {
        // An empty tile is allowed. The flag is only ever raised here, so a reason found earlier
        // in the same action stays valid.
        const MergeItemData* const touched = item(tile);
        mayGain |= touched && (touched->isItemBubble() || touched->isItemBox() || touched->isItemChoice() ||
                               touched->isItemRainbow());
    }

    // --- What must hold after every touch

    bool mayGain = false;
    std::deque<MergeRules::VideoOffer> watched;  // and not reported yet

    MergeInventoryData& inventory() const { return *user->getMergeData()->getInventoryData(); }

    int64_t countWitnesses() const {
        int64_t units = 0;
        // levelUnits() weighs an item by its level, which is what lets a merge leave the sum
        // unchanged. Bubbles are left out, so one that appears or bursts by itself changes
        // nothing.
        const auto count = [&](const MergeItemData* item) {
            if (isWitness(item) && !item->isItemBubble()) units += levelUnits(item->getItemLevel());
        };
        for (const auto& [key, item] : page->getItemDatas()) count(item);
        for (const MergeItemData* const item : inventory().getItemDatas()) count(item);
        for (const MergeItemData* const item : user->getMergeData()->getTempInventoryData()->getItemDatas())
            count(item);
        return units;
    }

    // Compares objects, not kinds: two separate items of equal ID and level are fine, but one
    // object in two places fails, also when one of the places is a pot's ingredients.
    void expectNothingTwice() const {
        std::set<const MergeItemData*> seen;
        const auto see = [&](const MergeItemData* item) {
            EXPECT_TRUE(seen.insert(item).second) << item->getItemIndex();
        };
        for (const auto& [key, item] : page->getItemDatas()) {
            see(item);
            for (const MergeItemData* const ingredient : item->getIngredientItems()) see(ingredient);
        }
        for (const MergeItemData* const item : inventory().getItemDatas()) see(item);
    }
};

TEST_F(BoardMonkey, PlaysWithoutLosingOrDoublingAnything) {
    Random::shared().seed(setting("MONKEY_SEED", kSeed));
    begin();
    look();
    int64_t witnessed = countWitnesses();
    for (int touch = 0; touch < kTouches; ++touch) {
        play();
        for (int i = below(3); i >= 0; --i) step();
        expectAgreement();
        expectNothingTwice();
        const int64_t now = countWitnesses();
        // With 20 units before, 20 passes, 24 passes only if mayGain was set, and 19 fails in any
        // case.
        EXPECT_TRUE(now == witnessed || (mayGain && now > witnessed)) << now << " after " << witnessed;
        witnessed = now;
        if (touch % 10 == 0) {
            board->clearTileTouch();
            expectFreshLooks();
        }
        // Stops at the first touch that broke something. Its number and the seed are enough to
        // play up to the same point again.
        ASSERT_FALSE(HasFailure()) << "at touch " << touch;
    }
    // A question still open is declined and the touch ended first, so that rest() can bring every
    // item back to idle.
    if (stand->openQuestion) stand->openQuestion(false);
    board->clearTileTouch();
    rest();
    for (const auto& [key, item] : page->getItemDatas()) EXPECT_EQ(item->getStatus(), kItemStatusIdle);
}

}  // namespace
