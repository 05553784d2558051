#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

class Font;
class FontFace;

// A picture of a font and where it stands, in ems from the pen.
struct ShapedGlyph {
    const FontFace* face = nullptr;  // null for the pictures of a bitmap font
    uint32_t glyph = 0;
    Vec2 offset;
};

// What must stay together: a letter with its marks, or the letters that a script melts into one.
struct Cluster {
    enum class Kind : uint8_t { Letter, Space, LineBreak };

    uint32_t letter = 0;  // index of its first code point
    uint32_t firstGlyph = 0;
    uint16_t glyphCount = 0;
    uint8_t level = 0;  // odd: runs from right to left
    Kind kind = Kind::Letter;
    bool mayBreakBefore = false;
    float advance = 0;  // ems
};

// A text with its glyphs chosen. It holds for every font size; only lines depend on that.
struct ShapedText {
    std::vector<Cluster> clusters;  // in the order of the text
    std::vector<ShapedGlyph> glyphs;
    bool rightToLeft = false;  // holds such a run

    void clear() {
        clusters.clear();
        glyphs.clear();
        rightToLeft = false;
    }
};

// Where lines may break: by the rules of the text's scripts, or between any two letters.
enum class LineBreaking { ByScript, Anywhere };

void shape(std::u32string_view text, Font& font, LineBreaking breaking, ShapedText& result);

// Marks the clusters before which a line may break.
void findLineBreaks(std::u32string_view text, LineBreaking breaking, ShapedText& shaped);

}  // namespace engine
