#include "engine/draw/DrawNode.h"

#include <numeric>

namespace engine {
namespace {

float cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

float turn(Vec2 a, Vec2 b, Vec2 c) { return cross(b - a, c - b); }

bool covers(Vec2 a, Vec2 b, Vec2 c, Vec2 point) {
    return turn(a, b, point) >= 0 && turn(b, c, point) >= 0 && turn(c, a, point) >= 0;
}

// The corners that are left of a polygon, counter-clockwise, while triangles are cut off.
using Outline = std::vector<uint16_t>;

bool isEar(std::span<const Vec2> corners, const Outline& outline, std::size_t at) {
    const std::size_t count = outline.size();
    const uint16_t before = outline[(at + count - 1) % count], tip = outline[at],
                   after = outline[(at + 1) % count];
    if (turn(corners[before], corners[tip], corners[after]) <= 0) return false;
    for (const uint16_t other : outline) {
        if (other == before || other == tip || other == after) continue;
        if (covers(corners[before], corners[tip], corners[after], corners[other])) return false;
    }
    return true;
}

}  // namespace

DrawNode* DrawNode::create(float lineWidth) { return engine::create<DrawNode>(lineWidth); }

bool DrawNode::init(float lineWidth) {
    lineWidth_ = lineWidth;
    return Node::init();
}

int DrawNode::addCorners(std::span<const Vec2> corners, Color4 color) {
    const std::size_t first = vertices_.size();
    if (first + corners.size() > UINT16_MAX) return -1;
    for (const Vec2 corner : corners) vertices_.push_back({corner, {}, premultiplied(color)});
    return first;
}

void DrawNode::drawLine(Vec2 from, Vec2 to, Color4 color) {
    const float length = from.distance(to);
    if (length <= 0) return;
    const Vec2 way = (to - from) * (lineWidth_ / 2 / length);
    const Vec2 side{-way.y, way.x};
    const Vec2 corners[] = {from - side, to - side, to + side, from + side};
    drawPolygon(corners, color);
}

void DrawNode::drawRect(const Rect& rect, Color4 color) {
    const Vec2 corners[] = {{rect.minX(), rect.minY()},
                            {rect.maxX(), rect.minY()},
                            {rect.maxX(), rect.maxY()},
                            {rect.minX(), rect.maxY()}};
    drawPolygon(corners, color);
}

void DrawNode::drawPolygon(std::span<const Vec2> corners, Color4 color) {
    if (corners.size() < 3) return;
    const int first = addCorners(corners, color);
    if (first < 0) return;

    float area = 0;
    for (std::size_t i = 0; i < corners.size(); ++i)
        area += cross(corners[i], corners[(i + 1) % corners.size()]);
    Outline outline(corners.size());
    std::iota(outline.begin(), outline.end(), uint16_t(0));
    if (area < 0) std::ranges::reverse(outline);

    while (outline.size() >= 3) {
        std::size_t ear = 0;
        while (ear < outline.size() && !isEar(corners, outline, ear)) ++ear;
        if (ear == outline.size()) ear = 0;  // flat or crossing itself: any cut will do
        const std::size_t count = outline.size();
        for (const std::size_t corner : {ear + count - 1, ear, ear + 1})
            indices_.push_back(static_cast<uint16_t>(first + outline[corner % count]));
        outline.erase(outline.begin() + ear);
    }
}

void DrawNode::clear() {
    vertices_.clear();
    indices_.clear();
}

void DrawNode::draw(Renderer& renderer, const Transform& transform, uint32_t flags) {
    renderer.addTriangles(getGlobalZOrder(), {}, transform, vertices_, indices_,
                          premultiplied(getDisplayedColor(), getDisplayedOpacity()));
}

}  // namespace engine
