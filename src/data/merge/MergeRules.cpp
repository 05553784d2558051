#include "data/merge/MergeRules.h"

#include "common/Player.h"
#include "config/MergeConstant.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeTilePageData.h"
#include "data/merge/MiniMergeData.h"

using namespace engine;

namespace {

// Boards of live events have a book of their own.
bool checkBook(const MergeTilePageData& page, ItemID itemID, int itemLevel, CollectionStatus status) {
    Player& player = Player::current();
    return page.isLiveOps()
               ? player.getMiniMergeData()->checkItemCollection(itemID, itemLevel, status)
               : player.getMergeData()->getItemCollection()->checkItemCollection(itemID, itemLevel, status);
}

}  // namespace

MergeRules::Merged MergeRules::merge(MergeTilePageData& page, MergeItemData* dragged, MergeItemData* target) {
    const Ptr<MergeItemData> heldDragged = dragged, heldTarget = target;  // while they are off the page
    const MergeItemData* unlocking = page.getUnlockingBoxItem();
    if (unlocking == dragged || unlocking == target) page.setUnlockingBoxItem(nullptr);

    page.removeItemData(dragged);
    page.removeItemData(target);
    target->didMerge(dragged);
    page.setItemData(target);
    Player::current().collect(kMissionMerge, 1);

    Merged merged;
    merged.didUnlock = unlock(page, target);
    merged.broken = breakLockedNeighbours(page, *dragged->getTilePos(), *target->getTilePos());
    if (target->isItemProduce() && !target->isLocked())
        page.setProduceItemLevel(target->getItemID(), target->getItemLevel());

    boardDidChange(page);
    merged.isNew = enterInBook(page, target->getItemID(), target->getItemLevel());
    merged.bubble = createBubble(page, target);
    return merged;
}

bool MergeRules::unlock(MergeTilePageData& page, MergeItemData* item) {
    if (!item->isLocked()) return false;
    item->unlock();
    if (!item->isLocked()) page.addItemCount(item, 1);
    return true;
}

MergeRules::Items MergeRules::breakLockedNeighbours(MergeTilePageData& page, const MergeTilePos& dragged,
                                                    const MergeTilePos& target) {
    constexpr struct { int row, col; } kNeighbours[] = {{-1, 0}, {0, -1}, {0, 1}, {1, 0}};
    Items broken;
    for (const auto& neighbour : kNeighbours) {
        for (const MergeTilePos* tile : {&target, &dragged}) {
            MergeItemData* item =
                page.getItemData(tile->getRow() + neighbour.row, tile->getCol() + neighbour.col);
            if (!item || item->getItemLockedLevel() != kItemLocked) continue;
            item->unlock();
            checkBook(page, item->getItemID(), item->getItemLevel(), kCollectionSeen);
            broken.append(item);
        }
    }
    return broken;
}

MergeItemData* MergeRules::createBubble(MergeTilePageData& page, MergeItemData* merged) {
    if (page.isLiveOps() || page.getBubbleItemCount() >= kBubbleItemMaxCount) return nullptr;
    if (Player::current().getOrderLevel() < MergeConstant::kBubbleItemUnlockLevel) return nullptr;
    if (!merged->checkNewBubbleItem()) return nullptr;
    const MergeTilePos* tile = page.getProductTilePos(merged->getRow(), merged->getCol(), true);
    if (!tile) return nullptr;
    MergeItemData* bubble =
        page.createNewItemData(merged->getItemID(), merged->getItemLevel(), tile->getRow(), tile->getCol());
    bubble->setBubble(true);
    page.setItemData(bubble);
    return bubble;
}

bool MergeRules::enterInBook(const MergeTilePageData& page, ItemID itemID, int itemLevel) {
    return checkBook(page, itemID, itemLevel, kCollectionCollected);
}

void MergeRules::boardDidChange(MergeTilePageData& page) {
    if (page.isLiveOps()) page.dataChanged();
    else page.updatePreparedIngredients();
}
