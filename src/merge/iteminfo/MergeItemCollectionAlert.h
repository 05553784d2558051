#pragma once

#include <map>

#include "engine/base/Map.h"
#include "framework/view/TDTableLayer.h"
#include "merge/iteminfo/MergeItemCollectionCell.h"
#include "ui/AlertBoard.h"

// The book of all items that the player has found; each one pays a small reward.
class MergeItemCollectionAlert : public AlertBoard, public tandrel2d::TDTableLayerDataSource {
public:
    static MergeItemCollectionAlert* create() { return createAlert<MergeItemCollectionAlert>(); }
    MergeItemCollectionAlert();

    bool createView() override;
    void switchItemCategory(ItemCategoryID category);

    unsigned int tableLayerNumberOfRows(tandrel2d::TDTableLayer* table) override;
    tandrel2d::TDTableLayerCell* tableLayerCellForRow(tandrel2d::TDTableLayer* table,
                                                      unsigned int row) override;
    float tableLayerHeightForRow(tandrel2d::TDTableLayer* table, unsigned int row) override;

private:
    void createTables();
    void createTable();
    int findReward() const;  // the nearest row to the last claim, -1 for none
    void scrollToNextReward(float seconds);
    void onShowClaimReward(engine::Vec2 from, Reward* reward, ItemID itemID);

    engine::Vector<MergeItemCategoryNode*> tabs_;
    engine::Ptr<engine::Node> page_;
    engine::Map<int, tandrel2d::TDTableLayer*> tables_;  // by category, made when it is first chosen
    ItemCategoryID category_ = kCategoryNone;
    std::map<int, std::vector<ItemID>> items_;  // by category too: a hidden table may still be scrolling
    ItemID lastClaimed_ = 0;
};
