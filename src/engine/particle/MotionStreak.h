#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Color.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

// A fading trail behind the node's position in its parent. Anchor, scale and rotation of the node do not
// matter.
class MotionStreak : public Node {
public:
    static constexpr float defaultSegment = -1;  // a fifth of the stroke

    static MotionStreak* create(float fadeSeconds, float shortestSegment, float stroke, Color3 color,
                                Texture* texture) {
        return engine::create<MotionStreak>(fadeSeconds, shortestSegment, stroke, color, texture);
    }
    static MotionStreak* create(float fadeSeconds, float shortestSegment, float stroke, Color3 color,
                                std::string_view file);
    bool init(float fadeSeconds, float shortestSegment, float stroke, Color3 color, Texture* texture);

    using Node::setPosition;
    void setPosition(Vec2 position) override;  // the trail begins where the node is first put
    void onEnter() override;
    void update(float seconds) override;
    void visit(Renderer& renderer, const Transform& parentTransform, uint32_t parentFlags) override;
    void draw(Renderer& renderer, const Transform& transform, uint32_t flags) override;

protected:
    struct Point {
        Vec2 position;
        float life;  // from 1 down to 0
    };

    // Lays the two edges of the strip along the points, from the given one on.
    void buildStrip(std::size_t from = 0);

    std::vector<Point> points_;     // the oldest first, in the parent's space
    std::vector<Vertex> vertices_;  // two a point; their colours are not premultiplied
    std::size_t capacity_ = 0;      // points
    float fadeSeconds_ = 0, shortestSegment_ = 0, stroke_ = 0;

private:
    bool wantsPoint() const;

    Ptr<Texture> texture_;
    bool placed_ = false;
    Transform parentTransform_;
};

}  // namespace engine
