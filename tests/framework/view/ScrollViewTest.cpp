#include <gtest/gtest.h>

#include <functional>

#include "framework/view/TDScrollLayer.h"
#include "framework/view/ViewFixture.h"

using namespace tandrel2d;
using engine::Size;
using engine::Vec2;

namespace {

// A view of 300 x 400 points.
class ScrollView : public ViewFixture {
protected:
    TDScrollLayer* show(Size scrollSize) {
        view = TDScrollLayer::create({300, 400}, scrollSize);
        ViewFixture::show(view);
        return view;
    }

    engine::Ptr<TDScrollLayer> view;
};

}  // namespace

TEST_F(ScrollView, FollowsTheFingerAndResistsPastTheEdge) {
    show({300, 1000});
    EXPECT_EQ(view->minOffsetY(), -600);
    EXPECT_EQ(view->minOffsetX(), 0);
    down({100, 300});
    move({130, 200});
    EXPECT_EQ(view->getContentOffset(), (Vec2{0, -100}));
    move({100, 300});
    EXPECT_EQ(view->getContentOffset(), (Vec2{0, 0}));
    move({100, 500});  // 0.3 of the way
    EXPECT_FLOAT_EQ(view->getContentOffset().y, 60);
    move({100, 900});
    EXPECT_FLOAT_EQ(view->getContentOffset().y, 120);
    wait(0.5f);
    move({100, 901});
    wait(1);
    up({100, 901});
    frames(70);
    EXPECT_EQ(view->getContentOffset().y, 0);
}

TEST_F(ScrollView, KeepsItsContentUnderTheFingerAtAnyScale) {
    show({300, 100000})->setScale(0.75f);
    view->setIsZoomEnabled(true);
    view->setMaxZoomScale(3);
    view->setContentOffset({0, -50000}, false);
    const Vec2 start{100, 250};
    const Vec2 touched = view->convertToContainerNodeSpace(start);
    const auto shown = [&] { return view->convertContainerToWorldSpace(touched); };
    down(start);
    wait(0.05f);
    move({100, 210});
    EXPECT_NEAR(shown().y, 210, 0.1f);
    up({100, 210});  // 800 points a second
    frame();
    EXPECT_NEAR(shown().y, 210 - 800 / 60.0f, 0.1f);

    view->setContentOffset(view->getContentOffset(), false);
    const Vec2 before = shown();
    view->setZoomScale(before, 2);
    EXPECT_NEAR(shown().y, before.y, 0.1f);
}

TEST_F(ScrollView, ContentSmallerThanTheViewStaysPut) {
    for (const auto bounce : {TDScrollView::kBounceNone, TDScrollView::kBounceNormal}) {
        show({300, 100})->setBounce(bounce);
        EXPECT_EQ(view->minOffsetY(), 300);
        down({100, 300});
        move({100, 200});
        EXPECT_EQ(view->getContentOffset().y, 0);
        move({100, 350});
        EXPECT_EQ(view->getContentOffset().y, 0);
        up({100, 350});
        for (int i = 0; i < 5; ++i) {  // nor does it fly off
            frame();
            EXPECT_EQ(view->getContentOffset().y, 0);
        }
        view->scrollContainerPositionToCenter({150, 50}, false);
        EXPECT_EQ(view->getContentOffset().y, 0);
    }
}

TEST_F(ScrollView, CoastsAfterAFlick) {
    show({300, 100000});
    view->setContentOffset({0, -50000}, false);
    bool coasts = false;
    view->endDragCallback = [&](TDScrollLayer*, bool fast) { coasts = fast; };
    down({100, 350});
    wait(0.05f);
    move({100, 300});
    up({100, 300});  // 1000 points a second
    EXPECT_TRUE(coasts);
    frame();  // moves on at once
    EXPECT_NEAR(view->getContentOffset().y, -50050 - 1000 / 60.0f, 0.1f);
    frames(200);
    EXPECT_NEAR(view->getContentOffset().y, -50050 - 333, 1);

    // A finger on moving content stops it.
    down({100, 350});
    wait(0.05f);
    move({100, 300});
    up({100, 300});
    frames(5);
    down({100, 300});
    const float stopped = view->getContentOffset().y;
    frames(5);
    EXPECT_EQ(view->getContentOffset().y, stopped);
}

