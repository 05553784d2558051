/*
 * Renders a node into a texture through a framebuffer and copies the pixels into an image that
 * tests can question. The constructor ties the texture to the framebuffer, so the GL context must
 * exist by then. draw() clears, renders and reads back, while at() looks just at the image and
 * thus shows the last drawing.
 */
#include "engine/support/Canvas.h"

#include <GLES2/gl2.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "engine/base/Create.h"
#include "engine/support/GlContext.h"

using namespace engine;

Canvas::Canvas(int pixelsWide, int pixelsHigh, float pixelsPerPoint)
    : texture_(make<Texture>()), scale_(pixelsPerPoint) {
    texture_->init(pixelsWide, pixelsHigh);
    image_.init(pixelsWide, pixelsHigh);
    const Size size{static_cast<float>(pixelsWide), static_cast<float>(pixelsHigh)};
    // The viewport is in pixels, the world in points: 100 pixels at 2 per point show 50 points.
    target_ = DrawTarget::window({{}, size}, size / pixelsPerPoint);
    glGenFramebuffers(1, &target_.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, target_.framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_->getHandle(), 0);
}

Canvas::~Canvas() {
    glDeleteFramebuffers(1, &target_.framebuffer);
    if (const char* const folder = std::getenv("TEST_PICTURES"))
        image_.save(std::string(folder) + "/" +
                    testing::UnitTest::GetInstance()->current_test_info()->name() + ".png");
}

void Canvas::draw(Node& node, Color4 ground) {
    glBindFramebuffer(GL_FRAMEBUFFER, target_.framebuffer);
    const Color4F color(ground);
    glClearColor(color.r, color.g, color.b, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
    renderer_.beginFrame(GlContext::target());
    renderer_.beginTarget(target_);
    node.visit(renderer_, Transform(), 0);
    renderer_.endTarget();
    renderer_.endFrame();

    // glReadPixels reads from the bound framebuffer, so it is bound again after the renderer has
    // finished.
    glBindFramebuffer(GL_FRAMEBUFFER, target_.framebuffer);
    const int width = image_.getWidth(), height = image_.getHeight();
    std::vector<uint8_t> bottomUp(image_.pixels().size());
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, bottomUp.data());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    // GL delivers the lowest row first and the image starts at the top: with 100 rows, image row 0
    // takes GL row 99.
    const std::size_t row = std::size_t(4) * width;
    for (int y = 0; y < height; ++y)
        std::copy_n(&bottomUp[row * (height - 1 - y)], row, &image_.pixels()[row * y]);
}

Color4 Canvas::at(float x, float y) const {
    const int column = std::clamp(static_cast<int>(x * scale_), 0, image_.getWidth() - 1);
    // Turns y around: in 100 rows at scale 1, y = 2 is row 97. Points outside take the nearest
    // edge pixel.
    const int row =
        std::clamp(image_.getHeight() - 1 - static_cast<int>(y * scale_), 0, image_.getHeight() - 1);
    const uint8_t* const pixel = &image_.pixels()[std::size_t(4) * (row * image_.getWidth() + column)];
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
}
