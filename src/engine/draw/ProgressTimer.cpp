/*
 * Works out an outline in the node's own points and has the sprite draw just that part of its
 * picture, as a bar or as a sector round a middle. The setters only store percentage, midpoint and
 * rates; each draw computes the outline from them again. The sprite is not added as a child here,
 * so colour and opacity are handed on to it explicitly.
 */
#include "engine/draw/ProgressTimer.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

// Where a ray from inside a rectangle leaves it.
Vec2 leave(const Rect& rect, Vec2 from, Vec2 direction) {
    // Steps until one axis reaches the edge it heads for. An axis without movement answers the
    // largest float, so that the other one decides; the start must lie inside, or a count could be
    // negative.
    const auto steps = [](float place, float low, float high, float speed) {
        if (speed == 0) return std::numeric_limits<float>::max();
        return ((speed > 0 ? high : low) - place) / speed;
    };
    const float way = std::min(steps(from.x, rect.minX(), rect.maxX(), direction.x),
                               steps(from.y, rect.minY(), rect.maxY(), direction.y));
    return from + direction * way;
}

}  // namespace

ProgressTimer* ProgressTimer::create(Sprite* sprite) {
    return createWith<ProgressTimer>([&](ProgressTimer& timer) { return timer.initWithSprite(sprite); });
}

ProgressTimer::ProgressTimer() { setAnchorPoint({0.5f, 0.5f}); }

bool ProgressTimer::initWithSprite(Sprite* sprite) {
    if (!sprite || !Node::init()) return false;
    setSprite(sprite);
    return true;
}

void ProgressTimer::setSprite(Sprite* sprite) {
    if (!sprite) return;
    sprite_ = sprite;
    // The node's colour and opacity may have been worked out before this sprite came, so it gets
    // the present ones at once.
    sprite_->updateDisplayedOpacity(getDisplayedOpacity());
    sprite_->updateDisplayedColor(getDisplayedColor());
    setContentSize(sprite->getContentSize());
}

void ProgressTimer::setPercentage(float percentage) {
    percentage_ = percentage > 0 ? std::min(percentage, 100.0f) : 0;  // also for what is no number
}

void ProgressTimer::setMidpoint(Vec2 midpoint) {
    midpoint_ = {std::clamp(midpoint.x, 0.0f, 1.0f), std::clamp(midpoint.y, 0.0f, 1.0f)};
}

void ProgressTimer::updateDisplayedOpacity(uint8_t parentOpacity) {
    Node::updateDisplayedOpacity(parentOpacity);
    if (sprite_) sprite_->updateDisplayedOpacity(getDisplayedOpacity());
}

void ProgressTimer::updateDisplayedColor(Color3 parentColor) {
    Node::updateDisplayedColor(parentColor);
    if (sprite_) sprite_->updateDisplayedColor(getDisplayedColor());
}

void ProgressTimer::draw(Renderer& renderer, const Transform& transform, uint32_t flags) {
    if (percentage_ <= 0 || !sprite_ || !sprite_->getTexture()) return;
    if (type_ == Type::Bar) drawBar(renderer, transform);
    else drawDial(renderer, transform);
}

void ProgressTimer::drawBar(Renderer& renderer, const Transform& transform) const {
    const Size size = getContentSize();
    // At 25 percent and rate 1, midpoint 0 shows 0 to 0.25 of the length, midpoint 0.5 shows 0.375
    // to 0.625, and midpoint 0 in reverse shows 0.75 to 1. Rate 0 shows the full length at any
    // percentage above 0.
    const auto grow = [this](float length, float midpoint, float rate) {
        const float shown = 1 - rate * (1 - percentage_ / 100);
        const float start = (reverse_ ? 1 - midpoint : midpoint) * (1 - shown);
        return std::pair{start * length, (start + shown) * length};
    };
    const auto [left, right] = grow(size.width, midpoint_.x, barChangeRate_.x);
    const auto [bottom, top] = grow(size.height, midpoint_.y, barChangeRate_.y);
    const Rect& picture = sprite_->getPictureRect();
    // The bar is measured over the content size, of which the picture may fill less; what lies
    // outside the picture is cut off.
    const Rect shown = picture.intersected({left, bottom, right - left, top - bottom});
    const Vec2 corners[] = {{shown.minX(), shown.minY()},
                            {shown.maxX(), shown.minY()},
                            {shown.maxX(), shown.maxY()},
                            {shown.minX(), shown.maxY()}};
    sprite_->drawPart(renderer, transform, corners, getGlobalZOrder());
}

void ProgressTimer::drawDial(Renderer& renderer, const Transform& transform) const {
    const Rect& picture = sprite_->getPictureRect();
    const Size size = getContentSize();
    // Kept within the picture because leave needs a start inside the rectangle.
    const Vec2 middle{std::clamp(midpoint_.x * size.width, picture.minX(), picture.maxX()),
                      std::clamp(midpoint_.y * size.height, picture.minY(), picture.maxY())};
    constexpr float kTurn = 2 * std::numbers::pi_v<float>;
    const float end = kTurn * percentage_ / 100;

    // Angles from the top, in the direction of filling; mirrored for the reverse.
    const float side = reverse_ ? -1.0f : 1.0f;
    // With x before y, atan2 gives 0 at the top and grows clockwise. Negative angles gain a full
    // turn, so that the left half sorts after the right one.
    const auto cornerAngle = [&](float x, float y) {
        const float angle = std::atan2(side * (x - middle.x), y - middle.y);
        return angle < 0 ? angle + kTurn : angle;
    };
    struct Corner {
        float angle;
        Vec2 place;
    } corners[4];
    int count = 0;
    for (const float x : {picture.minX(), picture.maxX()})
        for (const float y : {picture.minY(), picture.maxY()}) corners[count++] = {cornerAngle(x, y), {x, y}};
    std::ranges::sort(corners, {}, &Corner::angle);

    // Room for the middle, the top, four corners and the end. In a square about its centre, 25
    // percent gives four places: the middle, the top, the upper right corner at 45 degrees, and
    // halfway up the right edge.
    Vec2 outline[7];
    count = 0;
    outline[count++] = middle;
    outline[count++] = {middle.x, picture.maxY()};
    for (const Corner& corner : corners)
        if (corner.angle < end) outline[count++] = corner.place;
    outline[count++] = leave(picture, middle, {side * std::sin(end), std::cos(end)});
    sprite_->drawPart(renderer, transform, std::span(outline, count), getGlobalZOrder());
}

}  // namespace engine
