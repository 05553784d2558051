/*
 * Draws each kind of picture node on a canvas of 200 x 200 points and compares colours at chosen
 * spots. The source textures are mosaics whose parts differ in colour, so a flip, a turn, a trim
 * or a wrong stretch shows up as a wrong colour in some corner. Helpers build the textures and one
 * ready-made node for the kinds that need more setup. The canvas is made anew for each test, after
 * the GL context, and the tests are skipped when there is no driver.
 */
#include <gtest/gtest.h>

#include "engine/draw/DrawNode.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/ProgressTimer.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/SheetFormat.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/TextureCache.h"
#include "engine/scene/Layer.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/support/Canvas.h"
#include "engine/support/GlContext.h"
#include "engine/text/Label.h"

namespace engine {
namespace {

// Four quarters of 20 points, clockwise from the upper left: red, green, blue, white.
const Color4 red(255, 0, 0), green(0, 255, 0), blue(0, 0, 255), white(255, 255, 255), none(0, 0, 0, 255);

// A square picture of square parts, 20 points each, from the upper left one on.
Texture* mosaic(std::span<const Color4> parts) {
    constexpr int kPart = 20;
    // Four parts make a 2 x 2 picture of 40 pixels; any other count is laid out in threes, so nine
    // parts give 60 pixels.
    const int columns = parts.size() == 4 ? 2 : 3, side = columns * kPart;
    Image image;
    image.init(side, side);
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            // Pixel 25, 5 of a 2 x 2 picture falls in column 1 of row 0 and takes parts[1].
            const Color4 color = parts[columns * (y / kPart) + x / kPart];
            const uint8_t pixel[] = {color.r, color.g, color.b, color.a};
            std::ranges::copy(pixel, image.pixels().begin() + 4 * (side * y + x));
        }
    }
    return Texture::create(image);
}

Texture* quarters(bool turned = false) {
    // The second order is the upright picture turned a quarter clockwise: the white lower left
    // part moves to the upper left and red to the upper right.
    const Color4 upright[] = {red, green, white, blue}, clockwise[] = {white, red, blue, green};
    return mosaic(turned ? clockwise : upright);
}

class PictureTest : public testing::Test {
protected:
    void SetUp() override {
        if (!GlContext::make()) GTEST_SKIP() << "no GL driver";
        // Made here and not with the fixture, because the context has to exist first.
        canvas.emplace(200, 200, 1.0f);
    }

    // Upper left, upper right, lower left, lower right of a box.
    void expectCorners(const Rect& box, std::array<Color4, 4> colors) const {
        // Samples lie 2 points inside the box, clear of its edges.
        EXPECT_EQ(canvas->at(box.minX() + 2, box.maxY() - 2), colors[0]);
        EXPECT_EQ(canvas->at(box.maxX() - 2, box.maxY() - 2), colors[1]);
        EXPECT_EQ(canvas->at(box.minX() + 2, box.minY() + 2), colors[2]);
        EXPECT_EQ(canvas->at(box.maxX() - 2, box.minY() + 2), colors[3]);
    }

    std::optional<Canvas> canvas;
};

