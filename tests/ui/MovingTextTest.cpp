/*
 * Runs the moving labels through their animations and compares them at chosen times. AnimateLabel
 * counts up to a number and reports the end through a callback; LabelAnimated moves its letters,
 * which are its children, one by one. The tests look at texts, scales and positions after a wait,
 * and also at what interrupted movements leave behind. The last test checks curve lengths against
 * known values.
 */
#include "support/GameFixture.h"
#include "ui/AnimateLabel.h"
#include "ui/BezierUtil.h"
#include "ui/LabelAnimated.h"

using namespace engine;

namespace {

constexpr const char* kFont = "Fonts/PoetsenOne-Regular.ttf";

using MovingTextTest = GameFixture;

TEST_F(MovingTextTest, ANumberCountsUpButNotDown) {
    AnimateLabel* const label = AnimateLabel::createWithTTF("100", kFont, 20);
    int ends = 0;
    label->didFinishCallback = [&](AnimateLabel*) { ++ends; };
    show(label);
    const auto told = [&] { return label->getLabelTTF()->getString(); };
    // Runs frames until the callback raises ends and returns the time that took. Without a
    // callback it gives up at 3 seconds, which fails the comparison.
    const auto secondsTo = [&](int number) {
        const int before = ends;
        label->updateLabelNumber(number, true);
        float seconds = 0;
        for (; ends == before && seconds < 3; seconds += kFrame) frame();
        return seconds;
    };
    EXPECT_EQ(told(), "100");
    EXPECT_NEAR(secondsTo(30), 0.5f, 0.05f) << "one a frame";
    // 1170 more in 1.5 seconds: a long way is covered in larger steps, not one by one.
    EXPECT_NEAR(secondsTo(1200), 1.5f, 0.05f);
    EXPECT_EQ(told(), "1 200");

    label->updateLabelNumber(2000, true);
    wait(0.5f);
    // The count to 2000 is still under way. A lower number ends it and is shown at once.
    label->updateLabelNumber(50, true);
    EXPECT_EQ(told(), "50");
    label->updateLabelNumber(-5, true);
    EXPECT_EQ(told(), "0");
    // Time for a forgotten count to write over the 0, if one were still running.
    wait(1);
    EXPECT_EQ(told(), "0");
    // Two from secondsTo(). Neither the interrupted count nor the numbers set at once have called
    // back.
    EXPECT_EQ(ends, 2);

    label->setNumberFormatting(false);
    label->updateLabelNumber(123456, false);
    EXPECT_EQ(told(), "123456");
    label->setPerfectWidth(label->getContentSize().width / 2);
    EXPECT_FLOAT_EQ(label->getScale(), 0.5f);
}

TEST_F(MovingTextTest, TypesLetterAfterLetter) {
    LabelAnimated* const label = LabelAnimated::createWithTTF("ab cd", kFont, 20);
    show(label);
    // A child that is no letter. The new text has four letters, so a count of 4 means that
    // setString() removed this one too.
    label->addChild(Node::create());
    label->setString("abc d");
    ASSERT_EQ(label->getChildrenCount(), 4) << "a space has no letter";
    const auto seen = [&] {
        int count = 0;
        // A letter counts as typed once its scale is exactly 1.
        for (Node* const letter : label->getChildren()) count += letter->getScale() == 1;
        return count;
    };
    int done = 0;
    label->animateInTypeWriter(0.6f, false, [&] { ++done; });
    wait(0.1f);
    EXPECT_EQ(seen(), 1);
    wait(0.2f);
    EXPECT_EQ(seen(), 2);
    EXPECT_EQ(done, 0);
    wait(0.5f);
    EXPECT_EQ(seen(), 4);
    EXPECT_EQ(done, 1);

    label->animateInTypeWriter(1, false, [&] { ++done; });
    // Stopping the letters also drops the callback, so done stays at 1 below.
    label->stopActionsOnAllSprites();
    label->setAllCharsScale(1);
    wait(2);
    EXPECT_EQ(done, 1);
    label->setString("");
    // Without letters there is nothing to type, and the callback does not come.
    label->animateInTypeWriter(1, false, [&] { ++done; });
    // There is no letter 5, and 300 is above the highest opacity of 255; the call has to put up
    // with both.
    label->setCharOpacity(5, 300);
    wait(2);
    EXPECT_EQ(done, 1);
}

TEST_F(MovingTextTest, EveryMovementBringsTheLettersHome) {
    using Move = std::function<void(LabelAnimated*)>;
    const Move moves[] = {
        [](LabelAnimated* label) { label->animateInFlyInFromLeft(0.5f); },
        [](LabelAnimated* label) { label->animateInFlyInFromRight(0.5f); },
        [](LabelAnimated* label) { label->animateInFlyInFromTop(0.5f); },
        [](LabelAnimated* label) { label->animateInFlyInFromBottom(0.5f); },
        [](LabelAnimated* label) { label->animateInDropFromTop(0.5f); },
        [](LabelAnimated* label) { label->animateInSwell(0.5f); },
        [](LabelAnimated* label) { label->animateRainbow(0.3f); },
        [](LabelAnimated* label) { label->animateInRevealFromLeft(0.5f); },
        [](LabelAnimated* label) { label->animateInSpin(0.5f, 2); },
        [](LabelAnimated* label) { label->animateInVortex(0.5f, 2); },
        [](LabelAnimated* label) { label->animateJump(0.5f, 20, 0.5f); },
        [](LabelAnimated* label) { label->animateStretchElastic(0.2f, 0.5f, 2); },
    };
    int number = 0;
    for (const Move& move : moves) {
        SCOPED_TRACE(number++);
        Node* const stage = Node::create();
        LabelAnimated* const label = LabelAnimated::createWithTTF("letters", kFont, 20);
        // The label gets a parent of its own, so that whatever a movement adds beside it can be
        // counted at the end.
        stage->addChild(label);
        show(stage);
        // Noted before the movement starts, as it may displace the letters at once.
        std::vector<std::pair<const Node*, Vec2>> homes;
        for (const Node* const letter : label->getChildren())
            homes.emplace_back(letter, letter->getPosition());
        move(label);
        wait(2.5f);
        for (const auto& [letter, home] : homes) {
            EXPECT_NEAR(letter->getPosition().distance(home), 0, 0.01f);
            EXPECT_NEAR(letter->getScale(), 1, 0.001f);
            EXPECT_EQ(letter->getOpacity(), 255);
        }
        EXPECT_EQ(stage->getChildrenCount(), 1) << "ghosts leave";
    }
    LabelAnimated* const label = LabelAnimated::createWithTTF("letters", kFont, 20);
    show(label);
    label->flyPastAndRemove();
    wait(3);
    // One of the seven letters has gone for good.
    EXPECT_EQ(label->getChildrenCount(), 6);
}

TEST_F(MovingTextTest, ACurveHasALength) {
    // All four points lie on one line, so the length is the plain distance, although the inner
    // points are unevenly spaced.
    EXPECT_NEAR(BezierUtil::getBezierLength({0, 0}, {30, 0}, {70, 0}, {100, 0}), 100, 0.01f);
    const float circle = 0.5523f;  // a quarter of it, nearly
    // A quarter of a circle with radius 1 is half of pi long, 1.5708.
    EXPECT_NEAR(BezierUtil::getBezierLength({1, 0}, {1, circle}, {circle, 1}, {0, 1}), 1.5708f, 0.001f);
}

}  // namespace
