#include "data/merge/MergeRules.h"

#include <algorithm>
#include <set>

#include "data/MergeTables.h"
#include "data/ReadBack.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"

using namespace engine;
using namespace tandrel2d;

namespace {

using Refusal = MergeRules::Refusal;
using Emptied = MergeRules::Emptied;

class MergeRulesTest : public MergeTables {
protected:
    MergeTilePageData& page = *player.merge->getTilePageData();

    MergeItemData* put(ItemID itemID, int itemLevel, int row, int col, ItemLockedLevel lock = kItemUnlocked) {
        const Ptr<MergeItemData> item = make<MergeItemData>(nullptr, itemID, itemLevel, 0, lock);
        item->setPos(row, col);
        page.setItemData(item);
        return item;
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
    const MergeRules::Merged merged = MergeRules::merge(page, put(1001, 1, 8, 0), target);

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
    EXPECT_EQ(player.merge->getItemCollection()->getItemCollection(1005, 1), kCollectionSeen);
    EXPECT_EQ(player.missions[kMissionMerge], 1);
    EXPECT_EQ(merged.bubble, nullptr);
}

TEST_F(MergeRulesTest, SomeMergesLeaveACopyInABubble) {
    Random::shared().seed(1);
    const auto mergeHigh = [&] {
        return MergeRules::merge(page, put(1001, 6, 0, 0), put(1001, 6, 0, 1)).bubble;
    };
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
    MergeRules::Produced produced = MergeRules::produce(page, generator);
    ASSERT_EQ(produced.refusal, Refusal::None);
    EXPECT_EQ(page.getItemData(0, 1), produced.item);
    EXPECT_EQ(produced.energy, 1);
    EXPECT_EQ(produced.emptied, Emptied::Recharging);
    EXPECT_EQ(player.energy->getEnergys(), 99);
    EXPECT_EQ(MergeRules::produce(page, generator).refusal, Refusal::Recharging);

    EXPECT_TRUE(MergeRules::buyRefill(page, generator));
    EXPECT_EQ(player.diamonds->getDiamonds(), 9);
    player.energy->use(99, true);
    EXPECT_EQ(MergeRules::produce(page, generator).refusal, Refusal::OutOfEnergy);
    player.energy->add(1, true);
    fill(1005);
    EXPECT_EQ(MergeRules::produce(page, generator).refusal, Refusal::BoardFull);
    EXPECT_EQ(player.energy->getEnergys(), 1);
    EXPECT_EQ(generator->getTotalCapacity(), 1);
}

TEST_F(MergeRulesTest, EmptyGeneratorsGoOrFallBack) {
    EXPECT_EQ(MergeRules::produce(page, put(701, 1, 0, 0)).emptied, Emptied::Gone);
    EXPECT_TRUE(page.isTileEmpty(0, 0));
    MergeItemData* falling = put(701, 5, 0, 0);
    EXPECT_EQ(MergeRules::produce(page, falling).emptied, Emptied::RolledBack);
    EXPECT_EQ(falling->getItemLevel(), 3);
    EXPECT_EQ(page.getItemCount(701, 3), 1);

    MergeItemData* box = put(301, 1, 4, 4);
    EXPECT_EQ(MergeRules::produceFree(page, box, true).emptied, Emptied::No);
    MergeRules::produceFree(page, box, true);
    EXPECT_EQ(MergeRules::produceFree(page, box, true).emptied, Emptied::Gone);
}

TEST_F(MergeRulesTest, TheEnergyBoostCompletesPairs) {
    MergeItemData* generator = put(601, 3, 4, 4);  // gives 1001 of level 1
    generator->didAddBoostCapacity(100);
    player.merge->orderUpgrade(40);
    player.merge->getEnergyBoostData()->activeEnergyBoost(kEnergyBoostX4);
    player.merge->getEnergyBoostData()->setEnergyBoost(kEnergyBoostX4);
    const struct {
        int single, pairless;  // how many lie on the board, of levels 1 and 2
        int level, energy;
    } cases[] = {{0, 0, 3, 4}, {1, 0, 1, 1}, {2, 1, 2, 2}, {1, 1, 1, 1}};
    for (const auto& [single, pairless, level, energy] : cases) {
        page.removeItems(1001);
        for (int i = 0; i < single; ++i) put(1001, 1, 0, i);
        for (int i = 0; i < pairless; ++i) put(1001, 2, 1, i);
        const MergeRules::Produced produced = MergeRules::produce(page, generator);
        ASSERT_NE(produced.item, nullptr);
        EXPECT_EQ(produced.item->getItemLevel(), level);
        EXPECT_EQ(produced.energy, energy);
        EXPECT_EQ(produced.energySaved, 4 - energy);
    }
}

TEST_F(MergeRulesTest, CooksFromTheBoardToTheBoard) {
    MergeItemData* pan = put(501, 1, 0, 0);
    const Ptr<MergeItemData> tomato = put(1001, 2, 0, 1);
    EXPECT_FALSE(MergeRules::addIngredient(page, put(1002, 1, 0, 2), pan));
    ASSERT_TRUE(MergeRules::addIngredient(page, tomato, pan));
    EXPECT_TRUE(page.isTileEmpty(0, 1));
    ASSERT_TRUE(MergeRules::returnIngredient(page, tomato, pan));
    EXPECT_EQ(page.getItemData(8, 0), tomato);
    ASSERT_TRUE(MergeRules::addIngredient(page, tomato, pan));

    EXPECT_TRUE(MergeRules::startCooking(page, pan));
    EXPECT_FALSE(MergeRules::startCooking(page, pan));
    EXPECT_EQ(page.getCookingDishCount(2002, 1), 1);
    EXPECT_EQ(MergeRules::takeDish(page, pan).refusal, Refusal::Unready);
    EXPECT_TRUE(MergeRules::cancelCooking(page, pan));
    EXPECT_EQ(page.getCookingDishCount(2002, 1), 0);

    MergeRules::startCooking(page, pan);
    EXPECT_TRUE(MergeRules::skipCooking(page, pan)) << "free once";
    EXPECT_EQ(page.getCookDoneDishCount(2002, 1), 1);
    const MergeRules::Produced dish = MergeRules::takeDish(page, pan);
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
        pan->addIngredientItem(item(1001, 2));
        MergeRules::startCooking(page, pan);
        EXPECT_TRUE(MergeRules::skipCooking(page, pan));
        EXPECT_EQ(player.boost->getPoints(), pointsLeft);
        EXPECT_EQ(pan->isCookDone() ? 0 : pan->getRemainSeconds(), secondsLeft);
        EXPECT_EQ(player.diamonds->getDiamonds(), diamondsLeft);
        pass(60);
        EXPECT_TRUE(pan->isCookDone());
        pan->popDishItem();
    }
    player.diamonds->init(0);
    pan->addIngredientItem(item(1001, 2));
    MergeRules::startCooking(page, pan);
    EXPECT_FALSE(MergeRules::skipCooking(page, pan));
    EXPECT_TRUE(pan->isCooking());
}

TEST_F(MergeRulesTest, WhatLeavesTheBoardIsPaid) {
    EXPECT_EQ(MergeRules::collect(page, put(1001, 1, 0, 0)), nullptr);
    const Reward* coins = MergeRules::collect(page, put(101, 2, 0, 1));
    ASSERT_NE(coins, nullptr);
    EXPECT_EQ(coins->getType(), kRewardCoin);
    EXPECT_EQ(coins->getCount(), 12);
    EXPECT_EQ(player.saves, 1);
    EXPECT_TRUE(page.isTileEmpty(0, 1));

    const Ptr<MergeItemData> sold = put(1001, 2, 0, 1);
    EXPECT_EQ(MergeRules::sell(page, sold)->getCount(), 1);
    MergeItemData* there = put(1005, 1, 0, 1);
    EXPECT_EQ(MergeRules::undoSale(page, sold), nullptr);
    EXPECT_EQ(page.getItemData(0, 2), sold);
    MergeRules::sell(page, sold);
    fill(1002);
    EXPECT_NE(MergeRules::undoSale(page, sold), nullptr);
    EXPECT_EQ(page.getItemData(0, 2), sold);
    EXPECT_EQ(page.getItemData(0, 1), there);
    EXPECT_EQ(player.merge->getTempInventoryData()->getLastItem()->getItemID(), 1002);
}

}  // namespace
