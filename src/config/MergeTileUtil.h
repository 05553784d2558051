#pragma once

#include "common/MergeTilePos.h"
#include "engine/base/Geometry.h"

// From tiles to their saved keys and to points of a page, and back. A page's origin is its lower left corner.
class MergeTileUtil {
public:
    static int getTilePosKey(int row, int col);
    static void decodeTilePosKey(int key, int& row, int& col);

    static engine::Vec2 getTilePosition(int row, int col, int width, int height);  // the tile's centre
    // A point outside the page gives a tile outside the page.
    static MergeTilePos* getTilePos(engine::Vec2 point, int width, int height);
};
