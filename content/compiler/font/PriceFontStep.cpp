/*
 * Makes the bitmap fonts for prices: a texture of outlined letters and a text list of their
 * places, for each look. The letters are laid out once in rows, and both looks share that layout.
 * The drawing and the list are made from the same glyphs with the same edge and base, so those
 * must change together. Everything but the rendering of the SVG happens while the steps are added,
 * as the results are part of the recipe.
 */
#include <algorithm>
#include <cmath>
#include <vector>

#include "compiler/Steps.h"
#include "compiler/art/Lettering.h"
#include "compiler/art/Picture.h"
#include "engine/base/Text.h"
#include "engine/text/FontFace.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

// Begins the recipe: a new number has the fonts made again when the drawing changes in a way that
// list and SVG do not show.
constexpr const char* kVersion = "prices 2 ";

// What stores write into prices: digits, separators, currency signs and the letters of currency names.
constexpr std::string_view kLetters =
    "0123456789.,-'’ʻ/ \u00a0\u202fABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyzłčŁČë"
    "$¢£¤¥€֏؋৳៛₡₦₩₪₫₭₮₱₲₴₵₸₹₺₼₽₾฿﷼руб."
    "грнлвсўомтденКМ元円원圓บาท"
    "دإرسجمقكلينتعبأ";

// Each letter is drawn by the first of these that has it.
constexpr const char* kFonts[] = {"@fontsource/poetsen-one/files/poetsen-one-latin-400-normal.woff2",
                                  "@fontsource/poetsen-one/files/poetsen-one-latin-ext-400-normal.woff2",
                                  "@fontsource/nunito/files/nunito-cyrillic-900-normal.woff2",
                                  "/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf",
                                  "/usr/share/fonts/truetype/noto/NotoSansThai-Bold.ttf",
                                  "/usr/share/fonts/truetype/noto/NotoSansArabic-Bold.ttf",
                                  "/usr/share/fonts/truetype/noto/NotoSansArmenian-Bold.ttf",
                                  "/usr/share/fonts/truetype/noto/NotoSansBengali-Bold.ttf",
                                  "/usr/share/fonts/truetype/noto/NotoSansKhmer-Bold.ttf",
                                  "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc"};

struct Look {
    const char* name;
    const char* fill;
    const char* edge;
};
constexpr Look kLooks[] = {{"StorePrice_1", "#ffffff", "#1f6a12"}, {"StorePrice_3", "#e3f6c8", "#2f7a20"}};

// In pixels of the smaller definition.
constexpr double kSize = 57;  // makes digits 40 high
constexpr int kLine = 64;
constexpr int kBase = 52;                    // digits stand in the middle of the line
constexpr int kEdge = 7;                     // room for the outline
// 64 + 14 + 8 = 86 pixels from one row of the texture to the next.
constexpr int kRow = kLine + 2 * kEdge + 8;  // some letters hang low
constexpr int kTexture = 1024;

struct Glyph {
    char32_t letter = 0;
    int x = 0, y = 0, width = 0;
    int advance = 0;
    std::string path;
};

// Places the letters from left to right in rows and sets `height` to what the rows take.
std::vector<Glyph> layOut(const Folders& folders, int& height) {
    Lettering lettering(folders);
    // The face tells whether it has a letter, and the path is what Lettering asks for. Fonts that
    // do not open are left out, so the next one in the list may draw their letters.
    std::vector<std::pair<engine::Ptr<engine::FontFace>, std::string>> fonts;
    for (const char* font : kFonts)
        if (auto* face = engine::FontFace::open((folders.packages / font).string()))
            fonts.emplace_back(face, font);

    std::vector<Glyph> glyphs;
    int x = 0, y = 0;
    for (const char32_t letter : engine::toCodePoints(kLetters).value_or(U"")) {
        const auto font =
            std::ranges::find_if(fonts, [&](const auto& entry) { return entry.first->has(letter); });
        // Letters that no font has are dropped, and those written twice in kLetters, such as the
        // full stop, are taken once.
        if (font == fonts.end() || std::ranges::count(glyphs, letter, &Glyph::letter)) continue;
        const Lettering::Line line =
            lettering.line(engine::toUtf8({&letter, 1}).value_or(""), font->second, kSize, 0);
        const int advance = std::lround(line.width);
        // Room for the outline on both sides: an advance of 30 gives a width of 44.
        const int width = advance + 2 * kEdge;
        // At x = 1000 a width of 44 would end at 1044, past 1024, so the letter starts the next
        // row. One that ends at 1024 exactly still fits.
        if (x + width > kTexture) x = 0, y += kRow;
        glyphs.push_back({letter, x, y, width, advance, line.path});
        x += width;
    }
    // `y` is the top of the last row, so its own height is added: 172 gives 258.
    height = y + kRow;
    return glyphs;
}

