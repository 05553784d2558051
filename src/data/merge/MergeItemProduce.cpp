/*
 * Keeps a generator's charges and chooses what it gives. No clock ticks here: updateCapacity()
 * turns the time since the timer's start into charges whenever somebody asks. Giving takes two
 * steps: produceNewItem() picks an item and remembers it, then didProduce() takes it from its
 * source and pays the charge. Scripted pools come first; after them items are drawn from a bag
 * that is refilled when empty. The save holds charges, timer, round, bag and pools, but neither
 * the remembered item nor the accelerated mode.
 */
#include "data/merge/MergeItemProduce.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <tuple>

#include "common/Lists.h"
#include "common/Records.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeDropItem.h"
#include "data/merge/ProduceItemPoolData.h"
#include "engine/base/Number.h"
#include "framework/value/TDRandom.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// Seconds of the rounds of a cycle.
constexpr int kCycle[] = {3 * kSecondsPerMinute, 3 * kSecondsPerMinute, 3 * kSecondsPerMinute,
                          3 * kSecondsPerMinute, 5 * kSecondsPerMinute};
constexpr int kCycleRounds = std::size(kCycle);

// Twice this is 2,000,000,000, below the 2,147,483,647 that an int can hold.
constexpr int kMostCharges = 1'000'000'000;  // of a save: both kinds together are still a number

}  // namespace

MergeItemProduce::MergeItemProduce(TDCodingMark* mark, ItemID itemID, int itemLevel, MergeItemProduceCfg* cfg)
    : MergeItemBasic(mark, itemID, itemLevel), cfg_(cfg) {
    // One that changes itself starts without charges and has to ripen; others start with one
    // portion. updateCapacity() then starts the timer if there is room for more.
    if (getProduceType() != kProduceChanging) capacity_ = getCapacityCfg();
    updateCapacity();
    dataChanged();
}

MergeItemProduce::MergeItemProduce(TDCodingMark* mark, ItemID itemID, int itemLevel, TDCoder* coder)
    : MergeItemBasic(mark, itemID, itemLevel) {
    initWithCoder(coder);
}

// --- The tables

MergeItemProduceCfg* MergeItemProduce::getProduceCfg() {
    // A generator read from a save comes without its row and finds it here.
    if (!cfg_) cfg_ = MergeConfig::shareInstance()->getProduceCfg(itemID_, itemLevel_);
    return cfg_;
}

int MergeItemProduce::getCapacityCfg() { return getProduceCfg() ? cfg_->getCapacity() : 0; }
int MergeItemProduce::getMaxCapacityCfg() { return getProduceCfg() ? cfg_->getMaxCapacity() : 0; }
ItemProduceType MergeItemProduce::getProduceType() {
    return getProduceCfg() ? cfg_->getProduceType() : kProduceNone;
}
bool MergeItemProduce::canChargeCapacity() { return getProduceCfg() && cfg_->canChargeCapacity(); }
// Without a table row, giving counts as costing energy.
bool MergeItemProduce::isConsumeEnergy() { return !getProduceCfg() || cfg_->isConsumeEnergy(); }

bool MergeItemProduce::isCycleCharge() const {
    return isMainGenerator(itemID_) && current::user().getABTest1() == 1;
}

int MergeItemProduce::getChargeCDCfg() {
    // The index needs no check, because finishCycleCharge() and initWithCoder() keep the round
    // within 0 to 4.
    if (isCycleCharge()) return kCycle[chargeRound_];
    return getProduceCfg() ? cfg_->getChargeCD() : 0;
}

// --- Charges

