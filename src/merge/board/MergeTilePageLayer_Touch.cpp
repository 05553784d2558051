// The finger on the board: selecting, dragging, dropping, and what two items do to each other.

#include <algorithm>
#include <array>
#include <utility>

#include "config/MergeConfig.h"
#include "data/merge/MergeItemBox.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"
#include "merge/board/MergeTilePageLayer.h"
#include "platform/SoundManager.h"

using namespace engine;

namespace {

constexpr float kDragDistance = 5;      // points until a touch is a drag
constexpr float kGripWay = 0.5f;        // tiles until the item's middle is under the finger
constexpr float kEdge = 0.3f;           // tiles from the centre: farther out a neighbour may be meant
constexpr float kReminderDelay = 0.4f;  // after a merge

// A dragged item was taken somewhere: its middle comes under the finger on the way, without a jump.
float shareOfGrip(float distance) {
    return std::max(1 - distance / (kGripWay * MergeConfig::shareInstance()->getTileSize()), 0.0f);
}

// The neighbour that a finger so far from a tile's centre may mean, in columns and rows up.
std::pair<int, int> leansTo(Vec2 offset) {
    const float edge = kEdge * MergeConfig::shareInstance()->getTileSize();
    const auto side = [edge](float way) { return way >= edge ? 1 : way <= -edge ? -1 : 0; };
    return {side(offset.x), side(offset.y)};
}

// In a panel above it, once it has been tapped.
bool showsPrice(MergeItemData& item) {
    return item.isItemBubble() || (item.isItemBox() && item.getBoxData()->isLocked());
}

}  // namespace

// --- The selection ---

void MergeTilePageLayer::selectItemNode(MergeItemNode* node) {
    if (!node) return unselectItemNode(true);
    const Ptr<MergeItemNode> before = std::exchange(selected_, node);
    page_->setSelectedItem(node->getItemData());
    itemLayer_->showSelected(node->getRow(), node->getCol(), false);
    if (before != node) {
        checkItemBubbleDisappear(before);
        node->playCookwareSound();
    }
    host_->onUpdateItemInfoPanel(node);
}

void MergeTilePageLayer::unselectItemNode(bool updatesInfo) {
    const Ptr<MergeItemNode> before = std::exchange(selected_, nullptr);
    if (!before) return;
    page_->setSelectedItem(nullptr);
    itemLayer_->hiddenSelected();
    checkItemBubbleDisappear(before);
    if (updatesInfo) host_->onUpdateItemInfoPanel(nullptr);
}

// --- One touch ---

bool MergeTilePageLayer::onTouchBegan(Touch* touch, Event*) {
    if (touch_) return false;
    const Vec2 point = convertTouchToNodeSpace(touch);
    MergeTilePos* const tile = getTilePos(point);
    MergeItemNode* const node = getMergeItemNode(tile->getRow(), tile->getCol());
    if (!node || node->isAreaLocked()) return false;
    // What the player has just dropped or merged can be taken again at once: it follows when it has settled.
    const bool isReady = node->isStatusExchangeable();
    if (!isReady && node != selected_) return false;
    if (!host_->canTouchBeganAt(tile->getRow(), tile->getCol())) return false;

    stopHint();
    touch_ = make<MergeTileTouch>();
    touch_->setTouch(touch);
    touch_->setTouchPosition(point);
    touch_->setTouchTilePos(tile);
    touch_->setItemNode(node);
    touch_->setDoubleTouch(isReady && node == selected_);
    if (node != selected_) selectItemNode(node);
    host_->hiddenItemCookPanel();
    host_->hiddenItemReminder();
    return true;
}

