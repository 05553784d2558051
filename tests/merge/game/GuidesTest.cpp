/*
 * Plays the guides from prepared records and checks that they come, can be followed and end. A
 * Lesson names guides that follow one another and the records before them; begin() makes the
 * player, writes the records and opens the scene, and learn() or playUntilGuide() moves him on
 * from there. A Situation is something he may be at when a guide begins: meetIn() has the running
 * guide step back, brings the situation about and lets the guide come again. Records have to be
 * written before the scene opens, moves made after it.
 */
#include <map>
#include <set>

#include "common/Constants.h"
#include "data/Current.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemProduce.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/EnergyData.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/base/Clock.h"
#include "merge/board/MergeItemNode.h"
#include "merge/board/MergeItemPanel.h"
#include "merge/energy/MergeEnergyBoostAlert.h"
#include "merge/energy/MergeEnergyBoostMenuItem.h"
#include "merge/game/GuideInfoNode.h"
#include "merge/game/KitchenFixture.h"
#include "merge/iteminfo/ItemInfoButtons.h"
#include "platform/IAPCallback.h"
#include "ui/LoadingTransitionScene.h"
#include "ui/LocalizedLabel.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

// Guides that follow one another, and the moment before the first of them.
struct Lesson {
    // These are handed to finishGuides() as the ones still to be learnt. The first one names the
    // lesson in the traces, so a lesson that goes through the loops over lessons() needs at least
    // one.
    std::vector<MergeGuideID> guides;
    // Called without a check, so a lesson that needs no records still gives an empty lambda; begin
    // may be left out.
    std::function<void()> prepare;        // his records
    std::function<void()> begin = {};     // what he does then
    bool atHome = false, isLate = false;  // else a new player
};

// What the player is at when a guide begins.
struct Situation {
    const char* name;
    std::function<void(const MergeItemNode* shown)> begin;  // null when the guide shows no item
    // For these meetIn() expects that the guide does not come back while the situation lasts.
    std::vector<MergeGuideID> untrue = {};                  // these can't be followed then
};

class GuidesTest : public KitchenFixture {
protected:
    // --- Records
    static void reach(int level, int orderID) {
        // A new player is at level 1 already, so reach(1, 4) upgrades nothing and only works
        // through the orders.
        if (level > 1) orders().upgradeOrderLevel(level);
        page().checkAreaLock();
        // Serves the first open order and asks for new ones until the wanted one is open. Others
        // may be open beside it then. The loop has no other end, so the order has to be one that
        // the level leads to.
        for (;;) {
            orders().checkNewOrders();
            const MergeOrderManager::Orders open = orders().getOrderDatas();
            for (const MergeOrderData* const order : open)
                if (order->getOrderID() == orderID) return;
            orders().onOrderDidSubmited(open.first(), nullptr);
        }
    }
    // Asks for an empty tile anew for each item, since the one before has taken its tile. The
    // board needs that many free tiles, as the tile is used without a check.
    static void lay(ItemID itemID, int itemLevel, int count = 1) {
        for (; count > 0; --count) {
            const MergeTilePos* const tile = page().getEmptyTilePos(false);
            page().setItemData(page().createNewItemData(itemID, itemLevel, tile->getRow(), tile->getCol()));
        }
    }
    static void queue(ItemID itemID, int itemLevel) {
        merge().getTempInventoryData()->addItem(itemID, itemLevel, 1);
    }
    // Lays a generator and produces from it until it can give no more. The generator is found
    // through itemOf(), so no higher one of the same kind may lie there, or that one would be
    // emptied instead.
    static void layEmpty(ItemID itemID, int itemLevel) {
        lay(itemID, itemLevel);
        MergeItemData* const generator = itemOf(itemID);
        while (generator->canProduce()) generator->didProduce();
    }
    // Skips locked items and gives null when nothing is left. Of two with the same level the first
    // one met stays.
    static MergeItemData* itemOf(ItemID itemID) {  // the highest one
        MergeItemData* best = nullptr;
        for (const auto& [key, item] : page().getItemDatas())
            if (item->getItemID() == itemID && !item->isLocked() &&
                (!best || item->getItemLevel() > best->getItemLevel()))
                best = item;
        return best;
    }
    // Gives exactly what the current step costs, so one step can be paid and nothing is left over.
    static void earn() {
        DataManager::currentUser()->getCoinData()->init(
            DataManager::currentRestaurantData()->getCurrentStepCfg()->getCoinConsume());
    }
    static void boost(EnergyBoost level) { merge().getEnergyBoostData()->activeEnergyBoost(level); }

