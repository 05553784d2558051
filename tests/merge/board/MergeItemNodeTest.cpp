/*
 * Checks how an item's node looks in each state, how its movements end, and which events its
 * timers send. Nodes are made from fresh item data on tile 2, 3; the tests change that data or the
 * clock, let frames pass, and compare what is visible with a set of names, numbers and texts. The
 * fixture listens to four timer events and collects them in one list, so a test can tell an event
 * sent once from one sent twice or not at all. Changes to the data reach the picture through the
 * node's own timer or through a call of updateNode.
 */
#include "merge/board/MergeItemNode.h"

#include <set>

#include "common/EventManager.h"
#include "config/MergeConfig.h"
#include "data/DataManager.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeItemProduce.h"
#include "debug/SampleItems.h"
#include "engine/base/Clock.h"
#include "framework/event/TDEventCenter.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "support/GameFixture.h"
#include "support/Tables.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr ItemID kGenerator = 601, kIngredient = 1001, kCookware = 502;

using Change = std::function<void(MergeItemData*)>;
using Looks = std::set<std::string>;

// What a player sees of an item beside its picture: marks by the end of their frame's name, animations by
// their number, and texts.
Looks looks(const Node* node) {
    // The result is a set, so two equal marks count once, and the order in which they are drawn is
    // lost. An invisible node hides its whole subtree, as it does on the screen.
    Looks seen;
    if (!node->isVisible()) return seen;
    // The part after the last slash is kept. Without a slash rfind gives npos, and npos + 1 wraps
    // to 0, so the whole name is taken. The name of the item node itself is left out, as it is no
    // mark.
    if (!node->getName().empty() && !dynamic_cast<const MergeItemNode*>(node))
        seen.insert(node->getName().substr(node->getName().rfind('/') + 1));
    if (const auto* animation = dynamic_cast<const UISpineAnimation*>(node))
        seen.insert(std::to_string(animation->getFileID()));
    if (const auto* text = dynamic_cast<const TextNode*>(node)) {
        seen.insert(text->getString());
        // A text ends the walk here; its children are not looked at.
        return seen;
    }
    if (dynamic_cast<const ProgressTimer*>(node)) seen.insert("timer");
    for (const Node* const child : node->getChildren()) seen.merge(looks(child));
    return seen;
}

// Its still picture; null without one.
const Sprite* picture(const MergeItemNode* node) {
    // A depth-first search. The lambda goes through std::function because it has to call itself. A
    // sprite with a name counts as a mark, so the first sprite without one is taken for the
    // picture.
    const std::function<const Sprite*(const Node*)> search = [&](const Node* parent) {
        for (const Node* const child : parent->getChildren()) {
            const auto* const sprite = dynamic_cast<const Sprite*>(child);
            if (sprite && sprite->getName().empty()) return sprite;
            if (const Sprite* const found = search(child)) return found;
        }
        // The cast gives this return the same type as the others; a bare nullptr would make the
        // deduced return types differ, and the lambda would not compile.
        return static_cast<const Sprite*>(nullptr);
    };
    return search(node);
}

