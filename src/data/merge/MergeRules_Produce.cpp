// How generators and boxes give new items.

#include <algorithm>

#include "common/Constants.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/merge/MergeDropItem.h"
#include "data/merge/MergeItemProduce.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTilePageData.h"
#include "data/merge/MiniMergeData.h"
#include "data/player/EnergyData.h"

using namespace engine;

namespace {

constexpr double kClockSeconds = kSecondsPerHour;  // that a clock takes off every generator's timer
constexpr int kChangeEnergy = 1;

MergeRules::Produced refused(MergeRules::Refusal refusal) {
    MergeRules::Produced produced;
    produced.refusal = refusal;
    return produced;
}

}  // namespace

int MergeRules::energyFor(MergeItemData* generator) {
    if (!generator->isConsumeEnergy()) return 0;
    return generator->canEnergyBoost() ? current::energyBoost().getEnergyConsume() : 1;
}

// What the player can pay for comes last: it would not help with the others.
MergeRules::Refusal MergeRules::refusalOf(MergeItemData* generator) const {
    if (generator->getTotalCapacity() < 1) return Refusal::Recharging;
    const MergeDropItem* drop = generator->canProduce() ? generator->produceNewItem() : nullptr;
    if (!drop) return Refusal::Unready;
    const bool isChanging = generator->getItemProduceType() == kProduceChanging;
    if (!isChanging && !page_->getProductTilePos(generator->getRow(), generator->getCol(), true))
        return Refusal::BoardFull;
    if (current::energy().getEnergys() < energyFor(generator)) return Refusal::OutOfEnergy;
    const bool isEnough = isChanging && current::orders().isChangedItemEnough(drop->getItemID());
    return isEnough ? Refusal::NotNeeded : Refusal::None;
}

MergeRules::Produced MergeRules::produce(MergeItemData* generator) {
    const Refusal refusal = refusalOf(generator);
    if (refusal != Refusal::None) return refused(refusal);
    if (generator->getItemProduceType() == kProduceChanging) return change(generator);

    const MergeDropItem* drop = generator->produceNewItem();
    const int energy = energyFor(generator);
    const int level = generator->canEnergyBoost() ? boostedLevel(*drop) : drop->getItemLevel();
    const MergeTilePos* tile = page_->getProductTilePos(generator->getRow(), generator->getCol(), true);
    Produced produced = give(generator, drop->getItemID(), level, *tile);
    if (energy < 1) return produced;
    // An item of a level more is worth two, and costs as much.
    spend(1 << (level - drop->getItemLevel()), produced);
    produced.energySaved = energy - produced.energy;
    return produced;
}

MergeRules::Produced MergeRules::produceFree(MergeItemData* source, bool isWide) {
    const MergeTilePos* tile = page_->getProductTilePos(source->getRow(), source->getCol(), isWide);
    if (!tile) return refused(Refusal::BoardFull);
    const MergeDropItem* drop = source->canProduce() ? source->produceNewItem() : nullptr;
    if (!drop) return refused(Refusal::Unready);
    return give(source, drop->getItemID(), drop->getItemLevel(), *tile);
}

// What the source has drawn.
MergeRules::Produced MergeRules::give(MergeItemData* source, ItemID itemID, int itemLevel,
                                      const MergeTilePos& tile) {
    source->didProduce();
    Produced produced = place(itemID, itemLevel, tile);
    produced.emptied = checkEmptied(source);
    return produced;
}

// With the energy boost a generator gives what is wanted, else the highest. The level that it leaps over for
// the highest enters the book without a word.
int MergeRules::boostedLevel(const MergeDropItem& drop) {
    const ItemID itemID = drop.getItemID();
    const int level = drop.getItemLevel(), extraLevels = current::energyBoost().getExtraItemLevel();
    if (extraLevels < 1) return level;
    const int maxLevel = std::max(MergeConfig::shareInstance()->getItemMaxLevel(itemID), level);
    const int highest = std::min(level + extraLevels, maxLevel);
    const int last = std::min(level + extraLevels - 1, maxLevel);
    if (const std::optional<int> wanted = wantedLevel(itemID, level, last)) return *wanted;
    if (highest > level) enterInBook(itemID, level);
    return highest;
}

