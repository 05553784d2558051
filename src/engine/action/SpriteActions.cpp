/*
 * Leads a progress timer's percentage and steps through a sprite's frames. Both find their kind of
 * node by dynamic_cast, so on other nodes they run their time without effect.
 */
#include "engine/action/SpriteActions.h"

#include <algorithm>

#include "engine/draw/ProgressTimer.h"
#include "engine/draw/Sprite.h"

namespace engine {

ProgressTo::Values ProgressTo::read(const Node& node) const {
    const auto* timer = dynamic_cast<const ProgressTimer*>(&node);
    return {timer ? timer->getPercentage() : 0};
}
void ProgressTo::write(Node& node, const Values& values) const {
    if (auto* timer = dynamic_cast<ProgressTimer*>(&node)) timer->setPercentage(values[0]);
}

bool FrameAnimation::init(const Vector<SpriteFrame*>& frames, float secondsPerFrame) {
    if (frames.empty()) return false;
    frames_ = frames;
    secondsPerFrame_ = secondsPerFrame;
    // Four frames of 0.1 seconds make an action of 0.4 seconds, in which each frame gets an equal
    // share.
    return IntervalAction::init(secondsPerFrame * frames.size());
}

void FrameAnimation::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    // No index equals -1, so the first update sets a frame even if the last run ended on the same
    // one.
    shown_ = -1;
}

void FrameAnimation::update(float progress) {
    const int count = frames_.size();
    // With 4 frames a progress of 0.5 shows index 2, while 1 would give 4 and is held at 3. Easing
    // curves may also go below 0. The upper bound is never negative, because init refuses an empty
    // list.
    const int index = std::clamp(static_cast<int>(progress * count), 0, count - 1);
    auto* sprite = dynamic_cast<Sprite*>(getTarget());
    if (!sprite || index == shown_) return;
    shown_ = index;
    sprite->setSpriteFrame(frames_[index]);
}

FrameAnimation* FrameAnimation::reverse() const {
    // A copy is turned round, since this action keeps its own order.
    Vector<SpriteFrame*> frames = frames_;
    frames.reverse();
    return create(frames, secondsPerFrame_);
}

}  // namespace engine