    // --- Playing
    static void harvest(ItemID itemID) {
        // The item and its node are looked up for each tap, so the second one goes to wherever the
        // node is by then.
        for (int i = 0; i < 2; ++i) tap(nodeOf(itemOf(itemID)));
    }

    static constexpr ItemID kFiller = 1017;  // no guide speaks of it
    // Brings an open kitchen to exactly this many free tiles. With too few it takes away items
    // 1001 of level 1, so enough of those have to lie there; with too many it adds fillers: from 3
    // free tiles to 1 it lays two. It goes through the board layer and not just the data, because
    // the nodes are already on show.
    static void leaveFree(int tiles) {
        constexpr ItemID kFirst = 1001;
        MergeTilePageLayer& board = *kitchen()->getBoard();
        while (page().getEmptyTilePosList().size() < tiles) board.removeItem(kFirst, 1);
        while (page().getEmptyTilePosList().size() > tiles) {
            const MergeTilePos* const tile = page().getEmptyTilePos(true);
            MergeItemData* const item = MergeItemData::create(kFiller, 8);
            // The tile has to be set first, as the board is handed nothing but the item.
            item->setPos(tile->getRow(), tile->getCol());
            board.onPopTempInventory(item, {});
        }
    }

    static void takeFromQueue() { tap(kitchen()->getOrderLayer()->getLiveOpsPanel(kPanelTempInventory)); }

    // A guide may also stand in a window of its own; then its layer has another parent and this is
    // false. The layer is only looked at once the guide is known to run.
    static bool isInKitchen(MergeGuideID guide) {
        return runningGuide() == guide && window<MergeGuideLayer>()->getParent() == kitchen();
    }
    // The one that runs steps back, as if it could not be followed, and is asked for again.
    static void comeAgainIn(const Situation& situation);
    void meetIn(const Situation& situation, MergeGuideID guide);

    void begin(const Lesson& lesson);
    void learn(const Lesson& lesson);
    static const std::vector<Lesson>& lessons();
    static const Lesson& lessonOf(MergeGuideID guide);
    // Plays until that one runs, also when his next move would end it. False when he has learnt it already.
    [[nodiscard]] bool playUntilGuide(MergeGuideID guide) {
        // The condition itself waits up to 1 for the guide before the player makes his next move,
        // or that move could end the guide before it was noticed. The result is also false when
        // the time runs out.
        const auto isRunning = [guide] { return runningGuide() == guide; };
        const auto isOver = [guide] { return guides().isGuideFinished(guide); };
        return playUntil([&] { return isOver() || until(isRunning, 1); }, 60) && !isOver();
    }
};

void GuidesTest::begin(const Lesson& lesson) {
    show(Node::create());  // the last scene goes with its player
    lesson.isLate ? latePlayer() : newPlayer();
    // Leaves the guides of the lesson open and ends the others, which would otherwise come in
    // between.
    finishGuides(lesson.guides);
    // Before the scene, which has to find these records when it opens.
    lesson.prepare();
    open(lesson.atHome ? RestaurantLayer::scene(kLayerTypeNone, false) : MergeGameLayer::scene());
    if (lesson.begin) lesson.begin();
}

