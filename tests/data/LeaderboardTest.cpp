#include <cmath>
#include <filesystem>

#include "data/APlayer.h"
#include "data/LiveOpsManager.h"
#include "data/ReadBack.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "support/Cook.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr double kDay = 86400;

class LeaderboardTest : public APlayer {
protected:
    void SetUp() override {
        APlayer::SetUp();
        merge()->orderUpgrade(MergeConfig::shareInstance()->getMaxOrderLevel() + 1);
    }
    static LeaderboardData& board() { return *merge()->getLeaderboardData(); }

    // What nobody lacks who has come this far: the tools that the order levels gave, and a book of what their
    // customers asked for.
    static void equip() {
        MergeTilePageData* const page = merge()->getTilePageData();
        MergeTempInventoryData* const queue = merge()->getTempInventoryData();
        MergeRules rules(page);
        for (const auto& [key, item] : MergeTilePageData::Items(page->getItemDatas()))
            page->removeItemData(key);
        merge()->checkProgressItemRewards();
        while (MergeItemData* const item = queue->getLastItem()) {
            const MergeTilePos* const tile = page->getEmptyTilePos(false);
            ASSERT_TRUE(tile);
            item->setPos(tile->getRow(), tile->getCol());
            rules.receive(item);
            queue->didPopItem();
        }
        for (int level = 1; level <= MergeConfig::shareInstance()->getMaxOrderLevel(); ++level)
            for (const MergeOrderCfg* order : MergeConfig::shareInstance()->getOrderCfgs(level))
                for (const MergeOrderItem* item : order->getOrderItems())
                    merge()->getItemCollection()->checkItemCollection(item->getItemID(), item->getItemLevel(),
                                                                      kCollectionCollected);
    }
    static const Ptr<MergeOrderData> serve(OrderType type) {
        for (const Ptr<MergeOrderData> order : merge()->getOrderManager()->getOrderDatas()) {
            if (order->getOrderType() != type) continue;
            merge()->getOrderManager()->onOrderDidSubmited(order, nullptr);
            return order;
        }
        return nullptr;
    }
};

TEST_F(LeaderboardTest, BeginsOnlyWithTrustedTime) {
    TDDateOnline::setServerDate(nullptr);
    EXPECT_FALSE(board().checkActive());
    askServer();
    EXPECT_TRUE(board().checkActive());
    EXPECT_EQ(board().getRemainSeconds(), 5 * kDay);
    EXPECT_EQ(board().getOpponents().getBotNames().size(), 9u);
    EXPECT_EQ(merge()->getFlambeModeData()->getCombeMode(), CookLevelCfg::kCombeFiveFire);

    TDDateOnline::setServerDate(nullptr);
    setTime("2030-01-01 00:00:00");
    pass(kDay);
    EXPECT_EQ(board().getRemainSeconds(), 4 * kDay) << "the boot clock goes on, the device's has no say";
}

TEST_F(LeaderboardTest, OpponentsScoreAsTheTableSays) {
    uint32_t random = 1;
    EXPECT_DOUBLE_EQ(LeaderboardOpponents::nextBotRandom(random), (270369 + 0.5) / 4294967296.0);
    constexpr double kBegin = 1e9;
    constexpr LeaderboardOpponents::RoundTime kRound{kBegin, kBegin + 5 * kDay};
    const int attempts[] = {33, 23, 16, 11, 6};
    for (int ability = 0; ability < 5; ++ability) {
        const auto countAfter = [&](double seconds) {
            return LeaderboardOpponents::getBotAutoCount(ability, kRound, kBegin + seconds);
        };
        EXPECT_EQ(countAfter(-5), 0);
        EXPECT_EQ(countAfter(5 * kDay), attempts[ability]);
        EXPECT_EQ(countAfter(50 * kDay), attempts[ability]);
    }
    LeaderboardOpponents::BotState bot;
    for (int i = 0; i < 200; ++i) {
        const int medals = LeaderboardOpponents::attemptBot(bot, i % 2);
        EXPECT_TRUE(medals == 0 || (medals >= 48 && medals <= 72)) << medals;
    }
}

