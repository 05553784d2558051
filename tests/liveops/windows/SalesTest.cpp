/*
 * Checks sales and the video wheel without a store or an ad. A purchase is reported through
 * IAPManager_Android::purchaseCompleted with a product and a transaction id; an open window that
 * sells the product takes it, and otherwise it waits for such a window to open. The wheel's tests
 * call runSpinAction where a watched video would, then compare the user's data with what the
 * layers promised. Throughout, the question is whether something is paid once, and whether the
 * right window closes or stays.
 */
#include "common/Scenes.h"
#include "config/IAPProductCfg.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/player/EnergyData.h"
#include "engine/base/Clock.h"
#include "liveops/sales/EndlessSaleAlert.h"
#include "liveops/sales/EnergySaleAlert.h"
#include "liveops/sales/MergeSaleAlert.h"
#include "liveops/videospin/VideoSpinAlert.h"
#include "platform/AdCallbacks.h"
#include "platform/IAPCallback.h"
#include "platform/IAPManager.h"
#include "player/Find.h"
#include "support/GameFixture.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/Look.h"
#include "ui/PurchaseAlert.h"
#include "ui/VideoAdStatus.h"

using namespace engine;

namespace {

class SalesTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        latePlayer();
    }
    // The tests buy and win things, so the data are thrown away after each one, once the fixture
    // is done with them.
    void TearDown() override {
        GameFixture::TearDown();
        DataManager::forget();
    }
    // Puts the alert on a stage of its own and returns when it takes input. The Ptr is taken
    // before anything else, so the test can still ask a closed alert whether it has a parent.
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
    // A product that this window does not sell. It must neither count here nor close the window.
    complete(301, "another");
    wait(0.3f);
    EXPECT_EQ(bought, 0);
    complete(sale->getProductIDs().front(), "first");
    // The same transaction once more, as a store may report it again. Only the first report pays:
    // bought ends at 1 and the energy grows by a single reward.
    complete(sale->getProductIDs().front(), "first");
    EXPECT_TRUE(until([&] { return !window->getParent(); }, 3));
    EXPECT_EQ(bought, 1);
    EXPECT_EQ(energy->getEnergys(),
              before + store->getProductCfg(sale->getProductIDs().front())->getRewardCount(kRewardEnergy));
    EXPECT_EQ(EnergySaleAlert::create(), nullptr) << "the sale is over";
}

TEST_F(SalesTest, TheOriginalPriceIsThreeTimesTheFirstDigit) {
    // The first digit is tripled and the rest kept: 1.99 gives 3.99, 4.99 gives 12.99. An escape
    // takes four hex digits, so the third price is a rupee sign and 99.00, which gives 279.00. The
    // fourth has Arabic-Indic digits and is answered in them. A leading zero or a text without
    // digits gives an empty string, as there is nothing to triple.
    const struct {
        const char* price;
        const char* original;
    } cases[] = {{"$1.99", "$3.99"},
                 {"$4.99", "$12.99"},
                 {"\u20b999.00", "\u20b9279.00"},
                 {"\u0661.\u0669\u0669", "\u0663.\u0669\u0669"},
                 {"0,99 \u20ac", ""},
                 {"free", ""}};
    for (const auto& [price, original] : cases)
        EXPECT_EQ(EnergySaleCell_1::getOriginalPrice(price), original);
}

