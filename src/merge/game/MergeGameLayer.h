#pragma once

#include <optional>

#include "data/events/MergeEnergyStoreData.h"
#include "liveops/LiveEvents.h"
#include "liveops/sales/EndlessSaleEntry.h"
#include "main/MainLayerBoard.h"
#include "merge/board/MergeTilePageLayer.h"
#include "merge/energy/EnergyBoostEntry.h"
#include "merge/game/EventFlights.h"
#include "merge/game/KitchenFire.h"
#include "merge/game/KitchenFlights.h"
#include "merge/game/KitchenGuides.h"
#include "merge/game/KitchenItems.h"
#include "merge/game/MergeHintHand.h"
#include "merge/orders/MergeOrdersHost.h"

class ItemInfoPanel;
class MergeInventoryItem;
class MergeItemCookPanel;
class MergeOrderLayer;

// The kitchen, where the main loop of the game is played: the board, above it the customers' strip, and bars
// at both ends. Board and strip know nothing of each other; both ask this screen, which lets orders be served
// and paid, and opens windows.
//
// What has state of its own is a part of it: events, guides, fire, flights, and what is said about items. The
// sources: _Orders (serving, the order level, the strip's panels), _Hints (and tips), _Bars (buttons),
// _Alerts (windows and what opens by itself), _Guides (what the board asks them).
class MergeGameLayer : public MainLayerBoard, public MergeBoardHost, public MergeOrdersHost {
public:
    static engine::Scene* scene();
    MergeGameLayer();
    ~MergeGameLayer() override;

    MergeTilePageLayer* getBoard() const { return board_; }
    MergeOrderLayer* getOrderLayer() const { return strip_; }
    ItemInfoPanel* getItemPanel() const { return items_.getItemPanel(); }
    MergeInventoryItem* getInventoryItem() const { return inventory_; }
    MergeItemCookPanel* getCookPanel() const { return items_.getCookPanel(); }
    const EnergyBoostEntry& getEnergyBoost() const { return energyBoost_; }

    void load() override;
    bool createView() override;
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onKeyBackClicked() override;
    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;
    void onTouchMoved(engine::Touch* touch, engine::Event* event) override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
    void onTouchCancelled(engine::Touch* touch, engine::Event* event) override;

    // --- Rewards
    KitchenFlights& flights() override { return flights_; }
    engine::Vec2 getCollectMergeItemPosition() const override;
    engine::Vec2 getInventoryPosition() const override;

    // Its counters stay while windows are open.
    void showUILayer(bool, bool) override {}
    void hiddenUILayer(bool, bool) override {}

    // --- Orders
    void onShowOrderItemInfo(MergeOrderItem* item) override;
    void onSubmitOrder(MergeOrderPanel* card) override;
    void onCreateNewOrder() override;
    void showOrderLevelUpgradeRewards() override;
    void showPendingFlambeChefAlert() override { fire_.showPendingFlambeChefAlert(); }
    void checkFlambeMode() override;

    // --- The strip's panels
    void onClickBuildingPanel() override;
    bool onPopTempInventory(MergeItemData* item, engine::Vec2 from) override;
    void onShowOrderTargetAlert() override;
    void onUpdateTempInventoryPanel() override;
    bool showPinataPartyAlert() override { return events_.pinata.open(); }
    bool showMissionAlert() override { return events_.missions.open(); }
    bool showMiniMergeAlert() override { return events_.miniMerge.open(); }
    bool showSeasonPassAlert() override { return events_.seasonPass.open(); }
    bool showLeaderboardAlert() override { return events_.leaderboard.open(); }
    void checkLeaderboardAutoPopup() override { events_.leaderboard.checkAutoPopup(); }

    // --- The inventory's button
    engine::Rect onGetInventoryRect() override;
    void onPushItemToInventory() override;
    void onShowInventoryHint() override;
    void onHiddenInventoryHint() override;

    // --- Items
    void onOutOfEnergy() override;
    void onEnergyUsedByProduce(engine::Vec2 from) override {
        eventFlights_->produceMiniMergeItemAnimation(from);
    }
    void onOutOfDiamond(TAPayScene scene) override {
        if (canShowAlert()) showShopAlert(scene, true);
    }
    void onUpdateItemInfoPanel(MergeItemNode* node) override { items_.onUpdateItemInfoPanel(node); }
    void onShowItemChangeEnsureAlert(MergeItemNode* node) override {
        items_.onShowItemChangeEnsureAlert(node);
    }
    void onCollectItemAction(Reward* reward, engine::Vec2 from, float delay) override {
        flights_.runCollectCurrencyAction(reward, from, delay);
    }
    void runEnergyReturnAction(engine::Vec2 from) override { flights_.runEnergyReturnAction(from); }
    bool checkClockSale(MergeItemNode* node) override;
    bool askToUseItem(MergeItemData* tool, MergeItemData* target, std::function<void(bool)> answer) override;
    bool askToChoose(MergeItemData* choice, std::function<void(const MergeItemData*)> chosen) override;
    void showTip(TipType type, engine::Vec2 at) override;
    void showItemTipPanel(MergeItemNode* node) override { items_.showItemTipPanel(node); }
    void hiddenItemTipPanel(MergeItemNode* node) override { items_.hiddenItemTipPanel(node); }
    void showItemCookPanel(MergeItemNode* node) override { items_.showItemCookPanel(node); }
    void hiddenItemCookPanel() override { items_.hiddenItemCookPanel(); }
    void hideItemPanels() { items_.hidePanels(); }
    void showItemReminder(MergeItemNode* node, int itemIndex, ItemReminderType type) override {
        items_.showItemReminder(node, itemIndex, type);
    }
    void hiddenItemReminder() override { items_.hiddenItemReminder(); }
    void showOrderMatchReminder(int itemIndex, const std::vector<int>& dishes) override;
    void showOrderNeedReminder(int itemIndex, const std::vector<int>& dishes) override;