TEST_F(LeaderboardTest, ALoadedRoundGoesOnAsItWouldHave) {
    board().checkActive();
    LeaderboardData again;
    readBack(board(), again);
    pass(3 * kDay);
    board().checkFinished();
    again.checkFinished();
    for (int i = 0; i < 10; ++i) {
        EXPECT_EQ(board().getRanking()[i].id, again.getRanking()[i].id);
        EXPECT_EQ(board().getRanking()[i].medals, again.getRanking()[i].medals);
    }
    EXPECT_GT(board().getRanking()[0].medals, 0);
}

TEST_F(LeaderboardTest, ARoundThatBeganYearsAheadBeginsNow) {
    const auto sum = [] {
        int64_t medals = 0;
        for (const LeaderboardData::Entry& entry : board().getRanking()) medals += entry.medals;
        return medals;
    };
    setTime("2030-01-01 00:00:00");
    askServer();
    board().checkActive();
    pass(3 * kDay);
    board().checkFinished();
    const int64_t before = sum();
    EXPECT_GT(before, 0);

    setTime("2026-03-10 10:00:00");
    askServer();
    EXPECT_EQ(board().getRemainSeconds(), 5 * kDay);
    EXPECT_EQ(sum(), before);
    pass(kDay);
    board().checkFinished();
    EXPECT_GT(sum(), before) << "the opponents go on at once";
}

TEST_F(LeaderboardTest, AGroupOfOrdersCostsMoreThanTheLast) {
    equip();
    ASSERT_EQ(merge()->getOrderManager()->checkNewOrders().size(), 7);
    EXPECT_EQ(merge()->getOrderManager()->getCurrentLevelOrderCount(), 7);
    double last = 0;
    int recipes = 0;
    for (int group = 1; group <= 5; ++group) {
        ASSERT_EQ(board().getGroup(), group);
        EXPECT_EQ(merge()->getFlambeModeData()->isRelayMode(), group == 3);
        double energy = 0;
        for (const MergeOrderData* order : merge()->getOrderManager()->getOrderDatas()) {
            EXPECT_GE(order->getRewardCount(kOrderRewardChefMedals), 1);
            if (order->getOrderType() != kOrderLeaderboard) continue;
            energy += order->getLeaderboardEnergy();
            recipes += order->getRewardCount(kOrderRewardItem);
        }
        EXPECT_GT(energy, last) << group;
        last = energy;
        while (serve(kOrderLeaderboard)) {
        }
        merge()->getOrderManager()->checkNewOrders();
    }
    EXPECT_GT(board().getMedals(), 0);
    EXPECT_EQ(recipes, 1) << "the next one comes when this star shines";
}

TEST_F(LeaderboardTest, EveryGroupCostsWhatItsTargetSays) {
    constexpr int kRounds = 3, kGroups = 20;
    constexpr double kTolerance = 0.2;
    equip();
    for (int round = 1; round <= kRounds; ++round) {
        board().startRound(board().getNowTimestamp());
        for (int group = 1; group <= kGroups; ++group) {
            merge()->getOrderManager()->checkNewOrders();
            double energy = 0;
            while (const Ptr<MergeOrderData> order = serve(kOrderLeaderboard))
                energy += order->getLeaderboardEnergy();
            const double target = LeaderboardOrderGenerator::getTarget(
                MergeConfig::shareInstance()->getLeaderboardCfg()->getSettings(), group);
            EXPECT_NEAR(energy, target, target * kTolerance) << "round " << round << ", group " << group;
        }
    }
}

TEST_F(LeaderboardTest, RecipesLeadToStars) {
    equip();
    merge()->getOrderManager()->checkNewOrders();
    while (serve(kOrderLeaderboard)) {
    }
    EXPECT_EQ(board().getSpecialDishLevel(1), 1);
    EXPECT_TRUE(merge()->getTempInventoryData()->containItem(kItemLeaderboardIngredient, 1));
    merge()->getOrderManager()->checkNewOrders();
    const Ptr<MergeOrderData> special = serve(kOrderLeaderboardSpecial);
    ASSERT_TRUE(special);
    EXPECT_EQ(special->getOrderItems()[0]->getItemID(), kItemLeaderboardDish);
    EXPECT_EQ(board().getStars(), 1);
    EXPECT_EQ(board().getNextRecipeRewardLevel(), 2);

    EXPECT_FALSE(board().claimStarReward(1, 3));
    EXPECT_TRUE(board().claimStarReward(1, 1));
    EXPECT_FALSE(board().claimStarReward(1, 1));
}