TEST_F(SalesTest, TheEndlessSaleGoesOnToItsLastStepWithPurchasesAnywhere) {
    // One sale of each kind, 6X with theme 101 and 3X with 201, both played to the end in the same
    // data.
    for (const EndlessSaleID theme : {101, 201}) {
        SCOPED_TRACE(theme);
        EndlessSaleData* const sale = DataManager::currentUser()->getEndlessSaleData();
        sale->active(theme == 101 ? kEndlessSale6X : kEndlessSale3X, theme);
        const Ptr<EndlessSaleBaseAlert> window = open(EndlessSaleAlert::create());
        const int last = sale->getMaxIndex();
        ASSERT_GT(last, 6);
        for (int step = 1; step <= last; ++step) {
            SCOPED_TRACE(step);
            // Claiming must move the sale on by exactly one step, whatever was tapped or reported
            // in the pass before.
            ASSERT_EQ(sale->getIndex(), step);
            const Ptr<EndlessSaleReward> reward = sale->getReward(step);
            EndlessSaleCell* current = nullptr;
            // Looked up anew for each step, by the reward that the sale itself holds.
            for (EndlessSaleCell* const cell : find<EndlessSaleCell>(window))
                if (cell->getEndlessSaleReward() == reward) current = cell;
            ASSERT_TRUE(current);
            if (reward->isFree()) {
                current->claimCallback(current);
                // Again at once, like a double tap. If it counted, the index would be one too far
                // in the next pass.
                current->claimCallback(current);
            } else {
                // Theme and step together make an id that no other purchase of this test has. A
                // repeated one would be taken for a second report and pay nothing.
                const std::string id = std::to_string(theme) + "-" + std::to_string(step);
                IAPManager_Android::purchaseCompleted(current->getProduct()->getProductIdentifier(), id, 1,
                                                      false);
                ASSERT_TRUE(until([&] { return !find<PurchaseAlert>(window).empty(); }, 2));
                // A bought step is not claimed before its notice has been closed, and the notice
                // can be closed only when it takes input.
                const Ptr<PurchaseAlert> notice = find<PurchaseAlert>(window).first();
                ASSERT_TRUE(until([&] { return notice->isEnabled(); }, 2));
                notice->dismissAlert();
            }
            // Claimed first, then ready again: the window stays locked while it goes on to the
            // next step, so the next pass has to wait for both.
            ASSERT_TRUE(until([&] { return reward->isClaimed(); }, 3));
            ASSERT_TRUE(until([&] { return window->isEnabled(); }, 3));
            wait(0.1f);
        }
    }
}

TEST_F(SalesTest, WhatWasBoughtBeforeIsGivenWhenItsWindowOpens) {
    // Reports a purchase while no window for the product is open. Each product is bought once in
    // this test, so its number is enough for an id.
    const auto buy = [](IAPProductID id) {
        IAPManager_Android::purchaseCompleted(
            IAPManager::sharedInstance()->getProductCfg(id)->getProductIdentifier(),
            "earlier-" + std::to_string(id), 1, false);
    };
    Node* const stage = Layer::create();
    show(stage);

    // Bought before the window is even created. The callback is set before showInNode, since the
    // window takes the waiting purchase as it opens.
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
    // The loop above has taken the free steps, so this is the first one that costs something. It
    // is held because the sale moves on to another step once this one is claimed.
    const Ptr<EndlessSaleReward> step = sale->getReward(sale->getIndex());
    buy(step->getProductID());
    const Ptr<EndlessSaleBaseAlert> steps = EndlessSaleAlert::create();
    steps->showInNode(stage, true);
    ASSERT_TRUE(until([&] { return !find<PurchaseAlert>(steps).empty(); }, 3));
    const Ptr<PurchaseAlert> notice = find<PurchaseAlert>(steps).first();
    ASSERT_TRUE(until([&] { return notice->isEnabled(); }, 2));
    // As with a purchase in the open window, the step is claimed only after the notice has been
    // closed.
    notice->dismissAlert();
    EXPECT_TRUE(until([&] { return step->isClaimed(); }, 3));
}

