// The zoom of a scroll view: by two fingers, around a point, and together with a scroll to it.
#include <algorithm>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "framework/value/TDNumber.h"
#include "framework/view/TDScrollView.h"

namespace tandrel2d {

using engine::Size;
using engine::Touch;
using engine::Vec2;

namespace {

constexpr int kZoomTag = 13;              // of the action on the layer
constexpr float kSmallestScale = 0.001f;  // a scale of 0 has no way back

}  // namespace

Vec2 TDScrollView::viewCentre() const { return convertToWorldSpace(boundSize.corner() / 2); }

void TDScrollView::setMinZoomScale(float scale) {
    minZoomScale_ = std::max(scale, 0.0f);
    if (container->getScale() >= minZoomScale_) return;
    setZoomScale(viewCentre(), minZoomScale_);
    relocateAtOnce();
}

void TDScrollView::setMaxZoomScale(float scale) {
    maxZoomScale_ = std::max(scale, 0.0f);
    if (container->getScale() <= maxZoomScale_) return;
    setZoomScale(viewCentre(), maxZoomScale_);
    relocateAtOnce();
}

void TDScrollView::setZoomScale(Vec2 worldPoint, float scale) {
    scale = std::max(std::min(std::max(scale, minZoomScale_), maxZoomScale_), kSmallestScale);
    if (TDNumber::isFloatEqual(scale, container->getScale())) return;

    const Vec2 content = convertToContainerNodeSpace(worldPoint);
    container->setScale(scale);
    clearBounceDistanceCache();
    const Vec2 slipped = wayInView(convertContainerToWorldSpace(content), worldPoint);
    if (slipped != Vec2{}) {
        const Vec2 old = container->getPosition();
        const Vec2 next{heldOffset(kX, old.x + slipped.x), heldOffset(kY, old.y + slipped.y)};
        if (!TDNumber::isFloatEqual(next.x, old.x) || !TDNumber::isFloatEqual(next.y, old.y)) {
            scrollToPosition(next.x, next.y);
            containerDidScrollCallback();
        }
    }
    containerDidZoomCallback();
}

// Where a zoom may take the content: what lies inside its bounds stays inside, what lies beyond them stays
// within the bounce distance.
float TDScrollView::heldOffset(AxisIndex axis, float to) {
    const float from = offset(axis), low = lowest(axis);
    if (to < low) return from >= low ? low : std::max(to, minBounceOffset(axis));
    if (to > kHighest) return from <= kHighest ? kHighest : std::min(to, maxBounceOffset(axis));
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
    if (!zoomEnabled_ || TDNumber::isFloatEqual(target, container->getScale())) return;
    if (duration <= 0) return setZoomScale(convertContainerToWorldSpace(containerPoint), target);

    const Size size = getScrollSize();
    zoomTweenCentre_ = {std::clamp(containerPoint.x, 0.0f, size.width),
                        std::clamp(containerPoint.y, 0.0f, size.height)};
    engine::IntervalAction* tween =
        engine::TweenAction::create(duration, "ZoomScale", container->getScale(), target);
    engine::Action* zoom =
        engine::Sequence::create(engine::Ease::create(tween, engine::ease::sineInOut),
                                 engine::Call::create([this] { didCompleteZoomAction(); }));
    runAction(zoom, kZoomTag);
}

// The bounds have changed to the end; the flight may have judged them earlier.
void TDScrollView::didCompleteZoomAction() {
    stopRelocate();
    if (isAtRest()) checkAndRelocate();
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

void TDScrollView::stopZoomAction() { stopActionByTag(kZoomTag); }

}  // namespace tandrel2d
