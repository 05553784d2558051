#include "data/merge/MiniMergeData.h"

#include <algorithm>
#include <cmath>

#include "common/CommonUtil.h"
#include "common/FileConfig.h"
#include "common/Lists.h"
#include "common/Records.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "framework/value/TDRandom.h"
#include "platform/TAManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kMonday = 1, kSunday = 7;
constexpr int kStartItems = 5;
constexpr int kMostItems = 999;  // of one order: a damaged count must not fill the memory
constexpr int kDropRatePerEnergy = 250, kDropRange = 10000;
constexpr double kEnergyOfAnItem = 40;

bool hasConfigOfAllItems() {
    for (const ItemID id : MiniMergeData::getCollectionItemIDs())
        for (int level = 1; level <= MiniMergeData::getItemMaxLevel(id); ++level)
            if (!MergeConfig::shareInstance()->getItemCfg(id, level)) return false;
    return true;
}

}  // namespace

// --- Items that wait

void MiniMergeInventory::addItem(ItemID itemID, int itemLevel, int count) {
    if (count < 1 || !MergeConfig::shareInstance()->getItemCfg(itemID, itemLevel)) return;
    for (int i = 0; i < std::min(count, kMostItems); ++i) {
        const Ptr<MergeItemData> item = make<MergeItemData>(codingMark, itemID, itemLevel);
        item->setLiveOps(true);
        items_.append(item);
    }
    dataChanged();
}

void MiniMergeInventory::didPopItem() {
    if (items_.empty()) return;
    items_.removeAt(0);
    dataChanged();
}

void MiniMergeInventory::encodeWithCoder(TDCoder* coder) { encodeRecords(coder, items_, "1"); }

void MiniMergeInventory::initWithCoder(TDCoder* coder) {
    items_ = decodeRecords<MergeItemData>(coder, "1", codingMark);
    for (MergeItemData* item : items_) item->setLiveOps(true);
}

// --- The board

MiniMergeTilePage* MiniMergeTilePage::create(TDCodingMark* mark) {
    return makePooled<MiniMergeTilePage>(mark);
}

MiniMergeTilePage* MiniMergeTilePage::create(TDCodingMark* mark, MergeTilePageCfg* cfg) {
    MiniMergeTilePage* const page = cfg ? create(mark) : nullptr;
    return page && page->init(cfg) ? page : nullptr;
}

// --- The event

MiniMergeData::MiniMergeData() : SavedRecord(FileConfig::kDataFileName_MiniMerge) {}

MiniMergeData* MiniMergeData::create() { return loaded<MiniMergeData>(); }

bool MiniMergeData::repair() {
    if (isFinished_ || !window_.isSet() || !inventory_ || !page_) return false;
    if (window_.repair(deviceTime())) dataChanged();
    return true;
}

bool MiniMergeData::checkActive() {
    if (repair() || current::merge().getOrderLevel() < MergeConstant::kMiniMergeUnlockLevel ||
        !window_.mayOpen(deviceTime()))
        return false;
    return active(CommonUtil::getEventStartTime(kMonday, kSunday), CommonUtil::getEventEndTime(kSunday));
}

bool MiniMergeData::active(double begin, double end) {
    MergeTilePageCfg* const cfg = MergeConfig::shareInstance()->getMiniMergeTilePageCfg();
    if (!cfg || cfg->getItemCfgs().empty() || begin <= 0 || end <= begin || !hasConfigOfAllItems())
        return false;
    MiniMergeTilePage* const page = MiniMergeTilePage::create(codingMark, cfg);
    if (!page) return false;

    page_ = page;
    inventory_ = make<MiniMergeInventory>(codingMark);
    inventory_->addItem(kItemMiniMerge, 1, kStartItems);
    window_ = {begin, end, end};
    orderLevel_ = current::merge().getOrderLevel();
    isFinished_ = false;
    canShowStart_ = true;
    unlockedLevel_ = 0;
    statuses_.clear();
    claimedChains_.clear();
    didClaimAll_ = false;
    seedCollection();
    dataChanged();
    TAManager::miniMerge(TAEventMiniMerge::create(orderLevel_, 0, 0));
    return true;
}

int MiniMergeData::getRemainSeconds() { return repair() ? window_.remainSeconds(deviceTime()) : 0; }

