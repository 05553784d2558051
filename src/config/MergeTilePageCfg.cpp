/*
 * Reads the starting layout of a board into a map from tile key to item text. The create functions
 * differ in where the size comes from: the default, the arguments or another page.
 */
#include "config/MergeTilePageCfg.h"

#include "config/MergeTileUtil.h"
#include "config/Tables.h"
#include "engine/base/Create.h"
#include "engine/base/Text.h"

using namespace engine;
using namespace tandrel2d;

MergeTilePageCfg* MergeTilePageCfg::create(const TDArray* rows) {
    const Ptr<MergeTilePageCfg> page = make<MergeTilePageCfg>();
    page->read(rows);
    return pooled(page);
}

MergeTilePageCfg* MergeTilePageCfg::create(const TDArray* rows, int width, int height) {
    if (!rows || width < 1 || height < 1) return nullptr;
    const Ptr<MergeTilePageCfg> page = make<MergeTilePageCfg>();
    // The size must be set before read, which uses it to decide which rows and columns belong to
    // the board.
    page->width_ = width;
    page->height_ = height;
    page->read(rows);
    return pooled(page);
}

// The copy has its own item map; other must not be null.
MergeTilePageCfg* MergeTilePageCfg::create(const MergeTilePageCfg* other) {
    return pooled(make<MergeTilePageCfg>(*other));
}

void MergeTilePageCfg::read(const TDArray* rows) {
    for (const TDDictionary* cells : tableRows(rows)) {
        // The table counts rows and columns from 1, tiles from 0: column "1" of Row 1 lands on
        // tile (0, 0). Empty cells get no entry.
        const int row = cells->tryToGetIntValue("Row");
        if (row < 1 || row > height_) continue;
        for (int col = 1; col <= width_; ++col)
            if (const std::string& item = tableText(cells, toText(col)); !item.empty())
                items_[MergeTileUtil::getTilePosKey(row - 1, col - 1)] = item;
    }
}
