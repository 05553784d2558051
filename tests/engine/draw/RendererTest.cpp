/*
 * Draws small scenes through Renderer and reads single pixels back to learn what ended up on top.
 * The fixture opens a frame before the body of a test runs; the test queues quads, meshes,
 * triangles or commands and calls endFrame before it looks at the pixels or at the count of draw
 * calls. Rectangles are x, y, width and height, with y pointing up. Where the count matters, it
 * shows which pieces were joined into one call without changing the picture.
 */
#include "engine/draw/Renderer.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/draw/Image.h"
#include "engine/draw/Program.h"
#include "engine/draw/Texture.h"
#include "engine/support/GlContext.h"

namespace engine {
namespace {

const Color4 red(255, 0, 0), green(0, 255, 0), blue(0, 0, 255), black(0, 0, 0);

// The corners go bottom left, bottom right, top left, top right. The second texture coordinate is
// 1 at the bottom and 0 at the top, so a picture's first row of pixels ends up at maxY.
void fill(Renderer& renderer, const Rect& area, Color4 color, float z = 0, const Material& material = {}) {
    const auto corners = renderer.addQuad(z, material);
    corners[0] = {{area.minX(), area.minY()}, {0, 1}, color};
    corners[1] = {{area.maxX(), area.minY()}, {1, 1}, color};
    corners[2] = {{area.minX(), area.maxY()}, {0, 0}, color};
    corners[3] = {{area.maxX(), area.maxY()}, {1, 0}, color};
}

class RendererTest : public testing::Test {
protected:
    void SetUp() override {
        // Skipping leaves SetUp at once and keeps the body of the test from running, so no frame
        // is begun without a context.
        if (!GlContext::make()) GTEST_SKIP() << "no GL driver";
        renderer.beginFrame(GlContext::target());
    }

