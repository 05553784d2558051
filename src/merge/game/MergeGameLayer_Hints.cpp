// Floating tips, and what the player is pointed at.

#include <algorithm>
#include <string>

#include "config/MergeConfig.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/scene/Director.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "merge/orders/MergeOrderLayer.h"
#include "ui/MotionActions.h"

using namespace engine;

namespace {

constexpr int kZTip = 50;
constexpr float kTipMargin = 40;
constexpr float kTipWidth = 4, kTipRise = 0.35f;  // tiles
constexpr TextLook kTip{
    .size = 85, .color = 0xfff551ff, .outline = 0x972b16ff, .outlineWidth = 3, .shadow = 0xf26417ff};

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
bool MergeGameLayer::canShowBuildButtonHint() { return strip_->getLiveOpsPanel(kPanelBuilding); }
bool MergeGameLayer::canShowTempInventoryHint() {
    return !page_->isBoardFull() && strip_->getLiveOpsPanel(kPanelTempInventory);
}

void MergeGameLayer::onShowOrderSubmitHint() {
    if (const MergeOrderPanel* const card = strip_->getLeftmostSubmitOrderPanel())
        hand_->tap(card->getHintTargetNode());
}

void MergeGameLayer::onShowBuildButtonHint() { hand_->tap(strip_->getLiveOpsPanel(kPanelBuilding)); }
void MergeGameLayer::onShowTempInventoryHint() { hand_->tap(strip_->getLiveOpsPanel(kPanelTempInventory)); }
void MergeGameLayer::showClickHint(MergeItemNode* node) { hand_->tap(node); }
void MergeGameLayer::showDragHint(MergeItemNode* from, MergeItemNode* to) { hand_->drag(from, to); }
void MergeGameLayer::onShowInventoryButtonHint() { hand_->tap(inventory_); }
