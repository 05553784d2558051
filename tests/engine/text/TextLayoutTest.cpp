#include "engine/text/TextLayout.h"

#include <gtest/gtest.h>

#include "engine/text/Font.h"

using namespace engine;

namespace {

// A text in the system's sans with its lines.
struct Laid {
    Laid(std::u32string text, TextStyle style = {}, LineBreaking breaking = LineBreaking::ByScript)
        : text(std::move(text)), style(style) {
        shape(this->text, *Font::system("Arial"), breaking, shaped);
        if (this->style.fontSize == 0) this->style.fontSize = 10;
        layOut(shaped, this->style, layout);
    }

    std::vector<std::u32string> lines() const {
        std::vector<std::u32string> result;
        for (const TextLine& line : layout.lines) {
            const std::size_t start = letterOf(line.firstCluster), end = letterOf(line.endCluster);
            result.push_back(text.substr(start, end - start));
        }
        return result;
    }
    std::size_t letterOf(std::size_t cluster) const {
        return cluster < shaped.clusters.size() ? shaped.clusters[cluster].letter : text.size();
    }
    float width() const { return layout.size.width; }

    std::u32string text;
    TextStyle style;
    ShapedText shaped;
    TextLayout layout;
};

TextStyle wrapped(float width) {
    TextStyle style;
    style.wrapWidth = width;
    return style;
}

TextStyle spaced(float spacing) {
    TextStyle style;
    style.letterSpacing = spacing;
    return style;
}

using Lines = std::vector<std::u32string>;

}  // namespace

TEST(TextLayout, BreaksLinesWhereTheScriptAllows) {
    EXPECT_EQ(Laid(U"one\n\ntwo").lines(), (Lines{U"one", U"", U"two"}));

    const float twoWords = Laid(U"merge cook").width();
    EXPECT_EQ(Laid(U"merge cook serve", wrapped(twoWords)).lines(), (Lines{U"merge cook", U"serve"}));
    EXPECT_EQ(Laid(U"merge cook serve", wrapped(twoWords - 1)).lines(), (Lines{U"merge", U"cook serve"}));

    const std::u32string korean = U"좋은 아침3개예요";
    EXPECT_EQ(Laid(korean, wrapped(Laid(korean).width() - 1)).lines(), (Lines{U"좋은", U"아침3개예요"}));

    // Chinese punctuation starts no line.
    const float threeSigns = Laid(U"你好吗").width();
    for (const LineBreaking breaking : {LineBreaking::ByScript, LineBreaking::Anywhere})
        EXPECT_EQ(Laid(U"你好吗，朋友", wrapped(threeSigns), breaking).lines(),
                  (Lines{U"你好", U"吗，朋", U"友"}));

    // Thai has no spaces between its words, Japanese keeps its phrases whole.
    for (const auto& [before, after] : {std::pair<std::u32string, std::u32string>{U"สวัสดี", U"ครับ"},
                                        {U"รับ", U"ออร์เดอร์"},
                                        {U"ชาม", U"สเต๊ก"},
                                        {U"แล้ว", U"เหรอ"},
                                        {U"ชาม", U"สตรอว์เบอร์รี"},
                                        {U"ให้", U"ทุกออร์เดอร์"},
                                        {U"ガーデンの", U"植物"},
                                        {U"この", U"ごほうび"},
                                        {U"ボタンを", U"見ましょう"},
                                        {U"ダイヤを", U"使おう"},
                                        {U"小さな", U"たまご"}})
        EXPECT_EQ(Laid(before + after, wrapped(Laid(before + after).width() - 1)).lines(),
                  (Lines{before, after}));
}

TEST(TextLayout, BreaksWordsThatAreWiderThanTheLine) {
    const float fourLetters = Laid(U"nnnn").width();
    EXPECT_EQ(Laid(U"a nnnnnnnnn", wrapped(fourLetters)).lines(), (Lines{U"a", U"nnnn", U"nnnn", U"n"}));
    EXPECT_EQ(Laid(U"no way", wrapped(fourLetters), LineBreaking::Anywhere).lines(), (Lines{U"no w", U"ay"}));
    EXPECT_EQ(Laid(U"abc", wrapped(0.01f)).lines(), (Lines{U"a", U"b", U"c"}));
}

