#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "framework/sprite/TDSpriteFrameManager.h"
#include "merge/board/MergeTilePageLayer.h"

// A board alone on the screen. It listens to its own touches; this host counts what it asks for, by the name
// of the operation, and answers its questions.
class BoardStand : public engine::Layer, public MergeBoardHost {
public:
    struct Spot {
        ItemID itemID;
        int itemLevel;
        ItemLockedLevel lock = kItemUnlocked;
        bool isInBubble = false;
    };

    static BoardStand* create(MergeTilePageData* page);
    static void clear(MergeTilePageData* page);
    // From the upper left corner, row by row; an empty tile for item 0.
    static void fill(MergeTilePageData* page, const std::vector<Spot>& spots);
    static const std::vector<Spot>& samples();  // some of every kind of item

    MergeTilePageLayer* board() const { return board_; }
    int heard(const std::string& operation) { return heard_[operation]; }
    void forget() { heard_.clear(); }

    // --- What it answers
    engine::Rect inventoryButton;
    std::optional<bool> consent = true;      // to a tool; none: the question stays open
    std::function<void(bool)> openQuestion;  // of a tool
    int choice = 0;
    bool isGuided = false;  // a guide lets no item be touched
    bool canAsk = true;

    void onOutOfEnergy() override { hear("onOutOfEnergy"); }
    void onOutOfDiamond(TAPayScene) override { hear("onOutOfDiamond"); }
    void onUpdateItemInfoPanel(MergeItemNode*) override { hear("onUpdateItemInfoPanel"); }
    void onCollectItemAction(Reward*, engine::Vec2, float) override { hear("onCollectItemAction"); }
    void onCollectLiveOpsItemAction(Reward*, engine::Vec2) override { hear("onCollectLiveOpsItemAction"); }
    void runEnergyReturnAction(engine::Vec2) override { hear("runEnergyReturnAction"); }
    void onRunUnlockAnimation(int, int, ItemLockedLevel) override { hear("onRunUnlockAnimation"); }
    engine::Rect onGetInventoryRect() override { return inventoryButton; }
    void onPushItemToInventory() override { hear("onPushItemToInventory"); }
    void onShowInventoryHint() override { hear("onShowInventoryHint"); }
    void onUpdateTempInventoryPanel() override { hear("onUpdateTempInventoryPanel"); }
    void showClickHint(MergeItemNode*) override { hear("showClickHint"); }
    bool canTouchBeganAt(int, int) override { return !isGuided; }
    bool canTouchEndedAt(int, int) override { return !isGuided; }
    void onGuideDidMergeItem() override { hear("onGuideDidMergeItem"); }
    void onGuideDidProduceItem() override { hear("onGuideDidProduceItem"); }
    void onCheckCookDoneGuide() override { hear("onCheckCookDoneGuide"); }
    void showTip(TipType type, engine::Vec2 at) override { hear("showTip" + std::to_string(type)); }
    void showItemTipPanel(MergeItemNode*) override { hear("showItemTipPanel"); }
    void showItemCookPanel(MergeItemNode*) override { hear("showItemCookPanel"); }
    void showItemReminder(MergeItemNode*, int, ItemReminderType) override { hear("showItemReminder"); }
    void showOrderMatchReminder(int, const std::vector<int>& dishes) override {
        if (!dishes.empty()) hear("showOrderMatchReminder");
    }
    void showOrderNeedReminder(int, const std::vector<int>&) override { hear("showOrderNeedReminder"); }
    void onShowItemChangeEnsureAlert(MergeItemNode*) override { hear("onShowItemChangeEnsureAlert"); }
    bool askToUseItem(MergeItemData* tool, MergeItemData* target, std::function<void(bool)> answer) override;
    bool askToChoose(MergeItemData* choice, std::function<void(const MergeItemData*)> chosen) override;

protected:
    bool initStand(MergeTilePageData* page);
    void hear(const std::string& operation) { ++heard_[operation]; }

private:
    void followChanges(float);

    unsigned shownChanges_ = 0;
    tandrel2d::TDSpriteFrameLoader sheets_;
    engine::Ptr<MergeTilePageLayer> board_;
    std::map<std::string, int> heard_;
};