// Plays until the guides of the lesson are finished, at most 40 rounds, and collects those that
// ran. Both are checked at the end, since a guide can be marked as finished without having been on
// show.
void GuidesTest::learn(const Lesson& lesson) {
    begin(lesson);
    std::set<MergeGuideID> seen;
    const auto isFinished = [](MergeGuideID guide) { return guides().isGuideFinished(guide); };
    for (int moves = 0; moves < 40 && !std::ranges::all_of(lesson.guides, isFinished); ++moves) {
        // Some guides come a while after a window has opened, so he looks at it before he closes it.
        if (!until([] { return runningGuide(); }, 1.5f) && !window<AlertBoard>()) {
            // Neither a guide nor a window came within 1.5, so he makes a move of his own; it
            // counts as one of the 40 rounds.
            playOn();
            continue;
        }
        wait(0.3f);
        const auto* const guide = window<MergeGuideLayer>();
        // A card that a guide points at has to lie within the right edge of the window, or he
        // could not see all of it.
        if (const Node* const card = guide ? guide->getMaskOrderPanel() : nullptr) {
            EXPECT_LE(card->convertToWorldSpace(card->getContentSize().corner()).x,
                      Director::shared().getWinSize().width);
        }
        // He also taps beside what it shows, and on what lies in the pan.
        seen.insert(runningGuide());
        // A tap beside the target may end a guide that only speaks and bring on the next, so the
        // running one is noted again after it.
        if (runningGuide()) tap(Vec2{10, 10});
        wait(0.3f);
        seen.insert(runningGuide());
        // Looked up after the tap and the pause, as the panel with the ingredients may have
        // changed. A hidden one is left alone.
        const auto* const ingredient = window<ItemInfoIngredient>();
        if (runningGuide() && ingredient && ingredient->isVisibleWithAncestors()) tap(ingredient);
        playOn();
    }
    for (const MergeGuideID guide : lesson.guides) {
        EXPECT_TRUE(seen.contains(guide)) << "guide " << guide << " has not come";
        EXPECT_TRUE(isFinished(guide)) << "guide " << guide << " has not ended";
    }
}

void GuidesTest::comeAgainIn(const Situation& situation) {
    MergeGuideLayer& guide = *window<MergeGuideLayer>();
    // Found before the guide goes, as its data names the tile. The Ptr keeps the node alive until
    // the situation has used it; it is null when there is none on that tile.
    const Ptr<MergeItemNode> shown = nodeAt(guide.getGuideData()->currentStepCfg()->getBeganTilePos());
    bool isGone = false;
    guide.canGoOnCallback = [] { return false; };
    // The old callback is copied into the new one before it is replaced, and it runs first, so the
    // guide has ended properly when the situation begins. Only after that is the same guide asked
    // for, so it meets the situation from its start.
    guide.endGuideCallback = [&, ended = guide.endGuideCallback](MergeGuideID id) {
        ended(id);
        isGone = true;
        situation.begin(shown);
        kitchen()->checkGuide(id);
    };
    ASSERT_TRUE(until([&] { return isGone; }, 1));
}

// Expects the guide back if it can be followed in this situation, and then a single move has to
// lead on from it. If it can't be followed, it has to stay away, and it is asked for again once
// the fillers are gone, so that the rest of the lesson can go on.
void GuidesTest::meetIn(const Situation& situation, MergeGuideID guide) {
    comeAgainIn(situation);
    const bool isTrue = !std::ranges::count(situation.untrue, guide);
    // A guide that should come gets up to 8 to do so. One that should not is watched for 1, as
    // each such wait is spent in full.
    EXPECT_EQ(until([guide] { return isInKitchen(guide); }, isTrue ? 8 : 1), isTrue);
    if (isTrue) {
        wait(1);
        playOn();
        EXPECT_TRUE(until([guide] { return !isInKitchen(guide); }, 1)) << "it keeps him";
    }
    if (!kitchen()) return;  // it has led home
    // The fillers were only part of the situation and would block the guides that follow.
    kitchen()->getBoard()->removeItems(kFiller);
    if (!isTrue) kitchen()->checkGuide(guide);
}

