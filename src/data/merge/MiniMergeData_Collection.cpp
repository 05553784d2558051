// The event's book: a reward for every level of its two items, for each whole chain, and for both.

#include <algorithm>

#include "common/Lists.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MiniMergeData.h"

using namespace engine;

namespace {

constexpr int kLevelEnergy = 10;
constexpr int kChainEnergy = 50, kFlowerChainEnergy = 100;
constexpr int kAllEnergy = 200;
constexpr ItemID kFlowerChainItem = 405;

bool isBookItem(ItemID id) { return id == kItemMiniMerge || id == kItemMiniMergeFlower; }

Vector<Reward*> pay(const Vector<Reward*>& rewards) {
    current::user().addRewards(rewards);
    return rewards;
}

}  // namespace

const std::vector<ItemID>& MiniMergeData::getCollectionItemIDs() {
    static const std::vector<ItemID> ids = {kItemMiniMerge, kItemMiniMergeFlower};
    return ids;
}

void MiniMergeData::seedCollection() {
    for (const auto& [key, item] : page_->getItemDatas()) {
        if (item->getItemLockedLevel() == kItemLockedMergeable)
            checkItemCollection(item->getItemID(), item->getItemLevel(), kCollectionSeen);
        else if (!item->isLocked())
            checkItemCollection(item->getItemID(), item->getItemLevel(), kCollectionCollected);
    }
}

bool MiniMergeData::checkItemCollection(ItemID itemID, int itemLevel, CollectionStatus status) {
    if (!isBookItem(itemID) || itemLevel < 1 || itemLevel > getItemMaxLevel(itemID)) return false;
    const CollectionStatus now = getItemCollection(itemID, itemLevel);
    const bool isStep = (status == kCollectionSeen && now == kCollectionUnknown) ||
                        (status == kCollectionCollected && now < kCollectionCollected) ||
                        (status == kCollectionClaimed && now == kCollectionCollected);
    if (!isStep) return false;
    statuses_[MergeConfig::getItemIndex(itemID, itemLevel)] = status;
    if (itemID == kItemMiniMerge && status != kCollectionSeen)
        unlockedLevel_ = std::max(unlockedLevel_, itemLevel);
    dataChanged();
    return true;
}

CollectionStatus MiniMergeData::getItemCollection(ItemID itemID, int itemLevel) const {
    const auto found = statuses_.find(MergeConfig::getItemIndex(itemID, itemLevel));
    return found == statuses_.end() ? kCollectionUnknown : found->second;
}

// --- How full it is

int MiniMergeData::countOf(ItemID itemID, CollectionStatus from) const {
    int count = 0;
    for (int level = 1; level <= getItemMaxLevel(itemID); ++level)
        count += getItemCollection(itemID, level) >= from;
    return count;
}

int MiniMergeData::getCollectedItemCount(ItemID itemID) const {
    return countOf(itemID, kCollectionCollected);
}

int MiniMergeData::getUnclaimedItemCount(ItemID itemID) const {
    return countOf(itemID, kCollectionCollected) - countOf(itemID, kCollectionClaimed);
}

void MiniMergeData::getItemCollectionProgress(ItemID itemID, int& claimed, int& total) const {
    claimed = countOf(itemID, kCollectionClaimed);
    total = getItemMaxLevel(itemID);
}

void MiniMergeData::getAllCollectionProgress(int& claimed, int& total) const {
    claimed = total = 0;
    for (const ItemID id : getCollectionItemIDs()) {
        claimed += countOf(id, kCollectionClaimed);
        total += getItemMaxLevel(id);
    }
}

bool MiniMergeData::isItemFullCollected(ItemID itemID) const {
    return countOf(itemID, kCollectionClaimed) == getItemMaxLevel(itemID);
}

bool MiniMergeData::isAllFullCollected() const {
    return std::ranges::all_of(getCollectionItemIDs(), [this](ItemID id) { return isItemFullCollected(id); });
}

// --- Its rewards

bool MiniMergeData::hasClaimedItemFullReward(ItemID itemID) const { return contains(claimedChains_, itemID); }

bool MiniMergeData::canClaimItemFullReward(ItemID itemID) {
    return repair() && isItemFullCollected(itemID) && !hasClaimedItemFullReward(itemID);
}

void MiniMergeData::didClaimItemFullReward(ItemID itemID) {
    if (hasClaimedItemFullReward(itemID)) return;
    claimedChains_.push_back(itemID);
    dataChanged();
}

bool MiniMergeData::canClaimAllCollectionReward() {
    return repair() && isAllFullCollected() && !didClaimAll_;
}

void MiniMergeData::didClaimAllCollectionReward() {
    didClaimAll_ = true;
    dataChanged();
}

Vector<Reward*> MiniMergeData::getCollectionItemRewards(ItemID itemID) const {
    if (itemID == kItemMiniMerge) return {Reward::create(kRewardEnergy, kChainEnergy)};
    return {Reward::create(kRewardEnergy, kFlowerChainEnergy),
            Reward::create(kRewardItem, 1, kFlowerChainItem, 1)};
}

Vector<Reward*> MiniMergeData::getAllCollectionItemRewards() const {
    return {Reward::create(kRewardEnergy, kAllEnergy)};
}

Vector<Reward*> MiniMergeData::claimCollectionItem(ItemID itemID, int itemLevel) {
    if (!repair() || !checkItemCollection(itemID, itemLevel, kCollectionClaimed)) return {};
    return pay({Reward::create(kRewardEnergy, kLevelEnergy)});
}

Vector<Reward*> MiniMergeData::claimItemFullReward(ItemID itemID) {
    if (!canClaimItemFullReward(itemID)) return {};
    didClaimItemFullReward(itemID);
    return pay(getCollectionItemRewards(itemID));
}

Vector<Reward*> MiniMergeData::claimAllCollectionReward() {
    if (!canClaimAllCollectionReward()) return {};
    didClaimAllCollectionReward();
    return pay(getAllCollectionItemRewards());
}

Vector<Reward*> MiniMergeData::claimUnclaimedRewards() {
    if (!isActive() || !isExpired()) return {};
    didFinished();
    return pay(getUnclimedRewards());
}

Vector<Reward*> MiniMergeData::getUnclimedRewards() const {
    Vector<Reward*> owed;
    const auto add = [&owed](Reward* reward) {
        if (reward) Reward::addUpRewards(owed, {reward});
    };
    if (page_) {
        for (const auto& [key, item] : page_->getItemDatas()) {
            if (item->isLocked()) continue;
            add(MergeRules::worthOf(item));
            for (const MergeItemData* extra : item->getExtraRewards()) add(MergeRules::worthOf(extra));
        }
    }
    int unclaimed = 0;
    bool isAll = true;
    for (const ItemID id : getCollectionItemIDs()) {
        const bool isWhole = getCollectedItemCount(id) == getItemMaxLevel(id);
        if (isWhole && !hasClaimedItemFullReward(id))
            Reward::addUpRewards(owed, getCollectionItemRewards(id));
        isAll &= isWhole;
        unclaimed += getUnclaimedItemCount(id);
    }
    if (unclaimed > 0) add(Reward::create(kRewardEnergy, unclaimed * kLevelEnergy));
    if (isAll && !didClaimAll_) Reward::addUpRewards(owed, getAllCollectionItemRewards());
    return owed;
}
