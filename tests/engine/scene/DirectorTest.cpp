/*
 * Checks how the director changes scenes, pushes and pops them, and runs transitions between them.
 * Screens write each step of their life into one string of the fixture, and a test requests a
 * change, runs frames and compares what take() returns. A requested change takes effect in the
 * next frame, so the notes stay empty until then. Cover is a transition that the tests end
 * themselves with finish(), which lets them look at the state in between.
 */
#include "engine/scene/Director.h"

#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/base/Create.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Transition.h"
#include "engine/support/Stage.h"

using namespace engine;

namespace {

// A screen that writes down its life.
class Screen : public Scene {
public:
    static Screen* create(std::string& notes, const char* name) {
        // The notes are set before init(), since the destructor writes through the pointer and
        // must find it even when init() fails. The string has to outlive every screen.
        return createWith<Screen>([&](Screen& screen) {
            screen.notes_ = &notes;
            screen.setName(name);
            return screen.init();
        });
    }
    ~Screen() override { note(" gone"); }
    void onEnter() override {
        Scene::onEnter();
        note(" enters");
    }
    void onEnterTransitionDidFinish() override {
        Scene::onEnterTransitionDidFinish();
        note(" is there");
    }
    void onExit() override {
        note(" exits");
        Scene::onExit();
    }

private:
    void note(const char* what) { *notes_ += getName() + what + ", "; }
    std::string* notes_ = nullptr;
};

// Builds the next screen under a cover.
class Cover : public TransitionScene {
public:
    static Cover* create(Scene* incoming) { return engine::create<Cover>(incoming); }
    bool init(Scene* incoming) {
        if (!TransitionScene::init(10, incoming)) return false;
        // Hiding the incoming scene puts off its entry until it is shown or the cover is told to
        // finish.
        incoming->setVisible(false);
        return true;
    }
};

class Scenes : public Stage {
protected:
    Screen* screen(const char* name) { return Screen::create(notes, name); }
    // Empties the notes as well, so each call returns only what happened since the last one.
    std::string take() { return std::exchange(notes, {}); }

    std::string notes;
};

}  // namespace

TEST_F(Scenes, ReplacingWaitsForTheNextFrameAndTheLastRequestWins) {
    director.replaceScene(screen("A"));
    frame();
    EXPECT_EQ(take(), "A enters, A is there, ");
    director.replaceScene(screen("B"));
    director.replaceScene(screen("C"));
    EXPECT_EQ(take(), "");
    frame();
    // B was replaced before its frame came, so it goes without ever having entered.
    EXPECT_EQ(take(), "A exits, C enters, C is there, A gone, B gone, ");
}

TEST_F(Scenes, WhatWaitsInAReplacedSceneNeverComes) {
    bool called = false;
    Ptr<Node> button = Node::create();
    scene->addChild(button);
    button->scheduleOnce("press", 0, [&](float) {
        button->runAction(after(0.2f, [&] { called = true; }));
        button->scheduleOnce("pending", 0.2f, [&](float) { called = true; });
        director.replaceScene(Scene::create());
        // The replacement is only requested here, so the rest of this call still runs in a live
        // scene.
        EXPECT_TRUE(button->isRunning());
    });
    frame();
    // One second in all, five times the wait of 0.2 s, so both calls would have come if leaving
    // the scene had not stopped them.
    frames(5, 0.2f);
    EXPECT_FALSE(called);
    EXPECT_FALSE(button->isRunning());
    EXPECT_EQ(button->getRunningActionCount(), 0);
}

TEST_F(Scenes, ALongEntryDoesNotCutTheOpening) {
    Scene* next = Scene::create();
    next->runAction(MoveTo::create(1, {100, 0}));
    director.replaceScene(next);
    // Either frame of 3 s would finish the move of one second if its time counted; only the 0.5 s
    // after them does, which gives 50.
    frame(3);
    frame(3);  // the time that its entry took
    EXPECT_EQ(next->getPositionX(), 0);
    frame(0.5f);
    EXPECT_EQ(next->getPositionX(), 50);
}

TEST_F(Scenes, PushedScenesPauseTheOneBelow) {
    Screen* below = screen("A");
    director.replaceScene(below);
    frame();
    below->runAction(MoveTo::create(1, {100, 0}));
    frame();
    director.pushScene(screen("B"));
    frames(3, 1);
    EXPECT_EQ(below->getPositionX(), 0);
    director.popScene();
    // The first of these frames brings the scene back and the second is left out as the time of
    // its entry, so only the last 0.5 s moves it.
    frame(1);
    frame(1);
    frame(0.5f);
    EXPECT_EQ(below->getPositionX(), 50);
    EXPECT_EQ(take(),
              "A enters, A is there, A exits, B enters, B is there, B exits, A enters, A is there, B gone, ");
    // With nothing below, the request changes nothing and the last scene goes on running.
    director.popScene();
    frame();
    EXPECT_EQ(director.getRunningScene(), below);
}

