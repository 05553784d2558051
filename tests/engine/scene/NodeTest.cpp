/*
 * Checks the node tree: order of drawing, entering and leaving, geometry, opacity and colour, and
 * what happens to actions when nodes change parents. Witness nodes write their steps into one
 * string of the fixture: "+" for entering, "-" for exiting, "x" for cleanup and the bare name for
 * drawing. Tests change the tree, run frames and compare what take() returns. Routed hides an
 * inner container behind its own child methods, to show that the engine still reaches what lies
 * inside it.
 */
#include "engine/scene/Node.h"

#include "engine/action/IntervalActions.h"
#include "engine/base/Create.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Transition.h"
#include "engine/support/Stage.h"

using namespace engine;

namespace {

// Writes down what happens to it.
class Witness : public Node {
public:
    static Witness* create(std::string& notes, std::string name) {
        return createWith<Witness>([&](Witness& witness) {
            witness.notes = &notes;
            witness.setName(name);
            return true;
        });
    }
    void onEnter() override {
        Node::onEnter();
        *notes += "+" + getName();
    }
    void onEnterTransitionDidFinish() override {
        Node::onEnterTransitionDidFinish();
        *notes += "!" + getName();
    }
    // Noted before the base call, so a parent comes before its children ("-P-c"); entering is
    // noted after it and reads the other way round ("+c+P").
    void onExit() override {
        *notes += "-" + getName();
        Node::onExit();
    }
    void cleanup() override {
        *notes += "x" + getName();
        Node::cleanup();
    }
    // Keeps the flags of the latest drawing only; a hidden node is not drawn and so keeps its old
    // value.
    void draw(Renderer&, const Transform&, uint32_t flags) override {
        *notes += getName();
        seenFlags = flags;
    }

    std::string* notes = nullptr;
    uint32_t seenFlags = 0;
};

// Answers for an inner container, as scroll views do.
class Routed : public Node {
public:
    static Routed* create() { return engine::create<Routed>(); }
    bool init() override {
        // The base method must be named here. By the time of the call the container is already
        // set, so the override would ask it to take itself as a child.
        Node::addChild(container = Node::create());
        return true;
    }
    void addChild(Node* child) override { container->addChild(child); }
    void addChild(Node* child, int z) override { container->addChild(child, z); }
    void addChild(Node* child, int z, int tag) override { container->addChild(child, z, tag); }
    void addChild(Node* child, int z, std::string_view name) override { container->addChild(child, z, name); }
    // The container itself does not appear in this list, so whoever walks the tree by it sees the
    // inner children as the view's own.
    Vector<Node*>& getChildren() override { return container->getChildren(); }
    const Vector<Node*>& getChildren() const override { return container->getChildren(); }
    int getChildrenCount() const override { return container->getChildrenCount(); }
    Node* getChildByTag(int tag) const override { return container->getChildByTag(tag); }
    void removeChild(Node* child, bool cleanup) override { container->removeChild(child, cleanup); }
    void removeAllChildrenWithCleanup(bool cleanup) override {
        container->removeAllChildrenWithCleanup(cleanup);
    }

    Node* container = nullptr;
};

void expectNear(Vec2 actual, Vec2 expected) {
    EXPECT_NEAR(actual.x, expected.x, 1e-3);
    EXPECT_NEAR(actual.y, expected.y, 1e-3);
}

class Nodes : public Stage {
protected:
    Witness* witness(const char* name) { return Witness::create(notes, name); }
    std::string take() { return std::exchange(notes, {}); }

    std::string notes;
};

}  // namespace

TEST_F(Nodes, DrawsByZOrderAndThenByArrival) {
    Witness* parent = witness("P");
    scene->addChild(parent);
    const int zOrders[] = {1, -1, 0, 0};
    const char* names[] = {"d", "a", "b", "c"};
    // Below zero comes before the parent itself, the rest after it, and equal values keep the
    // order of adding: a, P, b, c, d.
    for (int i = 0; i < 4; ++i) parent->addChild(witness(names[i]), zOrders[i]);
    EXPECT_EQ(parent->getChildren().last()->getName(), "c");  // order of adding until the next drawing
    take();
    frame();
    EXPECT_EQ(take(), "aPbcd");

    parent->getChildByName("d")->setLocalZOrder(0);
    frame();
    EXPECT_EQ(take(), "aPbcd");  // the last of its new group
    parent->getChildByName("b")->setVisible(false);
    // Held so that c survives between leaving its parent and being added again.
    const Ptr<Node> again = parent->getChildByName("c");
    again->removeFromParent(false);
    // Added anew, c counts as the latest of its group and is now drawn after d.
    parent->addChild(again);
    take();
    frame();
    EXPECT_EQ(take(), "aPdc");
}

