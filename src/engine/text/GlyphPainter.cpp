/*
 * Turns the outline of a glyph into a picture with two coverages: the glyph alone in alpha, and
 * the glyph with its outline in the colours. The outline is loaded unscaled, brought to size,
 * thickened and shifted; then its bounds are widened for outline and blur, and glyph and stroke
 * are filled into buffers of those same bounds. Blurring and trimming work on the buffers before
 * they are woven into pixels. The shape lives in the face's single glyph slot, so one picture must
 * be finished before the next glyph of that face is loaded.
 */
#include "engine/text/GlyphPainter.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/text/FontFace.h"

namespace engine {
namespace {

// Less than the 2048 pixels of a large atlas page, so a picture that passes fits on an empty one.
constexpr int kLargestSide = 1536;

// Pixels that a shape touches, y upwards.
struct Bounds {
    int left = 0, bottom = 0, right = 0, top = 0;

    int width() const { return right - left; }
    int height() const { return top - bottom; }
    bool isUsable() const {
        return width() > 0 && height() > 0 && width() <= kLargestSide && height() <= kLargestSide;
    }
};

// Takes the box of the control points, which is quick to find and may be somewhat larger than the
// shape. Lower edges round down and upper ones up: from -70 to 130 units becomes -2 to 3, five
// pixels. The clamp at 16384 pixels keeps wild coordinates within an int.
Bounds boundsOf(FT_Outline& outline) {
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    const auto pixel = [](FT_Pos units) {
        constexpr FT_Pos kFar = 64 * 16384;
        return static_cast<int>(std::clamp(units, -kFar, kFar) >> 6);
    };
    return {pixel(box.xMin), pixel(box.yMin), pixel(box.xMax + 63), pixel(box.yMax + 63)};
}

// One byte of coverage a pixel of the bounds.
std::vector<uint8_t> fill(FT_Outline& outline, const Bounds& bounds) {
    // Needs usable bounds, as a negative side would ask for an enormous buffer. It starts at zero
    // because FreeType does not clear the bitmap.
    std::vector<uint8_t> coverage(bounds.width() * static_cast<std::size_t>(bounds.height()));
    // FreeType draws from the bitmap's origin, so the lower left corner of the bounds is moved
    // there. The move is undone below, since the same shape is stroked afterwards.
    FT_Outline_Translate(&outline, -bounds.left * 64L, -bounds.bottom * 64L);
    FT_Bitmap bitmap{};
    bitmap.width = bounds.width();
    bitmap.rows = bounds.height();
    // A positive pitch puts the top row first, as GlyphPicture promises.
    bitmap.pitch = bounds.width();
    bitmap.buffer = coverage.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    FT_Outline_Get_Bitmap(FontFace::library(), &outline, &bitmap);
    FT_Outline_Translate(&outline, bounds.left * 64L, bounds.bottom * 64L);
    return coverage;
}

// The band that a round pen leaves along the glyph's edge.
class Stroke {
public:
    // If a step fails, the outline stays empty and the glyph is painted without one.
    Stroke(FT_Outline& outline, int32_t width) {
        FT_Stroker stroker = nullptr;
        if (FT_Stroker_New(FontFace::library(), &stroker)) return;
        // FreeType takes the width as the pen's radius, so the band reaches that far to both sides
        // of the edge; the inner half lies under the glyph.
        FT_Stroker_Set(stroker, width, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_UInt points = 0, contours = 0;
        // Outlines may count their points in a short, so larger strokes are refused.
        constexpr FT_UInt kMost = std::numeric_limits<short>::max();
        if (!FT_Stroker_ParseOutline(stroker, &outline, false) &&
            !FT_Stroker_GetCounts(stroker, &points, &contours) && points > 0 && points < kMost &&
            contours < kMost &&
            !FT_Outline_New(FontFace::library(), points, static_cast<FT_Int>(contours), &outline_)) {
            outline_.n_points = outline_.n_contours = 0;  // room so far; the export appends
            FT_Stroker_Export(stroker, &outline_);
        }
        FT_Stroker_Done(stroker);
    }
    // Does nothing for an outline that was not allocated, because the zeroed flags do not mark it
    // as owner.
    ~Stroke() { FT_Outline_Done(FontFace::library(), &outline_); }
    // A copy would free the same points twice.
    Stroke(const Stroke&) = delete;
    Stroke& operator=(const Stroke&) = delete;

    FT_Outline& outline() { return outline_; }
    bool isEmpty() const { return outline_.n_points == 0; }

private:
    FT_Outline outline_{};
};

// Three passes of a moving average come close to a Gaussian.
void soften(std::vector<uint8_t>& coverage, int width, int height, float radius) {
    // A radius of 4 pixels gives a reach of 2, so each pass averages five pixels.
    const int reach = std::max(1, static_cast<int>(std::lround(radius / 2)));
    std::vector<uint8_t> line(std::max(width, height));
    const auto average = [&](uint8_t* first, int count, int step) {
        for (int i = 0; i < count; ++i) line[i] = first[i * step];
        int sum = 0;
        for (int i = 0; i < std::min(reach, count); ++i) sum += line[i];
        for (int i = 0; i < count; ++i) {
            if (i + reach < count) sum += line[i + reach];
            if (i - reach > 0) sum -= line[i - reach - 1];
            first[i * step] = static_cast<uint8_t>(sum / (2 * reach + 1));
        }
    };
    for (int pass = 0; pass < 3; ++pass) {
        for (int y = 0; y < height; ++y) average(&coverage[y * width], width, 1);
        for (int x = 0; x < width; ++x) average(&coverage[x], height, width);
    }
}

// Pixels that are covered whole together with their neighbours.
std::vector<uint8_t> innerPixels(const std::vector<uint8_t>& coverage, int width) {
    std::vector<uint8_t> inner(coverage.size());
    const auto row = static_cast<std::size_t>(width);
    // The first and last rows are skipped, as they lack a neighbour above or below, and stay 0. In
    // the side columns a neighbour comes from the next or previous row, which does not matter
    // because the empty edge there is not fully covered.
    for (std::size_t i = row + 1; i + row + 1 < coverage.size(); ++i) {
        const uint8_t least =
            std::min({coverage[i], coverage[i - 1], coverage[i + 1], coverage[i - row], coverage[i + row]});
        inner[i] = least == 255 ? 255 : 0;
    }
    return inner;
}

// The glyph's shape in 1/64 pixel; null when it has none. It belongs to the face until its next glyph.
FT_Outline* loadShape(const GlyphLook& look) {
    const FT_Face face = look.face->outlines();
    // Unscaled, because FreeType's own scaling refuses sizes below a pixel and would need hinting switched
    // off.
    if (FT_Load_Glyph(face, look.glyph, FT_LOAD_NO_SCALE)) return nullptr;
    FT_Outline& outline = face->glyph->outline;
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE || outline.n_points == 0) return nullptr;
    // Font units to 1/64 pixel as a 16.16 number: a size of 20 pixels is 1280, and over 2048 units
    // that makes 0.625, so 1024 units become 640, or 10 pixels.
    const FT_Fixed scale = FT_DivFix(look.size, look.face->getUnitsPerEm());
    const FT_Matrix matrix{scale, 0, 0, scale};
    FT_Outline_Transform(&outline, &matrix);
    if (look.bold) {
        // At 20 pixels this is 46 units. Emboldening makes the shape grow to the right and
        // upwards, so moving it down by half spreads the extra height to both sides; the extra
        // width is left for the label's letter spacing.
        const FT_Pos strength = std::lround(look.size * kBoldExtra);
        FT_Outline_Embolden(&outline, strength);
        FT_Outline_Translate(&outline, 0, -strength / 2);
    }
    if (look.shift != 0) FT_Outline_Translate(&outline, look.shift, 0);
    return &outline;
}

}  // namespace

GlyphPicture paintGlyph(const GlyphLook& look) {
    GlyphPicture picture;
    FT_Outline* const shape = look.face ? loadShape(look) : nullptr;
    if (!shape) return picture;
    Bounds bounds = boundsOf(*shape);
    // Has to come before the widening below, which would give even a shape without area a usable
    // size.
    if (!bounds.isUsable()) return picture;

    // An empty edge keeps neighbours in a texture apart and turned letters smooth.
    const int reach = 1 + (look.outline + 63) / 64 + (look.blur + 63) / 64 + (look.blur > 0 ? 2 : 0);
    bounds = {bounds.left - reach, bounds.bottom - reach, bounds.right + reach, bounds.top + reach};
    if (!bounds.isUsable()) return picture;
    std::vector<uint8_t> glyph = fill(*shape, bounds);
    std::vector<uint8_t> whole = glyph;
    if (look.outline > 0) {
        Stroke stroke(*shape, look.outline);
        if (!stroke.isEmpty()) {
            const std::vector<uint8_t> band = fill(stroke.outline(), bounds);
            // The band adds to what the glyph leaves uncovered, so the sum stays within 255: a
            // glyph of 128 and a band of 200 give 128 + 99 = 227.
            for (std::size_t i = 0; i < whole.size(); ++i)
                whole[i] = static_cast<uint8_t>(glyph[i] + band[i] * (255 - glyph[i]) / 255);
        }
    }
    if (look.blur > 0) {
        soften(whole, bounds.width(), bounds.height(), static_cast<float>(look.blur) / 64);
        // Blurred, glyph and outline are one soft shape, and alpha gets the same values as the
        // colours.
        glyph = whole;
    }
    // Comes after the blur, so that alpha keeps only pixels still fully covered once the edge is
    // soft.
    if (look.isUnderText) glyph = innerPixels(glyph, bounds.width());

    picture.left = bounds.left;
    picture.top = bounds.top;
    picture.width = bounds.width();
    picture.height = bounds.height();
    picture.pixels.reserve(whole.size() * 4);
    for (std::size_t i = 0; i < whole.size(); ++i)
        picture.pixels.insert(picture.pixels.end(), {whole[i], whole[i], whole[i], glyph[i]});
    return picture;
}

}  // namespace engine
