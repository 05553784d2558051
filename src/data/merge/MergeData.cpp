/*
 * Holds the state of the merge game and hands out its parts. Five parts are made with the object
 * and are saved inside its own record, as are the tile page and the produce pools, which come into
 * being when they are first asked for or found in a save. Other records, such as the leaderboard
 * or the item collection, live in records_, and the sales in a list of their own; save() writes
 * these after the main record. A missing key leaves a part as it was constructed, so loading also
 * works with a save that lacks some parts.
 */
#include "data/merge/MergeData.h"

#include <algorithm>

#include "common/FileConfig.h"
#include "common/Records.h"
#include "config/MergeConfig.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/events/MergeEnergySaleData.h"
#include "data/events/MergeEnergyStoreData.h"
#include "data/events/MergeSaleData.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeGuideManager.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeStoreData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/merge/PinataPartyData.h"
#include "data/merge/ProduceItemPoolData.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// Fills a record that already exists. Without the key it keeps its present values, and the object
// itself is never replaced.
template <class T>
void read(const TDCoder* coder, const Ptr<T>& record, const char* key) {
    if (TDCoder* values = coder->decodeObjectForKey(key)) record->initWithCoder(values);
}

}  // namespace

MergeData::MergeData()
    : SavedRecord(FileConfig::kDataFileName_Merge),
      inventory_(make<MergeInventoryData>(codingMark)),
      tempInventory_(make<MergeTempInventoryData>(codingMark)),
      orders_(make<MergeOrderManager>(codingMark)),
      store_(make<MergeStoreData>(codingMark)),
      energyStore_(make<MergeEnergyStoreData>(codingMark)) {}

MergeData::~MergeData() = default;

bool MergeData::save() {
    // The answer tells only whether the main record was saved; the others are written whatever it
    // says.
    const bool isSaved = SavedRecord::save();
    records_.save();
    // Goes through sales_ itself, not getSales(), so saving does not load sales that nobody has
    // asked for.
    for (MergeSaleData* const sale : sales_) sale->save();
    return isSaved;
}

// --- Records

MergeTilePageData* MergeData::getTilePageData() {
    if (page_) return page_;
    // page_ is set before init(), so a call that comes back here meanwhile gets this page instead
    // of building a second one. A page read from a save ends at the check above and is not laid
    // out again.
    page_ = make<MergeTilePageData>(codingMark);
    page_->init(MergeConfig::shareInstance()->getTilePageCfg());
    getItemCollection()->addItems(page_->getItemDatas());
    return page_;
}

ProduceItemPoolData* MergeData::getProduceItemPoolData() {
    if (!producePools_) producePools_ = make<ProduceItemPoolData>(codingMark);
    return producePools_;
}

MergeItemCollection* MergeData::getItemCollection() { return records_.get<MergeItemCollection>(); }
MergeEnergySaleData* MergeData::getEnergySaleData() { return records_.get<MergeEnergySaleData>(); }
MergeSaleData* MergeData::getBeginSaleData() { return getSaleData(kMergeSaleBegin); }
MergeSaleData* MergeData::getClockSaleData() { return getSaleData(kMergeSaleClock); }
MergeSaleData* MergeData::getCookSaleData() { return getSaleData(kMergeSaleCook); }
MergeEnergyBoostData* MergeData::getEnergyBoostData() { return records_.get<MergeEnergyBoostData>(); }
FlambeModeData* MergeData::getFlambeModeData() { return records_.get<FlambeModeData>(); }
LeaderboardData* MergeData::getLeaderboardData() { return records_.get<LeaderboardData>(); }
PinataPartyData* MergeData::getPinataPartyData() { return records_.get<PinataPartyData>(); }
MergeGuideManager* MergeData::getGuideManager() { return records_.get<MergeGuideManager>(); }

// The type serves as an index, so kMergeSales must list the sales in the order of their types,
// without gaps, from kMergeSaleBegin on.
MergeSaleData* MergeData::getSaleData(MergeSaleType type) { return getSales()[type - kMergeSaleBegin]; }

// The first call makes and loads all sales at once; later calls answer the same list.
const Vector<MergeSaleData*>& MergeData::getSales() {
    if (!sales_.empty()) return sales_;
    for (const MergeSale& sale : kMergeSales) {
        sales_.append(make<MergeSaleData>(sale.type));
        sales_.last()->load();
    }
    return sales_;
}

std::vector<SavedRecord*> MergeData::getRecords() {
    std::vector<SavedRecord*> records = records_.getAll();
    // Calls getSales(), so asking for the records also loads the sales if that has not happened
    // yet.
    records.insert(records.end(), getSales().begin(), getSales().end());
    return records;
}

