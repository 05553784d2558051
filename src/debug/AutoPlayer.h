#pragma once

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

// The one of its class that lies in front on the screen; null for none.
template <class T>
T* seen() {
    engine::Scene* const scene = engine::Director::shared().getRunningScene();
    const auto matches = [](const engine::Node* node) { return dynamic_cast<const T*>(node); };
    return scene ? dynamic_cast<T*>(scene->findInFront(matches)) : nullptr;
}

// Plays the game by itself, one touch after the other, like somebody who does what he is shown: he follows
// each guide, serves whom he can, works for his customers as the board's hints would, and builds when he has
// the coins. Tests and scripts let him play; he touches nothing himself.
class AutoPlayer {
public:
    struct Move {
        enum Kind { None, Tap, Drag, Back };

        Kind kind = None;           // None: he waits
        engine::Vec2 from{}, to{};  // in the world
    };
    Move next();

private:
    Move leaveWindow();

    bool triesBack_ = false;  // some windows go with a tap, others with the back key
};
