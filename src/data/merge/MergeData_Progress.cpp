// What the player's progress owes: items of cook levels and restaurants.

#include <algorithm>
#include <array>
#include <tuple>

#include "common/Lists.h"
#include "config/DataConfig.h"
#include "config/LegacyRewards.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/RestaurantBuildData.h"

using namespace engine;

namespace {

using Place = std::tuple<int, int, int>;  // restaurant, chest, step

bool isProgressItem(ItemID id) { return isCookware(id) || isMainGenerator(id); }

// Progress items by id, in items of level 1.
class Holdings {
public:
    void add(ItemID id, int level, int64_t count = 1) {
        if (isProgressItem(id)) units_[id] += count * levelUnits(level);
    }
    void add(const Vector<Reward*>& rewards) {
        for (const Reward* reward : rewards)
            if (reward->getType() == kRewardItem)
                add(reward->getItemID(), reward->getItemLevel(), reward->getCount());
    }
    void remove(const MergeItemData* item) {
        if (!item->isItemBubble()) add(item->getItemID(), item->getItemLevel(), -1);
    }

    auto begin() const { return units_.begin(); }
    auto end() const { return units_.end(); }

private:
    std::map<ItemID, int64_t> units_;
};

// The rewards of all steps that are built.
void addBuiltSteps(Holdings& owed, const RestaurantBuildData& progress) {
    const Place next = {progress.getRestaurantID(), progress.getChestID(), progress.getStep()};
    for (int id = 1; id <= progress.getRestaurantID(); ++id) {
        const MainRestaurantCfg* restaurant = DataConfig::shareInstance()->getRestaurantCfg(id);
        if (!restaurant) continue;
        for (const auto& [chestID, chest] : restaurant->getChestCfgs())
            for (const auto& [number, step] : chest->getStepCfgs())
                if (Place{id, chestID, number} < next) owed.add(step->getRewards());
    }
}

}  // namespace

bool MergeData::migrateRestaurantRewards() {
    if (legacyRewardMask_ >= 0) return false;
    const RestaurantBuildData& progress = current::restaurants();
    const Place now = {progress.getRestaurantID(), progress.getChestID(), progress.getStep()};
    legacyRewardMask_ = 0;
    for (std::size_t i = 0; i < std::size(kLegacyRewards); ++i)
        if (kLegacyRewards[i].place < now) legacyRewardMask_ |= 1 << i;
    dataChanged();
    return true;
}

Vector<Reward*> MergeData::getLegacyRestaurantRewards(int cookLevel, bool orHigher) const {
    Vector<Reward*> rewards;
    if (legacyRewardMask_ <= 0) return rewards;
    for (std::size_t i = 0; i < std::size(kLegacyRewards); ++i) {
        const LegacyReward& row = kLegacyRewards[i];
        const bool isWanted = orHigher ? row.cookLevel >= cookLevel : row.cookLevel == cookLevel;
        if (isWanted && (legacyRewardMask_ & (1 << i)))
            rewards.append(Reward::create(kRewardItem, 1, row.itemID, row.itemLevel));
    }
    return rewards;
}

Vector<Reward*> MergeData::getCookLevelRewards(int cookLevel) const {
    Vector<Reward*> rewards;
    const CookLevelCfg* cfg = MergeConfig::shareInstance()->getCookLevelCfg(cookLevel);
    if (!cfg) return rewards;
    const Vector<Reward*> given = getLegacyRestaurantRewards(cookLevel, false);
    for (const Reward* reward : cfg->getRewards()) {
        const bool isItem = reward->getType() == kRewardItem;
        if (isItem && !Reward::canRewardItem(reward->getItemID())) continue;
        int count = reward->getCount();
        for (Reward* old : given) {
            if (!isItem || !old->isSameKind(reward)) continue;
            const int both = std::min(count, old->getCount());
            old->setCount(old->getCount() - both);
            count -= both;
        }
        if (count > 0)
            rewards.append(
                Reward::create(reward->getType(), count, reward->getItemID(), reward->getItemLevel()));
    }
    return rewards;
}

void MergeData::checkProgressItemRewards() {
    MergeConfig* const config = MergeConfig::shareInstance();
    if (!config->getTilePageCfg() || orderLevel_ < 1) return;
    migrateRestaurantRewards();

    Holdings owed;
    for (const auto& [key, cell] : config->getTilePageCfg()->getItemCfgs())
        if (const std::vector<int> item = splitInts(cell); item.size() >= 2) owed.add(item[0], item[1]);
    for (int level = 1; level < orderLevel_; ++level) {
        const CookLevelCfg* cfg = config->getCookLevelCfg(level);
        if (!cfg) return;
        owed.add(cfg->getRewards());
    }
    owed.add(getLegacyRestaurantRewards(orderLevel_, true));
    addBuiltSteps(owed, current::restaurants());

    tempInventory_->clearTempRewards();
    for (const auto& [key, item] : getTilePageData()->getItemDatas()) owed.remove(item);
    for (const MergeItemData* item : tempInventory_->getItemDatas()) owed.remove(item);
    for (const MergeItemData* item : inventory_->getItemDatas()) owed.remove(item);
    for (const auto& [id, item] : inventory_->getProduceItemDatas()) owed.remove(item);

    for (auto [id, units] : owed) {
        for (int level = config->getItemMaxLevel(id); level >= 1 && units > 0; --level) {
            const int64_t count = units / levelUnits(level);
            if (count < 1) continue;
            tempInventory_->addItem(id, level, static_cast<int>(count));
            units -= count * levelUnits(level);
        }
    }
}
