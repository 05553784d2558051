#include "merge/board/MergeItemNode.h"

#include "config/MergeConfig.h"
#include "config/MergeTileUtil.h"
#include "ui/MergeItemRes.h"

using namespace engine;
using namespace tandrel2d;

void MergeTileNode::setPos(int row, int col) {
    setRow(row);
    setCol(col);
}

int MergeTileNode::getTilePosKey() const { return MergeTileUtil::getTilePosKey(getRow(), getCol()); }

// --- The item ---

MergeItemNode* MergeItemNode::createWithData(MergeItemData* item) {
    return createWith<MergeItemNode>([item](MergeItemNode& node) { return node.initWithData(item); });
}

MergeItemNode::~MergeItemNode() = default;

bool MergeItemNode::initWithData(MergeItemData* item) {
    if (!item) return false;
    itemData_ = item;
    const float tile = MergeConfig::shareInstance()->getTileSize();
    setContentSize({tile * static_cast<float>(getWidth()), tile * static_cast<float>(getHeight())});
    setCascadeOpacityEnabled(true);
    setCascadeColorEnabled(true);
    return true;
}

std::string MergeItemNode::getIconSpriteFrameName() const {
    return itemData_ ? MergeItemRes::getItemSpriteFrameName(getItemID(), getItemLevel()) : std::string();
}

void MergeItemNode::setRow(int row) {
    if (itemData_) itemData_->setRow(row);
}

void MergeItemNode::setCol(int col) {
    if (itemData_) itemData_->setCol(col);
}

void MergeItemNode::setPos(int row, int col) {
    if (itemData_) itemData_->setPos(row, col);
}

void MergeItemNode::setStatus(ItemStatus status) {
    if (itemData_) itemData_->setStatus(status);
}

bool MergeItemNode::isStatusExchangeable() const {
    return getStatus() == kItemStatusIdle || getStatus() == kItemStatusDragged;
}

bool MergeItemNode::canMerge(const MergeItemNode* other) const {
    return itemData_ && other && itemData_->canMerge(other->itemData_);
}

void MergeItemNode::merge(const MergeItemNode* other) {
    if (itemData_ && other) itemData_->mergeData(other->itemData_);
}

void MergeItemNode::exchange(const MergeItemNode* other) {
    if (itemData_ && other) itemData_->exchangeData(other->itemData_);
}

void MergeItemNode::change() {
    if (itemData_) itemData_->didChange();
}

bool MergeItemNode::addIngredient(const MergeItemNode* other) {
    return itemData_ && other && itemData_->addIngredientItem(other->itemData_);
}

// --- What it shows ---

void MergeItemNode::updateNode() {}

void MergeItemNode::onEnter() { MergeTileNode::onEnter(); }

void MergeItemNode::onExit() { MergeTileNode::onExit(); }

// Written next: until then an item stands still.

void MergeItemNode::setChecked(bool isChecked) {}
void MergeItemNode::checkCapacity() {}
void MergeItemNode::showBoostCapacity() {}
void MergeItemNode::hiddenBoostCapacity() {}
void MergeItemNode::showClock() {}
void MergeItemNode::hiddenClock() {}
void MergeItemNode::stopClockUpdate() {}
void MergeItemNode::hiddenTag() {}
void MergeItemNode::didCollectItemTag() {}
void MergeItemNode::enableNode() {}
void MergeItemNode::disableNode() {}
void MergeItemNode::startBubbleIdleAction() {}
void MergeItemNode::stopBubbleIdleAction() {}
void MergeItemNode::playCookwareSound() {}
void MergeItemNode::playCookwareCookBeginAnimation() {}
void MergeItemNode::playCookwareSandglassSpeedUpAnimation() {}
void MergeItemNode::runAfterCookwareSandglassSpeedUpFinished(std::function<void()> call) {
    if (call) call();
}
float MergeItemNode::runClockSpeedUpProgressAction(float from, float to, bool isCompleted,
                                                   std::function<void()> done) {
    if (done) done();
    return 0;
}
void MergeItemNode::prepareFlambeModeCharge() {}
bool MergeItemNode::playFlambeModeCharge() { return false; }
void MergeItemNode::finishFlambeModeCharge() {}
void MergeItemNode::runTapAction() {}
float MergeItemNode::runMoveAction(Vec2 target) {
    setPosition(target);
    return 0;
}
float MergeItemNode::runUpgradeAction(float delay) { return delay; }
float MergeItemNode::runChargeAction() { return 0; }
float MergeItemNode::runChangeAction() { return 0; }
void MergeItemNode::runDismissAction(Vec2 target) { removeFromParent(); }
float MergeItemNode::runDestoryAction(bool isBouncing) { return 0; }
float MergeItemNode::runRollbackAction() { return 0; }
float MergeItemNode::runCancelAction() { return 0; }
float MergeItemNode::runSubmitOrderAction(Vec2 target, float scale) {
    removeFromParent();
    return 0;
}
void MergeItemNode::runBubbleDisappearAction(Vec2 position) { removeFromParent(); }
float MergeItemNode::runUnlockBubbleAction() { return 0; }
void MergeItemNode::runUnlockAction(float delay) {}
void MergeItemNode::runAreaUnlockAction(float delay) {}
float MergeItemNode::runAccelerateAction() { return 0; }
float MergeItemNode::runAddBoostCapacityAction(int capacity, int bubbleLevel, float delay) { return delay; }
float MergeItemNode::runProduceAction(const MergeTilePos* source, Vec2 from, Vec2 to, float delay) {
    setPosition(to);
    return delay;
}
float MergeItemNode::runProduceAction(float delay) { return delay; }
float MergeItemNode::runPopAction(Vec2 from, Vec2 to) {
    setPosition(to);
    return 0;
}
float MergeItemNode::runRewardAction(Vec2 from, Vec2 to, float delay) {
    setPosition(to);
    return delay;
}
void MergeItemNode::runCreateAction(float delay, bool isSuper) {}
void MergeItemNode::showHintAnimation() {}
void MergeItemNode::hiddenHintAnimation() {}
void MergeItemNode::runHintAction(const MergeTilePos* partner, Vec2 direction) {}
void MergeItemNode::runMergeHintAction(const MergeTilePos* partner, Vec2 direction) {}
void MergeItemNode::runLockedHintAction() {}
void MergeItemNode::runInventoryHintAction() {}
void MergeItemNode::stopHintAction() {}
