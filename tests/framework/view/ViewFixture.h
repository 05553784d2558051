#pragma once

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

// Shows a node in the running scene and touches it at given moments of a clock that only frames move.
class ViewFixture : public testing::Test {
protected:
    void SetUp() override { engine::Clock::shared().driveByHand(); }
    void TearDown() override {
        engine::Director::shared().events().cancelTouches();
        show(nullptr);
    }

    static void show(engine::Node* node) {
        engine::Scene* scene = engine::Scene::create();
        if (node) scene->addChild(node);
        engine::Director::shared().replaceScene(scene);
        frame(0);
    }

    static void frame(float seconds = 1 / 60.0f) { engine::Director::shared().frame(seconds); }
    static void frames(int count) {
        for (int i = 0; i < count; ++i) frame();
    }
    static void wait(float seconds) { engine::Clock::shared().advance(seconds); }
    static void down(engine::Vec2 at, int id = 1) { engine::Director::shared().events().touchBegan(id, at); }
    static void move(engine::Vec2 to, int id = 1) { engine::Director::shared().events().touchMoved(id, to); }
    static void up(engine::Vec2 at, int id = 1) { engine::Director::shared().events().touchEnded(id, at); }
    // Until what it moves rests.
    static void wheel(engine::Vec2 at, engine::Vec2 notches) {
        engine::Director::shared().events().wheelTurned(at, notches);
        frames(40);
    }
};
