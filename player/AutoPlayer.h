#pragma once

#include "engine/base/Geometry.h"

class AlertBoard;
class MergeGameLayer;

// Plays the game by itself, one touch after the other: he follows each guide, serves whom he can, works for
// his customers as the plan of the board says, and builds when he has the coins. Tests and scripts let him
// play; he touches nothing himself.
class AutoPlayer {
public:
    struct Move {
        enum Kind { None, Tap, Drag, Back };

        Kind kind = None;           // None: he waits
        engine::Vec2 from{}, to{};  // in the world
    };
    virtual ~AutoPlayer() = default;
    Move next();

protected:
    virtual Move playInKitchen(const MergeGameLayer& kitchen);  // while neither window nor guide stands there
    virtual Move answer(const AlertBoard& window);              // none: it only wants to be closed

private:
    Move leaveWindow();

    bool triesBack_ = false;  // some windows go with a tap, others with the back key
};
