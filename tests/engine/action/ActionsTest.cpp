#include <cmath>
#include <map>
#include <string>

#include "engine/action/ActionRunner.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/action/SpriteActions.h"
#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/draw/Sprite.h"
#include "engine/support/Stage.h"

using namespace engine;

namespace {

constexpr float kFrame = 1 / 60.0f;

class Actions : public Stage {
protected:
    void SetUp() override {
        Stage::SetUp();
        scene->addChild(node = Node::create());
    }
    void TearDown() override {
        node = nullptr;
        Stage::TearDown();
    }
    Action* note(const char* text) {
        return Call::create([this, text] { notes += text; });
    }

    Ptr<Node> node;
    std::string notes;
};

}  // namespace

TEST_F(Actions, StartInTheNextFrameFromWhereTheNodeIsThen) {
    node->setPosition(0, 0);
    node->runAction(MoveTo::create(1, {300, 0}));
    node->setPosition(100, 0);
    frame(5);  // time before the start does not count
    EXPECT_FLOAT_EQ(node->getPositionX(), 100);
    frame(0.5f);
    EXPECT_FLOAT_EQ(node->getPositionX(), 200);
    frame(0.6f);
    EXPECT_EQ(node->getPositionX(), 300);
    node->setPosition(16777, 0);  // so far away that start and distance do not add up to the end
    node->runAction(MoveTo::create(0, {0.1f, 0}));
    frame(0);
    EXPECT_EQ(node->getPositionX(), 0.1f);
    EXPECT_EQ(node->getRunningActionCount(), 0);
}

TEST_F(Actions, SequencesHandLeftOverTimeOn) {
    for (const float step : {kFrame, 1.0f, 10.0f}) {
        notes.clear();
        node->runAction(
            Sequence::create(Delay::create(0.461f), note("a"), Delay::create(0.25f), note("b"), note("c")));
        frame(0);
        EXPECT_EQ(notes, "");
        frames(std::ceil(0.72f / step), step);
        EXPECT_EQ(notes, "abc") << step;
    }
}

TEST_F(Actions, RepetitionsKeepTheirRhythm) {
    int calls = 0;
    auto beat = [&] {
        return Sequence::create(Delay::create(0.461f), Delay::create(0.25f), Call::create([&] { ++calls; }));
    };
    node->runAction(Repeat::create(beat(), 100))->setTag(1);
    frame(0);
    frames(static_cast<int>(71.1f * 60) - 2);
    EXPECT_EQ(calls, 99);
    frames(4);
    EXPECT_EQ(calls, 100);
    EXPECT_EQ(node->getActionByTag(1), nullptr);

    calls = 0;
    node->runAction(Repeat::create(beat()));
    frame(0);
    frame(7.2f);
    EXPECT_EQ(calls, 10);
    node->stopAllActions();
    // Without a length it runs once a frame, not in an endless loop.
    node->runAction(Repeat::create(Call::create([&] { ++calls; })));
    frames(3);
    EXPECT_EQ(calls, 13);
}

// Whatever the lengths, rounding must not keep the last call from its turn.
TEST_F(Actions, EverySequenceReachesItsEnd) {
    int ends = 0, wanted = 0;
    const auto end = [&] { return Call::create([&] { ++ends; }); };
    for (int i = 1; i <= 400; ++i, wanted += 4) {
        const float a = 0.0137f * (i % 37 + 1), b = 0.0071f * (i % 53 + 1);
        const auto parts = [&] {
            return Sequence::create(Delay::create(a), note(""), Delay::create(b), end());
        };
        node->runAction(parts());
        node->runAction(Ease::create(parts(), ease::sineInOut));
        node->runAction(Sequence::create(Repeat::create(Delay::create(b), i % 9 + 2), end()));
        node->runAction(Sequence::create(Sequence::create(Repeat::create(Delay::create(a), i % 7 + 2), end()),
                                         Delay::create(b)));
    }
    frame(0);
    frames(600);
    EXPECT_EQ(ends, wanted);
    EXPECT_EQ(node->getRunningActionCount(), 0);
}

