/*
 * Keeps the container's offset within bounds that follow from the view size, the content size and
 * the scale. A timed change runs as an action whose last steps clear scrollMove_ and then check
 * the bounds; an offset outside them springs back, each axis by an action of its own. While such
 * actions run, scheduled functions report the offset and unschedule themselves once scrollMove_ or
 * the relocating flags are cleared. Whatever stops an action early must therefore clear its flag
 * or pointer too.
 */
#include "framework/view/TDScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "framework/value/TDNumber.h"
#include "framework/view/AxisMath.h"

namespace tandrel2d {

using engine::Node;
using engine::Size;
using engine::Vec2;

namespace {

// Each axis has its own tag, so both springs can run at once and be stopped separately.
enum ActionTag { kRelocateXTag = 10, kRelocateYTag, kScrollTag };  // on the container

constexpr float kScrollSpeed = 400;  // of animated changes, points per second
constexpr float kRelocateDuration = 0.8f;

}  // namespace

bool TDScrollView::init(Size viewSize, Size scrollSize) {
    if (!TDClipLayer::init(viewSize)) return false;
    boundSize = viewSize;
    if (!makeContainer(scrollSize)) return false;
    setCascadeColorEnabled(true);
    container->setCascadeColorEnabled(true);
    enableTouch();
    return true;
}

// --- Settings ---

void TDScrollView::stopAndClearTouches() {
    if (touches.empty()) return;
    pendingDrag_ = false;
    // Read before the drag is cleared, so that the end is reported only for a drag that really
    // moved.
    const bool wasDragged = dragMoved_;
    clearDragTouch();
    clearZoomTouch();
    touches.clear();
    // A running change checks the bounds itself when it completes, so a spring here would pull
    // against it.
    if (isAtRest()) checkAndRelocate();
    if (wasDragged) didEndDrag(false);
}

void TDScrollView::setDeceleration(float factor) {
    // At a factor of 1 the speed would never fall, so 1 and above become 0.99; values just below
    // 1, such as 0.995, are kept.
    deceleration_ = factor < 0 ? 0 : factor >= 1 ? 0.99f : factor;
}

void TDScrollView::setBounce(Bounce bounce) {
    bounce_ = bounce;
    clearBounceDistanceCache();
}

void TDScrollView::setBoundSize(const Size& size) {
    if (size == boundSize) return;
    boundSize = size;
    // The base version is named because this class's setContentSize leads back here and would stop
    // at the equal size.
    TDClipLayer::setContentSize(size);
    // Also works before there is a container: no axis is relocating then, and shouldRelocate tests
    // for it.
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
    // The container's size is unscaled: 400 points at a scale of 0.5 fill only 200 of the view.
    return along(container->getContentSize(), axis) * scale(axis);
}

float TDScrollView::scale(AxisIndex axis) const {
    return axis == kX ? container->getScaleX() : container->getScaleY();
}

float TDScrollView::offset(AxisIndex axis) const { return along(container->getPosition(), axis); }

// A view of 300 with content of 500 gives -200; with content of 200 the minimum would be 100, so 0
// is taken and both bounds coincide.
float TDScrollView::lowest(AxisIndex axis) const { return std::min(minOffset(axis), kHighest); }

bool TDScrollView::isLongEnoughToScroll(AxisIndex axis) const {
    return contentLength(axis) >= boundLength(axis);
}

// --- Changing the offset ---

Vec2 TDScrollView::convertToContainerNodeSpace(Vec2 worldPoint) const {
    return container ? container->convertToNodeSpace(worldPoint) : convertToNodeSpace(worldPoint);
}

Vec2 TDScrollView::convertContainerToWorldSpace(Vec2 containerPoint) const {
    return container ? container->convertToWorldSpace(containerPoint) : convertToWorldSpace(containerPoint);
}

float TDScrollView::usualDuration(Vec2 offset) const {
    const Vec2 way = offset - getContentOffset();
    // One move serves both axes, so the longer way sets the time: 300 across and 200 up take 300 /
    // 400 = 0.75 s.
    return std::max(std::abs(way.x), std::abs(way.y)) / kScrollSpeed;
}

Vec2 TDScrollView::getTargetOffset() const {
    return scrollMove_ ? scrollMove_->getEndPosition() : getContentOffset();
}

void TDScrollView::setContentOffset(Vec2 offset, float duration) {
    stopAllContainerAction();
    stopScrollDecelerating();
    stopZoomAction();
    if (duration < 0 || TDNumber::isFloatEqual(duration, 0)) {
        container->setPosition(offset);
        // Must come before checkAndRelocate, which schedules the reports again if the offset lies
        // outside the bounds and a new spring starts.
        stopUpdateRelocate();
        checkAndRelocate();
        containerDidScrollCallback();
        return;
    }
    // Kept apart from the easing around it, because getTargetOffset reads its end and
    // shiftContentOffset changes both its ends while it runs.
    scrollMove_ = TDMoveTo::create(duration, offset);
    engine::Action* scroll =
        engine::Sequence::create(engine::Ease::create(scrollMove_, engine::ease::sineInOut),
                                 engine::Call::create([this] { didCompleteScrollAction(); }),
                                 engine::Call::create([this] { checkAndRelocate(); }));
    container->runAction(scroll, kScrollTag);
    startUpdateScrollAction();
}

Vec2 TDScrollView::centringOffset(Vec2 containerPoint) const {
    Vec2 target;
    // With a view of 300 and content of 500 at scale 1, point 200 gives 150 - 200 = -50, while
    // point 400 gives -250, which is clamped to -200: points near an edge don't reach the centre.
    for (const AxisIndex axis : {kX, kY})
        along(target, axis) = std::clamp(boundLength(axis) / 2 - along(containerPoint, axis) * scale(axis),
                                         lowest(axis), kHighest);
    return target;
}

void TDScrollView::shiftContentOffset(Vec2 way) {
    // A spring aims at a fixed offset that no longer fits once the origin has moved.
    stopRelocate();
    container->setPosition(getContentOffset() + way);
    if (scrollMove_)
        scrollMove_->set(scrollMove_->getStartPosition() + way, scrollMove_->getEndPosition() + way);
}

void TDScrollView::stopAllContainerAction() {
    container->stopAllActions();
    // The removed actions never reach their closing calls. A flag left set would make
    // shouldRelocate refuse that axis from then on.
    for (Axis& axis : axes_) axis.relocating = false;
    scrollMove_ = nullptr;
}

void TDScrollView::startUpdateScrollAction() { schedule(&TDScrollView::updateScrollAction, 0); }

void TDScrollView::stopUpdateScrollAction() { unschedule(&TDScrollView::updateScrollAction); }

void TDScrollView::updateScrollAction(float) {
    // Reports before testing, so the final offset is reported once more after the move has ended.
    containerDidScrollCallback();
    if (!scrollMove_) stopUpdateScrollAction();
}

void TDScrollView::stopScrollAction() {
    if (!scrollMove_) return;
    container->stopActionByTag(kScrollTag);
    scrollMove_ = nullptr;
}

// --- Springing back ---

float TDScrollView::restingOffset(AxisIndex axis) const {
    // With bounds of -200 and 0, an offset of 30 rests at 0, -250 at -200, and -120 stays where it
    // is.
    return std::clamp(offset(axis), lowest(axis), kHighest);
}

bool TDScrollView::shouldRelocate(AxisIndex axis) const {
    // The exact comparison is sound because clamp returns an offset within the bounds unchanged.
    return container && !axes_[axis].relocating && restingOffset(axis) != offset(axis);
}

void TDScrollView::checkAndRelocate() {
    for (const AxisIndex axis : {kX, kY})
        if (shouldRelocate(axis)) relocateContainer(axis, true);
}

void TDScrollView::relocateAtOnce() {
    stopRelocate();  // it aims at the old bounds
    for (const AxisIndex axis : {kX, kY})
        if (shouldRelocate(axis)) relocateContainer(axis, false);
}

void TDScrollView::relocateContainer(AxisIndex axis, bool animated) {
    const float target = restingOffset(axis);
    if (!animated) {
        stopRelocateAlong(axis);
        if (TDNumber::isFloatEqual(target, offset(axis))) return;
        axis == kX ? container->setPositionX(target) : container->setPositionY(target);
        return containerDidScrollCallback();
    }
    // A spring already running along this axis is left to finish instead of starting over.
    if (std::exchange(axes_[axis].relocating, true)) return;
    engine::Action* spring = engine::Sequence::create(
        engine::Ease::create(moveAlong(axis, kRelocateDuration, target), engine::ease::exponentialOut),
        engine::Call::create([this, axis] {
            // Cleared before the check, which would otherwise skip this axis. While a finger is
            // down the check is left out, as the finger decides the offset.
            axes_[axis].relocating = false;
            if (touches.empty()) checkAndRelocate();  // a finger may have moved it
        }));
    spring->setTag(axis == kX ? kRelocateXTag : kRelocateYTag);
    container->runAction(spring);
    startUpdateRelocate();
}

void TDScrollView::stopRelocate() {
    stopRelocateAlong(kX);
    stopRelocateAlong(kY);
}

void TDScrollView::stopRelocateAlong(AxisIndex axis) {
    if (std::exchange(axes_[axis].relocating, false))
        container->stopActionByTag(axis == kX ? kRelocateXTag : kRelocateYTag);
}

void TDScrollView::startUpdateRelocate() { schedule(&TDScrollView::updateRelocateScroll, 0); }

void TDScrollView::stopUpdateRelocate() { unschedule(&TDScrollView::updateRelocateScroll); }

void TDScrollView::updateRelocateScroll(float) {
    containerDidScrollCallback();
    // One schedule serves both axes, so it lasts until the later spring has ended.
    if (!axes_[kX].relocating && !axes_[kY].relocating) stopUpdateRelocate();
}

void TDScrollView::onExit() {
    TDClipLayer::onExit();
    // Fingers still down are forgotten when the view leaves the scene, and a drag under way is
    // reported as ended without coasting.
    stopAndClearTouches();
}

}  // namespace tandrel2d
