// How generators and boxes give new items.

#include <algorithm>

#include "common/Constants.h"
#include "common/Player.h"
#include "config/MergeConfig.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/merge/MergeData.h"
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

MergeEnergyBoostData* boostOf(MergeItemData* generator) {
    return generator->canEnergyBoost() ? Player::current().getMergeData()->getEnergyBoostData() : nullptr;
}

// With the energy boost a generator gives a higher item: what the orders lack, else what completes a pair,
// else the highest. An item of a level more costs twice the energy.
int boostedLevel(const MergeTilePageData& page, ItemID itemID, int level, int extraLevels) {
    const int maxLevel = std::max(MergeConfig::shareInstance()->getItemMaxLevel(itemID), level);
    const int highest = std::min(level + extraLevels, maxLevel);
    const int last = std::min(level + extraLevels - 1, maxLevel);
    MergeOrderManager* orders = Player::current().getMergeData()->getOrderManager();

    bool isNeeded = false;
    for (int lacking = last; lacking >= level; --lacking) {
        const int required = orders->getMergeHintRequiredCount(itemID, lacking);
        if (required < 1) continue;
        if (page.getItemValue(itemID, lacking) / levelUnits(lacking) < required) return lacking;
        isNeeded = true;
    }
    if (isNeeded) return highest;
    for (int single = level; single <= last; ++single)
        if (page.getItemCount(itemID, single) % 2 == 1) return single;
    return highest;
}

MergeRules::Produced refused(MergeRules::Refusal refusal) {
    MergeRules::Produced produced;
    produced.refusal = refusal;
    return produced;
}

// Pays for what has been given. Energy may win an item for the mini-merge event.
void spend(const MergeTilePageData& page, int energy, MergeRules::Produced& produced) {
    Player& player = Player::current();
    if (energy < 1 || !player.getEnergyData()->use(energy, true)) return;
    produced.energy = energy;
    MiniMergeData* event = player.getMiniMergeData();
    if (page.isLiveOps() || !event || !event->checkProduceItem(energy)) return;
    event->addItem(1, 1);
    produced.gaveEventItem = true;
}

}  // namespace

MergeRules::Produced MergeRules::produce(MergeTilePageData& page, MergeItemData* generator) {
    if (generator->getTotalCapacity() < 1) return refused(Refusal::Recharging);
    MergeEnergyBoostData* boost = boostOf(generator);
    const int energy = !generator->isConsumeEnergy() ? 0 : boost ? boost->getEnergyConsume() : 1;
    if (Player::current().getEnergyData()->getEnergys() < energy) return refused(Refusal::OutOfEnergy);
    if (!generator->canProduce()) return refused(Refusal::Unready);

    if (generator->getItemProduceType() == kProduceChanging) {
        const MergeDropItem* drop = generator->produceNewItem();
        MergeOrderManager* orders = Player::current().getMergeData()->getOrderManager();
        if (!drop || orders->isChangedItemEnough(drop->getItemID())) return refused(Refusal::NotNeeded);
        return change(page, generator);
    }

    int cost = energy > 0 ? 1 : 0;
    Produced produced = give(page, generator, true, boost ? boost->getExtraItemLevel() : 0, cost);
    if (!produced.item) return produced;
    spend(page, cost, produced);
    produced.energySaved = energy - cost;
    return produced;
}

MergeRules::Produced MergeRules::produceFree(MergeTilePageData& page, MergeItemData* source, bool isWide) {
    int cost = 0;
    return give(page, source, isWide, 0, cost);
}

