/*
 * Drives alert windows through their whole life: showing, movement, enabling, dismissal and
 * destruction, alone and with a second window opened or pushed on top. A small subclass opens up
 * inner parts and counts destroyed windows, while the fixture supplies the stage they are shown in
 * and records the order of their callbacks. Tests hold windows by Ptr, because a dismissed window
 * leaves the stage and would otherwise be gone before it can be asked for its state.
 */
#include "ui/AlertBoard.h"

#include <vector>

#include "engine/base/ReleasePool.h"
#include "engine/input/EventDispatcher.h"
#include "engine/menu/Menu.h"
#include "engine/scene/Scene.h"
#include "support/GameFixture.h"
#include "ui/Look.h"
#include "ui/MenuItemSpriteExt.h"
#include "ui/UISpineLoader.h"

using namespace engine;

namespace {

constexpr AlertBoard::Animation kAnimations[] = {AlertBoard::None,      AlertBoard::Pop,
                                                 AlertBoard::FromTop,   AlertBoard::FromLeft,
                                                 AlertBoard::FromRight, AlertBoard::FromBottom};

// Gives the tests access to the menu, the close button and the skeletons, and counts in its
// destructor how many windows have gone.
class PlainAlert : public AlertBoard {
public:
    static PlainAlert* create(Animation animation, AlertLook look = card({1200, 900}, {1100, 800})) {
        return createAlert<PlainAlert>(look, animation);
    }
    using AlertBoard::AlertBoard;
    ~PlainAlert() override { ++gone; }

    using AlertBoard::skeleton;
    Menu* menu() const { return menu_; }
    Node* closeButton() const { return closeMenuItem_; }

    static inline int gone = 0;
};

class AlertBoardTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        // The counter is static and outlives a test, so each one starts it from zero.
        PlainAlert::gone = 0;
        stage = Layer::create();
        GameFixture::show(stage);
    }

    // Hooks all four callbacks before the window is shown, as the first one comes with showing.
    // The local Ptr ends on return, so from then on the stage keeps the window alive; callers that
    // dismiss it take a Ptr of their own.
    PlainAlert* show(AlertBoard::Animation animation) {
        const Ptr<PlainAlert> alert = PlainAlert::create(animation);
        for (const auto& [callback, name] : {std::pair(&alert->willShowCallback, "will show"),
                                             {&alert->didShowCallback, "did show"},
                                             {&alert->willDismissCallback, "will dismiss"},
                                             {&alert->didDismissCallback, "did dismiss"}})
            *callback = [this, name](AlertBoard*) { calls.emplace_back(name); };
        alert->showInNode(stage, true);
        return alert;
    }

    static void pressBack() {
        Director::shared().events().keyPressed(KeyCode::Back);
        Director::shared().events().keyReleased(KeyCode::Back);
    }

    Layer* stage = nullptr;
    std::vector<std::string> calls;
};

TEST_F(AlertBoardTest, ComesAndGoesWithEveryMovement) {
    for (const AlertBoard::Animation animation : kAnimations) {
        SCOPED_TRACE(animation);
        calls.clear();
        const Ptr<PlainAlert> alert = show(animation);
        // Showing a window that is already shown must change nothing; a repeated callback would
        // turn up in the list compared below.
        alert->showInNode(stage, true);
        // Without a movement the window is ready at once; with one it must stay disabled until it
        // has arrived.
        EXPECT_EQ(alert->isEnabled(), animation == AlertBoard::None);
        ASSERT_TRUE(until([&] { return alert->isEnabled(); }, 1));
        const Vec2 middle = alert->getLayerContainer()->convertToWorldSpaceFromAnchor({});
        EXPECT_NEAR(middle.distance(Director::shared().getWinSize().corner() / 2), 0, 0.01f);

        alert->dismissAlert();
        // The second call must be ignored as well, so that each dismissal callback is recorded
        // once.
        alert->dismissAlert();
        EXPECT_TRUE(until([&] { return stage->getChildrenCount() == 0; }, 1));
        EXPECT_EQ(calls, (std::vector<std::string>{"will show", "did show", "will dismiss", "did dismiss"}));
    }
    // The last round's Ptr has ended here; after one more frame all six windows, one for each
    // animation, must have been destroyed.
    frame();
    EXPECT_EQ(PlainAlert::gone, static_cast<int>(std::size(kAnimations)));
}

