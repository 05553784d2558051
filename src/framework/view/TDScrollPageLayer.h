#pragma once

#include <functional>

#include "framework/view/TDContainerLayer.h"

namespace tandrel2d {

// A clipped row or column of equal pages that comes to rest with one of them in the middle. The owner adds
// the pages as children and places them: page i lies i page sizes along the direction.
class TDScrollPageLayer : public TDContainerLayer {
public:
    enum Direction : int {
        kDirectionHorizontal = 1,
        kDirectionVertical = 2
    };  // page 0 is on the left, or at the bottom

    static TDScrollPageLayer* create(engine::Size boundSize) { return create(boundSize, boundSize); }
    static TDScrollPageLayer* create(engine::Size boundSize, engine::Size pageSize, int numberOfPage = 1) {
        return engine::create<TDScrollPageLayer>(boundSize, pageSize, numberOfPage);
    }
    bool init(engine::Size boundSize) override { return init(boundSize, boundSize); }
    virtual bool init(engine::Size boundSize, engine::Size pageSize) { return init(boundSize, pageSize, 1); }
    virtual bool init(engine::Size boundSize, engine::Size pageSize, int numberOfPage);

    std::function<void(TDScrollPageLayer*)> beginDragCallback, endDragCallback;
    std::function<void(TDScrollPageLayer*, int)> willMoveToPageCallback,
        didMoveToPageCallback;  // animated moves
    std::function<void(TDScrollPageLayer*)> didScrollCallback;

    virtual void setDirection(Direction direction);
    virtual Direction getDirection() { return direction_; }
    virtual void setBoundSize(const engine::Size& size);
    virtual engine::Size getBoundSize() { return boundSize_; }
    virtual void setPageSize(engine::Size size);
    virtual engine::Size getPageSize() { return pageSize_; }
    virtual void setScrollEnabled(bool enabled) { scrollEnabled_ = enabled; }
    virtual bool isScrollEnabled() { return scrollEnabled_; }
    virtual void setBounceRate(float rate);  // how much the pages follow a finger past the ends, 0 to 1
    virtual float getBounceRate() { return bounceRate_; }
    virtual void setNumberOfPage(int count);
    virtual int getNumberOfPage() { return pageCount_; }

    virtual void scrollToPage(int page, bool animated);
    virtual void setCurrentPage(int page) { scrollToPage(page, false); }
    virtual int getCurrentPage() { return currentPage_; }

    virtual void checkTouchMoveX() { checkTouchMove(); }
    virtual void checkTouchMoveY() { checkTouchMove(); }
    virtual float minOffsetX();
    virtual float maxOffsetX() { return maxOffset(false); }
    virtual float minOffsetY();
    virtual float maxOffsetY() { return maxOffset(true); }
    virtual engine::Vec2 positionForPage(int page);
    virtual int pageForPosition(engine::Vec2 position);
    virtual void moveToPage(int page);
    virtual void didMoveToPage(engine::Ref* page);
    virtual void startCheckingScroll();
    virtual void stopCheckingScroll();
    virtual void checkingScroll(float seconds);
    virtual void willMoveToPage(int page) {}  // these two for subclasses
    virtual void containerDidScroll() {}

    void setContentSize(const engine::Size& size) override { setBoundSize(size); }
    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;
    void onTouchMoved(engine::Touch* touch, engine::Event* event) override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
    void onTouchCancelled(engine::Touch* touch, engine::Event* event) override { onTouchEnded(touch, event); }

private:
    using TDContainerLayer::init;

    int clamped(int page) const;
    bool isVertical() const { return direction_ == kDirectionVertical; }
    bool hasDirection() const { return direction_ == kDirectionHorizontal || isVertical(); }
    float maxOffset(bool vertical) const;
    float offsetOf(int page, bool vertical) const;
    void layOut();
    void rest();  // shows the current page, unless a finger holds the pages
    void showCurrentPage();
    void stopMove();
    void reportScroll();
    void checkTouchMove();

    Direction direction_ = kDirectionHorizontal;
    int pageCount_ = 0, currentPage_ = 0;
    engine::Size pageSize_, boundSize_;
    float bounceRate_ = 0.5f;
    bool scrollEnabled_ = true;
    engine::Vec2 lastLocation_, lastDelta_;
    bool touchFinished_ = false;  // its moves and its end change nothing any more
    bool dragging_ = false, checkingScroll_ = false, movingToPage_ = false;
    int64_t previousEvent_ = 0, lastEvent_ = 0;  // steady nanoseconds
};

}  // namespace tandrel2d