// Takes over what has charged since it was last asked.
void MergeItemProduce::updateCapacity() {
    const bool isFull = capacity_ >= getMaxCapacityCfg();
    if (!timer_.isRunning()) {
        if (isFull || !canChargeCapacity()) return;
        // Without a waiting time there is nothing to count, so it is full at once.
        if (getChargeCDCfg() <= 0) return fill();
        timer_.start();
        return dataChanged();
    }
    const int period = getChargeCDCfg();
    // Added charges can fill the generator while the timer runs; fill() then stops it and keeps
    // any surplus.
    if (isFull || period <= 0) return fill();

    const double elapsed = timer_.elapsed(*this);
    if (isCycleCharge()) {
        // A round fills the generator in one go and stops the timer, so time beyond the period
        // isn't credited to the next round.
        if (elapsed >= period) finishCycleCharge();
        return;
    }
    if (elapsed <= period) return;
    // With a period of 60 seconds, a portion of 5 and 150 seconds gone, two periods add 10
    // charges. The start moves on by 120 seconds, so the other 30 count towards the next portion.
    const double periods = std::floor(elapsed / period);
    // After a long absence the sum can exceed an int; it is computed as a double and limited
    // before it is stored.
    capacity_ = saturate<int>(capacity_ + periods * getCapacityCfg());
    timer_.at += periods * period;
    if (capacity_ >= getMaxCapacityCfg()) {
        capacity_ = getMaxCapacityCfg();
        timer_.stop();
    }
    dataChanged();
}

// More than full stays.
void MergeItemProduce::fill() {
    capacity_ = std::max(capacity_, getMaxCapacityCfg());
    timer_.stop();
    dataChanged();
}

void MergeItemProduce::finishCycleCharge() {
    // Round 4, the last, is followed by round 0.
    chargeRound_ = (chargeRound_ + 1) % kCycleRounds;
    fill();
}

int MergeItemProduce::getCapacity() {
    updateCapacity();
    return capacity_;
}

// Asks through getCapacity() so that charges already due count before it is called empty.
bool MergeItemProduce::isEmpty() { return getCapacity() == 0 && boostCapacity_ == 0; }

void MergeItemProduce::addCapacity(int count) {
    // There is no limit at the table's maximum here: a merge may lift the generator above it.
    capacity_ = addAmounts(capacity_, count);
    dataChanged();
}

void MergeItemProduce::addBoostCapacity(int count) {
    boostCapacity_ = addAmounts(boostCapacity_, count);
    dataChanged();
}

bool MergeItemProduce::isCharging() {
    updateCapacity();
    return timer_.isRunning();
}

int MergeItemProduce::getRemainSeconds() {
    return isCharging() ? timer_.remainSeconds(getChargeCDCfg(), *this) : 0;
}

float MergeItemProduce::getRemainPercentage() {
    return isCharging() ? timer_.remainPercentage(getChargeCDCfg(), *this) : 0;
}

bool MergeItemProduce::speedUpCharge(double seconds) {
    if (seconds <= 0 || !isCharging()) return false;
    // Moving the start back makes the time look as if it had passed: a start at 1000 sped up by 30
    // becomes 970. updateCapacity() then credits what is due.
    timer_.at -= seconds;
    updateCapacity();
    dataChanged();
    return true;
}

void MergeItemProduce::accelerate() {
    if (isCycleCharge()) {
        // Finishing the round also moves on to the next waiting time. Nothing happens while
        // charges are left.
        if (getCapacity() == 0) finishCycleCharge();
        return;
    }
    if (capacity_ != 0) return;
    // Gives one portion and counts anew from now. If that portion already fills the generator, the
    // next updateCapacity() stops the timer.
    addCapacity(getCapacityCfg());
    timer_.start();
}

void MergeItemProduce::activateAccelerateMode() {
    // A round that is already over must be credited first; fill() stops the timer, and the round
    // would not advance.
    if (isCycleCharge()) updateCapacity();
    isAccelerated_ = true;
    fill();
}

// --- Giving items

MergeDropItem* MergeItemProduce::produceNewItem() {
    if (isEmpty()) return nullptr;
    // Until didProduce() clears it, repeated calls give the same item, and neither bag nor pool
    // loses anything.
    if (!next_) {
        next_ = itemFromProduceItemPool();
        isNextFromPool_ = next_;
        if (!next_) next_ = randomItemFromPool();
    }
    return pooled(next_);
}

void MergeItemProduce::didProduce() {
    // The item is taken from the source that it was picked from.
    if (next_) isNextFromPool_ ? commitProduceItemPoolProgress() : takeNextFromBag();
    next_ = nullptr;

    // Accelerated giving is free. Otherwise boost charges go before normal ones, and using a
    // normal one may start the timer through updateCapacity().
    if (isAccelerated_) return;
    if (boostCapacity_ > 0) return addBoostCapacity(-1);
    if (capacity_ < 1) return;
    addCapacity(-1);
    updateCapacity();
}