TEST_F(LeaderboardTest, ARoundEndsPaysAndMakesRoomForTheNext) {
    equip();
    merge()->getOrderManager()->checkNewOrders();
    while (serve(kOrderLeaderboard)) {
    }
    EXPECT_FALSE(board().claimRankReward(1)) << "it still runs";
    pass(5 * kDay);
    EXPECT_FALSE(merge()->getFlambeModeData()->isActive()) << "also before anybody ends it";
    EXPECT_TRUE(board().checkFinished());
    EXPECT_FALSE(merge()->getTempInventoryData()->containItem(kItemLeaderboardIngredient, 1));
    EXPECT_TRUE(merge()->getOrderManager()->checkNewOrders().empty());
    EXPECT_FALSE(board().startNextRound());
    EXPECT_TRUE(board().claimRankReward(1));
    EXPECT_TRUE(board().startNextRound());
    EXPECT_EQ(board().getRound(), 2);
    EXPECT_EQ(merge()->getOrderManager()->getOrderDatas().size(), 7);
}

TEST_F(LeaderboardTest, ItsDishIsCookedOnlyWhileTheRoundRuns) {
    equip();
    merge()->getOrderManager()->checkNewOrders();
    while (serve(kOrderLeaderboard)) {
    }
    const MergeItemDishCfg* const dish = MergeConfig::shareInstance()->getDishCfg(kItemLeaderboardDish, 1);
    const Ptr<MergeItemData> pan = MergeItemData::create(dish->getCookwareItemID(), 6);
    MergeItemCookware& pot = pan->getCookwareData();
    for (const MergeItemRecipeCfg* const entry : dish->getItemRecipeCfgs())
        ASSERT_TRUE(pot.addIngredientItem(MergeItemData::create(entry->getItemID(), entry->getItemLevel())));
    pot.startCook();
    EXPECT_TRUE(pan->isCooking());
    pot.cancelCooking();
    pass(5 * kDay);
    EXPECT_TRUE(board().checkFinished());
    pot.startCook();
    EXPECT_FALSE(pan->isCooking());
}

TEST_F(LeaderboardTest, WhatFitsNoDishWithoutTheRoundLeavesThePotForTheQueue) {
    MergeTilePageData* const page = merge()->getTilePageData();
    const MergeTilePos* const tile = page->getEmptyTilePos(false);
    for (int special = 1; special <= LeaderboardConstant::kSpecialOrders; ++special) {
        for (const bool hasRecipe : {false, true}) {
            board().startRound(board().getNowTimestamp());
            board().onItemObtained(kItemLeaderboardIngredient, special);
            const MergeItemDishCfg& dish = *MergeConfig::shareInstance()->getDishCfg(
                kItemLeaderboardDish, board().getSpecialDishLevel(special));
            const Ptr<MergeItemData> pan =
                page->createNewItemData(dish.getCookwareItemID(), 6, tile->getRow(), tile->getCol());
            page->setItemData(pan);
            const int queued = merge()->getTempInventoryData()->getItemCount();
            int added = 0;
            for (const MergeItemRecipeCfg* const part : dish.getItemRecipeCfgs()) {
                const bool isRecipe = part->getItemID() == kItemLeaderboardIngredient;
                if (isRecipe && !hasRecipe) continue;
                ASSERT_TRUE(pan->getCookwareData().addIngredientItem(
                    MergeItemData::create(part->getItemID(), part->getItemLevel())));
                added += !isRecipe;
            }
            pass(5 * kDay);
            ASSERT_TRUE(board().checkFinished());
            const int left = pan->getIngredientItems().size();
            EXPECT_EQ(left + merge()->getTempInventoryData()->getItemCount(), queued + added);
            EXPECT_EQ(left > 0, !pan->getCookwareData().getCurrentPossibleDishes().empty())
                << "special dish " << special;
        }
    }
}

