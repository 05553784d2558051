/*
 * Answers questions about one item from its table row and, where needed, from the generator, box
 * or cookware behind it. The row is cached on first use, and a part is made when a getter first
 * asks for it, so even a plain question can create one and mark the data as changed. part() picks
 * the part that timers and charges are asked of. Both kinds of lock must be gone before a main
 * generator gets its scripted pool. Saving writes the parts that exist, and reading restores id
 * and level first, because the parts are built from them.
 */
#include "data/merge/MergeItemData.h"

#include "common/Records.h"
#include "config/MergeConfig.h"
#include "data/merge/MergeBubbleData.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeItemProduce.h"

using namespace engine;
using namespace tandrel2d;

namespace {

MergeConfig& tables() { return *MergeConfig::shareInstance(); }

}  // namespace

MergeItemData* MergeItemData::create(ItemID itemID, int itemLevel) {
    return pooled(make<MergeItemData>(itemID, itemLevel));
}

MergeItemData::MergeItemData(TDCodingMark* mark, ItemID itemID, int itemLevel, int areaUnlockLevel,
                             ItemLockedLevel lockedLevel)
    : TDCoding(mark),
      itemID_(itemID),
      itemLevel_(itemLevel),
      areaUnlockLevel_(areaUnlockLevel),
      lockedLevel_(lockedLevel) {}

// Defined here, where the classes of the parts are complete; the header only declares them.
MergeItemData::~MergeItemData() = default;

// --- What it is

int MergeItemData::getItemIndex() const { return MergeConfig::getItemIndex(itemID_, itemLevel_); }

// The cached row belongs to one id and level, so setItemLevel clears it. An item that the tables
// don't know leaves the cache null and is looked up again at the next call.
MergeItemCfg* MergeItemData::getItemCfg() const {
    if (!cfg_) cfg_ = tables().getItemCfg(itemID_, itemLevel_);
    return cfg_;
}

MergeItemGroupCfg* MergeItemData::getItemGroupCfg() const { return tables().getItemGroupCfg(itemID_); }

// getItemCfg() has to come first in these conditions: it fills cfg_, and its null ends the test
// before cfg_ is used.
bool MergeItemData::isItemProduce() const { return getItemCfg() && cfg_->isItemProduce(); }
bool MergeItemData::isItemProduceMain() const { return getItemCfg() && cfg_->isItemProduceMain(); }
bool MergeItemData::isItemBox() const { return getItemCfg() && cfg_->isItemBox(); }
bool MergeItemData::isItemIngredient() const { return getItemCfg() && cfg_->isItemIngredient(); }
bool MergeItemData::isItemDish() const { return getItemCfg() && cfg_->isItemDish(); }
bool MergeItemData::isItemCookware() const { return getItemCfg() && cfg_->canCookItem(); }
bool MergeItemData::isItemSpecial() const { return getItemCategoryID() == kCategorySpecial; }

int MergeItemData::getMaxLevel() const { return getItemCfg() ? cfg_->getMaxLevel() : 0; }
// False for an unknown item, although getMaxLevel() gives 0 for it.
bool MergeItemData::isMaxLevel() const { return getItemCfg() && cfg_->getMaxLevel() == itemLevel_; }
// An unknown item still takes up one tile.
int MergeItemData::getWidth() const { return getItemCfg() ? cfg_->getWidth() : 1; }
int MergeItemData::getHeight() const { return getItemCfg() ? cfg_->getHeight() : 1; }
ItemRarity MergeItemData::getItemRarity() const { return getItemCfg() ? cfg_->getItemRarity() : 0; }
ItemCategoryID MergeItemData::getItemCategoryID() const {
    return getItemCfg() ? cfg_->getCategoryID() : kCategoryNone;
}
int MergeItemData::getItemDifficulty() const { return tables().getItemDifficulty(itemID_, itemLevel_); }
ItemProduceType MergeItemData::getItemProduceType() const {
    return getItemCfg() ? cfg_->getItemProduceType() : kProduceNone;
}

// --- Where it lies

void MergeItemData::setPos(int row, int col) {
    // The place is not part of the item's own save, so moving it doesn't mark the data as changed.
    if (!pos_) pos_ = make<MergeTilePos>();
    pos_->init(row, col);
}