TEST_F(Actions, EasingBendsAWholeGroup) {
    node->setPosition(0, 0);
    Action* group = Together::create(Sequence::create(Delay::create(0.5f), MoveBy::create(0.5f, {100, 0})),
                                     Sequence::create(ScaleTo::create(0.25f, 3), Delay::create(0.25f)));
    node->runAction(Ease::create(static_cast<IntervalAction*>(group), ease::cubicIn));
    frame(0);
    frame(0.5f);  // an eighth of the way
    EXPECT_FLOAT_EQ(node->getScale(), 2);
    EXPECT_FLOAT_EQ(node->getPositionX(), 0);
    frame(0.4086f);  // three quarters
    EXPECT_NEAR(node->getPositionX(), 50, 0.1f);
    frame(1);
    EXPECT_EQ(node->getPositionX(), 100);
}

TEST_F(Actions, SwingingCurvesMayLeaveTheTimeLine) {
    node->setPosition(0, 0);
    node->runAction(Ease::create(
        Sequence::create(MoveBy::create(0.5f, {50, 0}), MoveBy::create(0.5f, {50, 0})), ease::backOut));
    frame(0);
    float furthest = 0;
    for (int i = 0; i < 70; ++i) {
        frame(kFrame);
        furthest = std::max(furthest, node->getPositionX());
    }
    EXPECT_GT(furthest, 105);
    EXPECT_NEAR(node->getPositionX(), 100, 1e-4);
}

TEST_F(Actions, StepsMayStopReplaceAndRemove) {
    node->runAction(
            Sequence::create(Delay::create(0.1f), Call::create([&] {
                                 node->stopAllActions();
                                 node->runAction(Sequence::create(Delay::create(1), note("new")))->setTag(7);
                             }),
                             note("old")))
        ->setTag(7);
    frame(0);
    frame(1);
    ASSERT_NE(node->getActionByTag(7), nullptr);
    frames(2, 1);
    EXPECT_EQ(notes, "new");

    // The last reference to the node goes inside its own action.
    const auto leave = [](Node* self) {
        RemoveSelf* const action = RemoveSelf::create();
        action->startWithTarget(self);
        action->step(0);
        ReleasePool::shared().drain();
        EXPECT_FALSE(self->isRunning());  // it lives until the call returns
    };
    node->runAction(Sequence::create(Call::createWithNode(leave), note("never")));
    node->runAction(note("never"));
    node = nullptr;
    frames(2);
    EXPECT_EQ(notes, "new");
}

TEST_F(Actions, LastStepMayStartAnActionWithItsOwnTag) {
    node->runAction(Call::create([&] { node->runAction(Delay::create(1))->setTag(3); }))->setTag(3);
    frame(0);
    ASSERT_NE(node->getActionByTag(3), nullptr);
    EXPECT_EQ(node->getActionByTag(3)->getDuration(), 1);
}

// Each axis on which a move to a point moves is its own, the other belongs to whoever else moves the node.
TEST_F(Actions, AMoveToAPointEndsThereBesideOthers) {
    const struct {
        const char* beside;
        Ptr<Action> other;
        Vec2 end;
    } cases[] = {
        {"a move along the other axis", MoveBy::create(0.5f, {0, 40}), {100, 40}},
        {"a longer one", MoveBy::create(1.5f, {0, 40}), {100, 40}},
        {"a move along the same axis", MoveBy::create(0.5f, {30, 0}), {100, 0}},
        {"a later one to a point",
         Sequence::create(Delay::create(0.5f), MoveTo::create(1, {90, 50})),
         {90, 50}},
    };
    for (const auto& [beside, other, end] : cases) {
        for (const float step : {kFrame, 0.5f}) {
            node->setPosition(0, 0);
            node->runAction(MoveTo::create(1, {100, 0}));
            node->runAction(other);
            frame(0);
            float x = 0;
            for (float time = 0; time < 1.6f; time += step) {
                frame(step);
                EXPECT_LE(std::abs(node->getPositionX() - x), 100 * step * 2.5f) << beside << ": a jump";
                x = node->getPositionX();
            }
            EXPECT_EQ(node->getPositionX(), end.x) << beside;
            EXPECT_NEAR(node->getPositionY(), end.y, 1e-4) << beside;
        }
    }
}

