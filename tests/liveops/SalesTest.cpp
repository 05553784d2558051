#include "config/IAPProductCfg.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/player/EnergyData.h"
#include "liveops/sales/EndlessSaleAlert.h"
#include "liveops/sales/EnergySaleAlert.h"
#include "liveops/sales/MergeSaleAlert.h"
#include "liveops/videospin/VideoSpinAlert.h"
#include "platform/AdCallbacks.h"
#include "platform/IAPManager.h"
#include "support/Find.h"
#include "support/GameFixture.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/PurchaseAlert.h"

using namespace engine;

namespace {

class SalesTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        latePlayer();
    }
    void TearDown() override {
        GameFixture::TearDown();
        DataManager::forget();
    }
    template <class T>
    Ptr<T> open(T* alert) {
        const Ptr<T> held = alert;
        Node* const stage = Layer::create();
        show(stage);
        held->showInNode(stage, true);
        EXPECT_TRUE(until([&] { return held->isEnabled(); }, 2));
        return held;
    }
};

TEST_F(SalesTest, WhatWasBoughtIsGivenOnceAndClosesItsWindowAlone) {
    MergeEnergySaleData* const sale = DataManager::currentMergeData()->getEnergySaleData();
    sale->activeSale();
    const Ptr<EnergySaleAlert_BuyAll> window = open(EnergySaleAlert::create());
    int bought = 0;
    window->didPurchaseCallback = [&](IAPTransaction*) { ++bought; };
    EnergyData* const energy = DataManager::currentUser()->getEnergyData();
    const int before = energy->getEnergys();

    IAPManager* const store = IAPManager::sharedInstance();
    const auto complete = [&](IAPProductID id, const char* transaction) {
        IAPManager_Android::purchaseCompleted(store->getProductCfg(id)->getProductIdentifier(), transaction,
                                              1, false);
    };
    complete(301, "another");
    wait(0.3f);
    EXPECT_EQ(bought, 0);
    complete(sale->getProductIDs().front(), "first");
    complete(sale->getProductIDs().front(), "first");
    EXPECT_TRUE(until([&] { return !window->getParent(); }, 3));
    EXPECT_EQ(bought, 1);
    EXPECT_EQ(energy->getEnergys(),
              before + store->getProductCfg(sale->getProductIDs().front())->getRewardCount(kRewardEnergy));
    EXPECT_EQ(EnergySaleAlert::create(), nullptr) << "the sale is over";
}

TEST_F(SalesTest, TheOriginalPriceIsThreeTimesTheFirstDigit) {
    const struct {
        const char* price;
        const char* original;
    } cases[] = {{"$1.99", "$3.99"},
                 {"$4.99", "$12.99"},
                 {"\u20b999.00", "\u20b9279.00"},
                 {"\u0661.\u0669\u0669", "\u0663.\u0669\u0669"},
                 {"0,99 \u20ac", ""},
                 {"free", ""}};
    for (const auto& [price, original] : cases) EXPECT_EQ(EnergySaleCell_1::getOriginalPrice(price), original);
}

TEST_F(SalesTest, TheEndlessSaleGoesOnToItsLastStepWithPurchasesAnywhere) {
    for (const EndlessSaleID theme : {101, 201}) {
        SCOPED_TRACE(theme);
        EndlessSaleData* const sale = DataManager::currentUser()->getEndlessSaleData();
        sale->active(theme == 101 ? kEndlessSale6X : kEndlessSale3X, theme);
        const Ptr<EndlessSaleBaseAlert> window = open(EndlessSaleAlert::create());
        const int last = sale->getMaxIndex();
        ASSERT_GT(last, 6);
        for (int step = 1; step <= last; ++step) {
            SCOPED_TRACE(step);
            ASSERT_EQ(sale->getIndex(), step);
            const Ptr<EndlessSaleReward> reward = sale->getReward(step);
            EndlessSaleCell* current = nullptr;
            for (EndlessSaleCell* const cell : find<EndlessSaleCell>(window))
                if (cell->getEndlessSaleReward() == reward) current = cell;
            ASSERT_TRUE(current);
            if (reward->isFree()) {
                current->claimCallback(current);
                current->claimCallback(current);
            } else {
                const std::string id = std::to_string(theme) + "-" + std::to_string(step);
                IAPManager_Android::purchaseCompleted(current->getProduct()->getProductIdentifier(), id, 1,
                                                      false);
                ASSERT_TRUE(until([&] { return !find<PurchaseAlert>(window).empty(); }, 2));
                const Ptr<PurchaseAlert> notice = find<PurchaseAlert>(window).first();
                ASSERT_TRUE(until([&] { return notice->isEnabled(); }, 2));
                notice->dismissAlert();
            }
            ASSERT_TRUE(until([&] { return reward->isClaimed(); }, 3));
            ASSERT_TRUE(until([&] { return window->isEnabled(); }, 3));
            wait(0.1f);
        }
    }
}

