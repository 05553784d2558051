#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/action/IntervalActions.h"
#include "framework/action/TDActions.h"
#include "framework/view/TDContainerLayer.h"
#include "framework/view/Tell.h"

namespace tandrel2d {

// What TDScrollLayer and TDScrollZoomLayer are: a clipped view of a container that is moved by dragging, with
// a rubber band past its edges, inertia and a spring back, and scaled by two fingers. The container's
// position is the content offset: 0 at the lower left end, negative further on. Children go into the
// container.
//
// What concerns one axis has a name for X and one for Y, which lead to one function of the axis.
class TDScrollView : public TDContainerLayer, public engine::TweenDelegate {
public:
    enum Direction : int { kDirectionNone, kDirectionHorizontal, kDirectionVertical, kDirectionBoth };
    enum Bounce : int { kBounceNone, kBounceNormal, kBounceSmall };

    bool init(engine::Size viewSize, engine::Size scrollSize);

    // --- Settings ---
    void stopAndClearTouches();
    void letGo() override { stopAndClearTouches(); }

    virtual void setDirection(Direction direction) { direction_ = direction; }
    Direction getDirection() const { return direction_; }
    void setDeceleration(float factor);  // of the speed, a frame; kept in [0, 0.99]
    float getDeceleration() const { return deceleration_; }
    void setBounce(Bounce bounce);
    Bounce getBounce() const { return bounce_; }
    void setBoundSize(const engine::Size& size);  // the view's size, which is the layer's
    engine::Size getBoundSize() const { return boundSize; }
    void setScrollSize(engine::Size size);  // the content's
    engine::Size getScrollSize() const;

    // --- Offsets ---
    engine::Vec2 getContentOffset() const { return container->getPosition(); }
    engine::Vec2 getTargetOffset() const;  // the end of a running change, else the present one
    // Over a number of seconds, 0 for at once, or with the usual speed. Springs back from beyond the bounds.
    void setContentOffset(engine::Vec2 offset, float duration);
    void setContentOffset(engine::Vec2 offset, std::same_as<bool> auto animated) {
        setContentOffset(offset, animated ? usualDuration(offset) : 0);
    }
    engine::Vec2 convertToContainerNodeSpace(engine::Vec2 worldPoint) const;
    engine::Vec2 convertContainerToWorldSpace(engine::Vec2 containerPoint) const;
    void scrollContainerPositionToCenter(engine::Vec2 containerPoint, float duration) {
        setContentOffset(centringOffset(containerPoint), duration);
    }
    void scrollContainerPositionToCenter(engine::Vec2 containerPoint, std::same_as<bool> auto animated) {
        setContentOffset(centringOffset(containerPoint), animated);
    }
    bool isCoasting() const;  // too fast to aim at: a finger only stops it
    void scrollAndZoomContainerPositionToCenter(engine::Vec2 containerPoint, float zoomScale, float duration);

    // --- Zoom ---
    bool isZoomEnabled() const { return zoomEnabled_; }
    void setIsZoomEnabled(bool enabled) { zoomEnabled_ = enabled; }  // by fingers and together with centring
    void setMinZoomScale(float scale);
    float getMinZoomScale() const { return minZoomScale_; }
    void setMaxZoomScale(float scale);
    float getMaxZoomScale() const { return maxZoomScale_; }
    void setZoomScale(float scale) { setZoomScale(viewCentre(), scale); }
    void setZoomScale(engine::Vec2 worldPoint, float scale);  // keeps the content under the point
    float getZoomScale() const { return container->getScale(); }
    bool isZooming() const { return pinching_; }
    void updateTweenAction(float value, const std::string& key) override;

    // --- What the engine asks of a node ---
    using TDClipLayer::init;
    void setContentSize(const engine::Size& size) override { setBoundSize(size); }
    void onExit() override;
    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;
    void onTouchMoved(engine::Touch* touch, engine::Event* event) override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
    void onTouchCancelled(engine::Touch* touch, engine::Event* event) override { onTouchEnded(touch, event); }
    bool onWheel(engine::Vec2 place, engine::Vec2 notches) override;  // zooms if it can, else scrolls

