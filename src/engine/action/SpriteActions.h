/*
 * Declares the actions for particular drawn nodes: one fits the common value scheme with a single
 * float, the other picks a frame from progress and remembers which it set last.
 */
#pragma once

#include "engine/action/IntervalActions.h"
#include "engine/base/Vector.h"
#include "engine/draw/SpriteFrame.h"

namespace engine {

// The percentage of a progress timer.
class ProgressTo : public ValueAction<1> {
public:
    static ProgressTo* create(float duration, float percentage) {
        return engine::create<ProgressTo>(duration, Values{percentage});
    }
    // Takes over the target percentage only; the copy reads its starting one when it begins.
    ProgressTo* clone() const override { return create(duration_, to_[0]); }

protected:
    Values read(const Node& node) const override;
    void write(Node& node, const Values& values) const override;
};

// Shows the frames of a sprite one after the other.
class FrameAnimation : public IntervalAction {
public:
    static FrameAnimation* create(const Vector<SpriteFrame*>& frames, float secondsPerFrame) {
        return engine::create<FrameAnimation>(frames, secondsPerFrame);
    }
    bool init(const Vector<SpriteFrame*>& frames, float secondsPerFrame);  // false without frames
    void startWithTarget(Node* target) override;
    void update(float progress) override;
    // Built from the frames and the time for each, from which init works out the same duration
    // again.
    FrameAnimation* clone() const override { return create(frames_, secondsPerFrame_); }
    FrameAnimation* reverse() const override;

private:
    Vector<SpriteFrame*> frames_;
    float secondsPerFrame_ = 0;
    // Index of the frame set last in this run, or -1 before the first; it spares the sprite from
    // being given the same frame at every step.
    int shown_ = -1;
};

}  // namespace engine
