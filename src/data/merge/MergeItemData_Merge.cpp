// Merging, and what else changes an item's level.

#include <algorithm>

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeDropItem.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeItemData.h"
#include "data/merge/MergeItemProduce.h"
#include "framework/value/TDRandom.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// A bubble's chance in percent: 4 at the first level, twice that with each further one.
constexpr int kFirstBubbleLevel = 4;
// Higher levels keep the chance of this one.
constexpr int kLastBubbleLevel = 7;
constexpr int kFirstBubbleRate = 4;

// A merge of main generators gives so many full charges on top.
constexpr int kMergeCharges = 2;

}  // namespace

bool MergeItemData::canMerge(MergeItemData* other) {
    // isSameItem() is false for null, so it has to stand before other is used. As both have the
    // same id and level, one check for the highest level and for a dish covers the pair.
    return isSameItem(other) && itemID_ != kItemLeaderboardIngredient && !isMaxLevel() && !isItemDish() &&
           isReadyToMerge() && other->isReadyToMerge();
}

bool MergeItemData::isReadyToMerge() {
    // kItemLockedMergeable passes, unlike kItemLocked.
    if (lockedLevel_ == kItemLocked || areaUnlockLevel_ > 0 || isItemBubble()) return false;
    MergeItemBox* box = getBoxData();
    return (!box || box->canMerge()) && isCookwareEmpty();
}

void MergeItemData::mergeData(MergeItemData* other) {
    if (canMerge(other)) didMerge(other);
}

void MergeItemData::didMerge(MergeItemData* other) {
    if (isMaxLevel()) return;
    // setItemLevel() drops this item's generator, so a Ptr holds it until its charges are passed
    // on.
    const Ptr<MergeItemProduce> mine = isItemProduceMain() ? getProduceData() : nullptr;
    const Ptr<MergeItemProduce> theirs = other->isItemProduceMain() ? other->getProduceData() : nullptr;
    setItemLevel(itemLevel_ + 1);

    // Asked again for the new level, which can be a generator even if the parents were none; their
    // pointers are then null.
    if (isItemProduceMain() && isItemProduce()) inheritCharges(mine, theirs);
    if (itemID_ == kItemMiniMerge || itemID_ == kItemMiniMergeFlower) {
        addExtraRewards(other->extraRewards_);
        checkExtraRewards();
    }
    checkFlambeMode();
}

// What two main generators had left goes on in the one that they became.
void MergeItemData::inheritCharges(MergeItemProduce* first, MergeItemProduce* second) {
    MergeItemProduce* produce = getProduceData();
    // Inheriting clears the pools, so the new level's own pool has to be assigned after it.
    produce->inheritProduceItemPools(first, second);
    assignProduceItemPool();
    // With a table capacity of 10, a generator that starts at 10 rises to 30; parents with 3 and 0
    // left make it 33.
    produce->addCapacity(kMergeCharges * produce->getCapacityCfg());
    for (MergeItemProduce* parent : {first, second}) {
        if (!parent) continue;
        produce->addCapacity(parent->getCapacity());
        produce->addBoostCapacity(parent->getBoostCapacity());
    }
}

// Generator and box are made anew for the level; cookware keeps what it holds.
void MergeItemData::setItemLevel(int itemLevel) {
    itemLevel_ = itemLevel;
    // The cached row is that of the old level.
    cfg_ = nullptr;
    produce_ = nullptr;
    box_ = nullptr;
    if (cookware_) cookware_->setItemLevel(itemLevel);
    dataChanged();
}

void MergeItemData::didSplit() { rollback(1); }

void MergeItemData::rollback(int levels) {
    // Level 1 is the lowest: level 3 can go back by 2, while a step of 3 changes nothing.
    if (levels < itemLevel_) setItemLevel(itemLevel_ - levels);
}

void MergeItemData::didChange() {
    const MergeDropItem* drop = produceNewItem();
    if (!drop) return;
    // The id has to be set before setItemLevel(), which clears the generator that gave the drop.
    itemID_ = drop->getItemID();
    setItemLevel(drop->getItemLevel());
}

void MergeItemData::didAddBoostCapacity(int count) {
    if (MergeItemProduce* produce = getProduceData()) produce->addBoostCapacity(count);
}

bool MergeItemData::checkNewBubbleItem() const {
    if (!isItemIngredient() || itemLevel_ < kFirstBubbleLevel) return false;
    // Levels 4, 5, 6 and 7 give 4, 8, 16 and 32 percent; a rare ingredient at level 7 gets 32 * 3
    // / 2 = 48.
    int rate = kFirstBubbleRate << (std::min(itemLevel_, kLastBubbleLevel) - kFirstBubbleLevel);
    if (MergeConfig::shareInstance()->isRareIngredient(itemID_)) rate = rate * 3 / 2;
    return TDRandom::randomIntBetween(1, 100) <= rate;
}

void MergeItemData::checkFlambeMode() {
    const bool isBurning = current::flambe().isItemAccelerated(itemID_);
    // Acts on a change only, because switching a generator on also fills it.
    if (isBurning == part().isAccelerateModeActive()) return;
    if (isBurning) part().activateAccelerateMode();
    else part().deactivateAccelerateMode();
}
