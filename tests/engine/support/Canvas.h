#pragma once

#include <memory>

#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

// A picture of any size that a node draws itself into, without a window or a scene. Needs GlContext. People
// find the last one of each test in the folder TEST_PICTURES, if that is set.
class Canvas {
public:
    Canvas(int pixelsWide, int pixelsHigh, float pixelsPerPoint);
    ~Canvas();
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    // Over the given ground, as in a frame of its own.
    void draw(engine::Node& node, engine::Color4 ground = {0, 0, 0, 255});

    engine::Color4 at(float x, float y) const;  // points from the lower left corner
    const engine::Image& image() const { return image_; }
    const engine::Renderer& renderer() const { return renderer_; }

private:
    engine::Renderer renderer_;
    engine::Ptr<engine::Texture> texture_;
    engine::Image image_;
    engine::DrawTarget target_;
    float scale_;
};
