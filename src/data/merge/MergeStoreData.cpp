#include "data/merge/MergeStoreData.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "common/Constants.h"
#include "common/EventManager.h"
#include "common/Lists.h"
#include "common/Records.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeOrderManager.h"
#include "data/player/RestaurantBuildData.h"
#include "framework/date/TDDate.h"
#include "framework/value/TDRandom.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kOffers = 6;
constexpr int kOfferCapacity = 5;
constexpr int kHighestKnownLevel = 5;  // of what the book of items adds
constexpr ItemID kSpecials[] = {kItemChefParcel, kItemScissors, kItemDailyBox};
constexpr int kSpecialsHour = 9;
constexpr std::tuple kLastLockedStep{2, 1, 3};  // restaurant, chest, step

// What generators drop and what that turns into, but not what an ingredient gives again and again.
bool isSold(ItemID ingredientID) {
    const MergeItemCfg* const source = MergeConfig::shareInstance()->getItemProduceByItemCfg(ingredientID);
    return source && (source->isItemProduceMain() || source->getItemProduceType() == kProduceChanging);
}

int takeFirst(std::vector<int>& list) {
    const int index = list.front();
    list.erase(list.begin());
    return index;
}

// The latest nine o'clock.
double specialsReset(double now) {
    TDDate* const date = TDDate::createWithSecondsSince1970(now);
    date->setTime(kSpecialsHour, 0, 0);
    if (date->getSecondsSince1970() > now) date->setDay(date->getDay() - 1);
    return date->getSecondsSince1970();
}

}  // namespace

// --- One item

void MergeStoreItem::didPurchase() {
    ++purchased_;
    dataChanged();
}

int MergeStoreItem::getDiamonds() const {
    return MergeConfig::shareInstance()->getItemStoreCoins(itemID_, itemLevel_);
}

void MergeStoreItem::encodeWithCoder(TDCoder* coder) {
    if (itemID_ != 0) coder->encodeIntForKey(itemID_, kCoderKey_ItemID);
    if (itemLevel_ > 0) coder->encodeIntForKey(itemLevel_, kCoderKey_ItemLevel);
    if (capacity_ > 0) coder->encodeIntForKey(capacity_, kCoderKey_Capacity);
    if (purchased_ >= 1) coder->encodeIntForKey(purchased_, kCoderKey_Purchased);
}

void MergeStoreItem::initWithCoder(TDCoder* coder) {
    itemID_ = decodeAmount(coder, kCoderKey_ItemID, itemID_);
    itemLevel_ = decodeItemLevel(coder, kCoderKey_ItemLevel, itemLevel_);
    capacity_ = decodeAmount(coder, kCoderKey_Capacity, capacity_);
    purchased_ = decodeAmount(coder, kCoderKey_Purchased, purchased_);
}

// --- Offers

bool MergeStoreData::isStoreItemActive() const {
    const RestaurantBuildData& progress = current::restaurants();
    return isBuildStepAfterStoreUnlock(progress.getRestaurantID(), progress.getChestID(), progress.getStep());
}

bool MergeStoreData::isBuildStepAfterStoreUnlock(int restaurantID, int chestID, int step) const {
    return std::tuple(restaurantID, chestID, step) > kLastLockedStep;
}

MergeStoreItem* MergeStoreData::getStoreItem(ItemID itemID, int itemLevel) const {
    for (MergeStoreItem* item : items_)
        if (item->getItemID() == itemID && item->getItemLevel() == itemLevel && !item->isSoldOut())
            return item;
    return nullptr;
}

int MergeStoreData::getItemsRefreshSeconds() {
    if (!itemsDate_.isSet()) {
        itemsDate_.setNow();
        dataChanged();
    }
    return wholeSeconds(kStoreRefreshInterval - itemsDate_.elapsed(*this));
}

void MergeStoreData::refreshItems(bool force) {
    if (!items_.empty() && getItemsRefreshSeconds() >= 1 && !force) return;
    items_.clear();
    for (const int index : drawItems()) {
        const ItemID id = MergeConfig::getItemID(index);
        const int level = MergeConfig::getItemLevel(index);
        if (id != 0 && level >= 1) items_.append(make<MergeStoreItem>(codingMark, id, level, kOfferCapacity));
    }
    if (!force) itemsDate_.setNow();
    dataChanged();
    EventManager::postEventUpdatedStoreItems();
}

std::vector<int> MergeStoreData::drawItems() const {
    // What orders need, and the same one or two levels lower.
    std::vector<int> needed, lower;
    for (const int index : current::orders().getStoreItemIndexPool()) {
        // The ranking gives its recipe itself, and a second one is of no use.
        if (MergeConfig::getItemID(index) == kItemLeaderboardIngredient) continue;
        const int level = MergeConfig::getItemLevel(index);
        addOnce(needed, index);
        if (level >= 2) addOnce(lower, index - 1);
        if (level >= 3) addOnce(lower, index - 2);
    }
    shuffle(needed);
    shuffle(lower);
    std::vector<int> drawn;
    while (drawn.size() < kOffers && (!needed.empty() || !lower.empty())) {
        const bool isLower = !lower.empty() && (TDRandom::randomBool() || needed.empty());
        addOnce(drawn, takeFirst(isLower ? lower : needed));
    }

    std::vector<int> known;
    const MergeItemCollection& book = current::itemCollection();
    for (const ItemID id : MergeConfig::shareInstance()->getCollectionItemIDsByType(kCategoryIngredient)) {
        if (!isSold(id)) continue;
        for (int level = 1; level <= std::min(book.getMaxCollectedItemLevel(id), kHighestKnownLevel); ++level)
            known.push_back(MergeConfig::getItemIndex(id, level));
    }
    shuffle(known);
    while (drawn.size() < kOffers && !known.empty()) addOnce(drawn, takeFirst(known));
    return drawn;
}

