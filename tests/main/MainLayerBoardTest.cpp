/*
 * Tests how the main screen lays out its panels and buttons, takes turns between windows, and
 * hands over purchases and flying rewards. The tests call the screen's own methods, step frames
 * and look at its children, where an open window is found. Windows that come by themselves are
 * offered by the functions in screen->steps, which return whether they have shown one; when none
 * does, the pass is finished and the screen is on. Balances and the values on display are compared
 * separately, because the display may follow later.
 */
#include "engine/scene/View.h"
#include "main/LiveEventEntry.h"
#include "main/SampleScreen.h"
#include "platform/IAPCallback.h"
#include "ui/PurchaseAlert.h"

using namespace engine;

namespace {

AlertBoard* newWindow() { return PurchaseAlert::createWithProductID(1, true); }

class MainLayerBoardTest : public MainScreenFixture {
protected:
    // Looks at direct children alone and returns the first window among them, or null when none is
    // open.
    AlertBoard* shown() const {
        for (Node* const child : screen->getChildren())
            if (auto* const alert = dynamic_cast<AlertBoard*>(child)) return alert;
        return nullptr;
    }
    // Needs a window that is not null, and waits until it takes input before dismissing it. The
    // Ptr keeps it alive after it leaves the screen, so that its parent can still be asked for. A
    // failed ASSERT ends this helper, not the test that called it.
    void close(AlertBoard* alert) {
        ASSERT_TRUE(until([&] { return alert->isEnabled(); }, 3));
        const Ptr<AlertBoard> held = alert;
        alert->dismissAlert();
        ASSERT_TRUE(until([&] { return !alert->getParent(); }, 2));
    }
};

// --- Layout ---

TEST_F(MainLayerBoardTest, PanelsFillTheScreenAndShrinkOnALowOne) {
    for (const Size points : {Size{480, 853}, {480, 1067}, {640, 853}}) {
        Director::shared().getView()->setDesignSize(points);
        open();
        const Size size = Director::shared().getWinSize();
        const float scale = screen->getFitScale();
        // The scale shrinks with the height but never goes above 1, so a taller screen gets more
        // room between the panels instead of larger ones.
        EXPECT_FLOAT_EQ(scale, std::min(size.height / design(3250), 1.0f));
        const auto box = [&](DirectionType side) { return screen->panel(side)->getBoundingBox(); };
        EXPECT_NEAR(box(kDirectionTop).width, size.width, 0.01f);
        EXPECT_NEAR(box(kDirectionTop).maxY(), size.height, 0.01f);
        EXPECT_NEAR(box(kDirectionBottom).minY(), 0, 0.01f);
        for (const DirectionType side : {kDirectionLeft, kDirectionRight}) {
            EXPECT_NEAR(box(side).maxY(), box(kDirectionTop).minY(), 0.01f);
            EXPECT_NEAR(box(side).minY(), box(kDirectionBottom).maxY(), 0.01f);
        }
        EXPECT_NEAR(box(kDirectionRight).maxX(), size.width, 0.01f);
    }
}

TEST_F(MainLayerBoardTest, KeepsAScaleInAWindowWithoutHeight) {
    // With a height of 1 the quotient of the layout test would come close to 0, so a lower limit
    // has to take over.
    Director::shared().getView()->setDesignSize({480, 1});
    open();
    EXPECT_GE(screen->getFitScale(), 0.1f);
}

TEST_F(MainLayerBoardTest, ButtonsAtTheSidesStandBelowOneAnother) {
    Vector<MainMenuItem*> items;
    for (int i = 0; i < 3; ++i) {
        items.append(MainMenuItem::create({.size = {300, 300}}));
        screen->addMenuItem(items[i], [] {});
    }
    const float first = items[0]->getPositionY();
    EXPECT_FLOAT_EQ(first - items[1]->getPositionY(), design(280));
    // A hidden button gives up its place once the buttons are aligned: the third moves from two
    // steps below the first to one. Removing the first realigns without a further call, and the
    // third then takes the top place.
    items[1]->setVisible(false);
    screen->alignMenuItems();
    EXPECT_FLOAT_EQ(first - items[2]->getPositionY(), design(280));
    screen->removeMenuItem(items[0]);
    EXPECT_FLOAT_EQ(first, items[2]->getPositionY());
}

TEST_F(MainLayerBoardTest, AButtonThatComesLateStandsInItsPlace) {
    const auto add = [this](SideButton button) {
        MainMenuItem* const item = MainMenuItem::create({.button = button, .size = {300, 300}});
        screen->addMenuItem(item, [] {});
        return item;
    };
    // Added in a different order from the one expected on screen, so the place must come from the
    // kind of button and not from the time it was added. A larger y is higher up.
    const Node* const ranking = add(SideButton::Leaderboard);
    const Node* const wheel = add(SideButton::VideoSpin);
    const Node* const missions = add(SideButton::Missions);
    EXPECT_GT(wheel->getPositionY(), missions->getPositionY());
    EXPECT_GT(missions->getPositionY(), ranking->getPositionY());
}

// --- Windows ---

TEST_F(MainLayerBoardTest, PanelsMakeRoomForAWindow) {
    bool closed = false;
    AlertBoard* const alert = newWindow();
    alert->didDismissCallback = [&](AlertBoard*) { closed = true; };
    screen->showAlertInLayer(alert, true, false);
    wait(0.5f);
    EXPECT_EQ(screen->panel(kDirectionTop)->getUIStatus(), UIPanel::Hidden);
    EXPECT_EQ(screen->panel(kDirectionLeft)->getUIStatus(), UIPanel::Shown);
    close(alert);
    EXPECT_TRUE(closed);
    wait(0.4f);
    EXPECT_EQ(screen->panel(kDirectionTop)->getUIStatus(), UIPanel::Shown);
    EXPECT_FLOAT_EQ(screen->panel(kDirectionTop)->getPositionY(), Director::shared().getWinSize().height);
}

TEST_F(MainLayerBoardTest, WhatFollowsAWindowWaitsUntilNoneIsOpen) {
    bool followed = false;
    const Ptr<AlertBoard> first = newWindow(), second = newWindow();
    screen->show(first, [&] { followed = true; });
    // The second window opens while the first is still closing, so there is no moment without one.
    // The callback given with the first must therefore wait for both.
    first->willDismissCallback = [&](AlertBoard*) { screen->showAlertInLayer(second); };
    close(first);
    wait(0.5f);
    EXPECT_FALSE(followed);
    close(second);
    frame();
    EXPECT_TRUE(followed);

    followed = false;
    EXPECT_FALSE(screen->show(nullptr, [&] { followed = true; }));
    EXPECT_TRUE(followed) << "what can't be shown counts as closed";
}

// --- What shows by itself ---

TEST_F(MainLayerBoardTest, PopUpsFollowOneAnotherUntilTheScreenIsOn) {
    int left = 2;
    // The middle step shows a window while left goes from 2 to 1 and from 1 to 0. The third time
    // it finds 0, leaves -1 and shows nothing; the last step has nothing to show either, so the
    // pass ends.
    screen->steps = {[] { return false; }, [&] { return left-- > 0 && screen->show(newWindow()); },
                     [&] { return screen->show(nullptr); }};
    screen->holdForPopups();
    screen->delayCheckAutoPopup(0.2f);
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(until([&] { return shown(); }, 1));
        // Asking again while a window is open must neither open another nor end the pass.
        screen->checkAutoPopup();
        EXPECT_FALSE(screen->isOn());
        close(shown());
    }
    EXPECT_TRUE(until([&] { return screen->isOn(); }, 1));
    EXPECT_EQ(screen->finished, 1);

