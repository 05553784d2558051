// How items leave the board other than by merging.

#include "common/Scenes.h"
#include "config/Reward.h"
#include "data/Current.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/EnergyData.h"

using namespace engine;

Reward* MergeRules::worthOf(const MergeItemData* item) {
    constexpr RewardType kCurrencies[] = {kRewardCoin, kRewardEnergy, kRewardDiamond, kRewardCookingBoost};
    if (item->isItemCurrency())
        return Reward::create(kCurrencies[item->getItemID() - kItemCoin], item->getCurrency());
    const bool isForMainBoard = item->isItemBox() || item->isItemChoice() || item->isItemChest() ||
                                item->isItemRainbow() || item->isItemScissors();
    return isForMainBoard ? Reward::create(kRewardItem, 1, item->getItemID(), item->getItemLevel()) : nullptr;
}

Reward* MergeRules::collect(MergeItemData* item) {
    const bool isMainBoard = !page_->isLiveOps();
    Reward* reward = isMainBoard && !item->isItemCurrency() ? nullptr : worthOf(item);
    if (!reward) return nullptr;

    remove(item);
    current::user().addReward(
        reward, {.scene = isMainBoard ? kGemBonusBoard : kGemBonusNone, .display = isMainBoard});
    return reward;
}

Reward* MergeRules::sell(MergeItemData* item) {
    Reward* reward = Reward::create(kRewardEnergy, item->getSellPrice());
    remove(item);
    current::user().addReward(reward, {.display = true});
    return reward;
}

MergeRules::Undone MergeRules::undoSale(MergeItemData* item) {
    const int price = item->getSellPrice();
    if (price > 0 && !current::energy().takeBack(price, true)) return {};
    Ptr<MergeItemData> inTheWay = page_->getItemData(item->getRow(), item->getCol());
    if (const MergeTilePos* tile = inTheWay ? page_->getEmptyTilePos(false) : nullptr) {
        item->setPos(tile->getRow(), tile->getCol());
        inTheWay = nullptr;
    }
    if (inTheWay) {
        page_->removeItemData(inTheWay);
        current::queue().addItem(inTheWay->getItemID(), inTheWay->getItemLevel(), 1);
    }
    page_->setItemData(item);
    return {.isPaid = true, .displaced = inTheWay};
}

bool MergeRules::store(MergeItemData* item) {
    if (!item->canStoreToInventory() || !current::inventory().pushItem(item)) return false;
    remove(item);
    return true;
}

void MergeRules::remove(MergeItemData* item) { page_->removeItemData(item); }

MergeRules::Produced MergeRules::receive(MergeItemData* item) {
    Produced received;
    if (page_->isLiveOps()) {
        item->setLiveOps(true);
        page_->setItemData(item);
        received.item = item;
        received.isNew = enterInBook(item->getItemID(), item->getItemLevel());
    } else {
        received = place(item->getItemID(), item->getItemLevel(), *item->getTilePos());
    }
    recordGenerator(received.item);
    return received;
}
