/*
 * Turns progress into positions, scales, angles, colours and calls. Starting an action records
 * where its target is; each update then computes the value for the given progress from that record
 * alone, apart from path actions, which also take in moves made by others. Most classes treat a
 * progress of exactly 1 apart, because start plus difference can miss the end by a rounding step.
 */
#include "engine/action/IntervalActions.h"

#include <cmath>

#include "engine/scene/Node.h"

namespace engine {
namespace {

Vec3 positionOf(const Node& node) { return {node.getPositionX(), node.getPositionY(), node.getPositionZ()}; }

void place(Node& node, Vec3 position) {
    node.setPosition(Vec2{position.x, position.y});
    node.setPositionZ(position.z);
}

}  // namespace

// --- Paths ---

void PathAction::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    // Both begin equal, so the first update sees no foreign move unless something moves the node
    // after this.
    startPosition_ = written_ = positionOf(*target);
}

void PathAction::update(float progress) {
    Node* node = getTarget();
    if (!node) return;
    const Vec3 now = positionOf(*node);
    // A difference from the last written position is another's move, and the start shifts by it.
    // Say x starts at 10 and was written as 15; if the node is now at 18, the start becomes 13,
    // and an offset of 6 leads to 19. Two path actions on one node add up in this way.
    if (now != written_) startPosition_ = startPosition_ + (now - written_);
    written_ = startPosition_ + offsetAt(progress);
    place(*node, written_);
}

bool MoveTo::init(float duration, Vec3 end) {
    endPosition_ = end;
    return IntervalAction::init(duration);
}

void MoveTo::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    startPosition_ = positionOf(*target);
    // The z given to init is replaced here, so the z distance is 0 and update leaves that axis
    // alone.
    endPosition_.z = startPosition_.z;
    distance_ = endPosition_ - startPosition_;
}

void MoveTo::update(float progress) {
    Node* node = getTarget();
    if (!node) return;
    // Start plus distance may miss the end by a rounding step.
    const Vec3 wanted = progress == 1 ? endPosition_ : startPosition_ + distance_ * progress;
    const Vec3 now = positionOf(*node);
    place(*node, {distance_.x != 0 ? wanted.x : now.x, distance_.y != 0 ? wanted.y : now.y,
                  distance_.z != 0 ? wanted.z : now.z});
}

MoveTo* MoveTo::clone() const { return create(duration_, Vec2{endPosition_.x, endPosition_.y}); }

bool MoveBy::init(float duration, Vec2 distance) {
    distance_ = distance;
    return IntervalAction::init(duration);
}

bool JumpTo::init(float duration, Vec2 end, float height, int jumps) {
    end_ = end;
    height_ = height;
    jumps_ = jumps;
    return IntervalAction::init(duration);
}

void JumpTo::startWithTarget(Node* target) {
    PathAction::startWithTarget(target);
    // Has to be taken at the start, since the end is a point and offsetAt needs a way relative to
    // the start.
    distance_ = end_ - target->getPosition();
}

Vec3 JumpTo::offsetAt(float progress) const {
    const float whole = progress * jumps_;
    // The fraction of the present jump, 0 at each landing. With 2 jumps a progress of 0.25 gives
    // 0.5, where 4 * 0.5 * 0.5 = 1 lifts the node by the full height.
    const float hop = progress == 1 ? 0 : whole - std::floor(whole);
    return {distance_.x * progress, distance_.y * progress + height_ * 4 * hop * (1 - hop), 0};
}

bool BezierBy::init(float duration, const BezierPath& path) {
    path_ = path;
    return IntervalAction::init(duration);
}

Vec3 BezierBy::offsetAt(float t) const {
    const float u = 1 - t;
    // The start point is the origin, so its term u * u * u drops out. At t = 0.5 the weights are
    // 0.375, 0.375 and 0.125.
    const Vec2 point =
        path_.control1 * (3 * u * u * t) + path_.control2 * (3 * u * t * t) + path_.end * (t * t * t);
    return {point.x, point.y, 0};
}

BezierBy* BezierBy::reverse() const {
    // The way back starts at the old end, so that is taken from each point and the control points
    // change places. Controls (0, 10) and (20, 10) with the end (20, 0) become (0, 10) and (-20,
    // 10) with the end (-20, 0).
    return create(duration_, {path_.control2 - path_.end, path_.control1 - path_.end, -path_.end});
}

bool BezierTo::init(float duration, const BezierPath& path) {
    absolute_ = path;
    return BezierBy::init(duration, path);
}

void BezierTo::startWithTarget(Node* target) {
    BezierBy::startWithTarget(target);
    const Vec2 start = target->getPosition();
    // Computed anew from the absolute points at each start, so the same action can run again from
    // another place.
    path_ = {absolute_.control1 - start, absolute_.control2 - start, absolute_.end - start};
}

// --- Values of a node ---

ScaleTo::Values ScaleTo::read(const Node& node) const { return {node.getScaleX(), node.getScaleY()}; }
void ScaleTo::write(Node& node, const Values& values) const { node.setScale(values[0], values[1]); }

RotateTo::Values RotateTo::read(const Node& node) const { return {node.getRotation()}; }
void RotateTo::write(Node& node, const Values& values) const { node.setRotation(values[0]); }

bool RotateBy::init(float duration, float degrees) {
    degrees_ = degrees;
    return IntervalAction::init(duration);
}

void RotateBy::startWithTarget(Node* target) {
    RotateTo::startWithTarget(target);
    // Must follow the base call, which reads from_. From 300 degrees a turn by 90 aims at 390 and
    // does not wrap.
    to_ = {from_[0] + degrees_};
}

FadeTo::Values FadeTo::read(const Node& node) const { return {static_cast<float>(node.getOpacity())}; }
void FadeTo::write(Node& node, const Values& values) const { node.setOpacity(toChannel(values[0])); }

FadeTo* FadeTo::reverse() const {
    // Only the two extremes have a known opposite; for other values the opacity before the fade
    // would be needed. Callers must expect null.
    if (to_[0] != 0 && to_[0] != 255) return nullptr;
    return create(duration_, to_[0] == 0 ? 255 : 0);
}

TintTo::Values TintTo::read(const Node& node) const {
    const Color3 color = node.getColor();
    return {static_cast<float>(color.r), static_cast<float>(color.g), static_cast<float>(color.b)};
}
void TintTo::write(Node& node, const Values& values) const {
    node.setColor({toChannel(values[0]), toChannel(values[1]), toChannel(values[2])});
}

// --- Calls at every step ---

bool FloatAction::init(float duration, float from, float to, Call call) {
    from_ = from;
    to_ = to;
    call_ = std::move(call);
    return IntervalAction::init(duration);
}

void FloatAction::update(float progress) {
    if (call_) call_(progress == 1 ? to_ : from_ + (to_ - from_) * progress);
}

bool TweenAction::init(float duration, std::string key, float from, float to) {
    key_ = std::move(key);
    from_ = from;
    to_ = to;
    return IntervalAction::init(duration);
}

void TweenAction::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    // Null when the node is no TweenDelegate; update then does nothing.
    delegate_ = dynamic_cast<TweenDelegate*>(target);
}

void TweenAction::update(float progress) {
    // The target is asked for first because the delegate is the same object and must not be used
    // once the target is gone.
    if (getTarget() && delegate_)
        delegate_->updateTweenAction(progress == 1 ? to_ : from_ + (to_ - from_) * progress, key_);
}

}  // namespace engine