// Where the picture is seen on the screen.
Rect worldBox(const MergeItemNode* node) {
    // The picture is used without a check, so the item must have a still one. Items that are drawn
    // by an animation alone cannot be measured here.
    const Sprite* const shown = picture(node);
    // Both corners are turned into world space, so the scale and offset of every parent between
    // the picture and the screen are part of the result.
    const Vec2 low = shown->convertToWorldSpace({}),
               high = shown->convertToWorldSpace(shown->getContentSize().corner());
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

class MergeItemNodeTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        DataManager::sharedInstance();  // items ask the player
        MergeConfig::shareInstance()->initConfig();
        for (const char* const sheet : {"MergeGameLayer/MergeGameLayer", "MergeItem/MergeItem"})
            sheets.load("MergeLayer/" + std::string(sheet), kTextureWebp);
        // The address of the sheet loader serves as the key of these listeners, which lets
        // TearDown remove them all with one call.
        for (const char* const name :
             {EventManager::kEventItemBubbleDisappear, EventManager::kEventItemChargeFinished,
              EventManager::kEventItemUnlockFinished, EventManager::kEventCookwareCookDone})
            TDEventCenter::sharedInstance()->addListener(name, &sheets, [this](const TDEvent* event) {
                const auto* const tile = dynamic_cast<MergeTilePos*>(event->getUserData());
                // Items made by node() lie on tile 2, 3. An event about another tile gets a
                // suffix, so it can't equal the expected name and the comparison fails with a
                // readable message.
                heard.push_back(event->getName() + (tile->isEqual(2, 3) ? "" : " of another tile"));
            });
    }
    void TearDown() override {
        // The listeners hold this fixture through their captured pointer and must be gone before
        // it is destroyed, or a later event would write into a dead list.
        TDEventCenter::sharedInstance()->removeListener(&sheets);
        GameFixture::TearDown();
    }

    static Ptr<MergeItemNode> node(ItemID itemID, int itemLevel, const Change& change = {},
                                   ItemLockedLevel lock = kItemUnlocked, int areaLevel = 0) {
        // The item belongs to no page or other owner given here. Its tile is set before the change
        // runs, so that a change which starts a timer already finds the item in its place.
        const Ptr<MergeItemData> item = make<MergeItemData>(nullptr, itemID, itemLevel, areaLevel, lock);
        item->setPos(2, 3);
        if (change) change(item);
        return MergeItemNode::createWithData(item);
    }
    // On the screen.
    static Ptr<MergeItemNode> open(ItemID itemID, int itemLevel, const Change& change = {},
                                   ItemLockedLevel lock = kItemUnlocked) {
        const Ptr<MergeItemNode> shown = node(itemID, itemLevel, change, lock);
        show(shown);
        return shown;
    }

    TDSpriteFrameLoader sheets;
    std::vector<std::string> heard;
};

// Each case builds its node without putting it on the screen, so the marks must be right from
// creation on, before a frame has run. An empty set means that nothing but the picture may be
// seen.
TEST_F(MergeItemNodeTest, EveryStateHasItsMarks) {
    const struct {
        const char* state;
        Ptr<MergeItemNode> node;
        Looks looks;
    } cases[] = {
        {"plain", node(kIngredient, 3), {}},
        {"wanted", node(kIngredient, 3, [](auto* item) { item->setChecked(true); }), {"checked.png"}},
        {"highest level", node(kIngredient, 8), {"max.png"}},
        {"dish", node(2001, 1), {}},
        {"most coins", node(101, 5), {"max.png", "1010"}},
        {"bubble", node(kIngredient, 8, [](auto* item) { item->setBubble(true); }), {"bubble.png", "01:00"}},
        {"generator", node(kGenerator, 6), {"1009", "1011"}},
        {"used up", node(kGenerator, 6, sample::empty), {"timer"}},
        {"boosted",
         node(kGenerator, 6,
              [](MergeItemData* item) {
                  // Emptied first, the generator would show its timer alone, as in the case
                  // before. The 5 added uses must bring back its animations and show their number.
                  sample::empty(item);
                  item->didAddBoostCapacity(5);
              }),
         {"1009", "1011", "5"}},
        {"behind a web", node(kGenerator, 6, {}, kItemLockedMergeable), {"lock_1.png"}},
        {"in a parcel", node(kGenerator, 6, {}, kItemLocked), {"lock_2.png"}},
        {"in a locked area", node(kGenerator, 6, {}, kItemUnlocked, 9), {"lock_3.png"}},
        {"of an event", node(kItemMiniMerge, 2, {}, kItemLocked), {"locked_2.png"}},
        {"rainbow", node(kItemRainbow, 1), {}},
        {"rainbow for 3", node(kItemRainbow, 1, [](auto* item) { item->increaseUses(2); }), {"3"}},
        {"clock for 2", node(kItemClock, 1, [](auto* item) { item->increaseUses(1); }), {"1021", "2"}},
        {"locked box", node(407, 1), {"exclamation.png", "max.png"}},
        {"opening box", node(407, 1, [](auto* item) { item->getBoxData()->unlock(); }), {"timer", "max.png"}},
        {"open box", node(301, 1), {"1010", "max.png"}},
        {"empty cookware", node(kCookware, 5), {"1103", "1020"}},
        {"cookware with something",
         node(kCookware, 5, [](MergeItemData* item) { sample::fill(item, 1); }),
         {"1103", "1020", "icon_exclamation_yellow.png"}},
        {"cooking", node(kCookware, 5, sample::cook), {"1103", "1020", "timer"}},
        {"cooked", node(kCookware, 5, sample::finish), {"1103", "1144", "icon_exclamation_green.png"}},
    };
    for (const auto& [state, item, expected] : cases) EXPECT_EQ(looks(item), expected) << state;
}

