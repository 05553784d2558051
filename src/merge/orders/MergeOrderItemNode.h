#pragma once

#include "config/MergeOrderItem.h"
#include "merge/board/MergeItemReminder.h"
#include "ui/MenuItemSpriteExt.h"
#include "ui/SpriteExt.h"
#include "ui/UISpineAnimation.h"

// One thing that a customer asks for, with a mark when it cooks or waits in its cookware. It shows
// what the player has of it.
class MergeOrderItemNode : public MenuItemSpriteExt {
public:
    static MergeOrderItemNode* create(MergeOrderItem* item, float scale);  // null without an item

    MergeOrderItem* getOrderItem() const { return item_; }
    ItemID getItemID() const { return item_->getItemID(); }
    int getItemLevel() const { return item_->getItemLevel(); }
    int getRequiredCount() const { return item_->getRequiredCount(); }

    bool updateStatus(bool isOrderPresent);  // true when its need has changed
    void showReminder(int itemIndex, ItemReminderType type);

private:
    bool initNode(MergeOrderItem* item, float scale);
    void updateNewIcon();
    void showBackground(const char* frame);
    void showCookingIcon(bool isShown);
    void showCookDoneIcon(bool isShown);

    engine::Ptr<MergeOrderItem> item_;
    engine::Ptr<SpriteExt> background_;
    const char* shownBackground_ = nullptr;
    bool isMissing_ = true;
    engine::Ptr<UISpineAnimation> cooking_;  // these three are null until they are first shown
    engine::Ptr<SpriteExt> cookDone_, newIcon_;
    engine::Ptr<MergeItemReminder> reminder_;
};
