#include "engine/menu/MenuItem.h"
#include "restaurant/RestaurantCard.h"
#include "restaurant/RestaurantChoseAlert.h"
#include "restaurant/RestaurantFixture.h"
#include "restaurant/RestaurantHelpAlert.h"
#include "restaurant/RestaurantRateAlert.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "restaurant/RestaurantTaskItems.h"
#include "restaurant/RestaurantUnlockAlert.h"
#include "ui/AlertMenuItem.h"

using namespace engine;

namespace {

using RestaurantWindowsTest = RestaurantFixture;

TEST_F(RestaurantWindowsTest, TheTaskShowsWhatAStepBringsAndCosts) {
    while (progress().getCurrentStepCfg()->getRewards().size() < 2) build(1);
    const auto alert = open(RestaurantTaskAlert::create());
    EXPECT_EQ(find<RestaurantTaskRewardCard>(alert).size(), 3);  // with the chest's coin
    const auto digits = find<tandrel2d::TDLabelSpriteFrame>(alert->getStartMenuItem());
    EXPECT_EQ(digits.first()->getString(), std::to_string(progress().getCurrentStepCfg()->getCoinConsume()));

    bool starts = false;
    alert->startCallback = [&] { return starts; };
    tap(alert->getStartMenuItem());
    EXPECT_FALSE(alert->isDidDismiss());
    starts = true;
    wait(1);
    tap(alert->getStartMenuItem());
    EXPECT_TRUE(isClosed());
}

TEST_F(RestaurantWindowsTest, OnlyEnergyAndItemsHaveCards) {
    for (const auto& [type, has] :
         {std::pair(kRewardCoin, false), {kRewardDiamond, false}, {kRewardEnergy, true}, {kRewardItem, true}})
        EXPECT_EQ(RestaurantTaskRewardCard::create(Reward::create(type, 1, 101, 1)) != nullptr, has) << type;
}

TEST_F(RestaurantWindowsTest, TheChooserOpensAtTheOwnRestaurantAndLeadsToFinishedOnes) {
    buildRestaurants(2);
    const auto alert = open(RestaurantChoseAlert::create());
    const auto cards = find<RestaurantCard>(alert);
    ASSERT_EQ(cards.size(), 6);
    const Size window = Director::shared().getWinSize();
    EXPECT_NEAR(cards[2]->convertToWorldSpaceFromAnchor({}).x, window.width / 2, 1);
    EXPECT_NEAR(cards[2]->convertToWorldSpaceFromAnchor({}).y, window.height / 2, 70);

    int entered = 0;
    alert->enterRestaurantCallback = [&](int id) {
        EXPECT_TRUE(alert->isDidDismiss());
        entered = id;
    };
    const auto buttons = find<AlertMenuItem>(cards[1]);
    ASSERT_EQ(buttons.size(), 1);
    EXPECT_TRUE(find<AlertMenuItem>(cards[3]).empty());
    buttons.first()->activate();
    buttons.first()->activate();
    EXPECT_EQ(entered, 0);
    EXPECT_TRUE(isClosed());
    EXPECT_EQ(entered, 2);
}

TEST_F(RestaurantWindowsTest, StarsCountUpToTheOneThatWasTapped) {
    const auto alert = open(RestaurantRateAlert::create());
    const auto stars = find<ToggleItem>(alert);
    const auto lit = [&] {
        int count = 0;
        for (ToggleItem* const star : stars) count += star->getShownIndex();
        return count;
    };
    PositiveAlertMenuItem* const rate = find<PositiveAlertMenuItem>(alert).first();
    tap(rate);
    EXPECT_FALSE(alert->isDidDismiss());
    for (const int star : {5, 3}) {
        tap(stars[star - 1]);
        EXPECT_EQ(lit(), star);
    }
    tap(rate);
    EXPECT_TRUE(isClosed());
    EXPECT_EQ(DataManager::sharedAppInfo()->getRatedRestaurantID(), RestaurantRateAlert::kNeverAgain);
}

TEST_F(RestaurantWindowsTest, HelpClosesOnATapAndLeadsToTheKitchen) {
    for (const bool leads : {false, true}) {
        RestaurantHelpAlert* const alert = RestaurantHelpAlert::create();
        bool cooks = false;
        alert->cookCallback = [&] { cooks = true; };
        const auto held = open(alert);
        leads ? tap(find<MenuItemSpriteExt>(alert).first()) : tap(Vec2{10, 10});
        EXPECT_TRUE(isClosed());
        EXPECT_EQ(cooks, leads);
    }
}

TEST_F(RestaurantWindowsTest, AnUnlockedRestaurantNeedsItsPicture) {
    EXPECT_FALSE(RestaurantUnlockAlert::create(9));
    const auto alert = open(RestaurantUnlockAlert::create(2));
    BigAlertMenuItem* const go = find<BigAlertMenuItem>(alert).first();
    EXPECT_FALSE(go->isEnabled());
    ASSERT_TRUE(until([&] { return go->isEnabled(); }, 1));
    wait(0.5f);
    tap(go);
    EXPECT_TRUE(isClosed());
}

}  // namespace
