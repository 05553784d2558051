/*
 * Keeps the pages in one container and moves it so that the current page is centred in the view.
 * The place of a page and the page for a place are computed from the view size, the page size and
 * the page count, so a changed setting only needs the current page shown anew. A finger drags the
 * container, and its release picks a page from position and speed and hands it to moveToPage,
 * which the wheel and animated jumps use too. currentPage_ names the page being headed for, even
 * while the container is still on its way. touchFinished_ cuts a touch off from the pages once
 * something else has decided where they go.
 */
#include "framework/view/TDScrollPageLayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "framework/value/TDNumber.h"
#include "framework/value/ValueCast.h"
#include "framework/view/AxisMath.h"
#include "framework/view/Tell.h"

namespace tandrel2d {

using engine::Size;
using engine::Vec2;

namespace {

constexpr int kMoveTag = 10;
constexpr float kMoveDuration = 0.7f;
constexpr float kSwipeSpeed = 350;  // from here on a swipe turns the page, points per second

}  // namespace

bool TDScrollPageLayer::init(Size boundSize, Size pageSize, int numberOfPage) {
    if (!TDClipLayer::init(boundSize)) return false;
    boundSize_ = boundSize;
    pageSize_ = pageSize;
    pageCount_ = std::max(numberOfPage, 0);
    // The size is not known yet; layOut sets it and needs the container to exist.
    if (!makeContainer(Size::zero)) return false;
    layOut();
    container->setPosition(positionForPage(0));
    setIsSupportMultiTouches(false);  // the pages follow one finger
    enableTouch();
    return true;
}

// --- Settings ---

void TDScrollPageLayer::layOut() {
    const float count = pageCount_;
    container->setContentSize(direction_ == kDirectionHorizontal
                                  ? Size{pageSize_.width * count, pageSize_.height}
                                  : Size{pageSize_.width, pageSize_.height * count});
}

// During a drag the container stays under the finger; the release then picks a page by the new
// sizes.
void TDScrollPageLayer::rest() {
    if (!dragging_) showCurrentPage();
}

void TDScrollPageLayer::showCurrentPage() {
    stopMove();
    container->setPosition(positionForPage(currentPage_));
    reportScroll();
}

void TDScrollPageLayer::reportScroll() {
    containerDidScroll();
    tell(didScrollCallback, this);
}

void TDScrollPageLayer::setDirection(Direction direction) {
    // Stores the new value and compares it with the old one in one step; the setters below do the
    // same.
    if (direction == std::exchange(direction_, direction)) return;
    if (hasDirection()) layOut();
    rest();
}

void TDScrollPageLayer::setBoundSize(const Size& size) {
    if (size == boundSize_) return;
    boundSize_ = size;
    // The base version is named because this class's own setContentSize leads back here, where the
    // equal size would end the call before the layer got it.
    TDClipLayer::setContentSize(size);
    if (container) rest();
}

void TDScrollPageLayer::setPageSize(Size size) {
    if (size == std::exchange(pageSize_, size)) return;
    layOut();
    rest();
}

void TDScrollPageLayer::setBounceRate(float rate) { bounceRate_ = std::clamp(rate, 0.0f, 1.0f); }

void TDScrollPageLayer::setNumberOfPage(int count) {
    count = std::max(count, 0);
    if (count == std::exchange(pageCount_, count)) return;
    // Fewer pages may leave the current one past the end: with page 4 shown and the count cut to
    // 3, it becomes page 2.
    currentPage_ = clamped(currentPage_);
    layOut();
    rest();
}

// --- Places of the pages ---

int TDScrollPageLayer::clamped(int page) const { return std::clamp(page, 0, std::max(pageCount_ - 1, 0)); }

// The offset at which page 0 is centred: a view of 300 and pages of 200 give 150 - 100 = 50.
float TDScrollPageLayer::maxOffset(bool vertical) const {
    return along(boundSize_, vertical) / 2 - along(pageSize_, vertical) / 2;
}

// Each further page lies one page size lower: with a view of 300 and pages of 200, page 2 belongs
// at 50 - 400 = -350.
float TDScrollPageLayer::offsetOf(int page, bool vertical) const {
    return maxOffset(vertical) - page * along(pageSize_, vertical);
}

float TDScrollPageLayer::minOffsetX() const {
    // clamped turns the page count into the last page, or into 0 when there are none. Across the
    // direction both limits are equal.
    return direction_ == kDirectionHorizontal ? offsetOf(clamped(pageCount_), false) : maxOffsetX();
}

float TDScrollPageLayer::minOffsetY() const {
    return isVertical() ? offsetOf(clamped(pageCount_), true) : maxOffsetY();
}

Vec2 TDScrollPageLayer::positionForPage(int page) const {
    Vec2 position;
    if (hasDirection()) along(position, isVertical()) = offsetOf(clamped(page), isVertical());
    return position;
}

int TDScrollPageLayer::pageForPosition(Vec2 position) const {
    const float extent = along(pageSize_, isVertical()), at = along(position, isVertical());
    if (pageCount_ == 0 || !hasDirection() || extent <= 0) return 0;
    // Catches everything at or past the last page, which also keeps the division below from giving
    // a page beyond it.
    if (at <= (isVertical() ? minOffsetY() : minOffsetX())) return pageCount_ - 1;
    // The next page counts as nearest once the container has gone half a page, or half the view if
    // that is shorter. With a view of 300 and pages of 200, turn is 50 - 100 = -50: an offset of
    // -49 gives page 0, -50 gives page 1 and -250 gives page 2.
    const float turn = maxOffset(isVertical()) - std::min(along(boundSize_, isVertical()), extent) / 2;
    return at <= turn ? static_cast<int>((turn - at) / extent) + 1 : 0;
}

// --- Moving to a page ---

void TDScrollPageLayer::scrollToPage(int page, bool animated) {
    // A move already on its way to this page goes on, even if the call asks for no animation.
    if (page == currentPage_) return;
    currentPage_ = clamped(page);
    if (!animated) return showCurrentPage();
    // A finger still down must not pull against the move; its end is still reported to
    // endDragCallback.
    touchFinished_ = true;
    stopMove();
    moveToPage(currentPage_);
}

// A stopped sequence never reaches its last step, so movingToPage_ is cleared here and
// didMoveToPageCallback is not called for that move.
void TDScrollPageLayer::stopMove() {
    movingToPage_ = false;
    container->stopAllActions();
    stopCheckingScroll();
}

void TDScrollPageLayer::moveToPage(int page) {
    page = clamped(page);
    willMoveToPage(page);
    tell(willMoveToPageCallback, this, page);
    movingToPage_ = true;
    const float place = along(positionForPage(page), isVertical());
    engine::Action* move = engine::Sequence::create(
        engine::Ease::create(moveAlong(isVertical(), kMoveDuration, place), engine::ease::exponentialOut),
        TDCallFuncO::create([this](engine::Ref* arrived) { didMoveToPage(arrived); },
                            TDNumber::create(page)));
    container->runAction(move, kMoveTag);
    currentPage_ = page;
    startCheckingScroll();
}

void TDScrollPageLayer::didMoveToPage(engine::Ref* page) {
    movingToPage_ = false;  // first: the call-back may start another move
    if (const auto* number = valueCast<TDNumber>(page)) tell(didMoveToPageCallback, this, number->intValue());
}

void TDScrollPageLayer::startCheckingScroll() {
    if (didScrollCallback) schedule(&TDScrollPageLayer::checkingScroll, 0);
}

void TDScrollPageLayer::stopCheckingScroll() { unschedule(&TDScrollPageLayer::checkingScroll); }

void TDScrollPageLayer::checkingScroll(float) {
    // The report still follows after unscheduling, so listeners also get the place where the move
    // ended.
    if (!movingToPage_) stopCheckingScroll();
    reportScroll();
}

// --- Touches ---

bool TDScrollPageLayer::onTouchBegan(engine::Touch* touch, engine::Event*) {
    if (!scrollEnabled_ || !canTake(touch->getLocation())) return false;
    lastLocation_ = touch->getLocation();
    lastDelta_ = {};
    previousEvent_ = lastEvent_ = steadyTime();
    touchFinished_ = dragging_ = false;
    return true;
}

void TDScrollPageLayer::onTouchMoved(engine::Touch* touch, engine::Event*) {
    if (!scrollEnabled_ || pageCount_ == 0 || touchFinished_) return;
    if (!std::exchange(dragging_, true)) tell(beginDragCallback, this);
    // Kept for onTouchEnded, which takes the speed of the release from the last step, as shortened
    // by checkTouchMove.
    lastDelta_ = wayInView(lastLocation_, touch->getLocation());
    lastLocation_ = touch->getLocation();
    if (direction_ == kDirectionHorizontal) checkTouchMoveX();
    if (isVertical()) checkTouchMoveY();
    previousEvent_ = std::exchange(lastEvent_, steadyTime());
    reportScroll();
}

// Follows the finger along the direction; past the first and the last page only in part.
void TDScrollPageLayer::checkTouchMove() {
    const bool vertical = isVertical();
    // Movement across the direction is dropped, so it neither shifts the pages nor counts towards
    // the swipe.
    along(lastDelta_, !vertical) = 0;
    float& delta = along(lastDelta_, vertical);
    const float next = (vertical ? container->getPositionY() : container->getPositionX()) + delta;
    const float high = vertical ? maxOffsetY() : maxOffsetX(), low = vertical ? minOffsetY() : minOffsetX();
    // Only the end that the step heads for is tested, so dragging back from beyond an end is not
    // slowed.
    const float beyond = delta > 0 ? next - high : low - next;
    if (beyond > 0) {
        const float length = std::min(along(pageSize_, vertical), along(boundSize_, vertical));
        // Past this limit the pages stop following. The test for zero length also guards the
        // division below.
        const bool stuck = TDNumber::isFloatEqual(length, 0) || beyond > length * bounceRate_;
        // With a length of 200 and a rate of 0.8, a step that would end 20 beyond is scaled by
        // min(0.9, 0.8) = 0.8, one ending 100 beyond by 0.5, and one ending 161 beyond not made at
        // all.
        delta *= stuck ? 0 : std::min(std::max(length - beyond, 0.0f) / length, bounceRate_);
    }
    container->setPosition(container->getPosition() + lastDelta_);
}

void TDScrollPageLayer::onTouchEnded(engine::Touch*, engine::Event*) {
    // Counted from the move before the last, where the last step began, so a finger that rests
    // before lifting loses speed: 20 points within 0.02 s make 1000 a second, after a rest of 0.2
    // s about 90. Measured before the call-back, whose running time must not count; the minimum
    // avoids a division by zero.
    const float elapsed = std::max(secondsSince(previousEvent_), 0.001f);
    if (std::exchange(dragging_, false)) tell(endDragCallback, this);
    // Tested after the call-back, which may itself have started an animated scrollToPage that must
    // stand.
    if (touchFinished_) return;

    int page = pageForPosition(container->getPosition());
    stopMove();
    if (hasDirection()) {
        // A fast swipe turns the page when it leads away from the nearest one.
        Vec2 position = container->getPosition(), target = positionForPage(page);
        const float speed = along(lastDelta_, isVertical()) / elapsed;
        const float away = along(position, isVertical()) - along(target, isVertical());
        // Without the test of away, a swipe could skip a page. With a view of 300 and pages of
        // 200, an offset of -20 is nearest to page 0 at 50, so a speed of -400 leads away and
        // turns to page 1. At -80 page 1 is already nearest and the same swipe leads towards it,
        // so it stays. moveToPage clamps a turn past the ends.
        if (std::abs(speed) >= kSwipeSpeed && speed * away > 0) page += speed < 0 ? 1 : -1;
    }
    moveToPage(page);
    touchFinished_ = true;
}

bool TDScrollPageLayer::onWheel(Vec2 place, Vec2 notches) {
    const float turn = isVertical() ? notches.y : notchesToTheRight(notches);
    if (turn == 0 || !scrollEnabled_ || !canTake(place)) return false;
    const int page = clamped(currentPage_ + (turn > 0 ? 1 : -1));
    // Notches during a move are dropped, otherwise a quick spin would run through many pages. They
    // still return true, as do those at the first and last page.
    if (!movingToPage_ && page != currentPage_) scrollToPage(page, true);
    return true;
}

// Back to the nearest page.
void TDScrollPageLayer::letGo() {
    // Set even without a drag, so that later moves of a finger still down are ignored. Unlike a
    // normal release, the speed plays no part here.
    touchFinished_ = true;
    if (!std::exchange(dragging_, false)) return;
    tell(endDragCallback, this);
    stopMove();
    moveToPage(pageForPosition(container->getPosition()));
}

}  // namespace tandrel2d