TEST_F(LeaderboardTest, TheLastCustomerOfAGroupLeavesTheFireToNobody) {
    equip();
    for (int group = 1; group <= 3; ++group) {
        merge()->getOrderManager()->checkNewOrders();
        for (int i = 1; i < LeaderboardOrderGenerator::kGroupOrders; ++i)
            ASSERT_TRUE(serve(kOrderLeaderboard));
        pass(3 * 3600);  // the fire has burnt out
        ASSERT_TRUE(serve(kOrderLeaderboard));
        ASSERT_EQ(merge()->getOrderManager()->getOrderDatas().empty(), group == 1) << "for a special dish";
        EXPECT_FALSE(merge()->getFlambeModeData()->isBoostActive()) << "group " << group;
    }
}

TEST_F(LeaderboardTest, ACustomerTakesNothingWhenHisRoundEndsWhileHeIsServed) {
    // A second passes whenever somebody asks him for his records.
    struct SlowPlayer : Cook {
        SlowPlayer() { merge = APlayer::merge(); }
        MergeData* getMergeData() override {
            pass(1);
            return merge;
        }
    };
    MergeTilePageData* const page = merge()->getTilePageData();
    MergeRules rules(page);
    const MergeTilePos* const tile = page->getEmptyTilePos(false);
    const Ptr<MergeItemData> tomato = page->createNewItemData(1001, 8, tile->getRow(), tile->getCol());
    page->setItemData(tomato);

    bool isServed = false;
    for (int secondsLeft = 1; !isServed && secondsLeft < 100; ++secondsLeft) {
        board().startRound(board().getNowTimestamp());
        const Ptr<MergeOrderData> order = make<MergeOrderData>(nullptr, LeaderboardConstant::kFirstOrderID,
                                                               kOrderDifficultyNormal, kOrderLeaderboard);
        order->setLeaderboardContext(board().getRound(), 1, 1);
        order->addOrderItems(make<MergeOrderItem>(nullptr, 1001, 8, 1));
        order->addOrderReward(make<MergeOrderReward>(nullptr, kOrderRewardChefMedals, 5));
        merge()->getOrderManager()->addNewOrder(order);
        order->setStatus(kOrderReady);
        const auto plan = rules.planServing(order);
        ASSERT_TRUE(plan);
        pass(5 * kDay - secondsLeft);

        const SlowPlayer slow;
        const MergeRules::Served served = rules.serve(order, *plan);
        isServed = served.isAccepted;
        EXPECT_EQ(served.medals, isServed ? 5 : 0) << secondsLeft << " seconds before the end";
        ASSERT_EQ(page->getItemData(tomato->getTilePosKey()) == tomato, !isServed);
    }
    EXPECT_TRUE(isServed);
}

TEST_F(LeaderboardTest, AskingWhetherItIsOverSavesNothing) {
    board().checkActive();
    restart();
    pass(5 * kDay);
    EXPECT_TRUE(board().checkFinished());
    EXPECT_FALSE(board().checkFinished());
    DataManager::forget();
    EXPECT_TRUE(board().checkFinished()) << "as if nobody had asked";
}

TEST_F(LeaderboardTest, ARankWithoutARewardHoldsNobodyUp) {
    MergeConfig::shareInstance()->parseLeaderboardCfg(rowOf(R"({"RankRewards": {"1": "2_5"}})"), nullptr,
                                                      nullptr);
    board().checkActive();
    board().setBotMedals(1, 3, 100'000'000);
    pass(5 * kDay);
    EXPECT_TRUE(board().claimRankReward(1));
    EXPECT_GT(board().getFinalRank(), 1);
    EXPECT_TRUE(board().startNextRound());
}

TEST_F(LeaderboardTest, TakesNoNonsenseFromASave) {
    board().checkActive();
    TDCoder coder;
    board().encodeWithCoder(&coder);
    coder.encodeInt64ForKey(9'000'000'000'000'000'000, "c");  // medals
    coder.encodeDoubleForKey(9e10, "e");                      // the end
    coder.encodeIntForKey(-3, "2");                           // the round
    coder.encodeIntForKey(11, "a");
    coder.encodeIntForKey(4, "9");
    coder.encodeStringForKey("5,0,-3|", "70");
    LeaderboardData read;
    read.initWithCoder(TDCoder::getDecodeObject(coder.getEncodeDic()));
    EXPECT_EQ(read.getRound(), 1);
    EXPECT_EQ(read.getDisplayedRank(), 0);
    EXPECT_EQ(read.getDisplayedStars(), 0);
    EXPECT_EQ(read.getOrderHistory(), (LeaderboardOrderGenerator::History{{{5}}}));
    EXPECT_LE(read.getRemainSeconds(), 5 * kDay);
    pass(30 * kDay);
    EXPECT_TRUE(read.checkFinished()) << "and that takes no hour";
}