// Built once and shared by the tests, so whoever wants to change a lesson takes a copy. Together
// they have to name each guide that has data; a new guide needs a lesson here, or
// EachIsPlayedToItsEndFromTheMomentBeforeIt fails.
const std::vector<Lesson>& GuidesTest::lessons() {
    static const std::vector<Lesson> all{
        {.guides = {kGuideKitchen}, .prepare = [] {}, .atHome = true},
        {.guides = {kGuideMerge, kGuideMergeAgain, kGuideMergeGarden, kGuideHarvest, kGuideHarvestAgain,
                    kGuideMergeHarvest, kGuideServe},
         .prepare = [] {}},
        {.guides = {kGuideBuild, kGuideTask}, .prepare = [] { earn(); }},
        {.guides = {kGuideMergePair, kGuideOrderItem, kGuideItemInfo},
         .prepare =
             [] {
                 // Serves customers at level 1 until order 4 is open; the two equal items laid
                 // next are the pair that can be merged.
                 reach(1, 4);
                 lay(1001, 1, 2);
             }},
        {.guides = {kGuideFire}, .prepare = [] { reach(1, 5); }},
        {.guides = {kGuideManyGuests}, .prepare = [] { reach(2, 3); }},
        {.guides = {kGuideCrate},
         .prepare =
             [] {
                 reach(4, 4);
                 // An item 1001 of level 6 is itself a generator: it is the crate that the guide
                 // points at.
                 lay(1001, 6);
             }},
        {.guides = {kGuideDelivery, kGuideMergeCounter, kGuideRecipe, kGuideAddIngredient, kGuideIngredients,
                    kGuideCook, kGuideSpeedUpCook, kGuideTakeDish},
         .prepare =
             [] {
                 reach(5, 3);
                 lay(1001, 2, 2);  // what the dish is made of comes from a merge
                 // Waits in the queue and not on the board, as its delivery is the first thing
                 // that the lesson teaches.
                 queue(501, 3);
             }},
        {.guides = {kGuideRecipe},  // whose customer stands behind two who can be served
         .prepare =
             [] {
                 reach(5, 3);
                 lay(1005, 4);
                 lay(1001, 5);
                 queue(1001, 1);
             }},
        {.guides = {kGuideFreeEnergy},
         .prepare =
             [] {
                 lay(601, 2);
                 // With no energy left, the harvest that begins the lesson is what runs into the
                 // lack of it.
                 DataManager::currentUser()->getEnergyData()->init(0);
             },
         .begin = [] { harvest(601); }},
        {.guides = {kGuideTiredGarden},
         .prepare = [] { layEmpty(601, 7); },
         .begin = [] { tap(nodeOf(itemOf(601))); }},
        {.guides = {kGuideTiredHens},
         .prepare = [] { layEmpty(602, 6); },
         .begin = [] { tap(nodeOf(itemOf(602))); }},
        {.guides = {kGuideStore, kGuideDailyBox, kGuideNextDailyBox},
         .prepare = [] {},
         .atHome = true,
         .isLate = true},
        {.guides = {kGuideTakeClock, kGuideUseClock,
                    kGuideBoostX2},  // the boost waits until the clock is used
         .prepare =
             [] {
                 boost(kEnergyBoostX2);
                 reach(11, 1);
                 // The garden has to be exhausted, or there would be nothing for the clock to
                 // speed up.
                 layEmpty(601, 7);
                 queue(409, 1);
             }},
        {.guides = {kGuideBoardFull},
         .prepare =
             [] {
                 // Laid before the rest, since no tile is free for it afterwards. The harvest then
                 // finds no room.
                 lay(601, 2);
                 while (!page().isBoardFull()) lay(1001, 1);
             },
         .begin = [] { harvest(601); }},
        {.guides = {kGuideBoostX2}, .prepare = [] { boost(kEnergyBoostX2); }},
        {.guides = {kGuideBoostX4}, .prepare = [] { boost(kEnergyBoostX4); }},
        {.guides = {kGuideRainbow}, .prepare = [] { queue(401, 1); }, .begin = takeFromQueue},
        {.guides = {kGuideScissors}, .prepare = [] { queue(402, 1); }, .begin = takeFromQueue},
        {.guides = {kGuideChoice}, .prepare = [] { queue(403, 1); }, .begin = takeFromQueue},
    };
    return all;
}