    screen->checkAutoPopup();
    EXPECT_EQ(screen->finished, 1);
    EXPECT_EQ(left, -1) << "the later passes have their own steps";
}

TEST_F(MainLayerBoardTest, ANewPassWaitsForAWindowThatThePlayerHasOpened) {
    screen->restartAutoPopup();
    screen->delayCheckAutoPopup(0.2f);
    screen->showAlertInLayer(newWindow());
    // Well past the delay of 0.2, so it is the open window that holds the pass back and not the
    // timer.
    wait(1);
    EXPECT_EQ(screen->finished, 0);
    close(shown());
    EXPECT_TRUE(until([&] { return screen->finished == 1; }, 1));
}

// An event that owes something, then is over.
class OwingEntry : public LiveEventEntry {
public:
    using LiveEventEntry::LiveEventEntry;
    Vector<Reward*> owed{Reward::create(kRewardCoin, 10)};

    void update() override {}

private:
    bool settle() override {
        if (owed.empty()) return false;
        // The exchange empties owed before the window opens, so a second call finds nothing left
        // to pay. When the 10 coins have been shown, the inner call gets an empty list and must go
        // straight on to resume(), because the test closes just one window.
        showRewards(std::exchange(owed, {}), "Over", [this] { showRewards(owed, "", [this] { resume(); }); });
        return true;
    }
    bool offer() override { return false; }
    bool showWindow() override { return false; }
};