TEST_F(ScrollView, CoastsAsFastAsTheFingerHoweverItsWayIsReported) {
    show({300, 100000});
    view->setContentOffset({0, -50000}, false);
    down({100, 350});
    move({100, 349});
    up({100, 349});  // all in one frame
    frames(200);
    EXPECT_NEAR(view->getContentOffset().y, -50001, 10);

    float y = 350;
    down({100, y});
    for (int i = 0; i < 300; ++i) {  // 300 points a second, in a thousand reports
        if (i % 16 == 0) frame();
        move({100, y -= 0.3f});
    }
    const float released = view->getContentOffset().y;
    up({100, y});
    frames(200);
    EXPECT_NEAR(view->getContentOffset().y, released - 100, 20);
}

TEST_F(ScrollView, FastContentStopsWithinTheBounceDistanceAndReturns) {
    show({300, 1000});
    view->setContentOffset({0, -600}, false);
    down({100, 100});
    wait(0.05f);
    move({100, 300});
    up({100, 300});
    float furthest = -600;
    for (int i = 0; i < 300; ++i) {
        frame();
        furthest = std::max(furthest, view->getContentOffset().y);
    }
    EXPECT_GT(furthest, 0);
    EXPECT_LE(furthest, 120);
    EXPECT_EQ(view->getContentOffset().y, 0);
}

TEST_F(ScrollView, AnimatedOffsetsReportEveryFrame) {
    show({300, 1000});
    int reports = 0;
    view->didScrollCallback = [&](TDScrollLayer*) { ++reports; };
    view->setContentOffset({0, -600}, true);  // 1.5 seconds
    frames(1 + 89);
    EXPECT_GT(view->getContentOffset().y, -600);
    frames(3);
    EXPECT_EQ(view->getContentOffset().y, -600);
    EXPECT_NEAR(reports, 92, 2);
    reports = 0;
    frames(10);
    EXPECT_EQ(reports, 0);

    view->setContentOffset({0, 100}, false);
    EXPECT_EQ(reports, 1);
    frames(60);
    EXPECT_EQ(view->getContentOffset().y, 0);
}

TEST_F(ScrollView, SpringsBackToItsNewBounds) {
    const auto shrink = [this] { view->setScrollSize({300, 800}); };
    const auto grow = [this] { view->setBoundSize({300, 600}); };
    for (const std::function<void()>& change : {std::function<void()>(shrink), std::function<void()>(grow)}) {
        show({300, 1000});
        view->setContentOffset({0, -700}, false);  // springs back to -600
        frames(5);
        change();
        frames(60);
        EXPECT_EQ(view->getContentOffset().y, -400);
    }
}

TEST_F(ScrollView, RestsAtItsEdgeAfterAFingerHasTakenItOnItsWayBack) {
    const auto windowComes = [this] { view->dropTouches(); };
    const auto secondFingerHoldsIt = [] {
        down({200, 100}, 2);
        up({100, 130}, 1);
        up({200, 100}, 2);
    };
    for (const std::function<void()>& end :
         {std::function<void()>(windowComes), std::function<void()>(secondFingerHoldsIt)}) {
        show({300, 1000});
        view->setContentOffset({0, 100}, false);  // springs back to 0
        frames(5);
        down({100, 100}, 1);
        move({100, 130}, 1);
        end();
        frames(120);
        EXPECT_EQ(view->getContentOffset().y, 0);
    }
}

TEST_F(ScrollView, TakesEveryNumberOfSeconds) {
    show({300, 1000});
    view->setContentOffset({0, -100}, 0);
    EXPECT_EQ(view->getContentOffset().y, -100);
    view->scrollContainerPositionToCenter({150, 500}, 0.5);
    frames(32);
    EXPECT_EQ(view->getContentOffset().y, -300);
}