void MergeItemData::exchangeData(MergeItemData* other) {
    if (!other) return;
    // Its own place is read before setPos overwrites it: items at (2, 3) and (5, 1) end at (5, 1)
    // and (2, 3). An item without a place hands over (0, 0).
    const int row = getRow(), col = getCol();
    setPos(other->getRow(), other->getCol());
    other->setPos(row, col);
}

// --- Locks

void MergeItemData::unlock() {
    // Goes from kItemLocked (2) to kItemLockedMergeable (1) to kItemUnlocked (0) and stays there.
    // The area lock is untouched, so the item can still be locked afterwards.
    if (lockedLevel_ != kItemUnlocked) lockedLevel_ = static_cast<ItemLockedLevel>(lockedLevel_ - 1);
    assignProduceItemPool();
    dataChanged();
}

void MergeItemData::unlockArea() {
    areaUnlockLevel_ = 0;
    assignProduceItemPool();
    dataChanged();
}

void MergeItemData::assignProduceItemPool() {
    // Both unlock() and unlockArea() come here, and whichever opens the last lock gets past this
    // test. Further calls do no harm, since the generator remembers that it was assigned.
    if (isLocked() || !isItemProduceMain()) return;
    if (MergeItemProduce* produce = getProduceData()) produce->assignProduceItemPool();
}

// --- Its parts

MergeItemProduce* MergeItemData::getProduceData() {
    // This test also fills cfg_, which the creation below reads. It comes before the stored part,
    // so a generator read from a save is not handed out when the tables give the item none.
    if (!isItemProduce()) return nullptr;
    if (!produce_) {
        produce_ = make<MergeItemProduce>(codingMark, itemID_, itemLevel_, cfg_->getProduceCfg());
        // A part made by a mere question is new state that the save has to hold.
        dataChanged();
    }
    return produce_;
}

MergeItemBox* MergeItemData::getBoxData() {
    if (!isItemBox()) return nullptr;
    if (!box_) {
        box_ = make<MergeItemBox>(codingMark, itemID_, itemLevel_, cfg_->getBoxCfg());
        dataChanged();
    }
    return box_;
}

MergeItemCookware& MergeItemData::getCookwareData() {
    if (!isItemCookware()) return MergeItemCookware::none();
    if (!cookware_) {
        cookware_ = make<MergeItemCookware>(codingMark, itemID_, itemLevel_, cfg_->getCookwareCfg());
        dataChanged();
    }
    return *cookware_;
}

MergeItemBasic& MergeItemData::part() {
    // The order decides: an item that is both generator and box is treated as a generator. Without
    // any part the shared none() answers.
    if (MergeItemProduce* produce = getProduceData()) return *produce;
    if (MergeItemBox* box = getBoxData()) return *box;
    if (isItemCookware()) return getCookwareData();
    return MergeItemBasic::none();
}

// --- Giving new items, and the timer that runs

bool MergeItemData::canEnergyBoost() {
    return isItemProduceMain() && getItemProduceType() == kProduceRecharging && isConsumeEnergy();
}

bool MergeItemData::isProduceEmpty() {
    MergeItemProduce* produce = getProduceData();
    // An item without a generator is not empty; it simply has nothing to give.
    return produce && produce->isEmpty();
}

// What changes itself only ripens, in a moment.
bool MergeItemData::isResting() {
    // isProduceEmpty() is true only with a generator, and part() looks for that first, so the
    // timer asked here is the generator's. One that is empty but has no timer running doesn't
    // rest.
    return !isLocked() && !isItemBubble() && isProduceEmpty() && part().isCharging() &&
           getItemProduceType() != kProduceChanging;
}

int MergeItemData::getRemainSeconds() {
    // A bubble's timer hides that of the part inside it.
    return bubble_ ? bubble_->getRemainSeconds() : part().getRemainSeconds();
}

float MergeItemData::getRemainSecondsWithoutAccelerate() {
    return bubble_ ? static_cast<float>(bubble_->getRemainSeconds())
                   : part().getRemainSecondsWithoutAccelerate();
}