void MergeTilePageLayer::onTouchMoved(Touch* touch, Event*) {
    if (!touch_ || touch_->getTouch()->getId() != touch->getId()) return;
    MergeItemNode* const node = touch_->getItemNode();
    if (!node->isStatusExchangeable() || node->isLocked()) return;
    const Vec2 point = convertTouchToNodeSpace(touch);
    if (!touch_->getDidMoving()) {
        if (point.distance(touch_->getTouchPosition()) < kDragDistance) return;
        startDrag(node);
    }
    const Vec2 taken = touch_->getTouchPosition();
    const Vec2 grip = getTilePosition(node->getRow(), node->getCol()) - taken;
    node->setPosition(point + grip * shareOfGrip(point.distance(taken)));
    const MergeTilePos* const tile = getTilePos(point);
    MergeItemNode* const below = getMergeItemNode(tile->getRow(), tile->getCol());
    setDragTarget(below && below != node && canDropOn(node, below) ? below : nullptr);
    if (node->getItemData()->canStoreToInventory()) checkInventoryHint(touch->getLocation());
}

void MergeTilePageLayer::onTouchEnded(Touch* touch, Event*) {
    if (touch_ && touch_->getTouch()->getId() == touch->getId()) endTouch(touch->getLocation());
}

// The system has taken it away: a drag ends there, and what rested is no tap.
void MergeTilePageLayer::onTouchCancelled(Touch* touch, Event* event) {
    touch_ && touch_->getDidMoving() ? onTouchEnded(touch, event) : clearTileTouch();
}

void MergeTilePageLayer::clearTileTouch() {
    const Ptr<MergeTileTouch> touch = touch_;
    if (!touch) return;
    forgetTouch();
    if (touch->getDidMoving()) sendBack(touch->getItemNode());
}

void MergeTilePageLayer::startDrag(MergeItemNode* node) {
    touch_->setDidMoving(true);
    itemLayer_->reorderItemNodeActioning(node);
    node->setStatus(kItemStatusDragged);
    node->stopBubbleIdleAction();
    itemLayer_->hiddenSelected();
    itemLayer_->hiddenCheckedBg(node->getRow(), node->getCol());

    const MergeItemData& item = *node->getItemData();
    if (!item.isItemRainbow() && !item.isItemScissors() && !item.isItemCapacityBubble()) return;
    for (const auto& [key, other] : itemLayer_->getItemNodes()) {
        if (other == node || canDropOn(node, other)) continue;
        other->disableNode();
        dimmed_.append(other);
    }
}

void MergeTilePageLayer::setDragTarget(MergeItemNode* node) {
    if (node == dragTarget_) return;
    if (dragTarget_) dragTarget_->hiddenHintAnimation();
    dragTarget_ = node;
    if (node) node->showHintAnimation();
}

void MergeTilePageLayer::forgetTouch() {
    touch_ = nullptr;
    setDragTarget(nullptr);
    for (MergeItemNode* const node : dimmed_) node->enableNode();
    dimmed_.clear();
    host_->onHiddenInventoryHint();
}

// The touch is over before anything happens: what happens may open a window, which clears the touch.
void MergeTilePageLayer::endTouch(Vec2 location) {
    const Ptr<MergeTileTouch> touch = touch_;
    const Ptr<MergeItemNode> node = touch->getItemNode();
    forgetTouch();
    if (node != selected_) selectItemNode(node);
    const Vec2 point = convertToNodeSpace(location);
    // A quick finger may be back up before the item could follow.
    const bool isFar = point.distance(touch->getTouchPosition()) >= kDragDistance;
    if (touch->getDidMoving() || (isFar && !node->isLocked())) {
        if (!isInventoryAt(location) || !pushItemToInventory(node)) dropItem(node, *dropTile(node, point));
    } else if (node->isStatusExchangeable()) {
        tapItem(node, *touch, *getTilePos(point));
    }
}

// --- Tapping ---

void MergeTilePageLayer::tapItem(MergeItemNode* node, const MergeTileTouch& touch, const MergeTilePos& tile) {
    if (!touch.getDoubleTouch()) SoundManager::playEffect(kSoundClick, false);
    if (node->isLocked() && touch.isInTile(&tile)) showTip(kTipLocked, node->getRow(), node->getCol());
    node->runTapAction();
    itemLayer_->showSelected(true);
    checkItemTipPanel(node);
    // Whoever taps on still means this item. One that shows a price is chosen anew, but near its edge he may
    // have slipped from a neighbour.
    const Vec2 offset = touch.getTouchPosition() - getTilePosition(node->getRow(), node->getCol());
    const bool mayPay = showsPrice(*node->getItemData()) && leansTo(offset) == std::pair(0, 0);
    EventDispatcher& events = Director::shared().events();
    mayPay ? events.forgetTaps() : events.answerTaps();
    if (!node->isLocked() && !offerSale(node) && touch.getDoubleTouch()) didDoubleTouch(node);
    if (isOnBoard(node)) checkCookwareReminder(node);
}

