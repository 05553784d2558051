#include <functional>
#include <limits>
#include <map>
#include <set>

#include "config/MergeConfig.h"
#include "config/MissionCfg.h"
#include "data/ReadBack.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeDropItem.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeItemData.h"
#include "data/merge/MergeItemProduce.h"
#include "data/merge/MergeOrderManager.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/coding/SaveSet.h"
#include "support/MergeTables.h"

using namespace engine;
using namespace tandrel2d;

namespace {

class MergeItem : public MergeTables {
protected:
    static Ptr<MergeItemData> readAgain(MergeItemData& item) {
        const Ptr<MergeItemData> again = make<MergeItemData>(nullptr);
        readBack(item, *again);
        return again;
    }
    // What an item gives next, as id and level; {0, 0} for nothing.
    static std::pair<ItemID, int> give(MergeItemData& item) {
        const MergeDropItem* drop = item.produceNewItem();
        if (!drop) return {0, 0};
        const std::pair<ItemID, int> given(drop->getItemID(), drop->getItemLevel());
        item.didProduce();
        return given;
    }
};

// --- Merging

TEST_F(MergeItem, MergesWithItsTwinAndNothingElse) {
    const struct {
        ItemID itemID;
        bool merges;
    } kinds[] = {{101, true},  {301, true},  {401, false},  {407, true},   {501, true}, {601, true},
                 {1001, true}, {1002, true}, {1501, false}, {2001, false}, {5002, true}};
    for (const auto& target : kinds) {
        for (const auto& dragged : kinds) {
            const Ptr<MergeItemData> a = item(target.itemID), b = item(dragged.itemID);
            const bool merges = target.itemID == dragged.itemID && target.merges;
            EXPECT_EQ(a->canMerge(b), merges) << target.itemID << " and " << dragged.itemID;
            if (!merges) continue;
            a->didMerge(b);
            EXPECT_TRUE(a->isSameItem(target.itemID, 2)) << target.itemID;
            EXPECT_TRUE(b->isSameItem(dragged.itemID, 1));
        }
    }
    EXPECT_FALSE(item(1001, 1)->canMerge(item(1001, 2)));
    EXPECT_FALSE(item(1001, 8)->canMerge(item(1001, 8)));  // the highest
    EXPECT_FALSE(item(1001)->canMerge(nullptr));
}

TEST_F(MergeItem, MergesOnlyWhenItIsFree) {
    const auto locked = [](int area, ItemLockedLevel lock) {
        return make<MergeItemData>(nullptr, 1001, 1, area, lock);
    };
    const Ptr<MergeItemData> bubble = item(1001), opened = item(301), filled = item(501);
    bubble->setBubble(true);
    give(*opened);
    ASSERT_TRUE(filled->getCookwareData().addIngredientItem(item(1001, 2)));
    const struct {
        const char* name;
        Ptr<MergeItemData> item;
        bool merges;
    } states[] = {{"mergeable lock", locked(0, kItemLockedMergeable), true},
                  {"lock", locked(0, kItemLocked), false},
                  {"closed area", locked(3, kItemUnlocked), false},
                  {"bubble", bubble, false},
                  {"opened box", opened, false},
                  {"filled pan", filled, false}};
    for (const auto& state : states) {
        const Ptr<MergeItemData> other = item(state.item->getItemID());
        EXPECT_EQ(state.item->canMerge(other), state.merges) << state.name;
        EXPECT_EQ(other->canMerge(state.item), state.merges) << state.name;
    }
}

TEST_F(MergeItem, HandsOnWhatTwoGeneratorsHadLeft) {
    const Ptr<MergeItemData> target = item(601), dragged = item(601);
    dragged->getProduceData()->addCapacity(1);
    dragged->getProduceData()->addBoostCapacity(3);
    target->didMerge(dragged);
    EXPECT_EQ(target->getProduceData()->getCapacity(), 4 + 2 * 4 + 1 + 2);
    EXPECT_EQ(target->getBoostCapacity(), 3);
}

TEST_F(MergeItem, ScriptedPoolsComeFirstAndGoOnAfterAMerge) {
    const Ptr<MergeItemData> first = item(601, 2), second = item(601, 2);
    first->assignProduceItemPool();
    first->assignProduceItemPool();  // once only
    second->assignProduceItemPool();
    EXPECT_EQ(first->produceNewItem()->getItemLevel(), 1);
    EXPECT_EQ(first->produceNewItem()->getItemLevel(), 1) << "drawn, but not given yet";
    EXPECT_EQ(give(*first), std::pair(1002, 1));

    const Ptr<MergeItemData> merged = readAgain(*first);
    merged->didMerge(second);
    EXPECT_EQ(give(*merged), std::pair(1002, 2));
    EXPECT_EQ(give(*merged), std::pair(1001, 1)) << "the second pool is not inherited";
}

TEST_F(MergeItem, ChangesItsLevelWithItsParts) {
    const Ptr<MergeItemData> pan = item(501, 2), other = item(501, 2);
    MergeItemCookware& pot = pan->getCookwareData();
    pan->didMerge(other);
    EXPECT_FLOAT_EQ(pot.getCookTimeScale(), 0.25f);
    pot.addIngredientItem(item(1001, 2));
    pan->didSplit();
    EXPECT_FLOAT_EQ(pot.getCookTimeScale(), 0.5f);
    EXPECT_EQ(pan->getIngredientItems().size(), 1u);

    const Ptr<MergeItemData> first = item(1001), generator = item(701, 5);
    first->didSplit();
    EXPECT_EQ(first->getItemLevel(), 1);
    generator->rollback(5);
    EXPECT_EQ(generator->getItemLevel(), 5);
    generator->rollback(2);
    EXPECT_EQ(generator->getItemLevel(), 3);

    const Ptr<MergeItemData> box = item(301);
    box->didChange();
    EXPECT_TRUE(box->isItemIngredient());
    EXPECT_EQ(box->getBoxData(), nullptr);
    TDCoder coder;
    box->encodeWithCoder(&coder);
    EXPECT_EQ(coder.decodeObjectForKey("5"), nullptr) << "its box is saved no more";
}

TEST_F(MergeItem, EventItemsCollectRewards) {
    const Ptr<MergeItemData> target = item(5002), dragged = item(5002);
    dragged->checkExtraRewards();
    target->didMerge(dragged);
    EXPECT_EQ(target->getExtraRewards().size(), 1 + 3u);
    std::set<const MergeItemData*> taken;
    while (MergeItemData* reward = target->getRandomExtraReward()) taken.insert(reward);
    EXPECT_EQ(taken.size(), 4u);
}

TEST_F(MergeItem, BubblesComeAsOftenAsTheirLevelSays) {
    const struct {
        ItemID itemID;
        int itemLevel, percent;
    } cases[] = {{1001, 3, 0},  {1001, 4, 4},  {1001, 5, 8}, {1001, 7, 32},
                 {1001, 8, 32}, {1002, 5, 12}, {601, 5, 0}};
    Random::shared().seed(5);
    for (const auto& [itemID, itemLevel, percent] : cases) {
        const Ptr<MergeItemData> merged = item(itemID, itemLevel);
        int bubbles = 0;
        for (int i = 0; i < 20000; ++i) bubbles += merged->checkNewBubbleItem();
        EXPECT_NEAR(bubbles / 200.0, percent, percent * 0.1) << itemID << " of level " << itemLevel;
    }
}

// --- Generators

TEST_F(MergeItem, GeneratorsRechargeByTheClock) {
    const Ptr<MergeItemData> generator = item(601);  // one charge in 120 seconds, at most 5
    MergeItemProduce& charges = *generator->getProduceData();
    EXPECT_EQ(charges.getCapacity(), 1);
    charges.addCapacity(1);
    const struct {
        double seconds;
        int capacity, remain;
    } steps[] = {{120, 2, 0}, {130, 4, 110}, {110, 4, 0}, {10, 5, 0}, {9999, 5, 0}};
    for (const auto& [seconds, capacity, remain] : steps) {
        pass(seconds);
        EXPECT_EQ(charges.getCapacity(), capacity);
        EXPECT_EQ(generator->getRemainSeconds(), remain);
    }
    EXPECT_FALSE(charges.isCharging());
    EXPECT_FALSE(charges.speedUpCharge(60));

    give(*generator);
    EXPECT_TRUE(charges.isCharging());
    EXPECT_TRUE(charges.speedUpCharge(90));
    EXPECT_EQ(generator->getRemainSeconds(), 30);
    EXPECT_FLOAT_EQ(generator->getRemainPercentage(), 25);

    EXPECT_EQ(item(601, 3)->getProduceData()->getCapacity(), 18) << "no charge time: full at once";
}

TEST_F(MergeItem, GeneratorsOfATestGroupRechargeWhollyInFiveRounds) {
    player.group = 1;
    const Ptr<MergeItemData> generator = item(601);
    for (const int seconds : {180, 180, 180, 180, 300, 180}) {
        while (generator->canProduce()) give(*generator);
        EXPECT_EQ(generator->getRemainSeconds(), seconds);
        pass(seconds);
        EXPECT_EQ(generator->getProduceData()->getCapacity(), 5);
    }
}

TEST_F(MergeItem, GeneratorsSpendWhatNeverComesBackFirst) {
    const Ptr<MergeItemData> generator = item(601);
    MergeItemProduce& charges = *generator->getProduceData();
    generator->didAddBoostCapacity(2);
    give(*generator);
    give(*generator);
    EXPECT_EQ(charges.getCapacity(), 1);
    EXPECT_EQ(generator->getBoostCapacity(), 0);

    generator->didAddBoostCapacity(1);
    charges.activateAccelerateMode();
    give(*generator);
    EXPECT_EQ(charges.getCapacity(), 5) << "the fire fills it and gives for nothing";
    EXPECT_EQ(generator->getBoostCapacity(), 1) << "also what was paid for";
    charges.deactivateAccelerateMode();
    give(*generator);
    for (int i = 0; i < 5; ++i) give(*generator);
    EXPECT_TRUE(generator->isProduceEmpty());
    EXPECT_EQ(generator->produceNewItem(), nullptr);
    charges.accelerate();
    EXPECT_EQ(charges.getCapacity(), 1);
}

TEST_F(MergeItem, GeneratorsGiveEachDropAsOftenAsItsRate) {
    const Ptr<MergeItemData> generator = item(601);
    generator->didAddBoostCapacity(40);
    for (int round = 0; round < 10; ++round) {
        std::map<ItemID, int> given;
        for (int i = 0; i < 4; ++i) ++given[give(*generator).first];
        EXPECT_EQ(given, (std::map<ItemID, int>{{1001, 3}, {1005, 1}}));
    }
}

TEST_F(MergeItem, ADropThatFoundNoPlaceIsStillToComeAfterARestart) {
    Ptr<MergeItemData> generator = item(601);
    generator->didAddBoostCapacity(40);
    for (int round = 0; round < 10; ++round) {
        std::map<ItemID, int> given;
        for (int i = 0; i < 4; ++i) {
            generator->produceNewItem();  // onto a full board
            generator = readAgain(*generator);
            ++given[give(*generator).first];
        }
        EXPECT_EQ(given, (std::map<ItemID, int>{{1001, 3}, {1005, 1}}));
    }
}

// --- Boxes and bubbles

TEST_F(MergeItem, BoxesUnlockAndGiveTheirItems) {
    const Ptr<MergeItemData> item301 = item(301), locked = item(407);
    std::map<ItemID, int> given;
    while (item301->canProduce()) ++given[give(*item301).first];
    EXPECT_EQ(given, (std::map<ItemID, int>{{1001, 2}, {1005, 1}}));

    MergeItemBox* box = locked->getBoxData();
    EXPECT_FALSE(locked->canProduce());
    EXPECT_FLOAT_EQ(locked->getRemainPercentage(), 100);
    box->unlock();
    pass(300);
    box->unlock();  // runs on
    EXPECT_EQ(locked->getRemainSeconds(), 600);
    EXPECT_FALSE(locked->canStoreToInventory());
    pass(600);
    EXPECT_FALSE(box->isUnlocking());
    EXPECT_TRUE(locked->canProduce());
    give(*locked);
    give(*locked);
    EXPECT_FALSE(locked->canProduce()) << "though the bag is not empty";
}

TEST_F(MergeItem, BoxesGiveTheSameForTheSameSeed) {
    const auto giveAll = [] {
        Random::shared().seed(5);
        std::vector<ItemID> given;
        for (int i = 0; i < 5; ++i)
            for (const Ptr<MergeItemData> box = item(301); box->canProduce();)
                given.push_back(give(*box).first);
        return given;
    };
    const std::vector<ItemID> first = giveAll();
    EXPECT_EQ(giveAll(), first);
}

TEST_F(MergeItem, IsNothingWhenItsNumbersAreImpossible) {
    for (const int number : {std::numeric_limits<int>::min(), std::numeric_limits<int>::max()}) {
        const Ptr<MergeItemData> read = make<MergeItemData>(nullptr);
        readBack(*make<MergeItemData>(number, number), *read);
        EXPECT_FALSE(read->getItemID() > 0 && read->getItemLevel() > 0) << number;
        EXPECT_GE(read->getBubbleDiamonds(), 0) << number;
    }
}

TEST_F(MergeItem, BubblesLastAMinute) {
    const Ptr<MergeItemData> generator = item(601);
    generator->setBubble(true);
    EXPECT_FALSE(generator->canProduce());
    pass(59);
    EXPECT_EQ(generator->getRemainSeconds(), 1);
    pass(2);
    EXPECT_EQ(generator->getRemainSeconds(), 0);
}

// --- Cookware

TEST_F(MergeItem, CookwareTakesWhatItCanCook) {
    const Ptr<MergeItemData> pan = item(501);
    MergeItemCookware& pot = pan->getCookwareData();
    const Ptr<MergeItemData> tomato = item(1001, 2);
    EXPECT_FALSE(pot.addIngredientItem(item(1002)));
    EXPECT_TRUE(pot.addIngredientItem(item(1005)));
    EXPECT_EQ(pot.getCurrentPossibleDishes().size(), 1u);
    EXPECT_EQ(pan->getDishItem(), nullptr);
    EXPECT_TRUE(pot.addIngredientItem(tomato));
    EXPECT_TRUE(pot.addIngredientItem(item(1001, 2)));
    EXPECT_FALSE(pot.addIngredientItem(item(1001, 2))) << "two are enough";
    ASSERT_NE(pan->getDishItem(), nullptr);
    EXPECT_TRUE(pan->getDishItem()->isSameItem(2001, 1));

    EXPECT_TRUE(pot.removeIngredientItem(tomato));
    EXPECT_FALSE(pot.removeIngredientItem(tomato));
    EXPECT_EQ(pan->getDishItem(), nullptr);
}

TEST_F(MergeItem, CookwareCooksInItsTime) {
    const Ptr<MergeItemData> pan = item(501, 2);  // half the time of 60 seconds
    MergeItemCookware& pot = pan->getCookwareData();
    pot.startCook();
    EXPECT_FALSE(pan->isCooking()) << "nothing in it";
    ASSERT_TRUE(pot.addIngredientItem(item(1001, 2)));
    pot.startCook();
    pass(15);
    EXPECT_EQ(pan->getRemainSeconds(), 15);
    EXPECT_FLOAT_EQ(pan->getRemainPercentage(), 50);
    EXPECT_FALSE(pot.addIngredientItem(item(1001, 2)));
    pot.popDishItem();
    pot.cancelCooking();
    EXPECT_FALSE(pan->isCooking());
    EXPECT_EQ(pan->getIngredientItems().size(), 1u);

    pot.startCook();
    pot.activateAccelerateMode();
    EXPECT_FLOAT_EQ(pot.getTotalCookTime(), 3);
    EXPECT_FLOAT_EQ(pan->getRemainSecondsWithoutAccelerate(), 30);
    pot.speedUpCooking(100);
    EXPECT_TRUE(pan->isCookDone());
    pot.cancelCooking();
    ASSERT_TRUE(pan->isCookDone());
    EXPECT_EQ(player.missions[kMissionCookDish], 1);
    EXPECT_TRUE(pan->getIngredientItems().empty());
    pot.popDishItem();
    EXPECT_TRUE(pan->isCookwareEmpty());
}

TEST_F(MergeItem, TheShareOfADishThatIsDoneStaysWhenTheFireComesAndGoes) {
    const Ptr<MergeItemData> pan = item(501, 2);  // 30 seconds
    MergeItemCookware& pot = pan->getCookwareData();
    ASSERT_TRUE(pot.addIngredientItem(item(1001, 2)));
    pot.startCook();
    pass(9);
    pot.activateAccelerateMode();
    EXPECT_FLOAT_EQ(pan->getRemainPercentage(), 70);
    pass(1.5);  // as good as 15
    EXPECT_FLOAT_EQ(pan->getRemainPercentage(), 20);

    const Ptr<MergeItemData> loaded = item(501, 2);
    readBack(*pan, *loaded);
    for (MergeItemData* const burning : {pan.get(), loaded.get()}) {
        burning->checkFlambeMode();  // it has gone out
        EXPECT_FALSE(burning->isAccelerateModeActive());
        EXPECT_FLOAT_EQ(burning->getRemainPercentage(), 20);
    }
}

TEST_F(MergeItem, ADishThatTheFireHasCookedStaysReadyWithoutIt) {
    const Ptr<MergeItemData> pan = item(501, 2);
    MergeItemCookware& pot = pan->getCookwareData();
    ASSERT_TRUE(pot.addIngredientItem(item(1001, 2)));
    pot.startCook();
    pot.activateAccelerateMode();
    pass(5);  // of 30 without the fire
    pot.deactivateAccelerateMode();
    EXPECT_TRUE(pan->isCookDone());
    pan->coderCompleted();
    pot.activateAccelerateMode();
    EXPECT_TRUE(pan->isCoderNeed()) << "the save knows it of cookware that rests, too";
}

TEST_F(MergeItem, CookwareWhoseDishTheTablesHaveLostCooksWhatItsIngredientsMake) {
    TDCoder save;
    save.encodeObjectForKey(item(2999), "1");
    save.encodeArrayForKey(TDArray::create(item(1001, 2).get()), "2");
    MergeItemCookware pan(nullptr, 501, 1, TDCoder::getDecodeObject(save.getEncodeDic()));
    ASSERT_TRUE(pan.getDishItem());
    EXPECT_TRUE(pan.getDishItem()->isSameItem(2002, 1));
    pan.startCook();
    EXPECT_TRUE(pan.isCooking());
}

// --- The fire

TEST_F(MergeItem, FollowsTheFireUnlessItIsLocked) {
    const Ptr<MergeItemData> generator = make<MergeItemData>(nullptr, 601, 1, 0, kItemLockedMergeable);
    generator->getProduceData()->activateAccelerateMode();
    EXPECT_FALSE(generator->isAccelerateModeActive());
    generator->unlock();
    EXPECT_TRUE(generator->isAccelerateModeActive());
    generator->checkFlambeMode();  // none burns
    EXPECT_FALSE(generator->isAccelerateModeActive());
}

// Both items are off the board while they merge: whatever is saved then lacks them.
TEST_F(MergeItem, SavesNothingWhileItMerges) {
    const TemporaryFolder folder;
    LeaderboardData& leaderboard = *player.merge->getLeaderboardData();
    leaderboard.startRound(deviceTime());
    player.merge->getFlambeModeData()->active(CookLevelCfg::kCombeFiveFire);
    pass(30 * kSecondsPerDay);  // the round is over, and nobody has noticed

    SaveSet::finish();
    player.saves = 0;
    int changes = 0;
    Files::shared().onEveryChange([&](int) { ++changes; });
    item(601)->didMerge(item(601));
    SaveSet::finish();
    Files::shared().onEveryChange(nullptr);
    EXPECT_EQ(changes, 0);
    EXPECT_EQ(player.saves, 0);
}

// --- The save

TEST_F(MergeItem, WritesOnlyWhatItHas) {
    const Ptr<MergeItemData> plain = item(1001, 2);
    TDCoder coder;
    plain->encodeWithCoder(&coder);
    EXPECT_EQ(coder.getEncodeDic()->count(), 4);

    const Ptr<MergeItemData> rich = item(403);
    rich->increaseUses(1);
    rich->setItemTag(7);
    rich->setOptionsItems({item(1001, 3), item(1005, 4)});
    rich->setItemRewards({item(101, 1)});
    const Ptr<MergeItemData> again = readAgain(*rich);
    EXPECT_EQ(again->getLimitedUses(), 2);
    EXPECT_EQ(again->getItemTag(), 7);
    ASSERT_EQ(again->getOptionsItems().size(), 2u);
    EXPECT_TRUE(again->getOptionsItems()[1]->isSameItem(1005, 4));
    EXPECT_EQ(again->getItemRewards().size(), 1u);
}

// Every timer goes on while the game is closed, and begins anew when the clock was set back.
TEST_F(MergeItem, TimersOutliveARestart) {
    const auto charging = [] {
        const Ptr<MergeItemData> generator = item(601);
        give(*generator);
        return generator;
    };
    const auto cooking = [] {
        const Ptr<MergeItemData> pan = item(501);
        for (const Ptr<MergeItemData>& ingredient : {item(1001, 2), item(1001, 2), item(1005)})
            pan->getCookwareData().addIngredientItem(ingredient);
        pan->getCookwareData().startCook();
        return pan;
    };
    const auto bubble = [] {
        const Ptr<MergeItemData> bubble = item(1001, 4);
        bubble->setBubble(true);
        return bubble;
    };
    const auto unlocking = [] {
        const Ptr<MergeItemData> box = item(407);
        box->getBoxData()->unlock();
        return box;
    };
    const struct {
        const char* name;
        std::function<Ptr<MergeItemData>()> make;
        int whole, afterAMinute;
    } states[] = {{"charging", charging, 120, 60},
                  {"cooking", cooking, 600, 540},
                  {"bubble", bubble, 60, 0},
                  {"unlocking", unlocking, 900, 840}};
    for (const auto& state : states) {
        setTime("2026-03-02 12:00:00");
        const Ptr<MergeItemData> saved = state.make();
        const struct {
            const char* time;
            int remain;
        } restarts[] = {{"2026-03-02 12:01:00", state.afterAMinute},
                        {"2026-03-02 13:00:00", 0},
                        {"2026-03-03 12:00:00", 0},
                        {"2026-03-02 11:00:00", state.whole}};
        for (const auto& [time, remain] : restarts) {
            setTime(time);
            const Ptr<MergeItemData> again = readAgain(*saved);
            // A dish that is done takes the whole time again, as any that waits.
            if (!again->isCookDone())
                EXPECT_EQ(again->getRemainSeconds(), remain) << state.name << " at " << time;
            else EXPECT_EQ(remain, 0) << state.name << " at " << time;
        }
    }
}

}  // namespace