// --- Level and marks

void MergeData::orderUpgrade(int level) {
    // Set before the inventory checks its items, so that a check which asks for the level sees the
    // new one.
    orderLevel_ = level;
    inventory_->checkMainProduceItems();
    dataChanged();
}

void MergeData::unlock() {
    isLocked_ = false;
    dataChanged();
}

// Answers true in every case. The first call on a locked game also unlocks it and marks the data
// as changed, so this is more than a query.
bool MergeData::isActive() {
    if (isLocked_) unlock();
    return true;
}

void MergeData::setDontShowBubbleConfirm(bool dont) {
    // Keeps the moment of the choice rather than a flag, so that it can be compared with today; -1
    // stands for no choice.
    dontShowBubbleConfirm_.at = dont ? deviceTime() : -1;
    dataChanged();
}

bool MergeData::shouldShowBubbleConfirm() {
    if (!dontShowBubbleConfirm_.isSet()) return false;
    if (dontShowBubbleConfirm_.isToday()) return true;
    setDontShowBubbleConfirm(false);
    return false;
}

int MergeData::getItemCount(int itemID, int itemLevel) {
    int count = inventory_->getItemCount(itemID, itemLevel);
    for (const MergeItemData* item : tempInventory_->getItemDatas())
        count += item->isSameItem(itemID, itemLevel);
    // Builds the page if there is none yet, so counting can lay out the tiles and add their items
    // to the collection.
    for (const auto& [key, item] : getTilePageData()->getItemDatas())
        count += item->isSameItem(itemID, itemLevel);
    return count;
}

// --- Saving

void MergeData::encodeWithCoder(TDCoder* coder) {
    coder->encodeObjectForKey(orders_, kCoderKey_OrderManager);
    coder->encodeObjectForKey(inventory_, kCoderKey_InventoryData);
    coder->encodeObjectForKey(tempInventory_, kCoderKey_TempInventoryData);
    coder->encodeObjectForKey(store_, kCoderKey_StoreData);
    coder->encodeObjectForKey(energyStore_, kCoderKey_EnergyStoreData);
    // The page and the pools are left out while they do not exist. Loading then leaves them empty,
    // and their getters make them when needed.
    if (page_) coder->encodeObjectForKey(page_, kCoderKey_TilePageData);
    if (producePools_) coder->encodeObjectForKey(producePools_, kCoderKey_ProduceItemPoolData);
    // Written only when locked, which fits the false that loading assumes for a missing key.
    if (isLocked_) coder->encodeBoolForKey(true, kCoderKey_IsLocked);
    if (dontShowBubbleConfirm_.isSet())
        coder->encodeDoubleForKey(dontShowBubbleConfirm_.at, kCoderKey_DontShowBubbleConfirm);
    if (orderLevel_ > 0) coder->encodeIntForKey(orderLevel_, kCoderKey_OrderLevel);
    coder->encodeIntForKey(legacyRewardMask_, kCoderKey_LegacyRestaurantRewardMask);
}

// The page asks for the order level while it is read.
void MergeData::initWithCoder(TDCoder* coder) {
    // Whatever was saved, the level is at least 1 after loading. It has to be read before the page
    // further down.
    orderLevel_ = std::max(coder->decodeIntForKey(kCoderKey_OrderLevel, orderLevel_), 1);
    // A missing mask becomes -1, which keeps it apart from a saved 0.
    legacyRewardMask_ = coder->decodeIntForKey(kCoderKey_LegacyRestaurantRewardMask, -1);
    if (TDCoder* pools = coder->decodeObjectForKey(kCoderKey_ProduceItemPoolData)) {
        producePools_ = make<ProduceItemPoolData>(codingMark);
        producePools_->initWithCoder(pools);
    }
    read(coder, orders_, kCoderKey_OrderManager);
    read(coder, inventory_, kCoderKey_InventoryData);
    read(coder, tempInventory_, kCoderKey_TempInventoryData);
    read(coder, store_, kCoderKey_StoreData);
    read(coder, energyStore_, kCoderKey_EnergyStoreData);
    if (TDCoder* page = coder->decodeObjectForKey(kCoderKey_TilePageData)) {
        // As in getTilePageData(), page_ is set before it is filled, so code that asks for the
        // page during the reading gets this one.
        page_ = make<MergeTilePageData>(codingMark);
        page_->initWithCoder(page);
    }
    isLocked_ = coder->decodeBoolForKey(kCoderKey_IsLocked, false);
    dontShowBubbleConfirm_.at =
        decodeMoment(coder, kCoderKey_DontShowBubbleConfirm, dontShowBubbleConfirm_.at);
}
