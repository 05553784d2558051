// Items that act on others, open, burst or offer a choice.

#include "common/Scenes.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/events/AdData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemProduce.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/ValueData.h"
#include "framework/value/TDRandom.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// A bursting bubble holds, in percent of all, a point of energy or a cooking-boost point, or nothing.
constexpr int kBubbleEnergyRate = 40;
constexpr int kBubbleBoostRate = 30;

constexpr int kFirstChoiceLevel = 3;  // of what it offers; each further kind a level more
constexpr int kChoices = 3;
constexpr int kHigherChoiceRate = 60;  // percent, for a level more

// What cookware holds, and the charges of capacity bubbles, would be lost where a level lower has no place
// for them.
bool wouldSpill(MergeItemData* item) {
    const int lower = item->getItemLevel() - 1;
    if (item->getBoostCapacity() > 0 &&
        !MergeConfig::shareInstance()->getProduceCfg(item->getItemID(), lower))
        return true;
    return !item->isCookwareEmpty() && lower < item->getItemGroupCfg()->getMinCookLevel();
}

}  // namespace

// --- Tools

bool MergeRules::canUseRainbow(const MergeItemData* target) const {
    if (page_->isLiveOps() || !target || target->getAreaUnlockLevel() > 0) return false;
    if (target->isItemRainbow()) return !target->isLocked();
    return !target->isOfLeaderboard() && !target->isMaxLevel() && !target->isItemProduceMain() &&
           !target->isItemBubble() && !target->isItemBox() && !target->isItemSpecial() &&
           target->getItemCategoryID() != kCategoryCookware && target->getItemLockedLevel() != kItemLocked;
}

bool MergeRules::canSplit(MergeItemData* target) const {
    return !page_->isLiveOps() && target && !target->isLocked() && !target->isOfLeaderboard() &&
           target->getItemLevel() > 1 && !target->isItemCurrency() && !target->isItemBox() &&
           !target->isItemBubble() && !target->isItemSpecial() && !wouldSpill(target);
}

bool MergeRules::canUseScissors(const MergeItemData* scissors, MergeItemData* target) const {
    if (target && target->isItemScissors()) return !page_->isLiveOps() && !target->isLocked();
    // Their last use makes place for the second item.
    return canSplit(target) && (scissors->getLimitedUses() < 2 || !page_->isBoardFull());
}

bool MergeRules::canUseCapacityBubble(const MergeItemData* target) const {
    return target && !target->isLocked() && target->isItemProduceMain() && target->isItemProduce();
}

void MergeRules::takeUse(MergeItemData* tool) {
    tool->decreaseUses();
    if (tool->getLimitedUses() < 1) page_->removeItemData(tool);
}

MergeRules::Merged MergeRules::useRainbow(MergeItemData* rainbow, MergeItemData* target) {
    page_->removeItemData(target);
    target->didMerge(rainbow);
    page_->setItemData(target);
    takeUse(rainbow);
    return didRaise(target, *rainbow->getTilePos());
}

MergeRules::Produced MergeRules::useScissors(MergeItemData* scissors, MergeItemData* target) {
    page_->removeItemData(target);
    const int charges = target->getBoostCapacity();  // go on in the lower one
    target->didSplit();
    target->didAddBoostCapacity(charges);
    target->checkFlambeMode();
    page_->setItemData(target);
    takeUse(scissors);

    Produced produced;
    if (const MergeTilePos* tile = page_->getProductTilePos(target->getRow(), target->getCol(), true)) {
        produced = place(target->getItemID(), target->getItemLevel(), *tile);
        recordGenerator(produced.item);
    }
    return produced;
}

void MergeRules::useCapacityBubble(MergeItemData* bubble, MergeItemData* target) {
    target->didAddBoostCapacity(bubble->getCurrency());
    remove(bubble);
}

void MergeRules::joinTools(MergeItemData* dragged, MergeItemData* target) {
    target->increaseUses(dragged->getLimitedUses());
    remove(dragged);
}

// --- Boxes, chests and choices

bool MergeRules::startUnlocking(MergeItemData* box) {
    if (page_->checkUnlockingBoxItem() || !box->getBoxData()->isLocked()) return false;
    page_->setUnlockingBoxItem(box);
    box->getBoxData()->unlock();
    return true;
}

MergeRules::Produced MergeRules::releaseReward(MergeItemData* item) {
    Produced produced;
    const MergeTilePos* tile = page_->getProductTilePos(item->getRow(), item->getCol(), true);
    const MergeItemData* reward = !tile                ? nullptr
                                  : page_->isLiveOps() ? item->getRandomExtraReward()
                                                       : item->getRandomItemReward();
    if (!reward) {
        produced.refusal = tile ? Refusal::Unready : Refusal::BoardFull;
        return produced;
    }
    produced = place(reward->getItemID(), reward->getItemLevel(), *tile);
    const bool isEmpty = page_->isLiveOps() ? item->isMaxLevel() && item->getExtraRewards().empty()
                                            : item->getItemRewards().empty();
    if (isEmpty) {
        page_->removeItemData(item);
        produced.emptied = Emptied::Gone;
    }
    return produced;
}

