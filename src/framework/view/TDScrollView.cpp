#include "framework/view/TDScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/base/Clock.h"
#include "framework/value/TDNumber.h"

namespace tandrel2d {

using engine::Node;
using engine::Size;
using engine::Touch;
using engine::Vec2;

namespace {

// On the container, except for the zoom, which runs on the layer.
enum ActionTag { kRelocateXTag = 10, kRelocateYTag, kScrollTag, kZoomTag };

constexpr std::size_t kMostTouches = 4;
constexpr float kScrollSpeed = 400;  // of animated changes, points per second
constexpr float kRelocateDuration = 0.8f;
constexpr float kFastest = 8000;        // that a finger can throw the content, points per second
constexpr float kStandstill = 1;        // below this inertia ends
constexpr float kSpringSpeed = 60;      // below this content beyond its bounds springs back
constexpr float kWeakestBrake = 10000;  // beyond the bounds, points per second squared
constexpr std::size_t kMostSamples = 10, kLeastSamples = 3;
constexpr float kSampleSpan = 0.1f;       // the speed of a finger is that of its last tenth of a second
constexpr float kSmallestScale = 0.001f;  // a scale of 0 has no way back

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

float along(const Vec2& point, int axis) { return axis == 0 ? point.x : point.y; }
float& along(Vec2& point, int axis) { return axis == 0 ? point.x : point.y; }
float along(const Size& size, int axis) { return axis == 0 ? size.width : size.height; }
bool same(float a, float b) { return TDNumber::isFloatEqual(a, b); }
int64_t now() { return engine::Clock::shared().steadyNanoseconds(); }
float secondsSince(int64_t time) { return static_cast<float>((now() - time) / 1000) / 1e6f; }

}  // namespace

bool TDScrollView::init(Size viewSize, Size scrollSize) {
    if (!TDClipLayer::init(viewSize)) return false;
    boundSize = viewSize;
    if (!makeContainer(scrollSize)) return false;
    for (Node* node : {static_cast<Node*>(this), container.get()}) {
        node->setCascadeColorEnabled(true);
        node->setCascadeOpacityEnabled(true);
    }
    enableTouch();
    return true;
}

// --- Settings ---

void TDScrollView::disableTouch() {
    if (!isTouchEnabled()) return;
    TDContainerLayer::disableTouch();
    stopAndClearTouches();
}

void TDScrollView::stopAndClearTouches() {
    if (touches.empty()) return;
    pendingDrag_ = false;
    clearDragTouch();
    clearZoomTouch();
    touches.clear();
    if (!scrollMove_ && !decelerating_) checkAndRelocate();
}

void TDScrollView::setDeceleration(float factor) {
    deceleration_ = factor < 0 ? 0 : factor >= 1 ? 0.99f : factor;
}

void TDScrollView::setBounce(Bounce bounce) {
    bounce_ = bounce;
    clearBounceDistanceCache();
}

void TDScrollView::setBoundSize(const Size& size) {
    if (size == boundSize) return;
    boundSize = size;
    TDClipLayer::setContentSize(size);
    relocateAtOnce();
    clearBounceDistanceCache();
}

void TDScrollView::setScrollSize(Size size) {
    if (!container || size == container->getContentSize()) return;
    container->setContentSize(size);
    relocateAtOnce();
}

Size TDScrollView::getScrollSize() const { return container ? container->getContentSize() : Size::zero; }

void TDScrollView::setMaxBounceDistance(AxisIndex axis, float cap) {
    axes_[axis].bounceCap = cap;
    clearBounceDistanceCache();
}

// --- Bounds ---

float TDScrollView::boundLength(AxisIndex axis) const { return along(boundSize, axis); }

float TDScrollView::contentLength(AxisIndex axis) const {
    return along(container->getContentSize(), axis) * scale(axis);
}

float TDScrollView::scale(AxisIndex axis) const {
    return axis == kX ? container->getScaleX() : container->getScaleY();
}

float TDScrollView::offset(AxisIndex axis) const { return along(container->getPosition(), axis); }

float TDScrollView::highest(AxisIndex axis) const { return axis == kX ? maxOffsetX() : maxOffsetY(); }

float TDScrollView::lowest(AxisIndex axis) const {
    return std::min(axis == kX ? minOffsetX() : minOffsetY(), highest(axis));
}

bool TDScrollView::isLongEnoughToScroll(AxisIndex axis) const {
    return contentLength(axis) >= boundLength(axis);
}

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

// --- Changing the offset ---

Vec2 TDScrollView::convertToContainerNodeSpace(Vec2 worldPoint) const {
    return container ? container->convertToNodeSpace(worldPoint) : convertToNodeSpace(worldPoint);
}

Vec2 TDScrollView::convertContainerToWorldSpace(Vec2 containerPoint) const {
    return container ? container->convertToWorldSpace(containerPoint) : convertToWorldSpace(containerPoint);
}

void TDScrollView::setContentOffset(Vec2 offset, bool animated) {
    const Vec2 way = offset - getContentOffset();
    setContentOffset(offset, animated ? std::max(std::abs(way.x), std::abs(way.y)) / kScrollSpeed : 0.0f);
}

void TDScrollView::setContentOffset(Vec2 offset, float duration) {
    stopAllContainerAction();
    stopScrollDecelerating();
    stopZoomAction();
    if (duration < 0 || same(duration, 0)) {
        container->setPosition(offset);
        stopUpdateRelocate();
        checkAndRelocate();
        containerDidScrollCallback();
        return;
    }
    scrollMove_ = TDMoveTo::create(duration, offset);
    engine::Action* scroll =
        engine::Sequence::create(engine::Ease::create(scrollMove_, engine::ease::sineInOut),
                                 engine::Call::create([this] { didCompleteScrollAction(); }),
                                 engine::Call::create([this] { checkAndRelocate(); }));
    scroll->setTag(kScrollTag);
    container->runAction(scroll);
    startUpdateScrollAction();
}

Vec2 TDScrollView::centringOffset(Vec2 containerPoint) const {
    Vec2 target;
    for (const AxisIndex axis : {kX, kY})
        along(target, axis) = std::clamp(boundLength(axis) / 2 - along(containerPoint, axis) * scale(axis),
                                         lowest(axis), highest(axis));
    return target;
}

void TDScrollView::scrollContainerPositionToCenter(Vec2 containerPoint, bool animated) {
    setContentOffset(centringOffset(containerPoint), animated);
}

void TDScrollView::scrollContainerPositionToCenter(Vec2 containerPoint, float duration) {
    setContentOffset(centringOffset(containerPoint), duration);
}

void TDScrollView::scrollToPosition(float x, float y) { container->setPosition(x, y); }

void TDScrollView::stopAllContainerAction() {
    container->stopAllActions();
    for (Axis& axis : axes_) axis.relocating = false;
    scrollMove_ = nullptr;
}

void TDScrollView::startUpdateScrollAction() {
    if (!std::exchange(updatingScroll_, true)) schedule(&TDScrollView::updateScrollAction, 0);
}

void TDScrollView::stopUpdateScrollAction() {
    if (std::exchange(updatingScroll_, false)) unschedule(&TDScrollView::updateScrollAction);
}

void TDScrollView::updateScrollAction(float) {
    containerDidScrollCallback();
    if (!scrollMove_) stopUpdateScrollAction();
}

void TDScrollView::didCompleteScrollAction() { scrollMove_ = nullptr; }

void TDScrollView::stopScrollAction() {
    if (!scrollMove_) return;
    container->stopActionByTag(kScrollTag);
    scrollMove_ = nullptr;
}

// --- Springing back ---

float TDScrollView::restingOffset(AxisIndex axis) const {
    return std::clamp(offset(axis), lowest(axis), highest(axis));
}

bool TDScrollView::shouldRelocate(AxisIndex axis) const {
    return container && !axes_[axis].relocating && restingOffset(axis) != offset(axis);
}

void TDScrollView::checkAndRelocate() {
    if (shouldRelocateX()) relocateContainerX(true);
    if (shouldRelocateY()) relocateContainerY(true);
}

void TDScrollView::relocateAtOnce() {
    if (shouldRelocateX()) relocateContainerX(false);
    if (shouldRelocateY()) relocateContainerY(false);
}

void TDScrollView::relocateContainer(AxisIndex axis, bool animated) {
    const float target = restingOffset(axis);
    if (!animated) {
        stopRelocateAlong(axis);
        if (same(target, offset(axis))) return;
        axis == kX ? container->setPositionX(target) : container->setPositionY(target);
        return containerDidScrollCallback();
    }
    if (std::exchange(axes_[axis].relocating, true)) return;
    engine::IntervalAction* move = nullptr;
    if (axis == kX) move = TDMoveX::create(kRelocateDuration, target);
    else move = TDMoveY::create(kRelocateDuration, target);
    engine::Action* spring = engine::Sequence::create(
        engine::Ease::create(move, engine::ease::exponentialOut),
        engine::Call::create([this, axis] { axis == kX ? didRelocatedX() : didRelocatedY(); }));
    spring->setTag(axis == kX ? kRelocateXTag : kRelocateYTag);
    container->runAction(spring);
    startUpdateRelocate();
}

void TDScrollView::stopRelocate() {
    stopRelocateX();
    stopRelocateY();
}

void TDScrollView::stopRelocateAlong(AxisIndex axis) {
    if (std::exchange(axes_[axis].relocating, false))
        container->stopActionByTag(axis == kX ? kRelocateXTag : kRelocateYTag);
}

void TDScrollView::startUpdateRelocate() {
    if (!std::exchange(updatingRelocate_, true)) schedule(&TDScrollView::updateRelocateScroll, 0);
}

void TDScrollView::stopUpdateRelocate() {
    if (std::exchange(updatingRelocate_, false)) unschedule(&TDScrollView::updateRelocateScroll);
}

void TDScrollView::updateRelocateScroll(float) {
    containerDidScrollCallback();
    if (!axes_[kX].relocating && !axes_[kY].relocating) stopUpdateRelocate();
}

// --- Touches ---

void TDScrollView::addTouch(Touch* touch) {
    if (touch && !touches.contains(touch)) touches.append(touch);
}

void TDScrollView::removeTouch(Touch* touch) { touches.remove(touch); }

void TDScrollView::startDragTouch(Touch* touch) {
    if (!touch) return;
    dragTouch_ = touch;
    dragStart_ = lastLocation_ = touch->getLocation();
    dragStartTime_ = now();
    samples_.assign(1, {dragStart_, dragStartTime_});
    dragMoved_ = false;
}

void TDScrollView::clearDragTouch() {
    if (!dragTouch_) return;
    dragTouch_ = nullptr;
    dragMoved_ = false;
    samples_.clear();
}

bool TDScrollView::onTouchBegan(Touch* touch, engine::Event*) {
    if (!canTake(touch) || touches.size() >= kMostTouches) return false;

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

    moveDelta = touch->getLocation() - lastLocation_;
    lastLocation_ = touch->getLocation();
    checkTouchMoveX();
    checkTouchMoveY();
    Vec2 offset = container->getPosition() + moveDelta;
    offset.x =
        moveDelta.x > 0 ? std::min(offset.x, maxBounceOffsetX()) : std::max(offset.x, minBounceOffsetX());
    offset.y =
        moveDelta.y > 0 ? std::min(offset.y, maxBounceOffsetY()) : std::max(offset.y, minBounceOffsetY());
    container->setPosition(offset);

    samples_.push_back({touch->getLocation(), now()});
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
    const float at = offset(axis), low = lowest(axis), high = highest(axis);
    const bool pullsBeyond = (at >= high && delta > 0) || (at <= low && delta < 0);
    if (!followsFinger(axis) || (pullsBeyond && bounce_ == kBounceNone)) delta = 0;
    if (delta == 0 || !pullsBeyond) return;

    const float bound = boundLength(axis);
    const RubberBand band = rubberBand(bounce_);
    const float range = bound * band.range;
    const float overshoot = at >= high ? at - high : std::abs(at - low);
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
    if (dragTouch_ && dragTouch_->getId() == touch->getId()) letGo(touch);
    if (zoomEnabled_ && touches.size() == 2) {
        clearDragTouch();
        startZoomTouch();
    }
    if (!touches.empty()) return;
    pendingDrag_ = false;
    if (!scrollMove_ && !decelerating_) checkAndRelocate();
}

// The dragging finger has gone: the content coasts, unless another finger holds it.
void TDScrollView::letGo(Touch* touch) {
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
    Vec2 way;
    float time = secondsSince(dragStartTime_);
    if (time < kSampleSpan) {
        way = touch->getLocation() - dragStart_;
    } else if (!samples_.empty()) {
        std::size_t base = 0;
        while (samples_.size() - base > kLeastSamples && secondsSince(samples_[base].time) >= kSampleSpan)
            ++base;
        way = touch->getLocation() - samples_[base].location;
        time = secondsSince(samples_[base].time);
    }
    Vec2 speed;
    for (const AxisIndex axis : {kX, kY})
        if (followsFinger(axis))
            along(speed, axis) = std::clamp(along(way, axis) / std::max(time, 0.001f), -kFastest, kFastest);
    return speed;
}

// --- Inertia ---

void TDScrollView::startScrollDecelerating() {
    if (!std::exchange(decelerating_, true)) schedule(&TDScrollView::scrollDecelerating, 0);
}

void TDScrollView::stopScrollDecelerating() {
    if (std::exchange(decelerating_, false)) unschedule(&TDScrollView::scrollDecelerating);
}

void TDScrollView::scrollDecelerating(float seconds) {
    const bool brakedX = scrollDeceleratingX(seconds), brakedY = scrollDeceleratingY(seconds);
    if (std::abs(velocity.x) <= kStandstill && std::abs(velocity.y) <= kStandstill) {
        stopScrollDecelerating();
        return containerDidScrollCallback();
    }
    const Vec2 next = container->getPosition() + velocity * seconds;
    scrollDeceleratingTo({std::clamp(next.x, minBounceOffsetX(), maxBounceOffsetX()),
                          std::clamp(next.y, minBounceOffsetY(), maxBounceOffsetY())});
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
        const float room = (axis == kX ? maxBounceDistanceX() : maxBounceDistanceY()) - overshoot;
        if (room > 0) own.brake = std::max(speed * speed / (2 * room), kWeakestBrake);
    }
    const float loss = own.brake > 0 ? own.brake * seconds : std::abs(speed);
    speed = std::copysign(std::max(std::abs(speed) - loss, 0.0f), speed);
    if (std::abs(speed) <= kSpringSpeed) {
        speed = 0;
        if (!own.relocating) axis == kX ? relocateContainerX(true) : relocateContainerY(true);
    }
    return true;
}

