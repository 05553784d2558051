#pragma once

#include <functional>

#include "framework/view/TDContainerLayer.h"

namespace tandrel2d {

// A clipped row or column of equal pages that comes to rest with one of them in the middle. The owner adds
// the pages as children and places them: page i lies i page sizes along the direction.
class TDScrollPageLayer : public TDContainerLayer {
public:
    // Page 0 is on the left, or at the bottom.
    enum Direction : int { kDirectionHorizontal = 1, kDirectionVertical = 2 };

    static TDScrollPageLayer* create(engine::Size boundSize) { return create(boundSize, boundSize); }
    static TDScrollPageLayer* create(engine::Size boundSize, engine::Size pageSize, int numberOfPage = 1) {
        return engine::create<TDScrollPageLayer>(boundSize, pageSize, numberOfPage);
    }
    bool init(engine::Size boundSize) { return init(boundSize, boundSize); }
    bool init(engine::Size boundSize, engine::Size pageSize) { return init(boundSize, pageSize, 1); }
    bool init(engine::Size boundSize, engine::Size pageSize, int numberOfPage);

    std::function<void(TDScrollPageLayer*)> beginDragCallback, endDragCallback;
    // Of animated moves.
    std::function<void(TDScrollPageLayer*, int)> willMoveToPageCallback, didMoveToPageCallback;
    std::function<void(TDScrollPageLayer*)> didScrollCallback;

    void setDirection(Direction direction);
    Direction getDirection() const { return direction_; }
    void setBoundSize(const engine::Size& size);
    engine::Size getBoundSize() const { return boundSize_; }
    void setPageSize(engine::Size size);
    engine::Size getPageSize() const { return pageSize_; }
    void setScrollEnabled(bool enabled) { scrollEnabled_ = enabled; }
    bool isScrollEnabled() const { return scrollEnabled_; }
    void setBounceRate(float rate);  // how much the pages follow a finger past the ends, 0 to 1
    float getBounceRate() const { return bounceRate_; }
    void setNumberOfPage(int count);
    int getNumberOfPage() const { return pageCount_; }

    void scrollToPage(int page, bool animated);
    void setCurrentPage(int page) { scrollToPage(page, false); }
    int getCurrentPage() const { return currentPage_; }

    float minOffsetX() const;
    float maxOffsetX() const { return maxOffset(false); }
    float minOffsetY() const;
    float maxOffsetY() const { return maxOffset(true); }
    engine::Vec2 positionForPage(int page) const;
    int pageForPosition(engine::Vec2 position) const;

    void setContentSize(const engine::Size& size) override { setBoundSize(size); }
    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;
    void onTouchMoved(engine::Touch* touch, engine::Event* event) override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
    void onTouchCancelled(engine::Touch* touch, engine::Event* event) override { onTouchEnded(touch, event); }
    void letGo() override;
    bool onWheel(engine::Vec2 place, engine::Vec2 notches) override;  // turns one page at a time

protected:
    virtual void willMoveToPage(int page) {}  // these two for subclasses
    virtual void containerDidScroll() {}

    void checkTouchMoveX() { checkTouchMove(); }
    void checkTouchMoveY() { checkTouchMove(); }
    void moveToPage(int page);
    void didMoveToPage(engine::Ref* page);
    void startCheckingScroll();
    void stopCheckingScroll();
    void checkingScroll(float seconds);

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
    bool dragging_ = false, movingToPage_ = false;
    int64_t previousEvent_ = 0, lastEvent_ = 0;  // steady nanoseconds
};

}  // namespace tandrel2d
