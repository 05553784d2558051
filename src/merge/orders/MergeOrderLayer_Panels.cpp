// When the panels before the customers are shown, and what a tap on them does.
#include <algorithm>

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"
#include "data/player/RestaurantBuildData.h"
#include "liveops/flambe/FlambeModePanel.h"
#include "liveops/leaderboard/LeaderboardItems.h"
#include "liveops/minimerge/MiniMergeItems.h"
#include "liveops/mission/MissionItems.h"
#include "liveops/pinata/PinataPartyItems.h"
#include "liveops/seasonpass/SeasonPassItems.h"
#include "merge/board/MergeBoardHost.h"
#include "merge/orders/MergeBoardPanels.h"
#include "merge/orders/MergeOrderLayer.h"
#include "platform/SoundManager.h"
#include "ui/Look.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

constexpr int kNewPlayerSteps = 8;  // of the first restaurant

template <class Panel>
MergeLiveOpsPanel* create(const MenuItem::Callback& tapped) {
    return Panel::create(tapped);
}

// The panels of live events: when each is there, and the window that a tap opens.
struct EventPanel {
    MergeLiveOpsPanelType type;
    bool (*isOn)();
    MergeLiveOpsPanel* (*create)(const MenuItem::Callback& tapped);
    bool (MergeOrdersHost::*open)();
};
constexpr EventPanel kEventPanels[] = {
    {kPanelPinataParty, [] { return current::pinataParty().isActive(); }, create<PinataPartyPanel>,
     &MergeOrdersHost::showPinataPartyAlert},
    {kPanelMission, [] { return current::missions().isActive(); }, create<MissionPanel>,
     &MergeOrdersHost::showMissionAlert},
    {kPanelMiniMerge, [] { return current::miniMerge().isActive(); }, create<MiniMergePanel>,
     &MergeOrdersHost::showMiniMergeAlert},
    {kPanelSeasonPass, [] { return current::seasonPass().isActive(); }, create<SeasonPassPanel>,
     &MergeOrdersHost::showSeasonPassAlert},
    {kPanelLeaderboard, [] { return current::leaderboard().isOpen(); }, create<LeaderboardPanel>,
     &MergeOrdersHost::showLeaderboardAlert},
};

// Null for what is no event, or has no panel.
const EventPanel* findEvent(MergeLiveOpsPanelType type) {
    const auto* const event = std::ranges::find(kEventPanels, type, &EventPanel::type);
    return event == std::end(kEventPanels) ? nullptr : event;
}

void click() { SoundManager::playEffect(kSoundButtonClick, false); }

}  // namespace

// --- Panels ---

MergeLiveOpsPanel* MergeOrderLayer::createPanel(MergeLiveOpsPanelType type) {
    const auto tapped = [this, type](Ref*) { clickPanel(type); };
    switch (type) {
        case kPanelBuilding: return MergeBuildingPanel::create(tapped);
        case kPanelTempInventory: return MergeTempInventoryPanel::create(tapped);
        case kPanelFlambeMode: return FlambeModePanel::create(tapped);
        default: break;
    }
    const EventPanel* const event = findEvent(type);
    MergeLiveOpsPanel* const panel = event ? event->create(tapped) : nullptr;
    if (type == kPanelLeaderboard) followRound(*static_cast<LeaderboardPanel*>(panel));
    return panel;
}

void MergeOrderLayer::followRound(LeaderboardPanel& panel) {
    panel.tickCallback = [this] { host_.checkLeaderboardAutoPopup(); };
    panel.expiredCallback = [this] {  // serving and the fire end with the round
        for (MergeOrderPanel* const card : cards_) card->updateOrderStatus();
        if (isBusy_) return;
        updateFlambeModePanel(false);
        checkFlambeFire();
    };
}

void MergeOrderLayer::showPanel(MergeLiveOpsPanelType type, bool isShown) {
    if (isShown && !row_.get(type))
        if (MergeLiveOpsPanel* const panel = createPanel(type)) row_.add(panel);
    row_.show(type, isShown);
}

MergeLiveOpsPanel* MergeOrderLayer::getLiveOpsPanel(MergeLiveOpsPanelType type) const {
    return row_.isShown(type) ? row_.get(type) : nullptr;
}

Vec2 MergeOrderLayer::getLiveOpsPanelsPostion(MergeLiveOpsPanelType type) const {
    return NodeUtil::convertToWorldSpace(getLiveOpsPanel(type));
}

void MergeOrderLayer::updateLiveOpsPanels(bool defersLayout) {
    updateBuildingPanel(defersLayout);
    updateTempInventoryPanel(defersLayout);
    updateFlambeModePanel(defersLayout);
    for (const EventPanel& event : kEventPanels) updateEventPanel(event.type, defersLayout);
    if (defersLayout) liveOpsPanelsDidUpdated();
}