// --- Zoom ---

Vec2 TDScrollView::viewCentre() const { return convertToWorldSpace(boundSize.corner() / 2); }

void TDScrollView::setMinZoomScale(float scale) {
    minZoomScale_ = std::max(scale, 0.0f);
    if (container->getScale() >= minZoomScale_) return;
    setZoomScale(viewCentre(), minZoomScale_);
    relocateContainerX(false);
    relocateContainerY(false);
}

void TDScrollView::setMaxZoomScale(float scale) {
    maxZoomScale_ = std::max(scale, 0.0f);
    if (container->getScale() <= maxZoomScale_) return;
    setZoomScale(viewCentre(), maxZoomScale_);
    relocateContainerX(false);
    relocateContainerY(false);
}

void TDScrollView::setZoomScale(Vec2 worldPoint, float scale) {
    scale = std::max(std::min(std::max(scale, minZoomScale_), maxZoomScale_), kSmallestScale);
    if (same(scale, container->getScale())) return;

    const Vec2 content = convertToContainerNodeSpace(worldPoint);
    container->setScale(scale);
    clearBounceDistanceCache();
    const Vec2 slipped = worldPoint - convertContainerToWorldSpace(content);
    if (slipped != Vec2{}) {
        const Vec2 old = container->getPosition();
        const Vec2 next{heldOffset(kX, old.x + slipped.x), heldOffset(kY, old.y + slipped.y)};
        if (!same(next.x, old.x) || !same(next.y, old.y)) {
            scrollToPosition(next.x, next.y);
            containerDidScrollCallback();
        }
    }
    containerDidZoomCallback();
}

