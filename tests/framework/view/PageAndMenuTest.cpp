#include "engine/menu/MenuItem.h"
#include "framework/view/TDScrollLayer.h"
#include "framework/view/TDScrollMenu.h"
#include "framework/view/TDScrollPageLayer.h"
#include "framework/view/ViewFixture.h"

using namespace tandrel2d;

// Two pages of 300 points.
class Pages : public ViewFixture {
protected:
    void SetUp() override {
        ViewFixture::SetUp();
        pages = TDScrollPageLayer::create({300, 200}, {300, 200}, 2);
        page = engine::Node::create();
        pages->addChild(page);
        show(pages);
    }
    float x() const { return page->convertToWorldSpace({}).x; }
    // Drags to the left and lets go at this speed.
    void swipe(float distance, float speed) {
        down({290, 100});
        move({290 - distance + 10, 100});
        wait(10 / speed);
        move({290 - distance, 100});
        wait(0);
        up({290 - distance, 100});
    }

    engine::Ptr<TDScrollPageLayer> pages;
    engine::Ptr<engine::Node> page;
};

TEST_F(Pages, RestAtTheNearestOrTheNextInASwipe) {
    struct Case {
        float distance, speed;
        int page;
    };
    for (const Case& c : {Case{100, 50, 0}, Case{160, 50, 1}, Case{100, 400, 1}, Case{100, 300, 0}}) {
        pages->setCurrentPage(0);
        int arrived = -1;
        pages->didMoveToPageCallback = [&](TDScrollPageLayer*, int at) { arrived = at; };
        swipe(c.distance, c.speed);
        frames(50);
        EXPECT_EQ(pages->getCurrentPage(), c.page) << c.distance << " " << c.speed;
        EXPECT_EQ(arrived, c.page);
        EXPECT_EQ(x(), -300.0f * static_cast<float>(c.page));
    }
}

TEST_F(Pages, StayUnderTheFingerAtAnyScale) {
    pages->setScale(0.75f);
    const float start = x();
    down({200, 100});
    move({160, 100});
    EXPECT_FLOAT_EQ(x(), start - 40);
}

TEST_F(Pages, TurnOnceForAllThatTheWheelTurnsMeanwhile) {
    pages->setNumberOfPage(3);
    engine::Director::shared().events().wheelTurned({100, 100}, {0, -0.1f});
    frame();
    wheel({100, 100}, {0, -5});
    frames(10);
    EXPECT_EQ(pages->getCurrentPage(), 1);
    EXPECT_EQ(x(), -300);
    wheel({100, 100}, {0, 1});
    EXPECT_EQ(pages->getCurrentPage(), 0);
}

TEST_F(Pages, ResistPastTheEnds) {
    down({100, 100});
    move({160, 100});
    EXPECT_EQ(x(), 30);
    pages->setBounceRate(0);
    move({200, 100});
    EXPECT_EQ(x(), 30);
}

TEST_F(Pages, TheLastOrderCounts) {
    pages->scrollToPage(1, true);
    frames(5);
    pages->setCurrentPage(0);
    frames(50);
    EXPECT_EQ(x(), 0);

    pages->scrollToPage(1, true);
    pages->didMoveToPageCallback = [](TDScrollPageLayer* moved, int page) {
        moved->scrollToPage(1 - page, true);
    };
    frames(50);
    pages->didMoveToPageCallback = nullptr;
    frames(50);
    EXPECT_EQ(x(), 0);
}

TEST_F(Pages, FollowOneFinger) {
    down({200, 100});
    up({200, 100});  // sets off a move to the same page, which must not hold the next drag back
    frames(2);
    down({200, 100}, 1);
    move({180, 100}, 1);
    down({50, 100}, 2);
    move({150, 100}, 2);
    EXPECT_EQ(x(), -20);
    frames(2);
    EXPECT_EQ(x(), -20);
}

TEST_F(Pages, FollowAFingerOnTheirWayToRest) {
    pages->scrollToPage(1, true);
    frames(36);  // all but there
    down({100, 100});
    move({180, 100});
    frame();
    EXPECT_NEAR(x(), -220, 2);
    up({180, 100});
    frames(50);
    EXPECT_EQ(x(), 0);  // a fast swipe
}

TEST_F(Pages, RestWhenAWindowTakesTheFingerThatHasStoppedThem) {
    pages->scrollToPage(1, true);
    frames(5);
    down({100, 100});
    move({180, 100});
    pages->dropTouches();
    frames(60);
    EXPECT_EQ(x(), 0);
}

TEST_F(Pages, NumbersOutsideTheRangeAreHeld) {
    pages->scrollToPage(9, false);
    EXPECT_EQ(pages->getCurrentPage(), 1);
    pages->setNumberOfPage(-3);
    EXPECT_EQ(pages->getNumberOfPage(), 0);
    EXPECT_EQ(pages->getCurrentPage(), 0);
}

// A button inside a scroll view.
class ScrollMenu : public ViewFixture {
protected:
    void SetUp() override {
        ViewFixture::SetUp();
        view = TDScrollLayer::create({300, 400}, {300, 1000});
        TDScrollMenu* menu = TDScrollMenu::create();
        button = engine::MenuItem::create([this](engine::Ref*) { ++presses; });
        button->setContentSize({100, 50});
        button->setPosition(100, 100);
        menu->addChild(button);
        view->addChild(menu);
        show(view);
    }

    engine::Ptr<TDScrollLayer> view;
    engine::Ptr<engine::MenuItem> button;
    int presses = 0;
};

TEST_F(ScrollMenu, TapsPressAndDragsScroll) {
    down({100, 100});
    move({103, 97});
    up({103, 97});
    EXPECT_EQ(presses, 1);

    down({100, 100});
    move({103, 96});  // five points
    move({100, 100});
    up({100, 100});
    EXPECT_EQ(presses, 1);

    down({100, 100});
    move({100, 60});
    EXPECT_EQ(view->getContentOffset().y, -3 - 40);
    up({100, 60});
    EXPECT_EQ(presses, 1);
}

TEST_F(ScrollMenu, AFingerStopsACoastingViewBeforeItPresses) {
    const auto tapButton = [this] {
        const engine::Vec2 at = button->convertToWorldSpace({50, 25});
        down(at);
        up(at);
    };
    view->setContentOffset({0, -50}, false);
    down({200, 200});
    wait(0.05f);
    move({200, 180});
    up({200, 180});
    frame();
    tapButton();
    EXPECT_EQ(presses, 0);
    tapButton();
    EXPECT_EQ(presses, 1);
}

TEST_F(ScrollMenu, AViewThatAnEdgeHasStoppedLetsItsButtonsBePressed) {
    view->setMaxBounceDistanceY(0);
    down({200, 100});
    wait(0.05f);
    move({200, 300});
    up({200, 300});
    frames(2);
    ASSERT_EQ(view->getContentOffset().y, 0);
    down({100, 100});
    up({100, 100});
    EXPECT_EQ(presses, 1);
}

TEST_F(ScrollMenu, RefusesTouchesOutsideTheClip) {
    button->setPosition(100, 420);
    down({100, 410});
    up({100, 410});
    EXPECT_EQ(presses, 0);
}
