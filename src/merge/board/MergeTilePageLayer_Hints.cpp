// What the board shows a player who pauses, and what it says about an item.

#include <algorithm>

#include "common/Lists.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/DataManager.h"
#include "data/merge/MergeGuideManager.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeOrderManager.h"
#include "framework/coding/Changes.h"
#include "merge/board/MergeTilePageLayer.h"
#include "platform/SoundManager.h"

using namespace engine;
using current::orders;

namespace {

constexpr float kPause = 2, kNewPlayerPause = 1.5f;  // until a hint shows
constexpr int kLeastCookwareLevel = 4;               // in reminders

bool isNewPlayer() { return current::guides().showNewPlayerGuide(); }

}  // namespace

// --- Hints ---

// The one rule, so that nobody has to ask for a hint: when nothing has happened for a while, one is chosen,
// and whatever happens next ends it.
void MergeTilePageLayer::checkHint(float seconds) {
    const bool isQuiet = !touch_ && busy_.empty() && host_->canShowHint() && !host_->isGuideShowing();
    if (!isQuiet || seenChanges_ != tandrel2d::changes()) {
        stopHint();
    } else if (untilHint_ > 0 && (untilHint_ -= seconds) <= 0 &&
               DataManager::sharedAppSettings()->getIsHintOn()) {
        hint_ = chooseHint();
        if (hint_) showHint();
    }
    seenChanges_ = tandrel2d::changes();
}

MergeHint* MergeTilePageLayer::chooseHint() const {
    const bool isNew = isNewPlayer(), hasMultipleOrders = orders().hasMultipleOrders();
    bool canTakeReward = false;
    if (isNew) {
        if (host_->canShowCookHint()) return MergeHint::create(kMergeHintCook);
        if (host_->canShowOrderSubmitHint()) return MergeHint::create(kMergeHintOrderSubmit);
        canTakeReward = host_->canShowTempInventoryHint();
        if (canTakeReward && !hasMultipleOrders) return MergeHint::create(kMergeHintTempInventory);
    }
    finder_->checkMergeHints(isNew, hasMultipleOrders);
    MergeHint* const found = finder_->getMergeHint();
    if (canTakeReward && isLesserHint(found)) return MergeHint::create(kMergeHintTempInventory);
    if (!found && isNew && host_->canShowBuildButtonHint()) return MergeHint::create(kMergeHintBuildButton);
    return found;
}

// A reward that waits is worth more, unless the player has just selected what the hint is about.
bool MergeTilePageLayer::isLesserHint(const MergeHint* hint) const {
    if (!hint || hint->getHintType() == kMergeHintProduceClick) return true;
    if (hint->getHintType() < kMergeHintProduceClick) return false;
    const MergeItemData* const selected = page_->getSelectedItem();
    return !selected || (hint->getBaseItemData() != selected && hint->getTargetItemData() != selected);
}

void MergeTilePageLayer::showHint() {
    MergeItemNode* const base = nodeOf(hint_->getBaseItemData());
    MergeItemNode* const target = nodeOf(hint_->getTargetItemData());
    switch (hint_->getHintType()) {
        case kMergeHintNone: break;
        case kMergeHintOrderSubmit: host_->onShowOrderSubmitHint(); break;
        case kMergeHintBuildButton: host_->onShowBuildButtonHint(); break;
        case kMergeHintTempInventory: host_->onShowTempInventoryHint(); break;
        case kMergeHintCook: host_->onShowCookHint(); break;
        case kMergeHintLockedItem:
        case kMergeHintMergeItem:
            nudge(base, target);
            nudge(target, base);
            break;
        case kMergeHintProduceClick:
        case kMergeHintCookwareClick:
        case kMergeHintCurrencyClick: host_->showClickHint(base); break;
        case kMergeHintTakeOut: host_->onShowTakeOutHint(base); break;
        case kMergeHintInventory: host_->onShowInventoryButtonHint(); break;
        case kMergeHintIngredientDrag:
            if (isNewPlayer()) host_->showDragHint(base, target);
            else nudge(base, target);
            break;
    }
}

void MergeTilePageLayer::nudge(MergeItemNode* node, const MergeItemNode* towards) {
    if (!node || !towards) return;
    itemLayer_->reorderItemNodeActioning(node);
    const Vec2 way = towards->getPosition() - node->getPosition();
    node->runHintAction(towards->getItemData()->getTilePos(), way / way.length());
}

