#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/merge/MergeItemData.h"
#include "engine/base/Geometry.h"
#include "merge/board/MergeItemReminder.h"

class MergeItemNode;
class Reward;
enum TAPayScene : int;

// A hint of the merge scene that floats up and fades.
enum TipType : int {
    kTipBoardFull = 1,
    kTipRecharging = 2,
    kTipOpening = 3,
    kTipNewItem = 4,
    kTipLocked = 7,
    kTipInventoryFull = 8,
    kTipCannotStore = 9,
    kTipNobodyRests = 10,
};

// What a board asks of the screen around it. A host overrides what it cares for; it is set before the board's
// first call and outlives it. Points are places in the world.
class MergeBoardHost {
public:
    // --- What the player lacks
    virtual void onOutOfEnergy() {}
    virtual void onOutOfDiamond(TAPayScene scene) {}

    // --- The item's information; null when nothing is selected
    virtual void onUpdateItemInfoPanel(MergeItemNode* node) {}

    // --- What leaves the board
    virtual void onCollectItemAction(Reward* reward, engine::Vec2 from, float delay) {}
    virtual bool isCanCollectItem(MergeItemData* item) { return true; }
    virtual void onEnergyUsedByProduce(engine::Vec2 from) {}  // it has won an item of the mini-merge event
    virtual void runEnergyReturnAction(engine::Vec2 from) {}  // it cost less than announced
    virtual void checkFlambeMode() {}

    // --- The board of a live event
    virtual void onCollectLiveOpsItemAction(Reward* reward, engine::Vec2 from) {}
    virtual bool onDidUnlockNewItem(MergeItemNode* node, float delay) { return false; }  // false: a tip shows
    virtual void onRunUnlockAnimation(int row, int col, ItemLockedLevel lockedLevel) {}

    // --- The inventory's button; an empty rectangle takes nothing
    virtual engine::Rect onGetInventoryRect() { return {}; }
    virtual void onPushItemToInventory() {}
    virtual void onShowInventoryHint() {}
    virtual void onHiddenInventoryHint() {}
    virtual void onUpdateTempInventoryPanel() {}

    // --- Hints that the screen shows
    virtual bool canShowHint() { return true; }
    virtual bool canShowOrderSubmitHint() { return false; }
    virtual void onShowOrderSubmitHint() {}
    virtual void onHiddenOrderSubmitHint() {}
    virtual bool canShowBuildButtonHint() { return false; }
    virtual void onShowBuildButtonHint() {}
    virtual void onHiddenBuildButtonHint() {}
    virtual bool canShowTempInventoryHint() { return false; }
    virtual void onShowTempInventoryHint() {}
    virtual void onHiddenTempInventoryHint() {}
    virtual bool canShowCookHint() { return false; }
    virtual void onShowCookHint() {}
    virtual void onShowTakeOutHint(MergeItemNode* cookware) {}
    virtual void showClickHint(MergeItemNode* node) {}
    virtual void showDragHint(MergeItemNode* from, MergeItemNode* to) {}
    virtual void onShowInventoryButtonHint() {}
    virtual void onHiddenClickHint() {}  // of these five

    // --- Guides: what they let the player do, and what they wait for
    virtual bool isGuideShowing() { return false; }
    virtual bool canTouchBeganAt(int row, int col) { return true; }
    virtual bool canTouchEndedAt(int row, int col) { return true; }
    virtual bool canTouchEndedAtInventory() { return true; }
    virtual void onGuideDidMergeItem() {}
    virtual void onGuideDidProduceItem() {}
    virtual void onGuideDidAddIngredient() {}
    virtual void onGuideDidUseClockItem() {}
    virtual void onCheckChargeGuide() {}
    virtual void onCheckProduceGuide() {}
    virtual void onCheckCookDoneGuide() {}
    virtual void onProduceCoolDownFinished(MergeItemNode* node) {}

    // --- Tips, panels, reminders and windows
    virtual void showTip(TipType type, engine::Vec2 at) {}
    static std::string tipText(TipType type);
    virtual void showItemTipPanel(MergeItemNode* node) {}
    virtual void hiddenItemTipPanel(MergeItemNode* node) {}  // when it is about this item
    virtual void showItemCookPanel(MergeItemNode* node) {}
    virtual void hiddenItemCookPanel() {}
    virtual void showItemReminder(MergeItemNode* node, int itemIndex, ItemReminderType type) {}
    virtual void hiddenItemReminder() {}
    virtual void showOrderMatchReminder(int itemIndex, const std::vector<int>& dishes) {}
    virtual void showOrderNeedReminder(int itemIndex, const std::vector<int>& dishes) {}
    virtual bool checkClockSale(MergeItemNode* node) { return false; }  // true: it is shown
    virtual void onShowItemChangeEnsureAlert(MergeItemNode* node) {}    // on consent it changes the item

    // --- Questions. False: it can't be asked now, and no answer will come.
    virtual bool askToUseItem(MergeItemData* tool, MergeItemData* target, std::function<void(bool)> answer) {
        return false;
    }
    virtual bool askToChoose(MergeItemData* choice, std::function<void(const MergeItemData*)> chosen) {
        return false;
    }

protected:
    ~MergeBoardHost() = default;
};
