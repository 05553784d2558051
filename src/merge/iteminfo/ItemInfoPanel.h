#pragma once

#include <functional>

#include "common/Types.h"
#include "data/merge/MergeTilePageData.h"
#include "merge/board/MergeItemNode.h"
#include "ui/MenuItemSpriteExt.h"

// The bar under the board: tells about the selected item and offers what can be done with it. It changes no
// data itself: the screen around it does, through the call-backs.
class ItemInfoPanel : public engine::Node {
public:
    static ItemInfoPanel* create(MergeTilePageData* page) { return engine::makePooled<ItemInfoPanel>(page); }
    explicit ItemInfoPanel(MergeTilePageData* page);  // without a page nothing is free

    using ItemCallback = std::function<void(MergeItemNode*)>;
    ItemCallback deleteItemCallback, sellItemCallback, openItemCallback, breakBubbleCallback;
    std::function<bool(MergeItemNode*)> undoItemCallback;  // false: the item stays sold
    std::function<void(ItemID, int)> showItemInfoCallback;
    std::function<void(MergeItemNode*, MergeItemData*, engine::Vec2)> returnIngredientCallback;
    ItemCallback startCookCallback, cancelCookCallback, skipCookingCallback;
    std::function<bool(MergeItemNode*)> skipCoolDownCallback;  // true when it was paid
    ItemCallback videoSkipCallback;
    std::function<bool()> showVideoAdCallback;
    std::function<void()> checkVideoAdStatusCallback;
    std::function<void()> freeRefillGuideCallback;  // a generator could be refilled for nothing

    void updatePanel(MergeItemNode* node);  // the selected item, or null
    void reload();                          // after every change of the selected item
    void setEnabled(bool enabled);
    bool isCurrentItemNode(const MergeItemNode* node) const { return node && node == node_; }

    // --- For guides: the two buttons are lifted into their overlay. Null until they were first shown.
    MenuItemSpriteExt* getSkipButton() const;
    MenuItemSpriteExt* getSkipCoolDownButton() const;
    void restoreSkipButton();  // when a guide has left it elsewhere
    void restoreSkipCoolDownButton();
    bool canGuideCookIngredients() const;
    bool canGuideSpeedUpCook() const;
    bool canGuideSkipCoolDown() const;

    // --- The video that refills a generator
    void onUpdateVideoAdStatus();
    bool onVideoAdDidCompleted();  // false when the panel had not offered it

private:
    engine::Ptr<MergeTilePageData> page_;
    engine::Ptr<MergeItemNode> node_;
};
