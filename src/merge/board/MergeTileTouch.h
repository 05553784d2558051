#pragma once

#include "common/MergeTilePos.h"
#include "engine/input/Event.h"
#include "merge/board/MergeItemNode.h"

// The one touch that the board follows: where it began, on which item, and what has become of it. While there
// is one, other fingers are ignored.
class MergeTileTouch : public engine::Ref {
public:
    engine::Touch* getTouch() const { return touch_; }
    void setTouch(engine::Touch* touch) { touch_ = touch; }
    MergeItemNode* getItemNode() const { return itemNode_; }
    void setItemNode(MergeItemNode* node) { itemNode_ = node; }

    // Where it began, and where it was seen last: points of the board.
    engine::Vec2 getTouchPosition() const { return touchPosition_; }
    void setTouchPosition(engine::Vec2 position) { touchPosition_ = position; }
    engine::Vec2 getLastTouchPosition() const { return lastTouchPosition_; }
    void setLastTouchPosition(engine::Vec2 position) { lastTouchPosition_ = position; }
    MergeTilePos* getTouchTilePos() const { return touchTilePos_; }
    void setTouchTilePos(MergeTilePos* tile) { touchTilePos_ = tile; }
    bool isInTile(const MergeTilePos* tile) const { return touchTilePos_ && touchTilePos_->isEqual(tile); }
    bool isInTile(int row, int col) const { return touchTilePos_ && touchTilePos_->isEqual(row, col); }

    bool getDoubleTouch() const { return isDoubleTouch_; }  // it began on the selected item
    void setDoubleTouch(bool isDoubleTouch) { isDoubleTouch_ = isDoubleTouch; }
    bool getDidMoving() const { return didMove_; }  // far enough for a drag
    void setDidMoving(bool didMove) { didMove_ = didMove; }

private:
    engine::Ptr<MergeItemNode> itemNode_;
    engine::Ptr<engine::Touch> touch_;
    engine::Ptr<MergeTilePos> touchTilePos_;
    engine::Vec2 touchPosition_, lastTouchPosition_;
    bool isDoubleTouch_ = false;
    bool didMove_ = false;
};