TEST_F(MergeItemNodeTest, ABubbleShowsItsTimeInFront) {
    const Ptr<MergeItemNode> bubble = open(kIngredient, 3, [](auto* item) { item->setBubble(true); });
    // Both the bubble's frame and the time match, so the search decides between them by which one
    // is in front. A bubble drawn over its own text would be found instead and fail the cast.
    const Node* const front = bubble->findInFront([](const Node* node) {
        return node->getName().ends_with("bubble.png") || dynamic_cast<const TextNode*>(node);
    });
    EXPECT_TRUE(dynamic_cast<const TextNode*>(front));
}

TEST_F(MergeItemNodeTest, CookwareWithoutAnAnimationShowsItsStillPicture) {
    // An entry with an empty Cookware part is enough to make level 5 a cookware without an
    // animation, which must fall back to the still picture.
    MergeConfig::shareInstance()->parseItemCfg(tableOf(R"([{"ItemID": 507,
        "Type": {"CategoryID": 5, "MaxLevel": 12}, "Levels": [{"Level": 5, "Cookware": {}}]}])"));
    EXPECT_TRUE(picture(node(507, 5)));
    MergeConfig::shareInstance()->init();
    const Ptr<MergeItemNode> grill = node(kCookware, 3);
    EXPECT_TRUE(picture(grill));
    // The same node goes from level 3, which has a still picture, to level 4, which has none. The
    // old picture must be removed by the update and not stay behind the animation.
    grill->setItemData(MergeItemData::create(kCookware, 4));
    grill->updateNode();
    EXPECT_FALSE(picture(grill)) << "now it moves";
}

TEST_F(MergeItemNodeTest, EachTimerTellsItsEndOnce) {
    const struct {
        const char* event;
        ItemID itemID;
        int itemLevel;
        Change begin;
        // The looks about 1.5 seconds before the end and after it. The bubble keeps its frame at
        // 00:00, since the node only tells that the time is over and does not take the bubble away
        // itself.
        Looks before, after;
    } cases[] = {
        {EventManager::kEventItemBubbleDisappear,
         kIngredient,
         3,
         [](auto* item) { item->setBubble(true); },
         {"bubble.png", "00:01"},
         {"bubble.png", "00:00"}},
        {EventManager::kEventItemChargeFinished, kGenerator, 6, sample::empty, {"timer"}, {"1009", "1011"}},
        {EventManager::kEventItemUnlockFinished,
         407,
         1,
         [](auto* item) { item->getBoxData()->unlock(); },
         {"timer", "max.png"},
         {"max.png"}},
        {EventManager::kEventCookwareCookDone,
         kCookware,
         5,
         sample::cook,
         {"1103", "1020", "timer"},
         {"1103", "1144", "icon_exclamation_green.png"}},
    };
    for (const auto& [event, itemID, itemLevel, begin, before, after] : cases) {
        SCOPED_TRACE(event);
        heard.clear();
        const Ptr<MergeItemNode> shown = open(itemID, itemLevel, begin);
        // Jumps to shortly before the end: with 60 seconds left the clock moves by 58.5, which
        // leaves about 1.5, shown as 00:01. No event may have been sent yet.
        Clock::shared().advance(shown->getItemData()->getRemainSeconds() - 1.5);
        frame();
        EXPECT_EQ(looks(shown), before);
        EXPECT_TRUE(heard.empty());
        wait(3);  // the remaining seconds leave out their last part
        // The wait goes well past the end, so an event sent again by a later tick would appear as
        // a second entry.
        EXPECT_EQ(heard, std::vector<std::string>{event});
        EXPECT_EQ(looks(shown), after);
    }
}