// --- The bag

Ptr<MergeDropItem> MergeItemProduce::randomItemFromPool() {
    if (bag_.empty()) reloadDropItemsPool();
    // Summed in 64 bits, since the counts together may exceed an int.
    const int64_t total = std::accumulate(bag_.begin(), bag_.end(), int64_t{0},
                                          [](int64_t sum, const Drop& drop) { return sum + drop.count; });
    if (total < 1) return nullptr;
    int64_t draw = TDRandom::randomIntBetween(1, saturate<int>(total));
    // Entries weigh as much as their counts: with counts 3 and 1, draws 1 to 3 hit the first and 4
    // hits the second. The draw is at most the total, so an entry is found. Its count is lowered
    // later, in takeNextFromBag().
    const auto drawn =
        std::ranges::find_if(bag_, [&](const Drop& drop) { return (draw -= drop.count) <= 0; });
    return make<MergeDropItem>(drawn->itemID, drawn->itemLevel);
}

void MergeItemProduce::takeNextFromBag() {
    // The entry is still there, because the bag isn't refilled while an item is remembered.
    const auto given = std::ranges::find_if(bag_, [this](const Drop& drop) {
        return drop.itemID == next_->getItemID() && drop.itemLevel == next_->getItemLevel();
    });
    if (--given->count == 0) bag_.erase(given);
    dataChanged();
}

void MergeItemProduce::reloadDropItemsPool() {
    bag_.clear();
    if (!getProduceCfg()) return;
    // The rate becomes a number of pieces: rates 5 and 1 make a bag of six draws, exactly one of
    // which is the rare item.
    for (const MergeDropItemCfg* drop : cfg_->getDropItemCfgs())
        if (drop->getRate() > 0)
            bag_.push_back({drop->getDropItemID(), drop->getDropItemLevel(), drop->getRate()});
}

// --- Scripted pools

void MergeItemProduce::assignProduceItemPool() {
    if (didAssignPool_) return;
    const ProduceItemPoolCfg* cfg = MergeConfig::shareInstance()->getProduceItemPoolCfg(itemID_);
    if (cfg && cfg->hasProduceLevel(itemLevel_)) {
        const int index = current::merge().getProduceItemPoolData()->assignConfigIndex(itemID_, itemLevel_);
        if (cfg->hasDropItems(itemLevel_, index)) pools_.push_back({itemLevel_, index, 0});
    }
    // Set even when the tables offer no pool, so that the question is settled once; the flag is
    // saved.
    didAssignPool_ = true;
    dataChanged();
}

void MergeItemProduce::inheritProduceItemPools(MergeItemProduce* first, MergeItemProduce* second) {
    const ProduceItemPoolCfg* cfg = MergeConfig::shareInstance()->getProduceItemPoolCfg(itemID_);
    pools_.clear();
    for (const MergeItemProduce* parent : {first, second}) {
        if (!parent) continue;
        for (const ScriptedPool& pool : parent->pools_)
            if (!cfg || cfg->canInherit(pool.level, pool.index)) pools_.push_back(pool);
    }
    // Lower levels are used up first; equal pools keep the order of the parents.
    std::stable_sort(pools_.begin(), pools_.end(), [](const ScriptedPool& a, const ScriptedPool& b) {
        return std::tie(a.level, a.index) < std::tie(b.level, b.index);
    });
}

Ptr<MergeDropItem> MergeItemProduce::itemFromProduceItemPool() {
    const ProduceItemPoolCfg* cfg = MergeConfig::shareInstance()->getProduceItemPoolCfg(itemID_);
    if (!cfg) return nullptr;
    // Looks without advancing the position. Pools that have no item at their position are dropped
    // until one gives something.
    while (!pools_.empty()) {
        const ScriptedPool& pool = pools_.front();
        if (const auto* drop = cfg->getDropItem(pool.level, pool.index, pool.position))
            return make<MergeDropItem>(drop->first, drop->second);
        pools_.erase(pools_.begin());
        dataChanged();
    }
    return nullptr;
}