// `cost` is the energy of an item as it is drawn, and then that of the item which is given.
MergeRules::Produced MergeRules::give(MergeTilePageData& page, MergeItemData* source, bool isWide,
                                      int extraLevels, int& cost) {
    const MergeTilePos* tile = page.getProductTilePos(source->getRow(), source->getCol(), isWide);
    if (!tile) return refused(Refusal::BoardFull);
    const MergeDropItem* drop = source->canProduce() ? source->produceNewItem() : nullptr;
    if (!drop) return refused(Refusal::Unready);

    const ItemID itemID = drop->getItemID();
    int level = drop->getItemLevel();
    if (extraLevels > 0) {
        enterInBook(page, itemID, level);
        level = boostedLevel(page, itemID, level, extraLevels);
        cost <<= level - drop->getItemLevel();
    }
    source->didProduce();
    Produced produced = place(page, itemID, level, *tile);
    produced.emptied = checkEmptied(page, source);
    boardDidChange(page);
    return produced;
}

MergeRules::Produced MergeRules::place(MergeTilePageData& page, ItemID itemID, int itemLevel,
                                       const MergeTilePos& tile) {
    Produced produced;
    produced.item = page.createNewItemData(itemID, itemLevel, tile.getRow(), tile.getCol());
    produced.isNew = enterInBook(page, itemID, itemLevel);
    page.setItemData(produced.item);
    return produced;
}

// What becomes of a generator or box that has given an item.
MergeRules::Emptied MergeRules::checkEmptied(MergeTilePageData& page, MergeItemData* source) {
    if (source->getTotalCapacity() > 0) return Emptied::No;
    const int type = source->getItemProduceType();
    if (source->isItemBox() || type == kProduceDisappearing) {
        page.removeItemData(source);
        return Emptied::Gone;
    }
    if (type < kProduceRollback || type > kProduceRollbackLast) return Emptied::Recharging;
    const Ptr<MergeItemData> held = source;
    page.removeItemData(source);
    source->rollback(type - kProduceRollback + 1);
    page.setItemData(source);
    return Emptied::RolledBack;
}

MergeRules::Produced MergeRules::change(MergeTilePageData& page, MergeItemData* generator) {
    Produced produced;
    produced.item = generator;
    page.removeItemData(generator);
    generator->didChange();
    page.setItemData(generator);
    produced.isNew = enterInBook(page, generator->getItemID(), generator->getItemLevel());
    boardDidChange(page);
    spend(page, kChangeEnergy, produced);
    return produced;
}

MergeRules::Items MergeRules::automaticGenerators(const MergeTilePageData& page, int row, int col) {
    const auto isAutomatic = [](const MergeItemData* item) {
        return item && item->getItemProduceType() == kProduceAutomatic;
    };
    Items generators;
    if (MergeItemData* item = page.getItemData(row, col)) {
        if (isAutomatic(item)) generators.append(item);
        return generators;
    }
    for (int r = row - 1; r <= row + 1; ++r)
        for (int c = col - 1; c <= col + 1; ++c)
            if (MergeItemData* item = page.getItemData(r, c); isAutomatic(item)) generators.append(item);
    return generators;
}

// --- Sooner than their timers

std::vector<MergeRules::SpedUp> MergeRules::useClock(MergeTilePageData& page, MergeItemData* clock) {
    std::vector<SpedUp> spedUp;
    for (const auto& [key, item] : page.getItemDatas()) {
        SpedUp entry{item, item->isProduceEmpty(), item->getRemainPercentage(), 0};
        if (!item->speedUpProduce(kClockSeconds)) continue;
        entry.percentAfter = item->getRemainPercentage();
        spedUp.push_back(entry);
    }
    clock->decreaseUses();
    if (clock->getLimitedUses() < 1) page.removeItemData(clock);
    boardDidChange(page);
    return spedUp;
}

bool MergeRules::buyRefill(MergeTilePageData& page, MergeItemData* generator) {
    if (!page.tryUseFreeProduceRefill(generator)) {
        const int price = generator->getAccelerateDiamonds();
        if (!Player::current().getDiamondData()->use(price, kGemConsumeSpeedUp, true)) return false;
    }
    generator->getProduceData()->accelerate();
    return true;
}
