#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/base/Create.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Files.h"
#include "engine/support/Canvas.h"
#include "engine/support/GlContext.h"
#include "engine/support/GradientLabel.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/Label.h"

using namespace engine;

namespace {

// The fonts of the pack where it has been made; the system's otherwise.
Label* write(const std::string& text, float size, const std::string& font = "Fonts/PoetsenOne-Regular.ttf") {
    Label* const label = Font::named(font) ? Label::createWithTTF(text, font, size)
                                           : Label::createWithSystemFont(text, "Arial-BoldMT", size);
    label->setAlignment(TextHAlignment::Center, TextVAlignment::Center);
    return label;
}

void put(Node& parent, Node* child, float x, float y) {
    parent.addChild(child);
    child->setPosition(x, y);
}

class LabelPicture : public testing::Test {
protected:
    void SetUp() override {
        if (!GlContext::make()) GTEST_SKIP() << "no GL driver";
        if (const char* assets = std::getenv("VELMORRAND_ASSETS")) Files::shared().setRoot(assets);
    }
    void TearDown() override { Files::shared().setRoot(rootBefore); }
    const std::string rootBefore = Files::shared().root();

    // Until the atlas starts anew.
    static void throwGlyphsAway() {
        GlyphAtlas& atlas = GlyphAtlas::shared();
        const uint32_t edition = atlas.edition();
        const FontFace* const face = Font::system("Arial")->mainFace();
        for (int size = 250; atlas.edition() == edition; ++size) {
            for (uint32_t glyph = 36; glyph < 62; ++glyph) atlas.find({face, glyph, size * 64});
            ASSERT_LE(atlas.byteCount(), std::size_t(3) * 2048 * 2048 * 4);
        }
    }
    static bool isEmpty(const Canvas& canvas, const Rect& area, Color4 ground) {
        for (float y = area.y; y < area.maxY(); y += 0.5f)
            for (float x = area.x; x < area.maxX(); x += 0.5f)
                if (canvas.at(x, y) != ground) return false;
        return true;
    }
};

const Color4 kGround(255, 243, 219), kBrown(92, 51, 23), kShade(60, 30, 10, 120);

}  // namespace

TEST_F(LabelPicture, GreetsInEveryLanguage) {
    const std::string poetsen = "Fonts/PoetsenOne-Regular.ttf", gothic = "Fonts/GenJyuuGothic-Bold.ttf";
    const struct {
        std::string greeting, font;
    } rows[] = {
        {"Good morning, chef!", poetsen},
        {"厨师，早上好！", "Fonts/SourceHanSansCN-Bold.otf"},
        {"主廚，早安！", gothic},
        {"Доброе утро, шеф!", poetsen},
        {"Bom dia, chefe! Não há pão?", poetsen},
        {"¡Buenos días, señor chef!", poetsen},
        {"Guten Morgen, Küchenchef!", poetsen},
        {"Bonjour, chef ! Ça va ?", poetsen},
        {"Buongiorno, chef! È già ora?", poetsen},
        {"シェフ、おはよう！", gothic},
        {"셰프님, 좋은 아침이에요!", "Fonts/SourceHanSansKR-Bold.otf"},
        {"Chào buổi sáng, bếp trưởng!", gothic},
        {"Günaydın şef! İyi işler", poetsen},
        {"อรุณสวัสดิ์ครับเชฟ ที่นี่", "Fonts/Itim-Regular.otf"},
        {"Selamat pagi, Koki!", poetsen},
        {"सुप्रभात, हिन्दी रसोइये!", "Fonts/NotoSansDevanagari-Bold.ttf"},
    };
    Canvas canvas(720, 1280, 1.5f);
    const Ptr<Node> scene = Node::create();
    float y = 853 - 27;
    for (const auto& [greeting, font] : rows) {
        Label* const label = write(greeting, 26, font);
        label->enableOutline(kBrown, 1.8f);
        label->enableShadow(kShade, {0, -2});
        put(*scene, label, 240, y);
        y -= 53;
    }
    canvas.draw(*scene, kGround);
    for (y = 853 - 27; y > 0; y -= 53) EXPECT_FALSE(isEmpty(canvas, {100, y - 10, 280, 20}, kGround)) << y;
}

TEST_F(LabelPicture, IsSharpFromTheFirstFrameInAScaledParent) {
    Canvas canvas(200, 100, 1);
    const Ptr<Node> parent = Node::create();
    parent->setScale(4);
    Label* const label = write("Aa", 12);
    label->setAnchorPoint({});  // on whole pixels from the start
    put(*parent, label, 2, 2);
    canvas.draw(*parent);
    const std::vector<uint8_t> first(canvas.image().pixels().begin(), canvas.image().pixels().end());
    for (int i = 0; i < 4; ++i) canvas.draw(*parent);
    EXPECT_TRUE(std::ranges::equal(first, canvas.image().pixels()));
}

