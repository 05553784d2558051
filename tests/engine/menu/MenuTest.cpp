/*
 * Presses menu items by sending touches through the dispatcher and counts how often their
 * callbacks run. An item is highlighted while the finger is on it and pressed when the finger
 * lifts there; hiding, disabling, moving or destroying things in between must leave no press and
 * no highlight behind. The later tests leave touches aside and check how items show their
 * pictures, take their size from them, step through states and line up.
 */
#include "engine/menu/Menu.h"

#include "engine/base/Create.h"
#include "engine/support/Stage.h"

using namespace engine;

namespace {

class Menus : public Stage {
protected:
    void SetUp() override {
        // Comes first, as the scene used below belongs to the stage.
        Stage::SetUp();
        scene->addChild(menu = Menu::create());
        // At the origin, so that the places of items are also the places to touch.
        menu->setPosition(0, 0);
    }
    void TearDown() override {
        // Lets go of the menu before the stage is taken down.
        menu = nullptr;
        Stage::TearDown();
    }
    // 20 x 20 points around a place.
    MenuItem* add(Vec2 place, Node* parent = nullptr) {
        MenuItem* item = MenuItem::create([this](Ref*) { ++presses; });
        item->setContentSize({20, 20});
        // The place is the middle of the item: one at 50 reaches from 40 to 60.
        item->setPosition(place);
        (parent ? parent : menu.get())->addChild(item);
        return item;
    }

    EventDispatcher& events = director.events();
    Ptr<Menu> menu;
    int presses = 0;
};

}  // namespace

TEST_F(Menus, FrontMostItemIsPressedAndTheHighlightFollowsTheFinger) {
    MenuItem* covered = add({50, 50});
    MenuItem* item = add({50, 50});
    MenuItem* neighbour = add({100, 50});
    events.touchBegan(1, {45, 45});
    EXPECT_TRUE(item->isSelected());
    EXPECT_FALSE(covered->isSelected());
    events.touchMoved(1, {100, 50});
    EXPECT_FALSE(item->isSelected());
    EXPECT_TRUE(neighbour->isSelected());
    // No item is here, so the highlight goes out and lifting the finger presses nothing.
    events.touchMoved(1, {300, 50});
    EXPECT_FALSE(neighbour->isSelected());
    events.touchEnded(1, {300, 50});
    EXPECT_EQ(presses, 0);
    tap({50, 50});
    // One press and not two, as the covered item at the same place gets nothing.
    EXPECT_EQ(presses, 1);
}

TEST_F(Menus, OnlyWhatCanBeSeenAndPressedTakesATouch) {
    MenuItem* item = add({50, 50});
    // Each entry takes the item out of reach in its own way; a scale of 0 leaves it no area to
    // hit.
    const std::function<void(bool)> switches[] = {
        [&](bool on) { item->setEnabled(on); },       [&](bool on) { item->setVisible(on); },
        [&](bool on) { item->setScale(on ? 1 : 0); }, [&](bool on) { menu->setVisible(on); },
        [&](bool on) { scene->setVisible(on); },      [&](bool on) { menu->setEnabled(on); },
    };
    // The second tap shows that the switch alone held the item back and that nothing of it
    // lingers. Taking the count sets it back to 0 for the next round.
    for (const auto& turn : switches) {
        turn(false);
        tap({50, 50});
        EXPECT_EQ(std::exchange(presses, 0), 0);
        turn(true);
        tap({50, 50});
        EXPECT_EQ(std::exchange(presses, 0), 1);
    }
    // Three times as large, the item reaches from 20 to 80. Touches at 75 would miss it at its
    // plain size, which ends at 60.
    item->setScale(3);
    tap({75, 50});
    EXPECT_EQ(presses, 1);
}

TEST_F(Menus, DisablingDuringATouchLeavesNothingPressed) {
    MenuItem* item = add({50, 50});
    events.touchBegan(1, {50, 50});
    // Takes the highlight away at once, and the end of the touch that comes while the menu is off
    // presses nothing.
    menu->setEnabled(false);
    EXPECT_FALSE(item->isSelected());
    events.touchEnded(1, {50, 50});
    menu->setEnabled(true);
    EXPECT_EQ(presses, 0);
    tap({50, 50});
    EXPECT_EQ(presses, 1);
}