TEST_F(PictureTest, SpritesStandUprightFlippedTurnedAndStretched) {
    Node* const scene = Node::create();
    const auto add = [scene](Sprite* sprite, float x, float y) {
        // Anchored at the lower left, so that a sprite's position is also the origin of the box
        // checked below.
        sprite->setAnchorPoint({});
        sprite->setPosition(x, y);
        scene->addChild(sprite);
        return sprite;
    };
    add(Sprite::createWithTexture(quarters()), 0, 0);
    add(Sprite::createWithTexture(quarters()), 50, 0)->setFlippedX(true);
    add(Sprite::createWithTexture(quarters()), 100, 0)->setFlippedY(true);
    // The stored picture is turned and marked as such, so it must come out upright again.
    add(Sprite::createWithTexture(quarters(true), {0, 0, 40, 40}, true), 150, 0);
    add(Sprite::createWithTexture(quarters()), 0, 50)->setContentSize({90, 20});
    // Trimmed: only the right half is left, in a picture that is 60 wide.
    SpriteFrame* const trimmed = SpriteFrame::create(quarters(), {20, 0, 20, 40}, false, {10, 0}, {60, 40});
    add(Sprite::createWithSpriteFrame(trimmed), 100, 50);
    add(Sprite::createWithSpriteFrame(trimmed), 100, 100)->setFlippedX(true);
    canvas->draw(*scene);
    expectCorners({0, 0, 40, 40}, {red, green, white, blue});
    expectCorners({50, 0, 40, 40}, {green, red, blue, white});
    expectCorners({100, 0, 40, 40}, {white, blue, red, green});
    expectCorners({150, 0, 40, 40}, {red, green, white, blue});
    expectCorners({0, 50, 90, 20}, {red, green, white, blue});
    // The corners of the full 60 x 40 picture fall in the part that was trimmed away.
    expectCorners({100, 50, 60, 40}, {none, none, none, none});
    // The piece is centred 10 right of the middle: 30 + 10 = 40, so it covers 30 to 50 and, placed
    // at 100, 130 to 150. Flipping turns the offset to -10, which gives 110 to 130 for the other
    // sprite.
    expectCorners({130, 50, 20, 40}, {green, green, blue, blue});
    expectCorners({110, 100, 20, 40}, {green, green, blue, blue});
}

TEST_F(PictureTest, APolygonCutsAPictureOut) {
    const SpritePolygon lowerHalf{
        quarters(), {0, 0, 40, 40}, {{0, 0}, {40, 0}, {40, 20}, {0, 20}}, {0, 1, 2, 2, 3, 0}};
    Sprite* const sprite = Sprite::create(lowerHalf);
    sprite->setAnchorPoint({});
    canvas->draw(*sprite);
    expectCorners({0, 0, 40, 40}, {none, none, white, blue});
    sprite->setFlippedX(true);
    sprite->setFlippedY(true);
    canvas->draw(*sprite);
    // Flipping both ways moves the cut-out from the lower half to the upper one and swaps its
    // colours.
    expectCorners({0, 0, 40, 40}, {blue, white, none, none});
    // The indices 1 and 2 point past the single corner, so no sprite is made.
    EXPECT_EQ(Sprite::create(SpritePolygon{quarters(), {0, 0, 40, 40}, {{0, 0}}, {0, 1, 2}}), nullptr);
}

// A frame of 20 points around a white centre; its colours tell the corners, the edges between them are grey.
Texture* frameWithCorners() {
    const Color4 grey(128, 128, 128);
    const Color4 parts[] = {red, grey, green, grey, white, grey, blue, grey, red};
    return mosaic(parts);
}

