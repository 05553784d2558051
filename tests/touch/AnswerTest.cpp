#include <sstream>

#include "debug/Gallery.h"
#include "engine/audio/EffectPlayer.h"
#include "liveops/events/EventFixture.h"
#include "merge/board/MergeItemNode.h"
#include "ui/MenuItemSpriteExt.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

constexpr Vec2 kBeside{-500, -500};  // the screen

void settle(float seconds) {
    constexpr float kLongFrame = 0.05f;
    for (; seconds > 0; seconds -= kLongFrame) Director::shared().frame(kLongFrame);
}

// What can be seen of a node and all that it holds.
void describe(const Node* node, std::ostream& out) {
    if (!node->isVisible()) return;
    out << node << ' ' << node->getScaleX() << ' ' << node->getScaleY() << ' ' << int{node->getColor().g}
        << '\n';
    for (const Node* const child : node->getChildren()) describe(child, out);
}
std::string lookOf(const Node* node) {
    std::ostringstream out;
    describe(node, out);
    return out.str();
}

// The sounds that an action starts: their ids count up.
int soundsOf(const std::function<void()>& action) {
    const auto count = [] { return EffectPlayer::shared().play("Sounds_Android/count.ogg", false, 0); };
    const int before = count();
    action();
    return count() - before - 1;
}

using TouchAnswer = EventFixture;

}  // namespace

// In the frame in which the finger comes down.
TEST_F(TouchAnswer, EveryButtonShowsThatItIsPressed) {
    int pressed = 0;
    for (const GalleryEntry& entry : Gallery::entries()) {
        Node* const layer = Layer::create();
        show(layer);
        ASSERT_TRUE(Gallery::show(entry, layer));
        settle(2);
        for (MenuItemSpriteExt* const button : find<MenuItemSpriteExt>(layer)) {
            button->setRepeatBonuceAction(false);
            button->setRepeatRemindAction(false);
            const std::string before = lookOf(button);
            const Vec2 at = NodeUtil::convertToWorldSpace(button);
            down(at);
            frame();
            if (button->isSelected()) {  // nothing lies over it
                ++pressed;
                EXPECT_NE(lookOf(button), before) << entry.name << ", " << typeid(*button).name();
            }
            move(kBeside);
            up(kBeside);
        }
    }
    EXPECT_GT(pressed, 300);
}

// In the frame in which the finger goes up.
TEST_F(TouchAnswer, EveryButtonOfTheScreensIsHeard) {
    for (const LayerType screen : {kLayerTypeRestaurant, kLayerTypeMerge})
        for (int i = 0;; ++i) {
            goTo(screen);
            ASSERT_TRUE(comes(isFree));
            settle(1);
            const Vector<MenuItemSpriteExt*> buttons = shown<MenuItemSpriteExt>();
            if (i >= buttons.size()) break;
            const Vec2 at = NodeUtil::convertToWorldSpace(buttons[i]);
            down(at);
            if (buttons[i]->isSelected())
                EXPECT_GT(soundsOf([at] { up(at); }), 0) << typeid(*buttons[i]).name();
            else up(at);
        }
}

TEST_F(TouchAnswer, EveryItemOnTheBoardIsHeard) {
    goTo(kLayerTypeMerge);
    ASSERT_TRUE(comes(isFree));
    settle(1);
    for (const MergeItemNode* const item : shown<MergeItemNode>()) {
        if (!item->isStatusExchangeable() || item->isAreaLocked()) continue;
        const Vec2 at = NodeUtil::convertToWorldSpace(item);
        down(at);
        frame();
        EXPECT_GT(soundsOf([at] { up(at); }), 0) << item->getItemID() << '_' << item->getItemLevel();
        settle(0.5f);
    }
}

// An item follows the finger from where it was taken: no jump at the beginning, no frame too late.
TEST_F(TouchAnswer, ADraggedItemSticksToTheFinger) {
    goTo(kLayerTypeMerge);
    ASSERT_TRUE(comes(isFree));
    settle(1);
    const MergeItemNode* item = nullptr;
    for (const MergeItemNode* const node : shown<MergeItemNode>())
        if (node->isStatusExchangeable() && !node->isLocked()) item = node;
    ASSERT_TRUE(item);
    const Vec2 start = NodeUtil::convertToWorldSpace(item), taken = start + Vec2{15, 15};
    Vec2 last = start;
    down(taken);
    for (int way = 6; way <= 60; way += 6) {
        const Vec2 finger = taken + Vec2{0, static_cast<float>(way)};
        move(finger);
        EXPECT_LT(NodeUtil::convertToWorldSpace(item).distance(last), 12) << way;
        last = NodeUtil::convertToWorldSpace(item);
        if (way < 36) continue;
        EXPECT_LT(last.distance(finger), 0.1f) << way;
    }
    EXPECT_GT(soundsOf([&] { up(taken); }), 0);
}
