/*
 * Draws clip nodes and render textures with the Director's renderer and reads single pixels back
 * to see what was let through. Small helpers build coloured rectangles and a blue ground with two
 * holes, which the tests combine into scenes. A frame goes through beginFrame, visit and endFrame;
 * a render texture is filled between its own begin and end and can then be drawn like other nodes.
 * Without a GL driver the tests are skipped.
 */
#include <GLES2/gl2.h>
#include <gtest/gtest.h>

#include "engine/draw/ClipNode.h"
#include "engine/draw/DrawNode.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/Image.h"
#include "engine/draw/RenderTexture.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"
#include "engine/support/GlContext.h"
#include "engine/support/TemporaryFolder.h"

namespace engine {
namespace {

const Color4 red(255, 0, 0), green(0, 255, 0), blue(0, 0, 255), black(0, 0, 0), white(255, 255, 255);

DrawNode* rectangle(const Rect& rect, Color4 color) {
    DrawNode* const node = DrawNode::create();
    node->drawRect(rect, color);
    return node;
}

// Two overlapping holes in a blue ground of 200 points.
ClipNode* shadeWithHoles() {
    DrawNode* const holes = rectangle({20, 20, 60, 60}, white);
    holes->drawRect({60, 60, 60, 60}, white);
    ClipNode* const clip = ClipNode::create(holes);
    // Inverted, the children show where the shapes are not.
    clip->setInverted(true);
    clip->addChild(rectangle({0, 0, 200, 200}, blue));
    return clip;
}

class ClipTest : public testing::Test {
protected:
    void SetUp() override {
        // A skip in SetUp keeps the test body from running, so the tests may use GL without asking
        // again.
        if (!GlContext::make()) GTEST_SKIP() << "no GL driver";
    }
    void draw(Node& node, const DrawTarget& target = GlContext::target()) {
        renderer.beginFrame(target);
        node.visit(renderer, {}, 0);
        renderer.endFrame();
        // Checked after each frame, so that a GL error is blamed on the draw that caused it.
        EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
    }