TEST_F(PictureTest, NineSlicesDrawAtAnySizeWithoutSeams) {
    NineSlice* const slice =
        NineSlice::createWithTexture(frameWithCorners(), {0, 0, 60, 60}, {20, 20, 20, 20});
    slice->setAnchorPoint({});
    EXPECT_EQ(slice->getContentSize(), Size(60, 60));
    // The borders take 20 on each side, so 40 leaves no room for the centre, and 0 and 5 are too
    // narrow even for the borders.
    for (const float width : {0.0f, 5.0f, 40.0f, 60.0f, 180.0f}) {
        slice->setPreferredSize({width, 180});
        // The background is green, so green inside the slice is a gap.
        canvas->draw(*slice, green);
        // The upper right corner of the picture is green itself, so the top 20 points, from 160
        // up, are left out. Below a width of 40 the borders are squeezed, and a single row half
        // way up is checked instead.
        for (float x = 0.5f; x < width; ++x)
            for (float y = 0.5f; y < 180; ++y)
                if (width < 40 ? canvas->at(x, 90.5f) == green : canvas->at(x, y) == green && y < 160)
                    FAIL() << "a seam at " << x << ", " << y << " of width " << width;
        // Just to the right of the slice the background must be untouched.
        EXPECT_EQ(canvas->at(width + 1, 90), green) << width;
    }
    expectCorners({0, 0, 180, 180}, {red, green, blue, red});
    EXPECT_EQ(canvas->at(90, 90), white);

    // Rows of no height above and below the centre.
    slice->setCentre({28, 0, 4, 60});
    slice->setPreferredSize({180, 55});
    canvas->draw(*slice);
    expectCorners({0, 0, 180, 55}, {red, green, blue, red});
    // The column that stretches comes from the middle of the picture, whose top part is grey. It
    // must reach the upper edge although the rows above and below the centre have no height.
    EXPECT_EQ(canvas->at(90, 54), Color4(128, 128, 128));

    // Without a centre only the middle 4 x 4 stretch: what lies beside them keeps its place.
    NineSlice* const uneven = NineSlice::createWithTexture(quarters(), {4, 0, 36, 40}, {});
    uneven->setAnchorPoint({});
    // The region keeps 16 points of red and 20 of green, and its middle 4 are the points 16 to 20.
    // The 16 on the left keep their width and are red, and green begins right after them.
    // Stretching the whole region would carry red up to 80.
    uneven->setPreferredSize({180, 40});
    canvas->draw(*uneven);
    EXPECT_EQ(canvas->at(14, 38), red);
    EXPECT_EQ(canvas->at(40, 38), green);

    NineSlice* const empty = NineSlice::create();
    empty->setPreferredSize({30, 10});
    // There is no picture to draw, but the size must hold.
    canvas->draw(*empty);
    EXPECT_EQ(empty->getContentSize(), Size(30, 10));
}

SkeletonNode* skeletonOf(Texture* texture) {
    // The smallest skeleton that shows something: one bone, one slot on it and a skin that fills
    // the slot. The name "picture" ties the slot, the skin and the sheet's frame together.
    SkeletonData data;
    data.bones = {{"root"}};
    data.slots = {{"body", 0, {}, false, "picture"}};
    data.skins = {{"default", {{0, "picture", "picture", 0, 0, 0, 40, 40}}}};
    const Sheet sheet{"none.png", 40, 40, {{"picture", 0, 0, 40, 40, 0, 0, 40, 40}}};
    return SkeletonNode::create(
        engine::create<Skeleton>(engine::create<SkeletonAtlas>(sheet, texture), data, 1.0f));
}

ProgressTimer* fullBar() {
    ProgressTimer* const bar = ProgressTimer::create(Sprite::createWithTexture(quarters()));
    bar->setType(ProgressTimer::Type::Bar);
    // Full, so that a blank result later comes from the fade and not from the bar's share.
    bar->setPercentage(100);
    return bar;
}

RenderTexture* photograph() {
    RenderTexture* const texture = RenderTexture::create({40, 40}, false);
    // Clearing to red between begin and end is enough to give the texture visible contents.
    texture->begin(Color4F(1, 0, 0, 1));
    texture->end();
    return texture;
}

TEST_F(PictureTest, EveryKindFadesWithItsContainer) {
    const std::pair<const char*, Node*> kinds[] = {
        {"sprite", Sprite::createWithTexture(quarters())},
        {"nine-slice", NineSlice::createWithTexture(quarters(), {0, 0, 40, 40}, {})},
        {"label", Label::createWithSystemFont("III", "Arial", 60)},
        {"skeleton", skeletonOf(quarters())},
        {"progress timer", fullBar()},
        {"render texture", photograph()},
        {"colour layer", ColorLayer::create(red, {40, 40})},
    };
    const auto isBlank = [this] {
        // The row crosses a node of 40 points whether it is centred on 100, covering 80 to 120, or
        // starts there and covers 100 to 140.
        for (float x = 60; x < 140; ++x)
            if (const Color4 color = canvas->at(x, 105); color.r + color.g + color.b > 10) return false;
        return true;
    };
    for (const auto& [name, node] : kinds) {
        const Ptr<Node> container = Node::create();
        container->addChild(node);
        node->setPosition(100, 100);
        canvas->draw(*container);
        // Seen at full opacity first; otherwise a node that draws nothing would pass the fade
        // check.
        EXPECT_FALSE(isBlank()) << name;
        // At 2 of 255 white comes to about 2 in each channel, a sum of 6 and below the limit of
        // 10. A kind that ignores its container stays bright.
        container->setOpacity(2);
        canvas->draw(*container);
        EXPECT_TRUE(isBlank()) << name;
    }
}

