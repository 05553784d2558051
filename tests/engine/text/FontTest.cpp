#include "engine/text/Font.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"
#include "engine/support/Mutate.h"
#include "engine/support/TemporaryFolder.h"
#include "engine/text/GlyphPainter.h"
#include "engine/text/Shaping.h"

using namespace engine;

namespace {

const std::string kSystemFonts = "/usr/share/fonts/truetype/noto/";

}  // namespace

TEST(Font, TriesTheFacesOfItsListLetterByLetter) {
    const TemporaryFolder folder;
    const std::string before = Files::shared().root();
    std::filesystem::create_directory(folder.path() + "Fonts");
    for (const std::string name :
         {"NotoSansThai-Bold.ttf", "NotoSans-Bold.ttf", "NotoSansDevanagari-Bold.ttf"})
        std::filesystem::create_symlink(kSystemFonts + name, folder.path() + "Fonts/" + name);
    const auto list = [](const char* file) { return ValueList{ValueMap{{"file", file}}}; };
    ASSERT_TRUE(writePropertyList(ValueMap{{"Fonts/Title.ttf", list("NotoSansThai-Bold.ttf")},
                                           {"Fonts/Gone.ttf", list("Missing.ttf")},
                                           {"*", list("NotoSans-Bold.ttf")}},
                                  folder.path() + "Fonts/fonts.plist"));
    Files::shared().setRoot(folder.path());

    Font* const title = Font::named("Fonts/Title.ttf");
    ASSERT_NE(title, nullptr);
    const auto faceOf = [&](const std::string& name) {
        return FontFace::open(folder.path() + "Fonts/" + name);
    };
    EXPECT_EQ(title->mainFace(), faceOf("NotoSansThai-Bold.ttf"));
    EXPECT_EQ(title->faceFor(U'ท'), faceOf("NotoSansThai-Bold.ttf"));
    EXPECT_EQ(title->faceFor(U'Ж'), faceOf("NotoSans-Bold.ttf"));
    EXPECT_TRUE(title->faceFor(U'你')->has(U'你'));  // from the system
    EXPECT_EQ(Font::system("Anything")->mainFace(), faceOf("NotoSans-Bold.ttf"));

    EXPECT_NE(Font::named("Fonts/NotoSansDevanagari-Bold.ttf"), nullptr);  // a file without a list
    EXPECT_EQ(Font::named("Fonts/Gone.ttf"), nullptr);
    Files::shared().setRoot(before);
}

// In a font whose second family brings the letters of another script.
TEST(Font, DrawsDigitsAndPunctuationLikeTheLettersBesideThem) {
    const TemporaryFolder folder;
    const std::string before = Files::shared().root();
    std::filesystem::create_directory(folder.path() + "Fonts");
    ValueList files;
    for (const std::string name : {"NotoSansDevanagari-Bold.ttf", "NotoSans-Bold.ttf"}) {
        std::filesystem::create_symlink(kSystemFonts + name, folder.path() + "Fonts/" + name);
        files.push_back(ValueMap{{"file", name}});
    }
    ASSERT_TRUE(writePropertyList(ValueMap{{"Fonts/Mixed.ttf", files}}, folder.path() + "Fonts/fonts.plist"));
    Files::shared().setRoot(folder.path());

    Font* const font = Font::named("Fonts/Mixed.ttf");
    ASSERT_NE(font, nullptr);
    ASSERT_EQ(font->faceFor(U'1'), font->mainFace());
    FontFace* const cyrillic = font->faceFor(U'Ж');
    ASSERT_NE(cyrillic, font->mainFace());
    ShapedText shaped;
    shape(U"12 Ж 3", *font, LineBreaking::ByScript, shaped);
    for (const ShapedGlyph& glyph : shaped.glyphs) EXPECT_EQ(glyph.face, cyrillic);
    shape(U"12", *font, LineBreaking::ByScript, shaped);
    EXPECT_EQ(shaped.glyphs.front().face, font->mainFace());
    Files::shared().setRoot(before);
}

TEST(Font, SurvivesDamagedFiles) {
    const TemporaryFolder folder;
    const std::string intact = *Files::shared().read(kSystemFonts + "NotoSansThai-Bold.ttf");
    ShapedText shaped;
    int round = 0;
    setLogSink([](std::string_view) {});
    readMutated(intact, [&](const std::string& bytes) {
        const std::string path = folder.path() + std::to_string(++round) + ".ttf";
        ASSERT_TRUE(Files::shared().write(path, bytes));
        Font* const font = Font::named(path);
        if (!font) return;
        shape(U"ที่นี่ กำ Aa", *font, LineBreaking::ByScript, shaped);
        for (const ShapedGlyph& glyph : shaped.glyphs)
            paintGlyph(
                {.face = glyph.face, .glyph = glyph.glyph, .size = 64 * 30, .outline = 100, .bold = true});
    });
    setLogSink({});
}