TEST_F(Menus, WhatIsHiddenUnderTheFingerIsNotPressed) {
    MenuItem* const item = add({50, 50});
    // Hiding the menu or the scene hides the item with it, so it is not enough to look at the item
    // alone when the finger lifts.
    for (Node* const hidden :
         {static_cast<Node*>(item), static_cast<Node*>(menu), static_cast<Node*>(scene)}) {
        events.touchBegan(1, {50, 50});
        hidden->setVisible(false);
        events.touchEnded(1, {50, 50});
        EXPECT_FALSE(item->isSelected());
        EXPECT_EQ(std::exchange(presses, 0), 0);
        hidden->setVisible(true);
        tap({50, 50});
        EXPECT_EQ(std::exchange(presses, 0), 1);
    }
}

TEST_F(Menus, ItemsMayMoveToAnotherMenuWhilePressed) {
    Menu* overlay = Menu::create();
    overlay->setPosition(0, 0);
    scene->addChild(overlay);
    // The Ptr keeps the item alive while it is in neither menu.
    const Ptr<MenuItem> item = add({50, 50});
    events.touchBegan(1, {50, 50});
    // The first menu still has the touch but must forget the item that leaves it. The second never
    // saw the touch begin, so its end presses nothing in either.
    item->removeFromParent(false);
    overlay->addChild(item);
    EXPECT_FALSE(item->isSelected());
    events.touchEnded(1, {50, 50});
    EXPECT_EQ(presses, 0);
    tap({50, 50});
    EXPECT_EQ(presses, 1);
    item->removeFromParent(false);
    menu->addChild(item);
    tap({50, 50});
    EXPECT_EQ(presses, 2);
}

TEST_F(Menus, CallBacksMayDestroyEverythingAround) {
    Node* alert = Node::create();
    Menu* inner = Menu::create();
    inner->setPosition(0, 0);
    alert->addChild(inner);
    scene->addChild(alert);
    std::string seen;
    MenuItem* close = add({50, 50}, inner);
    // The callback is emptied and the alert removed while it runs. It reads text after that, so
    // the function has to outlive its own replacement.
    close->setCallback([&, text = std::string(100, 'x')](Ref* sender) {
        dynamic_cast<MenuItem*>(sender)->setCallback(nullptr);
        alert->removeFromParent();
        ReleasePool::shared().drain();
        EXPECT_FALSE(inner->isRunning());  // menu and item live until the call returns
        EXPECT_TRUE(dynamic_cast<MenuItem*>(sender)->isEnabled());
        seen = text;
    });
    frame();
    const auto touch = make<Touch>(1, Vec2{50, 50});
    // Goes past the dispatcher, so nothing that a delivery would keep alive helps here: the menu
    // has to hold on to itself and the item.
    inner->onTouchBegan(touch, nullptr);  // as subclasses call them
    inner->onTouchEnded(touch, nullptr);
    EXPECT_EQ(seen.size(), 100u);
    // Nothing of the alert may be left to answer at this place.
    tap({50, 50});
}

// As buttons in scroll views: both get the touch, and the view's drag takes it from the button.
TEST_F(Menus, AViewBehindSharesTheTouch) {
    class DragMenu : public Menu {
    public:
        // A move counts as a cancel, so the item loses its press while the view goes on to scroll
        // by 58 - 50 = 8. A tap without a move still presses.
        void onTouchMoved(Touch* touch, Event* event) override { onTouchCancelled(touch, event); }
    };
    const auto inner = make<DragMenu>();
    inner->init();
    // With false the menu does not swallow the touch, which then reaches the view behind.
    inner->listenToTouches(false);
    inner->setPosition(0, 0);
    Layer* view = Layer::create();
    float scrolled = 0;
    const auto drag = make<TouchListener>();
    drag->onBegan = [](Touch*, Event*) { return true; };
    drag->onMoved = [&](Touch* touch, Event*) { scrolled += touch->getDelta().y; };
    events.add(drag, view);
    view->addChild(inner);
    scene->addChild(view);
    add({50, 50}, inner);
    events.touchBegan(1, {50, 50});
    events.touchMoved(1, {50, 58});
    events.touchEnded(1, {50, 58});
    EXPECT_EQ(scrolled, 8);
    EXPECT_EQ(presses, 0);
    tap({50, 50});
    EXPECT_EQ(presses, 1);
}