// Clocks, when the player taps a generator that has run out.
bool MergeTilePageLayer::offerSale(MergeItemNode* node) {
    MergeItemData* const item = node->getItemData();
    return item->isItemProduce() && item->getTotalCapacity() < 1 && host_->checkClockSale(node);
}

void MergeTilePageLayer::didDoubleTouch(MergeItemNode* node) {
    MergeItemData& item = *node->getItemData();
    if (item.isItemBubble() || (page_->isLiveOps() && didDoubleTouchLiveOps(node))) return;
    const bool holdsRewards = item.isItemChest() && !item.getItemRewards().empty();
    if (item.isItemClock()) useClockItem(node);
    else if (item.isItemProduce()) produceItem(node);
    else if (item.isItemBox() && !holdsRewards) openBox(node);
    else if (item.isItemCurrency()) collectItem(node);
    else if (item.isItemChoice()) offerChoices(node);
    else if (holdsRewards) releaseReward(node);
    else if (item.isCookDone()) takeDish(node);
}

// --- Dropping ---

// The tile under the finger; near its edge also a neighbour, when only that one can be merged with.
MergeTilePos* MergeTilePageLayer::dropTile(const MergeItemNode* node, Vec2 point) const {
    MergeTilePos* const tile = getTilePos(point);
    const int row = tile->getRow(), col = tile->getCol();
    const auto canMergeAt = [&](int r, int c) {
        const MergeItemNode* const other = getMergeItemNode(r, c);
        return other && other != node && node->canMerge(other);
    };
    if (canMergeAt(row, col)) return tile;

    const auto [across, up] = leansTo(point - getTilePosition(row, col));
    const std::array<std::pair<int, int>, 3> neighbours{{{0, across}, {-up, 0}, {-up, across}}};
    for (const auto& [r, c] : neighbours)
        if (canMergeAt(row + r, col + c)) return MergeTilePos::create(row + r, col + c);
    return tile;
}

void MergeTilePageLayer::dropItem(MergeItemNode* node, const MergeTilePos& tile) {
    const int row = tile.getRow(), col = tile.getCol();
    MergeItemNode* const target = getMergeItemNode(row, col);
    if (target == node || !page_->isTileActive(row, col) || !host_->canTouchEndedAt(row, col))
        return sendBack(node);
    if (target && dropOn(node, target)) return;
    if (target && target->isLocked()) return sendBack(node);
    moveItem(node, tile);
}

// What a dragged item can be used with; cookware decides for itself.
bool MergeTilePageLayer::canDropOn(const MergeItemNode* node, const MergeItemNode* target) const {
    const MergeItemData* const item = node->getItemData();
    MergeItemData* const other = target->getItemData();
    if (item->isItemRainbow()) return rules_.canUseRainbow(other);
    if (item->isItemScissors()) return rules_.canUseScissors(item, other);
    if (item->isItemClock()) return other->isItemClock() && !other->isLocked();
    if (item->isItemCapacityBubble() && rules_.canUseCapacityBubble(other)) return true;
    return node->canMerge(target);
}

