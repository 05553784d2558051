// The mini-merge event, as somebody plays it who takes every merge that he finds.

#include <algorithm>

#include "common/Constants.h"
#include "common/Times.h"
#include "compiler/simulation/SimulatedPlayer.h"
#include "data/merge/MergeData.h"
#include "data/merge/MiniMergeData.h"

using namespace engine;

namespace pack {
namespace {

constexpr int kMostMoves = 1000;  // at once: a garden that grows by itself would have no end

// What falls out of plants that have merged, and what of that is for the player himself.
bool gather(MergeRules& rules, const MergeTilePageData& page) {
    for (const auto& [key, item] : page.getItemDatas())
        if (!item->isLocked() && (rules.releaseReward(item).item || rules.collect(item))) return true;
    return false;
}

// A free tile where a merge uncovers something.
const MergeTilePos* tileToUncover(const MergeTilePageData& page) {
    for (const MergeTilePos* tile : page.getEmptyTilePosList())
        for (const auto& [row, col] : {std::pair(-1, 0), {0, -1}, {0, 1}, {1, 0}}) {
            const MergeItemData* const beside = page.getItemData(tile->getRow() + row, tile->getCol() + col);
            if (beside && beside->getItemLockedLevel() == kItemLocked) return tile;
        }
    return nullptr;
}

// With a locked one first: it gives its own worth.
bool mergePlants(MergeRules& rules, const MergeTilePageData& page) {
    MergeItemData *dragged = nullptr, *target = nullptr;
    for (const auto& [key, item] : page.getItemDatas())
        for (const auto& [other, onto] : page.getItemDatas())
            if (item != onto && !item->isLocked() && (!target || onto->isLocked()) && onto->canMerge(item)) {
                dragged = item;
                target = onto;
            }
    if (!target) return false;
    const MergeTilePos* const tile = target->isLocked() ? nullptr : tileToUncover(page);
    if (tile) rules.move(target, *tile);
    rules.merge(Ptr<MergeItemData>(dragged), Ptr<MergeItemData>(target));
    return true;
}

bool plant(MergeRules& rules, const MergeTilePageData& page, MiniMergeInventory& waiting) {
    const Ptr<MergeItemData> item = waiting.getFirstItem();
    const MergeTilePos* const tile = item ? page.getEmptyTilePos(false) : nullptr;
    if (!tile) return false;
    item->setPos(tile->getRow(), tile->getCol());
    rules.receive(item);
    waiting.didPopItem();
    return true;
}

bool isBookFull(const MiniMergeData& garden) {
    return std::ranges::all_of(MiniMergeData::getCollectionItemIDs(), [&](ItemID id) {
        return garden.getCollectedItemCount(id) == MiniMergeData::getItemMaxLevel(id);
    });
}

// With a full book he has seen it all.
bool tend(MiniMergeData& garden) {
    const MergeTilePageData& page = *garden.getTilePageData();
    MergeRules rules(garden.getTilePageData());
    return !isBookFull(garden) && (gather(rules, page) || mergePlants(rules, page) ||
                                   plant(rules, page, *garden.getInventoryData()));
}

}  // namespace

bool SimulatedPlayer::fillsGardenAtOnce() {
    MiniMergeData& garden = *user_.getMiniMergeData();
    garden.active(deviceTime(), deviceTime() + kSecondsPerWeek);
    watchEvents();
    visitGarden();
    return isBookFull(garden) || tend(garden);
}

void SimulatedPlayer::visitGarden() {
    MiniMergeData& garden = *user_.getMiniMergeData();
    if (garden.isExpired()) {
        receive(kEventGarden, garden.claimUnclaimedRewards());
        return watchEvents();  // the next one begins at once
    }
    for (int moves = 0; moves < kMostMoves && tend(garden); ++moves) {
    }
    for (const ItemID id : MiniMergeData::getCollectionItemIDs()) {
        for (int level = 1; level <= MiniMergeData::getItemMaxLevel(id); ++level)
            receive(kEventGarden, garden.claimCollectionItem(id, level));
        receive(kEventGarden, garden.claimItemFullReward(id));
    }
    receive(kEventGarden, garden.claimAllCollectionReward());
    GardenWeek& week = gardens_.back();
    if (week.daysToFill == 0 && isBookFull(garden))
        week.daysToFill = (deviceTime() - week.begin) / kSecondsPerDay;
}

}  // namespace pack
