/*
 * Sends touches, wheel turns, keys and named events through the director's EventDispatcher and
 * checks who hears them and in which order. Touch listeners made by listen add their name and a
 * mark to one shared string: + for began, ~ for moved, - for ended, x for cancelled. A touch goes
 * from the foremost node to the back; those who claim it at its start hear the rest of it, and one
 * who claims and swallows keeps it from those behind. take reads the string and empties it between
 * steps.
 */
#include "engine/input/EventDispatcher.h"

#include "engine/base/Create.h"
#include "engine/platform/TextInput.h"
#include "engine/scene/Layer.h"
#include "engine/support/Stage.h"

using namespace engine;

namespace {

class Input : public Stage {
protected:
    // A listener that writes down what it hears.
    TouchListener* listen(Node* node, std::string name, bool claims, bool swallows = false) {
        const auto listener = make<TouchListener>();
        listener->swallows = swallows;
        // Makes one callback for each mark. Each holds its own copy of the name, as it runs long
        // after listen has returned.
        const auto hear = [this, name](const char* what) {
            return [this, name, what](Touch*, Event*) { heard += name + what + " "; };
        };
        // The comma writes the mark first and then returns claims, which decides whether the
        // listener hears the rest of the touch.
        listener->onBegan = [hear, claims](Touch* touch, Event* event) {
            return hear("+")(touch, event), claims;
        };
        listener->onMoved = hear("~");
        listener->onEnded = hear("-");
        listener->onCancelled = hear("x");
        events.add(listener, node);
        return listener;
    }
    Node* add(Node* parent, int zOrder = 0) {
        Node* node = Node::create();
        parent->addChild(node, zOrder);
        return node;
    }
    std::string take() { return std::exchange(heard, {}); }

    EventDispatcher& events = director.events();
    std::string heard;
};

}  // namespace

TEST_F(Input, AsksWhatIsDrawnLastFirst) {
    Node* parent = add(scene);
    Node* front = add(scene);
    Node* behind = add(parent, -1);
    Node* child = add(parent);
    listen(behind, "behind", false);
    listen(parent, "parent", false);
    listen(front, "front", false);
    listen(child, "child", false);
    tap({});
    // Drawn are behind, parent, child and front, as a negative z order puts a child beneath its
    // parent; the touch asks in reverse. Nobody claims it, so no end is heard.
    EXPECT_EQ(take(), "front+ child+ parent+ behind+ ");
    front->setLocalZOrder(-1);
    behind->setVisible(false);  // raw listeners hear all the same
    tap({});
    EXPECT_EQ(take(), "child+ parent+ behind+ front+ ");
}

TEST_F(Input, SwallowingKeepsATouchFromAllBehind) {
    listen(add(scene), "c", true);
    // The node added last is the foremost, so a is asked first. It claims without swallowing and
    // the touch goes on to b, which stops it before c.
    TouchListener* middle = listen(add(scene), "b", true, true);
    listen(add(scene), "a", true);
    events.touchBegan(1, {1, 1});
    events.touchMoved(1, {2, 2});
    events.touchEnded(1, {2, 2});
    EXPECT_EQ(take(), "a+ b+ a~ b~ a- b- ");
    middle->swallows = false;
    tap({});
    EXPECT_EQ(take(), "a+ b+ c+ a- b- c- ");
}

TEST_F(Input, ListenersMayComeAndGoDuringADelivery) {
    Node* node = add(scene);
    listen(node, "behind", true);
    // The Ptr keeps the listener alive once the dispatcher has let go of it.
    const Ptr<TouchListener> shy = listen(add(scene), "shy", true);
    const Ptr<TouchListener> late = make<TouchListener>();
    late->onBegan = [&](Touch*, Event*) { return heard += "late ", true; };
    shy->onBegan = [&](Touch*, Event*) {
        events.remove(shy);
        events.add(late, node);
        return true;
    };
    events.touchBegan(1, {});
    events.touchMoved(1, {1, 0});
    events.touchEnded(1, {});
    // shy claimed the touch but is gone before the move, and late came during the delivery, so it
    // has to wait for the next touch.
    EXPECT_EQ(take(), "behind+ behind~ behind- ");
    tap({});
    // Both listeners belong to one node, where the one added first is asked first.
    EXPECT_EQ(take(), "behind+ late behind- ");
}

