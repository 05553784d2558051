#include "data/merge/MergeTilePageData.h"

#include <algorithm>

#include "common/Records.h"
#include "config/MergeConfig.h"
#include "config/MergeTileUtil.h"
#include "data/Current.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemCollection.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

using namespace engine;
using namespace tandrel2d;

bool MergeTilePageData::init(MergeTilePageCfg* cfg) {
    if (!cfg) return true;
    for (const auto& [key, text] : cfg->getItemCfgs()) {
        std::vector<int> cell =
            splitInts(text);  // id, level, and perhaps the lock and the area's order level
        if (cell.size() < 2 || !isTileKey(key)) continue;
        cell.resize(4);
        const Ptr<MergeItemData> item =
            make<MergeItemData>(codingMark, cell[0], cell[1], cell[3], static_cast<ItemLockedLevel>(cell[2]));
        place(item, key);
        setItemData(item);
        if (item->isItemProduce() && !item->isLocked()) setProduceItemLevel(cell[0], cell[1]);
    }
    return true;
}

// --- Tiles

bool MergeTilePageData::isTileActive(int row, int col) const {
    return row >= 0 && row < height_ && col >= 0 && col < width_;
}

bool MergeTilePageData::isTileKey(int key) const {
    int row = 0, col = 0;
    MergeTileUtil::decodeTilePosKey(key, row, col);
    return isTileActive(row, col);
}

Vec2 MergeTilePageData::getTilePosition(int row, int col) const {
    return MergeTileUtil::getTilePosition(row, col, width_, height_);
}

MergeTilePos* MergeTilePageData::getTilePos(Vec2 position) const {
    return MergeTileUtil::getTilePos(position, width_, height_);
}

Size MergeTilePageData::getTilePageContentSize() const {
    const float tile = MergeConfig::shareInstance()->getTileSize();
    return {tile * width_, tile * height_};
}

// --- Items

MergeItemData* MergeTilePageData::getItemData(int row, int col) const {
    return isTileActive(row, col) ? getItemData(MergeTileUtil::getTilePosKey(row, col)) : nullptr;
}

bool MergeTilePageData::isBoardFull() const { return items_.size() >= width_ * height_; }

void MergeTilePageData::place(MergeItemData* item, int key) const {
    int row = 0, col = 0;
    MergeTileUtil::decodeTilePosKey(key, row, col);
    item->setPos(row, col);
    item->setLiveOps(isLiveOps_);
}

void MergeTilePageData::setItemData(MergeItemData* item) {
    if (!item) return;
    item->assignProduceItemPool();
    items_.insert(item->getTilePosKey(), item);
    dataChanged();
}

void MergeTilePageData::removeItemData(MergeItemData* item) {
    if (item && getItemData(item->getTilePosKey()) == item) removeItemData(item->getTilePosKey());
}

void MergeTilePageData::removeItemData(int row, int col) { removeItemData(getItemData(row, col)); }

void MergeTilePageData::removeItemData(int key) {
    MergeItemData* item = getItemData(key);
    if (!item) return;
    pooled(Ptr<MergeItemData>(item));  // who took it off still works with it
    items_.erase(key);
    dataChanged();
}

Vector<MergeItemData*> MergeTilePageData::removeItems(ItemID itemID) {
    Vector<MergeItemData*> removed;
    for (const auto& [key, item] : items_)
        if (item->getItemID() == itemID) removed.append(item);
    for (MergeItemData* item : removed) removeItemData(item);
    return removed;
}

MergeItemData* MergeTilePageData::createNewItemData(ItemID itemID, int itemLevel, int row, int col) {
    const Ptr<MergeItemData> item = make<MergeItemData>(codingMark, itemID, itemLevel);
    place(item, MergeTileUtil::getTilePosKey(row, col));
    item->checkFlambeMode();
    return pooled(item);
}

void MergeTilePageData::resetItemStatus() {
    for (const auto& [key, item] : items_) item->setStatus(kItemStatusIdle);
}

void MergeTilePageData::clearItemTag(ItemTag tag) {
    for (const auto& [key, item] : items_)
        if (item->getItemTag() == tag) item->setItemTag(0);
}

// --- Counts

const MergeTilePageData::Counts& MergeTilePageData::counts() const {
    return counts_.get([this] {
        Counts counts;
        for (const auto& [key, item] : items_) {
            counts.bubbles += item->isItemBubble();
            if (item->isItemBubble() || item->isLocked()) continue;
            counts.items.add(item->getItemIndex());
            if (!item->isItemCookware()) continue;
            if (item->isCooking()) counts.cooking.add(item->getDishItem()->getItemIndex());
            else if (item->isCookDone()) counts.cookDone.add(item->getDishItem()->getItemIndex());
        }
        return counts;
    });
}