// Gives the first lesson that names the guide, so for kGuideRecipe it is the long one about
// cooking and not the short one after it. The guide has to be in one of them, as the result is
// used without a check.
const Lesson& GuidesTest::lessonOf(MergeGuideID guide) {
    return *std::ranges::find_if(
        lessons(), [guide](const Lesson& lesson) { return std::ranges::count(lesson.guides, guide) > 0; });
}

TEST_F(GuidesTest, ATapOnTheItemBarGoesOnWhileAGuideOnlySpeaksOfIt) {
    begin(lessonOf(kGuideIngredients));
    ASSERT_TRUE(playUntilGuide(kGuideIngredients));
    // Taps the button itself and not what the guide would have him tap; the next guide has to come
    // all the same.
    tap(window<ItemInfoCookButton>());
    EXPECT_TRUE(until([] { return runningGuide() == kGuideCook; }, 2));
    EXPECT_TRUE(playUntilGuide(kGuideSpeedUpCook));
}

TEST_F(GuidesTest, WhoeverTapsFastIsHeardToo) {
    constexpr float kFast = 0.2f;
    begin(lessonOf(kGuideCook));
    ASSERT_TRUE(playUntilGuide(kGuideSpeedUpCook));
    // Five moves with 0.2 between them, about 1 in all, have to be enough to get past the guide.
    for (int taps = 0; taps < 5 && runningGuide() == kGuideSpeedUpCook; ++taps) {
        playOn();
        wait(kFast);
    }
    EXPECT_NE(runningGuide(), kGuideSpeedUpCook);
}

TEST_F(GuidesTest, TheSpeechAboutCookingLeavesTheDishInSight) {
    begin(lessonOf(kGuideCook));
    ASSERT_TRUE(playUntilGuide(kGuideCook));
    wait(1);
    const Node* const panel = window<MergeGuideLayer>()->getMaskCookPanel();
    constexpr float kAir = 20;
    // Measured 20 design units above the origin of the speech, so only that lowest strip of it may
    // reach over the panel.
    EXPECT_GE(window<GuideInfoNode>()->convertToWorldSpace({0, design(kAir)}).y,
              panel->convertToWorldSpace(panel->getContentSize().corner()).y);
}

TEST_F(GuidesTest, TheKitchenGoesWithTheOneThatStandsThere) {
    begin(lessonOf(kGuideCook));
    ASSERT_TRUE(playUntilGuide(kGuideCook));
    const Ptr<MergeGameLayer> left = kitchen();
    show(Node::create());
    wait(0.1f);
    // The one reference left is the Ptr above. A higher count would mean that the guide or one of
    // its callbacks still holds the kitchen.
    EXPECT_EQ(left->referenceCount(), 1);
}

TEST_F(GuidesTest, APurchaseBetweenTwoOfThemLeavesThemInTheirOrder) {
    begin(lessonOf(kGuideIngredients));
    ASSERT_TRUE(playUntilGuide(kGuideAddIngredient));
    // The purchase arrives while one guide runs; the next to come still has to be the one that
    // follows it in the lesson.
    IAPCallback::purchaseCompleted(IAPTransaction::create("a", 1));
    EXPECT_TRUE(playUntilGuide(kGuideIngredients));
}