// The record of the merge game is lost in both files, this one is not.
TEST_F(LeaderboardTest, RestsWhileOrderLevelsAreLeftToDo) {
    equip();
    merge()->getOrderManager()->checkNewOrders();
    ASSERT_TRUE(board().isActive());
    restart();
    for (const char* const file : {"Data/mergedata.bin", "Data/Backup/mergedatabk.bin"})
        ASSERT_TRUE(std::filesystem::remove(Files::shared().writablePath() + file));
    MergeOrderManager& orders = *merge()->getOrderManager();
    ASSERT_EQ(merge()->getOrderLevel(), 1);
    pass(5 * kDay);
    EXPECT_FALSE(orders.checkNewOrders().empty());
    EXPECT_FALSE(orders.getOrderDatas()[0]->isLeaderboardOrder());
    EXPECT_TRUE(orders.canSubmitOrder(orders.getOrderDatas()[0]));
    EXPECT_EQ(orders.getFinishedOrderCount(), 0);
    merge()->getFlambeModeData()->active(CookLevelCfg::kCombeRelay);
    EXPECT_TRUE(merge()->getFlambeModeData()->isActive());
    EXPECT_FALSE(board().isOpen() || board().checkFinished() || board().canAutoShowAlert());
    EXPECT_FALSE(board().claimRankReward(1));

    merge()->orderUpgrade(MergeConfig::shareInstance()->getMaxOrderLevel() + 1);
    EXPECT_TRUE(board().checkFinished()) << "and goes on where it was";
    EXPECT_TRUE(board().claimRankReward(1));
}

// --- Flambe mode, whose fire burns between the rounds only at the levels before

class FlambeTest : public APlayer {};

TEST_F(FlambeTest, TheFifthOrderLightsTheFire) {
    FlambeModeData& fire = *merge()->getFlambeModeData();
    merge()->getOrderManager()->checkNewOrders();
    fire.active(CookLevelCfg::kCombeFiveFire);
    for (int i = 1; i <= 4; ++i) fire.onOrderCompleted(i);
    EXPECT_FALSE(fire.isBoostActive());
    fire.onOrderCompleted(5);
    EXPECT_EQ(fire.getRemainBoostSeconds(), 7200);
    EXPECT_TRUE(fire.isItemAccelerated(601));
    EXPECT_TRUE(fire.shouldShowHelpAlert());
    setTime("2026-03-10 07:00:00");
    EXPECT_EQ(fire.getRemainBoostSeconds(), 7200) << "the clock was set back";
    pass(7200);
    for (int i = 6; i <= 20; ++i) fire.onOrderCompleted(i);
    EXPECT_FALSE(fire.isBoostActive()) << "once a level";
}

TEST_F(FlambeTest, ARelayHandsItsFireOn) {
    FlambeModeData& fire = *merge()->getFlambeModeData();
    merge()->orderUpgrade(2);
    merge()->getOrderManager()->checkNewOrders();
    fire.active(CookLevelCfg::kCombeRelay);
    fire.onOrderCompleted(99);
    const int burning = merge()->getOrderManager()->getOrderWithMinEnergyConsume(false)->getOrderID();
    ASSERT_TRUE(fire.isOrderIDAccelerated(burning));
    pass(600);
    fire.onOrderCompleted(burning + 50);
    EXPECT_EQ(fire.getRemainBoostSeconds(), 6600);
    fire.onOrderCompleted(burning);
    EXPECT_EQ(fire.getRemainBoostSeconds(), 7200);
    FlambeModeData again;
    readBack(fire, again);
    EXPECT_TRUE(again.isBoostActive() && again.isRelayMode());
}

}  // namespace