TEST_F(ScrollView, TwoFingersZoom) {
    show({600, 800});
    view->setIsZoomEnabled(true);
    view->setMinZoomScale(0.5f);
    view->setMaxZoomScale(3);
    down({100, 200}, 1);
    down({200, 200}, 2);
    move({250, 200}, 2);
    EXPECT_FLOAT_EQ(view->getZoomScale(), 1.5f);
    move({500, 200}, 2);
    EXPECT_FLOAT_EQ(view->getZoomScale(), 3);
    move({250, 200}, 2);
    EXPECT_FLOAT_EQ(view->getZoomScale(), 1.5f);

    up({250, 200}, 2);
    move({101, 200}, 1);  // the finger that is left drags from its next move on
    const float x = view->getContentOffset().x;
    move({91, 200}, 1);
    EXPECT_FLOAT_EQ(view->getContentOffset().x, x - 10);
    up({91, 200}, 1);

    view->setMinZoomScale(0);
    view->setZoomScale(0);
    EXPECT_GT(view->getZoomScale(), 0);
    view->setZoomScale(1);
    EXPECT_FLOAT_EQ(view->getZoomScale(), 1);
}

TEST_F(ScrollView, ZoomAndScrollMeetAtThePoint) {
    show({600, 800});
    view->setIsZoomEnabled(true);
    view->setMaxZoomScale(3);
    const Vec2 point{300, 400};
    view->scrollAndZoomContainerPositionToCenter(point, 2, 0.5f);
    frames(35);
    EXPECT_FLOAT_EQ(view->getZoomScale(), 2);
    const Vec2 shown = view->convertContainerToWorldSpace(point);
    EXPECT_NEAR(shown.x, 150, 0.1f);
    EXPECT_NEAR(shown.y, 200, 0.1f);
}

TEST_F(ScrollView, AFlightThatZoomsOutEndsWithinTheBounds) {
    for (const float seconds : {0.3f, 0.5f, 0.7f})
        for (const Vec2 point : {Vec2{0, 0}, Vec2{600, 800}, Vec2{590, 10}, Vec2{300, 790}}) {
            show({600, 800});
            view->setIsZoomEnabled(true);
            view->setMinZoomScale(0.5f);
            view->setMaxZoomScale(3);
            view->setZoomScale(3);
            view->scrollContainerPositionToCenter({300, 400}, false);
            view->scrollAndZoomContainerPositionToCenter(point, 0.6f, seconds);
            frames(120);
            EXPECT_FLOAT_EQ(view->getZoomScale(), 0.6f);
            EXPECT_LE(view->getContentOffset().x, 0) << point.x << " " << seconds;
            EXPECT_LE(view->getContentOffset().y, 0) << point.x << " " << seconds;
            EXPECT_GE(view->getContentOffset().x, view->minOffsetX()) << point.x << " " << seconds;
            EXPECT_GE(view->getContentOffset().y, view->minOffsetY()) << point.x << " " << seconds;
        }
}

TEST_F(ScrollView, ChildrenScrollUnlessTheyAreBound) {
    show({300, 1000});
    engine::Node* scrolled = engine::Node::create();
    engine::Node* bound = engine::Node::create();
    view->addChild(scrolled, 0, 5);
    view->addChildToBound(bound);
    EXPECT_EQ(view->getChildrenCount(), 1);
    EXPECT_EQ(view->getChildByTag(5), scrolled);
    view->setContentOffset({0, -100}, false);
    EXPECT_EQ(scrolled->convertToWorldSpace({}).y, -100);
    EXPECT_EQ(bound->convertToWorldSpace({}).y, 0);
    EXPECT_TRUE(scrolled->isRunning());
    scrolled->removeFromParent();
    EXPECT_EQ(view->getChildrenCount(), 0);
}

TEST_F(ScrollView, ClipsWhereItIsShown) {
    show({300, 1000});
    engine::Node* parent = engine::Node::create();
    view->removeFromParent(false);
    parent->addChild(view);
    parent->setPosition(10, 20);
    parent->setScale(2);
    EXPECT_EQ(view->getWorldClipBoundRect(), (engine::Rect{10, 20, 600, 800}));
    view->setPosition(5, 0);  // slides in
    view->setScaleX(0.5f);
    EXPECT_EQ(view->getWorldClipBoundRect(), (engine::Rect{20, 20, 300, 800}));
}