TEST_F(GuidesTest, NoneAsksToPutAnItemAwayWhenTheInventoryIsFullToo) {
    begin({.guides = {kGuideBoardFull},
           .prepare =
               [] {
                   lay(601, 2);
                   while (!page().isBoardFull()) lay(1001, 1);
                   // Pushes items until the inventory takes no more, so putting something away is
                   // no way out of the full board.
                   MergeInventoryData& inventory = *merge().getInventoryData();
                   while (inventory.pushItem(MergeItemData::create(1001, 1))) continue;
               },
           .begin = [] { harvest(601); }});
    wait(0.5f);
    EXPECT_FALSE(runningGuide());
    EXPECT_FALSE(guides().isGuideFinished(kGuideBoardFull)) << "it comes when there is room";
}

// Its veil would not cover them.
TEST_F(GuidesTest, TipsDoNotShineThroughOne) {
    // Compares the text of the labels in the kitchen with that of the tip, so it finds the tip
    // wherever it stands.
    const auto isSaid = [](TipType tip) {
        for (const auto* const label : find<LocalizedLabel>(kitchen()))
            if (label->getString() == MergeBoardHost::tipText(tip)) return true;
        return false;
    };
    begin({.guides = {kGuideMerge, kGuideMergeAgain}, .prepare = [] {}});
    ASSERT_TRUE(playUntilGuide(kGuideMergeAgain));
    EXPECT_FALSE(until([&] { return isSaid(kTipNewItem); }, 2));

    const auto fillBoard = [] {
        lay(601, 2);
        while (!page().isBoardFull()) lay(1001, 1);
    };
    begin({.guides = {kGuideBoardFull}, .prepare = fillBoard, .begin = [] { harvest(601); }});
    EXPECT_EQ(runningGuide(), kGuideBoardFull);
    EXPECT_FALSE(isSaid(kTipBoardFull)) << "the guide says the same";
    // The same board with no guide left to come: now the tip has to appear, which shows that above
    // it was held back and not just missing.
    begin({.guides = {}, .prepare = fillBoard, .begin = [] { harvest(601); }});
    EXPECT_TRUE(isSaid(kTipBoardFull));
}

TEST_F(GuidesTest, TheBoostsButtonHasItsSizeAgainAfterItsGuide) {
    begin({.guides = {kGuideBoostX2}, .prepare = [] { boost(kEnergyBoostX2); }});
    ASSERT_TRUE(until([] { return runningGuide(); }, 3));
    wait(1);
    const auto* const button = window<MergeEnergyBoostMenuItem>();
    tap(button);
    ASSERT_TRUE(window<MergeEnergyBoostAlert>());
    // Gives the button time to come to rest, as its size is compared with the original one.
    wait(1);
    EXPECT_FLOAT_EQ(button->getScale(), button->getOriginalScale());
}

TEST_F(GuidesTest, EachIsPlayedToItsEndFromTheMomentBeforeIt) {
    std::set<MergeGuideID> learnt;
    for (const Lesson& lesson : lessons()) {
        SCOPED_TRACE(lesson.guides.front());
        learn(lesson);
        learnt.insert(lesson.guides.begin(), lesson.guides.end());
    }
    // Compares in both directions: an id that has data but no lesson fails, and so does a lesson
    // for an id that has none.
    for (int id = 1; id <= kLastGuide; ++id) {
        const auto guide = static_cast<MergeGuideID>(id);
        EXPECT_EQ(learnt.contains(guide), MergeGuideData::createWithID(guide) != nullptr) << guide;
    }
}

TEST_F(GuidesTest, TheCrateIsRipeWhenItIsPointedAtAndGivesWhatACustomerWants) {
    begin(lessonOf(kGuideCrate));
    EXPECT_TRUE(until([] { return runningGuide() == kGuideCrate; }, 8));
    EXPECT_TRUE(itemOf(1001)->canProduce());
    wait(1);
    // The crate must give an item 1003, which is looked for on the board right after the taps.
    harvest(1001);
    EXPECT_TRUE(itemOf(1003));
}

