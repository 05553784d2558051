// How items leave the board other than by merging.

#include "common/EventManager.h"
#include "common/Player.h"
#include "config/Reward.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/EnergyData.h"
#include "engine/base/Create.h"

using namespace engine;

namespace {

RewardType currencyOf(const MergeItemData* item) {
    constexpr RewardType kCurrencies[] = {kRewardCoin, kRewardEnergy, kRewardDiamond, kRewardCookingBoost};
    return item->isItemCurrency() ? kCurrencies[item->getItemID() - kItemCoin] : kRewardNone;
}

// From the board of a live event much goes to the main board.
bool isSentHome(const MergeTilePageData& page, const MergeItemData* item) {
    return page.isLiveOps() && (item->isItemBox() || item->isItemChoice() || item->isItemChest() ||
                                item->isItemRainbow() || item->isItemScissors());
}

}  // namespace

Reward* MergeRules::collect(MergeTilePageData& page, MergeItemData* item) {
    Reward* reward = nullptr;
    if (item->isItemCurrency()) reward = Reward::create(currencyOf(item), item->getCurrency());
    else if (isSentHome(page, item))
        reward = Reward::create(kRewardItem, 1, item->getItemID(), item->getItemLevel());
    else return nullptr;

    remove(page, item);
    Player::current().addReward(reward, kGemBonusBoard, !page.isLiveOps());
    Player::current().saveAll();
    return reward;
}

Reward* MergeRules::sell(MergeTilePageData& page, MergeItemData* item) {
    Reward* reward = Reward::create(kRewardEnergy, item->getSellPrice());
    remove(page, item);
    Player::current().addReward(reward, kGemBonusNone, true);
    return reward;
}

MergeItemData* MergeRules::undoSale(MergeTilePageData& page, MergeItemData* item) {
    if (item->getSellPrice() > 0) {
        Player::current().getEnergyData()->use(item->getSellPrice(), true);
        EventManager::postEventUpdatedEnergy();
    }
    Ptr<MergeItemData> inTheWay = page.getItemData(item->getRow(), item->getCol());
    if (const MergeTilePos* tile = inTheWay ? page.getEmptyTilePos(false) : nullptr) {
        item->setPos(tile->getRow(), tile->getCol());
        inTheWay = nullptr;
    }
    if (inTheWay) {
        page.removeItemData(inTheWay);
        Player::current().getMergeData()->getTempInventoryData()->addItem(inTheWay->getItemID(),
                                                                          inTheWay->getItemLevel(), 1);
    }
    page.setItemData(item);
    boardDidChange(page);
    return pooled(inTheWay);
}

void MergeRules::remove(MergeTilePageData& page, MergeItemData* item) {
    page.removeItemData(item);
    boardDidChange(page);
}
