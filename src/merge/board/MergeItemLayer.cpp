#include "merge/board/MergeItemLayer.h"

#include <algorithm>
#include <map>

#include "config/MergeTileUtil.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/Look.h"
#include "ui/MergeItemRes.h"
#include "ui/MotionActions.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kTagLift = 15;

// The tiles of one locked area.
struct Area {
    int top = kMergeMaxTileHeight, bottom = -1, left = kMergeMaxTileWidth, right = -1;

    void add(int row, int col) {
        top = std::min(top, row);
        bottom = std::max(bottom, row);
        left = std::min(left, col);
        right = std::max(right, col);
    }
};

}  // namespace

MergeItemLayer* MergeItemLayer::create(MergeTilePageData* page) {
    return createWith<MergeItemLayer>([page](MergeItemLayer& layer) { return layer.initLayer(page); });
}

bool MergeItemLayer::initLayer(MergeTilePageData* page) {
    ignoreAnchorForPosition(false);
    page_ = page;
    if (!page_) return true;
    setContentSize(page_->getTilePageContentSize());
    for (int row = 0; row < page_->getMaxTileHeight(); ++row)
        for (int col = 0; col < page_->getMaxTileWidth(); ++col) {
            MergeItemNode* const node = MergeItemNode::createWithData(page_->getItemData(row, col));
            addItemNodeInLayer(node);
            setItemNode(node);
        }
    showAreaLockTags();
    return true;
}

// --- Items ---

MergeItemNode* MergeItemLayer::getItemNode(int row, int col) const {
    return page_ && page_->isTileActive(row, col) ? getItemNode(MergeTileUtil::getTilePosKey(row, col))
                                                  : nullptr;
}

void MergeItemLayer::setItemNode(MergeItemNode* node) {
    if (node) itemNodes_.insert(node->getTilePosKey(), node);
}

void MergeItemLayer::removeItemNode(const MergeItemNode* node) {
    if (node) removeItemNode(node->getTilePosKey());
}

void MergeItemLayer::removeItemNode(int row, int col) {
    removeItemNode(MergeTileUtil::getTilePosKey(row, col));
}

void MergeItemLayer::addItemNodeInLayer(MergeItemNode* node) {
    if (!node) return;
    node->setAnchorPoint(anchor::middle);
    node->setPosition(getTilePosition(node->getRow(), node->getCol()));
    addChild(node);
    reorderItemNodeNormal(node);
}

Vec2 MergeItemLayer::getTilePosition(int row, int col) const {
    return page_ ? page_->getTilePosition(row, col) : Vec2();
}

void MergeItemLayer::reorderItemNode(MergeItemNode* node, LayerZOrder zOrder) {
    if (!node) return;
    const int sheet = zOrder == kZItem ? MergeItemRes::getItemFileID(node->getItemID()) : 0;
    node->setLocalZOrder(zOrder + sheet);
}

// --- The selection frame ---

void MergeItemLayer::showSelected(int row, int col, bool isAnimated) {
    showSelected(isAnimated);
    selected_->setPosition(getTilePosition(row, col));
}

void MergeItemLayer::showSelected(bool isAnimated) {
    if (!selected_) selected_ = put(this, frame("MergeItem/selected.png"), anchor::middle, {}, kZSelected);
    selected_->setVisible(true);
    selected_->stopAllActions();
    selected_->setScale(isAnimated ? 0 : 1);
    if (!isAnimated) return;
    const auto scale = [](float seconds, float to) {
        return Ease::create(ScaleTo::create(seconds, to), ease::sineInOut);
    };
    selected_->runAction(Sequence::create(scale(0.1f, 1.15f), scale(0.08f, 0.95f), scale(0.08f, 1)));
}

void MergeItemLayer::hiddenSelected() {
    if (!selected_) return;
    selected_->stopAllActions();
    selected_->setVisible(false);
}

// --- The ground of a tile ---

void MergeItemLayer::showCheckedBg(int row, int col, bool isLight) {
    showTileBg(row, col,
               isLight ? "MergeGameLayer/tile_green_light.png" : "MergeGameLayer/tile_green_deep.png");
}

void MergeItemLayer::showCookDoneBg(int row, int col) {
    showTileBg(row, col, "MergeGameLayer/tile_yellow.png");
}

void MergeItemLayer::showTileBg(int row, int col, const std::string& name) {
    const int key = MergeTileUtil::getTilePosKey(row, col);
    if (SpriteExt* const shown = tileBgs_.find(key)) {
        shown->setSpriteFrame(name);
        return;
    }
    SpriteExt* const ground = put(this, frame(name), anchor::middle, {}, kZTileBackground);
    ground->setPosition(getTilePosition(row, col));
    tileBgs_.insert(key, ground);
}

void MergeItemLayer::hiddenCheckedBg(int row, int col) {
    const int key = MergeTileUtil::getTilePosKey(row, col);
    if (SpriteExt* const ground = tileBgs_.find(key)) ground->removeFromParent();
    tileBgs_.erase(key);
}

void MergeItemLayer::hiddenAllCheckedBgs() {
    for (const auto& [key, ground] : tileBgs_) ground->removeFromParent();
    tileBgs_.clear();
}

// --- Locked areas ---

void MergeItemLayer::showAreaLockTags() {
    std::map<int, Area> areas;  // by level
    for (const auto& [key, node] : itemNodes_)
        if (node->isAreaLocked())
            areas[node->getItemData()->getAreaUnlockLevel()].add(node->getRow(), node->getCol());

    for (const auto& [level, area] : areas) {
        SpriteExt* const tag =
            put(this, frame("MergeItem/lock_level_bg.png"), anchor::middle, {}, kZAreaLockTag);
        const Vec2 corners = getTilePosition(area.top, area.left) + getTilePosition(area.bottom, area.right);
        tag->setPosition(corners / 2 + design(Vec2{0, kTagLift}));
        put(tag, TDLabelSpriteFrame::create(std::to_string(level), "MergeItem/LockNumber/"), anchor::middle);
        areaLockTags_.insert(level, tag);
    }
}

bool MergeItemLayer::getAreaLockTagWorldPosition(int areaLevel, Vec2& position) const {
    const SpriteExt* const tag = areaLockTags_.find(areaLevel);
    if (!tag || !tag->getParent()) return false;
    position = tag->getParent()->convertToWorldSpace(tag->getPosition());
    return true;
}

void MergeItemLayer::unlockAreaTag(int areaLevel) {
    SpriteExt* const tag = areaLockTags_.find(areaLevel);
    if (!tag) return;
    tag->runAction(Sequence::create(shrinkOut(), RemoveSelf::create()));
    areaLockTags_.erase(areaLevel);
}