// They come when they can be followed, step back when that ends, and come again.
TEST_F(GuidesTest, NoneStandsWhileItCannotBeFollowed) {
    // That is 1860; the cases rely on the boost being over once the clock has moved on by this
    // much.
    static constexpr float kBoost = 31 * 60;
    const auto tire = [] { current::energy().use(current::energy().getEnergys(), true); };
    const auto rest = [] { current::energy().add(10, true); };
    // prepare writes the records, hinder takes away what the guide needs and help gives it back.
    // The last two run twice in turn, so they have to work repeatedly.
    const struct {
        MergeGuideID guide;
        std::function<void()> prepare, hinder, help;
    } cases[] = {
        {kGuideHarvest, [] { page().setItemData(page().createNewItemData(601, 2, 4, 3)); }, tire, rest},
        {kGuideHarvestAgain, [] { page().setItemData(page().createNewItemData(601, 2, 4, 3)); }, tire, rest},
        {kGuideCrate, lessonOf(kGuideCrate).prepare, tire, rest},
        {kGuideUseClock,
         [] {
             // The clock lies on the board at once, so the guide about taking it is not needed
             // here.
             reach(11, 1);
             lay(409, 1);
             layEmpty(601, 7);
         },
         [] { itemOf(601)->getProduceData()->speedUpCharge(3600); },
         [] {
             while (itemOf(601)->canProduce()) itemOf(601)->didProduce();
         }},
        {kGuideBoostX2, [] { merge().orderUpgrade(25); }, [] { Clock::shared().advance(kBoost); },
         [] { current::energyBoost().checkEnergyBoostActive(100); }}};
    for (const auto& [guide, prepare, hinder, help] : cases) {
        SCOPED_TRACE(guide);
        // hinder runs before the scene opens, so the guide can't be followed from the first moment
        // on.
        begin({.guides = {guide}, .prepare = [&] {
                   prepare();
                   hinder();
               }});
        // The second round shows that a guide which stepped back can come again. While it is away
        // it must not keep windows from opening, and stepping back must not count as having learnt
        // it.
        for (int times = 1; times <= 2; ++times) {
            EXPECT_FALSE(until([] { return runningGuide(); }, 2));
            EXPECT_TRUE(kitchen()->canShowAlert());
            help();
            EXPECT_TRUE(until([guide] { return runningGuide() == guide; }, 12));
            hinder();
            EXPECT_TRUE(until([] { return !runningGuide(); }, 2));
            EXPECT_FALSE(guides().isGuideFinished(guide));
        }
    }
}

// Whatever he lacks: he does what a guide shows, and is free soon.
TEST_F(GuidesTest, NoneKeepsThePlayer) {
    isDrawn = false;
    const auto fillBoard = [](int free) {
        while (page().getEmptyTilePosList().size() > free) lay(1017, 8);
    };
    constexpr float kThinking = 0.4f;
    constexpr int kPatience = 12;  // moves
    // What the player lacks. Each is taken from him after the lesson has written its records, so
    // it also undoes what the lesson gave him.
    const std::pair<const char*, std::function<void()>> wants[] = {
        {"energy, diamonds and coins",
         [] {
             current::energy().use(current::energy().getEnergys(), true);
             current::diamonds().use(current::diamonds().getDiamonds(), true);
             current::coins().use(current::coins().getCoins(), true);
         }},
        {"any tile", [&] { fillBoard(0); }},
        {"a second tile", [&] { fillBoard(1); }},
        {"room in the inventory", [] {
             while (current::inventory().pushItem(MergeItemData::create(1001, 1))) continue;
         }}};
    for (const auto& [want, take] : wants) {
        // A copy, as its prepare is replaced below while the shared lessons have to stay as they
        // are.
        for (Lesson lesson : lessons()) {
            SCOPED_TRACE(std::string(want) + ", guide " + std::to_string(lesson.guides.front()));
            // Captures the old function by value before the new one takes its place; otherwise it
            // would call itself.
            lesson.prepare = [prepare = lesson.prepare, take = take] {
                prepare();
                take();
            };
            begin(lesson);
            std::map<MergeGuideID, int> moves;
            // Ends after four rounds without a guide. A round with one sets the count back to 0,
            // and the step of the loop makes it 1, so three quiet rounds after the last guide are
            // enough.
            for (int quiet = 0; quiet < 4; ++quiet) {
                wait(kThinking);
                if (const MergeGuideID guide = runningGuide()) {
                    quiet = 0;
                    // The thirteenth round with the same guide is a failure. Guides are counted
                    // one by one, so a long lesson does not use up the patience for a single one.
                    if (++moves[guide] > kPatience) {
                        ADD_FAILURE() << "guide " << guide << " keeps him";
                        break;
                    }
                }
                playOn();
            }
        }
    }
}