TEST_F(MainLayerBoardTest, AnEventPaysWhatItOwesAndThePopUpsGoOn) {
    OwingEntry event(*screen);
    screen->steps = {[&] { return event.check(); }};
    screen->holdForPopups();
    screen->checkAutoPopup();
    ASSERT_TRUE(shown());
    EXPECT_FALSE(event.open()) << "one window at a time";
    close(shown());
    EXPECT_FALSE(screen->isOn());
    EXPECT_TRUE(until([&] { return screen->isOn(); }, 1));
}

// --- Purchases ---

class PurchasesTest : public MainLayerBoardTest {
protected:
    static constexpr IAPProductID kDiamonds = 1, kMoreDiamonds = 2, kUnknown = 7777;

    // Leaves a purchase in the state of one that is paid for but not yet handed over: pending, and
    // listed in the shared purchase data.
    static IAPTransaction* buy(const char* id, IAPProductID product) {
        IAPTransaction* const transaction = IAPTransaction::create(id, product);
        transaction->setIsPending(true);
        DataManager::sharedAppPurchase()->addPending(transaction);
        return transaction;
    }
};

TEST_F(PurchasesTest, ThoseThatWaitAreShownOneAfterAnother) {
    const Ptr<IAPTransaction> unknown = buy("a", kUnknown);
    buy("b", kDiamonds);
    buy("c", kDiamonds);
    EXPECT_TRUE(screen->hasPendingTransaction());
    const int before = user().getDiamonds();
    const int pack = IAPTransaction::create("x", kDiamonds)->getRewards().first()->getCount();

    screen->checkAutoPopup();
    ASSERT_TRUE(shown());
    // The diamonds are credited when the window appears, not when it closes. From 100 with a pack
    // of 50, the first window means 150 and the second 200, while the unknown product adds nothing
    // and opens no window.
    EXPECT_EQ(user().getDiamonds(), before + pack);
    close(shown());
    ASSERT_TRUE(until([&] { return shown(); }, 2));
    EXPECT_EQ(user().getDiamonds(), before + 2 * pack);
    close(shown());
    EXPECT_TRUE(until([&] { return screen->isOn(); }, 3));
    EXPECT_TRUE(unknown->isPending()) << "its product may become known later";
    EXPECT_EQ(DataManager::sharedAppPurchase()->getPendingTransactions()->count(), 1);
}

TEST_F(PurchasesTest, OneWithoutAWindowIsFollowedByTheNext) {
    // Purchases of this product get no window, so the one awaited in both rounds has to be that of
    // "b". The queue must move past "a" whether it is started by a check or by a purchase that is
    // reported.
    screen->productWithoutWindow = kDiamonds;
    for (const bool isReported : {false, true}) {
        buy("a", kDiamonds);
        buy("b", kMoreDiamonds);
        if (isReported) screen->onPurchaseCompleted(buy("c", kDiamonds));
        else screen->checkAutoPopup();
        ASSERT_TRUE(until([&] { return shown() && shown()->isEnabled(); }, 3));
        tap(Vec2{100, 100});
        wait(3);
        EXPECT_TRUE(screen->isOn());
    }
    // Now the only purchase waiting has no window. The screen must be on at once, and the counter
    // must already match the balance, since nothing will fly to it.
    screen->holdForPopups();
    buy("d", kDiamonds);
    screen->checkAutoPopup();
    EXPECT_TRUE(screen->isOn());
    EXPECT_EQ(user().getDiamondData()->getDisplayDiamonds(), user().getDiamonds());
}

TEST_F(PurchasesTest, AWindowThatHasSoldSomethingHandsItOver) {
    screen->showAlertInLayer(newWindow());
    const int before = user().getDiamonds();
    // Reported while another window is open, so the diamonds are held back until that one closes.
    // The second purchase finds no window in its way and is handed over directly.
    IAPCallback::purchaseCompleted(IAPTransaction::create("a", kDiamonds));
    wait(1);
    EXPECT_EQ(user().getDiamonds(), before);
    close(shown());
    wait(0.1f);
    const int late = user().getDiamonds();
    EXPECT_GT(late, before) << "it was no window of a shop";
    close(shown());
    IAPCallback::purchaseCompleted(IAPTransaction::create("b", kDiamonds));
    wait(0.3f);
    EXPECT_GT(user().getDiamonds(), late);
    EXPECT_TRUE(shown());
}

// The counter shows what was bought only when it arrives there.
TEST_F(PurchasesTest, CountersFollowWhatFlies) {
    buy("a", kDiamonds);
    screen->checkAutoPopup();
    DiamondData& diamonds = *user().getDiamondData();
    EXPECT_LT(diamonds.getDisplayDiamonds(), diamonds.getDiamonds());
    ASSERT_TRUE(until([&] { return shown()->isEnabled(); }, 3));
    tap(Vec2{100, 100});
    EXPECT_TRUE(until([&] { return diamonds.getDisplayDiamonds() == diamonds.getDiamonds(); }, 3));
}