void MergeTilePageLayer::stopHint() {
    untilHint_ = isNewPlayer() ? kNewPlayerPause : kPause;
    const Ptr<MergeHint> hint = std::exchange(hint_, nullptr);
    if (!hint) return;
    for (const MergeItemData* const item : {hint->getBaseItemData(), hint->getTargetItemData()}) {
        MergeItemNode* const node = nodeOf(item);
        if (!node) continue;
        itemLayer_->reorderItemNodeNormal(node);
        node->stopHintAction();
    }
    switch (hint->getHintType()) {
        case kMergeHintOrderSubmit: return host_->onHiddenOrderSubmitHint();
        case kMergeHintBuildButton: return host_->onHiddenBuildButtonHint();
        case kMergeHintTempInventory: return host_->onHiddenTempInventoryHint();
        case kMergeHintCook:
        case kMergeHintProduceClick:
        case kMergeHintCookwareClick:
        case kMergeHintCurrencyClick:
        case kMergeHintTakeOut:
        case kMergeHintInventory:
        case kMergeHintIngredientDrag: return host_->onHiddenClickHint();
        case kMergeHintNone:
        case kMergeHintLockedItem:
        case kMergeHintMergeItem: return;
    }
}

// --- Tips and panels ---

// Above the tile.
void MergeTilePageLayer::showTip(TipType type, int row, int col) {
    // The others refuse something; on a locked item the tap has clicked.
    if (type != kTipNewItem && type != kTipLocked) SoundManager::playEffect(kSoundBoardFull, false);
    const float lift = MergeConfig::shareInstance()->getTileSize() / 2;
    host_->showTip(type, convertToWorldSpace(getTilePosition(row, col) + Vec2{0, lift}));
}

// One that the player has never had.
void MergeTilePageLayer::showNewItem(MergeItemNode* node, float delay) {
    if (page_->isLiveOps() && host_->onDidUnlockNewItem(node, delay)) return;
    runLater(delay, [this, row = node->getRow(), col = node->getCol()] { showTip(kTipNewItem, row, col); });
}

void MergeTilePageLayer::checkItemTipPanel(MergeItemNode* node) {
    if (host_->isGuideShowing()) return;
    MergeItemData* const item = node->getItemData();
    const bool isUnlocking = item->isItemBox() && item->getBoxData()->isUnlocking();
    if (item->isItemBubble() || isUnlocking || (item->isItemCurrency() && item->isMaxLevel()))
        host_->showItemTipPanel(node);
    else if (item->isItemCookware()) checkItemCookPanel(node);
}

void MergeTilePageLayer::checkItemCookPanel(MergeItemNode* node) {
    if (!isOnBoard(node) || host_->isGuideShowing()) return;
    MergeItemData* const item = node->getItemData();
    if (!item->takesIngredients()) return;
    const MergeItemData* const dish = item->getDishItem();
    if (dish && orders().isNeededDish(dish->getItemID(), dish->getItemLevel()))
        host_->showItemCookPanel(node);
}

// --- Reminders ---

// Where an ingredient belongs that the orders need.
void MergeTilePageLayer::checkCookwareReminder(MergeItemNode* node) {
    const ItemID itemID = node->getItemID();
    const int itemLevel = node->getItemLevel();
    if (node->isItemBubble() || !orders().isNeededIngredientIndex(itemID, itemLevel)) return;
    bool isShown = false;
    for (const int key : page_->getPopRemindCookwarePosKeys(itemID, itemLevel)) {
        MergeItemNode* const cookware = itemLayer_->getItemNode(key);
        if (!cookware) continue;
        host_->showItemReminder(cookware, node->getItemData()->getItemIndex(), kReminderIngredient);
        isShown = true;
    }
    if (isShown ||
        remindOf(node, page_->getPossibleCookwareIDs(itemID, itemLevel), kReminderCookwareOccupied))
        return;
    remindOf(node, orders().getRequiredCookwareIDs(itemID, itemLevel), kReminderCookwareMissing);
}

bool MergeTilePageLayer::remindOf(MergeItemNode* node, const std::vector<ItemID>& cookware,
                                  ItemReminderType type) {
    if (cookware.empty()) return false;
    const ItemID itemID = drawOne(cookware);
    const int itemLevel =
        std::max(current::itemCollection().getMaxCollectedItemLevel(itemID), kLeastCookwareLevel);
    host_->showItemReminder(node, MergeConfig::getItemIndex(itemID, itemLevel), type);
    return true;
}

void MergeTilePageLayer::checkOrderNeedReminder(const MergeItemNode* node) {
    if (page_->isLiveOps() || node->isItemBubble()) return;
    host_->showOrderNeedReminder(node->getItemData()->getItemIndex(),
                                 orders().getUncookedDishIndexs(node->getItemID(), node->getItemLevel()));
}