// Where a zoom may take the content: what lies inside its bounds stays inside, what lies beyond them stays
// within the bounce distance.
float TDScrollView::heldOffset(AxisIndex axis, float to) {
    const float from = offset(axis), low = lowest(axis), high = highest(axis);
    if (to < low)
        return from >= low ? low : std::max(to, axis == kX ? minBounceOffsetX() : minBounceOffsetY());
    if (to > high)
        return from <= high ? high : std::min(to, axis == kX ? maxBounceOffsetX() : maxBounceOffsetY());
    return to;
}

float TDScrollView::fingerDistance() const {
    return convertToContainerNodeSpace(touches[0]->getLocation())
        .distance(convertToContainerNodeSpace(touches[1]->getLocation()));
}

void TDScrollView::startZoomTouch() {
    if (touches.size() != 2) return;
    pinchStartDistance_ = fingerDistance();
    updateZoomCenter(touches[0], touches[1]);
}

void TDScrollView::clearZoomTouch() {
    pinchStartDistance_ = 0;
    pinchCentre_ = {};
    pinching_ = false;
}

void TDScrollView::updateZoomCenter(Touch* first, Touch* second) {
    if (first && second) pinchCentre_ = first->getLocation().midpoint(second->getLocation());
}

void TDScrollView::pinch() {
    clearDragTouch();
    if (pinchStartDistance_ == 0) return;
    stopScrollAction();
    stopScrollDecelerating();
    stopRelocate();
    setZoomScale(pinchCentre_, container->getScale() * fingerDistance() / pinchStartDistance_);
    updateZoomCenter(touches[0], touches[1]);
    pinching_ = true;
}

