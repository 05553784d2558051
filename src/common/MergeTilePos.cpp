#include "common/MergeTilePos.h"

#include "engine/base/Create.h"
#include "engine/base/Text.h"

MergeTilePos* MergeTilePos::create(int row, int col) { return engine::create<MergeTilePos>(row, col); }

MergeTilePos* MergeTilePos::createWithString(const std::string& text) {
    const std::size_t comma = text.find(',');
    if (comma == std::string::npos) return nullptr;
    return create(engine::parseInt(text.substr(0, comma)), engine::parseInt(text.substr(comma + 1)));
}

bool MergeTilePos::init(int row, int col) {
    row_ = row;
    col_ = col;
    return true;
}
