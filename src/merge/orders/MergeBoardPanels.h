#pragma once

#include "merge/orders/MergeLiveOpsPanel.h"
#include "ui/SpriteExt.h"
#include "ui/UISpineAnimation.h"

class MergeItemData;

// The panels of the strip that belong to the merge game itself.

// The player can pay the restaurant's next step.
class MergeBuildingPanel : public MergeLiveOpsPanel {
public:
    static MergeBuildingPanel* create(const Callback& callback);
    static engine::Node* createIcon();  // a hammer that beats now and then

private:
    bool initPanel(const Callback& callback);
};

// The next of the items that wait for a place on the board.
class MergeTempInventoryPanel : public MergeLiveOpsPanel {
public:
    static MergeTempInventoryPanel* create(const Callback& callback);
    ~MergeTempInventoryPanel() override;

    void updatePanel(bool animated) override;
    engine::Vec2 getReminderPosition() override;

private:
    bool initPanel(const Callback& callback);
    void createArrow();
    void showItem(MergeItemData* item);  // null: none
    void showItemAnimation(int fileID, bool isMirrored);
    void showItemSprite(const MergeItemData* item);
    void removeItemAnimation();

    engine::Ptr<SpriteExt> arrow_, sprite_;    // the sprite is null until it is first shown
    engine::Ptr<UISpineAnimation> animation_;  // of an item that moves; lent by the loader
};