// --- Rewards ---

class FlyingRewardsTest : public MainLayerBoardTest {
protected:
    // Returns the highest number of children seen after any frame, since icons that have landed
    // are gone again by the end.
    int childrenAtMost(float seconds) {
        int most = 0;
        for (; seconds > 0; seconds -= kFrame) {
            frame();
            most = std::max(most, screen->getChildrenCount());
        }
        return most;
    }
};

TEST_F(FlyingRewardsTest, EachArrivesAtItsCounter) {
    const std::pair<RewardType, ValueData*> cases[] = {{kRewardCoin, user().getCoinData()},
                                                       {kRewardDiamond, user().getDiamondData()},
                                                       {kRewardEnergy, user().getEnergyData()},
                                                       {kRewardCookingBoost, user().getCookingBoostData()}};
    for (const auto& [type, amount] : cases) {
        const int children = screen->getChildrenCount(), before = amount->getDisplayValue();
        const Ptr<Reward> reward = Reward::create(type, 30);
        user().addReward(reward, {.display = true});
        screen->flights().collectRewardAction({100, 100}, reward);
        frame();
        // With 5 on display, the cooking boost shows 35 after the first frame, while the other
        // three stay at 5 until their icons land.
        EXPECT_EQ(amount->getDisplayValue(), type == kRewardCookingBoost ? before + 30 : before) << type;
        EXPECT_TRUE(until([&] { return amount->getDisplayValue() == before + 30; }, 2)) << type;
        wait(2);
        EXPECT_EQ(screen->getChildrenCount(), children) << "nothing stays behind";
    }
}

TEST_F(FlyingRewardsTest, WindowsThatOpenByThemselvesWaitUntilAllHaveLanded) {
    const DiamondData& diamonds = *user().getDiamondData();
    screen->steps = {[&] { return screen->show(newWindow()); }};
    const Ptr<Reward> reward = Reward::create(kRewardDiamond, 30);
    user().addReward(reward, {.display = true});
    screen->flights().collectRewardAction({100, 100}, reward);
    screen->restartAutoPopup();
    screen->checkAutoPopup();
    ASSERT_TRUE(until([&] { return shown(); }, 5));
    // Checked as soon as the window is seen: had it opened during the flight, the display would
    // still be behind the balance.
    EXPECT_EQ(diamonds.getDisplayDiamonds(), diamonds.getDiamonds());
}

TEST_F(FlyingRewardsTest, DoNotKeepThePlayerFromHisWindowsButOthersWait) {
    const auto fly = [this] {
        screen->flights().collectRewardAction({100, 100}, Reward::create(kRewardDiamond, 30));
        frame();
    };
    // Both of these must wait for the flight to end. A plain show(), tried last, opens its window
    // at once although something is flying.
    const std::function<void()> openers[] = {
        [this] { screen->showWhenFree(newWindow()); },
        [] { IAPCallback::purchaseCompleted(IAPTransaction::create("late", 1)); },
    };
    for (const auto& open : openers) {
        fly();
        open();
        ASSERT_TRUE(until([this] { return shown(); }, 10));
        EXPECT_FALSE(screen->flights().isAnythingFlying());
        close(shown());
    }
    fly();
    screen->show(newWindow());
    EXPECT_TRUE(shown());
}

TEST_F(FlyingRewardsTest, MoreOfThemFlyForALargerReward) {
    const int children = screen->getChildrenCount();
    int fewer = 0;
    // Each count must raise the peak above the one before, up to 11. The number of children is
    // taken once, before the loop, so icons have to be gone within the 3 seconds or they would add
    // to the next result.
    for (const int count : {1, 5, 20, 100}) {
        screen->flights().runCollectDiamondAction(Reward::create(kRewardDiamond, count), {100, 100});
        const int icons = childrenAtMost(3) - children;
        EXPECT_GT(icons, fewer) << count;
        EXPECT_LE(icons, 11) << "ten and a burst";
        fewer = icons;
    }
}

TEST_F(FlyingRewardsTest, AimAtCountersThatHaveSlidOut) {
    const Vec2 seen = screen->getCollectCoinPosition();
    // The panels are moved away without animation. The target must stay where the counter stood,
    // or rewards would fly to a place off the screen.
    screen->hiddenUILayerImmediately(true, false);
    EXPECT_NEAR(screen->getCollectCoinPosition().distance(seen), 0, 0.01f);
}

}  // namespace