// The board may refresh the item before its timer has looked.
TEST_F(MergeItemNodeTest, WhatHasBecomeReadyIsToldOnceWhateverMadeItSo) {
    const auto burn = [](auto* item) { item->getProduceData()->activateAccelerateMode(); };
    const struct {
        const char* cause;
        ItemID itemID;
        int itemLevel;
        Change begin, end;
        // Null where the item did not become ready and so no event may come.
        const char* event;
    } cases[] = {
        {"fire under a pan", kCookware, 5, sample::cookHalf,
         [](auto* item) {
             item->getCookwareData().activateAccelerateMode();
             // Lighting the fire may change how long the cooking takes, so the remaining time is
             // read after it; one more second carries the clock past the end.
             Clock::shared().advance(item->getRemainSeconds() + 1);
         },
         EventManager::kEventCookwareCookDone},
        {"diamonds for a dish", kCookware, 5, sample::cook,
         [](auto* item) { item->getCookwareData().finishCooking(); }, EventManager::kEventCookwareCookDone},
        {"fire under a garden", kGenerator, 6, sample::empty, burn, EventManager::kEventItemChargeFinished},
        {"capacity bubble", kGenerator, 6, sample::empty, [](auto* item) { item->didAddBoostCapacity(5); },
         EventManager::kEventItemChargeFinished},
        {"time", kGenerator, 6, sample::empty,
         [](auto* item) { item->getProduceData()->speedUpCharge(item->getRemainSeconds() + 1); },
         EventManager::kEventItemChargeFinished},
        {"diamonds for a box", 407, 1, [](auto* item) { item->getBoxData()->unlock(); },
         [](auto* item) { item->getBoxData()->accelerate(); }, EventManager::kEventItemUnlockFinished},
        {"nothing: the cook was stopped", kCookware, 5, sample::cook,
         [](auto* item) { item->getCookwareData().cancelCooking(); }, nullptr},
    };
    for (const auto& [cause, itemID, itemLevel, begin, end, event] : cases) {
        SCOPED_TRACE(cause);
        heard.clear();
        const Ptr<MergeItemNode> shown = open(itemID, itemLevel, begin);
        // The change is made on the data alone, behind the node's back. The refresh on the next
        // line then finds the item ready before any tick of the timer has seen it.
        end(shown->getItemData());
        shown->updateNode();
        // The refresh must not send the event itself: listeners would run while the board is still
        // busy. It has to come later, within the next 0.1 seconds.
        EXPECT_TRUE(heard.empty()) << "in the middle of what the board does";
        wait(0.1f);
        // A second refresh sees the same ready item again and must not announce it a second time.
        shown->updateNode();
        wait(0.1f);
        EXPECT_EQ(heard, event ? std::vector<std::string>{event} : std::vector<std::string>());
    }
}

TEST_F(MergeItemNodeTest, NothingBurnsAroundAnItemThatLeaves) {
    const Ptr<MergeItemNode> shown =
        open(kGenerator, 6, [](auto* item) { item->getProduceData()->activateAccelerateMode(); });
    const std::string fire = std::to_string(kSpineFlambeProduce + 1);
    // Without this the last check would also pass for a generator that never burned.
    ASSERT_TRUE(looks(shown).contains(fire));
    // No frame runs between this call and the check, so the fire has to go out at once and not at
    // the end of the action.
    shown->runDestoryAction(false);
    EXPECT_FALSE(looks(shown).contains(fire));
}