TEST_F(Input, ListenersMayRemoveTheirNode) {
    Node* node = add(scene);
    TouchListener* listener = listen(node, "", true);
    // A hundred characters do not fit into a string's own buffer, so a callback destroyed too
    // early would read freed memory when it copies big.
    listener->onBegan = [&, big = std::string(100, 'x')](Touch*, Event*) {
        node->removeFromParent();
        ReleasePool::shared().drain();
        EXPECT_FALSE(node->isRunning());  // it lives until the call returns
        heard = big;
        return true;
    };
    frame();
    tap({});
    EXPECT_EQ(take().size(), 100u);
    tap({});
    EXPECT_EQ(take(), "");
}

TEST_F(Input, OneFingerForEachListenerUnlessItWantsMore) {
    TouchListener* listener = listen(add(scene), "a", true, true);
    listen(scene, "s", true);
    events.touchBegan(1, {});
    // Listener a holds finger 1 and takes just one, so finger 2 passes on to s although a
    // swallows.
    events.touchBegan(2, {});
    EXPECT_EQ(take(), "a+ s+ ");
    events.touchEnded(1, {});
    events.cancelTouches();
    EXPECT_EQ(take(), "a- sx ");
    listener->multiTouch = true;
    for (int id = 1; id <= 5; ++id) events.touchBegan(id, {});
    // Now a takes all five, and as it swallows them s hears none.
    EXPECT_EQ(take(), "a+ a+ a+ a+ a+ ");
    events.cancelTouches();
}

TEST_F(Input, ATouchIsOneObjectFromBeganToEnded) {
    Ptr<Touch> kept;
    TouchListener* listener = listen(scene, "", true);
    listener->onBegan = [&](Touch* touch, Event*) { return kept = touch, true; };
    listener->onEnded = [&](Touch* touch, Event*) { EXPECT_EQ(touch, kept.get()); };
    events.touchBegan(3, {1, 1});
    events.touchMoved(3, {5, 5});
    events.touchEnded(3, {8, 9});
    EXPECT_EQ(kept->getLocation(), (Vec2{8, 9}));
    // The previous place is that of the last move, while the start stays where the finger came
    // down.
    EXPECT_EQ(kept->getPreviousLocation(), (Vec2{5, 5}));
    EXPECT_EQ(kept->getStartLocation(), (Vec2{1, 1}));
}

TEST_F(Input, NodesThatAreOffHearNothing) {
    const Ptr<Node> node = add(scene);
    listen(node, "a", true);
    // With false the listener stays with the node and wakes when the node is back. The plain call
    // further down drops it for good.
    node->removeFromParent(false);
    tap({});
    EXPECT_EQ(take(), "");
    scene->addChild(node);
    tap({});
    EXPECT_EQ(take(), "a+ a- ");
    node->removeFromParent();
    scene->addChild(node);
    tap({});
    EXPECT_EQ(take(), "");
}

namespace {

// onWheel returns whether the list moved, and that is what keeps the turn from going further back.
// turned grows even if the answer is no, so it shows who was asked.
class List : public Layer {
public:
    bool letsTouch(const Node&) const override { return !held; }
    bool onTouchBegan(Touch*, Event*) override { return ++touches; }
    bool onWheel(Vec2, Vec2 notches) override {
        turned += notches.y;
        return moves;
    }
    bool held = false, moves = true;
    float turned = 0;
    int touches = 0;
};

}  // namespace

