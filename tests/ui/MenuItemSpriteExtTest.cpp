/*
 * Presses, animates and decorates a MenuItemSpriteExt. SetUp() puts one button into a shown Menu
 * and counts its clicks, so the tests can send touches through the menu or call the button's
 * methods directly. Several animations change the same scale, and most tests check which value
 * wins when they meet.
 */
#include "ui/MenuItemSpriteExt.h"

#include "engine/menu/Menu.h"
#include "support/GameFixture.h"
#include "ui/Look.h"
#include "ui/ReminderNode.h"

using namespace engine;

namespace {

class MenuItemSpriteExtTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        Menu* const menu = Menu::create();
        button = MenuItemSpriteExt::create(group({300, 300}), nullptr, [this](Ref*) { ++clicks; });
        menu->addChild(button);
        show(menu);
    }

    MenuItemSpriteExt* button = nullptr;
    int clicks = 0;
};

TEST_F(MenuItemSpriteExtTest, ShrinksUnderTheFingerAndSpringsBack) {
    const Vec2 place = button->convertToWorldSpace({});
    // Close to the lower left corner, which a shrinking button may draw away from under the
    // finger; the click must count all the same.
    down(place + Vec2{5, 5});
    wait(0.2f);
    EXPECT_FLOAT_EQ(button->getScale(), 0.92f);
    up(place + Vec2{5, 5});
    EXPECT_EQ(clicks, 1);
    // It swings beyond its normal size first and settles at 1 afterwards.
    EXPECT_TRUE(until([this] { return button->getScale() > 1.1f; }, 1));
    wait(0.5f);
    EXPECT_FLOAT_EQ(button->getScale(), 1);
}

TEST_F(MenuItemSpriteExtTest, StaysSmallWhenPressedAgainDuringItsWobble) {
    tap(button);
    wait(0.05f);
    // The wobble of the tap is still running after 0.05 seconds. It must not carry the scale back
    // to 1 while the button is held.
    button->selected();
    wait(0.5f);
    EXPECT_FLOAT_EQ(button->getScale(), 0.92f);
}

TEST_F(MenuItemSpriteExtTest, BreathesAgainAfterAPress) {
    button->setRepeatBonuceAction(true);
    wait(0.5f);
    // Breathing stretches the two axes differently, so unequal scales show that it runs.
    EXPECT_NE(button->getScaleX(), button->getScaleY());
    tap(button);
    wait(1);
    EXPECT_NE(button->getScaleX(), button->getScaleY());
    button->setRepeatBonuceAction(false);
    // No frame in between: switching it off restores the scale at once.
    EXPECT_FLOAT_EQ(button->getScaleX(), 1);
}

TEST_F(MenuItemSpriteExtTest, BreathesAroundTheScaleAtRest) {
    button->setRepeatBonuceAction(true);
    // Changed while the breathing runs, which must move to the new scale instead of returning to
    // 1.
    button->setOriginalScale(0.5f);
    wait(1);
    EXPECT_NEAR(button->getScale(), 0.5f, 0.05f);
}

TEST_F(MenuItemSpriteExtTest, ShowsTheTitleOfItsState) {
    Node* const normal = Node::create();
    Node* const pressed = Node::create();
    button->setNormalTitle(normal);
    button->setEnabled(false);
    EXPECT_TRUE(normal->isVisible()) << "there is none for a disabled button";
    button->setEnabled(true);
    button->setSelectedTitle(pressed);
    EXPECT_FALSE(pressed->isVisible());
    button->selected();
    EXPECT_TRUE(pressed->isVisible());
    EXPECT_FALSE(normal->isVisible());
}

TEST_F(MenuItemSpriteExtTest, KeepsOneBadge) {
    // The button has children of its own, so the badge is expected at this index, behind them.
    const int before = button->getChildrenCount();
    button->showReminder(4);
    button->showReminder(1000);
    button->showDotReminder();
    ASSERT_EQ(button->getChildrenCount(), before + 1);
    const auto* const badge = dynamic_cast<ReminderNode*>(button->getChildren()[before]);
    ASSERT_TRUE(badge);
    EXPECT_EQ(badge->getStyle(), ReminderNode::Dot);
    EXPECT_EQ(badge->getPosition(), button->getContentSize().corner());
    // Zero hides the badge but leaves it a child, which is why it can still be read here.
    button->showReminder(0);
    EXPECT_FALSE(badge->isVisible());
}

TEST_F(MenuItemSpriteExtTest, GivesSmallPicturesARoomyTouchBox) {
    const Size icon = design(Size{60, 60}), box = design(Size{120, 120});
    Node* const picture = group({60, 60});
    EXPECT_EQ(MenuItemSpriteExt::create(picture, nullptr, box)->getContentSize(), box);
    // The picture keeps its 60 by 60 and moves to the middle of the box, at 60, 60 in design
    // units.
    EXPECT_EQ(picture->getPosition(), box.corner() / 2);
    EXPECT_EQ(picture->getContentSize(), icon);
}

}  // namespace