TEST_F(SalesTest, ASaleStaysAfterAFailureAndItsPurchaseOutlivesTheApp) {
    // The whole path for each sale in the table: cancelled, bought with no window to take it,
    // restarted, given, and reported again.
    for (const MergeSale& sale : kMergeSales) {
        const MergeSaleType type = sale.type;
        SCOPED_TRACE(sale.name);
        DataManager::currentMergeData()->getSaleData(type)->activate();
        const Ptr<MergeSaleAlert> window = open(MergeSaleAlert::create(type));
        IAPProduct* const product = IAPManager::sharedInstance()->getProduct(sale.productID);
        // A cancelled purchase brings a notice over the sale. Closing that must leave the sale
        // open, so that the player can try again.
        IAPCallback::purchaseFailed(product, kIAPErrorUserCancel);
        ASSERT_TRUE(until([&] { return !find<PurchaseAlert>(window).empty(); }, 2));
        const Ptr<PurchaseAlert> notice = find<PurchaseAlert>(window).first();
        ASSERT_TRUE(until([&] { return notice->isEnabled(); }, 2));
        notice->dismissAlert();
        EXPECT_TRUE(until([&] { return !notice->getParent(); }, 2));
        EXPECT_FALSE(window->isDidDismiss());

        show(Layer::create());  // nobody here knows the product
        const int before = DataManager::currentUser()->getDiamonds();
        // One id for each type, used by both reports below, which makes the second a repetition
        // and not another purchase.
        const std::string id = "sale-" + std::to_string(type);
        const auto report = [&] {
            IAPManager_Android::purchaseCompleted(product->getProductCfg()->getProductIdentifier(), id, 1,
                                                  false);
        };
        report();
        // Drops the data and loads them again, as a restart would. The diamonds are unchanged, so
        // nothing was paid unseen, yet the purchase must have been kept for the window that
        // follows.
        DataManager::forget();
        DataManager::loadGame();
        EXPECT_EQ(DataManager::currentUser()->getDiamonds(), before);
        const Ptr<MergeSaleAlert> again = MergeSaleAlert::create(type);
        Node* const stage = Layer::create();
        show(stage);
        again->showInNode(stage, true);
        EXPECT_TRUE(until([&] { return !again->getParent(); }, 3));
        // Reported once more after it was paid. The half second gives a wrong second payment time
        // to show in the diamonds.
        report();
        wait(0.5f);
        EXPECT_EQ(DataManager::currentUser()->getDiamonds(),
                  before + product->getProductCfg()->getRewardCount(kRewardDiamond));
        EXPECT_FALSE(DataManager::currentMergeData()->getSaleData(type)->isActive());
    }
}

// A sale that opens a gift with its purchase.
class GiftAlert : public SpecialSaleAlert_1X1 {
public:
    static GiftAlert* create() { return createAlert<GiftAlert>(); }
    // Sells product 301, the one that the test reports as bought.
    GiftAlert() : SpecialSaleAlert_1X1({.size = {1620, 2880}}, kPaySceneNone, 301) {}

    using SpecialSaleAlert_1X1::getCells;
    using SpecialSaleAlert_1X1::showLockedInfo;
    int gifts = 0;

protected:
    // Cells stand 300 apart by their index, so that a tap at one does not land on the other.
    SpecialSaleCell* createCell(int index, IAPProduct* product) override {
        auto* const cell = makePooled<SpecialSaleCell>(index, product);
        cell->initCell();
        return put(this, cell, anchor::middle, {0, 300.0f * static_cast<float>(index)});
    }
    // Index 1 is the product and the other index the gift, which goes from locked to free with the
    // purchase and to done with the first claim. Indexes begin at 1 but getCells() at 0, so
    // status(0) in the test asks for the product.
    SpecialSaleCell::Status getCellStatus(int index) override {
        const bool isBought = getPurchasedTransaction() || isBought_;
        if (index == 1) return isBought ? OfferButton::Done : OfferButton::Buy;
        return gifts > 0 ? OfferButton::Done : isBought ? OfferButton::Free : OfferButton::FreeLocked;
    }
    void didPurchaseCompleted() override {
        // Set before the base class goes on, so that a status it asks for already counts the
        // purchase. It also keeps the cell done when there is no transaction to ask for any more.
        isBought_ = true;
        SpecialSaleAlert_1X1::didPurchaseCompleted();
    }
    void onDidClaimFreeReward(int, const Vector<Reward*>&) override { ++gifts; }

private:
    bool isBought_ = false;
};