TEST_F(Input, TheWheelMovesTheForemostThatMoves) {
    const auto addList = [&] {
        const auto list = make<List>();
        list->init();
        list->listenToTouches();
        scene->addChild(list);
        return list;
    };
    const auto behind = addList(), front = addList();
    // This one swallows touches and lies in front of both lists, yet the wheel passes it by.
    listen(add(scene), "button", true, true);
    const auto turn = [&] {
        // Both are cleared first, so the pair tells of this turn alone: the front list, then the
        // one behind.
        front->turned = behind->turned = 0;
        events.wheelTurned({}, {0, 0.5f});
        return std::pair(front->turned, behind->turned);
    };
    EXPECT_EQ(turn(), std::pair(0.5f, 0.0f));
    front->moves = false;
    // A list that does not move is asked but lets the turn go on.
    EXPECT_EQ(turn(), std::pair(0.5f, 0.5f));
    front->held = true;
    // letsTouch says no, so the front list is not even asked.
    EXPECT_EQ(turn(), std::pair(0.0f, 0.5f));
    front->held = false;
    front->stopListeningToTouches();
    EXPECT_EQ(turn(), std::pair(0.0f, 0.5f));
    EXPECT_EQ(behind->touches + front->touches, 0);
    EXPECT_EQ(take(), "") << "a turn is no touch";

    // The button takes this finger, and still no list turns while it is down.
    events.touchBegan(1, {});
    EXPECT_EQ(turn(), std::pair(0.0f, 0.0f)) << "a finger holds what would move";
    events.touchEnded(1, {});
    events.setEnabled(false);
    EXPECT_EQ(turn(), std::pair(0.0f, 0.0f));
    events.setEnabled(true);
}

namespace {

// Takes the back key as the game's windows do, and closes without animation.
class BackWindow : public Layer {
public:
    static BackWindow* create(int& closed) {
        return createWith<BackWindow>([&](BackWindow& window) {
            // The count is kept by the test, as the window does not last beyond its closing.
            window.closed = &closed;
            if (!window.init()) return false;
            window.listenToKeys();
            return true;
        });
    }
    void onKeyReleased(KeyCode key, Event* event) override {
        // The mark set below makes a window further back stop here when it gets the same event.
        if (key != KeyCode::Back || event->isHandled()) return;
        event->setHandled(true);
        ++*closed;
        // Comes last, as the window may lose its owner here.
        removeFromParent();
    }
    int* closed = nullptr;
};

}  // namespace

TEST_F(Input, OnePressOfTheBackKeyClosesOneThing) {
    int behind = 0, front = 0;
    scene->addChild(BackWindow::create(behind));
    scene->addChild(BackWindow::create(front));
    events.keyPressed(KeyCode::Back);
    events.keyReleased(KeyCode::Back);
    EXPECT_EQ(front, 1);
    EXPECT_EQ(behind, 0);
    events.keyPressed(KeyCode::Back);
    events.keyReleased(KeyCode::Back);
    EXPECT_EQ(behind, 1);
}

TEST_F(Input, KeysOfATextStayWithIt) {
    struct Box : TextInput::Receiver {
        void insertText(std::string_view) override {}
        void deleteBackward() override {}
        void finishText() override { ++finished; }
        int finished = 0;
    } box;
    int closed = 0;
    scene->addChild(BackWindow::create(closed));
    TextInput::shared().open(&box, {});
    events.keyPressed(KeyCode::Space);
    events.keyReleased(KeyCode::Space);
    EXPECT_EQ(box.finished, 0);
    // The open text uses up the back key to finish itself, so the window stays.
    events.keyPressed(KeyCode::Back);
    events.keyReleased(KeyCode::Back);
    EXPECT_EQ(box.finished, 1);
    EXPECT_EQ(closed, 0);
}

TEST_F(Input, NamedEventsReachTheirListeners) {
    int value = 0;
    const auto listener =
        make<CustomListener>("pay", [&](Event* event) { value += *static_cast<int*>(event->getData()); });
    events.add(listener);
    int amount = 3;
    events.send("pay", &amount);
    events.send("other", &amount);
    events.remove(listener);
    events.send("pay", &amount);
    // 3 and not 6 or 9: neither another name nor a send after the removal reaches the listener.
    EXPECT_EQ(value, 3);
}
