/*
 * Keeps the time of actions: interval actions turn elapsed seconds into progress, while instant
 * ones fire on their first step and hand all the time back.
 */
#include "engine/action/Action.h"

#include <algorithm>

namespace engine {

bool IntervalAction::init(float duration) {
    duration_ = std::max(duration, 0.0f);
    return true;
}

void IntervalAction::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    elapsed_ = 0;
    done_ = false;
}

float IntervalAction::step(float seconds) {
    elapsed_ += seconds;
    // A duration of 0 is done at once, so the division below never meets it.
    done_ = elapsed_ >= duration_;
    const double left = done_ ? elapsed_ - duration_ : 0;
    update(done_ ? 1 : elapsed_ / duration_);
    return left;
}

void InstantAction::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    done_ = false;
}

float InstantAction::step(float seconds) {
    if (!done_) {
        done_ = true;  // before the call: it may stop or start this very action again
        execute();
    }
    return seconds;
}

}  // namespace engine
