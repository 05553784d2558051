#include "data/merge/MergeRules.h"

#include "config/MergeConstant.h"
#include "config/MissionCfg.h"
#include "data/Current.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeTilePageData.h"
#include "data/merge/MiniMergeData.h"

using namespace engine;

namespace {

// Boards of live events have a book of their own.
bool checkBook(const MergeTilePageData& page, ItemID itemID, int itemLevel, CollectionStatus status) {
    if (page.isLiveOps()) return current::miniMerge().checkItemCollection(itemID, itemLevel, status);
    return current::itemCollection().checkItemCollection(itemID, itemLevel, status);
}

}  // namespace

MergeRules::MergeRules(MergeTilePageData* page) : page_(page) {}
MergeRules::~MergeRules() = default;

void MergeRules::move(MergeItemData* item, const MergeTilePos& tile) {
    const Ptr<MergeItemData> held = item, other = page_->getItemData(tile.getRow(), tile.getCol());
    page_->removeItemData(item);
    if (other) {
        page_->removeItemData(other);
        item->exchangeData(other);
        page_->setItemData(other);
    } else {
        item->setPos(tile.getRow(), tile.getCol());
    }
    page_->setItemData(item);
}

MergeRules::Merged MergeRules::merge(MergeItemData* dragged, MergeItemData* target) {
    const MergeItemData* unlocking = page_->getUnlockingBoxItem();
    if (unlocking == dragged || unlocking == target) page_->setUnlockingBoxItem(nullptr);

    page_->removeItemData(dragged);
    page_->removeItemData(target);
    target->didMerge(dragged);
    page_->setItemData(target);
    current::user().collect(kMissionMerge, 1);
    return didRaise(target, *dragged->getTilePos());
}

// An item has come a level higher by another one, which lay on the tile `from`.
MergeRules::Merged MergeRules::didRaise(MergeItemData* item, const MergeTilePos& from) {
    Merged merged;
    merged.didUnlock = item->isLocked();
    item->unlock();
    merged.broken = breakLockedNeighbours(from, *item->getTilePos());
    recordGenerator(item);
    merged.isNew = enterInBook(item->getItemID(), item->getItemLevel());
    merged.bubble = createBubble(item);
    return merged;
}

// On the four sides of both tiles.
MergeRules::Items MergeRules::breakLockedNeighbours(const MergeTilePos& from, const MergeTilePos& to) {
    constexpr struct { int row, col; } kSides[] = {{-1, 0}, {0, -1}, {0, 1}, {1, 0}};
    Items broken;
    for (const auto& side : kSides) {
        for (const MergeTilePos* tile : {&to, &from}) {
            MergeItemData* item = page_->getItemData(tile->getRow() + side.row, tile->getCol() + side.col);
            if (!item || item->getItemLockedLevel() != kItemLocked) continue;
            item->unlock();
            checkBook(*page_, item->getItemID(), item->getItemLevel(), kCollectionSeen);
            broken.append(item);
        }
    }
    return broken;
}

// Mostly there is none: chance decides, and a board holds no more than a few.
MergeItemData* MergeRules::createBubble(const MergeItemData* merged) {
    if (page_->isLiveOps() || page_->getBubbleItemCount() >= kBubbleItemMaxCount) return nullptr;
    if (current::merge().getOrderLevel() < MergeConstant::kBubbleItemUnlockLevel) return nullptr;
    if (!merged->checkNewBubbleItem()) return nullptr;
    const MergeTilePos* tile = page_->getProductTilePos(merged->getRow(), merged->getCol(), true);
    if (!tile) return nullptr;
    MergeItemData* bubble =
        page_->createNewItemData(merged->getItemID(), merged->getItemLevel(), tile->getRow(), tile->getCol());
    bubble->setBubble(true);
    page_->setItemData(bubble);
    return bubble;
}

void MergeRules::recordGenerator(const MergeItemData* item) {
    if (item->isItemProduce() && !item->isLocked())
        page_->setProduceItemLevel(item->getItemID(), item->getItemLevel());
}

MergeRules::Items MergeRules::openAreas() {
    Items opened;
    for (const auto& [key, item] : page_->getItemDatas())
        if (item->getAreaUnlockLevel() > 0) opened.append(item);
    page_->checkAreaLock();
    for (int i = opened.size() - 1; i >= 0; --i)
        if (opened[i]->getAreaUnlockLevel() > 0) opened.removeAt(i);
    return opened;
}

bool MergeRules::enterInBook(ItemID itemID, int itemLevel) {
    return checkBook(*page_, itemID, itemLevel, kCollectionCollected);
}