TEST_F(MergeItemNodeTest, AMergeChargesAGeneratorInSilence) {
    // Once with the clock running as usual and once with it stopped and then run forward by an
    // action, since both ways end the timer and either could send the event.
    for (const bool isSpedUp : {false, true}) {
        const Ptr<MergeItemNode> generator = open(kGenerator, 6, sample::empty);
        if (isSpedUp) generator->stopClockUpdate();
        // Merging fills the generator while its timer is still shown. The event of a finished
        // charge must not follow, though the timer itself has to disappear.
        generator->getItemData()->didMerge(MergeItemData::create(kGenerator, 6));
        generator->runUpgradeAction(0);
        if (isSpedUp) generator->runClockSpeedUpProgressAction(80, 0, true, {});
        wait(2);
        EXPECT_TRUE(heard.empty());
        EXPECT_FALSE(looks(generator).contains("timer"));
    }
}

TEST_F(MergeItemNodeTest, ADishWaitsForTheSandglass) {
    const Ptr<MergeItemNode> grill = open(kCookware, 5, sample::cook);
    std::vector<int> calls;
    // The animation has to be running before the cooking is finished, or the dish would have
    // nothing to wait for.
    grill->playCookwareSandglassSpeedUpAnimation();
    grill->getItemData()->getCookwareData().finishCooking();
    // Two callbacks are queued to show that both are kept and run in the order they were added.
    for (const int call : {1, 2})
        grill->runAfterCookwareSandglassSpeedUpFinished([&, call] { calls.push_back(call); });
    frame();
    // The event is not held back by the animation: it arrives with the next frame, while the look
    // of the finished dish and the callbacks wait until the sandglass is done.
    EXPECT_EQ(heard, std::vector<std::string>{EventManager::kEventCookwareCookDone});
    EXPECT_FALSE(looks(grill).contains("1144"));
    EXPECT_TRUE(calls.empty());
    EXPECT_TRUE(until([&] { return !grill->isCookwareSandglassSpeedUpAnimating(); }, 2));
    EXPECT_EQ(calls, (std::vector<int>{1, 2}));
    EXPECT_TRUE(looks(grill).contains("1144"));
    // With no animation running the callback is called at once, without a frame in between.
    grill->runAfterCookwareSandglassSpeedUpFinished([&] { calls.push_back(3); });
    EXPECT_EQ(calls.size(), 3u);
}

TEST_F(MergeItemNodeTest, AClockThatIsSpedUpRunsToTheTimeThatIsLeft) {
    const Ptr<MergeItemNode> generator = open(kGenerator, 6, sample::empty);
    int ends = 0;
    // Stopping the clock first keeps the node from noticing that the charge has ended. Otherwise
    // the event would come before the action has shown the time running down.
    generator->stopClockUpdate();
    generator->getItemData()->getProduceData()->speedUpCharge(generator->getItemData()->getRemainSeconds() +
                                                              1);
    wait(1);
    EXPECT_TRUE(heard.empty()) << "the board has not run it yet";
    // The returned length, about 1.07 seconds, is what a caller has to wait; the wait of 1.2
    // seconds below covers it.
    EXPECT_NEAR(generator->runClockSpeedUpProgressAction(80, 0, true, [&] { ++ends; }), 1.07f, 0.01f);
    wait(1.2f);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(looks(generator).contains("timer"));
    // The exchange hands over the list and leaves it empty, so the second half starts without the
    // event of the first.
    EXPECT_EQ(std::exchange(heard, {}), std::vector<std::string>{EventManager::kEventItemChargeFinished});

    const Ptr<MergeItemNode> other = open(kGenerator, 6, sample::empty);
    // This charge is not over when the action ends: the callback is called, but the timer stays
    // and no event is sent until the clock really reaches the end.
    other->runClockSpeedUpProgressAction(180, 20, false, [&] { ++ends; });
    wait(1.2f);
    EXPECT_EQ(ends, 2);
    EXPECT_TRUE(looks(other).contains("timer"));
    Clock::shared().advance(other->getItemData()->getRemainSeconds());
    wait(1);
    EXPECT_EQ(heard, std::vector<std::string>{EventManager::kEventItemChargeFinished});
}