TEST_F(Menus, PicturesFollowTheState) {
    Node* pictures[3];
    for (Node*& picture : pictures) picture = Node::create();
    pictures[0]->setContentSize({30, 10});
    SpriteItem* item = SpriteItem::create(pictures[0], pictures[1], pictures[2]);
    // Gives one letter for each visible picture, so a single letter means that the other two are
    // hidden.
    const auto shown = [&] {
        std::string names;
        for (int i = 0; i < 3; ++i)
            if (pictures[i]->isVisible()) names += "nsd"[i];
        return names;
    };
    EXPECT_EQ(item->getContentSize(), (Size{30, 10}));
    EXPECT_EQ(shown(), "n");
    item->selected();
    EXPECT_EQ(shown(), "s");
    item->setEnabled(false);
    EXPECT_EQ(shown(), "d");
    // Without a picture for the disabled state the item goes back to the normal one, though it is
    // still disabled.
    item->setDisabledImage(nullptr);
    EXPECT_EQ(pictures[2]->getParent(), nullptr);
    // The picture taken out keeps its own visible flag and would add a d to the answer.
    pictures[2]->setVisible(false);
    EXPECT_EQ(shown(), "n");

    Node* title = Node::create();
    item->addChild(title);
    // Added after the title, yet it has to sort beneath it.
    item->setNormalImage(Node::create());
    item->sortChildren();
    EXPECT_EQ(item->getChildren().last(), title);  // a new picture does not cover it
}

TEST_F(Menus, LabelItemsAreAsLargeAsTheirText) {
    struct Text : Node, TextNode {
        void setString(const std::string& string) override {
            text = string;
            setContentSize({10.0f * text.size(), 20});
        }
        const std::string& getString() const override { return text; }
        std::string text;
    };
    // A plain node has no text to set, so no item is made.
    EXPECT_EQ(LabelItem::create(Node::create()), nullptr);
    const auto label = make<Text>();
    LabelItem* item = LabelItem::create(label);
    // Passes the text on and takes over the label's new size: four letters of 10 points make 40.
    item->setString("four");
    EXPECT_EQ(label->text, "four");
    EXPECT_EQ(item->getContentSize(), (Size{40, 20}));
}

TEST_F(Menus, TogglesShowTheNextAndThenCallBack) {
    int shown = -1;
    const Vector<MenuItem*> states{MenuItem::create(), MenuItem::create()};
    ToggleItem* toggle = ToggleItem::create(
        [&](Ref* sender) { shown = dynamic_cast<ToggleItem*>(sender)->getShownIndex(); }, states);
    // Setting the index is silent. activate first moves on, from the last of two states round to
    // 0, and then calls back, so the callback reads the new index.
    toggle->setShownIndex(1);
    EXPECT_EQ(shown, -1);
    toggle->activate();
    EXPECT_EQ(shown, 0);
    EXPECT_TRUE(states[0]->isVisible());
    EXPECT_FALSE(states[1]->isVisible());
}

TEST_F(Menus, AlignsItsItemsAroundItsOrigin) {
    for (int i = 0; i < 3; ++i) add({});
    // Three heights of 20 and two gaps of 10 make 80, so the column begins at 40 and the first
    // middle lies at 30.
    menu->alignItemsInColumn(10);
    const Vector<Node*>& items = menu->getChildren();
    EXPECT_EQ(items[0]->getPosition(), (Vec2{0, 30}));
    EXPECT_EQ(items[2]->getPosition(), (Vec2{0, -30}));
    // Two items go in a row, and the one left over is centred in the next. The rows lie 25 apart,
    // 20 for the height and 5 between.
    menu->alignItemsInRows(2);
    EXPECT_EQ(items[0]->getPosition(), (Vec2{-80, 12.5f}));
    EXPECT_EQ(items[1]->getPosition(), (Vec2{80, 12.5f}));
    EXPECT_EQ(items[2]->getPosition(), (Vec2{0, -12.5f}));
}