TEST_F(LabelPicture, ShowsEveryEffect) {
    throwGlyphsAway();  // those of earlier tests may leave only half a texture to these
    Canvas canvas(1080, 1200, 2.25f);
    const Ptr<Node> scene = Node::create();

    const std::string asked = "Fonts/PoetsenOne-Regular.ttf";
    const std::string font = Font::named(asked) ? asked : "/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf";
    Label* const title = write("Level Up!", 60);
    title->setTextColor({255, 230, 60});
    title->enableOutline({171, 29, 0}, 3.5f);
    title->enableShadow({90, 15, 0, 200}, {0, -4});
    put(*scene, title, 240, 480);

    Label* const soft = write("Soft shadow", 34);
    soft->enableShadow({0, 0, 0, 200}, {2, -3}, 2);
    put(*scene, soft, 130, 415);
    Label* const faded = write("Half faded", 34);
    faded->enableOutline({0, 90, 160}, 2);
    faded->setOpacity(128);
    put(*scene, faded, 360, 415);

    Label* const box =
        write("Long texts break at their spaces, and a verylongwordthatnevereverends is cut.", 15);
    box->setTextColor(kBrown);
    box->setDimensions({200, 0});
    put(*scene, box, 120, 330);
    Label* const thai = write("ประเทศไทยมีอาหารอร่อยมากมายและผู้คนเป็นมิตร", 16, "Fonts/Itim-Regular.otf");
    thai->setTextColor(kBrown);
    thai->setDimensions({200, 0});
    thai->setAlignment(TextHAlignment::Right, TextVAlignment::Top);
    put(*scene, thai, 360, 330);

    const auto style = [&](const std::string& text, float x, auto set) {
        Label* const label = write(text, 18);
        label->setTextColor(kBrown);
        set(*label);
        put(*scene, label, x, 255);
    };
    style("Bold", 60, [](Label& label) { label.setBold(true); });
    style("Underlined", 170, [](Label& label) { label.setUnderline(true), label.setLineWidth(1.5f); });
    style("$9.99", 290,
          [](Label& label) { label.setStrikeThrough(true), label.enableOutline(Color4(), 1.5f); });
    style("Tiny 12", 400, [](Label& label) { label.setTTFConfig({label.getTTFConfig().fontFile, 9, 0}); });

    Label* const arc = write("Sweet & Sour Season", 34);
    arc->enableOutline({120, 20, 90}, 2.5f);
    put(*scene, arc, 240, 190);
    bend(*arc, 300);
    for (int i = 0; i < arc->getStringLength(); i += 2)
        if (Sprite* const letter = arc->getLetter(i)) letter->setColor({255, 220, 90});

    GradientLabel* const gradient = GradientLabel::create("Golden Hours\nin the Kitchen", font, 40);
    gradient->setAlignment(TextHAlignment::Center, TextVAlignment::Top);
    gradient->setColors({1, 1, 0.4f}, {1, 0.6f, 0});
    gradient->enableOutline({171, 29, 0}, 2.5f);
    gradient->enableShadow({110, 20, 0}, {0, -3});
    gradient->setLineSpacing(-6);
    put(*scene, gradient, 240, 95);

    put(*scene, write("Plain white on cream, then shrunk to fit", 30), 240, 20);
    scene->getChildren().last()->setScale(0.61f);
    static_cast<Label*>(scene->getChildren().last())->setTextColor(kBrown);

    canvas.draw(*scene, kGround);
    canvas.draw(*scene, kGround);
    canvas.draw(*scene, kGround);
    // Everything but the gradient's three effects and what is drawn after it goes out at once.
    EXPECT_EQ(canvas.renderer().lastFrame().drawCalls, 5);
}

TEST_F(LabelPicture, ProgramsOfOnesOwnSeeEachLineInItsPlace) {
    Canvas canvas(400, 400, 2);
    const Ptr<Node> scene = Node::create();
    GradientLabel* const label =
        GradientLabel::create("IIIII\nIIIII", "/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf", 60);
    label->setColors({1, 0, 0}, {0, 0, 1});
    put(*scene, label, 100, 100);
    label->enableOutline({0, 0, 0}, 3);
    canvas.draw(*scene, {255, 255, 255, 255});

    for (float x = 0; x < 200; x += 0.5f) EXPECT_EQ(canvas.at(x, 130).a, 255);
    // The white ground does not shine through between a letter and its outline.
    float x = 0;
    while (x < 200 && canvas.at(x, 130).g > 0) x += 0.5f;
    for (const float end = x + 14; x < end; x += 0.5f) EXPECT_LT(canvas.at(x, 130).g, 8) << x;

    // The highest and the lowest red of the letters in each line.
    const Rect box = label->getBoundingBox();
    for (const int line : {0, 1}) {
        const float step = box.height / 2, bottom = box.y + step * line;
        const auto redAt = [&](float share) {
            for (float x = box.x; x < box.maxX(); x += 0.5f)
                if (const Color4 color = canvas.at(x, bottom + step * share);
                    color.g == 0 && color.a && color.r + color.b > 250)
                    return static_cast<int>(color.r);
            return -1;
        };
        EXPECT_NEAR(redAt(0.35f), 0.35f * 255, 6) << line;
        EXPECT_NEAR(redAt(0.7f), 0.7f * 255, 6) << line;
    }
}

TEST_F(LabelPicture, StaysWholeWhenGlyphsAreThrownAway) {
    Canvas canvas(400, 100, 2);
    const Ptr<Node> scene = Node::create();
    Label* const label = write("Chef of the day", 24);
    label->setUnderline(true);
    put(*scene, label, 100, 25);
    const auto picture = [&] {
        canvas.draw(*scene);
        const auto pixels = canvas.image().pixels();
        return std::vector<uint8_t>(pixels.begin(), pixels.end());
    };
    for (int frame = 0; frame < 3; ++frame) picture();
    const std::vector<uint8_t> before = picture();

    throwGlyphsAway();
    EXPECT_EQ(picture(), before);

    Graphics::contextCreated();  // the old context is lost
    EXPECT_EQ(picture(), before);
}