void MergeItemProduce::commitProduceItemPoolProgress() {
    const ProduceItemPoolCfg* cfg = MergeConfig::shareInstance()->getProduceItemPoolCfg(itemID_);
    // The remembered item came from the front pool, and assignProduceItemPool() only adds behind
    // it.
    ScriptedPool& pool = pools_.front();
    // In a pool of three, giving the third item lifts the position to 3 and removes the pool.
    if (!cfg || ++pool.position >= cfg->getDropItemCount(pool.level, pool.index))
        pools_.erase(pools_.begin());
    dataChanged();
}

// --- The save

void MergeItemProduce::encodeWithCoder(TDCoder* coder) {
    coder->encodeIntForKey(capacity_, kCoderKey_Capacity);
    coder->encodeIntForKey(boostCapacity_, kCoderKey_BoostCapacity);
    // The start is written only while the timer runs.
    if (timer_.isRunning()) coder->encodeDoubleForKey(timer_.at, kCoderKey_ChargeBeginTime);
    if (chargeRound_ > 0) coder->encodeIntForKey(chargeRound_, kCoderKey_ChargeRound);
    if (!bag_.empty()) coder->encodeStringForKey(getDropItemsPoolDataString(), kCoderKey_DropItemPools);
    if (!pools_.empty())
        coder->encodeStringForKey(getProduceItemPoolDataString(), kCoderKey_ProduceItemPools);
    coder->encodeBoolForKey(didAssignPool_, kCoderKey_DidAssignProduceItemPool);
}

void MergeItemProduce::initWithCoder(TDCoder* coder) {
    capacity_ = std::min(decodeAmount(coder, kCoderKey_Capacity, capacity_), kMostCharges);
    boostCapacity_ = std::min(decodeAmount(coder, kCoderKey_BoostCapacity, boostCapacity_), kMostCharges);
    timer_.at = decodeMoment(coder, kCoderKey_ChargeBeginTime, timer_.at);
    // A round outside the cycle would read past the end of kCycle.
    chargeRound_ = decodeWithin(coder, kCoderKey_ChargeRound, 0, kCycleRounds - 1, 0);
    if (TDString* text = coder->decodeStringForKey(kCoderKey_DropItemPools))
        parseDropItemsPoolDataString(text->getString());
    if (TDString* text = coder->decodeStringForKey(kCoderKey_ProduceItemPools))
        parseProduceItemPoolDataString(text->getString());
    didAssignPool_ = coder->decodeBoolForKey(kCoderKey_DidAssignProduceItemPool, didAssignPool_);
}

std::string MergeItemProduce::getDropItemsPoolDataString() const {
    std::vector<std::vector<int>> rows;
    // The order of the columns has to match parseDropItemsPoolDataString().
    for (const Drop& drop : bag_) rows.push_back({drop.itemID, drop.itemLevel, drop.count});
    return joinRows(rows, '|', '-');
}

void MergeItemProduce::parseDropItemsPoolDataString(const std::string& text) {
    bag_.clear();
    // Rows without an id, a level or a positive count are skipped; a count below 1 would upset the
    // weighted draw.
    for (const std::vector<int>& row : splitRows(text, 3, '|', '-'))
        if (row[0] != 0 && row[1] > 0 && row[2] > 0) bag_.push_back({row[0], row[1], row[2]});
}

std::string MergeItemProduce::getProduceItemPoolDataString() const {
    std::vector<std::vector<int>> rows;
    for (const ScriptedPool& pool : pools_) rows.push_back({pool.level, pool.index, pool.position});
    return joinRows(rows, '|', '-');
}

void MergeItemProduce::parseProduceItemPoolDataString(const std::string& text) {
    pools_.clear();
    // Position 0 is valid: it is a pool that hasn't given anything yet.
    for (const std::vector<int>& row : splitRows(text, 3, '|', '-'))
        if (row[0] > 0 && row[1] > 0 && row[2] >= 0) pools_.push_back({row[0], row[1], row[2]});
}