int MergeTilePageData::getItemCount(ItemID itemID, int itemLevel) const {
    return counts().items.of(MergeConfig::getItemIndex(itemID, itemLevel));
}
int MergeTilePageData::getCookingDishCount(ItemID itemID, int itemLevel) const {
    return counts().cooking.of(MergeConfig::getItemIndex(itemID, itemLevel));
}
int MergeTilePageData::getCookDoneDishCount(ItemID itemID, int itemLevel) const {
    return counts().cookDone.of(MergeConfig::getItemIndex(itemID, itemLevel));
}

int64_t MergeTilePageData::getItemValue(ItemID itemID, int levelCap) const {
    const int maxLevel = MergeConfig::shareInstance()->getItemMaxLevel(itemID);
    const int last = levelCap > 0 ? std::min(levelCap, maxLevel) : maxLevel;
    int64_t value = 0;
    for (int level = 1; level <= last; ++level) value += getItemCount(itemID, level) * levelUnits(level);
    return value;
}

int MergeTilePageData::getChargingMainProducerCount() const {
    return std::ranges::count_if(items_, [](const auto& entry) {
        MergeItemData* item = entry.second;
        return item->isItemProduceMain() && item->getTotalCapacity() < 1 && item->getRemainSeconds() > 0;
    });
}

bool MergeTilePageData::hasRestingGenerator() const {
    return std::ranges::any_of(items_, [](const auto& entry) { return entry.second->isResting(); });
}

// --- Free tiles

MergeTilePos* MergeTilePageData::getEmptyTilePos(bool isFromBottom) const {
    for (int i = 0; i < height_; ++i) {
        const int row = isFromBottom ? height_ - 1 - i : i;
        for (int col = 0; col < width_; ++col)
            if (isTileEmpty(row, col)) return MergeTilePos::create(row, col);
    }
    return nullptr;
}

Vector<MergeTilePos*> MergeTilePageData::getEmptyTilePosList() const {
    Vector<MergeTilePos*> empty;
    for (int row = 0; row < height_; ++row)
        for (int col = 0; col < width_; ++col)
            if (isTileEmpty(row, col)) empty.append(MergeTilePos::create(row, col));
    return empty;
}