    // --- Hints: when the board may point at something, and how
    bool canShowHint() override;
    bool canShowCookHint() override { return getCookPanel(); }  // it covers what lies behind it
    bool canShowOrderSubmitHint() override;
    bool canShowBuildButtonHint() override;
    bool canShowTempInventoryHint() override;
    void onShowCookHint() override;
    void onShowTakeOutHint(MergeItemNode* cookware) override;
    void onShowOrderSubmitHint() override;
    void onShowBuildButtonHint() override;
    void onShowTempInventoryHint() override;
    void showClickHint(MergeItemNode* node) override;
    void showDragHint(MergeItemNode* from, MergeItemNode* to) override;
    void onShowInventoryButtonHint() override;
    void onHiddenOrderSubmitHint() override { hand_->hide(); }
    void onHiddenBuildButtonHint() override { hand_->hide(); }
    void onHiddenTempInventoryHint() override { hand_->hide(); }
    void onHiddenClickHint() override { hand_->hide(); }

    // --- Guides
    void checkGuide(MergeGuideID guideID) override { guides_.check(guideID); }
    void checkOrderFourGuide() override { guides_.check(kGuideFire); }
    void checkOrderSubmitGuide() override;
    bool isGuideShowing() override { return getGuideLayer(); }
    bool canTouchBeganAt(int row, int col) override;
    bool canTouchEndedAt(int row, int col) override;
    bool canTouchEndedAtInventory() override;
    bool isCanCollectItem(MergeItemData* item) override;
    void onGuideDidMergeItem() override;
    void onGuideDidProduceItem() override;
    void onGuideDidAddIngredient() override;
    void onGuideDidUseClockItem() override;
    void onCheckChargeGuide() override { guides_.check(KitchenGuides::kMade); }
    void onCheckProduceGuide() override { guides_.check(KitchenGuides::kMade); }
    void onCheckCookDoneGuide() override;
    void onProduceCoolDownFinished(MergeItemNode* node) override;

    Use getUse() const override;

protected:
    float getPerfectLayerHeight() const override;
    float getTopUIPanelHeight() const override;
    float getBottomUIPanelHeight() const override;
    void createTopUIItems() override;
    void createBottomUIItems() override;
    bool needsCookingBoosts() const override;

    bool openEndlessSale() override { return endlessSale_.open(); }
    bool showFirstPopup() override;
    bool showLaterPopup() override { return events_.checkAgain(); }
    void didFinishAutoPopup() override;
    void refresh() override;

private:
    // --- View
    void createPlace(float counterY);
    void leaveForRestaurant(bool showTaskAlert);

    // --- Serving
    void submitOrderSoon(MergeOrderPanel* card);
    void collectOrderRewards(const MergeOrderPanel* card, const MergeRules::Served& served);

    // --- The order level
    bool checkOrderUpgrade();
    UISpineAnimation* createPlate() const;
    void didRaiseOrderLevel();
    void checkCookSaleAutoPopup(std::function<void()> closed);

    // --- Two sales take turns when somebody leaves the energy store with empty hands
    void showLiveOpsSaleAlert();
    bool tryShowLiveOpsSaleAlert(LiveOpsType sale);  // false when there is nothing to show

    void inventoryAction();
    void tapOnStrip(engine::Node* target);

    LiveEvents events_{*this};
    EndlessSaleEntry endlessSale_{*this};
    EnergyBoostEntry energyBoost_{*this};
    KitchenGuides guides_{*this};
    KitchenFlights flights_{*this};
    KitchenFire fire_{*this};
    KitchenItems items_{*this};
    const engine::Ptr<MergeTilePageData> page_;
    engine::Ptr<MergeTilePageLayer> board_;
    engine::Ptr<MergeOrderLayer> strip_;
    std::optional<EventFlights> eventFlights_;  // to the strip
    engine::Ptr<MergeHintHand> hand_;
    engine::Ptr<MergeInventoryItem> inventory_;
};
