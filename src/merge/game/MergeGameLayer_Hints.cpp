// Floating tips, and what the player is pointed at.

#include <algorithm>
#include <string>

#include "config/MergeConfig.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/action/Composite.h"
#include "engine/scene/Director.h"
#include "merge/board/MergeItemPanel.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "merge/iteminfo/ItemInfoPanel.h"
#include "merge/orders/MergeOrderLayer.h"
#include "merge/orders/MergeOrderLockPanel.h"
#include "ui/MotionActions.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

constexpr int kZTip = 50;
constexpr float kTipMargin = 40;
constexpr float kTipWidth = 4, kTipRise = 0.35f;  // tiles
constexpr TextLook kTip{
    .size = 85, .color = 0xfff551ff, .outline = 0x972b16ff, .outlineWidth = 3, .shadow = 0xf26417ff};
constexpr float kTimeToRead = 5;  // in the customers' strip

// Leads home to build. While customers wait for that, another one stands in their place.
Node* buildingPanel(const MergeOrderLayer& strip) {
    Node* const lock = strip.getOrderLockPanel();
    return lock && lock->isVisible() ? lock : strip.getLiveOpsPanel(kPanelBuilding);
}

}  // namespace

// --- Floating tips ---

void MergeGameLayer::showTip(TipType type, Vec2 at) {
    const std::string message = tipText(type);
    const bool wasGuided = isGuideShowing();
    if (message.empty() || (type == kTipNewItem && wasGuided)) return;
    if (type == kTipOpening && items_.getTipPanel()) return;  // its clock says the same, and it stands there
    if (type == kTipBoardFull) {
        playEffect(kSoundBoardFull);
        checkGuide(kGuideBoardFull);
        if (!wasGuided && isGuideShowing()) return;  // the guide says the same
    }
    const float scale = getFitScale(), tile = MergeConfig::shareInstance()->getTileSize() * scale;
    LocalizedLabel* const tip = label(message, kTip, {kTipWidth * tile / design(1)});
    const float half = tip->getContentSize().width * tip->getScale() / 2 + design(kTipMargin);
    const Vec2 place = convertToNodeSpace(at);
    const float width = Director::shared().getWinSize().width;
    tip->setAnchorPoint(anchor::middle);
    tip->setPosition(std::clamp(place.x, half, std::max(width - half, half)), place.y);
    addChild(tip, kZTip);
    floatTip(tip, kTipRise * tile);
}

// --- Reminders on the orders ---

void MergeGameLayer::showOrderMatchReminder(int itemIndex, const std::vector<int>& dishes) {
    strip_->showOrderReminder(itemIndex, dishes, kReminderOrderYellow);
}

void MergeGameLayer::showOrderNeedReminder(int itemIndex, const std::vector<int>& dishes) {
    strip_->showOrderReminder(itemIndex, dishes, kReminderOrderGreen);
}

// --- Hints ---

// Customers and panels must stand still.
bool MergeGameLayer::canShowHint() {
    const MergeOrderContainer& guests = *strip_->getOrderContainer();
    return canShowEventAlert() && !guests.isTouched() && guests.isAtRest();
}

bool MergeGameLayer::canShowOrderSubmitHint() { return strip_->getLeftmostSubmitOrderPanel(); }
bool MergeGameLayer::canShowBuildButtonHint() { return buildingPanel(*strip_); }
bool MergeGameLayer::canShowTempInventoryHint() {
    return !page_->isBoardFull() && strip_->getLiveOpsPanel(kPanelTempInventory);
}

// What the player has moved away comes back once he has had time to read what he sees instead. That ends the
// hint, and the next one points there.
void MergeGameLayer::tapOnStrip(Node* target) {
    MergeOrderContainer& guests = *strip_->getOrderContainer();
    const Vec2 place = NodeUtil::convertToWorldSpace(target);
    if (guests.getWorldClipBoundRect().contains(place)) return hand_->tap(target);
    hand_->runAction(after(kTimeToRead, [&guests, there = guests.convertToContainerNodeSpace(place)] {
        guests.scrollContainerPositionToCenter(there, true);
    }));
}

void MergeGameLayer::onShowCookHint() { hand_->tap(getCookPanel()->getCookItem()); }

// What lies in it is seen in the item bar, once it is selected.
void MergeGameLayer::onShowTakeOutHint(MergeItemNode* cookware) {
    if (getItemPanel()->isCurrentItemNode(cookware)) hand_->tap(getItemPanel()->getFirstIngredient());
    else hand_->tap(cookware);
}

void MergeGameLayer::onShowOrderSubmitHint() {
    if (const MergeOrderPanel* const card = strip_->getLeftmostSubmitOrderPanel())
        tapOnStrip(card->getHintTargetNode());
}

void MergeGameLayer::onShowBuildButtonHint() { tapOnStrip(buildingPanel(*strip_)); }
void MergeGameLayer::onShowTempInventoryHint() { tapOnStrip(strip_->getLiveOpsPanel(kPanelTempInventory)); }
void MergeGameLayer::showClickHint(MergeItemNode* node) { hand_->tap(node); }
void MergeGameLayer::showDragHint(MergeItemNode* from, MergeItemNode* to) { hand_->drag(from, to); }
void MergeGameLayer::onShowInventoryButtonHint() { hand_->tap(inventory_); }
