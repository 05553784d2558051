#pragma once

#include <algorithm>
#include <array>
#include <vector>

#include "data/merge/MergeOrderManager.h"
#include "framework/view/TDScrollLayer.h"
#include "merge/orders/MergeOrderLockPanel.h"
#include "merge/orders/MergeOrderPanel.h"
#include "merge/orders/MergeOrdersHost.h"
#include "merge/orders/MergePanelRow.h"

class LeaderboardPanel;
class MergeTempInventoryData;

// The strip's view. Cards may draw a little below it.
class MergeOrderContainer : public tandrel2d::TDScrollLayer {
public:
    static MergeOrderContainer* create(engine::Size viewSize) { return create(viewSize, viewSize); }
    static MergeOrderContainer* create(engine::Size viewSize, engine::Size scrollSize) {
        return engine::create<MergeOrderContainer>(viewSize, scrollSize);
    }

    float within(float x) const { return std::clamp(x, std::min(minOffsetX(), 0.0f), 0.0f); }
    void setScrollWidth(float width);  // what lies beyond the new end is led back to it
    void scrollTo(float x);            // glides there, unless a finger holds the strip
    bool isTouched() const { return !touches.empty(); }
    using TDScrollLayer::isAtRest;
    using TDScrollLayer::shiftContentOffset;
    engine::Rect getWorldClipBoundRect() override;
};

// The customers' strip above the board: at its left end the panels of live events and the like, then the
// customers, those who can be served first, then those whose dishes cook, then all others.
//
// The sources: _Layout (groups, places, scrolling), _Panels.
class MergeOrderLayer : public engine::Layer {
public:
    static MergeOrderLayer* create(MergeTilePageData* page, float scale, MergeOrdersHost& host);
    ~MergeOrderLayer() override;

    MergeOrderContainer* getOrderContainer() const { return container_; }
    tandrel2d::TDScrollMenu* getMenu() const { return menu_; }  // of the panels

    // Panels and rewards as the records are now; while a customer is served, when he has gone.
    void refresh();

    // --- Customers
    bool updateOrderStatus();  // after every change of the board; true when any need has changed
    void didSubmitedOrder(MergeOrderPanel* card);      // it is paid: the customer leaves, and others come
    bool isOrderActioning() const { return isBusy_; }  // until then
    void checkNewOrders(bool sortsByEnergy);
    void reloadOrders();  // all orders are others
    void updateOrderRewards();
    MergeOrderPanel* getOrderPanel(int orderID) const;  // null without one
    MergeOrderPanel* getLeftmostSubmitOrderPanel() const;
    void showOrderReminder(int itemIndex, const std::vector<int>& itemIndexes, ItemReminderType type);

    // --- Scrolling
    void scrollToMainPanels();  // at once, also for what still glides: guides point at it next
    void revealOrderPanel(const MergeOrderPanel* card);                    // likewise
    void prepareFlambeModeOrderScroll() { scrollsToFlambeOrder_ = true; }  // once the next customer has left
    void scrollToFlambeModeOrder();

    // --- The fire of flambe mode
    void checkFlambeFire();
    void prepareFlambeModeCharge();
    void playFlambeModeCharge();

    // --- Panels, shown while there is a reason. Who defers the layout calls `liveOpsPanelsDidUpdated` later.
    void updateLiveOpsPanels(bool defersLayout);
    void liveOpsPanelsDidUpdated();
    void updateBuildingPanel(bool defersLayout);
    void updateTempInventoryPanel(bool defersLayout);
    void updateFlambeModePanel(bool defersLayout);
    void updatePinataPartyPanel(bool defersLayout) { updateEventPanel(kPanelPinataParty, defersLayout); }
    void updateMissionPanel(bool defersLayout) { updateEventPanel(kPanelMission, defersLayout); }
    void updateMiniMergePanel(bool defersLayout) { updateEventPanel(kPanelMiniMerge, defersLayout); }
    void updateSeasonPassPanel(bool defersLayout) { updateEventPanel(kPanelSeasonPass, defersLayout); }
    void updateLeaderboardPanel(bool defersLayout) { updateEventPanel(kPanelLeaderboard, defersLayout); }
    void updateOrderLockPanel();
    bool isOrderFinished() const;  // this level has no more orders