// Both prices start from the part's seconds to buy, not from getRemainSeconds(), which a bubble
// would answer.
int MergeItemData::getAccelerateCost() { return tables().getItemAccelerateCost(part().getSecondsToBuy()); }
int MergeItemData::getAccelerateDiamonds() {
    return tables().getItemAccelerateDiamond(part().getSecondsToBuy());
}

// --- Cooking

const MergeItemData::Items& MergeItemData::getIngredientItems() {
    return getCookwareData().getIngredientItems();
}
MergeItemData* MergeItemData::getDishItem() { return getCookwareData().getDishItem(); }
bool MergeItemData::takesIngredients() { return isItemCookware() && getCookwareData().takesIngredients(); }
bool MergeItemData::isCooking() { return getCookwareData().isCooking(); }
bool MergeItemData::isCookDone() { return getCookwareData().isCookDone(); }
bool MergeItemData::isCookwareEmpty() { return getCookwareData().isEmpty(); }

int MergeItemData::getDishCookTime() const { return isItemDish() ? cfg_->getDishCfg()->getCookTime() : 0; }

// --- The bubble

void MergeItemData::setBubble(bool isBubble) {
    // Calling this with true on an item already in a bubble replaces the bubble's data with new
    // data.
    bubble_ = isBubble ? make<MergeBubbleData>(codingMark, itemID_, itemLevel_) : nullptr;
    dataChanged();
}

int MergeItemData::getBubbleDiamonds() const { return tables().getItemBubbleDiamonds(itemID_, itemLevel_); }

// --- What it is worth, and where it may go

int MergeItemData::getSellPrice() const { return getItemCfg() ? cfg_->getSellPrice() : -1; }

// The price makes three cases: above 0 the item can be sold, at 0 it can only be deleted, and the
// -1 of an unknown item allows neither.
bool MergeItemData::canSell() const { return !isOfLeaderboard() && getSellPrice() > 0; }
bool MergeItemData::canDelete() const { return !isOfLeaderboard() && getSellPrice() == 0; }

int MergeItemData::getCurrency() const { return getItemCfg() ? cfg_->getRewardValue() : 0; }

int MergeItemData::getStoreCoins() const { return tables().getItemStoreCoins(itemID_, itemLevel_); }

bool MergeItemData::canStoreToInventory() {
    // These tests come before getBoxData(), which might create a box just to answer. A box may be
    // stored unless it is being unlocked at the moment.
    if (isLiveOps_ || isLocked() || isItemBubble()) return false;
    MergeItemBox* box = getBoxData();
    return !box || !box->isUnlocking();
}

// --- Tools, choices and chests

void MergeItemData::increaseUses(int count) {
    limitedUses_ = addAmounts(limitedUses_, count);
    dataChanged();
}

MergeItemData::Items MergeItemData::copies(const Items& items) const {
    Items copies;
    // A copy takes over id and level alone; locks, parts, bubble, uses and tag stay behind. It
    // gets the mark of this item, not that of its source.
    for (const MergeItemData* item : items)
        copies.append(make<MergeItemData>(codingMark, item->itemID_, item->itemLevel_));
    return copies;
}

MergeItemData* MergeItemData::takeRandom(Items& items) {
    // The Ptr keeps the item alive while the list lets go of it. When nothing can be drawn, the
    // data stays unmarked.
    const Ptr<MergeItemData> item = items.random();
    if (!item) return nullptr;
    items.remove(item);
    dataChanged();
    return pooled(item);
}

void MergeItemData::setOptionsItems(const Items& items) {
    optionsItems_ = copies(items);
    dataChanged();
}

void MergeItemData::setItemRewards(const Items& items) {
    itemRewards_ = copies(items);
    dataChanged();
}

MergeItemData* MergeItemData::getRandomItemReward() { return takeRandom(itemRewards_); }
MergeItemData* MergeItemData::getRandomExtraReward() { return takeRandom(extraRewards_); }

void MergeItemData::addExtraRewards(const Items& items) {
    if (items.empty()) return;
    // Unlike setOptionsItems and setItemRewards, this adds the given items themselves, not copies,
    // and keeps those already there.
    extraRewards_.append(items);
    dataChanged();
}