    Renderer& renderer = Director::shared().renderer();
};

TEST_F(ClipTest, OverlappingShapesMakeOneHole) {
    const Ptr<Node> scene = Node::create();
    scene->addChild(rectangle({0, 0, 200, 200}, red));
    scene->addChild(shadeWithHoles());
    draw(*scene);
    // The point 70, 70 lies in both squares; a mask that toggled with each shape would close the
    // hole there.
    for (const Vec2 hole : {Vec2{30, 30}, Vec2{70, 70}, Vec2{110, 110}})
        EXPECT_EQ(GlContext::at(hole.x, hole.y), red);
    // Inside the bounds of the two squares together but in neither of them, so the ground must
    // show.
    EXPECT_EQ(GlContext::at(110, 30), blue);
    EXPECT_EQ(GlContext::at(190, 190), blue);

    const Ptr<ClipNode> shapes = shadeWithHoles();
    shapes->setInverted(false);
    draw(*shapes);
    for (const Vec2 shape : {Vec2{30, 30}, Vec2{70, 70}, Vec2{110, 110}})
        EXPECT_EQ(GlContext::at(shape.x, shape.y), blue);
    EXPECT_EQ(GlContext::at(110, 30), black);
}

TEST_F(ClipTest, ClipsNestAndLeaveNothingBehind) {
    const Ptr<Node> scene = Node::create();
    ClipNode* const outer = ClipNode::create(rectangle({0, 0, 100, 200}, white));
    outer->addChild(shadeWithHoles());
    // Spans x from 50 to 150, while the outer clip ends at 100. So 75, 150 passes both clips and
    // 125, 150 passes the inner one alone and stays black.
    ClipNode* const inner = ClipNode::create(rectangle({50, 100, 100, 100}, white));
    inner->addChild(rectangle({0, 0, 200, 200}, green));
    outer->addChild(inner);
    scene->addChild(outer);
    // Added after the clips and outside both, so it is missing if clipping is still on when they
    // are done.
    scene->addChild(rectangle({150, 150, 50, 50}, red));
    draw(*scene);
    EXPECT_EQ(GlContext::at(10, 10), blue);
    EXPECT_EQ(GlContext::at(30, 30), black);
    EXPECT_EQ(GlContext::at(75, 150), green);
    EXPECT_EQ(GlContext::at(125, 150), black);
    EXPECT_EQ(GlContext::at(175, 175), red);

    // An empty shape lets nothing through, and inverted it lets everything through.
    ClipNode* const plain = ClipNode::create(DrawNode::create());
    plain->addChild(rectangle({0, 0, 200, 200}, green));
    draw(*plain);
    EXPECT_EQ(GlContext::at(100, 100), black);
    plain->setInverted(true);
    draw(*plain);
    EXPECT_EQ(GlContext::at(100, 100), green);
}

TEST_F(ClipTest, RenderTexturesTakeClipsAndSaveThemselvesOnce) {
    const TemporaryFolder folder;
    const Ptr<RenderTexture> texture = RenderTexture::create({200, 200});
    ASSERT_TRUE(texture);
    const Ptr<Node> shade = shadeWithHoles();
    texture->begin(Color4F(1, 0, 0, 1));
    shade->visit(renderer, {}, 0);
    texture->end();

    std::vector<std::string> paths;
    const auto note = [&](RenderTexture*, const std::string& path) { paths.push_back(path); };
    // Saving is put off until the renderer flushes. The second flush below must not report again,
    // and a file that can't be written reports an empty path.
    texture->save("holes.jpg", note);
    texture->save("missing/folder/holes.png", note);
    EXPECT_TRUE(paths.empty());
    renderer.flush();
    renderer.flush();
    ASSERT_EQ(paths, (std::vector<std::string>{folder.path() + "holes.jpg", ""}));

    Image image;
    ASSERT_TRUE(image.initWithFile(paths[0]));
    const auto at = [&image](int x, int y) {
        // Image rows run from the top and points from the bottom: y = 30 is row 169 of 200.
        return &image.pixels()[4 * (image.getWidth() * (199 - y) + x)];
    };
    // JPEG is lossy, so the strong channel is only required to be close to 255.
    EXPECT_GT(at(30, 30)[0], 240);
    EXPECT_GT(at(110, 110)[0], 240);
    EXPECT_GT(at(110, 30)[2], 240);

    draw(*texture);
    EXPECT_EQ(GlContext::at(30, 30), red);
    EXPECT_EQ(GlContext::at(110, 30), blue);
}

TEST_F(ClipTest, ARenderTextureDrawsItsChildrenAndSurvivesALostContext) {
    const Ptr<RenderTexture> texture = RenderTexture::create({100, 100}, false);
    texture->setDrawingChildren(true);
    texture->addChild(rectangle({0, 0, 100, 50}, green));
    // The texture starts at this position: 60, 60 is its own 10, 10 in the green half, and 60, 110
    // is 10, 60 above it.
    texture->setPosition(50, 50);
    draw(*texture);
    EXPECT_EQ(GlContext::at(60, 60), green);
    EXPECT_EQ(GlContext::at(60, 110), black);

    texture->setDrawingChildren(false);
    // With the children gone, green after the lost context can come from the kept contents alone.
    texture->removeAllChildren();
    texture->keepContents();
    Graphics::contextLost();
    draw(*texture);  // nothing, but no harm either
    bool rebuilt = false;
    // Called from contextCreated, by which time the standard program must have a handle again.
    Graphics::setProgramRebuilder([&rebuilt] { rebuilt = Program::standard()->getHandle() != 0; });
    Graphics::contextCreated();
    // The rebuilder refers to a local variable and has to be dropped before the test returns.
    Graphics::setProgramRebuilder({});
    EXPECT_TRUE(rebuilt);
    // The kept copy is given up once the context is back; the picture must draw without it.
    texture->releaseContents();
    draw(*texture);
    EXPECT_EQ(GlContext::at(60, 60), green);
}

}  // namespace
}  // namespace engine