TEST_F(SalesTest, AnOfferThatStaysOpensItsGiftWithThePurchase) {
    const Ptr<GiftAlert> window = open(GiftAlert::create());
    const auto status = [&](int cell) { return window->getCells()[cell]->getStatus(); };
    const auto tapCell = [&](int cell) { tap(window->getCells()[cell]->convertToWorldSpace({})); };
    // Sees one layer of rewards through to its removal. It waits until the layer takes input, as
    // an earlier tap would be lost and the last wait would run out.
    const auto claim = [&] {
        ASSERT_TRUE(until([&] { return !find<ClaimRewardsLayer>(window).empty(); }, 3));
        const Ptr<ClaimRewardsLayer> layer = find<ClaimRewardsLayer>(window).first();
        ASSERT_TRUE(until([&] { return layer->isEnabled(); }, 5));
        tap(Vec2{20, 20});
        ASSERT_TRUE(until([&] { return !layer->getParent(); }, 3));
        wait(0.1f);
    };
    EXPECT_EQ(status(1), OfferButton::FreeLocked);
    tapCell(1);
    // The tip is the label added last, so it is found at the end. The next call replaces its text
    // by another, which shows that the text is taken from the argument.
    EXPECT_EQ(find<LocalizedLabel>(window).last()->getString(), text("SpecialOffer.Tip2"));
    window->showLockedInfo("SpecialOffer.Tip1");
    EXPECT_EQ(find<LocalizedLabel>(window).last()->getString(), text("SpecialOffer.Tip1"));

    IAPManager_Android::purchaseCompleted(
        IAPManager::sharedInstance()->getProductCfg(301)->getProductIdentifier(), "gift", 1, false);
    // This layer brings what was bought. The gift is free only after that and has to be tapped for
    // itself.
    claim();
    EXPECT_EQ(status(0), OfferButton::Done);
    EXPECT_EQ(status(1), OfferButton::Free);
    tapCell(1);
    claim();
    EXPECT_EQ(window->gifts, 1);
    EXPECT_EQ(status(1), OfferButton::Done);
    // Unlike the other sales here, this offer stays open even after both cells are done.
    EXPECT_FALSE(window->isDidDismiss());
}

TEST_F(SalesTest, ACellWithoutALayoutHasAButtonAllTheSame) {
    EndlessSaleData* const sale = DataManager::currentUser()->getEndlessSaleData();
    sale->active(kEndlessSale3X, 201);
    const Ptr<EndlessSaleBaseAlert> window = open(EndlessSaleAlert::create());  // has the pictures
    // Made without a layout and outside the window, so the size of its button can only come from
    // the cell itself.
    EndlessSaleCell* const cell = EndlessSaleCell::create({}, sale->getReward(1));
    EXPECT_NEAR(find<StoreFreeItem>(cell).first()->getContentSize().width, design(450), 1);
}

// A wheel whose videos the test watches.
struct Wheel : VideoSpinAlert {
    static Wheel* create() { return createAlert<Wheel>(); }
    using VideoSpinAlert::runSpinAction;
    using VideoSpinAlert::startShowAdVideo;
};

