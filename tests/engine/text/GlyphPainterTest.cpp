#include "engine/text/GlyphPainter.h"

#include <gtest/gtest.h>

#include "engine/text/Font.h"
#include "engine/text/TextLayout.h"

using namespace engine;

namespace {

GlyphLook lookOf(char32_t letter, float size) {
    ShapedText shaped;
    shape({&letter, 1}, *Font::system("Arial"), LineBreaking::ByScript, shaped);
    return {.face = shaped.glyphs[0].face, .glyph = shaped.glyphs[0].glyph, .size = GlyphLook::units(size)};
}

struct Coverage {
    explicit Coverage(const GlyphPicture& picture) {
        for (std::size_t i = 0; i < picture.pixels.size(); i += 4) {
            whole += picture.pixels[i];
            glyph += picture.pixels[i + 3];
        }
    }
    int whole = 0, glyph = 0;
};

}  // namespace

TEST(GlyphPainter, AddsTheOutlineToTheColoursAlone) {
    GlyphLook look = lookOf('o', 40);
    const Coverage plain(paintGlyph(look));
    EXPECT_EQ(plain.whole, plain.glyph);

    int last = plain.whole;
    for (const float width : {0.5f, 1.0f, 4.0f}) {
        look.outline = GlyphLook::units(width);
        const Coverage outlined(paintGlyph(look));
        EXPECT_EQ(outlined.glyph, plain.glyph);
        EXPECT_GT(outlined.whole, last);
        last = outlined.whole;
    }
}

TEST(GlyphPainter, TakesAnySize) {
    for (const float size : {0.0f, 0.1f, 0.9f, 12.34f}) paintGlyph(lookOf('W', size));
    EXPECT_TRUE(paintGlyph(lookOf('W', 100'000)).isEmpty());
}
