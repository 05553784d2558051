#include "data/merge/MergeInventoryData.h"

#include <algorithm>

#include "common/Records.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeTilePageData.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kMostSlots = 9999;  // that anybody can have bought

}  // namespace

const std::map<ItemID, int> MergeInventoryData::KMaxProduceUnlockDates{
    {601, 80}, {602, 100}, {603, 120}, {604, 150}, {605, 200}};

int MergeInventoryData::getProduceUnlockLevel(ItemID itemID) {
    return std::min(KMaxProduceUnlockDates.at(itemID), MergeConfig::shareInstance()->getMaxOrderLevel());
}

bool MergeInventoryData::isProduceInventoryActive() const {
    return current::merge().getOrderLevel() >= MergeConstant::kProduceInventoryUnlockLevel;
}

bool MergeInventoryData::isMaxProduceInventoryActive() const {
    return current::merge().getOrderLevel() >= KMaxProduceUnlockDates.begin()->second;
}

// --- Slots

int MergeInventoryData::getNewSlotUnlockDiamonds() const {
    return MergeConfig::shareInstance()->getInventoryUnlockDiamonds(capacity_ + 1);
}

void MergeInventoryData::unlockNewSlot() {
    ++capacity_;
    dataChanged();
}

// --- Putting away

// A finished generator, the first of its kind, once the player is far enough.
bool MergeInventoryData::needsNoSlot(const MergeItemData* item) const {
    if (!isProduceInventoryActive() || !item->isItemProduceMain() || !item->isMaxLevel()) return false;
    const ItemID itemID = item->getItemID();
    return KMaxProduceUnlockDates.contains(itemID) && !checkProduceItem(itemID) &&
           current::merge().getOrderLevel() >= getProduceUnlockLevel(itemID);
}

bool MergeInventoryData::pushItem(MergeItemData* item) {
    if (!item) return false;
    if (needsNoSlot(item)) {
        pushProduceItem(item);
        return true;
    }
    if (isInventoryFull()) return false;
    items_.append(item);
    itemCounts_.add(item->getItemIndex());
    dataChanged();
    return true;
}

void MergeInventoryData::pushProduceItem(MergeItemData* item) {
    if (!item || checkProduceItem(item->getItemID())) return;
    produceItems_.insert(item->getItemID(), item);
    dataChanged();
}

void MergeInventoryData::checkMainProduceItems() {
    for (MergeItemData* item : Items(items_)) {
        if (!needsNoSlot(item)) continue;
        pushProduceItem(item);
        takeOut(item);
    }
}

void MergeInventoryData::takeOut(MergeItemData* item) {
    itemCounts_.remove(item->getItemIndex());
    items_.remove(item);
    dataChanged();
}

// --- Back onto the board

bool MergeInventoryData::placeOnBoard(MergeItemData* item) {
    const MergeTilePos* tile = item ? current::page().getEmptyTilePos(false) : nullptr;
    if (!tile) return false;
    item->setPos(tile->getRow(), tile->getCol());
    current::page().setItemData(item);
    popItems_.append(item);
    return true;
}

bool MergeInventoryData::popItem(int displayIndex) {
    MergeItemData* item = getItemDataCache(displayIndex);
    if (!placeOnBoard(item)) return false;
    takeOut(item);
    removeItemDatasCache(displayIndex);
    return true;
}

bool MergeInventoryData::popProduceItem(ItemID itemID) {
    if (!placeOnBoard(getProduceItemData(itemID))) return false;
    produceItems_.erase(itemID);
    dataChanged();
    return true;
}

void MergeInventoryData::reloadItemDatasCache() {
    shownItems_.clear();
    for (int i = 0; i < items_.size(); ++i) shownItems_.insert(i, items_[i]);
}

// --- Counts

int MergeInventoryData::getItemCount(ItemID itemID, int itemLevel) const {
    return itemCounts_.of(MergeConfig::getItemIndex(itemID, itemLevel));
}

void MergeInventoryData::reloadItemCount() {
    itemCounts_.clear();
    for (const MergeItemData* item : items_) itemCounts_.add(item->getItemIndex());
}

int64_t MergeInventoryData::getItemValue(ItemID itemID) const {
    int64_t value = 0;
    for (int level = 1; level <= MergeConfig::shareInstance()->getItemMaxLevel(itemID); ++level)
        value += getItemCount(itemID, level) * levelUnits(level);
    return value;
}

// --- Taking out what has gone

void MergeInventoryData::removeItem(ItemID itemID, int itemLevel) {
    const auto found = std::ranges::find_if(
        items_, [&](const MergeItemData* item) { return item->isSameItem(itemID, itemLevel); });
    if (found == items_.end()) return;
    takeOut(*found);
    reloadItemDatasCache();
}

MergeInventoryData::Items MergeInventoryData::removeItems(ItemID itemID) {
    for (int i = popItems_.size() - 1; i >= 0; --i)
        if (popItems_[i]->getItemID() == itemID) popItems_.removeAt(i);

    Items removed;
    for (MergeItemData* item : items_)
        if (item->getItemID() == itemID) removed.append(item);
    for (MergeItemData* item : removed) takeOut(item);
    if (!removed.empty()) reloadItemDatasCache();
    return removed;
}

void MergeInventoryData::clearItemTag(ItemTag tag) {
    for (MergeItemData* item : items_)
        if (item->getItemTag() == tag) item->setItemTag(0);
}

void MergeInventoryData::checkFlambeMode() {
    for (MergeItemData* item : items_) item->checkFlambeMode();
    for (const auto& [itemID, item] : produceItems_) item->checkFlambeMode();
    for (MergeItemData* item : popItems_) item->checkFlambeMode();
}

// --- The save

void MergeInventoryData::encodeWithCoder(TDCoder* coder) {
    coder->encodeIntForKey(capacity_, kCoderKey_Capacity);
    if (!items_.empty()) encodeRecords(coder, items_, kCoderKey_ItemDatas);
    if (produceItems_.empty()) return;
    Items generators;
    for (const auto& [itemID, item] : produceItems_) generators.append(item);
    encodeRecords(coder, generators, kCoderKey_ProduceItemDatas);
}

void MergeInventoryData::initWithCoder(TDCoder* coder) {
    capacity_ = decodeWithin(coder, kCoderKey_Capacity, 0, kMostSlots, capacity_);
    items_.append(decodeRecords<MergeItemData>(coder, kCoderKey_ItemDatas, codingMark));
    reloadItemCount();
    for (MergeItemData* item : decodeRecords<MergeItemData>(coder, kCoderKey_ProduceItemDatas, codingMark))
        produceItems_.insert(item->getItemID(), item);
}