void MiniMergeData::didAutoShowStart() {
    canShowStart_ = false;
    dataChanged();
}

void MiniMergeData::didShowHelp() {
    canShowHelp_ = false;
    dataChanged();
}

void MiniMergeData::didFinished() {
    isFinished_ = true;
    dataChanged();
}

// --- Its items

void MiniMergeData::addItem(int itemLevel, int count) {
    if (repair()) inventory_->addItem(kItemMiniMerge, itemLevel, count);
}

bool MiniMergeData::checkProduceItem(int energy) {
    if (energy < 1 || isExpired()) return false;
    return TDRandom::randomInt(kDropRange) <
           std::min<int64_t>(int64_t{energy} * kDropRatePerEnergy, kDropRange + 1);
}

void MiniMergeData::getOrderReward(double energy, int& itemLevel, int& count) {
    itemLevel = 1;
    count = 0;
    if (!std::isfinite(energy) || energy < 0) return;
    double amount = std::round(std::max(energy, kEnergyOfAnItem) / kEnergyOfAnItem);
    if (amount > std::numeric_limits<int>::max()) return;
    for (; amount >= 6 && itemLevel < 4; ++itemLevel) amount = std::round(amount / 2);
    count = static_cast<int>(amount);
}

void MiniMergeData::didUnlockItem(ItemID itemID, int itemLevel) {
    if (itemID == kItemMiniMerge && itemLevel > unlockedLevel_) {
        unlockedLevel_ = itemLevel;
        dataChanged();
    }
    TAManager::miniMerge(TAEventMiniMerge::create(orderLevel_, itemID, itemLevel));
}

// --- Saving

void MiniMergeData::encodeWithCoder(TDCoder* coder) {
    coder->encodeDoubleForKey(window_.begin, "1");
    coder->encodeDoubleForKey(window_.end, "2");
    coder->encodeDoubleForKey(window_.nextOpen, "3");
    coder->encodeBoolForKey(isFinished_, "4");
    coder->encodeBoolForKey(canShowStart_, "5");
    if (inventory_) coder->encodeObjectForKey(inventory_, "7");
    if (page_) coder->encodeObjectForKey(page_, "8");
    std::vector<std::vector<int>> statuses;
    for (const auto& [index, status] : statuses_) statuses.push_back({index, status});
    coder->encodeStringForKey(joinRows(statuses, ','), "9");
    coder->encodeStringForKey(joinInts(claimedChains_, ','), "a");
    coder->encodeBoolForKey(didClaimAll_, "b");
    coder->encodeIntForKey(unlockedLevel_, "c");
    coder->encodeBoolForKey(canShowHelp_, "f");
    coder->encodeIntForKey(orderLevel_, kCoderKey_CookLevel);
}

void MiniMergeData::initWithCoder(TDCoder* coder) {
    window_ = {decodeMoment(coder, "1"), decodeMoment(coder, "2"), decodeMoment(coder, "3")};
    isFinished_ = coder->decodeBoolForKey("4", true);
    canShowStart_ = coder->decodeBoolForKey("5", false);
    inventory_ = make<MiniMergeInventory>(codingMark);
    if (TDCoder* inventory = coder->decodeObjectForKey("7")) inventory_->initWithCoder(inventory);
    page_ = nullptr;
    if (TDCoder* page = coder->decodeObjectForKey("8")) {
        page_ = MiniMergeTilePage::create(codingMark);
        page_->initWithCoder(page);
    }
    statuses_.clear();
    if (const TDString* rows = coder->decodeStringForKey("9"))
        for (const std::vector<int>& row : splitRows(rows->getString(), 2, ','))
            if (row.size() == 2 && row[1] > kCollectionUnknown && row[1] <= kCollectionClaimed)
                statuses_[row[0]] = static_cast<CollectionStatus>(row[1]);
    claimedChains_.clear();
    if (const TDString* ids = coder->decodeStringForKey("a"))
        for (const int id : splitInts(ids->getString(), ','))
            if (id == kItemMiniMerge || id == kItemMiniMergeFlower) didClaimItemFullReward(id);
    didClaimAll_ = coder->decodeBoolForKey("b", false);
    unlockedLevel_ = decodeAmount(coder, "c");
    canShowHelp_ = coder->decodeBoolForKey("f", true);
    orderLevel_ = decodeAmount(coder, kCoderKey_CookLevel);
}
