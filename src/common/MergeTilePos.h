#pragma once

#include <string>

#include "engine/base/Ref.h"

inline constexpr int kMergeMaxTileWidth = 7;   // columns of the main board
inline constexpr int kMergeMaxTileHeight = 9;  // rows of the main board

// A tile of a board page. Rows grow downwards from the top, columns to the right.
class MergeTilePos : public engine::Ref {
public:
    static constexpr int kKeyRow = 2 * kMergeMaxTileWidth;  // from the key of one row to the next

    static MergeTilePos* create(int row, int col);
    static MergeTilePos* createWithString(const std::string& text);  // "row,column"; null without a comma

    bool init() { return init(0, 0); }
    bool init(int row, int col);

    virtual int getRow() const { return row_; }
    virtual void setRow(int row) { row_ = row; }
    virtual int getCol() const { return col_; }
    virtual void setCol(int col) { col_ = col; }

    // The number under which pages store their items, also in saves: one factor for boards of every width.
    int getTilePosKey() const { return row_ * kKeyRow + col_; }

    bool isEqual(const MergeTilePos* other) const { return other && isEqual(other->row_, other->col_); }
    bool isEqual(int row, int col) const { return row_ == row && col_ == col; }

private:
    int row_ = 0, col_ = 0;
};
