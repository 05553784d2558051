#include "data/merge/MergeRules.h"

#include <algorithm>
#include <set>

#include "common/Scenes.h"
#include "config/MissionCfg.h"
#include "data/ReadBack.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/merge/MergeDropItem.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/merge/MiniMergeData.h"
#include "support/MergeTables.h"

using namespace engine;
using namespace tandrel2d;

namespace {

using Refusal = MergeRules::Refusal;
using Emptied = MergeRules::Emptied;

class MergeRulesTest : public MergeTables {
protected:
    MergeTilePageData& page = *player.merge->getTilePageData();
    MergeRules rules{&page};

    MergeItemData* put(ItemID itemID, int itemLevel, int row, int col, ItemLockedLevel lock = kItemUnlocked) {
        const Ptr<MergeItemData> item = make<MergeItemData>(nullptr, itemID, itemLevel, 0, lock);
        item->setPos(row, col);
        page.setItemData(item);
        return item;
    }
    MergeItemData* putBubble(int col) {
        const Ptr<MergeItemData> item = make<MergeItemData>(1001, 1);
        item->setPos(0, col);
        item->setBubble(true);
        page.setItemData(item);
        return item;
    }
    // With the fourfold energy boost. At level 3 it drops 1001 of level 1, at level 6 of its last level.
    MergeItemData* putBoostedGenerator(int level = 3) {
        MergeItemData* generator = put(601, level, 4, 4);
        generator->didAddBoostCapacity(100);
        player.merge->orderUpgrade(40);
        player.merge->getEnergyBoostData()->activeEnergyBoost(kEnergyBoostX4);
        player.merge->getEnergyBoostData()->setEnergyBoost(kEnergyBoostX4);
        return generator;
    }
    MergeOrderData* orderOne(ItemID itemID, int itemLevel) {
        const Ptr<MergeOrderData> order = make<MergeOrderData>(nullptr, 1, kOrderDifficultyEasy, kOrderMain);
        order->addOrderItems(make<MergeOrderItem>(nullptr, itemID, itemLevel, 1));
        player.merge->getOrderManager()->addNewOrder(order);
        return order;
    }
    CollectionStatus inBook(ItemID itemID, int itemLevel) {
        return player.merge->getItemCollection()->getItemCollection(itemID, itemLevel);
    }
    void fill(ItemID itemID) {
        while (const MergeTilePos* tile = page.getEmptyTilePos(false))
            put(itemID, 1, tile->getRow(), tile->getCol());
    }
};

TEST_F(MergeRulesTest, AMergeFreesItsSurroundings) {
    MergeItemData* target = put(1001, 1, 4, 4, kItemLockedMergeable);
    MergeItemData* above = put(1005, 1, 3, 4, kItemLocked);
    MergeItemData* besideTheOther = put(1005, 2, 8, 1, kItemLocked);
    MergeItemData* diagonal = put(1005, 2, 5, 5, kItemLocked);
    MergeItemData* mergeable = put(1005, 1, 5, 4, kItemLockedMergeable);
    const MergeRules::Merged merged = rules.merge(put(1001, 1, 8, 0), target);

    EXPECT_TRUE(target->isSameItem(1001, 2));
    EXPECT_TRUE(merged.didUnlock);
    EXPECT_EQ(page.getItemCount(1001, 2), 1);
    EXPECT_TRUE(page.isTileEmpty(8, 0));
    ASSERT_EQ(merged.broken.size(), 2u);
    EXPECT_EQ(above->getItemLockedLevel(), kItemLockedMergeable);
    EXPECT_EQ(besideTheOther->getItemLockedLevel(), kItemLockedMergeable);
    EXPECT_EQ(diagonal->getItemLockedLevel(), kItemLocked);
    EXPECT_EQ(mergeable->getItemLockedLevel(), kItemLockedMergeable);
    EXPECT_TRUE(merged.isNew);
    EXPECT_EQ(inBook(1005, 1), kCollectionSeen);
    EXPECT_EQ(player.missions[kMissionMerge], 1);
    EXPECT_EQ(merged.bubble, nullptr);
}

TEST_F(MergeRulesTest, SomeMergesLeaveACopyInABubble) {
    Random::shared().seed(1);
    const auto mergeHigh = [&] { return rules.merge(put(1001, 6, 0, 0), put(1001, 6, 0, 1)).bubble; };
    for (int i = 0; i < 50; ++i) EXPECT_EQ(mergeHigh(), nullptr) << "the player's level is too low";
    player.merge->orderUpgrade(6);
    for (int i = 0; i < 50; ++i) {
        const Ptr<MergeItemData> bubble = mergeHigh();
        EXPECT_TRUE(!bubble || page.getItemData(bubble->getTilePosKey()) == bubble);
    }
    EXPECT_EQ(page.getBubbleItemCount(), 3) << "and no more";
}

TEST_F(MergeRulesTest, GeneratorsCostEnergyAndRunOut) {
    MergeItemData* generator = put(601, 1, 0, 0);
    MergeRules::Produced produced = rules.produce(generator);
    ASSERT_EQ(produced.refusal, Refusal::None);
    EXPECT_EQ(page.getItemData(0, 1), produced.item);
    EXPECT_EQ(produced.energy, 1);
    EXPECT_EQ(produced.emptied, Emptied::Recharging);
    EXPECT_EQ(player.energy->getEnergys(), 99);
    EXPECT_EQ(rules.produce(generator).refusal, Refusal::Recharging);

    EXPECT_TRUE(rules.buyRefill(generator));
    EXPECT_EQ(player.diamonds->getDiamonds(), 9);
    player.energy->use(99, true);
    EXPECT_EQ(rules.produce(generator).refusal, Refusal::OutOfEnergy);
    player.energy->add(1, true);
    fill(1005);
    EXPECT_EQ(rules.produce(generator).refusal, Refusal::BoardFull);
    EXPECT_EQ(player.energy->getEnergys(), 1);
    EXPECT_EQ(generator->getTotalCapacity(), 1);
    player.energy->use(1, true);
    EXPECT_EQ(rules.produce(generator).refusal, Refusal::BoardFull) << "energy would not help";
}

TEST_F(MergeRulesTest, AClockLeavesGeneratorsInBubblesAlone) {
    MergeItemData* const resting = put(601, 1, 0, 0);
    MergeItemData* const wrapped = put(601, 1, 1, 0);
    rules.produce(resting);
    rules.produce(wrapped);
    wrapped->setBubble(true);
    const std::vector<MergeRules::SpedUp> spedUp = rules.useClock(put(kItemClock, 1, 2, 0));
    ASSERT_EQ(spedUp.size(), 1u);
    EXPECT_EQ(spedUp[0].generator, resting);
}

TEST_F(MergeRulesTest, EmptyGeneratorsGoOrFallBack) {
    EXPECT_EQ(rules.produce(put(701, 1, 0, 0)).emptied, Emptied::Gone);
    EXPECT_TRUE(page.isTileEmpty(0, 0));
    MergeItemData* falling = put(701, 5, 0, 0);
    EXPECT_EQ(rules.produce(falling).emptied, Emptied::RolledBack);
    EXPECT_EQ(falling->getItemLevel(), 3);
    EXPECT_EQ(page.getItemCount(701, 3), 1);

    MergeItemData* box = put(301, 1, 4, 4);
    EXPECT_EQ(rules.produceFree(box, true).emptied, Emptied::No);
    rules.produceFree(box, true);
    EXPECT_EQ(rules.produceFree(box, true).emptied, Emptied::Gone);
}

TEST_F(MergeRulesTest, ChangingItemsBecomeWhatTheyHaveShown) {
    MergeItemData* changing = put(1002, 5, 0, 0);
    EXPECT_EQ(rules.produce(changing).refusal, Refusal::Recharging);
    pass(6);
    EXPECT_EQ(rules.produce(changing).refusal, Refusal::NotNeeded) << "no order wants it";
    const ItemID shown = changing->produceNewItem()->getItemID();
    const MergeRules::Produced changed = rules.change(changing);
    EXPECT_EQ(changed.item, changing);
    EXPECT_TRUE(changing->isSameItem(shown, 1));
    EXPECT_EQ(changed.energy, 1);
    EXPECT_EQ(page.getItemCount(shown, 1), 1);

    MergeItemData* another = put(1002, 5, 0, 1);
    pass(6);
    player.energy->use(99, true);
    EXPECT_EQ(rules.change(another).refusal, Refusal::OutOfEnergy);
    EXPECT_TRUE(another->isSameItem(1002, 5));
}

TEST_F(MergeRulesTest, TheEnergyBoostGivesWhatIsWanted) {
    MergeItemData* generator = putBoostedGenerator();
    const Ptr<MergeOrderData> order = orderOne(1001, 2);
    const struct {
        int firsts, seconds;  // that lie on the board, of levels 1 and 2
        bool isOrdered;       // one of level 2
        int level, energy;
    } cases[] = {{0, 0, false, 3, 4},
                 {1, 0, false, 1, 1},
                 {2, 1, false, 2, 2},
                 {1, 0, true, 2, 2},
                 {2, 0, true, 3, 4}};
    for (const auto& [firsts, seconds, isOrdered, level, energy] : cases) {
        page.removeItems(1001);
        for (int i = 0; i < firsts; ++i) put(1001, 1, 0, i);
        for (int i = 0; i < seconds; ++i) put(1001, 2, 1, i);
        order->setStatus(isOrdered ? kOrderIncomplete : kOrderServed);
        const MergeRules::Produced produced = rules.produce(generator);
        ASSERT_NE(produced.item, nullptr);
        EXPECT_EQ(produced.item->getItemLevel(), level);
        EXPECT_EQ(produced.energy, energy);
        EXPECT_EQ(produced.energySaved, 4 - energy);
    }
}

TEST_F(MergeRulesTest, AFirstItemThatAnOrderLacksIsNewWithTheEnergyBoostToo) {
    MergeItemData* generator = putBoostedGenerator();
    orderOne(1001, 1);
    const MergeRules::Produced produced = rules.produce(generator);
    EXPECT_TRUE(produced.item->isSameItem(1001, 1));
    EXPECT_TRUE(produced.isNew);
}

TEST_F(MergeRulesTest, AFirstItemThatTheEnergyBoostCannotRaiseIsNew) {
    const MergeRules::Produced produced = rules.produce(putBoostedGenerator(6));
    EXPECT_TRUE(produced.item->isSameItem(1001, 8));
    EXPECT_EQ(produced.energySaved, 3);
    EXPECT_TRUE(produced.isNew);
}

TEST_F(MergeRulesTest, TheBookGetsTheLevelThatTheEnergyBoostLeapsOverForTheHighest) {
    MergeItemData* generator = putBoostedGenerator();
    orderOne(1001, 2);
    ASSERT_TRUE(rules.produce(generator).item->isSameItem(1001, 2));
    EXPECT_NE(inBook(1001, 1), kCollectionCollected);
    ASSERT_TRUE(rules.produce(generator).item->isSameItem(1001, 3));
    EXPECT_EQ(inBook(1001, 1), kCollectionCollected);
}

TEST_F(MergeRulesTest, CooksFromTheBoardToTheBoard) {
    MergeItemData* pan = put(501, 1, 0, 0);
    const Ptr<MergeItemData> tomato = put(1001, 2, 0, 1);
    EXPECT_FALSE(rules.addIngredient(put(1002, 1, 0, 2), pan));
    ASSERT_TRUE(rules.addIngredient(tomato, pan));
    EXPECT_TRUE(page.isTileEmpty(0, 1));
    ASSERT_TRUE(rules.returnIngredient(tomato, pan));
    EXPECT_EQ(page.getItemData(8, 0), tomato);
    ASSERT_TRUE(rules.addIngredient(tomato, pan));

    EXPECT_TRUE(rules.startCooking(pan));
    EXPECT_FALSE(rules.startCooking(pan));
    EXPECT_EQ(page.getCookingDishCount(2002, 1), 1);
    EXPECT_EQ(rules.takeDish(pan).refusal, Refusal::Unready);
    EXPECT_TRUE(rules.cancelCooking(pan));
    EXPECT_EQ(page.getCookingDishCount(2002, 1), 0);

    rules.startCooking(pan);
    EXPECT_TRUE(rules.skipCooking(pan)) << "free once";
    EXPECT_EQ(page.getCookDoneDishCount(2002, 1), 1);
    const MergeRules::Produced dish = rules.takeDish(pan);
    ASSERT_NE(dish.item, nullptr);
    EXPECT_TRUE(dish.item->isSameItem(2002, 1));
    EXPECT_TRUE(dish.isNew);
    EXPECT_TRUE(pan->isCookwareEmpty());
}

TEST_F(MergeRulesTest, CookingIsSkippedForPointsAndThenForDiamonds) {
    page.tryUseFreeCookingSpeedUp();
    MergeItemData* pan = put(501, 1, 0, 0);
    const struct {
        int points, pointsLeft, secondsLeft, diamondsLeft;
    } cases[] = {{20, 8, 0, 10}, {3, 0, 45, 10}, {0, 0, 0, 9}};
    for (const auto& [points, pointsLeft, secondsLeft, diamondsLeft] : cases) {
        player.boost->init(points);
        pan->getCookwareData().addIngredientItem(item(1001, 2));
        rules.startCooking(pan);
        EXPECT_TRUE(rules.skipCooking(pan));
        EXPECT_EQ(player.boost->getPoints(), pointsLeft);
        EXPECT_EQ(pan->isCookDone() ? 0 : pan->getRemainSeconds(), secondsLeft);
        EXPECT_EQ(player.diamonds->getDiamonds(), diamondsLeft);
        pass(60);
        EXPECT_TRUE(pan->isCookDone());
        pan->getCookwareData().popDishItem();
    }
    player.diamonds->init(0);
    pan->getCookwareData().addIngredientItem(item(1001, 2));
    rules.startCooking(pan);
    EXPECT_FALSE(rules.skipCooking(pan));
    EXPECT_TRUE(pan->isCooking());
}

TEST_F(MergeRulesTest, ToolsActOnWhatTheyMay) {
    const struct {
        ItemID itemID;
        int itemLevel;
        bool rainbow, scissors, capacityBubble;
    } targets[] = {
        {101, 2, true, false, false},  {301, 1, false, false, false},  {501, 2, false, true, false},
        {601, 2, false, true, true},   {1001, 1, true, false, false},  {1001, 2, true, true, false},
        {1001, 8, false, true, false}, {1501, 2, false, false, false}, {2001, 1, true, false, false}};
    const Ptr<MergeItemData> scissors = item(402);
    for (const auto& [itemID, itemLevel, rainbow, scissorsToo, capacityBubble] : targets) {
        const Ptr<MergeItemData> target = item(itemID, itemLevel);
        EXPECT_EQ(rules.canUseRainbow(target), rainbow) << itemID << " of level " << itemLevel;
        EXPECT_EQ(rules.canUseScissors(scissors, target), scissorsToo) << itemID << " of level " << itemLevel;
        EXPECT_EQ(rules.canUseCapacityBubble(target), capacityBubble) << itemID << " of level " << itemLevel;
    }
    const Ptr<MergeItemData> charged = item(701, 5);
    charged->didAddBoostCapacity(3);
    EXPECT_FALSE(rules.canUseScissors(scissors, charged)) << "a level lower it could not keep its charges";
    const Ptr<MergeItemData> closed = make<MergeItemData>(nullptr, 1001, 2, 30);
    EXPECT_FALSE(rules.canUseRainbow(closed)) << "its area has not opened yet";
    EXPECT_FALSE(rules.canUseScissors(scissors, closed));
    fill(1005);
    EXPECT_TRUE(rules.canUseScissors(scissors, item(1001, 2)));
    scissors->increaseUses(1);
    EXPECT_FALSE(rules.canUseScissors(scissors, item(1001, 2))) << "they would stay on the full board";
}

TEST_F(MergeRulesTest, ToolsAreUsedUp) {
    MergeItemData* tomato = put(1001, 1, 4, 4);
    MergeItemData* scissors = put(402, 1, 0, 0);
    rules.joinTools(put(402, 1, 0, 1), scissors);
    EXPECT_TRUE(rules.useRainbow(put(401, 1, 0, 2), tomato).isNew);
    EXPECT_TRUE(tomato->isSameItem(1001, 2));
    EXPECT_TRUE(page.isTileEmpty(0, 2));
    EXPECT_TRUE(rules.useScissors(scissors, tomato).item->isSameItem(1001, 1));
    EXPECT_EQ(page.getItemCount(1001, 1), 2);
    EXPECT_EQ(scissors->getLimitedUses(), 1);

    MergeItemData* generator = put(601, 2, 1, 0);
    rules.useCapacityBubble(put(201, 1, 1, 1), generator);
    EXPECT_EQ(generator->getBoostCapacity(), 5);
    EXPECT_TRUE(page.isTileEmpty(1, 1));
    const MergeRules::Produced half = rules.useScissors(scissors, generator);
    EXPECT_TRUE(generator->isSameItem(601, 1));
    EXPECT_EQ(generator->getBoostCapacity(), 5) << "they were paid for";
    EXPECT_EQ(half.item->getBoostCapacity(), 0);
}

TEST_F(MergeRulesTest, BoxesWaitForEachOther) {
    MergeItemData* first = put(407, 1, 0, 0);
    MergeItemData* second = put(407, 1, 0, 1);
    EXPECT_TRUE(rules.startUnlocking(first));
    EXPECT_FALSE(rules.startUnlocking(second));
    EXPECT_FALSE(rules.buyUnlocking(second)) << "there is no wait yet that a price could end";
    EXPECT_TRUE(rules.buyUnlocking(first));
    EXPECT_EQ(player.diamonds->getDiamonds(), 6);
    EXPECT_TRUE(rules.startUnlocking(second));

    first->setItemRewards({item(101), item(1001)});
    EXPECT_EQ(rules.releaseReward(first).emptied, Emptied::No);
    EXPECT_EQ(rules.releaseReward(first).emptied, Emptied::Gone);
    EXPECT_EQ(page.getItemCount(101, 1) + page.getItemCount(1001, 1), 2);
}

TEST_F(MergeRulesTest, BubblesAreBoughtOrBurst) {
    EXPECT_TRUE(rules.buyBubble(putBubble(0)));
    EXPECT_EQ(player.diamonds->getDiamonds(), 2);
    EXPECT_FALSE(rules.buyBubble(putBubble(1)));
    EXPECT_EQ(page.getItemCount(1001, 1), 1);
    EXPECT_EQ(page.getBubbleItemCount(), 1);
    rules.burstBubble(page.getItemData(0, 1));
    EXPECT_EQ(page.getBubbleItemCount(), 0);
    EXPECT_TRUE(page.isTileEmpty(0, 1));
}

TEST_F(MergeRulesTest, WhatABurstBubbleHeldIsPaid) {
    Random::shared().seed(1);
    Vector<Reward*> held;
    for (int i = 0; i < 10; ++i)
        if (Reward* const reward = rules.burstBubble(putBubble(0))) held.append(reward);
    ASSERT_FALSE(held.empty());
    EXPECT_TRUE(std::ranges::equal(held, player.rewards));
}

TEST_F(MergeRulesTest, ABubbleThatNobodyHasBoughtIsNotServed) {
    MergeItemData* const bubble = putBubble(0);
    put(1001, 1, 0, 1);
    const Ptr<MergeOrderData> order = orderOne(1001, 1);
    order->recount(page, *player.merge->getInventoryData());
    const auto plan = rules.planServing(order);
    ASSERT_TRUE(plan);
    EXPECT_TRUE(rules.serve(order, *plan).isAccepted);
    EXPECT_EQ(page.getItemData(0, 0), bubble);
    EXPECT_TRUE(page.isTileEmpty(0, 1));
}

TEST_F(MergeRulesTest, WhatLeavesTheBoardIsPaid) {
    EXPECT_EQ(rules.collect(put(1001, 1, 0, 0)), nullptr);
    const Reward* coins = rules.collect(put(101, 2, 0, 1));
    ASSERT_NE(coins, nullptr);
    EXPECT_EQ(coins->getType(), kRewardCoin);
    EXPECT_EQ(coins->getCount(), 12);
    EXPECT_TRUE(page.isTileEmpty(0, 1));
}

TEST_F(MergeRulesTest, OnlyWhatIsCollectedOnTheMainBoardCountsAsItsBonus) {
    rules.collect(put(101, 2, 0, 0));
    EXPECT_EQ(player.lastScene, kGemBonusBoard);

    const Ptr<MiniMergeTilePage> garden = make<MiniMergeTilePage>(nullptr);
    MergeItemData* const coins = garden->createNewItemData(101, 2, 0, 0);
    garden->setItemData(coins);
    ASSERT_NE(MergeRules(garden).collect(coins), nullptr);
    EXPECT_EQ(player.lastScene, kGemBonusNone);
}

TEST_F(MergeRulesTest, ASaleIsUndoneAsLongAsItsEnergyIsThere) {
    put(1005, 1, 0, 0);
    const Ptr<MergeItemData> sold = put(1001, 2, 0, 1);
    EXPECT_EQ(rules.sell(sold)->getCount(), 1);
    MergeItemData* there = put(1005, 1, 0, 1);
    EXPECT_TRUE(rules.undoSale(sold).isPaid);
    EXPECT_EQ(page.getItemData(0, 2), sold);
    EXPECT_EQ(player.energy->getEnergys(), 99);
    EXPECT_EQ(player.missions[kMissionSpendEnergy], 0);

    rules.sell(sold);
    fill(1002);
    EXPECT_TRUE(rules.undoSale(sold).displaced->isSameItem(1002, 1));
    EXPECT_EQ(page.getItemData(0, 2), sold);
    EXPECT_EQ(page.getItemData(0, 1), there);
    EXPECT_EQ(player.merge->getTempInventoryData()->getLastItem()->getItemID(), 1002);

    rules.sell(sold);
    player.energy->use(98, true);
    EXPECT_FALSE(rules.undoSale(sold).isPaid);
    EXPECT_TRUE(page.isTileEmpty(0, 2));
}

TEST_F(MergeRulesTest, ItemsMoveAndArrive) {
    MergeItemData* tomato = put(1001, 1, 0, 0);
    MergeItemData* onion = put(1005, 1, 4, 4);
    rules.move(tomato, *onion->getTilePos());
    EXPECT_EQ(page.getItemData(4, 4), tomato);
    EXPECT_EQ(page.getItemData(0, 0), onion);
    rules.move(tomato, *MergeTilePos::create(8, 6));
    EXPECT_EQ(page.getItemData(8, 6), tomato);
    EXPECT_TRUE(page.isTileEmpty(4, 4));
    EXPECT_EQ(page.getItemCount(1001, 1), 1);

    const Ptr<MergeItemData> won = item(601, 2);
    won->setPos(2, 2);
    const MergeRules::Produced received = rules.receive(won);
    EXPECT_EQ(page.getItemData(2, 2), received.item);
    EXPECT_EQ(page.getProduceItemLevel(601), 2);
}

}  // namespace