TEST_F(PictureTest, PolygonsMayHaveDents) {
    // A U shape: the dent lies between x = 30 and 60 above y = 30, and a simple fan of triangles
    // from one corner would spill into it.
    std::vector<Vec2> corners{{0, 0}, {90, 0}, {90, 90}, {60, 90}, {60, 30}, {30, 30}, {30, 90}, {0, 90}};
    for (int direction = 0; direction < 2; ++direction) {
        DrawNode* const shape = DrawNode::create();
        shape->drawPolygon(corners, red);
        canvas->draw(*shape);
        for (const Vec2 inside : {Vec2{5, 80}, Vec2{85, 80}, Vec2{45, 20}, Vec2{5, 5}})
            EXPECT_EQ(canvas->at(inside.x, inside.y), red);
        EXPECT_EQ(canvas->at(45, 40), none);
        EXPECT_EQ(canvas->at(45, 85), none);
        // The second round gives the same corners in the opposite winding, which must fill the
        // same area.
        std::ranges::reverse(corners);
    }
}

TEST_F(PictureTest, ProgressTimersShowTheirShare) {
    Sprite* const sprite = Sprite::createWithTexture(quarters());
    // Each quarter now covers 50 x 50, and one percent of a bar is one point.
    sprite->setContentSize({100, 100});
    ProgressTimer* const timer = ProgressTimer::create(sprite);
    timer->setAnchorPoint({});

    timer->setType(ProgressTimer::Type::Bar);
    timer->setMidpoint({0, 0});
    // The bar changes along x alone and grows from the midpoint at the left: 30 percent ends at
    // 30, so 32 is empty.
    timer->setBarChangeRate({1, 0});
    timer->setPercentage(30);
    canvas->draw(*timer);
    expectCorners({0, 0, 30, 100}, {red, red, white, white});
    EXPECT_EQ(canvas->at(32, 50), none);
    // Reversed, the same share grows from the right and covers 70 to 100.
    timer->setReverseDirection(true);
    canvas->draw(*timer);
    expectCorners({70, 0, 30, 100}, {green, green, blue, blue});
    EXPECT_EQ(canvas->at(68, 50), none);
    timer->setReverseDirection(false);
    timer->setBarChangeRate({0, 1});
    canvas->draw(*timer);
    expectCorners({0, 0, 100, 30}, {white, blue, white, blue});
    EXPECT_EQ(canvas->at(50, 32), none);

    timer->setType(ProgressTimer::Type::Radial);
    timer->setMidpoint({0.5f, 0.5f});
    // A quarter of the circle, clockwise from the top, is the upper right part; reversed it is the
    // upper left.
    timer->setPercentage(25);
    canvas->draw(*timer);
    expectCorners({0, 0, 100, 100}, {none, green, none, none});
    timer->setReverseDirection(true);
    canvas->draw(*timer);
    expectCorners({0, 0, 100, 100}, {red, none, none, none});
    timer->setPercentage(100);
    // The timer's own opacity must reach the picture: a full share at 0 shows nothing, and at 255
    // the whole sprite is back.
    timer->setOpacity(0);
    canvas->draw(*timer);
    expectCorners({0, 0, 100, 100}, {none, none, none, none});
    timer->setOpacity(255);
    canvas->draw(*timer);
    expectCorners({0, 0, 100, 100}, {red, green, white, blue});
}

}  // namespace
}  // namespace engine
