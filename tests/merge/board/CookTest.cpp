#include "common/Constants.h"
#include "common/Scenes.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/player/ValueData.h"
#include "player/Find.h"
#include "support/BoardFixture.h"

using namespace engine;

namespace {

struct CookTest : BoardFixture {
    // A guest who waits for a dish of the counter.
    static void invite() {
        const Ptr<MergeOrderData> order = make<MergeOrderData>(nullptr, 1, kOrderDifficultyEasy, kOrderMain);
        order->addOrderItems(make<MergeOrderItem>(nullptr, 2001, 1, 1));
        DataManager::currentMergeData()->getOrderManager()->addNewOrder(order);
    }
    // A relay for him.
    static void light() {
        invite();
        MergeData& merge = *DataManager::currentMergeData();
        merge.getFlambeModeData()->active(CookLevelCfg::kCombeRelay);
        merge.getFlambeModeData()->onOrderCompleted(0);
    }
};

// 501 makes 2001 of a 1001 of level 3, in 20 s.
TEST_F(CookTest, FromTheIngredientToTheDish) {
    open({{501, 4}, {1001, 3}, {1016, 1}});
    dragTile({0, 2}, {0, 0});
    EXPECT_TRUE(holds({0, 2}, 1016, 1)) << "no dish takes it";
    rest();
    dragTile({0, 1}, {0, 0});
    EXPECT_EQ(item({0, 1}), nullptr);
    ASSERT_EQ(item({0, 0})->getIngredientItems().size(), 1);
    EXPECT_EQ(board->getSelectedNode(), node({0, 0}));
    rest();
    expectAgreement();

    board->onStartCooking(node({0, 0}));
    EXPECT_TRUE(item({0, 0})->isCooking());
    frame(30);
    rest();
    ASSERT_TRUE(item({0, 0})->isCookDone());
    EXPECT_EQ(stand->heard("onCheckCookDoneGuide"), 1);
    tapTwice({0, 0});
    EXPECT_EQ(page->getItemCount(2001, 1), 1);
    EXPECT_TRUE(item({0, 0})->isCookwareEmpty());
    rest();
    expectAgreement();
}

TEST_F(CookTest, AnIngredientRemindsOfTheGuestWhoseDishItBecomes) {
    open({{501, 4}, {501, 4}, {1001, 3}, {1001, 3}});
    invite();
    dragTile({0, 2}, {0, 0});
    EXPECT_EQ(stand->heard("showOrderMatchReminder"), 1);
    rest();
    dragTile({0, 3}, {0, 1});
    EXPECT_EQ(stand->heard("showOrderMatchReminder"), 1) << "one dish is enough for him";
}

TEST_F(CookTest, ADishThatTheFireFinishesIsAnnounced) {
    open({{501, 4}, {1001, 3}});
    dragTile({0, 1}, {0, 0});
    rest();
    board->onStartCooking(node({0, 0}));
    frame(10);
    ASSERT_TRUE(item({0, 0})->isCooking());

    stand->forget();
    light();
    frame(1.5f);  // for half of the dish
    EXPECT_EQ(stand->heard("onCheckCookDoneGuide"), 1);
    rest();
    EXPECT_EQ(stand->heard("onCheckCookDoneGuide"), 1);
}

TEST_F(CookTest, ToolsStopBurningWithTheFireWhateverPutsItOut) {
    const std::function<void()> ends[] = {
        [] { frame(2 * kSecondsPerHour); },
        // a round of the leaderboard ends
        [] { DataManager::currentMergeData()->getFlambeModeData()->active(CookLevelCfg::kCombeNone); }};
    open({{501, 4}});
    for (const auto& end : ends) {
        light();
        EXPECT_TRUE(item({0, 0})->isAccelerateModeActive());
        frame();
        end();
        frame();
        EXPECT_FALSE(item({0, 0})->isAccelerateModeActive());
    }
}

TEST_F(CookTest, WhatIsInCookwareCanComeBack) {
    open({{501, 4}, {1001, 3}});
    dragTile({0, 1}, {0, 0});
    rest();
    board->onStartCooking(node({0, 0}));
    board->onCancelCooking(node({0, 0}));
    EXPECT_FALSE(item({0, 0})->isCooking());
    board->onReturnIngredient(node({0, 0}), item({0, 0})->getIngredientItems().first(), {});
    EXPECT_TRUE(holds({8, 0}, 1001, 3));
    rest();
    expectAgreement();

    std::vector<Spot> full(63, {1005, 1});
    full[0] = {501, 4};
    full[1] = {1001, 3};
    open(full);
    dragTile({0, 1}, {0, 0});
    page->setItemData([&] {
        MergeItemData* const last = page->createNewItemData(1005, 1, 0, 1);
        return last;
    }());
    board->onReturnIngredient(node({0, 0}), item({0, 0})->getIngredientItems().first(), {});
    EXPECT_EQ(stand->heard("showTip1"), 1);
    EXPECT_EQ(item({0, 0})->getIngredientItems().size(), 1);
}

TEST_F(CookTest, TimeIsBought) {
    open({{501, 4}, {1001, 3}});
    dragTile({0, 1}, {0, 0});
    rest();
    page->tryUseFreeCookingSpeedUp();
    user->getDiamondData()->use(user->getDiamondData()->getDiamonds(), kGemConsumeNone, true);
    user->getCookingBoostData()->use(user->getCookingBoostData()->getPoints(), true);
    board->onStartCooking(node({0, 0}));
    board->onSkipCooking(node({0, 0}));
    EXPECT_EQ(stand->heard("onOutOfDiamond"), 1);
    EXPECT_TRUE(item({0, 0})->isCooking());

    user->getCookingBoostData()->add(100, true);
    board->onSkipCooking(node({0, 0}));
    EXPECT_TRUE(item({0, 0})->isCookDone());
    EXPECT_EQ(stand->heard("onCheckCookDoneGuide"), 0) << "the sandglass still runs";
    const auto grounds = [this] {
        const Vector<SpriteExt*> all = find<SpriteExt>(board);
        return std::ranges::count_if(all, [this](const SpriteExt* ground) {
            return ground->getParent() == node({0, 0})->getParent();
        });
    };
    const auto before = grounds();
    for (int i = 0; i < 5; ++i) {
        frame();
        ASSERT_TRUE(find<ProgressNode>(node({0, 0})).first());
        EXPECT_EQ(find<ProgressNode>(node({0, 0})).first()->getProgress(), 1);
        EXPECT_EQ(grounds(), before);
    }
    rest();
    EXPECT_EQ(grounds(), before + 1) << "the yellow one";
    EXPECT_EQ(stand->heard("onCheckCookDoneGuide"), 1);
}

}  // namespace
