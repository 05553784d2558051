#include "merge/board/MergeItemNode.h"

#include "common/EventManager.h"
#include "config/MergeConfig.h"
#include "config/MergeTileUtil.h"
#include "data/merge/MergeItemCookware.h"
#include "engine/draw/FrameCache.h"
#include "framework/event/TDEventCenter.h"
#include "ui/Look.h"
#include "ui/MergeItemRes.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kContentZ = 2;
constexpr const char* kIdle = "Idle";
constexpr const char* kCheckedFrame = "MergeGameLayer/checked.png";

constexpr float kInBubble = 0.8f, kBehindLock = 0.9f;  // sizes of the picture
constexpr Color3 kLockedTone{240, 240, 240}, kWaitingTone{200, 200, 200};
constexpr uint8_t kDimmed = 100;

// As large as its parent and in its middle, so that all of it swings around one point.
Node* addHolder(Node* parent, int zOrder) {
    Node* const holder = Node::create();
    holder->setContentSize(parent->getContentSize());
    holder->setCascadeColorEnabled(true);
    return put(parent, holder, anchor::middle, {}, zOrder);
}

}  // namespace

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
    setContentSize({tile * getWidth(), tile * getHeight()});
    setCascadeColorEnabled(true);
    contentNode_ = addHolder(this, kContentZ);
    iconNode_ = addHolder(contentNode_, 1);
    updateNode();
    updateLocks();
    showFrame(kMarkChecked, itemData_->isChecked() ? kCheckedFrame : "");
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
    return itemData_ && other && itemData_->getCookwareData().addIngredientItem(other->itemData_);
}

// --- What it shows ---

void MergeItemNode::onEnter() {
    MergeTileNode::onEnter();
    TDEventCenter::sharedInstance()->addListener(EventManager::kEventUpdatedEnergyBoost, this,
                                                 [this](TDEvent*) { updateEnergy(); });
    scheduleUpdate();
}

void MergeItemNode::onExit() {
    TDEventCenter::sharedInstance()->removeListener(this);
    MergeTileNode::onExit();
}

void MergeItemNode::updateNode() {
    if (isSandglassSpeedUpAnimating_) return;  // its end shows what has changed
    setName(MergeItemRes::getNodeName(getItemID(), getItemLevel()));
    updatePicture();
    updateTimer();
    updateMarks();
    updateProduce();
    updateCookware();
    updateFire();
}

void MergeItemNode::setChecked(bool isChecked) {
    if (!itemData_ || itemData_->isChecked() == isChecked) return;
    itemData_->setChecked(isChecked);
    showFrame(kMarkChecked, isChecked ? kCheckedFrame : "");
}

void MergeItemNode::enableNode() { setDimmed(false); }

void MergeItemNode::disableNode() { setDimmed(true); }

void MergeItemNode::setDimmed(bool isDimmed) {
    const uint8_t opacity = isDimmed ? kDimmed : 255;
    contentNode_->setOpacity(opacity);
    if (marks_[kMarkChecked]) marks_[kMarkChecked]->setOpacity(opacity);
    // Other locks hide their item, so there is nothing to be dimmed.
    if (!isAreaLocked() && itemData_->getItemLockedLevel() == kItemLockedMergeable)
        marks_[kMarkLock]->setOpacity(opacity);
}

// --- The picture ---

// What has no animation, or whose animation is missing, is shown by its still picture.
void MergeItemNode::updatePicture() {
    const int fileID = MergeItemRes::getItemSpineFileID(getItemID(), getItemLevel());
    if (iconAnimation_ && iconAnimation_->getFileID() != fileID) {
        UISpineLoader::sharedInstance()->removeAndCacheAnimation(iconAnimation_);
        iconAnimation_ = nullptr;
    }
    if (!iconAnimation_ && fileID) {
        iconAnimation_ = put(iconNode_.get(), UISpineLoader::sharedInstance()->getAnimation(fileID),
                             anchor::middle, {}, 1);
        if (iconAnimation_) iconAnimation_->setAnimation(kIdle, true);
    }
    if (iconAnimation_) {
        if (iconSprite_) iconSprite_->removeFromParent();
        iconSprite_ = nullptr;
    } else if (const std::string name = getIconSpriteFrameName(); !iconSprite_) {
        iconSprite_ = put(iconNode_.get(), frame(name), anchor::middle, {}, 1);
    } else if (SpriteFrame* const found = FrameCache::shared().find(name)) {
        iconSprite_->setSpriteFrame(found);
    }
    updatePictureLook();
}

Node* MergeItemNode::getPicture() const {
    return iconAnimation_ ? static_cast<Node*>(iconAnimation_) : iconSprite_;
}

void MergeItemNode::updatePictureLook() {
    const bool isBehindLock = itemData_->isLocked();
    const float scale = MergeItemRes::getItemResScale(getItemID()) * (isItemBubble() ? kInBubble
                                                                      : isBehindLock ? kBehindLock
                                                                                     : 1);
    const bool isMirrored = iconAnimation_ && MergeItemRes::isMirrored(getItemID());
    Node* const picture = getPicture();
    picture->setScale(isMirrored ? -scale : scale, scale);
    picture->setOpacity(isBehindLock ? kLockedTone.r : 255);
    picture->setColor(isBehindLock ? kLockedTone : timer_.is(Timer::Clock) ? kWaitingTone : Color3::white);
}