// The window is closed, its scene left, and another one opened on it: at every frame of its way.
TEST_F(AlertBoardTest, CanEndAtEveryMoment) {
    // The first half is for coming, the second for going: the window is dismissed at frame 30.
    // Moment 12 thus ends it while it may still be coming in, and moment 33 three frames after its
    // dismissal.
    constexpr int kFrames = 60;           // of coming and going
    tandrel2d::TDSpriteFrameLoader held;  // the windows need not read it each time
    held.load("Common/Common", tandrel2d::kTextureWebp);
    const auto rest = [] {
        for (int i = 0; i < 12; ++i) frame(0.05f);
    };
    for (const AlertBoard::Animation animation : kAnimations) {
        for (int moment = 0; moment < kFrames; moment += 3) {
            // The four ways to end: 0 dismisses the window, 1 replaces the scene, 2 opens another
            // window on it and 3 pushes one.
            for (const int end : {0, 1, 2, 3}) {
                stage = Layer::create();
                GameFixture::show(stage);
                const Ptr<PlainAlert> alert = show(animation);
                for (int i = 0; i < moment; ++i) {
                    if (i == kFrames / 2) alert->dismissAlert();
                    frame();
                }
                const Ptr<PlainAlert> other = end >= 2 ? PlainAlert::create(animation) : nullptr;
                if (end == 0) alert->dismissAlert();
                else if (end == 1) GameFixture::show(stage = Layer::create());
                else if (end == 2) alert->open(other, [this] { calls.emplace_back("closed"); });
                else alert->pushAlert(other);
                rest();
                // There is no other window for ends 0 and 1, and for 2 and 3 it may not have come
                // onto the scene if the first one was already leaving.
                if (other && other->isRunning()) other->dismissAlert();
                rest();
                // After ends 2 and 3 the first window may still stand, so it is dismissed too; for
                // one that has already gone this must do nothing.
                alert->dismissAlert();
                rest();
                ASSERT_EQ(stage->getChildrenCount(), 0) << animation << ", frame " << moment << ", " << end;
            }
        }
    }
}

TEST_F(AlertBoardTest, IsNotEnabledWhenItIsClosedAsSoonAsItStands) {
    const Ptr<PlainAlert> alert = PlainAlert::create(AlertBoard::Pop);
    // The dismissal comes from within the window's own callback, so whatever the window does after
    // calling it must not enable it again.
    alert->didShowCallback = [](AlertBoard* shown) { shown->dismissAlert(); };
    alert->showInNode(stage, true);
    ASSERT_TRUE(until([&] { return alert->isDidDismiss(); }, 1));
    EXPECT_FALSE(alert->isEnabled());

    const Ptr<PlainAlert> hasty = PlainAlert::create(AlertBoard::Pop);
    hasty->showInNode(stage, true);
    frame();
    // Here the window is dismissed one frame into its movement, and the arrival it no longer
    // reaches must not enable it in any of the next frames.
    hasty->dismissAlert();
    for (int i = 0; i < 10; ++i) {
        frame();
        EXPECT_FALSE(hasty->isEnabled());
    }
}

TEST_F(AlertBoardTest, TheBackKeyClosesOneWindowAtATime) {
    const Ptr<PlainAlert> below = show(AlertBoard::None);
    const Ptr<PlainAlert> above = PlainAlert::create(AlertBoard::None);
    // The first key press must reach only the upper window. The lower one then gets the key,
    // ignores it while its back key is disabled, and closes once it is enabled again.
    below->open(above);
    pressBack();
    frame();
    EXPECT_TRUE(above->isDidDismiss());
    EXPECT_FALSE(below->isDidDismiss());
    below->setKeyBackEnabled(false);
    pressBack();
    EXPECT_FALSE(below->isDidDismiss());
    below->setKeyBackEnabled(true);
    pressBack();
    EXPECT_TRUE(below->isDidDismiss());
}

TEST_F(AlertBoardTest, AFingerOnItsCloseButtonDoesNotTakeAWindowAwayThatHasOpenedOnIt) {
    const Ptr<PlainAlert> alert = show(AlertBoard::None), other = PlainAlert::create(AlertBoard::None);
    const Vec2 button = alert->closeButton()->convertToWorldSpaceFromAnchor({});
    down(button);
    // The window opens between pressing and releasing, so the release belongs to a touch that
    // began on the button below and must not count as a tap on it.
    alert->open(other);
    up(button);
    EXPECT_FALSE(alert->isDidDismiss());
    other->dismiss(false);
    // With the upper window gone, a complete tap must work again: the interrupted touch may not
    // leave the button stuck.
    tap(button);
    EXPECT_TRUE(alert->isDidDismiss());
}

TEST_F(AlertBoardTest, KeepsTouchesFromWhatLiesBehind) {
    int taps = 0;
    Menu* const menu = Menu::create();
    // The button is large enough to lie under the corner that is tapped, outside the window's
    // card.
    menu->addChild(MenuItemSpriteExt::create(group({4000, 6000}), nullptr, [&](Ref*) { ++taps; }));
    stage->addChild(menu);
    const Ptr<PlainAlert> alert = show(AlertBoard::Pop);
    // Tapped once while the window is still coming and once when it stands, since touches must be
    // held back during the movement as well.
    tap(Vec2{20, 20});
    wait(1);
    tap(Vec2{20, 20});
    EXPECT_EQ(taps, 0);
    tap(alert->closeButton());
    wait(1);
    tap(Vec2{20, 20});
    // The same tap now counts, which proves that it was the window that kept the earlier ones
    // away.
    EXPECT_EQ(taps, 1);
}