TEST_F(Actions, WhatIsRefusedSaysSo) {
    std::vector<std::string> lines;
    setLogSink([&](std::string_view line) { lines.emplace_back(line); });
    Action* const missing = nullptr;
    const struct {
        const char* what;
        std::function<Ref*()> make;
    } cases[] = {
        {"no action", [&] { return node->runAction(nullptr); }},
        {"no action with a tag", [&] { return node->runAction(nullptr, 3); }},
        {"a null part", [&] { return Sequence::create(note("a"), missing); }},
        {"no parts", [&] { return Together::create(Vector<Action*>()); }},
        {"nothing to repeat", [&] { return Repeat::create(nullptr); }},
    };
    for (const auto& [what, make] : cases) {
        lines.clear();
        EXPECT_EQ(make(), nullptr) << what;
        EXPECT_EQ(lines.size(), 1u) << what;
    }
    setLogSink({});
}

TEST_F(Actions, PathsPassTheirMiddle) {
    const BezierPath arch{{0, 100}, {100, 100}, {100, 0}};
    const Ptr<Sequence> corner =
        Sequence::create(MoveBy::create(0.5f, {50, 0}), MoveBy::create(0.5f, {0, 80}));
    const struct {
        Ptr<Action> action;
        Vec2 middle, end;
    } paths[] = {
        {JumpTo::create(1, {100, 0}, 40, 1), {50, 40}, {100, 0}},
        {BezierTo::create(1, arch), {50, 75}, {100, 0}},
        {BezierBy::create(1, arch)->reverse(), {-50, 75}, {-100, 0}},
        {corner->clone(), {50, 0}, {50, 80}},
        {corner->reverse(), {0, -80}, {-50, -80}},
    };
    for (const auto& [action, middle, end] : paths) {
        node->setPosition(0, 0);
        node->runAction(action);
        frame(0);
        frame(0.5f);
        EXPECT_EQ(node->getPosition(), middle);
        frame(0.5f);
        EXPECT_EQ(node->getPosition(), end);
    }
}

TEST_F(Actions, LeadValuesAndFrames) {
    struct Counter : Node, TweenDelegate {
        void updateTweenAction(float value, const std::string& key) override { values[key] = value; }
        std::map<std::string, float> values;
    };
    const auto counter = make<Counter>();
    scene->addChild(counter);
    counter->runAction(TweenAction::create(1, "coins", 10, 20));

    Image image;
    image.init(4, 4);
    Texture* const texture = Texture::create(image);
    const Vector<SpriteFrame*> frames{SpriteFrame::create(texture, {0, 0, 2, 2}),
                                      SpriteFrame::create(texture, {2, 0, 2, 2})};
    const Ptr<Sprite> sprite = Sprite::create();
    scene->addChild(sprite);
    sprite->runAction(FrameAnimation::create(frames, 0.4f));
    frame(0);
    EXPECT_TRUE(sprite->isShowing(frames[0]));
    frame(0.5f);
    EXPECT_TRUE(sprite->isShowing(frames[1]));
    EXPECT_EQ(counter->values, (std::map<std::string, float>{{"coins", 15}}));
}

TEST_F(Actions, WaitForTheEntryOfTheirNode) {
    Ptr<Node> later = Node::create();
    later->runAction(note("!"));
    frames(3, 1);
    EXPECT_EQ(notes, "");
    node->addChild(later);
    frames(2);
    EXPECT_EQ(notes, "!");
}

TEST_F(Actions, CurvesStartAndEndExactly) {
    const ease::Curve curves[] = {
        ease::sineIn,           ease::sineOut,   ease::sineInOut,   ease::exponentialIn, ease::exponentialOut,
        ease::exponentialInOut, ease::cubicIn,   ease::in(1.5f),    ease::inOut(1.2f),   ease::backIn,
        ease::backInOut,        ease::bounceOut, ease::elasticOut()};
    int index = 0;
    for (const ease::Curve& curve : curves) {
        float value = -1;
        node->runAction(Ease::create(FloatAction::create(1, 0, 1, [&](float v) { value = v; }), curve));
        frame(0);
        EXPECT_EQ(value, 0) << index;
        frame(0.499f);
        const float before = value;
        frame(0.002f);
        EXPECT_NEAR(value, before, 0.03f) << index;  // no jump in the middle
        frame(1);
        EXPECT_EQ(value, 1) << index++;
    }
}