TEST_F(SalesTest, WhatWasBoughtBeforeIsGivenWhenItsWindowOpens) {
    const auto buy = [](IAPProductID id) {
        IAPManager_Android::purchaseCompleted(
            IAPManager::sharedInstance()->getProductCfg(id)->getProductIdentifier(),
            "earlier-" + std::to_string(id), 1, false);
    };
    Node* const stage = Layer::create();
    show(stage);

    buy(301);
    const Ptr<MergeSaleAlert> offer = MergeSaleAlert::create(kMergeSaleBegin);
    int bought = 0;
    offer->didPurchaseCallback = [&](IAPTransaction*) { ++bought; };
    offer->showInNode(stage, true);
    EXPECT_TRUE(until([&] { return !offer->getParent(); }, 3)) << "it would be sold again";
    EXPECT_EQ(bought, 1);

    EndlessSaleData* const sale = DataManager::currentUser()->getEndlessSaleData();
    sale->active(kEndlessSale3X, 201);
    while (sale->getReward(sale->getIndex())->isFree()) sale->claimReward();
    const Ptr<EndlessSaleReward> step = sale->getReward(sale->getIndex());
    buy(step->getProductID());
    const Ptr<EndlessSaleBaseAlert> steps = EndlessSaleAlert::create();
    steps->showInNode(stage, true);
    ASSERT_TRUE(until([&] { return !find<PurchaseAlert>(steps).empty(); }, 3));
    const Ptr<PurchaseAlert> notice = find<PurchaseAlert>(steps).first();
    ASSERT_TRUE(until([&] { return notice->isEnabled(); }, 2));
    notice->dismissAlert();
    EXPECT_TRUE(until([&] { return step->isClaimed(); }, 3));
}

TEST_F(SalesTest, TheFifthTurnPaysItsSegmentAndTheJackpotOnce) {
    UserData* const user = DataManager::currentUser();
    SpinVideoAdData* const spin = user->getAdData()->getSpinVideoAdData();
    while (spin->getJackpotProgress() < kVideoSpinJackpotCount - 1) spin->didWatchCompleted();
    const Ptr<VideoSpinAlert> window = open(VideoSpinAlert::create());
    int expected = user->getDiamonds();

    const auto completed = find<VideoAdDelegate>(window).first()->completedCallback;
    completed();
    completed();
    EXPECT_FALSE(window->isEnabled());
    for (int shown = 0; shown < 2; ++shown) {
        SCOPED_TRACE(shown);
        ASSERT_TRUE(until([&] { return !find<ClaimRewardsLayer>(window).empty(); }, 10));
        const Ptr<ClaimRewardsLayer> layer = find<ClaimRewardsLayer>(window).first();
        ASSERT_TRUE(until([&] { return layer->isEnabled(); }, 5));
        for (RewardNode* const node : find<RewardNode>(layer))
            if (node->getType() == kRewardDiamond) expected += node->getCount();
        tap(Vec2{20, 20});
        ASSERT_TRUE(until([&] { return !layer->getParent(); }, 2));
    }
    EXPECT_EQ(user->getDiamonds(), expected);
    EXPECT_TRUE(until([&] { return window->isEnabled(); }, 3));
    EXPECT_EQ(spin->getJackpotProgress(), 0);
    EXPECT_EQ(spin->getWatchCount(), kVideoSpinJackpotCount);
    EXPECT_FALSE(spin->isJackpotVideoAd());
}

TEST_F(SalesTest, AJackpotVideoThatWasBrokenOffIsForgotten) {
    SpinVideoAdData* const spin = DataManager::currentUser()->getAdData()->getSpinVideoAdData();
    const Ptr<VideoSpinAlert> window = open(VideoSpinAlert::create());
    spin->markJackpotVideoAd();
    AdVideoCallback::adVideoDidDismiss(kAdMediationAdmob);
    EXPECT_FALSE(spin->isJackpotVideoAd()) << "the day would never end";
}

TEST_F(SalesTest, TheWheelStopsOnItsSegmentAtAnyFrameRate) {
    for (const float whole : {2205.0f, 2520.0f, 2880.0f}) {
        const float seconds = VideoSpinAlert::getSpinTime(whole);
        EXPECT_GT(seconds, 6);
        EXPECT_LT(seconds, 8);
        EXPECT_FLOAT_EQ(VideoSpinAlert::getTurn(0, whole), 0);
        EXPECT_FLOAT_EQ(VideoSpinAlert::getTurn(seconds, whole), whole);
        float before = 0;
        for (float elapsed = 0.02f; elapsed < seconds; elapsed += 0.02f) {
            const float turn = VideoSpinAlert::getTurn(elapsed, whole);
            EXPECT_GE(turn, before);
            EXPECT_LT(turn - before, 520 * 0.02f + 0.01f);
            before = turn;
        }
    }
}

}  // namespace
