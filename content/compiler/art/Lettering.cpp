#include "compiler/art/Lettering.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <cmath>
#include <numbers>

#include "compiler/art/Expression.h"
#include "engine/base/Text.h"

namespace pack {
namespace {

// FreeType's outlines at this size are exact enough to be scaled to any other.
constexpr int kDesignPixels = 1000;

struct Pen {
    std::string path;
    double x, scale;
    double middle = 0, radius = 0;  // of the bow; 0 for a straight line

    void addPoint(double pointX, double pointY) {
        if (radius > 0) {
            const double angle = (pointX - middle) / radius, distance = radius - pointY;
            pointX = middle + distance * std::sin(angle);
            pointY = radius - distance * std::cos(angle);
        }
        path += numberText(pointX) + ' ' + numberText(pointY) + ' ';
    }

    void add(char command, std::initializer_list<const FT_Vector*> points) {
        path += command;
        for (const FT_Vector* point : points) addPoint(x + point->x / 64.0 * scale, -point->y / 64.0 * scale);
    }
};

Pen& pen(void* user) { return *static_cast<Pen*>(user); }

const FT_Outline_Funcs kDrawing = {
    [](const FT_Vector* to, void* user) { return pen(user).add('M', {to}), 0; },
    [](const FT_Vector* to, void* user) { return pen(user).add('L', {to}), 0; },
    [](const FT_Vector* control, const FT_Vector* to, void* user) {
        return pen(user).add('Q', {control, to}), 0;
    },
    [](const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* user) {
        return pen(user).add('C', {first, second, to}), 0;
    },
    0,
    0};

}  // namespace

struct Lettering::Face {
    FT_Library library = nullptr;
    FT_Face face = nullptr;

    explicit Face(const std::string& file) {
        if (FT_Init_FreeType(&library) || FT_New_Face(library, file.c_str(), 0, &face)) return;
        FT_Set_Pixel_Sizes(face, 0, kDesignPixels);
    }
    ~Face() { FT_Done_FreeType(library); }
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    bool load(char32_t letter) const {
        return !FT_Load_Char(face, letter, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP);
    }
};

Lettering::Lettering(std::filesystem::path packages) : packages_(std::move(packages)) {}
Lettering::~Lettering() = default;

Lettering::Face* Lettering::face(const std::string& font) {
    std::unique_ptr<Face>& face = faces_[font];
    if (!face) face = std::make_unique<Face>((packages_ / font).string());
    return face->face ? face.get() : nullptr;
}

Lettering::Line Lettering::line(std::string_view text, const std::string& font, double size, double spacing,
                                double bend) {
    const Face* const face = this->face(font);
    if (!face) return {};
    const double scale = size / kDesignPixels;
    Line line;
    if (face->load(U'0'))
        line.capHeight = static_cast<double>(face->face->glyph->metrics.horiBearingY) / 64 * scale;
    Pen pen{{}, 0, scale};
    if (bend > 0) {
        pen.middle = this->line(text, font, size, spacing).width / 2;
        pen.radius = pen.middle * 2 / (bend * std::numbers::pi / 180);
    }
    FT_UInt last = 0;
    for (const char32_t letter : engine::toCodePoints(text).value_or(U"?")) {
        if (!face->load(letter)) continue;
        FT_GlyphSlot const glyph = face->face->glyph;
        FT_Vector kerning{};
        if (last) FT_Get_Kerning(face->face, last, glyph->glyph_index, FT_KERNING_UNFITTED, &kerning);
        pen.x += static_cast<double>(kerning.x) / 64 * scale;
        FT_Outline_Decompose(&glyph->outline, &kDrawing, &pen);
        pen.x += static_cast<double>(glyph->advance.x) / 64 * scale + spacing;
        last = glyph->glyph_index;
    }
    line.path = std::move(pen.path);
    line.width = pen.x - spacing;
    return line;
}

}  // namespace pack