TEST(TextLayout, LeavesNoWordAlone) {
    TextStyle style = wrapped(Laid(U"tap it to serve").width());
    style.horizontal = TextHAlignment::Center;
    EXPECT_EQ(Laid(U"tap it to serve it", style).lines(), (Lines{U"tap it to", U"serve it"}));

    TextStyle left = wrapped(Laid(U"tap it to see what it").width());
    EXPECT_EQ(Laid(U"tap it to see what it is", left).lines(), (Lines{U"tap it to see", U"what it is"}));

    style.wrapWidth = Laid(U"nnnnnnnnnn").width();  // words stay whole
    EXPECT_EQ(Laid(U"nnnnnnnnnn a", style).lines(), (Lines{U"nnnnnnnnnn", U"a"}));
}

TEST(TextLayout, PlacesLinesInTheirBox) {
    TextStyle style;
    style.lineHeight = 1.2f;
    style.outline = 2;
    style.lineSpacing = -1;
    const Laid free(U"i\nwide", style);
    EXPECT_FLOAT_EQ(free.layout.lineHeight, 16);
    EXPECT_FLOAT_EQ(free.layout.size.height, 31);
    EXPECT_FLOAT_EQ(free.layout.size.width, free.layout.lines[1].width + 4);
    EXPECT_FLOAT_EQ(free.layout.lines[1].start.y, 16 - 2 - 10);

    style.box = {100, 61};
    style.horizontal = TextHAlignment::Right;
    style.vertical = TextVAlignment::Bottom;
    const Laid lowerRight(U"i\nwide", style);
    EXPECT_EQ(lowerRight.layout.size, (Size{100, 61}));
    EXPECT_FLOAT_EQ(lowerRight.layout.lines[1].start.y, 4);
    EXPECT_FLOAT_EQ(lowerRight.layout.lines[0].start.x + lowerRight.layout.lines[0].width, 98);
    style.vertical = TextVAlignment::Center;
    EXPECT_FLOAT_EQ(Laid(U"i\nwide", style).layout.lines[1].start.y, 4 + 15);

    const float plain = Laid(U"abc").width();
    EXPECT_NEAR(Laid(U"abc", spaced(-2)).width(), plain - 4, 0.001f);
    EXPECT_EQ(Laid(U"abc", spaced(-200)).width(), 0);
}

TEST(Shaping, KeepsWhatBelongsTogetherUnderItsFirstLetter) {
    const struct {
        std::u32string text;
        std::vector<uint32_t> letters;  // that start a cluster
    } cases[] = {
        {U"offi", {0, 1, 2, 3}},     {U"हिन्दी", {0, 2}},   {U"ไทย ที่", {0, 1, 2, 3, 4}},
        {U"e\u0302\u0301x", {0, 3}}, {U"a\nb", {0, 1, 2}},
    };
    for (const auto& [text, letters] : cases) {
        std::vector<uint32_t> found;
        for (const Cluster& cluster : Laid(text).shaped.clusters) found.push_back(cluster.letter);
        EXPECT_EQ(found, letters);
    }
}

TEST(Shaping, FindsEveryLetterInSomeFont) {
    const Laid text(U"AЖ你あ한ไहữğ٣");
    for (const ShapedGlyph& glyph : text.shaped.glyphs) EXPECT_NE(glyph.glyph, 0u);
}

TEST(Shaping, SetsArabicFromRightToLeft) {
    const Laid text(U"ab سلام cd");
    const auto& pens = text.layout.pens;
    EXPECT_LT(pens[0].x, pens[6].x);
    EXPECT_LT(pens[4].x, pens[3].x);  // the second Arabic letter stands left of the first
    EXPECT_LT(pens[3].x, pens[8].x);
}
