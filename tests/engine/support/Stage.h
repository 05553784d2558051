/*
 * Base for tests that need a running scene: it puts an empty one into the shared Director, lets
 * tests pass time in frames and send touches, and shuts the Director down afterwards.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

// A running scene without a window, led frame by frame.
class Stage : public testing::Test {
protected:
    void SetUp() override {
        scene = engine::Scene::create();
        director.replaceScene(scene);
        // A frame without length gets the scene going before the test body, with no time spent.
        frame(0);
    }
    void TearDown() override {
        scene = nullptr;
        director.shutDown();
    }

    void frame(float seconds = 1 / 60.0f) { director.frame(seconds); }
    void frames(int count, float seconds = 1 / 60.0f) {
        for (int i = 0; i < count; ++i) frame(seconds);
    }
    void tap(engine::Vec2 point) {
        // Both events carry the same touch id, which makes them one touch; no frame passes in
        // between.
        director.events().touchBegan(1, point);
        director.events().touchEnded(1, point);
    }

    engine::Director& director = engine::Director::shared();
    engine::Ptr<engine::Scene> scene;
};
