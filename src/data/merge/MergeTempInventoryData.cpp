#include "data/merge/MergeTempInventoryData.h"

#include <algorithm>

#include "common/Lists.h"
#include "common/Records.h"
#include "config/Reward.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kMostSavedItems = 999;  // of one reward: a damaged count must not fill the memory

}  // namespace

MergeTempInventoryData::MergeTempInventoryData(TDCodingMark* mark) : TDCoding(mark) {}
MergeTempInventoryData::~MergeTempInventoryData() = default;

bool MergeTempInventoryData::containItem(ItemID itemID, int itemLevel) const {
    return std::ranges::any_of(
        items_, [&](const MergeItemData* item) { return item->isSameItem(itemID, itemLevel); });
}

void MergeTempInventoryData::addItem(ItemID itemID, int itemLevel, int count) {
    if (itemID == 0 || itemLevel < 1) return;
    for (int i = 0; i < count; ++i) items_.append(make<MergeItemData>(codingMark, itemID, itemLevel));
    dataChanged();
}

void MergeTempInventoryData::insertItem(ItemID itemID, int itemLevel, int count) {
    if (itemID == 0 || itemLevel < 1) return;
    for (int i = 0; i < count; ++i) items_.insert(0, make<MergeItemData>(codingMark, itemID, itemLevel));
    dataChanged();
}

void MergeTempInventoryData::didPopItem() {
    if (items_.empty()) return;
    items_.removeLast();
    dataChanged();
}

MergeTempInventoryData::Items MergeTempInventoryData::removeItems(ItemID itemID) {
    for (int i = tempRewards_.size() - 1; i >= 0; --i) {
        if (tempRewards_[i]->getType() != kRewardItem || tempRewards_[i]->getItemID() != itemID) continue;
        tempRewards_.removeAt(i);
        dataChanged();
    }
    Items removed;
    for (MergeItemData* item : items_)
        if (item->getItemID() == itemID) removed.append(item);
    for (MergeItemData* item : removed) items_.remove(item);
    if (!removed.empty()) dataChanged();
    return removed;
}

// --- Rewards on their way

void MergeTempInventoryData::addTempReward(Reward* reward) {
    if (!reward) return;
    tempRewards_.append(reward);
    dataChanged();
}

void MergeTempInventoryData::clearTempReward(Reward* reward) {
    if (!tempRewards_.contains(reward)) return;
    if (reward->getType() == kRewardItem)
        addItem(reward->getItemID(), reward->getItemLevel(), reward->getCount());
    tempRewards_.remove(reward);
    dataChanged();
}

void MergeTempInventoryData::clearTempRewards() {
    while (hasTempRewards()) clearTempReward(tempRewards_.first());
}

// --- The save

void MergeTempInventoryData::encodeWithCoder(TDCoder* coder) {
    if (!items_.empty()) encodeRecords(coder, items_, kCoderKey_ItemDatas);
    std::vector<std::vector<int>> rewards;
    for (const Reward* reward : tempRewards_)
        if (reward->getType() == kRewardItem)
            rewards.push_back({reward->getItemID(), reward->getItemLevel(), reward->getCount()});
    if (!rewards.empty()) coder->encodeStringForKey(joinRows(rewards, ','), kCoderKey_TempRewards);
}

void MergeTempInventoryData::initWithCoder(TDCoder* coder) {
    items_.append(decodeRecords<MergeItemData>(coder, kCoderKey_ItemDatas, codingMark));
    const TDString* rewards = coder->decodeStringForKey(kCoderKey_TempRewards);
    if (!rewards) return;
    for (const std::vector<int>& reward : splitRows(rewards->getString(), 3, ','))
        addItem(reward[0], reward[1], std::min(reward[2], kMostSavedItems));
}
