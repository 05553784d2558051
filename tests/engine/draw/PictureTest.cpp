#include <gtest/gtest.h>

#include "engine/draw/FrameCache.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/ProgressTimer.h"
#include "engine/draw/SheetFormat.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/TextureCache.h"
#include "engine/support/Canvas.h"
#include "engine/support/GlContext.h"

namespace engine {
namespace {

// Four quarters of 20 points, clockwise from the upper left: red, green, blue, white.
const Color4 red(255, 0, 0), green(0, 255, 0), blue(0, 0, 255), white(255, 255, 255), none(0, 0, 0, 255);

Texture* quarters(bool turned = false) {
    Image image;
    image.init(40, 40);
    const Color4 upright[] = {red, green, white, blue}, clockwise[] = {white, red, blue, green};
    const Color4* const colors = turned ? clockwise : upright;
    for (int y = 0; y < 40; ++y) {
        for (int x = 0; x < 40; ++x) {
            const Color4 color = colors[2 * (y / 20) + x / 20];
            const uint8_t pixel[] = {color.r, color.g, color.b, color.a};
            std::ranges::copy(pixel, image.pixels().begin() + 4 * (40 * y + x));
        }
    }
    return Texture::create(image);
}

class PictureTest : public testing::Test {
protected:
    void SetUp() override {
        if (!GlContext::make()) GTEST_SKIP() << "no GL driver";
        canvas.emplace(200, 200, 1.0f);
    }
    void TearDown() override {
        if (const char* folder = std::getenv("TEST_PICTURES"); folder && canvas)
            canvas->image().save(std::string(folder) + "/" +
                                 testing::UnitTest::GetInstance()->current_test_info()->name() + ".png");
    }

    // Upper left, upper right, lower left, lower right of a box.
    void expectCorners(const Rect& box, std::array<Color4, 4> colors) const {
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
        sprite->setAnchorPoint({});
        sprite->setPosition(x, y);
        scene->addChild(sprite);
        return sprite;
    };
    add(Sprite::createWithTexture(quarters()), 0, 0);
    add(Sprite::createWithTexture(quarters()), 50, 0)->setFlippedX(true);
    add(Sprite::createWithTexture(quarters()), 100, 0)->setFlippedY(true);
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
    expectCorners({100, 50, 60, 40}, {none, none, none, none});
    expectCorners({130, 50, 20, 40}, {green, green, blue, blue});
    expectCorners({110, 100, 20, 40}, {green, green, blue, blue});
}

}  // namespace
}  // namespace engine
