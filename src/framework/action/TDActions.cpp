/*
 * Carries out the moves and builds the scale sequences. The axis moves work relative to where the
 * node is found at each update, while TDMoveTo computes an absolute position from its ends and
 * overwrites whatever else moved the node.
 */
#include "framework/action/TDActions.h"

#include <cmath>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/scene/Node.h"

namespace tandrel2d {

using engine::Ease;
using engine::ScaleTo;
using engine::Sequence;
namespace ease = engine::ease;

bool TDMoveAxis::init(float duration, float target) {
    target_ = target;
    return IntervalAction::init(duration);
}

void TDMoveAxis::startWithTarget(engine::Node* node) {
    MoveTo::startWithTarget(node);
    start_ = previous_ = read(*node);
    distance_ = target_ - start_;
}

void TDMoveAxis::update(float progress) {
    engine::Node* node = getTarget();
    if (!node) return;
    // Shifts the path by what others added since the last write. Moving from 0 to 100, a node left
    // at 50 but found at 60 gets a start of 10, and so ends at 110.
    start_ += read(*node) - previous_;
    previous_ = std::fma(distance_, progress, start_);
    write(*node, previous_);
}

float TDMoveX::read(const engine::Node& node) const { return node.getPositionX(); }
void TDMoveX::write(engine::Node& node, float value) const { node.setPositionX(value); }
float TDMoveY::read(const engine::Node& node) const { return node.getPositionY(); }
void TDMoveY::write(engine::Node& node, float value) const { node.setPositionY(value); }

void TDMoveTo::set(engine::Vec2 start, engine::Vec2 end) {
    startPosition_ = {start.x, start.y, startPosition_.z};
    // Only x and y are aimed anew, z keeps its path. Progress isn't reset: at 0.5 the next update
    // puts the node halfway between the new ends.
    endPosition_ = {end.x, end.y, endPosition_.z};
    distance_ = {end.x - start.x, end.y - start.y, distance_.z};
}

void TDMoveTo::update(float progress) {
    engine::Node* node = getTarget();
    if (!node) return;
    const engine::Vec3 now = startPosition_ + distance_ * progress;
    node->setPosition(now.x, now.y);
    node->setPositionZ(now.z);
}

engine::Action* TDActionCommon::scaleUp(float scale) {
    return Sequence::create(Ease::create(ScaleTo::create(0.2f, scale * 1.1f), ease::sineOut),
                            Ease::create(ScaleTo::create(0.2f, scale), ease::sineIn));
}

engine::Action* TDActionCommon::popUp(float scale) {
    return Sequence::create(ScaleTo::create(0.2f, scale * 1.1f), ScaleTo::create(0.15f, scale * 0.9f),
                            ScaleTo::create(0.15f, scale));
}

engine::Action* TDActionCommon::buttonStandby() {
    // Narrows while it grows taller, then returns to a scale of 1, whatever the node had before.
    // The easing spans both steps, 2.35 seconds together, not each one.
    engine::IntervalAction* breath =
        Sequence::create(ScaleTo::create(1.35f, 0.95f, 1.05f), ScaleTo::create(1, 1, 1));
    return engine::Repeat::create(Ease::create(breath, ease::sineOut));
}

}  // namespace tandrel2d