TEST_F(Scenes, ContentIsBuiltUnderTheCoverBeforeTheEntry) {
    director.replaceScene(screen("old"));
    frame();
    Screen* next = screen("new");
    Cover* cover = Cover::create(next);
    director.replaceScene(cover);
    frame();
    // Twice the 10 s given to the transition.
    frame(20);  // its duration ends nothing
    EXPECT_EQ(take(), "old enters, old is there, ");
    EXPECT_EQ(director.getRunningScene(), cover);

    Node* content = Node::create();
    content->runAction(MoveTo::create(1, {100, 0}));
    next->addChild(content);
    // Showing the scene makes it enter at once, without waiting for a frame. The content was added
    // before, so it enters together with it.
    next->setVisible(true);
    EXPECT_EQ(take(), "new enters, ");
    // The first frame only starts the move, whatever its length; the next 0.5 s makes half the
    // way.
    frame(1);
    frame(0.5f);
    EXPECT_EQ(content->getPositionX(), 50);  // it moves while the cover still leaves
    // This is again only a request: the old scene exits in the next frame, in which the content
    // also makes the second half of its way.
    cover->finish();
    EXPECT_EQ(take(), "");
    frame(0.5f);
    EXPECT_EQ(take(), "old exits, new is there, old gone, ");
    EXPECT_EQ(content->getPositionX(), 100);
    EXPECT_EQ(director.getRunningScene(), next);
}

TEST_F(Scenes, AHiddenSceneEntersAtTheLatestAtTheFinish) {
    Screen* next = screen("new");
    Cover* cover = Cover::create(next);
    director.replaceScene(cover);
    frame();
    cover->finish();
    frame();
    // The scene was never shown by the test, so the finish has to make it visible and let it enter
    // before it is there.
    EXPECT_EQ(take(), "new enters, new is there, ");
    EXPECT_TRUE(next->isVisible());
}

TEST_F(Scenes, AnInterruptedTransitionLeavesNothingRunning) {
    director.replaceScene(screen("old"));
    frame();
    // Held here so that it can still be asked after its transition is gone, which is also why the
    // notes below have no "new gone".
    const Ptr<Screen> next = screen("new");
    director.replaceScene(FadeTransition::create(0.5f, next));
    frames(2);
    // Still inside the fade of 0.5 s, at a point where the new scene has entered but is not yet
    // there.
    frame(0.3f);
    EXPECT_TRUE(next->isRunning());
    director.replaceScene(screen("other"));
    frame();
    EXPECT_FALSE(next->isRunning());
    EXPECT_EQ(take(),
              "old enters, old is there, new enters, old exits, new exits, other enters, other is there, old "
              "gone, ");
}

TEST_F(Scenes, TheFadeEndsByItself) {
    Screen* next = screen("new");
    director.replaceScene(FadeTransition::create(0.5f, next));
    frames(40);
    EXPECT_EQ(director.getRunningScene(), next);
    // The fixture's first scene is no Screen and leaves no notes.
    EXPECT_EQ(take(), "new enters, new is there, ");
}

TEST_F(Scenes, NoInputWhileATransitionRuns) {
    std::string heard;
    Layer* layer = Layer::create();
    scene->addChild(layer);
    const auto listener = make<TouchListener>();
    listener->onBegan = [&](Touch*, Event*) { return heard += "began ", true; };
    listener->onEnded = [&](Touch*, Event*) { heard += "ended "; };
    listener->onCancelled = [&](Touch*, Event*) { heard += "cancelled "; };
    director.events().add(listener, layer);
    director.events().touchBegan(1, {});
    director.replaceScene(Cover::create(Scene::create()));
    frame();
    // The running touch was cancelled when the transition began, so neither its end nor a new tap
    // may be heard.
    director.events().touchEnded(1, {});
    tap({});
    EXPECT_EQ(heard, "began cancelled ");
}

TEST_F(Scenes, APushedSceneLeavesNoTouchBehind) {
    std::string heard;
    const auto listener = make<TouchListener>();
    listener->onBegan = [](Touch*, Event*) { return true; };
    listener->onCancelled = [&](Touch*, Event*) { heard += "cancelled "; };
    director.events().add(listener, scene);
    director.events().touchBegan(1, {});
    director.pushScene(Scene::create());
    frame();
    EXPECT_EQ(heard, "cancelled ");
}

TEST_F(Scenes, TheFirstFrameAfterAPauseIsAnOrdinaryOne) {
    Node* node = Node::create();
    scene->addChild(node);
    node->runAction(MoveTo::create(1, {60, 0}));
    frame();
    director.pause();
    frame(100);
    EXPECT_EQ(node->getPositionX(), 0);
    director.resume();
    frame(100);
    // At 60 units a second, 1 unit is a sixtieth of a second: the 100 s of the first frame after
    // the pause count as one ordinary frame.
    EXPECT_NEAR(node->getPositionX(), 1, 1e-3);
}
