#pragma once

#include <map>
#include <string>

#include "common/MergeTilePos.h"

namespace tandrel2d {
class TDArray;
}

// How a board stands when it is new.
class MergeTilePageCfg : public engine::Ref {
public:
    static MergeTilePageCfg* create(const tandrel2d::TDArray* rows);  // the main board; empty without rows
    // Null without rows or size.
    static MergeTilePageCfg* create(const tandrel2d::TDArray* rows, int width, int height);
    static MergeTilePageCfg* create(const MergeTilePageCfg* other);

    int getMaxTileWidth() const { return width_; }
    int getMaxTileHeight() const { return height_; }
    // By tile key: "item_level", then perhaps the lock and the order level that opens the area.
    const std::map<int, std::string>& getItemCfgs() const { return items_; }

private:
    void read(const tandrel2d::TDArray* rows);

    int width_ = kMergeMaxTileWidth, height_ = kMergeMaxTileHeight;
    std::map<int, std::string> items_;
};
