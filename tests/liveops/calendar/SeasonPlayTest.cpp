#include <map>

#include "config/MergeConfig.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/EnergyData.h"
#include "engine/base/Clock.h"
#include "framework/date/TDDateOnline.h"
#include "liveops/calendar/CalendarFixture.h"
#include "liveops/seasonpass/SeasonPassAlert.h"
#include "liveops/seasonpass/SeasonPassItems.h"
#include "liveops/seasonpass/SeasonPassPurchaseAlert.h"
#include "liveops/seasonpass/SeasonPassWindows.h"
#include "platform/IAPCallback.h"
#include "platform/IAPManager.h"
#include "ui/PurchaseAlert.h"
#include "ui/RewardNode.h"

using namespace engine;

namespace {

constexpr IAPProductID kVip = 501, kSuper = 502, kUpgrade = 503;
constexpr int kMiddle = 7, kLast = 12;  // levels

enum Moment { Start, Middle, LastMinute, AfterTheEnd };
struct Purchase {
    Moment moment;
    IAPProductID product;
};
struct Plan {
    const char* name;
    std::vector<Purchase> purchases;
};
void PrintTo(const Plan& plan, std::ostream* stream) { *stream << plan.name; }

using Belongings = std::map<int, int>;  // how much, by the type of its reward or the index of its item

// The player's amounts and his reward queue. Items on their way there arrive, as when he enters the kitchen.
Belongings gatherBelongings() {
    current::queue().clearTempRewards();
    Belongings all{{kRewardCoin, current::coins().getCoins()},
                   {kRewardDiamond, current::diamonds().getDiamonds()},
                   {kRewardEnergy, current::energy().getEnergys()},
                   {kRewardCookingBoost, current::cookingBoost().getPoints()}};
    for (const MergeItemData* const item : current::queue().getItemDatas())
        ++all[MergeConfig::getItemIndex(item->getItemID(), item->getItemLevel())];
    return all;
}

class SeasonPlayTest : public CalendarFixture {
protected:
    void SetUp() override {
        CalendarFixture::SetUp();
        begin("2026-09-05 10:00:00");
    }

    static SeasonPassData& pass() { return current::seasonPass(); }
    static SeasonPassAlert* season() { return window<SeasonPassAlert>(); }