TEST_F(AlertBoardTest, APushedWindowTakesThePlaceOfTheOneBelow) {
    const Ptr<PlainAlert> below = show(AlertBoard::Pop);
    wait(1);
    const Ptr<PlainAlert> above = PlainAlert::create(AlertBoard::Pop);
    below->pushAlert(above);
    wait(1);
    EXPECT_FALSE(below->isEnabled());
    EXPECT_TRUE(above->isEnabled());
    // A pushed window moves the lower one out to the left and disables it; closing it brings the
    // lower one back to the exact middle, enabled.
    EXPECT_LT(below->getLayerContainer()->getPositionX(), 0);
    above->dismissAlert();
    wait(1);
    EXPECT_TRUE(below->isEnabled());
    EXPECT_EQ(below->getLayerContainer()->getPosition(), below->getContentSize().corner() / 2);
}

TEST_F(AlertBoardTest, WhatFollowsAWindowRunsInTheFrameAfterItHasGone) {
    const Ptr<PlainAlert> below = show(AlertBoard::None);
    bool closed = false;
    // Nothing can be opened here, so the answer is false and the callback runs at once, without
    // waiting for a frame.
    EXPECT_FALSE(below->open(nullptr, [&] { closed = true; }));
    EXPECT_TRUE(closed) << "what can't be shown counts as closed";

    closed = false;
    const Ptr<PlainAlert> above = PlainAlert::create(AlertBoard::None);
    EXPECT_TRUE(below->open(above, [&] {
        closed = true;
        EXPECT_TRUE(above->isDidDismiss()) << "it can still be asked";
    }));
    above->dismissAlert();
    // Dismissal alone doesn't run the callback; it follows in the next frame, while the window can
    // still be queried.
    EXPECT_FALSE(closed);
    frame();
    EXPECT_TRUE(closed);
}

TEST_F(AlertBoardTest, TakesOnlyItsOwnSkeletonsAlong) {
    UISpineLoader& loader = *UISpineLoader::sharedInstance();
    // One skeleton starts unloaded and the other loaded, so the window is the one to load the
    // first but only a guest of the second.
    loader.unload(kSpineClock);
    loader.load(kSpineCurrencyCollect);  // ahead, for the screen below
    {
        const Ptr<PlainAlert> alert = PlainAlert::create(AlertBoard::None);
        // Asking twice for the same skeleton must not leave it loaded after the window has gone.
        for (const int file : {kSpineClock, kSpineClock, kSpineCurrencyCollect}) alert->skeleton(file);
    }
    // References may still wait in the pool when the Ptr ends; draining it destroys the window
    // before the loader is asked.
    ReleasePool::shared().drain();
    EXPECT_FALSE(loader.isLoaded(kSpineClock));
    EXPECT_TRUE(loader.isLoaded(kSpineCurrencyCollect));
}

TEST_F(AlertBoardTest, AnEmptyWindowHoldsItsChildrenItself) {
    // An empty look gives the window no container to move, so children go to the window itself,
    // and in spite of Pop it is enabled and removed at once, without a frame between.
    const Ptr<PlainAlert> alert = PlainAlert::create(AlertBoard::Pop, {});
    Node* const child = put(alert, group({100, 100}), anchor::middle);
    EXPECT_EQ(child->getParent(), alert);
    alert->showInNode(stage, true);
    EXPECT_TRUE(alert->isEnabled()) << "there is nothing to move";
    alert->dismissAlert();
    EXPECT_EQ(alert->getParent(), nullptr);
}

TEST_F(AlertBoardTest, ShrinksOnALowScreen) {
    const float height = Director::shared().getWinSize().height;
    // At a perfect height of 3240 the screen is too low and the scale is its height divided by
    // that design height. With 2000 only the look's own scale of 0.9 remains although the size is
    // still 3240, so the perfect height decides and not the size.
    AlertLook look{.size = {1620, 3240}, .perfectHeight = 3240};
    EXPECT_FLOAT_EQ(PlainAlert::create(AlertBoard::Pop, look)->getLayerContainer()->getScale(),
                    height / design(3240));
    look.perfectHeight = 2000;
    look.scale = 0.9f;
    EXPECT_FLOAT_EQ(PlainAlert::create(AlertBoard::Pop, look)->getLayerContainer()->getScale(), 0.9f);
}

}  // namespace