// Answers whether the two have anything to do with each other.
bool MergeTilePageLayer::dropOn(MergeItemNode* node, MergeItemNode* target) {
    MergeItemData* const item = node->getItemData();
    MergeItemData* const other = target->getItemData();
    const bool asks = item->isItemRainbow() || item->isItemScissors();
    if (asks && page_->isLiveOps()) {
        sendBack(node);
        return true;
    }
    if (!target->isLocked() && other->isItemCookware() && (item->isItemIngredient() || item->isItemDish())) {
        addIngredient(node, target);
        return true;
    }
    if (!canDropOn(node, target)) {
        if (!item->isItemScissors() || !rules_.canSplit(other)) return false;
        showTip(kTipBoardFull, node->getRow(), node->getCol());
        sendBack(node);
        return true;
    }
    if ((asks || item->isItemClock()) && item->getItemID() == other->getItemID()) joinTools(node, target);
    else if (asks) askToUseTool(node, target);
    else if (node->canMerge(target)) mergeItemNode(node, target);
    else useCapacityBubble(node, target);
    return true;
}

// Onto another tile; what lies there comes here.
void MergeTilePageLayer::moveItem(MergeItemNode* node, const MergeTilePos& tile) {
    const Ptr<MergeItemNode> other = getMergeItemNode(tile.getRow(), tile.getCol());
    const int row = node->getRow(), col = node->getCol();
    itemLayer_->removeItemNode(node);
    itemLayer_->removeItemNode(other);
    itemLayer_->hiddenCheckedBg(row, col);
    itemLayer_->hiddenCheckedBg(tile.getRow(), tile.getCol());
    rules_.move(node->getItemData(), tile);
    itemLayer_->setItemNode(node);
    itemLayer_->setItemNode(other);
    sendBack(node);
    if (other) settle(other);
    else checkProduceNewItem(row, col);
}

void MergeTilePageLayer::sendBack(MergeItemNode* node) {
    SoundManager::playEffect(kSoundMove, false);
    itemLayer_->showSelected(node->getRow(), node->getCol(), true);
    settle(node);
    checkCookwareReminder(node);
}

// Glides onto its own tile.
void MergeTilePageLayer::settle(MergeItemNode* node) {
    startItemAction(node, node->runMoveAction(getTilePosition(node->getRow(), node->getCol())));
    checkItemChecked(node);
}

// --- Merging ---

void MergeTilePageLayer::mergeItemNode(MergeItemNode* dragged, MergeItemNode* target) {
    const MergeRules::Merged merged = rules_.merge(dragged->getItemData(), target->getItemData());
    letGo(dragged, false);
    selectItemNode(target);
    dragged->runDismissAction(target->getPosition());
    if (merged.didUnlock) showUnlocked(target, 0);
    showMerged(merged, dragged, target, 0);
}

// An item has come a level higher by another one, which may be gone.
void MergeTilePageLayer::showMerged(const MergeRules::Merged& merged, const MergeItemNode* by,
                                    MergeItemNode* target, float delay) {
    const float seconds = target->runUpgradeAction(delay);
    startItemAction(target, seconds);
    itemLayer_->showSelected(target->getRow(), target->getCol(), true);
    for (MergeItemData* const item : merged.broken) showUnlocked(nodeOf(item), delay);
    if (merged.isNew) showNewItem(target, seconds);
    if (merged.bubble) flyFrom(target, addNode(merged.bubble), delay);
    checkOrderNeedReminder(target);
    runLater(delay, [level = target->getItemLevel()] { SoundManager::playMergeSoundEffect(level); });
    runLater(kReminderDelay, [this, held = Ptr<MergeItemNode>(target), level = target->getItemLevel()] {
        if (isOnBoard(held) && held->getItemLevel() == level) checkCookwareReminder(held);
    });
    if (page_->isTileEmpty(by->getRow(), by->getCol())) checkProduceNewItem(by->getRow(), by->getCol());
    host_->onGuideDidMergeItem();
}

// One step of its lock is gone.
void MergeTilePageLayer::showUnlocked(MergeItemNode* node, float delay) {
    node->runUnlockAction(delay);
    const auto before = static_cast<ItemLockedLevel>(node->getItemData()->getItemLockedLevel() + 1);
    if (page_->isLiveOps()) host_->onRunUnlockAnimation(node->getRow(), node->getCol(), before);
    else if (before == kItemLocked)
        runLater(delay,
                 [this, held = Ptr<MergeItemNode>(node)] { playOnTile(kSpineItemLock, "Break", held); });
}