void MergeOrderLayer::liveOpsPanelsDidUpdated() {
    if (!row_.hasChanged()) return;
    holdView();
    row_.layOut(isRunning());
    updateScrollSizeWidth();
    layOutOrderPanels(isRunning());
}

void MergeOrderLayer::updateEventPanel(MergeLiveOpsPanelType type, bool defersLayout) {
    showPanel(type, findEvent(type)->isOn());
    if (MergeLiveOpsPanel* const panel = getLiveOpsPanel(type)) {
        const Size before = panel->getContentSize();
        panel->updatePanel(false);
        if (panel->getContentSize() != before) row_.sizeDidChange();
    }
    if (!defersLayout && !isBusy_) liveOpsPanelsDidUpdated();
}

void MergeOrderLayer::updateBuildingPanel(bool defersLayout) {
    if (isBusy_) return;
    const RestaurantBuildData& restaurants = current::restaurants();
    const bool canBuild = (!orders_->isOrderLocked() || isOrderFinished()) && restaurants.canUpgrade();
    const bool knowsTheGame =
        restaurants.getRestaurantID() > 1 || restaurants.getCurrentRestaurantProgressStep() > kNewPlayerSteps;
    if (canBuild && knowsTheGame) current::guides().disableNewPlayerGuide();
    showPanel(kPanelBuilding, canBuild);
    if (!defersLayout) liveOpsPanelsDidUpdated();
}

void MergeOrderLayer::updateTempInventoryPanel(bool defersLayout) {
    const bool isWaiting = !tempInventory_->isEmpty();
    showPanel(kPanelTempInventory, isWaiting);
    if (isWaiting) getTempInventoryPanel()->updatePanel(true);
    if (!defersLayout) liveOpsPanelsDidUpdated();
}

void MergeOrderLayer::updateFlambeModePanel(bool defersLayout) {
    if (isBusy_) return;
    const bool isOn = !isOrderFinished() && orders_->isBeginOrdersDone();
    if (isOn && defersLayout) current::flambe().checkActive();
    showPanel(kPanelFlambeMode, isOn);
    if (MergeLiveOpsPanel* const panel = getLiveOpsPanel(kPanelFlambeMode)) panel->updatePanel(!defersLayout);
    if (!defersLayout) liveOpsPanelsDidUpdated();
}

// --- No more orders ---

bool MergeOrderLayer::isOrderFinished() const {
    return !current::leaderboard().isOpen() &&
           MergeConfig::shareInstance()->getOrderCfgs(current::merge().getOrderLevel()).empty();
}

void MergeOrderLayer::updateOrderLockPanel() {
    const bool isFinished = isOrderFinished();
    const bool isTimeToBuild = orders_->isOrderLocked() && current::restaurants().canUpgrade();
    const bool isShown = isFinished || isTimeToBuild, wasShown = isLockShown();
    if (isShown && !lockPanel_) {
        lockPanel_ = MergeOrderLockPanel::create(orders_->getOrderLockBuildTimes(), isFinished,
                                                 [this](Ref*) { clickBuildingPanel(); });
        lockPanel_->setAnchorPoint(anchor::bottom);
        lockPanel_->setPosition(row_.getWidth() + lockPanel_->getContentSize().width / 2, 0);
        menu_->addChild(lockPanel_, 4);
    }
    if (lockPanel_) lockPanel_->setVisible(isShown);
    updateScrollSizeWidth();
    layOutOrderPanels(isRunning());
    if (isShown && !wasShown && isRunning()) container_->scrollTo(getMainPanelsOffset());
}

// --- Taps ---

void MergeOrderLayer::clickPanel(MergeLiveOpsPanelType type) {
    if (type == kPanelBuilding) return clickBuildingPanel();
    if (type == kPanelTempInventory) return clickTempInventoryPanel();
    if (type == kPanelFlambeMode) {
        click();
        if (!isBusy_) host_.onShowOrderTargetAlert();
        return;
    }
    if (isBusy_) return;
    click();
    (host_.*findEvent(type)->open)();
}

void MergeOrderLayer::clickBuildingPanel() {
    click();
    host_.onClickBuildingPanel();
}

void MergeOrderLayer::clickTempInventoryPanel() {
    click();
    if (!isBusy_ && popTempInventory()) updateTempInventoryPanel(false);
}

// Puts the next item on the board; false when it must wait.
bool MergeOrderLayer::popTempInventory() {
    const Ptr<MergeItemData> item = tempInventory_->getLastItem();
    if (!item) return false;
    const MergeLiveOpsPanel* const panel = getTempInventoryPanel();
    const MergeTilePos* const tile = page_->getEmptyTilePos(false);
    if (!tile) {
        const Size size = panel->getContentSize();
        host_.showTip(kTipBoardFull, panel->convertToWorldSpace({size.width / 2, size.height}));
        return false;
    }
    item->setPos(tile->getRow(), tile->getCol());
    if (!host_.onPopTempInventory(item, NodeUtil::convertToWorldSpace(panel))) return false;
    tempInventory_->didPopItem();
    return true;
}
