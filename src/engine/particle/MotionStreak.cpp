#include "engine/particle/MotionStreak.h"

#include "engine/draw/TextureCache.h"
#include "engine/scene/Director.h"

namespace engine {

MotionStreak* MotionStreak::create(float fadeSeconds, float shortestSegment, float stroke, Color3 color,
                                   std::string_view file) {
    return create(fadeSeconds, shortestSegment, stroke, color, TextureCache::shared().load(file));
}

bool MotionStreak::init(float fadeSeconds, float shortestSegment, float stroke, Color3 color,
                        Texture* texture) {
    if (!texture || !(fadeSeconds > 0) || !Node::init()) return false;
    fadeSeconds_ = fadeSeconds;
    stroke_ = stroke;
    shortestSegment_ = shortestSegment == defaultSegment ? stroke / 5 : shortestSegment;
    texture_ = texture;
    capacity_ = static_cast<std::size_t>(fadeSeconds / Director::shared().getFrameInterval()) + 2;
    setColor(color);
    return true;
}

void MotionStreak::setPosition(Vec2 position) {
    Node::setPosition(position);
    placed_ = true;
}

void MotionStreak::onEnter() {
    Node::onEnter();
    scheduleUpdate();
}

void MotionStreak::update(float seconds) {
    if (!placed_) return;
    for (Point& point : points_) point.life -= seconds / fadeSeconds_;
    const std::size_t gone = std::erase_if(points_, [](const Point& point) { return point.life <= 0; });
    vertices_.erase(vertices_.begin(), vertices_.begin() + (2 * gone));

    if (wantsPoint()) {
        points_.push_back({getPosition(), 1});
        vertices_.resize(2 * points_.size());
        buildStrip(points_.size() < 2 ? 0 : points_.size() - 2);
    }
    for (std::size_t i = 0; i < vertices_.size(); ++i) {
        const float along = i / 2 / static_cast<float>(points_.size());
        const float alpha = points_[i / 2].life * getDisplayedOpacity();
        vertices_[i].texCoord = {static_cast<float>(i % 2), along};
        vertices_[i].color = Color4(getDisplayedColor(), static_cast<uint8_t>(alpha));
    }
}

bool MotionStreak::wantsPoint() const {
    if (points_.empty()) return true;
    return points_.size() < capacity_ && getPosition().distance(points_.back().position) >= shortestSegment_;
}

void MotionStreak::buildStrip(std::size_t from) {
    for (std::size_t i = from; i < points_.size(); ++i) {
        const Vec2 before = points_[i > 0 ? i - 1 : i].position;
        const Vec2 after = points_[i + 1 < points_.size() ? i + 1 : i].position;
        const Vec2 way = after - before;
        const float length = way.length();
        const Vec2 side = length > 0 ? Vec2{-way.y, way.x} * (stroke_ / 2 / length) : Vec2{};
        vertices_[2 * i].position = points_[i].position + side;
        vertices_[2 * i + 1].position = points_[i].position - side;
    }
}

void MotionStreak::visit(Renderer& renderer, const Transform& parentTransform, uint32_t parentFlags) {
    parentTransform_ = parentTransform;
    Node::visit(renderer, parentTransform, parentFlags);
}

void MotionStreak::draw(Renderer& renderer, const Transform& transform, uint32_t flags) {
    if (points_.size() < 2) return;
    const std::size_t segments = points_.size() - 1;
    const Renderer::Mesh mesh =
        renderer.addMesh(getGlobalZOrder(), {texture_}, vertices_.size(), 6 * segments);
    if (mesh.vertices.empty()) return;
    for (std::size_t i = 0; i < vertices_.size(); ++i) {
        const Vertex& vertex = vertices_[i];
        mesh.vertices[i] = {parentTransform_.apply(vertex.position), vertex.texCoord,
                            premultiplied(vertex.color.rgb(), vertex.color.a)};
    }
    for (std::size_t i = 0; i < segments; ++i)
        for (std::size_t corner = 0; corner < 6; ++corner) {
            constexpr std::size_t kCorners[] = {0, 1, 2, 2, 1, 3};
            mesh.indices[6 * i + corner] = static_cast<uint16_t>(2 * i + kCorners[corner]);
        }
}

}  // namespace engine
