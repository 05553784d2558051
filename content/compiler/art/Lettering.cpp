/*
 * Turns text into SVG path data: HarfBuzz picks and places the glyphs, FreeType walks their
 * outlines. Lettering::line splits the text into runs of one face, drawRun shapes a run, and each
 * outline step ends in a Pen that scales, places and, for a bowed line, bends the points. One Pen
 * serves all runs of a line, so position and path carry over from run to run. Faces are opened on
 * first use and kept by font name.
 */
#include "compiler/art/Lettering.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "compiler/art/Expression.h"
#include "engine/base/Text.h"

namespace pack {
namespace {

struct Pen {
    std::string path;
    double x = 0, y = 0;
    double scale = 1;               // of font units
    double middle = 0, radius = 0;  // of the bow; 0 for a straight line

    // The bow's centre lies at (middle, radius), so the middle of the baseline stays put: pointX =
    // middle and pointY = 0 give angle 0 and the point (middle, 0). Points above the baseline have
    // a negative y and land farther from the centre.
    void addPoint(double pointX, double pointY) {
        if (radius > 0) {
            const double angle = (pointX - middle) / radius, distance = radius - pointY;
            pointX = middle + distance * std::sin(angle);
            pointY = radius - distance * std::cos(angle);
        }
        path += numberText(pointX) + ' ' + numberText(pointY) + ' ';
    }

    void add(char command, std::initializer_list<const FT_Vector*> points) {
        if (command == 'M' && !path.empty()) path += 'Z';  // an open outline has gaps in its stroke
        path += command;
        for (const FT_Vector* point : points) addPoint(x + point->x * scale, y - point->y * scale);
    }
};

int draw(void* pen, char command, std::initializer_list<const FT_Vector*> points) {
    static_cast<Pen*>(pen)->add(command, points);
    return 0;  // go on
}

const FT_Outline_Funcs kDrawing = {
    [](const FT_Vector* to, void* pen) { return draw(pen, 'M', {to}); },
    [](const FT_Vector* to, void* pen) { return draw(pen, 'L', {to}); },
    [](const FT_Vector* control, const FT_Vector* to, void* pen) {
        return draw(pen, 'Q', {control, to});
    },
    [](const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* pen) {
        return draw(pen, 'C', {first, second, to});
    },
    0,
    0};

// Unscaled loading keeps outline and metrics in font units. The glyph sits in the face's one slot
// until the next load replaces it.
bool load(const engine::FontFace& face, uint32_t glyph) {
    return !FT_Load_Glyph(face.outlines(), glyph, FT_LOAD_NO_SCALE | FT_LOAD_NO_BITMAP);
}

// Draws neighbours of one face; the shaper joins, stacks and spaces them as their script wants it.
void drawRun(std::u32string_view text, const engine::FontFace& face, double size, double spacing, Pen& pen) {
    hb_buffer_t* const buffer = hb_buffer_create();
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), static_cast<int>(text.size()),
                        0, -1);
    hb_buffer_guess_segment_properties(buffer);
    // Shaping replaces the code points in the buffer with glyph indices, which is why `codepoint`
    // can go to load() below.
    hb_shape(face.shaper(), buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* const glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* const places = hb_buffer_get_glyph_positions(buffer, &count);
    pen.scale = size / face.getUnitsPerEm();
    for (unsigned i = 0; i < count; ++i) {
        // Offsets shift this glyph alone; the next starts from the saved x. A glyph that fails to
        // load still takes up its room.
        const double start = pen.x;
        pen.x += places[i].x_offset * pen.scale;
        pen.y = -places[i].y_offset * pen.scale;
        if (load(face, glyphs[i].codepoint))
            FT_Outline_Decompose(&face.outlines()->glyph->outline, &kDrawing, &pen);
        pen.x = start + places[i].x_advance * pen.scale + spacing;
    }
    hb_buffer_destroy(buffer);
}

}  // namespace

Lettering::Lettering(const Folders& folders) : packages_(folders.packages) {
    Problems problems;  // the fonts' own step reports them
    lists_ = readFontLists(folders, problems);
}

const Lettering::Faces& Lettering::facesOf(const std::string& font) {
    // The entry stays even if no face opens, so a missing font is tried only once.
    const auto [known, isNew] = faces_.try_emplace(font);
    if (!isNew) return known->second;
    const auto add = [&](const std::filesystem::path& file, int number) {
        if (auto* const face = engine::FontFace::open(file.string(), number))
            known->second.emplace_back(face);
    };
    if (const auto list = lists_.fonts.find(font); list == lists_.fonts.end()) add(packages_ / font, 0);
    else
        for (const auto& [file, face] : list->second) add(lists_.files[file], face);
    return known->second;
}

Lettering::Line Lettering::line(std::string_view text, const std::string& font, double size, double spacing,
                                double bend) {
    const Faces& faces = facesOf(font);
    const std::u32string letters = engine::toCodePoints(text).value_or(U"?");
    if (faces.empty()) return {};
    const auto faceOf = [&](char32_t letter) {
        const auto face = std::ranges::find_if(faces, [&](const auto& face) { return face->has(letter); });
        return face == faces.end() ? faces.front().get() : face->get();
    };

    Line line;
    if (const engine::FontFace& digits = *faceOf(U'0');
        load(digits, FT_Get_Char_Index(digits.outlines(), U'0')))
        line.capHeight = digits.outlines()->glyph->metrics.horiBearingY * size / digits.getUnitsPerEm();
    Pen pen;
    if (bend > 0) {
        // The straight width comes first; that call has no bend, which ends the recursion. The arc
        // gets the same length: width 314.16 over 180 degrees gives radius 100.
        pen.middle = this->line(text, font, size, spacing).width / 2;
        pen.radius = pen.middle * 2 / (bend * std::numbers::pi / 180);
    }
    for (std::size_t begin = 0, end = 0; begin < letters.size(); begin = end) {
        // A run goes on as long as its face has the letters, even where an earlier face has them
        // too. A letter that no face has falls to the first face.
        const engine::FontFace* const face = faceOf(letters[begin]);
        while (end < letters.size() && (face->has(letters[end]) || faceOf(letters[end]) == face)) ++end;
        drawRun(std::u32string_view(letters).substr(begin, end - begin), *face, size, spacing, pen);
    }
    line.path = pen.path.empty() ? "" : pen.path + 'Z';
    // Every glyph adds the spacing after itself, so the last one's comes off. A bowed line also
    // reports its straight length.
    line.width = pen.x - spacing;
    return line;
}

}  // namespace pack