    // --- By axis ---
    void setMaxBounceDistanceX(float cap) { setMaxBounceDistance(kX, cap); }  // below 0: none
    void setMaxBounceDistanceY(float cap) { setMaxBounceDistance(kY, cap); }
    float getMaxBounceDistanceX() const { return axes_[kX].bounceCap; }
    float getMaxBounceDistanceY() const { return axes_[kY].bounceCap; }
    float maxOffsetX() const { return kHighest; }
    float minOffsetX() const { return minOffset(kX); }  // above 0 for content smaller than the view
    float maxOffsetY() const { return kHighest; }
    float minOffsetY() const { return minOffset(kY); }
    float maxBounceOffsetX() { return maxBounceOffset(kX); }
    float minBounceOffsetX() { return minBounceOffset(kX); }
    float maxBounceOffsetY() { return maxBounceOffset(kY); }
    float minBounceOffsetY() { return minBounceOffset(kY); }
    float maxBounceDistanceX() { return maxBounceDistance(kX); }
    float maxBounceDistanceY() { return maxBounceDistance(kY); }
    bool isWideEnoughToScroll() const { return isLongEnoughToScroll(kX); }
    bool isHighEnoughToScroll() const { return isLongEnoughToScroll(kY); }

protected:
    // --- For subclasses ---
    virtual void containerDidScroll() {}
    virtual void containerDidScrollCallback() = 0;  // after every change of the offset
    virtual void containerDidZoomCallback() = 0;    // after every change of the scale
    virtual void didBeginDrag() = 0;
    virtual void didEndDrag(bool coasts) = 0;
    virtual void checkTouchMoveY() { checkTouchMove(kY); }  // may shorten the drag step
    virtual void scrollDeceleratingTo(engine::Vec2 offset);
    bool isAtRest() const { return !scrollMove_ && !isDecelerating(); }

    // For content whose origin has moved: everything goes on as before from the new offset.
    void shiftContentOffset(engine::Vec2 way);

    engine::Size boundSize;
    engine::Vector<engine::Touch*> touches;  // every finger that the layer took, in this order
    engine::Vec2 moveDelta;                  // of the present drag step
    engine::Vec2 velocity;                   // points per second

    // --- Steps of the touch handlers and the scheduler ---
    void addTouch(engine::Touch* touch);
    void removeTouch(engine::Touch* touch);
    void startDragTouch(engine::Touch* touch);
    void clearDragTouch();
    void startZoomTouch();
    void clearZoomTouch();
    void updateZoomCenter(engine::Touch* first, engine::Touch* second);
    void stopAllContainerAction();
    void startUpdateScrollAction();
    void stopUpdateScrollAction();
    void updateScrollAction(float seconds);
    void didCompleteScrollAction() { scrollMove_ = nullptr; }
    void stopScrollAction();
    void startScrollDecelerating();
    void stopScrollDecelerating();
    void scrollDecelerating(float seconds);
    void scrollToPosition(float x, float y) { container->setPosition(x, y); }
    float deceleratingRateValue() const { return deceleration_; }
    void stopZoomAction();
    void checkAndRelocate();
    void stopRelocate();
    void startUpdateRelocate();
    void stopUpdateRelocate();
    void updateRelocateScroll(float seconds);
    void clearBounceDistanceCache();

    // --- By axis ---
    void checkTouchMoveX() { checkTouchMove(kX); }
    bool scrollDeceleratingX(float seconds) { return brake(kX, seconds); }
    bool scrollDeceleratingY(float seconds) { return brake(kY, seconds); }
    bool shouldRelocateX() const { return shouldRelocate(kX); }
    bool shouldRelocateY() const { return shouldRelocate(kY); }
    void relocateContainerX(bool animated) { relocateContainer(kX, animated); }
    void relocateContainerY(bool animated) { relocateContainer(kY, animated); }
    void stopRelocateX() { stopRelocateAlong(kX); }
    void stopRelocateY() { stopRelocateAlong(kY); }
    void didRelocatedX() { axes_[kX].relocating = false; }
    void didRelocatedY() { axes_[kY].relocating = false; }

private:
    enum AxisIndex { kX, kY };
    static constexpr float kHighest = 0;  // offset within the bounds
    struct Axis {
        float bounceCap = -1;
        float bounceDistance = -1;  // below 0: to be computed
        float brake = -1;           // beyond the bounds, points per second squared; below 0: to be computed
        bool relocating = false;
    };
    struct Sample {
        engine::Vec2 location{};  // world
        int64_t time = 0;         // steady nanoseconds
    };

