// Fingers on a scroll view: dragging, the rubber band past the edges, inertia. And the mouse wheel.
#include <algorithm>
#include <cmath>

#include "engine/scene/Director.h"
#include "framework/view/AxisMath.h"
#include "framework/view/TDScrollView.h"

namespace tandrel2d {

using engine::Touch;
using engine::Vec2;

namespace {

constexpr int kMostTouches = 4;
constexpr float kFastest = 8000;  // that a finger can throw the content, points per second
constexpr float kSlowestCoasting = 50;
constexpr float kStandstill = 1;        // below this inertia ends
constexpr float kSpringSpeed = 60;      // below this content beyond its bounds springs back
constexpr float kWeakestBrake = 10000;  // beyond the bounds, points per second squared
constexpr float kSampleSpan = 0.1f;     // the speed of a finger is that of its last tenth of a second
constexpr int kMostSamples = 100, kLeastSamples = 3;  // some mice report a thousand times a second
constexpr float kShortestDrag = 0.05f;                // a slow frame hears a whole one at a single moment
constexpr float kNotch = 60;                          // of the wheel, points
constexpr float kNotchZoom = 1.1f;
constexpr float kWheelTime = 0.05f;  // in which the content goes two thirds of the way

// How far the content can be pulled past an edge, in shares of the view.
struct RubberBand {
    float range;     // over which the pull weakens
    float strength;  // at the edge
    float cap;       // of the pull, a point of the finger
    float distance;  // at the most
};
RubberBand rubberBand(TDScrollView::Bounce bounce) {
    switch (bounce) {
        case TDScrollView::kBounceNormal: return {0.5f, 1, 0.3f, 0.3f};
        case TDScrollView::kBounceSmall: return {0.25f, 0.5f, 0.25f, 0.25f};
        default: return {0.25f, 0.5f, 0.25f, 0};
    }
}

}  // namespace

float TDScrollView::maxBounceDistance(AxisIndex axis) {
    Axis& own = axes_[axis];
    if (own.bounceDistance >= 0) return own.bounceDistance;
    float distance = rubberBand(bounce_).distance * boundLength(axis);
    if (bounce_ != kBounceNone && own.bounceCap >= 0)
        distance = std::min(distance, own.bounceCap * scale(axis));
    if (!pinching_) own.bounceDistance = distance;
    return distance;
}

void TDScrollView::clearBounceDistanceCache() {
    for (Axis& axis : axes_) axis.bounceDistance = -1;
}

// --- Touches ---

void TDScrollView::addTouch(Touch* touch) {
    if (touch && !touches.contains(touch)) touches.append(touch);
}

void TDScrollView::removeTouch(Touch* touch) { touches.remove(touch); }

void TDScrollView::startDragTouch(Touch* touch) {
    if (!touch) return;
    dragTouch_ = touch;
    lastLocation_ = touch->getLocation();
    dragStart_ = {lastLocation_, steadyTime()};
    samples_.assign(1, dragStart_);
    dragMoved_ = false;
}

void TDScrollView::clearDragTouch() {
    if (!dragTouch_) return;
    dragTouch_ = nullptr;
    dragMoved_ = false;
    samples_.clear();
}

bool TDScrollView::onTouchBegan(Touch* touch, engine::Event*) {
    if (!canTake(touch->getLocation()) || touches.size() >= kMostTouches) return false;

    addTouch(touch);
    pendingDrag_ = false;
    if (zoomEnabled_ && touches.size() == 2) {
        clearDragTouch();
        startZoomTouch();
    } else {
        clearZoomTouch();
        if (direction_ == kDirectionNone) {
            removeTouch(touch);  // its end would never come
            return false;
        }
        if (!dragTouch_) startDragTouch(touch);
    }
    // A finger on moving content stops it.
    stopScrollDecelerating();
    stopScrollAction();
    stopZoomAction();
    checkAndRelocate();
    return true;
}

void TDScrollView::onTouchMoved(Touch* touch, engine::Event*) {
    if (!touches.contains(touch)) return;
    if (zoomEnabled_ && touches.size() == 2) return pinch();
    if (drag(touch) || !pendingDrag_ || direction_ == kDirectionNone) return;
    pendingDrag_ = false;
    clearZoomTouch();
    startDragTouch(touch);
}

// Answers whether a finger drags, this one or another.
bool TDScrollView::drag(Touch* touch) {
    if (!dragTouch_) return false;
    if (dragTouch_->getId() != touch->getId()) return true;
    if (!std::exchange(dragMoved_, true)) didBeginDrag();

    moveDelta = wayInView(lastLocation_, touch->getLocation());
    lastLocation_ = touch->getLocation();
    checkTouchMoveX();
    checkTouchMoveY();
    Vec2 next = container->getPosition() + moveDelta;
    for (const AxisIndex axis : {kX, kY})
        along(next, axis) = along(moveDelta, axis) > 0 ? std::min(along(next, axis), maxBounceOffset(axis))
                                                       : std::max(along(next, axis), minBounceOffset(axis));
    container->setPosition(next);

    samples_.push_back({touch->getLocation(), steadyTime()});
    if (samples_.size() > kMostSamples) samples_.erase(samples_.begin());
    containerDidScrollCallback();
    return true;
}

bool TDScrollView::followsFinger(AxisIndex axis) const {
    return direction_ != (axis == kX ? kDirectionVertical : kDirectionHorizontal) &&
           contentLength(axis) > boundLength(axis);
}

// Weakens one axis of the step beyond the bounds.
void TDScrollView::checkTouchMove(AxisIndex axis) {
    float& delta = along(moveDelta, axis);
    const float at = offset(axis), low = lowest(axis);
    const bool pullsBeyond = (at >= kHighest && delta > 0) || (at <= low && delta < 0);
    if (!followsFinger(axis) || (pullsBeyond && bounce_ == kBounceNone)) delta = 0;
    if (delta == 0 || !pullsBeyond) return;

    const float bound = boundLength(axis);
    const RubberBand band = rubberBand(bounce_);
    const float range = bound * band.range;
    const float overshoot = at >= kHighest ? at - kHighest : std::abs(at - low);
    float pull = band.strength * std::max(0.0f, range - overshoot) / (range == 0 ? 1 : range);
    if (const float cap = axes_[axis].bounceCap; cap >= 0)
        pull = std::min(pull, cap * scale(axis) / (bound == 0 ? 1 : bound));
    delta *= std::min(pull, band.cap);
}

void TDScrollView::onTouchEnded(Touch* touch, engine::Event*) {
    if (!touches.contains(touch)) return;
    const engine::Ptr<Touch> held = touch;
    removeTouch(touch);

    if (pinching_ || pinchStartDistance_ != 0) {
        if (touches.size() <= 1) clearZoomTouch();
        if (touches.size() == 1 && direction_ != kDirectionNone && !dragTouch_) pendingDrag_ = true;
    }
    if (dragTouch_ && dragTouch_->getId() == touch->getId()) throwContent(touch);
    if (zoomEnabled_ && touches.size() == 2) {
        clearDragTouch();
        startZoomTouch();
    }
    if (!touches.empty()) return;
    pendingDrag_ = false;
    if (isAtRest()) checkAndRelocate();
}

// The dragging finger has gone: the content coasts, unless another finger holds it.
void TDScrollView::throwContent(Touch* touch) {
    if (!std::exchange(dragMoved_, false)) return clearDragTouch();
    if (!touches.empty()) {
        checkAndRelocate();
        return clearDragTouch();
    }
    velocity = releaseVelocity(touch);
    samples_.clear();
    stopRelocate();
    didEndDrag(std::abs(velocity.x) >= kStandstill || std::abs(velocity.y) >= kStandstill);
    for (Axis& axis : axes_) axis.brake = -1;
    startScrollDecelerating();
    clearDragTouch();
}

Vec2 TDScrollView::releaseVelocity(Touch* touch) const {
    Sample from = dragStart_;
    if (secondsSince(from.time) >= kSampleSpan) {
        std::size_t base = 0;
        while (samples_.size() - base > kLeastSamples && secondsSince(samples_[base].time) >= kSampleSpan)
            ++base;
        from = samples_[base];
    }
    const Vec2 way = wayInView(from.location, touch->getLocation());
    const float time = std::max(secondsSince(from.time), kShortestDrag);
    Vec2 speed;
    for (const AxisIndex axis : {kX, kY})
        if (followsFinger(axis))
            along(speed, axis) = std::clamp(along(way, axis) / time, -kFastest, kFastest);
    return speed;
}

// --- Inertia ---

bool TDScrollView::isCoasting() const {
    return isDecelerating() && std::hypot(velocity.x, velocity.y) > kSlowestCoasting;
}

void TDScrollView::startScrollDecelerating() { schedule(&TDScrollView::scrollDecelerating, 0); }

void TDScrollView::stopScrollDecelerating() {
    unschedule(&TDScrollView::scrollDecelerating);
    unschedule(&TDScrollView::followWheel);
}

void TDScrollView::scrollDecelerating(float seconds) {
    // The first step comes in the frame of the release, from which no time has passed.
    if (seconds == 0) seconds = engine::Director::shared().getFrameInterval();
    const bool brakedX = scrollDeceleratingX(seconds), brakedY = scrollDeceleratingY(seconds);
    if (std::abs(velocity.x) <= kStandstill && std::abs(velocity.y) <= kStandstill) {
        stopScrollDecelerating();
        return containerDidScrollCallback();
    }
    const Vec2 aim = container->getPosition() + velocity * seconds;
    Vec2 next = aim;
    for (const AxisIndex axis : {kX, kY}) {
        along(next, axis) = std::clamp(along(aim, axis), minBounceOffset(axis), maxBounceOffset(axis));
        if (along(next, axis) != along(aim, axis)) along(velocity, axis) = 0;  // an edge stops it
    }
    scrollDeceleratingTo(next);
    const float rate = deceleratingRateValue();
    if (!brakedX) velocity.x *= rate;
    if (!brakedY) velocity.y *= rate;
    containerDidScrollCallback();
}

void TDScrollView::scrollDeceleratingTo(Vec2 offset) { container->setPosition(offset); }

// Beyond the bounds the content brakes so that it would stop at the bounce distance; once slow it springs
// back.
bool TDScrollView::brake(AxisIndex axis, float seconds) {
    const float overshoot = std::abs(offset(axis) - restingOffset(axis));
    if (overshoot == 0) return false;
    float& speed = along(velocity, axis);
    Axis& own = axes_[axis];
    if (own.brake < 0) {
        const float room = maxBounceDistance(axis) - overshoot;
        if (room > 0) own.brake = std::max(speed * speed / (2 * room), kWeakestBrake);
    }
    const float loss = own.brake > 0 ? own.brake * seconds : std::abs(speed);
    speed = std::copysign(std::max(std::abs(speed) - loss, 0.0f), speed);
    if (std::abs(speed) <= kSpringSpeed) {
        speed = 0;
        if (!own.relocating) relocateContainer(axis, true);
    }
    return true;
}

// --- Wheel ---

bool TDScrollView::onWheel(Vec2 place, Vec2 notches) {
    const Vec2 way = wayOfWheel(notches);
    if (way == Vec2{} || !canTake(place)) return false;
    wheelPlace_ = place;
    if (isScheduled(&TDScrollView::followWheel)) {
        wheelWay_ += way;
        return true;
    }
    stopScrollDecelerating();
    stopScrollAction();
    stopZoomAction();
    stopRelocate();
    wheelWay_ = way;
    schedule(&TDScrollView::followWheel, 0);
    didBeginDrag();  // as if a finger had thrown the content
    didEndDrag(true);
    return true;
}

Vec2 TDScrollView::wayOfWheel(Vec2 notches) const {
    if (canZoom()) return {0, notches.y * kNotch};
    if (followsFinger(kX) && followsFinger(kY)) return -notches * kNotch;
    if (followsFinger(kX)) return {-notchesToTheRight(notches) * kNotch, 0};
    return followsFinger(kY) ? Vec2{0, -notches.y * kNotch} : Vec2{};
}

void TDScrollView::followWheel(float seconds) {
    velocity = wheelWay_ / kWheelTime;
    const bool arrives = std::hypot(wheelWay_.x, wheelWay_.y) < kStandstill;
    const Vec2 step = wheelWay_ * (arrives ? 1 : 1 - std::exp(-seconds / kWheelTime));
    wheelWay_ -= step;
    if (canZoom()) {
        setZoomScale(wheelPlace_, getZoomScale() * std::pow(kNotchZoom, step.y / kNotch));
    } else {
        const Vec2 aim = container->getPosition() + step;
        const Vec2 next{heldOffset(kX, aim.x), heldOffset(kY, aim.y)};
        for (const AxisIndex axis : {kX, kY})
            if (along(next, axis) != along(aim, axis)) along(wheelWay_, axis) = 0;  // an edge stops it
        scrollDeceleratingTo(next);
        containerDidScrollCallback();
    }
    if (!arrives) return;
    stopScrollDecelerating();
    checkAndRelocate();
}

}  // namespace tandrel2d
