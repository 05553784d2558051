#pragma once

#include "common/Times.h"
#include "engine/scene/Node.h"

// A place where buttons take turns. One that takes another's place, or asks for diamonds from now on, answers
// only a moment later: the finger that is on its way meant what stood there before.
class ButtonPlace {
public:
    static constexpr float kPause = 0.6f;

    // What stands there now, null for none, and how long its successor will wait.
    void show(const engine::Node* button, bool takesDiamonds = false, float pause = kPause) {
        if (!button || (button == button_ && takesDiamonds == takesDiamonds_)) return;
        if (button_) answersFrom_ = bootTime() + pause_;
        button_ = button;
        takesDiamonds_ = takesDiamonds;
        pause_ = pause;
    }
    void clear() { *this = {}; }  // what comes next is what the player has just chosen
    bool answers() const { return bootTime() >= answersFrom_; }

private:
    const engine::Node* button_ = nullptr;
    bool takesDiamonds_ = false;
    float pause_ = 0;
    double answersFrom_ = 0;  // on the boot clock
};
