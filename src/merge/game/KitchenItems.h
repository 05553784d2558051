#pragma once

#include <functional>

#include "merge/board/MergeItemReminder.h"

class EnsureAlert;
class ItemInfoPanel;
class MergeGameLayer;
class MergeItemCookPanel;
class MergeItemNode;
class MergeItemPanel;
class MergeItemTipPanel;
class VideoAdDelegate;

// What the kitchen says and offers about its board's items: the item bar with its questions, panels and
// reminders above an item, and the videos that shorten a wait.
class KitchenItems {
public:
    explicit KitchenItems(MergeGameLayer& kitchen);
    ~KitchenItems();

    // Both once there is a board; the screen places the bar.
    ItemInfoPanel* createItemInfoPanel();
    void createVideo();
    void listenToVideos();  // from the screen's entering on

    ItemInfoPanel* getItemPanel() const { return itemPanel_; }
    // Null unless they are open.
    MergeItemTipPanel* getTipPanel() const { return tipPanel_; }
    MergeItemCookPanel* getCookPanel() const { return cookPanel_; }

    void onUpdateItemInfoPanel(MergeItemNode* node);
    void onShowItemChangeEnsureAlert(MergeItemNode* node);

    void showItemTipPanel(MergeItemNode* node);
    void hiddenItemTipPanel(MergeItemNode* node);
    void showItemCookPanel(MergeItemNode* node);
    void hiddenItemCookPanel();
    void showItemReminder(MergeItemNode* node, int itemIndex, ItemReminderType type);
    void hiddenItemReminder();
    void hidePanels();  // and reminders, above whatever item

private:
    void onShowItemInfo(ItemID itemID, int itemLevel);
    void onShowBreakBubbleAlert(MergeItemNode* node);
    void onStartCook(MergeItemNode* cookware);
    void onShowCancelCookAlert(MergeItemNode* cookware);
    // Acts on consent, when the item still lies there as it was.
    void ask(EnsureAlert* question, MergeItemNode* node, std::function<void(MergeItemNode*)> act);
    bool watchVideo(MergeItemNode* node);  // which frees it, or refills it; false when none starts
    void showAbove(const MergeItemNode* node, MergeItemPanel* panel, engine::Vec2 lift, int zOrder);

    MergeGameLayer& kitchen_;
    engine::Ptr<ItemInfoPanel> itemPanel_;
    engine::Ptr<MergeItemTipPanel> tipPanel_;  // these two while they are open
    engine::Ptr<MergeItemCookPanel> cookPanel_;
    engine::Vector<MergeItemReminder*> reminders_;
    engine::Ptr<VideoAdDelegate> video_;
};
