#pragma once

#include <string>

#include "data/merge/MergeTilePageData.h"
#include "engine/scene/Layer.h"
#include "merge/board/MergeItemNode.h"
#include "ui/SpriteExt.h"

// All items of a page, and what marks their tiles: the selection, coloured grounds, the levels of locked
// areas. It keeps the order in which they are drawn.
//
// An item node is a child of this layer and stands in its map; the board takes it out of each on its own,
// because a node that leaves plays on while its tile is free already.
class MergeItemLayer : public engine::Layer {
public:
    enum LayerZOrder : int {
        kZTileBackground = 0,
        kZSelected = 100000,
        kZItem = 200000,  // plus the number of its sheet: those that share a texture are drawn together
        kZAreaLockTag = 300000,
        kZItemActioning = 400000,
        kZItemSubmitting = 500000,  // on its way to an order
    };
    using ItemNodes = engine::Map<int, MergeItemNode*>;  // by the key of their tile

    static MergeItemLayer* create(MergeTilePageData* page);

    // --- Items. Without a node, each does nothing.
    const ItemNodes& getItemNodes() const { return itemNodes_; }
    MergeItemNode* getItemNode(int row, int col) const;  // null outside the page too
    MergeItemNode* getItemNode(int key) const { return itemNodes_.find(key); }
    void setItemNode(MergeItemNode* node);  // at its own tile
    void removeItemNode(const MergeItemNode* node);
    void removeItemNode(int key) { itemNodes_.erase(key); }
    void removeItemNode(int row, int col);
    void addItemNodeInLayer(MergeItemNode* node);
    engine::Vec2 getTilePosition(int row, int col) const;

    void reorderItemNodeActioning(MergeItemNode* node) { reorderItemNode(node, kZItemActioning); }
    void reorderItemNodeNormal(MergeItemNode* node) { reorderItemNode(node, kZItem); }
    void reorderItemNode(MergeItemNode* node, LayerZOrder zOrder);

    // --- The selection frame
    void showSelected(int row, int col, bool isAnimated);
    void showSelected(bool isAnimated);  // where it was
    void hiddenSelected();

    // --- The ground of a tile; it has one colour at a time
    void showCheckedBg(int row, int col, bool isLight);
    void showRemindBg(int row, int col) { showCheckedBg(row, col, false); }
    void showCookDoneBg(int row, int col);
    void hiddenCheckedBg(int row, int col);
    void hiddenAllCheckedBgs();

    // --- The level at which an area opens
    bool getAreaLockTagWorldPosition(int areaLevel, engine::Vec2& position) const;
    void unlockAreaTag(int areaLevel);

private:
    bool initLayer(MergeTilePageData* page);
    void showAreaLockTags();
    void showTileBg(int row, int col, const std::string& frame);

    engine::Ptr<MergeTilePageData> page_;
    ItemNodes itemNodes_;
    engine::Ptr<SpriteExt> selected_;
    engine::Map<int, SpriteExt*> tileBgs_;       // by the key of their tile
    engine::Map<int, SpriteExt*> areaLockTags_;  // by level
};
