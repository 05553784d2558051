#include "data/Current.h"
#include "data/events/EndlessSaleData.h"
#include "data/events/SeasonPassData.h"
#include "data/player/ValueData.h"
#include "liveops/calendar/CalendarFixture.h"
#include "liveops/sales/EndlessSaleBaseAlert.h"
#include "liveops/seasonpass/SeasonPassPurchaseAlert.h"
#include "ui/PurchaseAlert.h"

using namespace engine;

namespace {

// The store confirms a purchase when the window that sold it has long been closed.
class LatePurchaseTest : public CalendarFixture {
protected:
    static EndlessSaleData& sale() { return current::endlessSale(); }
    static void arrive() {
        start();
        ASSERT_TRUE(until([] { return home() && home()->isAutoPopupFinished() && isQuiet(); }, 30) ||
                    comeToRest());
    }
    // He buys the next step of the endless sale that has a price.
    int buyStep() {
        begin("2026-03-10 10:00:00");
        arrive();
        while (sale().getCurrentReward()->isFree()) sale().claimReward();
        report(sale().getCurrentReward()->getProductID());
        return sale().getIndex();
    }
    static bool tells(Node* window, const std::string& words) {
        for (const Label* const label : find<Label>(window))
            if (label->getString().find(words) != std::string::npos) return true;
        return false;
    }
};

TEST_F(LatePurchaseTest, AStepOfTheEndlessSaleIsClaimedInItsWindow) {
    const int step = buyStep();
    ASSERT_TRUE(awaitWindow<PurchaseAlert>());
    window<PurchaseAlert>()->dismissAlert();
    ASSERT_TRUE(awaitWindow<EndlessSaleBaseAlert>());
    EXPECT_TRUE(until([&] { return sale().getIndex() > step; }, 3));
    EXPECT_TRUE(comeToRest());
}

TEST_F(LatePurchaseTest, AStepIsClaimedAfterARestartWhoseNoticeWasNeverClosed) {
    const int step = buyStep();
    ASSERT_TRUE(awaitWindow<PurchaseAlert>());
    restart();
    ASSERT_TRUE(comes<EndlessSaleBaseAlert>());
    EXPECT_TRUE(until([&] { return sale().getIndex() > step; }, 3));
}

TEST_F(LatePurchaseTest, AfterItsSaleAPriceStillBringsTheFreeStepsBehindIt) {
    begin("2026-03-10 10:00:00");
    arrive();
    while (sale().getCurrentReward()->isFree()) sale().claimReward();
    const IAPProductID product = sale().getCurrentReward()->getProductID();
    Vector<Reward*> promised;
    int step = sale().getIndex();
    do promised.append(sale().getReward(step)->getRewards());
    while (sale().getReward(++step) && sale().getReward(step)->isFree());
    sale().didFinished();

    const int before = current::diamonds().getDiamonds();
    report(product);
    ASSERT_TRUE(awaitWindow<PurchaseSuccessLayer>());
    EXPECT_EQ(current::diamonds().getDiamonds(), before + sum(promised, kRewardDiamond));
    EXPECT_EQ(find<RewardNode>(window<PurchaseSuccessLayer>()).size(),
              Reward::combineRewards(promised).size());
    takeRewards();
    EXPECT_TRUE(until([] { return !current::diamonds().isTempDisplay(); }, 5)) << "they have arrived";
}

TEST_F(LatePurchaseTest, APassThatNoSeasonCanTakeIsAnnouncedForTheNextOne) {
    begin("2026-12-02 10:00:00");
    arrive();
    report(501);
    ASSERT_TRUE(awaitWindow<PurchaseAlert>());
    EXPECT_TRUE(tells(window<PurchaseAlert>(), text("SeasonPassVL.Music")));
    window<PurchaseAlert>()->dismissAlert();
    wait(3);
    EXPECT_TRUE(isQuiet()) << "he knows it now";

    comeTo("2027-09-02 10:00:00");
    start();
    ASSERT_TRUE(until(
        [] {
            if (isOpen<SeasonPassPurchaseSuccessAlert>()) return true;
            if (isOpen<AlertBoard>()) window<AlertBoard>()->dismissAlert();
            return false;
        },
        30));
    EXPECT_TRUE(current::seasonPass().isVipPassUnlocked());
}

TEST_F(LatePurchaseTest, APassThatIsOwnedAlreadyIsAnnouncedForTheNextSeasonToo) {
    begin("2026-09-05 10:00:00");
    arrive();
    report(501);
    ASSERT_TRUE(awaitWindow<SeasonPassPurchaseSuccessAlert>());
    ASSERT_TRUE(comeToRest());
    report(501);
    ASSERT_TRUE(awaitWindow<PurchaseAlert>());
    EXPECT_TRUE(tells(window<PurchaseAlert>(), text("SeasonPassVL.Halloween")));
    window<PurchaseAlert>()->dismissAlert();
    wait(3);
    EXPECT_TRUE(isQuiet()) << "he knows it now";
}

TEST_F(LatePurchaseTest, TheLastChanceBringsWhatItsWindowHasListed) {
    for (const bool isRestarted : {false, true}) {
        SCOPED_TRACE(isRestarted);
        SeasonPassData& pass = current::seasonPass();
        begin(isRestarted ? "2026-11-05 10:00:00" : "2026-09-05 10:00:00");
        arrive();
        while (pass.getCurrentLevel() < 7) ASSERT_GT(pass.onOrderCompleted(8), 0);
        comeTo(isRestarted ? "2026-12-01 00:00:01" : "2026-10-01 00:00:01");
        ASSERT_TRUE(comes<SeasonPassPurchaseAlert>());
        Vector<Reward*> listed;
        for (const RewardNode* const node : find<RewardNode>(window<SeasonPassPurchaseAlert>()))
            listed.append(node->getReward());
        ASSERT_GT(sum(listed, kRewardDiamond), 0);
        tap(find<CommonIAPItem>(window<SeasonPassPurchaseAlert>()).first());
        ASSERT_TRUE(comeToRest()) << "he closes the window, and the season is settled";
        if (isRestarted) {
            restart();
            ASSERT_TRUE(comeToRest());
        }

        const int before = current::diamonds().getDiamonds();
        report(501);
        ASSERT_TRUE(awaitWindow<PurchaseSuccessLayer>());
        EXPECT_EQ(current::diamonds().getDiamonds(), before + sum(listed, kRewardDiamond));
        EXPECT_EQ(find<RewardNode>(window<PurchaseSuccessLayer>()).size(), listed.size());
        takeRewards();
        EXPECT_FALSE(current::seasonPass().isVipPassUnlocked()) << "of the season that runs now";
        EXPECT_TRUE(comeToRest());
    }
}

TEST_F(LatePurchaseTest, AnUpgradeWhosePassHasGoneOpensThatOfTheSeasonThatRuns) {
    begin("2026-11-02 10:00:00");
    arrive();
    ASSERT_TRUE(current::seasonPass().isActive());
    ASSERT_FALSE(current::seasonPass().isVipPassUnlocked());
    report(503);
    ASSERT_TRUE(awaitWindow<SeasonPassPurchaseSuccessAlert>());
    EXPECT_TRUE(current::seasonPass().isSuperPassUnlocked());
}

}  // namespace
