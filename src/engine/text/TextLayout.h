#pragma once

#include <vector>

#include "engine/text/Shaping.h"

namespace engine {

enum class TextHAlignment { Left, Center, Right };
enum class TextVAlignment { Top, Center, Bottom };

// All that decides where the letters of a shaped text stand. Lengths in points.
struct TextStyle {
    float fontSize = 0;
    float ascent = 1, lineHeight = 1.25f;  // of the font, in ems
    float outline = 0;                     // grows every line by its width on all sides
    float letterSpacing = 0, lineSpacing = 0;
    float wrapWidth = 0;  // 0: no wrapping
    Size box;             // a side of 0 fits the text
    TextHAlignment horizontal = TextHAlignment::Left;
    TextVAlignment vertical = TextVAlignment::Top;
};

struct TextLine {
    std::size_t firstCluster = 0, endCluster = 0;  // spaces at a break stay outside
    float width = 0;                               // from the first letter to the last
    Vec2 start;                                    // on the baseline
};

// Places in points from the lower left corner of the text. Reused for the next layout, it keeps its memory.
struct TextLayout {
    std::vector<TextLine> lines;
    std::vector<Vec2> pens;  // of each cluster, on the baseline
    float lineHeight = 0;    // with the outline, without the spacing
    Size size;
};

void layOut(const ShapedText& text, const TextStyle& style, TextLayout& result);

}  // namespace engine