// However an item moves, in the end it lies on its tile as if it had always lain there.
TEST_F(MergeItemNodeTest, EveryMovementEndsAtRest) {
    const Vec2 place{100, 200}, away{150, 260};
    const auto bubble = [](MergeItemData* item) { item->setBubble(true); };
    const Ptr<MergeTilePos> tile = MergeTilePos::create(4, 1);
    const struct {
        const char* name;
        std::function<void(MergeItemNode*)> run;
        // The state an item starts in; just the unlocking case sets it.
        ItemLockedLevel lock = kItemUnlocked;
    } movements[] = {
        {"tap", [](auto* item) { item->runTapAction(); }},
        {"two taps",
         [](auto* item) {
             item->runTapAction();
             wait(0.1f);
             // The second tap comes while the first may still be running. If it took the
             // half-changed scale for the resting one, the item would stay at a wrong size.
             item->runTapAction();
         }},
        {"move",
         [&](auto* item) {
             item->setPosition(away);
             item->runMoveAction(place);
         }},
        {"upgrade", [](auto* item) { item->runUpgradeAction(0.1f); }},
        {"upgrade after a tap",
         [](auto* item) {
             item->runTapAction();
             wait(0.1f);
             item->runUpgradeAction(0);
         }},
        {"charge", [](auto* item) { item->runChargeAction(); }},
        {"move during a charge",
         [&](auto* item) {
             item->runChargeAction();
             wait(0.1f);
             item->runMoveAction(place);
         }},
        {"change", [](auto* item) { item->runChangeAction(); }},
        {"rollback", [](auto* item) { item->runRollbackAction(); }},
        {"capacity", [](auto* item) { item->runAddBoostCapacityAction(5, 1, 0); }},
        {"produce", [&](auto* item) { item->runProduceAction(tile, away, place, 0.1f); }},
        {"grow", [](auto* item) { item->runProduceAction(0.1f); }},
        {"pop", [&](auto* item) { item->runPopAction(away, place); }},
        {"reward", [&](auto* item) { item->runRewardAction(away, place, 0.1f); }},
        {"sale that is undone",
         [](auto* item) {
             // The sale is broken off after 0.3 seconds, so whatever it has changed by then must
             // be put back by the update and the cancel action together.
             item->runDestoryAction(false);
             wait(0.3f);
             item->updateNode();
             item->runCancelAction();
         }},
        {"hint",
         [](auto* item) {
             item->runHintAction(MergeTilePos::create(2, 4), {1, 0});
             wait(0.7f);
             item->stopHintAction();
         }},
        {"glow",
         [](auto* item) {
             item->showHintAnimation();
             wait(0.1f);
             item->hiddenHintAnimation();
         }},
        {"lock",
         [](auto* item) {
             // It starts fully locked and takes two unlocks, each with its own action, the second
             // starting 0.2 seconds after the first. In the end no lock may be left to see.
             item->getItemData()->unlock();
             item->runUnlockAction(0);
             wait(0.2f);
             item->getItemData()->unlock();
             item->runUnlockAction(0);
         },
         kItemLocked},
        {"free bubble",
         [&](auto* item) {
             // The bubble is put on after the item is open, because the item has to end up free of
             // it and is compared with one that never had a bubble.
             bubble(item->getItemData());
             item->updateNode();
             wait(0.5f);
             item->getItemData()->setBubble(false);
             item->runUnlockBubbleAction();
         }},
    };
    for (const ItemID itemID : {kIngredient, kGenerator}) {
        // A node that was only placed and never moved gives the expected box and marks for each
        // movement of the same item.
        const Ptr<MergeItemNode> still = open(itemID, 5);
        still->setPosition(place);
        const Rect expected = worldBox(still);
        const Looks expectedLooks = looks(still);
        for (const auto& [name, run, lock] : movements) {
            SCOPED_TRACE(std::string(name) + " of " + std::to_string(itemID));
            const Ptr<MergeItemNode> item = open(itemID, 5, {}, lock);
            item->setPosition(place);
            run(item);
            // Long enough for the movements in the table to end, including the pauses within them.
            // A longer movement needs a longer wait, or it would be measured on its way.
            wait(3);
            const Rect box = worldBox(item);
            EXPECT_NEAR(box.x, expected.x, 0.01f);
            EXPECT_NEAR(box.y, expected.y, 0.01f);
            // Position and width together show a leftover offset or scale; the looks below show an
            // effect or mark that was not removed.
            EXPECT_NEAR(box.width, expected.width, 0.01f);
            EXPECT_EQ(looks(item), expectedLooks);
        }
    }
}

