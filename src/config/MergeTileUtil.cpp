/*
 * Converts between tiles, their integer keys and points on a page, with the tile size taken from
 * MergeConfig.
 */
#include "config/MergeTileUtil.h"

#include <cmath>

#include "config/MergeConfig.h"
#include "engine/base/Number.h"

using namespace engine;

namespace {

constexpr int kKeyRow = MergeTilePos::kKeyRow;

float tileSize() { return MergeConfig::shareInstance()->getTileSize(); }

}  // namespace

int MergeTileUtil::getTilePosKey(int row, int col) { return row * kKeyRow + col; }

// Undoes getTilePosKey, provided the row is not negative and the column lies from 0 to kKeyRow -
// 1.
void MergeTileUtil::decodeTilePosKey(int key, int& row, int& col) {
    row = key / kKeyRow;
    col = key - row * kKeyRow;
}

Vec2 MergeTileUtil::getTilePosition(int row, int col, int width, int height) {
    const float size = tileSize();
    // Rows count down from the top while y grows upwards. With size 100 and height 9, tile (0, 0)
    // is centred at (50, 850).
    return {size * (col + 0.5f), size * (height - row - 0.5f)};
}

MergeTilePos* MergeTileUtil::getTilePos(Vec2 point, int width, int height) {
    // floor keeps a point just left of the page in column -1; a plain cast would pull it into
    // column 0.
    const float size = tileSize();
    return MergeTilePos::create(saturate<int>(std::floor((size * height - point.y) / size)),
                                saturate<int>(std::floor(point.x / size)));
}