    // The lowest one: of the levels that the list has come to.
    static void tapTitle(Node* window, const char* title) {
        CommonTitleItem* titled = nullptr;
        for (CommonTitleItem* const item : find<CommonTitleItem>(window))
            for (const Label* const label : find<Label>(item))
                if (label->getString() == season::text(title)) titled = item;
        ASSERT_TRUE(titled) << "no button says " << title;
        tap(titled);
    }
    static void earn(int level) {
        while (pass().getCurrentLevel() < level) ASSERT_GT(pass().onOrderCompleted(8), 0);
    }
    // The window, caught up with what was earned. What it offers by itself is declined.
    static void open() {
        if (season()) {
            ASSERT_TRUE(comeToRest());
        }
        tap(window<SeasonPassItem>());
        ASSERT_TRUE(until(
            [] {
                if (SeasonPassPurchaseAlert* const offer = window<SeasonPassPurchaseAlert>())
                    if (offer->isEnabled()) offer->dismissAlert();
                return season() && season()->isEnabled() && !window<SeasonPassPurchaseAlert>() &&
                       pass().getMainLevelDisplay() == pass().getCurrentLevel();
            },
            20));
        wait(0.1f);  // the list is made anew when another window has gone
    }
    // Afterwards the player has what he had before, and what the window showed.
    template <class Window = SeasonPassRewardsAlert>
    static void takeWhatIsShown(const Belongings& before) {
        ASSERT_TRUE(awaitWindow<Window>());
        const auto shown = [] { return find<RewardNode>(window<Window>()); };
        ASSERT_TRUE(until([&] { return !shown().empty(); }));
        Belongings owed = before;
        for (const RewardNode* const node : shown()) {
            const Reward& reward = *node->getReward();
            const int index = MergeConfig::getItemIndex(reward.getItemID(), reward.getItemLevel());
            owed[reward.getType() == kRewardItem ? index : reward.getType()] += reward.getCount();
        }
        takeRewards();
        EXPECT_EQ(gatherBelongings(), owed);
    }
    static void claimARow() {
        const int due = pass().getCanClaimRewardsCount();
        const Belongings before = gatherBelongings();
        tapTitle(season(), "Claim");
        takeWhatIsShown(before);
        EXPECT_EQ(pass().getCanClaimRewardsCount(), due - 1);
    }
    // The offer stands open. The store answers while it does.
    static void buy(IAPProductID product) {
        ASSERT_TRUE(awaitWindow<SeasonPassPurchaseAlert>());
        const auto prices = find<CommonIAPItem>(window<SeasonPassPurchaseAlert>());
        tap(product == kVip ? prices.first() : prices.last());
        report(product);
        ASSERT_TRUE(awaitWindow<SeasonPassPurchaseSuccessAlert>());
        tapTitle(window<SeasonPassPurchaseSuccessAlert>(), "Continue");
        ASSERT_TRUE(until([] { return !window<SeasonPassPurchaseSuccessAlert>(); }));
    }
    static void buyLastChance() {
        const Belongings before = gatherBelongings();
        tap(find<CommonIAPItem>(window<SeasonPassPurchaseAlert>()).first());
        report(kVip);
        takeWhatIsShown<PurchaseSuccessLayer>(before);
    }
    // What the levels bring that were reached.
    static int diamondsOfLevels(bool hasVip) {
        int count = 0;
        for (int level = 1; level <= pass().getCurrentLevel(); ++level) {
            count += sum(pass().getLevel(level)->getFreeRewards(), kRewardDiamond);
            if (hasVip) count += sum(pass().getLevel(level)->getPremiumRewards(), kRewardDiamond);
        }
        return count;
    }
};

TEST_F(SeasonPlayTest, APassThatWasBoughtElsewhereIsShownAtHome) {
    start();
    ASSERT_TRUE(comes<SeasonPassStateAlert>());
    ASSERT_TRUE(comeToRest());
    const MergeOrderData* const order =
        DataManager::currentMergeData()->getOrderManager()->getOrderDatas().first();
    const int points = order->getRewardCount(kOrderRewardSeasonPass);
    report(kSuper);
    ASSERT_TRUE(awaitWindow<SeasonPassPurchaseSuccessAlert>());
    tapTitle(window<SeasonPassPurchaseSuccessAlert>(), "Continue");
    ASSERT_TRUE(comeToRest());
    EXPECT_GT(order->getRewardCount(kOrderRewardSeasonPass), points) << "orders earn more with it";
}

TEST_F(SeasonPlayTest, ACancelledPurchaseIsToldOnceAndTheOfferStays) {
    start();
    ASSERT_TRUE(comes<SeasonPassStateAlert>());
    tapTitle(window<SeasonPassStateAlert>(), "Play");
    ASSERT_TRUE(awaitWindow<SeasonPassAlert>());
    tapTitle(season(), "Unlock");
    ASSERT_TRUE(awaitWindow<SeasonPassPurchaseAlert>());
    for (int i = 0; i < 2; ++i) {
        IAPCallback::purchaseFailed(IAPManager::sharedInstance()->getProduct(kVip), kIAPErrorUserCancel);
        ASSERT_TRUE(awaitWindow<PurchaseAlert>());
        EXPECT_EQ(find<PurchaseAlert>(home()).size(), 1);
        window<PurchaseAlert>()->dismissAlert();
        ASSERT_TRUE(until([] { return !window<PurchaseAlert>(); }));
    }
    buy(kVip);
    EXPECT_TRUE(until([] { return season()->isEnabled() && !window<SeasonPassPurchaseAlert>(); }));
}

TEST_F(SeasonPlayTest, BoxesBeyondTheLastLevelOpenInTheWindowAndAtTheEnd) {
    start();
    ASSERT_TRUE(comes<SeasonPassStateAlert>());
    ASSERT_TRUE(comeToRest());
    report(kSuper);
    ASSERT_TRUE(awaitWindow<SeasonPassPurchaseSuccessAlert>());
    ASSERT_TRUE(comeToRest());
    while (pass().getEndlessBoxCount() < 3) ASSERT_GT(pass().onOrderCompleted(8), 0);
    const Belongings before = gatherBelongings();
    tap(window<SeasonPassItem>());
    ASSERT_TRUE(until([] { return window<SeasonPassRewardsAlert>(); }, 60));
    EXPECT_EQ(pass().getEndlessBoxCount(), 0);
    takeWhatIsShown(before);
    ASSERT_TRUE(until([] { return season()->isEnabled() && !window<SeasonPassRewardsAlert>(); }));

    ASSERT_TRUE(comeToRest());
    while (pass().getEndlessBoxCount() < 2) ASSERT_GT(pass().onOrderCompleted(8), 0);
    comeTo("2026-10-01 00:00:01");
    tap(window<SeasonPassItem>());
    ASSERT_TRUE(awaitWindow<SeasonPassStateAlert>());
    tapTitle(window<SeasonPassStateAlert>(), "Continue");
    ASSERT_TRUE(awaitWindow<SeasonPassRewardsAlert>());
    EXPECT_FALSE(pass().isActive());
    takeRewards();
    ASSERT_TRUE(awaitWindow<SeasonPassStateAlert>());
    EXPECT_EQ(pass().getSeasonPassID(), kSeasonPassOctober);
}

class PlannedSeasonTest : public SeasonPlayTest, public testing::WithParamInterface<Plan> {
protected:
    void buyWhatIsPlanned(Moment moment) {
        for (const Purchase& purchase : GetParam().purchases) {
            if (purchase.moment != moment) continue;
            tapTitle(season(), pass().isVipPassUnlocked() ? "Upgrade" : "Unlock");
            buy(purchase.product);
        }
    }
};

TEST_P(PlannedSeasonTest, IsPlayedToItsEndAndIntoTheNextOne) {
    const int before = DataManager::currentUser()->getDiamonds();
    start();
    ASSERT_TRUE(comes<SeasonPassStateAlert>());
    tapTitle(window<SeasonPassStateAlert>(), "Play");
    ASSERT_TRUE(awaitWindow<SeasonPassAlert>());
    buyWhatIsPlanned(Start);
    earn(kMiddle);
    open();
    claimARow();
    buyWhatIsPlanned(Middle);
    earn(kLast);
    open();
    claimARow();

    comeTo("2026-09-30 23:59:00");
    wait(1.1f);
    buyWhatIsPlanned(LastMinute);
    EXPECT_TRUE(season());
    comeTo("2026-10-01 00:00:01");
    ASSERT_TRUE(awaitWindow<SeasonPassStateAlert>()) << "the window closes, and the end is told";
    tapTitle(window<SeasonPassStateAlert>(), "Continue");
    if (!pass().isVipPassUnlocked()) {
        ASSERT_TRUE(awaitWindow<SeasonPassPurchaseAlert>()) << "the last chance";
        if (GetParam().purchases.empty()) window<SeasonPassPurchaseAlert>()->dismissAlert();
        else buyLastChance();
    }
    const int diamonds = diamondsOfLevels(!GetParam().purchases.empty());
    ASSERT_TRUE(awaitWindow<SeasonPassRewardsAlert>());
    takeRewards();
    EXPECT_EQ(DataManager::currentUser()->getDiamonds(), before + diamonds);

    ASSERT_TRUE(awaitWindow<SeasonPassStateAlert>());
    EXPECT_EQ(pass().getSeasonPassID(), kSeasonPassOctober);
    EXPECT_EQ(pass().getCurrentLevel(), 1);
    EXPECT_FALSE(pass().isVipPassUnlocked() || pass().isSuperPassUnlocked());
    tapTitle(window<SeasonPassStateAlert>(), "Play");
    ASSERT_TRUE(awaitWindow<SeasonPassAlert>());
    ASSERT_TRUE(comeToRest());
    EXPECT_EQ(timeOn(window<SeasonPassItem>()), "31Days") << "the button counts again";
}

INSTANTIATE_TEST_SUITE_P(WithPasses, PlannedSeasonTest,
                         testing::Values(Plan{"none", {}}, Plan{"VipFirst", {{Start, kVip}}},
                                         Plan{"SuperFirst", {{Start, kSuper}}},
                                         Plan{"VipThenUpgrade", {{Start, kVip}, {Middle, kUpgrade}}},
                                         Plan{"SuperInTheMiddle", {{Middle, kSuper}}},
                                         Plan{"VipInTheLastMinute", {{LastMinute, kVip}}},
                                         Plan{"SuperInTheLastMinute", {{LastMinute, kSuper}}},
                                         Plan{"VipAfterTheEnd", {{AfterTheEnd, kVip}}}),
                         [](const auto& plan) { return std::string(plan.param.name); });

}  // namespace