    float boundLength(AxisIndex axis) const;
    float contentLength(AxisIndex axis) const;  // as it is shown
    float offset(AxisIndex axis) const;
    float minOffset(AxisIndex axis) const { return boundLength(axis) - contentLength(axis); }
    float scale(AxisIndex axis) const;
    float lowest(AxisIndex axis) const;  // no higher: content smaller than the view rests at its lower left
    float maxBounceDistance(AxisIndex axis);
    float maxBounceOffset(AxisIndex axis) { return kHighest + maxBounceDistance(axis); }
    float minBounceOffset(AxisIndex axis) { return lowest(axis) - maxBounceDistance(axis); }
    void setMaxBounceDistance(AxisIndex axis, float cap);
    bool isLongEnoughToScroll(AxisIndex axis) const;
    float restingOffset(AxisIndex axis) const;
    bool shouldRelocate(AxisIndex axis) const;
    void relocateContainer(AxisIndex axis, bool animated);
    void stopRelocateAlong(AxisIndex axis);
    void relocateAtOnce();
    bool isDecelerating() const {
        return isScheduled(&TDScrollView::scrollDecelerating) || isScheduled(&TDScrollView::followWheel);
    }

    bool followsFinger(AxisIndex axis) const;
    void checkTouchMove(AxisIndex axis);
    bool drag(engine::Touch* touch);
    void pinch();
    void throwContent(engine::Touch* touch);
    engine::Vec2 releaseVelocity(engine::Touch* touch) const;
    bool brake(AxisIndex axis, float seconds);
    float heldOffset(AxisIndex axis, float to);
    bool canZoom() const { return zoomEnabled_ && minZoomScale_ < maxZoomScale_; }
    engine::Vec2 wayOfWheel(engine::Vec2 notches) const;
    void followWheel(float seconds);
    float fingerDistance() const;  // in the container's space
    void didCompleteZoomAction();

    float usualDuration(engine::Vec2 offset) const;
    engine::Vec2 viewCentre() const;
    engine::Vec2 centringOffset(engine::Vec2 containerPoint) const;

    Direction direction_ = kDirectionBoth;
    float deceleration_ = 0.95f;
    Bounce bounce_ = kBounceNormal;
    Axis axes_[2];

    bool dragMoved_ = false;
    Sample dragStart_;
    engine::Vec2 lastLocation_;
    bool pendingDrag_ = false;  // a pinch left one finger, which drags from its next move on
    engine::Ptr<engine::Touch> dragTouch_;
    std::vector<Sample> samples_;  // of the dragging finger, the oldest first

    engine::Vec2 wheelPlace_;  // world
    engine::Vec2 wheelWay_;    // that the content still has to go

    engine::Ptr<TDMoveTo> scrollMove_;  // of a running change of the offset

    bool zoomEnabled_ = false;
    float minZoomScale_ = 1, maxZoomScale_ = 1;
    bool pinching_ = false;
    engine::Vec2 zoomTweenCentre_;  // container space
    float pinchStartDistance_ = 0;  // container space; 0: no pinch
    engine::Vec2 pinchCentre_;      // world
};

// Adds the call-backs of the class that a view is, which owners assign directly.
template <class Self>
class TDScrollCallbacks : public TDScrollView {
public:
    static Self* create(engine::Size viewSize) { return create(viewSize, viewSize); }
    static Self* create(engine::Size viewSize, engine::Size scrollSize) {
        return engine::create<Self>(viewSize, scrollSize);
    }

    std::function<void(Self*)> didScrollCallback;
    std::function<void(Self*)> beginDragCallback;
    std::function<void(Self*, bool)> endDragCallback;  // whether the content coasts on
    std::function<void(Self*)> didZoomCallback;

protected:
    void containerDidScrollCallback() override {
        containerDidScroll();
        tell(didScrollCallback, self());
    }
    void containerDidZoomCallback() override { tell(didZoomCallback, self()); }
    void didBeginDrag() override { tell(beginDragCallback, self()); }
    void didEndDrag(bool coasts) override { tell(endDragCallback, self(), coasts); }

private:
    Self* self() { return static_cast<Self*>(this); }
};

}  // namespace tandrel2d