// The frame's drawing points to what queued it.
TEST_F(Nodes, WhatADrawingRemovesStaysUntilTheFrameIsOver) {
    struct Mortal : Node {
        ~Mortal() override { *gone = true; }
        bool* gone = nullptr;
    };
    struct Remover : Node {
        void draw(Renderer&, const Transform&, uint32_t) override {
            // The pointer is cleared first, so later drawings do not remove the same node again.
            if (victim) std::exchange(victim, nullptr)->removeFromParent();
            wasGone = *gone;
        }
        Node* victim = nullptr;
        const bool* gone = nullptr;
        bool wasGone = false;
    };
    bool gone = false;
    Mortal* const mortal = makePooled<Mortal>();
    Remover* const remover = makePooled<Remover>();
    mortal->gone = &gone;
    remover->gone = &gone;
    scene->addChild(mortal);
    // Added second with the same z-order, so mortal has already been drawn in this frame when
    // remover takes it away.
    scene->addChild(remover);
    frame();
    ASSERT_FALSE(gone);
    remover->victim = mortal;
    frame();
    // Removed, yet alive until the drawing is done; by the end of the frame it is gone.
    EXPECT_FALSE(remover->wasGone);
    EXPECT_TRUE(gone);
}

TEST_F(Nodes, RoutedChildrenAreDrawnEnteredFadedAndCleanedUp) {
    Routed* view = Routed::create();
    view->addChild(witness("a"));
    view->addChild(witness("b"), 1, 7);
    scene->addChild(view);
    EXPECT_EQ(take(), "+a+b");
    view->setOpacity(51);
    // The opacity set on the view has to pass through the container to arrive here.
    EXPECT_EQ(view->getChildByTag(7)->getDisplayedOpacity(), 51);
    frame();
    EXPECT_EQ(take(), "ab");

    // The real parent is the container, not the view, yet the view's count has to follow.
    view->getChildByTag(7)->removeFromParent();
    EXPECT_EQ(take(), "-bxb");
    EXPECT_EQ(view->getChildrenCount(), 1);
    view->removeFromParent();
    EXPECT_EQ(take(), "-axa");
}

TEST_F(Nodes, AreFoundInFrontEvenInsideARoutedContainer) {
    const auto find = [&](std::string_view names) {
        // A node matches when its name occurs in the given letters, so one call can look for
        // several nodes and the result tells which lies in front.
        const Node* found =
            scene->findInFront([&](const Node* node) { return names.find(node->getName()) != names.npos; });
        return found ? found->getName() : "none";
    };
    scene->setName("s");
    Routed* view = Routed::create();
    scene->addChild(view, 1, "v");
    view->addChild(witness("a"), 0, "a");
    // An empty name is found in every string, so the container needs one that none of the searches
    // ask for.
    view->container->setName("c");
    scene->addChild(witness("b"), -1, "b");
    // With z-order -1, b lies behind the scene's own drawing.
    EXPECT_EQ(find("sb"), "s");
    EXPECT_EQ(find("bva"), "a");
    view->setVisible(false);
    // A hidden view takes everything inside it out of the search, so the node behind is found.
    EXPECT_EQ(find("bva"), "b");
    EXPECT_EQ(find("va"), "none");
}

TEST_F(Nodes, RefusesWhatWouldBreakTheTree) {
    Node* parent = Node::create();
    Node* child = Node::create();
    parent->addChild(child);
    // A node that already has a parent is not taken by a second one.
    scene->addChild(child);
    scene->addChild(nullptr);
    // This would make the parent a child of its own child and close a ring.
    child->addChild(parent);
    EXPECT_EQ(child->getParent(), parent);
    EXPECT_EQ(scene->getChildrenCount(), 0);
    EXPECT_EQ(child->getChildrenCount(), 0);
    Node::create()->removeFromParent();
}

TEST_F(Nodes, StepsOfLifeComeOnceWhateverTheyDo) {
    class Leaver : public Witness {
    public:
        void onEnter() override {
            Witness::onEnter();
            // Leaves while the parent is still going through its children; c must enter all the
            // same.
            removeFromParent();
        }
        void onExit() override {
            // Called while the exit is under way, this must not start a second one.
            removeFromParent();
            Witness::onExit();
        }
    };
    const auto leaver = make<Leaver>();
    leaver->notes = &notes;
    leaver->setName("l");
    Witness* parent = witness("P");
    parent->addChild(leaver);
    parent->addChild(witness("c"));
    scene->addChild(parent);
    // The removal inside the exit goes straight on to the cleanup before the exit is noted, hence
    // "xl" before "-l"; each step still comes once.
    EXPECT_EQ(take(), "+lxl-l+c+P");
    EXPECT_FALSE(leaver->isRunning());

    // Without cleanup there is no "x" in the notes.
    parent->removeFromParent(false);
    scene->addChild(parent);
    EXPECT_EQ(take(), "-P-c+c+P");
}

