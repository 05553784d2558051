#pragma once

#include <span>
#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {

// Plain shapes in its own points, tinted and faded like any node. They stay until they are cleared.
class DrawNode : public Node {
public:
    static DrawNode* create(float lineWidth = 1);
    bool init(float lineWidth);

    void setLineWidth(float width) { lineWidth_ = width; }  // of lines drawn from now on

    void drawLine(Vec2 from, Vec2 to, Color4 color);
    void drawRect(const Rect& rect, Color4 color);
    void drawPolygon(std::span<const Vec2> corners, Color4 color);  // in order around it; it may have dents
    void clear();

    void draw(Renderer& renderer, const Transform& transform, uint32_t flags) override;

private:
    using Node::init;

    // Room for another shape: the number of its first corner, or -1 when there is none.
    int addCorners(std::span<const Vec2> corners, Color4 color);

    float lineWidth_ = 1;
    std::vector<Vertex> vertices_;
    std::vector<uint16_t> indices_;
};

}  // namespace engine