TEST_F(ScrollView, SharesATouchWithTheViewAroundItOnlyWhenItDoesNotSwallow) {
    show({300, 1000});
    TDScrollLayer* inner = TDScrollLayer::create({300, 100}, {600, 100});
    inner->setDirection(TDScrollView::kDirectionHorizontal);
    view->addChild(inner);
    for (const bool swallows : {true, false}) {
        inner->setSwallowTouch(swallows);
        down({200, 50});
        move({180, 30});
        EXPECT_EQ(inner->getContentOffset(), (Vec2{-20, 0}));
        EXPECT_EQ(view->getContentOffset(), (Vec2{0, swallows ? 0.0f : -20.0f}));
        up({180, 30});
        inner->setContentOffset({0, 0}, false);
    }
}

TEST_F(ScrollView, RefusesTouchesItCannotFollow) {
    show({300, 1000});
    view->setDirection(TDScrollView::kDirectionNone);
    for (int id = 1; id <= 6; ++id) {
        down({100, 100}, id);
        up({100, 100}, id);
    }
    view->setDirection(TDScrollView::kDirectionVertical);
    down({350, 100});
    move({350, 0});
    EXPECT_EQ(view->getContentOffset().y, 0);
    up({350, 0});
    down({100, 100});
    move({100, 50});
    EXPECT_EQ(view->getContentOffset().y, -50);
}

TEST_F(ScrollView, FollowsTheWheelToItsEnds) {
    show({300, 1000});
    const Vec2 place{100, 100};
    const auto scrolls = [&](Vec2 notches, Vec2 offset) {
        wheel(place, notches);
        EXPECT_NEAR(view->getContentOffset().distance(offset), 0, 0.01f) << notches.x << ' ' << notches.y;
    };
    int dragged = 0;
    view->beginDragCallback = [&](auto*) { ++dragged; };
    scrolls({0, 1}, {0, -60});
    EXPECT_EQ(dragged, 1) << "tips go away";
    for (int i = 0; i < 10; ++i) engine::Director::shared().events().wheelTurned(place, {0, 0.05f});
    scrolls({0, 0.5f}, {0, -120});  // a touch pad's small steps add up
    scrolls({0, 100}, {0, -600});
    scrolls({0, -100}, {0, 0});
    scrolls({5, 0}, {0, 0});

    engine::Director::shared().events().wheelTurned(place, {0, 5});
    frames(2);
    const float reached = view->getContentOffset().y;
    EXPECT_LT(reached, 0);
    EXPECT_TRUE(view->isCoasting());
    down(place);
    up(place);
    frames(40);
    EXPECT_EQ(view->getContentOffset().y, reached) << "a finger stops it";

    show({1000, 400});
    scrolls({0, -1}, {-60, 0});  // most mice turn only one way
    scrolls({1, 0.1f}, {-120, 0});
    scrolls({0, 100}, {0, 0});
}

TEST_F(ScrollView, LeavesTheWheelToOthersWhereItCannotFollow) {
    show({300, 1000});
    TDScrollLayer* const inner = TDScrollLayer::create({300, 100}, {300, 200});
    inner->setPosition(0, 250);
    view->addChild(inner);
    wheel({100, 300}, {0, 0.5f});
    EXPECT_FLOAT_EQ(inner->getContentOffset().y, -30);
    EXPECT_EQ(view->getContentOffset().y, 0);
    wheel({310, 300}, {0, 1});  // beside both
    EXPECT_FLOAT_EQ(inner->getContentOffset().y, -30);
    EXPECT_EQ(view->getContentOffset().y, 0);
    inner->setScrollSize({300, 100});
    wheel({100, 300}, {0, 1});
    EXPECT_FLOAT_EQ(view->getContentOffset().y, -60);
}

TEST_F(ScrollView, ZoomsByTheWheelAroundThePointer) {
    show({1000, 1000})->setIsZoomEnabled(true);
    view->setMaxZoomScale(2);
    view->setContentOffset({-300, -300}, false);
    const Vec2 place{100, 250}, content = view->convertToContainerNodeSpace(place);
    wheel(place, {0, 1});
    EXPECT_FLOAT_EQ(view->getZoomScale(), 1.1f);
    EXPECT_NEAR(view->convertContainerToWorldSpace(content).distance(place), 0, 0.1f);
    wheel(place, {0, 100});
    EXPECT_EQ(view->getZoomScale(), 2);
    wheel(place, {0, -100});
    EXPECT_EQ(view->getZoomScale(), 1);
}
