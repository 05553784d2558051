/*
 * Plays through the season pass windows as a player would and compares what they show with the
 * season's data. SetUp puts the server clock on a fixed day and activates a season before a test
 * body runs. A typical test then gains levels on the shared object from current::seasonPass(),
 * puts a window on a fresh layer and steps frames with wait or until, so that the window can catch
 * up with levels it has not shown yet. Purchases arrive through the purchase callbacks or directly
 * at the season data.
 */
#include <algorithm>

#include "data/DataManager.h"
#include "data/events/SeasonPassData.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"
#include "framework/coding/TDCoder.h"
#include "framework/date/TDDateOnline.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "liveops/seasonpass/SeasonPassAlert.h"
#include "liveops/seasonpass/SeasonPassPurchaseAlert.h"
#include "liveops/seasonpass/SeasonPassWindows.h"
#include "platform/IAPCallback.h"
#include "platform/IAPManager.h"
#include "platform/IAPTransaction.h"
#include "player/Find.h"
#include "support/GameFixture.h"
#include "ui/PurchaseAlert.h"

using namespace engine;
using namespace tandrel2d;

namespace {

class SeasonPassTest : public GameFixture {
protected:
    // The server date goes in before active() is called. Month and day are fixed, while the year
    // stays the current one. A failed assertion here makes GoogleTest skip the test body, but
    // TearDown still runs.
    void SetUp() override {
        GameFixture::SetUp();
        latePlayer();
        TDDate* const begin = TDDate::create();
        begin->setDate(begin->getYear(), 9, 15);
        TDDateOnline::setServerDate(begin);
        ASSERT_TRUE(current::seasonPass().active(kSeasonPassNone));
        current::seasonPass().didSyned();
        current::seasonPass().didShowMainProgress();
    }
    // The server date is static and would carry over into the next test, so it is cleared even
    // after a test that stopped at an ASSERT.
    void TearDown() override {
        TDDateOnline::setServerDate(nullptr);
        GameFixture::TearDown();
        DataManager::forget();
    }
    // Waits until the window takes input, so tests that act earlier show the window themselves.
    // The check is an EXPECT because a fatal assertion can't stand in a function that returns a
    // value.
    Ptr<SeasonPassAlert> open() {
        const Ptr<SeasonPassAlert> window = SeasonPassAlert::create();
        Node* const stage = Layer::create();
        show(stage);
        window->showInNode(stage, true);
        EXPECT_TRUE(until([&] { return window->isDidShow() && window->isEnabled(); }, 10));
        return window;
    }
    static CommonTitleItem* claimButton(SeasonPassAlert* window) {  // the first one in the list
        for (CommonTitleItem* const item : find<CommonTitleItem>(window))
            for (const Label* const label : find<Label>(item))
                if (label->getString() == season::text("Claim")) return item;
        return nullptr;
    }
};

TEST_F(SeasonPassTest, LevelsThatWereGainedAreShownAndTheirRewardsPaidOnce) {
    // The loop adds just what the current level still asks for. Its assertion also ends the test
    // when addExp gains nothing, where the loop would otherwise never finish.
    SeasonPassData& pass = current::seasonPass();
    while (pass.getCurrentLevel() < 4) ASSERT_GT(pass.addExp(pass.getLevelNeedExp()), 0);
    const Ptr<SeasonPassAlert> window = open();
    EXPECT_TRUE(until([&] { return pass.getMainLevelDisplay() == 4 && window->isEnabled(); }, 10));

    const int due = pass.getCanClaimRewardsCount();
    ASSERT_GT(due, 0);

    // Held by a Ptr because claiming may take the button out of the list, and it is activated once
    // more below. With 4 rewards due, the first activation leaves 3 and the second must leave 3 as
    // well.
    const Ptr<CommonTitleItem> held = claimButton(window);
    ASSERT_TRUE(held);
    held->activate();
    EXPECT_EQ(pass.getCanClaimRewardsCount(), due - 1);
    held->activate();
    EXPECT_EQ(pass.getCanClaimRewardsCount(), due - 1);
    EXPECT_EQ(find<SeasonPassRewardsAlert>(window).size(), 1);
}

TEST_F(SeasonPassTest, OnASlowPhoneTheListReachesTheNewLevels) {
    SeasonPassData& pass = current::seasonPass();
    while (pass.getCurrentLevel() < 4) ASSERT_GT(pass.addExp(pass.getLevelNeedExp()), 0);
    untilFrame = 0.5f;
    // The first call opens the window with levels still to count up, the second with the display
    // already at 4. Both must end at the same scroll offset, give or take 1.
    const auto offset = [this, &pass] {
        const Ptr<SeasonPassAlert> window = open();
        EXPECT_TRUE(until([&] { return pass.getMainLevelDisplay() == 4 && window->isEnabled(); }, 10));
        return find<TDScrollLayer>(window).first()->getContentOffset().y;
    };
    const float reached = offset();
    EXPECT_NEAR(reached, offset(), 1) << "as who opens it afterwards sees it";
}

TEST_F(SeasonPassTest, ATapOrTheBackKeyEndsTheCounting) {
    SeasonPassData& pass = current::seasonPass();
    for (const float moment : {1.0f, 3.5f}) {  // the bar fills, or the list follows it
        for (const bool isKey : {false, true}) {
            SCOPED_TRACE(::testing::Message() << moment << (isKey ? " key" : " tap"));
            // The season data is not reset between the four rounds, so the target is relative: a
            // round that starts at level 5 aims at 9. Nothing is claimed either, which is why the
            // claimable count below equals the level.
            const int level = pass.getCurrentLevel() + 4;
            while (pass.getCurrentLevel() < level) ASSERT_GT(pass.addExp(pass.getLevelNeedExp()), 0);
            pass.addExp(1);
            // open() can't be used here, since it returns only when the window is enabled or its
            // wait has run out, and the input has to come while the window is still disabled.
            const Ptr<SeasonPassAlert> window = SeasonPassAlert::create();
            Node* const stage = Layer::create();
            show(stage);
            window->showInNode(stage, true);
            wait(moment);
            ASSERT_FALSE(window->isEnabled());
            isKey ? Director::shared().events().keyReleased(KeyCode::Back) : tap(Vec2{20, 20});
            EXPECT_EQ(pass.getMainLevelDisplay(), level);
            EXPECT_EQ(pass.getMainExpDisplay(), pass.getCurrentExp());
            EXPECT_EQ(pass.getCanClaimRewardsCount(), level) << "one for each";
            // The tap or key is used up by ending the count and must not close the window too. A
            // moment later the window either takes input or has the purchase offer over it.
            EXPECT_FALSE(window->isDidDismiss());
            wait(1.1f);
            EXPECT_TRUE(window->isEnabled() || awaitWindow<SeasonPassPurchaseAlert>());
        }
    }
}

TEST_F(SeasonPassTest, ANewClaimButtonPopsInOnce) {
    SeasonPassData& pass = current::seasonPass();
    // Claimed before the level is gained, so that the button found below belongs to the new level.
    pass.claimFreeRewards(1);
    while (pass.getCurrentLevel() < 2) ASSERT_GT(pass.addExp(pass.getLevelNeedExp()), 0);
    const Ptr<SeasonPassAlert> window = SeasonPassAlert::create();
    Node* const stage = Layer::create();
    show(stage);
    window->showInNode(stage, true);
    ASSERT_TRUE(until([&] { return claimButton(window); }, 10));
    const Ptr<CommonTitleItem> claim = claimButton(window);
    ASSERT_TRUE(until([&] { return claim->getScale() >= 1; }, 1));
    // Looks at the scale after every frame for a second. A second pop-in would start small again
    // and be back at full size by the end, so a single check afterwards would miss it.
    for (float time = 0; time < 1; time += kFrame) {
        frame();
        ASSERT_GT(claim->getScale(), 0.9f);
    }
}

// The player has cancelled a purchase, and the store tells it while the window opens or catches up.
TEST_F(SeasonPassTest, WhatFollowsANoticeComesWhenThatIsClosed) {
    SeasonPassData& pass = current::seasonPass();
    for (const float moment : {0.0f, 1.5f}) {
        SCOPED_TRACE(moment);
        for (int level = 0; level < 5; ++level) ASSERT_GT(pass.addExp(pass.getLevelNeedExp()), 0);
        const Ptr<SeasonPassAlert> window = SeasonPassAlert::create();
        Node* const stage = Layer::create();
        show(stage);
        window->showInNode(stage, true);
        wait(moment);
        IAPCallback::purchaseFailed(IAPManager::sharedInstance()->getProduct(501), kIAPErrorUserCancel);
        ASSERT_TRUE(awaitWindow<PurchaseAlert>(1));
        // Far longer than the window needs to catch up, so the notice has to outlast everything
        // that is due after it. The offer may come only after the dismissal below.
        wait(10);
        // The class name is needed because the local variable window hides the fixture's function.
        const Ptr<PurchaseAlert> notice = GameFixture::window<PurchaseAlert>();
        ASSERT_TRUE(notice);
        notice->dismissAlert();
        EXPECT_TRUE(awaitWindow<SeasonPassPurchaseAlert>());
    }
}

TEST_F(SeasonPassTest, APassIsSoldThankedForAndOpensItsRewards) {
    const Ptr<SeasonPassPurchaseAlert> offer = SeasonPassPurchaseAlert::create(false);
    Node* const stage = Layer::create();
    show(stage);
    offer->showInNode(stage, true);
    ASSERT_TRUE(until([&] { return offer->isEnabled(); }, 3));
    const std::string product = IAPManager::sharedInstance()->getProduct(501)->getProductIdentifier();
    IAPManager_Android::purchaseCompleted(product, "vip", 1, false);
    ASSERT_TRUE(until([&] { return !find<SeasonPassPurchaseSuccessAlert>(offer).empty(); }, 3));
    EXPECT_TRUE(current::seasonPass().isVipPassUnlocked());
    const Ptr<SeasonPassPurchaseSuccessAlert> thanks = find<SeasonPassPurchaseSuccessAlert>(offer).first();
    int flown = 0;
    thanks->collectRewardCallback = [&](Vec2, Reward*) { ++flown; };
    ASSERT_TRUE(until([&] { return thanks->isEnabled(); }, 3));
    thanks->dismissAlert();
    // A second dismissal must not send the reward off again, so the counter stays at 1. Closing
    // the thanks also takes the offer beneath it off the stage.
    thanks->dismissAlert();
    EXPECT_EQ(flown, 1);
    EXPECT_TRUE(until([&] { return !offer->getParent(); }, 3));
}

TEST_F(SeasonPassTest, TheThanksShowEachCountApartFromTheOtherRewards) {
    constexpr int kBothPasses = 502;
    current::seasonPass().onCompletedPurchase(IAPTransaction::create("both", kBothPasses));
    const Ptr<SeasonPassPurchaseSuccessAlert> thanks =
        GameFixture::open(SeasonPassPurchaseSuccessAlert::create(kBothPasses));
    const Vector<RewardNode*> rewards = find<RewardNode>(thanks);
    ASSERT_EQ(rewards.size(), 2);
    // Compares the counts in one reward with the box of the other. A reward is not compared with
    // itself, since its count belongs inside its own box.
    for (RewardNode* const reward : rewards)
        for (const TDLabelSpriteFrame* const count : find<TDLabelSpriteFrame>(reward))
            for (const RewardNode* const other : rewards)
                EXPECT_TRUE(other == reward || !boxOf(count).intersects(boxOf(other))) << count->getString();
}

// It was paid for in an earlier season, and the store tells only now.
TEST_F(SeasonPassTest, AnUpgradeWithoutItsPassWaitsAndTheOfferGoesOn) {
    const Ptr<SeasonPassPurchaseAlert> offer = SeasonPassPurchaseAlert::create(false);
    Node* const stage = Layer::create();
    show(stage);
    offer->showInNode(stage, true);
    ASSERT_TRUE(until([&] { return offer->isEnabled(); }, 3));
    const auto paid = [](int product, const char* transaction) {
        IAPManager_Android::purchaseCompleted(
            IAPManager::sharedInstance()->getProduct(product)->getProductIdentifier(), transaction, 1, false);
    };
    // The upgrade arrives before the pass it builds on. The wait gives a mistaken thanks window
    // time to appear; then the pass itself is paid for, and the same offer must still react to it.
    paid(503, "upgrade");
    wait(1);
    EXPECT_TRUE(find<SeasonPassPurchaseSuccessAlert>(offer).empty());
    EXPECT_FALSE(current::seasonPass().isSuperPassUnlocked());
    EXPECT_FALSE(offer->isPurchaseSuccess());
    paid(501, "vip");
    EXPECT_TRUE(until([&] { return !find<SeasonPassPurchaseSuccessAlert>(offer).empty(); }, 3));
    EXPECT_TRUE(current::seasonPass().isVipPassUnlocked());
}

// The phone has been restarted and no time server answers yet.
TEST_F(SeasonPassTest, ItsClockWaitsForTheTrustedTimeAndGoesOnWithIt) {
    // Kept by a Ptr, because the date is taken away on the next line and the same object is put
    // back further down.
    const Ptr<TDDate> today = TDDateOnline::serverDate();
    TDDateOnline::setServerDate(nullptr);
    // Saves the season, changes one value in the save and loads it back into the same object, as a
    // restart of the game would.
    TDCoder* const save =
        TDCoder::decodeDictionaryToObject(TDCoder::getEncodeObjectDictionary(&current::seasonPass()));
    save->encodeDoubleForKey(1e9, "6");  // the boot clock when the time was last known
    current::seasonPass().initWithCoder(save);

    const Ptr<SeasonPassAlert> window = open();
    const auto showsNoTime = [&] {
        const Vector<Label*> labels = find<Label>(window);
        return std::ranges::any_of(labels, [](const Label* label) { return label->getString() == "--:--"; });
    };
    EXPECT_TRUE(showsNoTime());
    wait(2);
    EXPECT_TRUE(showsNoTime());
    TDDateOnline::setServerDate(today);
    EXPECT_TRUE(until([&] { return !showsNoTime(); }, 2));
    EXPECT_TRUE(window->isEnabled());
}

}  // namespace
