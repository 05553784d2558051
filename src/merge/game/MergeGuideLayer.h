#pragma once

#include <functional>
#include <map>
#include <vector>

#include "data/merge/MergeGuideManager.h"
#include "merge/game/GuideBaseLayer.h"
#include "ui/LiftedNode.h"

class MergeItemData;
class MergeItemNode;

// A control that a step lets the player use. The overlay lifts it above its shade and gives it back at the
// end.
struct GuideTarget {
    engine::Node* control = nullptr;  // null: there is none, and the guide ends
    engine::Node* point = nullptr;    // what the hand taps, when not the middle of the control
    MergeItemNode* item = nullptr;    // on the board, lit together with it
};

// Leads the player through the steps of a guide. It knows no screen: its host answers where things are, tells
// it what the player does, and removes it at its end. Whatever a step does not find ends the guide; from what
// goes while the player looks at it, it steps back and can come again.
class MergeGuideLayer : public GuideBaseLayer {
public:
    static MergeGuideLayer* create(MergeGuideData* guide, float scale);  // null without a guide
    MergeGuideLayer(MergeGuideData* guide, float scale);

    MergeGuideData* getGuideData() const { return guide_; }
    // Where the speech bubble stands when nothing is lit.
    void setGuideInfoPositionX(float x) { infoPosition_.x = x; }
    void setGuideInfoPositionY(float y) { infoPosition_.y = y; }

    void startGuide();
    void showNextGuideStep();
    void endGuide() { leave(true); }
    bool isLearnt() const { return isLearnt_; }  // once it has ended: else it has only stepped back

    // --- What the host answers. Only what its guides need.
    std::function<void(MergeGuideID)> endGuideCallback;
    std::function<engine::Vec2(int row, int col)> tilePositionCallback;  // the middle, in the overlay
    std::function<MergeItemNode*(int row, int col)> itemNodeCallback;
    std::function<engine::Node*()> inventoryItemCallback;  // its button, which stays where it is
    std::function<engine::Node*()> itemInfoPanelCallback;  // the bubble stands beside it
    std::function<engine::Node*()> subjectCallback;        // lit while the bubble only speaks of it, or null
    std::function<bool()> canGoOnCallback;                 // whether the player can do what it asks for

    std::function<GuideTarget(int orderID)> maskOrderPanelCallback, maskOrderItemPanelCallback;
    std::function<GuideTarget()> maskBuildingPanelCallback, maskTempInventoryPanelCallback,
        maskFlambeModePanelCallback, maskInventoryItemCallback, maskShopItemCallback,
        maskEnergyBoostItemCallback, maskMergeButtonCallback, maskTaskAlertButtonCallback,
        maskItemInfoPanelCallback, maskCookPanelCallback, maskSpeedUpCookCallback, maskSkipCoolDownCallback,
        maskFreeEnergyItemCallback, maskStoreDailyBoxCallback;

    // --- What is lifted now, else null
    engine::Node* getMaskOrderPanel() const { return lifted(&maskOrderPanelCallback); }
    engine::Node* getMaskBuildingPanel() const { return lifted(&maskBuildingPanelCallback); }
    engine::Node* getMaskTempInventoryPanel() const { return lifted(&maskTempInventoryPanelCallback); }
    engine::Node* getMaskFlambeModePanel() const { return lifted(&maskFlambeModePanelCallback); }
    engine::Node* getMaskInventoryItem() const { return lifted(&maskInventoryItemCallback); }
    engine::Node* getMaskShopItem() const { return lifted(&maskShopItemCallback); }
    engine::Node* getMaskEnergyBoostItem() const { return lifted(&maskEnergyBoostItemCallback); }
    engine::Node* getMaskMergeButton() const { return lifted(&maskMergeButtonCallback); }
    engine::Node* getMaskTaskAlertButton() const { return lifted(&maskTaskAlertButtonCallback); }
    engine::Node* getMaskItemInfoPanel() const { return lifted(&maskItemInfoPanelCallback); }
    engine::Node* getMaskCookPanel() const { return lifted(&maskCookPanelCallback); }
    engine::Node* getMaskSpeedUpCook() const { return lifted(&maskSpeedUpCookCallback); }
    engine::Node* getMaskSkipCoolDown() const { return lifted(&maskSkipCoolDownCallback); }
    engine::Node* getMaskFreeEnergyItem() const { return lifted(&maskFreeEnergyItemCallback); }
    engine::Node* getMaskStoreDailyBoxCell() const { return lifted(&maskStoreDailyBoxCallback); }