void MergeRules::offerChoices(MergeItemData* choice) {
    if (!choice->getOptionsItems().empty()) return;
    std::vector<int> levels(kChoices, kFirstChoiceLevel + choice->getItemID() - kFirstChoice);
    for (int& level : levels) level += TDRandom::randomIntBetween(1, 100) <= kHigherChoiceRate;
    Items options;
    for (const int index : current::orders().getChoiceIngredientItemIndexes(levels))
        if (index > 0)
            options.append(
                MergeItemData::create(MergeConfig::getItemID(index), MergeConfig::getItemLevel(index)));
    choice->setOptionsItems(options);
}

MergeRules::Produced MergeRules::choose(MergeItemData* choice, const MergeItemData* option) {
    page_->removeItemData(choice);
    const Produced produced = place(option->getItemID(), option->getItemLevel(), *choice->getTilePos());
    recordGenerator(produced.item);
    return produced;
}

// --- Bubbles

void MergeRules::unlockBubble(MergeItemData* bubble) {
    page_->removeItemData(bubble);
    bubble->setBubble(false);
    page_->setItemData(bubble);
}

Reward* MergeRules::burstBubble(MergeItemData* bubble) {
    remove(bubble);
    const int draw = TDRandom::randomIntBetween(1, 100);
    if (draw > kBubbleEnergyRate + kBubbleBoostRate) return nullptr;
    Reward* reward = Reward::create(draw <= kBubbleEnergyRate ? kRewardEnergy : kRewardCookingBoost, 1);
    current::user().addReward(reward, {.display = true});
    return reward;
}

// --- Paid with a video or diamonds

MergeRules::VideoOffer::VideoOffer(MergeItemData* item)
    : item(item),
      isBubble(item->isItemBubble()),
      itemID(item->getItemID()),
      itemLevel(item->getItemLevel()) {}

MergeItemData* MergeRules::didWatchVideo(const VideoOffer& offer) {
    if (offer.isBubble) {
        current::ads().videoAdDidCompleted(kVideoAdUnlockBubble);
        const bool isWaiting =
            offer.item->isItemBubble() && page_->getItemData(offer.item->getTilePosKey()) == offer.item;
        if (isWaiting) unlockBubble(offer.item);
        else current::queue().addItem(offer.itemID, offer.itemLevel, 1);
        return isWaiting ? offer.item.get() : nullptr;
    }
    if (!offer.item->isItemProduceMain() || !offer.item->isItemProduce()) return nullptr;
    current::ads().videoAdDidCompleted(kVideoAdRechargeProducer);
    MergeItemData* const item = findGenerator(offer);
    MergeItemProduce& generator = *item->getProduceData();
    if (generator.isEmpty()) generator.accelerate();
    else generator.addCapacity(generator.getCapacityCfg());  // on top of what has charged meanwhile
    return item;
}

// The highest of its kind when it has gone itself: that is what it was merged into.
MergeItemData* MergeRules::findGenerator(const VideoOffer& offer) const {
    Items all = current::inventory().getItemDatas();
    for (const auto& [key, item] : page_->getItemDatas()) all.append(item);
    if (MergeItemData* const finished = current::inventory().getProduceItemData(offer.itemID))
        all.append(finished);
    if (all.contains(offer.item)) return offer.item;
    MergeItemData* highest = nullptr;
    for (MergeItemData* const item : all)
        if (item->getItemID() == offer.itemID && item->isItemProduce() && !item->isLocked() &&
            !item->isItemBubble() && (!highest || item->getItemLevel() > highest->getItemLevel()))
            highest = item;
    return highest ? highest : offer.item.get();  // a sale can be undone
}

bool MergeRules::buyRefill(MergeItemData* generator) {
    MergeItemProduce& charges = *generator->getProduceData();
    if (!page_->tryUseFreeProduceRefill(generator) &&
        !(charges.isCharging() &&
          current::diamonds().pay(generator->getAccelerateDiamonds(), kGemConsumeSpeedUp)))
        return false;
    charges.accelerate();
    return true;
}

bool MergeRules::buyUnlocking(MergeItemData* box) {
    if (!box->getBoxData()->isUnlocking() ||
        !current::diamonds().pay(box->getAccelerateDiamonds(), kGemConsumeSpeedUp))
        return false;
    box->getBoxData()->accelerate();
    return true;
}

bool MergeRules::buyBubble(MergeItemData* bubble) {
    if (!current::diamonds().pay(bubble->getBubbleDiamonds(), kGemConsumeBubble)) return false;
    unlockBubble(bubble);
    return true;
}