TEST_F(Nodes, GeometryGoesThroughEveryAncestor) {
    Node* outer = Node::create();
    Node* inner = Node::create();
    Node* leaf = Node::create();
    outer->addChild(inner);
    inner->addChild(leaf);
    outer->setContentSize({200, 100});
    outer->setAnchorPoint({0.5f, 0.25f});
    outer->setPosition(300, 40);
    // Mirrored and uneven on purpose: together with the rotations below, the way back only fits if
    // each step is undone in the reverse order.
    outer->setScale(-2, 0.5f);
    inner->setRotation(33);
    inner->setPosition(7, 9);
    leaf->setContentSize({10, 20});
    leaf->setAnchorPoint({1, 2});
    // Seven full turns and 45 degrees; the getter must return the angle unfolded.
    leaf->setRotation(2520 + 45);
    EXPECT_EQ(leaf->getRotation(), 2565);
    const Vec2 point{12, -5};
    expectNear(leaf->convertToNodeSpace(leaf->convertToWorldSpace(point)), point);
    expectNear(leaf->convertToNodeSpaceFromAnchor(leaf->convertToWorldSpaceFromAnchor(point)), point);

    // A scale of 0 cannot be undone, so the conversion answers with the zero point instead of
    // dividing by it.
    inner->setScale(0);
    EXPECT_EQ(leaf->convertToNodeSpace({50, 50}), Vec2{});
    EXPECT_EQ(leaf->convertToNodeSpaceFromAnchor({50, 50}), Vec2{});

    Node* clockwise = Node::create();
    clockwise->setRotation(90);
    // Positive angles turn clockwise: what pointed up now points right.
    expectNear(clockwise->convertToWorldSpace({0, 10}), {10, 0});
}

TEST_F(Nodes, AnchorsMayBeIgnoredForThePlace) {
    ColorLayer* layer = ColorLayer::create({1, 2, 3, 4}, {40, 20});
    layer->setPosition(100, 100);
    EXPECT_EQ(layer->getBoundingBox(), Rect(100, 100, 40, 20));
    layer->setScale(2);
    // The position still fixes the unscaled corner, but scaling goes around the middle at (120,
    // 110): 80 by 40 around it starts at (80, 90).
    EXPECT_EQ(layer->getBoundingBox(), Rect(80, 90, 80, 40));
    layer->setScale(1);
    layer->ignoreAnchorForPosition(false);
    // Now the middle itself sits at (100, 100), so the corner is half the size away.
    EXPECT_EQ(layer->getBoundingBox(), Rect(80, 90, 40, 20));
    EXPECT_EQ(layer->getOpacity(), 4);
}

TEST_F(Nodes, OpacityCascadesUnlessSwitchedOffAndColourOnlyWhereSwitchedOn) {
    Node* parent = Node::create();
    Node* child = Node::create();
    parent->addChild(child);
    parent->setOpacity(128);
    parent->setColor({170, 170, 255});
    child->setOpacity(128);
    // 128 * 128 / 255 is about 64; the child's own value stays as it was set.
    EXPECT_EQ(child->getDisplayedOpacity(), 64);
    EXPECT_EQ(child->getOpacity(), 128);
    EXPECT_EQ(child->getDisplayedColor(), Color3{});
    parent->setCascadeColorEnabled(true);
    EXPECT_EQ(child->getDisplayedColor(), (Color3{170, 170, 255}));

    Node* later = Node::create();
    child->addChild(later);
    EXPECT_EQ(later->getDisplayedOpacity(), 64);
    parent->setCascadeOpacityEnabled(false);
    // The child no longer takes anything from its parent but still hands down its own 128.
    EXPECT_EQ(later->getDisplayedOpacity(), 128);
    later->removeFromParent();
    EXPECT_EQ(later->getDisplayedOpacity(), 255);
}

TEST_F(Nodes, FinishTheirMoveUnderAnotherParent) {
    Node* first = Node::create();
    Node* second = Node::create();
    scene->addChild(first);
    scene->addChild(second);
    const Ptr<Node> button = Node::create();
    first->addChild(button);
    button->runAction(MoveTo::create(1, {100, 0}));
    frame();
    frame(0.5f);
    // Without cleanup the move stays with the button and waits; the 3 s off the scene do not
    // count.
    button->removeFromParent(false);
    frames(3, 1);
    EXPECT_EQ(button->getPositionX(), 50);
    second->addChild(button);
    // The first frame back on the scene counts no time, so only the 0.25 s after it moves the
    // button from 50 to 75.
    frame();
    frame(0.25f);
    EXPECT_EQ(button->getPositionX(), 75);

    // Within one frame no time is lost.
    button->removeFromParent(false);
    first->addChild(button);
    frame(0.25f);
    EXPECT_EQ(button->getPositionX(), 100);
}

TEST_F(Nodes, VisitTellsWhatHasChangedAbove) {
    Node* parent = Node::create();
    Witness* child = witness("c");
    parent->addChild(child);
    scene->addChild(parent);
    frames(2);
    EXPECT_EQ(child->seenFlags, 0u);
    parent->setPosition(5, 5);
    frame();
    EXPECT_EQ(child->seenFlags, uint32_t{Node::kTransformChanged});
    parent->setVisible(false);
    // Moved while hidden: the change must not be lost but be told with the first drawing after the
    // node is shown again.
    parent->setPosition(6, 6);
    frame();
    parent->setVisible(true);
    parent->setContentSize({3, 3});
    frame();
    EXPECT_EQ(child->seenFlags, uint32_t{Node::kTransformChanged | Node::kContentSizeChanged});
    frame();
    EXPECT_EQ(child->seenFlags, 0u);
}