    // --- What the board may do meanwhile
    bool canTouchBeganAt(int row, int col) const { return guide_->canTouchBeganAt(row, col); }
    bool canTouchEndedAt(int row, int col) const { return guide_->canTouchEndedAt(row, col); }
    bool canTouchEndedAtInventory() const;
    bool isCanCollectItem(MergeItemData* item) const { return false; }

    // --- What the player has done
    void didMergeItem() {
        endGuideOneOf({kGuideMerge, kGuideMergeAgain, kGuideMergeGarden, kGuideMergeHarvest, kGuideMergePair,
                       kGuideMergeCounter});
    }
    void didProduceItem() { endGuideOneOf({kGuideHarvest, kGuideHarvestAgain, kGuideCrate, kGuideTakeDish}); }
    void didAddIngredient() { endGuideOneOf({kGuideAddIngredient}); }
    void didUseClockItem() { endGuideOneOf({kGuideUseClock}); }
    void didPushItemToInventory() { endGuideOneOf({kGuideBoardFull}); }
    void didSubmitOrder() { endGuideOf(&maskOrderPanelCallback); }
    void didClickOrderItemNode();
    void didClickBuildingPanel() { endGuideOf(&maskBuildingPanelCallback); }
    void didClickTempInventoryPanel() { endGuideOf(&maskTempInventoryPanelCallback); }
    void didClickFlambeModePanel() { endGuideOf(&maskFlambeModePanelCallback); }
    void didClickInventoryItem() { endGuideOf(&maskInventoryItemCallback); }
    void didClickShopItem() { endGuideOf(&maskShopItemCallback); }
    void didClickEnergyBoostItem();  // the next step follows
    void didClickTaskAlertButton() { endGuideOf(&maskTaskAlertButtonCallback); }
    void didClickCookButton() { endGuideOf(&maskCookPanelCallback); }
    void didClickSpeedUpCook() { endGuideOf(&maskSpeedUpCookCallback); }
    void didClickSkipCoolDown() { endGuideOf(&maskSkipCoolDownCallback); }
    void didClickFreeEnergy() { endGuideOf(&maskFreeEnergyItemCallback); }
    void didClickStoreDailyBox() { endGuideOf(&maskStoreDailyBoxCallback); }
    void didCookwareCookDone();
    void didProduceCoolDownFinished();

    void cleanup() override;
    bool letsTouch(const engine::Node& control) const override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;

protected:
    void tapToContinueAction(engine::Ref* sender) override { showNextGuideStep(); }

private:
    struct Control;
    static const Control kControls[];

    // --- Steps. What they show answers false when something is missing.
    void clearStep();
    const char* showTargets(MergeGuideStepCfg& step);
    bool lift(const void* find, const GuideTarget& target, bool withHand);
    void checkTargets(float);
    bool showControl(const Control& control);
    bool showOrder(const MergeGuideStepCfg& step);
    bool showTileAction(const MergeGuideStepCfg& step);
    bool showFullBoard(MergeGuideStepCfg& step);
    bool showNewItem(MergeGuideStepCfg& step);
    void showInfo(const MergeGuideStepCfg& step);
    engine::Vec2 infoPositionOf(const MergeGuideStepCfg& step) const;
    engine::Vec2 clampGuideInfoPosition(engine::Vec2 position) const;
    engine::Vec2 keepClear(engine::Vec2 position) const;

    // --- Places in the overlay
    void light(const engine::Rect& rect, bool isHole);
    engine::Vec2 tilePosition(int row, int col) const;
    engine::Rect tileRect(int row, int col) const;
    engine::Rect getNodeRect(const engine::Node* node) const;
    engine::Vec2 middleOf(const engine::Node* node) const;

    engine::Node* lifted(const void* find) const {
        const auto target = targets_.find(find);
        return target == targets_.end() ? nullptr : target->second.get();
    }
    void leave(bool isLearnt);
    void endGuideOf(const void* find);
    void endGuideOneOf(std::initializer_list<MergeGuideID> guides);
    void endGuideAt(bool (MergeGuideStepCfg::*isStep)() const);

    const engine::Ptr<MergeGuideData> guide_;
    const float tileSize_;  // in points
    engine::Vec2 infoPosition_{240, 0};
    std::map<const void*, LiftedNode> targets_;  // by the call-back that finds the control
    bool isEnded_ = false, isLearnt_ = false;
    std::vector<engine::Rect> lit_;  // what the current step shows
};