// Whatever he was at when it began: it is true, and the one move that it shows leads on.
TEST_F(GuidesTest, EachIsFollowedAtOnceWhateverThePlayerWasAt) {
    isDrawn = false;
    const Situation situations[] = {
        {"a panel lies on it",
         [](const MergeItemNode* shown) {
             kitchen()->showItemTipPanel(nodeOf(itemOf(1001)));
             auto* const panel = window<MergeItemTipPanel>();
             // Lays the panel over the item that the guide is about to show; without such an item
             // it stays where it opened.
             if (panel && shown)
                 panel->setPosition(kitchen()->convertToNodeSpace(NodeUtil::convertToWorldSpace(shown)));
         }},
        {"another item is selected",
         [](const MergeItemNode* shown) {
             // Selects the first unlocked item that is not the one shown, and the return keeps it
             // at that one.
             for (const auto& [key, item] : page().getItemDatas())
                 if (!item->isLocked() && nodeOf(item) != shown)
                     return kitchen()->getBoard()->selectItemNode(nodeOf(item));
         }},
        {"the strip is scrolled away",
         [](const MergeItemNode*) {
             auto* const strip = kitchen()->getOrderLayer()->getOrderContainer();
             strip->setContentOffset({strip->minOffsetX(), 0}, false);
         }},
        {"a customer is served",
         [](const MergeItemNode*) {
             kitchen()->getOrderLayer()->didSubmitedOrder(window<MergeOrderPanel>());
         }},
        {"the board is full",
         [](const MergeItemNode*) { leaveFree(0); },
         {kGuideHarvest, kGuideHarvestAgain, kGuideDelivery, kGuideTakeDish, kGuideTakeClock}},
        {"one tile is free", [](const MergeItemNode*) { leaveFree(1); }, {kGuideBoardFull}},
    };
    // Counts different guides that were met in the kitchen in at least one situation. A guide
    // added to or taken from the kitchen lessons changes this number.
    constexpr int kKitchenGuides = 31;
    std::set<MergeGuideID> met;
    for (const Situation& situation : situations) {
        for (const Lesson& lesson : lessons()) {
            // The situations act on the kitchen, which is not there in a lesson that begins at
            // home.
            if (lesson.atHome) continue;
            begin(lesson);
            for (const MergeGuideID guide : lesson.guides) {
                SCOPED_TRACE(std::string(situation.name) + ", guide " + std::to_string(guide));
                // playUntilGuide() is also false for a guide that he has finished on the way,
                // which is no failure here.
                EXPECT_TRUE(playUntilGuide(guide) || guides().isGuideFinished(guide));
                if (!isInKitchen(guide)) continue;  // but in a window, or it came before
                // Noted before meetIn(), because the guide may be over and the kitchen left when
                // that returns.
                met.insert(guide);
                meetIn(situation, guide);
            }
        }
    }
    EXPECT_EQ(met.size(), kKitchenGuides);
}

}  // namespace