// --- Specials

bool MergeStoreData::hasStandardSpecials() const {
    return std::ranges::equal(specials_, kSpecials,
                              [](const MergeStoreItem* item, ItemID id) { return item->getItemID() == id; });
}

// They are at least as old as the device's last start.
void MergeStoreData::followRestart() {
    if (specialsBoot_ <= bootTime()) return;
    specialsBoot_ = 0;
    nextSpecialsBoot_ = kSecondsPerDay;
    dataChanged();
}

bool MergeStoreData::refreshSpecials() {
    followRestart();
    const double now = serverTime(), boot = bootTime();
    if (now > 0) {
        if (!areSpecialsDue(now)) return false;
        replaceSpecials();
        specialsDate_ = now;
        specialsBoot_ = boot;
        return true;
    }
    askForServerTime();
    if (!areSpecialsDueByBoot()) return false;
    replaceSpecials();
    specialsDate_ = -1;
    specialsBoot_ = boot;
    if (nextSpecialsBoot_ <= 0 || nextSpecialsBoot_ > boot) nextSpecialsBoot_ = boot + kSecondsPerDay;
    else nextSpecialsBoot_ += (std::floor((boot - nextSpecialsBoot_) / kSecondsPerDay) + 1) * kSecondsPerDay;
    return true;
}

bool MergeStoreData::areSpecialsDue(double now) {
    const double boot = bootTime(), reset = specialsReset(now);
    const bool isStandard = hasStandardSpecials();
    // The last ones came without trusted time: count it back.
    if (isStandard && specialsDate_ < 0 && specialsBoot_ >= 0) {
        specialsDate_ = now - (boot - specialsBoot_);
        dataChanged();
    }
    const double next = boot + reset + kSecondsPerDay - now;
    if (nextSpecialsBoot_ < 0 || std::abs(nextSpecialsBoot_ - next) > 1) {
        nextSpecialsBoot_ = next;
        dataChanged();
    }
    if (specialsBoot_ < 0) {
        specialsBoot_ = boot;
        dataChanged();
    }
    return !isStandard || specialsDate_ < reset || specialsDate_ > now;
}

bool MergeStoreData::areSpecialsDueByBoot() {
    if (!hasStandardSpecials()) return true;
    const double boot = bootTime();
    if (specialsBoot_ < 0 || nextSpecialsBoot_ < 0) {
        specialsBoot_ = boot;
        nextSpecialsBoot_ = boot + kSecondsPerDay;
        dataChanged();
        return false;
    }
    return boot >= nextSpecialsBoot_;
}

void MergeStoreData::replaceSpecials() {
    specials_.clear();
    for (const ItemID id : kSpecials) specials_.append(make<MergeStoreItem>(codingMark, id, 1, 1));
    didReminder_ = false;
    dataChanged();
}

bool MergeStoreData::checkReminder() {
    if (!isStoreItemActive()) return false;
    refreshSpecials();
    return hasStandardSpecials() && (specialsDate_ > 0 || specialsBoot_ >= 0) && !didReminder_;
}

void MergeStoreData::didReminder() {
    if (didReminder_) return;
    didReminder_ = true;
    dataChanged();
}

// --- Saving

void MergeStoreData::encodeWithCoder(TDCoder* coder) {
    if (!items_.empty()) encodeRecords(coder, items_, kCoderKey_Items);
    if (itemsDate_.isSet()) coder->encodeDoubleForKey(itemsDate_.at, kCoderKey_RefreshItemDate);
    if (didReminder_) coder->encodeBoolForKey(true, kCoderKey_DidReminder);
    if (!specials_.empty()) encodeRecords(coder, specials_, kCoderKey_Specials);
    if (specialsDate_ > 0) coder->encodeDoubleForKey(specialsDate_, kCoderKey_RefreshSpecialsDate);
    if (specialsBoot_ >= 0) coder->encodeDoubleForKey(specialsBoot_, kCoderKey_RefreshSpecialsDateBoot);
    if (nextSpecialsBoot_ > 0)
        coder->encodeDoubleForKey(nextSpecialsBoot_, kCoderKey_NextRefreshSpecialsDateBoot);
}

void MergeStoreData::initWithCoder(TDCoder* coder) {
    items_ = decodeRecords<MergeStoreItem>(coder, kCoderKey_Items, codingMark);
    itemsDate_.at = decodeMoment(coder, kCoderKey_RefreshItemDate, itemsDate_.at);
    didReminder_ = coder->decodeBoolForKey(kCoderKey_DidReminder, didReminder_);
    specials_ = decodeRecords<MergeStoreItem>(coder, kCoderKey_Specials, codingMark);
    specialsDate_ = decodeMoment(coder, kCoderKey_RefreshSpecialsDate, specialsDate_);
    specialsBoot_ = decodeMoment(coder, kCoderKey_RefreshSpecialsDateBoot, specialsBoot_);
    nextSpecialsBoot_ = decodeMoment(coder, kCoderKey_NextRefreshSpecialsDateBoot, nextSpecialsBoot_);
}
