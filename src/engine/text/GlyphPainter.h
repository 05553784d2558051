#pragma once

#include <compare>
#include <cstdint>
#include <vector>

namespace engine {

class FontFace;

// One picture of a glyph: what it shows, how large, and with which outline. Lengths in 1/64 pixel, so that
// fractional sizes are told apart and compare exactly.
struct GlyphLook {
    const FontFace* face = nullptr;
    uint32_t glyph = 0;
    int32_t size = 0;     // of an em
    int32_t outline = 0;  // width around the glyph
    int32_t blur = 0;     // softens the edge by this radius
    int32_t shift = 0;    // to the right, less than a pixel
    bool bold = false;    // thickens a face that has no bold one
    // Alpha without the soft edge: an outline that leaves it out reaches below the text.
    bool isUnderText = false;

    auto operator<=>(const GlyphLook&) const = default;
    static int32_t units(float pixels) { return static_cast<int32_t>(pixels * 64 + 0.5f); }
};

// Coverage of a glyph: alpha holds the glyph itself, the colours the glyph together with its outline.
struct GlyphPicture {
    int left = 0, top = 0;  // upper left corner from the pen on the baseline, y upwards
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;  // four bytes each, the top row first

    bool isEmpty() const { return width == 0; }
};

// Empty for glyphs without a shape and for shapes of a size that only damaged fonts have.
GlyphPicture paintGlyph(const GlyphLook& look);

// How much wider a thickened letter is, in ems.
inline constexpr float kBoldExtra = 1.0f / 28;

}  // namespace engine