TEST_F(SalesTest, TheFifthTurnPaysItsSegmentAndTheJackpotOnce) {
    UserData* const user = DataManager::currentUser();
    SpinVideoAdData* const spin = user->getAdData()->getSpinVideoAdData();
    while (spin->getJackpotProgress() < kVideoSpinJackpotCount - 1) spin->didWatchCompleted();
    // The loop above stops one video short of the jackpot. The next turn therefore pays twice,
    // first its segment and then the jackpot.
    const Ptr<Wheel> window = open(Wheel::create());
    int expected = user->getDiamonds();

    window->runSpinAction();
    // Asked again while the wheel is turning. It must not count as another turn: the number of
    // watched videos below would be one too high.
    window->runSpinAction();
    EXPECT_FALSE(window->isEnabled());
    for (int shown = 0; shown < 2; ++shown) {
        SCOPED_TRACE(shown);
        ASSERT_TRUE(until([&] { return !find<ClaimRewardsLayer>(window).empty(); }, 10));
        const Ptr<ClaimRewardsLayer> layer = find<ClaimRewardsLayer>(window).first();
        ASSERT_TRUE(until([&] { return layer->isEnabled(); }, 5));
        // What the segment pays is not known beforehand, so the sum is read from the rewards that
        // each layer shows. The user must then own exactly that.
        for (RewardNode* const node : find<RewardNode>(layer))
            if (node->getType() == kRewardDiamond) expected += node->getCount();
        tap(Vec2{20, 20});
        ASSERT_TRUE(until([&] { return !layer->getParent(); }, 2));
    }
    EXPECT_EQ(user->getDiamonds(), expected);
    EXPECT_TRUE(until([&] { return window->isEnabled(); }, 3));
    frame();
    for (const LabelExt* const label : find<LabelExt>(window))
        EXPECT_NE(label->getString(), text("VideoSpin.info_1")) << "no video is there to be watched";
    // The jackpot starts over from 0, while the videos watched that day keep their number.
    EXPECT_EQ(spin->getJackpotProgress(), 0);
    EXPECT_EQ(spin->getWatchCount(), kVideoSpinJackpotCount);
    EXPECT_FALSE(spin->isJackpotVideoAd());
}

TEST_F(SalesTest, TheJackpotsBarFillsAfterATurn) {
    const Ptr<Wheel> window = open(Wheel::create());
    const ProgressTimer* const bar = find<ProgressTimer>(window).first();
    const float before = bar->getPercentage();
    window->runSpinAction();
    ASSERT_TRUE(until([&] { return !find<ClaimRewardsLayer>(window).empty(); }, 10));
    ASSERT_TRUE(until([&] { return find<ClaimRewardsLayer>(window).first()->isEnabled(); }, 5));
    tap(Vec2{20, 20});
    ASSERT_TRUE(until([&] { return bar->getPercentage() > before; }, 5));
    // The first value seen above the old one is the beginning of the movement. A second later the
    // bar must stand at more than twice that, which it could not if it had jumped to its end.
    const float first = bar->getPercentage();
    wait(1);
    EXPECT_GT(bar->getPercentage(), 2 * first) << "it does not jump";
}

TEST_F(SalesTest, AVideoThatIsReportedWhileTheWheelLeavesPaysAtOnce) {
    UserData* const user = DataManager::currentUser();
    SpinVideoAdData* const spin = user->getAdData()->getSpinVideoAdData();
    while (spin->getJackpotProgress() < kVideoSpinJackpotCount - 1) spin->didWatchCompleted();
    const Ptr<Wheel> window = open(Wheel::create());
    int expected = user->getDiamonds();
    // Only the jackpot is known beforehand. What the segment adds is not, so the diamonds are
    // compared with at least this sum.
    for (const Reward* const reward : spin->getJackpotRewards())
        if (reward->getType() == kRewardDiamond) expected += reward->getCount();

    window->dismissAlert();
    frame();
    // The window is dismissed but still on its way out, which is the moment under test: a video
    // reported now finds a wheel that will not turn any more.
    ASSERT_TRUE(window->isRunning());
    window->runSpinAction();
    EXPECT_GE(user->getDiamonds(), expected);
    // Nothing is left to fly to the counter, so the displayed diamonds have to match the owned
    // ones at once.
    EXPECT_EQ(user->getDiamondData()->getDisplayDiamonds(), user->getDiamonds());
    EXPECT_EQ(spin->getWatchCount(), kVideoSpinJackpotCount);
    EXPECT_TRUE(until([&] { return !window->isRunning(); }, 2));
}