void MergeItemData::checkExtraRewards() {
    if (!getItemCfg()) return;
    for (const Reward* reward : cfg_->getRewards()) {
        if (reward->getType() != kRewardItem) continue;
        // A count becomes that many separate items: a reward of 3 adds three entries, which are
        // later drawn one by one. Nothing remembers an earlier call, so calling twice adds them
        // twice.
        for (int i = 0; i < reward->getCount(); ++i)
            extraRewards_.append(
                make<MergeItemData>(codingMark, reward->getItemID(), reward->getItemLevel()));
    }
    dataChanged();
}

void MergeItemData::setItemTag(ItemTag tag) {
    itemTag_ = tag;
    dataChanged();
}

// --- The save

void MergeItemData::encodeWithCoder(TDCoder* coder) {
    coder->encodeIntForKey(itemID_, kCoderKey_ItemID);
    coder->encodeIntForKey(itemLevel_, kCoderKey_ItemLevel);
    coder->encodeIntForKey(areaUnlockLevel_, kCoderKey_AreaUnlockLevel);
    coder->encodeIntForKey(lockedLevel_, kCoderKey_LockedLevel);
    // The fields are written directly, not through their getters, so that saving doesn't create
    // parts.
    coder->encodeObjectForKey(produce_, kCoderKey_Produce);
    coder->encodeObjectForKey(box_, kCoderKey_Box);
    coder->encodeObjectForKey(cookware_, kCoderKey_Cookware);
    coder->encodeObjectForKey(bubble_, kCoderKey_Bubble);
    // From here on values are written only when they differ from an item's plain state, which
    // keeps most records short.
    if (limitedUses_ > 1) coder->encodeIntForKey(limitedUses_, kCoderKey_LimitedUses);
    if (!optionsItems_.empty()) encodeRecords(coder, optionsItems_, kCoderKey_OptionsItems);
    if (!itemRewards_.empty()) encodeRecords(coder, itemRewards_, kCoderKey_ItemRewards);
    if (!extraRewards_.empty()) encodeRecords(coder, extraRewards_, kCoderKey_ExtraRewards);
    if (itemTag_ != 0) coder->encodeIntForKey(itemTag_, kCoderKey_ItemTag);
}

void MergeItemData::initWithCoder(TDCoder* coder) {
    // Id and level must be read before the parts below, whose constructors take them. The present
    // values serve as defaults for missing keys.
    itemID_ = decodeAmount(coder, kCoderKey_ItemID, itemID_);
    itemLevel_ = decodeItemLevel(coder, kCoderKey_ItemLevel, itemLevel_);
    areaUnlockLevel_ = decodeAmount(coder, kCoderKey_AreaUnlockLevel, areaUnlockLevel_);
    // The bounds are the lowest and highest lock, since the number is cast to the enum.
    lockedLevel_ = static_cast<ItemLockedLevel>(
        decodeWithin(coder, kCoderKey_LockedLevel, kItemUnlocked, kItemLocked, lockedLevel_));
    // A part without a record stays null here and is made by its getter when first needed.
    if (TDCoder* part = coder->decodeObjectForKey(kCoderKey_Produce))
        produce_ = make<MergeItemProduce>(codingMark, itemID_, itemLevel_, part);
    if (TDCoder* part = coder->decodeObjectForKey(kCoderKey_Box))
        box_ = make<MergeItemBox>(codingMark, itemID_, itemLevel_, part);
    if (TDCoder* part = coder->decodeObjectForKey(kCoderKey_Cookware))
        cookware_ = make<MergeItemCookware>(codingMark, itemID_, itemLevel_, part);
    if (TDCoder* part = coder->decodeObjectForKey(kCoderKey_Bubble)) {
        bubble_ = make<MergeBubbleData>(codingMark, itemID_, itemLevel_);
        bubble_->initWithCoder(part);
    }
    limitedUses_ = decodeAmount(coder, kCoderKey_LimitedUses, limitedUses_);
    optionsItems_.append(decodeRecords<MergeItemData>(coder, kCoderKey_OptionsItems, codingMark));
    itemRewards_.append(decodeRecords<MergeItemData>(coder, kCoderKey_ItemRewards, codingMark));
    extraRewards_ = decodeRecords<MergeItemData>(coder, kCoderKey_ExtraRewards, codingMark);
    itemTag_ = coder->decodeIntForKey(kCoderKey_ItemTag, itemTag_);
}
