/*
 * Packs the wanted frames of a sheet into a smaller one, first as numbers, then as pixels. The
 * layout empties the unseen frames and tries the rest in one row and in one column. The copying
 * pairs both sheets' frames by index, so emptied frames must keep their place in the list.
 */
#include "engine/draw/SheetCut.h"

#include <algorithm>

#include "engine/draw/Image.h"

namespace engine {
namespace {

constexpr int kBorder = 1;  // pixels around a frame that its smoothed edge reaches

bool isEmpty(const SheetFrame& frame) { return frame.width == 0 || frame.height == 0; }

// Sets all in a row or in a column, from the corner of the texture.
void arrange(Sheet& sheet, bool inRow) {
    // The sides start at 1, so a sheet of nothing but empty frames still has a pixel. In a row,
    // frames of 10 x 20 and 5 x 8 get x = 2 and x = 14, and the sheet becomes 20 x 22.
    sheet.width = sheet.height = 1;
    for (SheetFrame& frame : sheet.frames) {
        frame.x = frame.y = 0;
        if (isEmpty(frame)) continue;
        frame.x = (inRow ? sheet.width : 0) + kBorder;
        frame.y = (inRow ? 0 : sheet.height) + kBorder;
        sheet.width = std::max(sheet.width, frame.x + frame.textureWidth() + kBorder);
        sheet.height = std::max(sheet.height, frame.y + frame.textureHeight() + kBorder);
    }
}

}  // namespace

Sheet withoutFrames(const Sheet& whole, std::span<const std::string_view> unseen) {
    Sheet row = whole;
    for (SheetFrame& frame : row.frames)
        if (std::ranges::count(unseen, frame.name)) frame.width = frame.height = 0;
    Sheet column = row;
    arrange(row, true);
    arrange(column, false);
    // In a column the same two frames need 12 x 33, which is 396 pixels against 440, so the column
    // is taken, as it is in a tie.
    return row.width * row.height < column.width * column.height ? row : column;
}

bool cutOut(const Sheet& whole, const Image& from, const Sheet& part, Image& into) {
    if (from.getWidth() != whole.width || from.getHeight() != whole.height) return false;
    if (!into.init(part.width, part.height)) return false;
    into.setHasAlpha(from.hasAlpha());
    std::ranges::fill(into.pixels(), uint8_t(0));
    for (std::size_t i = 0; i < part.frames.size(); ++i) {
        const SheetFrame &source = whole.frames[i], &target = part.frames[i];
        if (isEmpty(target)) continue;
        // The border is copied only as far as the source has pixels: for a frame at x = 0 `left`
        // is 0, and the target keeps its zeros there.
        const int left = std::min(source.x, kBorder);
        const int right = std::min(source.x + source.textureWidth() + kBorder, whole.width);
        const int top = std::min(source.y, kBorder);
        const int bottom = std::min(source.y + source.textureHeight() + kBorder, whole.height);
        for (int y = source.y - top; y < bottom; ++y) {
            const std::size_t first = std::size_t(y) * whole.width + source.x - left;
            const std::size_t place = std::size_t(target.y + y - source.y) * part.width + target.x - left;
            std::ranges::copy(from.pixels().subspan(4 * first, 4 * (right - source.x + left)),
                              into.pixels().subspan(4 * place).begin());
        }
    }
    return true;
}

}  // namespace engine
