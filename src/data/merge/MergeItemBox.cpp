/*
 * Runs a box through its life: a timer unlocks it, then items are drawn from a shuffled bag until
 * the capacity is used up. Nothing ticks in the background; the questions themselves notice that
 * the time has come and open the box. Giving takes two steps, since produceNewItem draws an item
 * and didProduce lowers the count, so the caller has to pair them.
 */
#include "data/merge/MergeItemBox.h"

#include <random>

#include "common/Records.h"
#include "common/VectorUtil.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeDropItem.h"
#include "data/merge/MergeOrderManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// Drops that stand for an ingredient which the orders need.
constexpr ItemID kCommonIngredient = 6001;
constexpr ItemID kRareIngredient = 6002;

Ptr<MergeDropItem> resolved(MergeDropItem* drop) {
    const ItemID itemID = drop->getItemID();
    if (itemID != kCommonIngredient && itemID != kRareIngredient) return drop;
    MergeOrderManager& orders = current::orders();
    const int level = drop->getItemLevel();
    return make<MergeDropItem>(orders.getDropIngredientItemID(itemID == kRareIngredient, level), level);
}

}  // namespace

MergeItemBox::MergeItemBox(TDCodingMark* mark, ItemID itemID, int itemLevel, MergeItemBoxCfg* cfg)
    : MergeItemBasic(mark, itemID, itemLevel), cfg_(cfg) {
    capacity_ = getCapacityCfg();
}

MergeItemBox::MergeItemBox(TDCodingMark* mark, ItemID itemID, int itemLevel, TDCoder* coder)
    : MergeItemBasic(mark, itemID, itemLevel) {
    initWithCoder(coder);
}

MergeItemBoxCfg* MergeItemBox::getBoxCfg() {
    if (!cfg_) cfg_ = MergeConfig::shareInstance()->getBoxCfg(itemID_, itemLevel_);
    return cfg_;
}

int MergeItemBox::getCapacityCfg() { return getBoxCfg() ? getBoxCfg()->getCapacity() : 0; }
int MergeItemBox::getUnlockCDCfg() { return getBoxCfg() ? getBoxCfg()->getUnlockCD() : 0; }

// --- Unlocking

bool MergeItemBox::isLocked() {
    // Without an unlock time there is nothing to wait for, so the question itself opens the box
    // and later calls skip this.
    if (isLocked_ && getUnlockCDCfg() <= 0) accelerate();
    checkUnlock();
    return isLocked_;
}

void MergeItemBox::unlock() {
    // A second call while the timer runs must not start it again, or the time already waited would
    // be lost.
    if (!isLocked_ || timer_.isRunning()) return;
    timer_.start();
    dataChanged();
}

void MergeItemBox::checkUnlock() {
    if (timer_.isRunning() && timer_.elapsed(*this) >= getUnlockCDCfg()) accelerate();
}

void MergeItemBox::accelerate() {
    isLocked_ = false;
    timer_.stop();
    dataChanged();
}

bool MergeItemBox::isUnlocking() {
    checkUnlock();
    return timer_.isRunning();
}

int MergeItemBox::getRemainSeconds() {
    return isUnlocking() ? timer_.remainSeconds(getUnlockCDCfg(), *this) : 0;
}

float MergeItemBox::getRemainPercentage() {
    return isUnlocking() ? timer_.remainPercentage(getUnlockCDCfg(), *this) : 100;
}

// --- Giving items

bool MergeItemBox::canProduce() { return !isLocked() && capacity_ > 0; }

// Takes from the end of the bag and fills it again once it is empty. The capacity stays as it was
// until didProduce. Null means a locked or used-up box, or one whose tables yield no drops.
MergeDropItem* MergeItemBox::produceNewItem() {
    if (!canProduce()) return nullptr;
    if (bag_.empty()) reloadDropItemsPool();
    if (bag_.empty()) return nullptr;
    const Ptr<MergeDropItem> drop = resolved(bag_.last());
    bag_.removeLast();
    return pooled(drop);
}

void MergeItemBox::didProduce() {
    // From here on canMerge answers false, however much capacity is left.
    didProduce_ = true;
    --capacity_;
    dataChanged();
}

void MergeItemBox::reloadDropItemsPool() {
    bag_.clear();
    if (!getBoxCfg()) return;
    // Each drop goes in as often as its rate says: rates 3 and 1 make a bag of four, so four draws
    // from a fresh bag give exactly three of the first and one of the second, in random order.
    for (MergeDropItemCfg* drop : getBoxCfg()->getDropItemCfgs())
        for (int i = 0; i < drop->getRate(); ++i)
            bag_.append(make<MergeDropItem>(drop->getDropItemID(), drop->getDropItemLevel()));

    // Shuffles from the back: with four drops, slot 3 swaps with one of 0 to 3, slot 2 with one of
    // 0 to 2, slot 1 with 0 or 1. An empty bag never enters the loop, so rest - 1 can't wrap
    // around.
    for (std::size_t rest = bag_.size(); rest > 1; --rest)
        bag_.swap(rest - 1,
                  std::uniform_int_distribution<std::size_t>(0, rest - 1)(VectorUtil::getRandomEngine()));
}

// --- The save

void MergeItemBox::encodeWithCoder(TDCoder* coder) {
    // The capacity is written even at 0, as an empty box must not come back full. The other values
    // are written only where they differ from a new box.
    coder->encodeIntForKey(capacity_, kCoderKey_Capacity);
    if (timer_.isRunning()) coder->encodeDoubleForKey(timer_.at, kCoderKey_UnlockBeginTime);
    if (!isLocked_) coder->encodeBoolForKey(false, kCoderKey_Locked);
    if (didProduce_) coder->encodeBoolForKey(true, kCoderKey_DidProduced);
}

void MergeItemBox::initWithCoder(TDCoder* coder) {
    capacity_ = decodeAmount(coder, kCoderKey_Capacity, capacity_);
    timer_.at = decodeMoment(coder, kCoderKey_UnlockBeginTime, timer_.at);
    isLocked_ = coder->decodeBoolForKey(kCoderKey_Locked, isLocked_);
    didProduce_ = coder->decodeBoolForKey(kCoderKey_DidProduced, didProduce_);
}