MergeTilePos* MergeTilePageData::getProductTilePos(int row, int col, bool isWide) const {
    if (!isTileActive(row, col)) return nullptr;
    if (isTileEmpty(row, col)) return MergeTilePos::create(row, col);

    // Ring by ring: right, down, left and up from the upper left corner, which comes last itself.
    constexpr struct { int row, col; } kDirections[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
    const int rings = isWide ? std::max({row, height_ - 1 - row, col, width_ - 1 - col}) : 1;
    for (int ring = 1; ring <= rings; ++ring) {
        int r = row - ring, c = col - ring;
        for (const auto& direction : kDirections) {
            for (int step = 0; step < 2 * ring; ++step) {
                r += direction.row;
                c += direction.col;
                if (isTileActive(r, c) && isTileEmpty(r, c)) return MergeTilePos::create(r, c);
            }
        }
    }
    return nullptr;
}

MergeItemData* MergeTilePageData::getGuideInventoryItem() const {
    for (int row = height_ - 1; row >= 0; --row) {
        for (int col = width_ - 1; col >= 0; --col) {
            MergeItemData* item = getItemData(row, col);
            if (item && !item->isItemProduce() && !item->isItemCurrency() && item->canStoreToInventory())
                return item;
        }
    }
    return nullptr;
}

// --- The one box that is being unlocked

void MergeTilePageData::setUnlockingBoxItem(MergeItemData* item) {
    if (item == unlockingBox_ || (item && !item->isItemBox())) return;
    unlockingBox_ = item;
    dataChanged();
}

MergeItemData* MergeTilePageData::getUnlockingBoxItem() {
    MergeItemBox* box = unlockingBox_ ? unlockingBox_->getBoxData() : nullptr;
    if (!box || !box->isUnlocking()) setUnlockingBoxItem(nullptr);
    return unlockingBox_;
}

// --- Generators

void MergeTilePageData::setProduceItemLevel(ItemID itemID, int itemLevel) {
    if (itemLevel <= getProduceItemLevel(itemID)) return;
    produceItemLevels_[itemID] = itemLevel;
    dataChanged();
}

int MergeTilePageData::getProduceItemLevel(ItemID itemID) const {
    const auto found = produceItemLevels_.find(itemID);
    return found == produceItemLevels_.end() ? 0 : found->second;
}

// --- Offers that are free once

bool MergeTilePageData::canUseFreeProduceRefill(ItemID itemID, int itemLevel) const {
    if (itemID == 602 && itemLevel == 6) return !didUseFreeRefill602_;
    if (itemID == 601 && itemLevel == 7) return !didUseFreeRefill601_;
    return false;
}

bool MergeTilePageData::hasFreeRefill(MergeItemData* item) const {
    return canUseFreeProduceRefill(item->getItemID(), item->getItemLevel()) && item->isProduceEmpty();
}

int MergeTilePageData::getProduceRefillDiamonds(MergeItemData* item) const {
    return !item || hasFreeRefill(item) ? 0 : item->getAccelerateDiamonds();
}

bool MergeTilePageData::tryUseFreeProduceRefill(MergeItemData* item) {
    if (!item || !hasFreeRefill(item)) return false;
    if (item->getItemID() == 602) didUseFreeRefill602_ = true;
    else didUseFreeRefill601_ = true;
    dataChanged();
    return true;
}

bool MergeTilePageData::tryUseFreeCookingSpeedUp() {
    return changeValue(*this, didUseFreeCookingSpeedUp_, true);
}

// --- Areas and the fire

void MergeTilePageData::checkAreaLock() {
    const int orderLevel = current::merge().getOrderLevel();
    for (const auto& [key, item] : items_) {
        if (item->getAreaUnlockLevel() < 1 || item->getAreaUnlockLevel() > orderLevel) continue;
        item->unlockArea();
        current::itemCollection().addItem(item);
    }
}

void MergeTilePageData::checkFlambeMode() {
    for (const auto& [key, item] : items_) item->checkFlambeMode();
}

// --- The save

void MergeTilePageData::encodeWithCoder(TDCoder* coder) {
    if (!items_.empty()) {
        auto* items = TDDictionary::create(items_.size());
        for (const auto& [key, item] : items_) items->set(item, toText(key));
        coder->encodeDictionaryForKey(items, kCoderKey_ItemDatas);
    }
    if (unlockingBox_) coder->encodeIntForKey(unlockingBox_->getTilePosKey(), kCoderKey_UnlockingBoxItem);
    if (!produceItemLevels_.empty()) {
        std::vector<std::vector<int>> rows;
        for (const auto& [itemID, itemLevel] : produceItemLevels_) rows.push_back({itemID, itemLevel});
        coder->encodeStringForKey(joinRows(rows), kCoderKey_ProduceItemLevel);
    }
    if (didUseFreeRefill602_) coder->encodeBoolForKey(true, kCoderKey_FreeRefillProduce602Level6Used);
    if (didUseFreeRefill601_) coder->encodeBoolForKey(true, kCoderKey_FreeRefillProduce601Level7Used);
    if (didUseFreeCookingSpeedUp_) coder->encodeBoolForKey(true, kCoderKey_FreeCookingSpeedUpUsed);
}

void MergeTilePageData::initWithCoder(TDCoder* coder) {
    if (const TDDictionary* items = coder->decodeDictionaryForKey(kCoderKey_ItemDatas))
        for (const auto& [key, record] : *items) readItem(key, valueCast<TDCoder>(record));
    checkAreaLock();

    MergeItemData* box = getItemData(coder->decodeIntForKey(kCoderKey_UnlockingBoxItem, -1));
    if (box && box->isItemBox()) unlockingBox_ = box;
    if (const TDString* text = coder->decodeStringForKey(kCoderKey_ProduceItemLevel))
        for (const std::vector<int>& row : splitRows(text->getString(), 2))
            produceItemLevels_[row[0]] = row[1];
    didUseFreeRefill602_ = coder->decodeBoolForKey(kCoderKey_FreeRefillProduce602Level6Used);
    didUseFreeRefill601_ = coder->decodeBoolForKey(kCoderKey_FreeRefillProduce601Level7Used);
    didUseFreeCookingSpeedUp_ = coder->decodeBoolForKey(kCoderKey_FreeCookingSpeedUpUsed);

    checkFlambeMode();
}

void MergeTilePageData::readItem(const std::string& keyText, TDCoder* record) {
    if (!record) return;
    const int key = parseInt(keyText);
    if (toText(key) != keyText || !isTileKey(key)) {
        log("A saved item lies outside its board: tile " + keyText);
        return;
    }
    const Ptr<MergeItemData> item = make<MergeItemData>(codingMark);
    item->initWithCoder(record);
    place(item, key);
    items_.insert(key, item);
}
