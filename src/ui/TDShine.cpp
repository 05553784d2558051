/*
 * Lays the shine program on a picture while the action runs and puts the earlier program back at
 * stop. Each update turns the two axis points from fractions of the picture into world points, so
 * the band follows a picture that moves. A target that isn't a Shading gets no state, and update
 * then passes it over.
 */
#include "ui/TDShine.h"

#include "engine/draw/Shading.h"
#include "engine/scene/Node.h"

using namespace engine;

TDShine* TDShine::create(float duration, Color4 first, Color4 middle, Color4 last, Vec3 positions) {
    return createWith<TDShine>(
        [&](TDShine& shine) { return shine.initWithColors(duration, first, middle, last, positions); });
}

bool TDShine::initWithColors(float duration, Color4 first, Color4 middle, Color4 last, Vec3 positions) {
    shine_.colors[0] = first;
    shine_.colors[1] = middle;
    shine_.colors[2] = last;
    shine_.positions = positions;
    return init(duration);
}

void TDShine::updatePositions(Vec2 from, Vec2 to) {
    from_ = from;
    to_ = to;
}

void TDShine::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    auto* const picture = dynamic_cast<Shading*>(target);
    if (!picture) return;
    // Saved once, so a restart without a stop doesn't take the shine program for the original.
    if (!before_) before_ = picture->getProgram();
    state_ = TDShaders::createShader(TDShaders::kShine);
    picture->setProgramState(state_);
    shine_.width = target->getContentSize().width;
    update(0);
}

void TDShine::update(float progress) {
    Node* const target = getTarget();
    if (!target || !state_) return;
    const Size size = target->getContentSize();
    const float rotation = target->getRotation();
    // Converts the points as if the picture were upright, since the shader bounds the band by
    // straight x and y limits.
    target->setRotation(0);
    shine_.from = target->convertToWorldSpace({from_.x * size.width, from_.y * size.height});
    shine_.to = target->convertToWorldSpace({to_.x * size.width, to_.y * size.height});
    target->setRotation(rotation);
    TDShaders::updateShine(shine_, progress, state_);
}

void TDShine::stop() {
    if (auto* const picture = dynamic_cast<Shading*>(getTarget())) picture->setProgram(before_);
    IntervalAction::stop();
}