void TDScrollView::scrollAndZoomContainerPositionToCenter(Vec2 containerPoint, float zoomScale,
                                                          float duration) {
    const float target = zoomEnabled_ ? std::min(zoomScale, maxZoomScale_) : container->getScaleX();
    scrollContainerPositionToCenter(containerPoint, duration);
    stopZoomAction();
    if (!zoomEnabled_ || same(target, container->getScale())) return;
    if (duration <= 0) return setZoomScale(convertContainerToWorldSpace(containerPoint), target);

    const Size size = getScrollSize();
    zoomTweenCentre_ = {std::clamp(containerPoint.x, 0.0f, size.width),
                        std::clamp(containerPoint.y, 0.0f, size.height)};
    zoomTweenRunning_ = true;
    engine::IntervalAction* tween =
        engine::TweenAction::create(duration, "ZoomScale", container->getScale(), target);
    engine::Action* zoom =
        engine::Sequence::create(engine::Ease::create(tween, engine::ease::sineInOut),
                                 engine::Call::create([this] { zoomTweenRunning_ = false; }));
    zoom->setTag(kZoomTag);
    runAction(zoom);
}

void TDScrollView::updateTweenAction(float value, const std::string&) {
    const Vec2 old = container->getPosition();
    setZoomScale(convertContainerToWorldSpace(zoomTweenCentre_), value);
    // Scrolling and scaling run together: the move is aimed anew, so that the point ends in the middle of the
    // view.
    if (scrollMove_)
        scrollMove_->set(scrollMove_->getStartPosition() + (container->getPosition() - old),
                         centringOffset(zoomTweenCentre_));
}

void TDScrollView::stopZoomAction() {
    if (std::exchange(zoomTweenRunning_, false)) stopActionByTag(kZoomTag);
}

void TDScrollView::onExit() {
    TDClipLayer::onExit();
    stopAndClearTouches();
}

}  // namespace tandrel2d