TEST_F(MergeItemNodeTest, WhatLeavesIsGoneAndTellsNothingMore) {
    const std::function<void(MergeItemNode*)> ways[] = {
        [](auto* item) {
            item->runDismissAction({50, 50});
        },
        [](auto* item) {
            item->runSubmitOrderAction({50, 50}, 0.5f);
        },
        [](auto* item) {
            item->runBubbleDisappearAction({50, 50});
        },
    };
    for (const auto& leave : ways) {
        const Ptr<MergeItemNode> item = open(kGenerator, 6, sample::empty);
        // The charge is already over when the item leaves, so its event is due. Leaving has to
        // stop the timer before it can tell.
        Clock::shared().advance(item->getItemData()->getRemainSeconds());
        leave(item);
        wait(1);
        // The action removes the node from its parent by itself. The test's own pointer keeps it
        // alive, so it can still be asked.
        EXPECT_EQ(item->getParent(), nullptr);
        EXPECT_TRUE(heard.empty());
    }
}

TEST_F(MergeItemNodeTest, AChargeWaitsForTheClockThatPaidForIt) {
    const Ptr<MergeItemNode> generator = open(kGenerator, 6);
    EXPECT_NEAR(generator->runChargeAction(), 0.38f, 0.001f);
    wait(1);
    generator->runAccelerateAction();
    // The clock's action adds 0.4 seconds to the usual 0.38. The third call below is back at 0.38,
    // so the delay counts for one charge and does not stay with the node.
    EXPECT_NEAR(generator->runChargeAction(), 0.78f, 0.001f);
    wait(1);
    EXPECT_NEAR(generator->runChargeAction(), 0.38f, 0.001f);
}

TEST_F(MergeItemNodeTest, TheFireGoesOutForACharge) {
    const Ptr<MergeItemNode> generator =
        open(kGenerator, 6, [](auto* item) { item->getProduceData()->activateAccelerateMode(); });
    const std::string fire = std::to_string(kSpineFlambeProduce + 1);
    EXPECT_TRUE(looks(generator).contains(fire));
    // Without a prepared charge there is nothing to play, and the call says so with false.
    EXPECT_FALSE(generator->playFlambeModeCharge());
    generator->prepareFlambeModeCharge();
    // The item still burns by its data, so a plain refresh would light the fire again. The
    // preparation has to hold it back until the charge has been played.
    generator->updateNode();
    EXPECT_FALSE(looks(generator).contains(fire));
    EXPECT_TRUE(generator->playFlambeModeCharge());
    wait(1);
    // A move in the middle of the charge must not bring the fire back early or lose it: it is
    // still out after 1.4 seconds and burns again after 1.6.
    generator->runMoveAction({100, 200});
    wait(0.4f);
    EXPECT_FALSE(looks(generator).contains(fire));
    wait(0.2f);
    EXPECT_TRUE(looks(generator).contains(fire));
}

}  // namespace