    MergeLiveOpsPanel* getLiveOpsPanel(MergeLiveOpsPanelType type) const;    // null while it is hidden
    engine::Vec2 getLiveOpsPanelsPostion(MergeLiveOpsPanelType type) const;  // its middle in the world, or {}
    // Null until they are first shown.
    MergeLiveOpsPanel* getBuildingPanel() const { return row_.get(kPanelBuilding); }
    MergeLiveOpsPanel* getTempInventoryPanel() const { return row_.get(kPanelTempInventory); }
    MergeLiveOpsPanel* getFlambeModePanel() const { return row_.get(kPanelFlambeMode); }
    MergeLiveOpsPanel* getPinataPartyPanel() const { return row_.get(kPanelPinataParty); }
    MergeLiveOpsPanel* getMissionPanel() const { return row_.get(kPanelMission); }
    MergeLiveOpsPanel* getMiniMergePanel() const { return row_.get(kPanelMiniMerge); }
    MergeLiveOpsPanel* getSeasonPassPanel() const { return row_.get(kPanelSeasonPass); }
    MergeLiveOpsPanel* getLeaderboardPanel() const { return row_.get(kPanelLeaderboard); }
    MergeOrderLockPanel* getOrderLockPanel() const { return lockPanel_; }

private:
    using Cards = engine::Vector<MergeOrderPanel*>;
    enum Group { kReady, kCooking, kOpen, kGroupCount };  // from the left

    explicit MergeOrderLayer(MergeOrdersHost& host);
    bool initLayer(MergeTilePageData* page, float scale);

    // --- Customers
    MergeOrderPanel* createOrderPanel(MergeOrderData* order);
    void createOrderPanels();
    void removeOrderPanelAndReflow(MergeOrderPanel* card);
    void orderDidDisappear(const MergeOrderData* order);
    void checkGuides(const MergeOrderData* served);

    // --- Groups and places
    static Group groupOf(const MergeOrderPanel* card, Group present);
    void sortOrderPanels();
    void createGroups();
    MergeOrderPanel* updateOrderPanelGroups();  // answers the one to look at, if any
    void moveToGroup(MergeOrderPanel* card, Group from, Group to);
    void sortUncheckedPanelsByEnergyConsume();
    Cards getCardsInOrder() const;
    float getFrontWidth() const;  // of what stands before the customers
    float getOrderPanelPositionX(int index) const;
    bool layOutOrderPanels(bool isSeen);  // answers whether any card moves
    void updateScrollSizeWidth();
    void scrollToOrderPanel(const MergeOrderPanel* card);
    float getOffsetOf(const MergeOrderPanel* card) const;
    void jumpTo(float x);
    void holdView();
    float getMainPanelsOffset() const;

    // --- Panels
    bool isLockShown() const { return lockPanel_ && lockPanel_->isVisible(); }
    MergeLiveOpsPanel* createPanel(MergeLiveOpsPanelType type);
    void followRound(LeaderboardPanel& panel);  // of the leaderboard
    void showPanel(MergeLiveOpsPanelType type, bool isShown);
    void updateEventPanel(MergeLiveOpsPanelType type, bool defersLayout);
    void clickPanel(MergeLiveOpsPanelType type);
    void clickBuildingPanel();
    void clickTempInventoryPanel();
    bool popTempInventory();

    MergeOrdersHost& host_;
    engine::Ptr<MergeTilePageData> page_;
    engine::Ptr<MergeOrderManager> orders_;
    engine::Ptr<MergeTempInventoryData> tempInventory_;

    engine::Ptr<MergeOrderContainer> container_;
    engine::Ptr<tandrel2d::TDScrollMenu> menu_;
    MergePanelRow row_;
    engine::Ptr<MergeOrderLockPanel> lockPanel_;  // null until it is first shown

    Cards cards_;                            // as they came
    std::array<Cards, kGroupCount> groups_;  // as they stand, each from the left
    bool isBusy_ = false, scrollsToFlambeOrder_ = false;
};