std::string drawing(const std::vector<Glyph>& glyphs, const Look& look, int height) {
    std::string letters;
    // Letters without an outline, such as spaces, draw nothing but stay in the list for their
    // advance.
    for (const Glyph& glyph : glyphs)
        if (!glyph.path.empty())
            letters += "<path transform=\"translate(" + std::to_string(glyph.x + kEdge) + ' ' +
                       std::to_string(glyph.y + kEdge + kBase) + ")\" d=\"" + glyph.path + "\"/>";
    const std::string size = std::to_string(kTexture) + "\" height=\"" + std::to_string(height);
    // The stroke reaches 4.5 pixels beyond the letter, and the copy moved down by 2 reaches 6.5,
    // which stays within the edge of 7.
    const std::string edge = std::string("stroke=\"") + look.edge +
                             "\" stroke-width=\"9\" stroke-linejoin=\"round\" fill=\"" + look.edge;
    // The same letters are painted three times, the later over the earlier: the edge moved down as
    // a shadow, the edge in place, and the fill on top.
    return "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + size +
           "\"><g transform=\"translate(0 2)\" " + edge + "\">" + letters + "</g><g " + edge + "\">" +
           letters + "</g><g fill=\"" + look.fill + "\">" + letters + "</g></svg>";
}

// The usual text form of bitmap fonts.
std::string description(const std::vector<Glyph>& glyphs, const Look& look, int height) {
    const auto number = [](int value) { return std::to_string(value); };
    std::string text =
        "info face=\"" + std::string(look.name) + "\" size=" + number(kLine) +
        " bold=0 italic=0 charset=\"\" unicode=1 stretchH=100 smooth=1 aa=1 padding=0,0,0,0 spacing=0,0\n"
        "common lineHeight=" +
        number(kLine) + " base=" + number(kBase) + " scaleW=" + number(kTexture) +
        " scaleH=" + number(height) + " pages=1 packed=0\npage id=0 file=\"" + look.name +
        ".png\"\nchars count=" + number(glyphs.size()) + "\n";
    // The box in the texture begins one edge to the left of and above the letter's place, so the
    // offsets of -7 bring the letter back to the pen. The advance leaves the edges out, and so the
    // outlines of neighbours may overlap.
    for (const Glyph& glyph : glyphs)
        text += "char id=" + number(glyph.letter) + " x=" + number(glyph.x) + " y=" + number(glyph.y) +
                " width=" + number(glyph.width) + " height=" + number(kRow) + " xoffset=" + number(-kEdge) +
                " yoffset=" + number(-kEdge) + " xadvance=" + number(glyph.advance) + " page=0 chnl=15\n";
    return text;
}

}  // namespace

void addPriceFonts(Build& build) {
    int height = 0;
    const std::vector<Glyph> glyphs = layOut(build.folders(), height);
    for (const Look& look : kLooks) {
        const std::string path = std::string("Font/") + look.name;
        const std::string list = description(glyphs, look, height);
        const std::string svg = drawing(glyphs, look, height);
        // The step keeps copies of the texts and the height, since it may run after this loop. The
        // picture goes first, and the list is not written if the picture fails.
        build.add({path, kVersion + list + svg, {path + ".fnt", path + ".png"}, [=, &build]() -> std::string {
                       std::string problem;
                       const Picture picture = drawSvg(svg, kTexture, height, problem);
                       if (problem.empty()) problem = build.write(path + ".png", toPng(picture));
                       return problem.empty() ? build.write(path + ".fnt", list) : problem;
                   }});
    }
}

}  // namespace pack