TEST_F(SalesTest, AJackpotVideoOfADaysFirstSecondCountsForTheDayBefore) {
    ASSERT_TRUE(Clock::shared().startAt("2026-03-10 23:59:00"));
    SpinVideoAdData* const spin = DataManager::currentUser()->getAdData()->getSpinVideoAdData();
    while (spin->getJackpotProgress() < kVideoSpinJackpotCount - 1) spin->didWatchCompleted();
    const Ptr<Wheel> window = open(Wheel::create());
    // Midnight passes with the wheel open. The count still belongs to the old day when the
    // jackpot's video is started.
    ASSERT_TRUE(Clock::shared().startAt("2026-03-11 00:00:00"));
    window->startShowAdVideo();
    window->dismissAlert();  // so that the video pays at once
    wait(0.1f);
    window->runSpinAction();
    // The full count shows that the new day did not clear it while the video was out. Otherwise
    // this would be the first video of the new day, and the jackpot's progress would not belong to
    // it.
    EXPECT_EQ(spin->getWatchCount(), kVideoSpinJackpotCount);
    spin->checkResetVideoAdsCount();
    EXPECT_EQ(spin->getWatchCount(), 0) << "the new day has all its videos";
}

TEST_F(SalesTest, PricesAreAskedForUntilTheStoreAnswersOrTheWindowGoes) {
    // Serves only as the key under which the listener is added and removed. The listener refers to
    // locals of this test, so it must be removed before the test returns.
    Ref listener;
    int failures = 0;
    tandrel2d::TDEventCenter::sharedInstance()->addListener(kIAPCallbackEventUpdateAllPricesFailed, &listener,
                                                            [&](tandrel2d::TDEvent*) { ++failures; });
    DataManager::currentMergeData()->getBeginSaleData()->activate();
    const Ptr<AlertBoard> window = open(MergeSaleAlert::create(kMergeSaleBegin));
    // No store answers here, so each question ends in a failure. Three of them show that the
    // window goes on asking.
    EXPECT_TRUE(until([&] { return failures >= 3; }, 15));
    window->dismissAlert();
    wait(1);
    // A question that was already out when the window closed may still fail within the second
    // before. Counting starts after it, and the ten seconds that follow must stay silent.
    failures = 0;
    wait(10);
    EXPECT_EQ(failures, 0);
    tandrel2d::TDEventCenter::sharedInstance()->removeListener(&listener);
}

TEST_F(SalesTest, TheWheelHearsOfTheVideoThatItAwaits) {
    const Ptr<VideoSpinAlert> window = open(VideoSpinAlert::create());
    // The wheel must be waiting for a video as soon as it is open, without a tap.
    EXPECT_TRUE(find<VideoAdDelegate>(window).first()->isLoadingVideoAd());
}

TEST_F(SalesTest, AJackpotVideoThatWasBrokenOffIsForgotten) {
    SpinVideoAdData* const spin = DataManager::currentUser()->getAdData()->getSpinVideoAdData();
    // Marked before the window exists, like a mark left by an app that was closed during the
    // video. Opening the wheel has to clear it; the second mark is set with the wheel open and
    // cleared by the dismissal.
    spin->markJackpotVideoAd();
    const Ptr<VideoSpinAlert> window = open(VideoSpinAlert::create());
    EXPECT_FALSE(spin->isJackpotVideoAd()) << "its end was never reported, and the wheel would stay silent";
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
        // The turn begins at 0 and is whole exactly when its time is up. It is worked out from the
        // time that has passed and not summed up from frames, so uneven frames cannot move the
        // place where it stops.
        EXPECT_FLOAT_EQ(VideoSpinAlert::getTurn(seconds, whole), whole);
        float before = 0;
        // Steps of 0.02 seconds. In each the wheel may stand still but not turn back, and it may
        // gain at most 520 * 0.02 = 10.4, with 0.01 for rounding. That keeps its speed below about
        // 520 a second, without a jump at the end.
        for (float elapsed = 0.02f; elapsed < seconds; elapsed += 0.02f) {
            const float turn = VideoSpinAlert::getTurn(elapsed, whole);
            EXPECT_GE(turn, before);
            EXPECT_LT(turn - before, 520 * 0.02f + 0.01f);
            before = turn;
        }
    }
}

}  // namespace