    Renderer renderer;
};

TEST_F(RendererTest, DrawsByGlobalOrderThenArrivalInFewCalls) {
    fill(renderer, {0, 0, 100, 100}, red, 1);
    fill(renderer, {0, 0, 100, 100}, green);
    fill(renderer, {0, 0, 50, 100}, blue, 1);
    fill(renderer, {100, 0, 100, 100}, green);
    renderer.endFrame();
    // Blue and red share order 1, so the later blue wins at x 25. At x 75 red covers the green
    // that arrived after it, as that has order 0.
    EXPECT_EQ(GlContext::at(25, 50), blue);
    EXPECT_EQ(GlContext::at(75, 50), red);
    EXPECT_EQ(GlContext::at(150, 50), green);
    EXPECT_EQ(GlContext::at(50, 150), black);
    EXPECT_EQ(renderer.lastFrame().drawCalls, 1);
}

// Two tiles with a picture each need two calls, not four, unless something covers both.
TEST_F(RendererTest, JoinsWhatLiesApartAndKeepsTheOrderOfWhatOverlaps) {
    Image image;
    ASSERT_TRUE(image.init(1, 1));
    std::ranges::fill(image.pixels(), uint8_t(255));
    const Material picture{.texture = Texture::create(image)};
    const auto tile = [&](float x) {
        fill(renderer, {x, 0, 50, 50}, red);
        fill(renderer, {x + 10, 10, 30, 30}, green, 0, picture);
    };
    // The second background, x 50 to 100, touches nothing of the first picture, x 10 to 40, so it
    // may be drawn ahead of it: both backgrounds in one call, both pictures in the next.
    tile(0);
    tile(50);
    renderer.endFrame();
    EXPECT_EQ(renderer.lastFrame().drawCalls, 2);

    renderer.beginFrame(GlContext::target());
    tile(0);
    // Blue spans x 20 to 120, over the first picture and under the second tile. What remains is
    // red, picture, blue together with the second red, and picture: four calls.
    fill(renderer, {20, 0, 100, 50}, blue);
    tile(50);
    renderer.endFrame();
    EXPECT_EQ(GlContext::at(15, 20), green);
    EXPECT_EQ(GlContext::at(30, 20), blue);
    EXPECT_EQ(GlContext::at(75, 20), green);
    EXPECT_EQ(GlContext::at(55, 5), red);
    EXPECT_EQ(renderer.lastFrame().drawCalls, 4);
}

TEST_F(RendererTest, MeshesBeyondTheReachOfAnIndexStayWhole) {
    // 20000 quads have 80000 vertices, more than the 65536 that a uint16_t can tell apart, so one
    // call cannot hold them all.
    for (int i = 0; i < 20000; ++i) fill(renderer, {0, 0, 1, 1}, red);
    fill(renderer, {10, 10, 10, 10}, green);
    const auto mesh = renderer.addMesh(0, {}, 3, 3);
    const Vec2 corners[] = {{100, 100}, {200, 100}, {100, 200}};
    for (int i = 0; i < 3; ++i) {
        mesh.vertices[i] = {corners[i], {}, blue};
        // Indices count from the mesh's own first vertex, wherever its vertices land among the
        // others.
        mesh.indices[i] = static_cast<uint16_t>(i);
    }
    // No 16-bit index reaches 70000 vertices even in a call of their own, so the mesh is refused
    // with an empty list.
    EXPECT_TRUE(renderer.addMesh(0, {}, 70000, 3).vertices.empty());
    renderer.endFrame();
    EXPECT_EQ(GlContext::at(15, 15), green);
    EXPECT_EQ(GlContext::at(120, 120), blue);
    // The slanted edge runs along x + y = 300: the point before gives 240 and lies inside, this
    // one gives 380.
    EXPECT_EQ(GlContext::at(190, 190), black);
    EXPECT_EQ(renderer.lastFrame().drawCalls, 2);
}

TEST_F(RendererTest, CommandsRunInTheirPlaceAndMayDraw) {
    CustomCommand command;
    Color4 before;
    command.call = [&] {
        // Red is drawn by now and blue is not yet, though both cover this point.
        before = GlContext::at(50, 50);
        // Goes in at the command's own place: over red, under the blue that was added after the
        // command.
        fill(renderer, {0, 0, 100, 100}, green);
        command.call = nullptr;  // destroys the running function
    };
    fill(renderer, {0, 0, 100, 100}, red);
    renderer.addCommand(0, &command);
    fill(renderer, {50, 0, 100, 100}, blue);
    renderer.endFrame();
    EXPECT_EQ(before, red);
    EXPECT_EQ(GlContext::at(25, 50), green);
    EXPECT_EQ(GlContext::at(75, 50), blue);
}

TEST_F(RendererTest, TexturesStandUprightAndBlendPremultiplied) {
    Image image;
    ASSERT_TRUE(image.init(1, 2));
    const uint8_t pixels[] = {255, 0, 0, 255, 0, 128, 0, 128};  // red above half-covering green
    std::ranges::copy(pixels, image.pixels().begin());
    Texture* const texture = Texture::create(image);
    ASSERT_TRUE(texture);
    fill(renderer, {0, 0, 100, 100}, blue);
    fill(renderer, {0, 0, 100, 100}, Color4(), 0, {.texture = texture});
    fill(renderer, {100, 0, 100, 100}, Color4(), 0, {.texture = texture, .program = Program::grey()});
    renderer.endFrame();
    EXPECT_EQ(GlContext::at(50, 95), red);
    // The lower pixel already has its colour multiplied by its alpha, so green stays 128 and the
    // blue beneath is cut to 255 * (1 - 128 / 255) = 127.
    EXPECT_EQ(GlContext::at(50, 5), Color4(0, 128, 127));
    EXPECT_EQ(GlContext::at(150, 95), Color4(76, 76, 76));
}

TEST_F(RendererTest, TexturesWithoutAlphaAreOpaque) {
    Image image;
    ASSERT_TRUE(image.init(3, 3));  // rows that are no multiple of four bytes
    // Red with an alpha of 0: if the alpha were kept, the blue beneath would shine through.
    for (std::size_t i = 0; i < image.pixels().size(); ++i) image.pixels()[i] = i % 4 == 0 ? 255 : 0;
    // The default format holds for textures made later too, so it is set back as soon as this one
    // exists.
    Texture::setDefaultFormat(TextureFormat::Rgb888);
    Texture* const texture = Texture::create(image);
    Texture::setDefaultFormat(TextureFormat::Rgba8888);
    fill(renderer, {0, 0, 90, 90}, blue);
    fill(renderer, {0, 0, 90, 90}, Color4(), 0, {.texture = texture});
    renderer.endFrame();
    // One point in each pixel of the diagonal, as rows read from a wrong offset would show further
    // along.
    for (const float place : {5.0f, 45.0f, 85.0f}) EXPECT_EQ(GlContext::at(place, place), red) << place;
}

// A program that reads node space, as gradients do, gets it; one that reads the world gets that.
TEST_F(RendererTest, ProgramsSeePositionsInTheSpaceTheyAskFor) {
    const auto source = [](std::string_view matrix) {
        return "uniform mat4 " + std::string(matrix) +
               "; attribute vec4 a_position; varying vec4 v_position;"
               "void main() { gl_Position = " +
               std::string(matrix) + " * a_position; v_position = a_position; }";
    };
    constexpr auto fragment = R"(varying vec4 v_position; uniform vec4 u_inside;
        void main() { gl_FragColor = v_position.x < 10.0 ? u_inside : vec4(0, 0, 1, 1); })";
    const Vertex corners[] = {{{0, 0}}, {{10, 0}}, {{0, 10}}};
    const uint16_t indices[] = {0, 1, 2};
    float y = 0;
    // The matrix a program names decides what it sees. Scaled by 5 and moved by 100, x runs from 0
    // to 10 in the node but from 100 to 150 in the world, so the comparison with 10 gives red for
    // the first program and blue for the second.
    for (const auto matrix : {"u_modelViewProjection", "u_projection"}) {
        ProgramState* const state = ProgramState::create(Program::create(source(matrix), fragment));
        ASSERT_TRUE(state->getProgram());
        EXPECT_EQ(state->getProgram()->getUniformLocation("u_missing"), -1);
        state->setUniform("u_inside", std::array{1.f, 0.f, 0.f, 1.f});
        renderer.addTriangles(0, {.state = state}, {5, 0, 0, 5, 100, y}, corners, indices);
        y += 100;
    }
    renderer.endFrame();
    EXPECT_EQ(GlContext::at(110, 10), red);
    EXPECT_EQ(GlContext::at(110, 110), blue);
}

// The window's size is worked out in floats, and may come out a hair too small.
TEST_F(RendererTest, ReachesTheLastPixelOfTheWindow) {
    // Cut down to whole pixels this would be one less than the side, and the last row and column
    // would stay undrawn.
    const float side = std::nextafter(static_cast<float>(GlContext::side), 0.0f);
    renderer.beginFrame(DrawTarget::window({0, 0, side, side}, {200, 200}));
    fill(renderer, {0, 0, 200, 200}, red);
    renderer.endFrame();
    EXPECT_EQ(GlContext::at(199.5f, 199.5f), red);
}

TEST_F(RendererTest, BadSourcesGiveNoProgram) {
    EXPECT_FALSE(Program::create("void main() {", "void main() {}"));
}

}  // namespace
}  // namespace engine