// What the orders lack or, if they ask for none of these levels, what completes a pair.
std::optional<int> MergeRules::wantedLevel(ItemID itemID, int first, int last) const {
    bool isNeeded = false;
    for (int lacking = last; lacking >= first; --lacking) {
        const int required = current::orders().getMergeHintRequiredCount(itemID, lacking);
        if (required < 1) continue;
        if (page_->getItemValue(itemID, lacking) / levelUnits(lacking) < required) return lacking;
        isNeeded = true;
    }
    if (isNeeded) return std::nullopt;
    for (int single = first; single <= last; ++single)
        if (page_->getItemCount(itemID, single) % 2 == 1) return single;
    return std::nullopt;
}

MergeRules::Produced MergeRules::place(ItemID itemID, int itemLevel, const MergeTilePos& tile) {
    Produced produced;
    produced.item = page_->createNewItemData(itemID, itemLevel, tile.getRow(), tile.getCol());
    produced.isNew = enterInBook(itemID, itemLevel);
    page_->setItemData(produced.item);
    return produced;
}

// What becomes of a generator or box that has given an item.
MergeRules::Emptied MergeRules::checkEmptied(MergeItemData* source) {
    if (source->getTotalCapacity() > 0) return Emptied::No;
    const int type = source->getItemProduceType();
    if (source->isItemBox() || type == kProduceDisappearing) {
        page_->removeItemData(source);
        return Emptied::Gone;
    }
    if (type < kProduceRollback || type > kProduceRollbackLast) return Emptied::Recharging;
    page_->removeItemData(source);
    source->rollback(type - kProduceRollback + 1);
    page_->setItemData(source);
    return Emptied::RolledBack;
}

// Pays for what has been given. Energy may win an item for the mini-merge event.
void MergeRules::spend(int energy, Produced& produced) {
    if (!current::energy().use(energy, true)) return;
    produced.energy = energy;
    if (page_->isLiveOps() || !current::miniMerge().checkProduceItem(energy)) return;
    current::miniMerge().addItem(1, 1);
    produced.gaveEventItem = true;
}

MergeRules::Produced MergeRules::change(MergeItemData* generator) {
    const bool costsEnergy = generator->isConsumeEnergy();
    if (costsEnergy && current::energy().getEnergys() < kChangeEnergy) return refused(Refusal::OutOfEnergy);
    Produced produced;
    produced.item = generator;
    page_->removeItemData(generator);
    generator->didChange();
    page_->setItemData(generator);
    produced.isNew = enterInBook(generator->getItemID(), generator->getItemLevel());
    if (costsEnergy) spend(kChangeEnergy, produced);
    return produced;
}

MergeRules::Items MergeRules::automaticGenerators(int row, int col) const {
    const auto isAutomatic = [](const MergeItemData* item) {
        return item && item->getItemProduceType() == kProduceAutomatic;
    };
    Items generators;
    const int reach = page_->isTileEmpty(row, col) ? 1 : 0;
    for (int r = row - reach; r <= row + reach; ++r)
        for (int c = col - reach; c <= col + reach; ++c)
            if (MergeItemData* item = page_->getItemData(r, c); isAutomatic(item)) generators.append(item);
    return generators;
}

std::vector<MergeRules::SpedUp> MergeRules::useClock(MergeItemData* clock) {
    std::vector<SpedUp> spedUp;
    if (!page_->hasRestingGenerator()) return spedUp;
    for (const auto& [key, item] : page_->getItemDatas()) {
        MergeItemProduce* generator = item->isItemBubble() ? nullptr : item->getProduceData();
        if (!generator) continue;
        const bool wasEmpty = generator->isEmpty();
        const float before = generator->getRemainPercentage();
        if (generator->speedUpCharge(kClockSeconds))
            spedUp.push_back({item, wasEmpty, before, generator->getRemainPercentage()});
    }
    takeUse(clock);
    return spedUp;
}
