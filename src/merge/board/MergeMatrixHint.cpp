#include "merge/board/MergeMatrixHint.h"

#include <algorithm>
#include <set>

#include "common/Lists.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeOrderManager.h"

using namespace engine;
using current::orders;

namespace {

constexpr int kSpareItems = 2;  // beside what the orders take

bool isIdle(const MergeItemData* item) { return !item->isLocked() && item->getStatus() == kItemStatusIdle; }

bool standsBefore(const MergeItemData* item, const MergeItemData* other) {
    return item->getTilePosKey() < other->getTilePosKey();
}

// Of each item only the pairs of its highest level stay in a bucket.
void addHighestLevel(Vector<MergeHint*>& bucket, MergeHint* hint) {
    const MergeItemData* const item = hint->getBaseItemData();
    for (int i = bucket.size(); i-- > 0;) {
        const MergeItemData* const other = bucket[i]->getBaseItemData();
        if (other->getItemID() != item->getItemID() || other->getItemLevel() == item->getItemLevel())
            continue;
        if (other->getItemLevel() > item->getItemLevel()) return;
        bucket.removeAt(i);
    }
    bucket.append(hint);
}

}  // namespace

void MergeMatrixHint::checkMergeHints(bool isNewPlayer, bool hasMultipleOrders) {
    hints_.clear();
    orderIngredients_.clear();
    neededGenerators_.clear();

    if (page_->isLiveOps()) {
        checkMerges(kFilterSelected) || checkMerges(kFilterNone);
    } else if (isNewPlayer && page_->isBoardFull() &&
               (checkMerges(hasMultipleOrders ? kFilterSelected : kFilterOrderIngredient) ||
                checkMerges(kFilterNone) || checkProduceClickHint(false) ||
                checkIngredientDragHint(false, false) || checkCurrencyHint())) {
        return;  // all else wants a free tile
    } else if (isNewPlayer && !hasMultipleOrders) {
        checkMerges(kFilterOrderIngredient) || checkProduceClickHint(false) ||
            checkMerges(kFilterNeededProduce) || checkCookwareClickHint(false) ||
            checkIngredientDragHint(false, false) || checkMerges(kFilterOther) || checkIdleCookwareHint() ||
            checkTakeOutHint() || checkInventoryHint();
    } else if (isNewPlayer) {
        checkMerges(kFilterSelected) || checkCookwareClickHint(true) ||
            checkIngredientDragHint(true, false) || checkMerges(kFilterNone) ||
            checkProduceClickHint(false) || checkCookwareClickHint(false) ||
            checkIngredientDragHint(false, false) || checkIdleCookwareHint() || checkTakeOutHint() ||
            checkInventoryHint();
    } else {
        checkMerges(kFilterSelected) || checkIngredientDragHint(true, true) || checkMerges(kFilterNone);
    }
}

bool MergeMatrixHint::keepFirst(std::span<const Hints> buckets) {
    const auto found = std::ranges::find_if(buckets, [](const Hints& bucket) { return !bucket.empty(); });
    if (found == buckets.end()) return false;
    hints_.append(*found);
    return true;
}

bool MergeMatrixHint::keep(MergeHintType type, MergeItemData* base) {
    if (base) hints_.append(MergeHint::create(type, base));
    return base;
}

// --- Merges ---

bool MergeMatrixHint::checkLockedItemHint(ItemHintFilter filter) {
    enum Bucket { kSelected, kHighestLevel, kGenerator, kOther, kCount };
    std::array<Hints, kCount> buckets;
    for (const auto& [lockedKey, locked] : page_->getItemDatas()) {
        if (locked->getAreaUnlockLevel() > 0 || locked->getItemLockedLevel() != kItemLockedMergeable)
            continue;
        for (const auto& [key, item] : page_->getItemDatas()) {
            if (!locked->isSameItem(item) || !canMergeFurther(item) || !locked->canMerge(item)) continue;
            const bool isSelected = containsSelectedItem(item, locked);
            if (filter == kFilterSelected ? !isSelected : !passes(filter, item)) continue;
            MergeHint* const hint = MergeHint::create(kMergeHintLockedItem, item, locked);
            if (isSelected && filter != kFilterNone) buckets[kSelected].append(hint);
            else if (filter == kFilterOrderIngredient || filter == kFilterNeededProduce)
                addHighestLevel(buckets[kHighestLevel], hint);
            else buckets[item->isItemProduceMain() ? kGenerator : kOther].append(hint);
        }
    }
    return keepFirst(buckets);
}

bool MergeMatrixHint::checkMergeItemHint(ItemHintFilter filter) {
    enum Bucket {
        kSelected,
        kOrderIngredient,
        kCapacityBubble,
        kCurrency,
        kIngredient,
        kNeededGenerator,
        kGenerator,
        kCookware,
        kOther,
        kCount,
    };
    const auto bucketOf = [this](MergeItemData* item) {
        if (isOrderIngredientHintItem(item)) return kOrderIngredient;
        if (item->isItemCapacityBubble()) return kCapacityBubble;
        if (item->isItemCurrency()) return kCurrency;
        if (item->isItemIngredient()) return kIngredient;
        if (item->isItemProduceMain()) return isNeededProduceHintItem(item) ? kNeededGenerator : kGenerator;
        return item->getItemCategoryID() == kCategoryCookware ? kCookware : kOther;
    };

    Vector<MergeItemData*> candidates;
    for (const auto& [key, item] : page_->getItemDatas())
        if (!item->isItemDish() && canMergeFurther(item)) candidates.append(item);

    std::array<Hints, kCount> buckets;
    for (int i = 0; i < candidates.size(); ++i) {
        MergeItemData* const item = candidates[i];
        for (int j = i + 1; j < candidates.size(); ++j) {
            MergeItemData* const other = candidates[j];
            if (!item->canMerge(other)) continue;
            const bool isSelected = containsSelectedItem(item, other);
            if (filter == kFilterSelected ? !isSelected : !passes(filter, item)) continue;
            MergeHint* const hint = MergeHint::create(kMergeHintMergeItem, item, other);
            const Bucket bucket = isSelected && filter != kFilterNone ? kSelected : bucketOf(item);
            if (bucket == kOrderIngredient || bucket == kNeededGenerator)
                addHighestLevel(buckets[bucket], hint);
            else buckets[bucket].append(hint);
        }
    }
    return keepFirst(buckets);
}

bool MergeMatrixHint::canMergeFurther(MergeItemData* item) const {
    if (item->isLocked() || item->isMaxLevel() || item->isItemBubble()) return false;
    // Two crates of tomatoes would be gone before the sauce is made of them.
    if (item->isItemIngredient() && givesWantedItem(item)) return false;
    MergeItemBox* const box = item->getBoxData();
    return (!box || box->canMerge()) && canUseItemForMergeHint(item);
}

bool MergeMatrixHint::givesWantedItem(const MergeItemData* item) const {
    const MergeItemCfg* const cfg = item->getItemCfg();
    return cfg && std::ranges::any_of(orders().getProduceHintItemIndexs(), [cfg](int index) {
               return cfg->canProduceItem(MergeConfig::getItemID(index));
           });
}

// What the orders want stays, unless there is more than enough of it.
bool MergeMatrixHint::canUseItemForMergeHint(MergeItemData* item) const {
    if (page_->isLiveOps()) return true;
    const ItemID itemID = item->getItemID();
    const int itemLevel = item->getItemLevel();
    if (!item->isChecked() && !orders().isNeededIngredientIndex(itemID, itemLevel)) return true;
    return isLeftByOrders(item, kSpareItems);
}

bool MergeMatrixHint::isLeftByOrders(const MergeItemData* item, int count) const {
    return orders().getTotalItemCount(item->getItemIndex()) >=
           orders().getMergeHintRequiredCount(item->getItemID(), item->getItemLevel()) + count;
}

bool MergeMatrixHint::passes(ItemHintFilter filter, MergeItemData* item) {
    if (filter == kFilterNone) return true;
    const bool isOrderIngredient = isOrderIngredientHintItem(item);
    if (filter == kFilterOrderIngredient) return isOrderIngredient;
    return !isOrderIngredient && isNeededProduceHintItem(item) == (filter == kFilterNeededProduce);
}

// Merged often enough, it becomes something that an order lacks, or turns into that.
bool MergeMatrixHint::isOrderIngredientHintItem(MergeItemData* item) {
    if (page_->isLiveOps()) return false;
    const auto [known, isNew] = orderIngredients_.emplace(item->getItemIndex(), false);
    if (!isNew) return known->second;
    for (int level = item->getItemLevel() + 1; level <= item->getMaxLevel(); ++level) {
        const int required = orders().getMergeHintRequiredCount(item->getItemID(), level);
        const int index = MergeConfig::getItemIndex(item->getItemID(), level);
        if (orders().getTotalItemCount(index) < required ||
            std::ranges::count(orders().getProduceHintItemIndexs(), index) > 0)
            return known->second = true;
    }
    return false;
}

bool MergeMatrixHint::isNeededProduceHintItem(MergeItemData* item) {
    if (page_->isLiveOps() || !item->isItemProduceMain()) return false;
    const auto [known, isNew] = neededGenerators_.emplace(item->getItemID(), false);
    if (!isNew) return known->second;
    const MergeItemGroupCfg* const generator = item->getItemGroupCfg();
    return known->second =
               generator && std::ranges::any_of(orders().getProduceHintItemIndexs(), [generator](int index) {
                   return generator->getMinProduceLevel(MergeConfig::getItemID(index)) > 0;
               });
}

bool MergeMatrixHint::containsSelectedItem(const MergeItemData* first, const MergeItemData* second) const {
    const MergeItemData* const selected = page_->getSelectedItem();
    return selected && (selected == first || selected == second);
}

// --- Taps ---

bool MergeMatrixHint::checkProduceClickHint(bool isSelectedOnly) {
    const bool isBoardFull = page_->isBoardFull();
    const auto isCandidate = [&](MergeItemData* item) {
        if (!item->isItemProduce() || item->isItemBubble() || !isIdle(item)) return false;
        const bool isChanging = item->getItemProduceType() == kProduceChanging;
        if (isChanging ? !isLeftByOrders(item, 1) : isBoardFull) return false;
        return item->getTotalCapacity() > 0 && givesWantedItem(item);
    };
    const auto isBetter = [](const MergeItemData* item, const MergeItemData* best) {
        return item->getItemLevel() == best->getItemLevel() ? standsBefore(item, best)
                                                            : item->getItemLevel() > best->getItemLevel();
    };
    return keep(kMergeHintProduceClick, choose(isSelectedOnly, isCandidate, isBetter));
}

// Coins and the like leave a free tile when they are taken. The smallest is missed least.
bool MergeMatrixHint::checkCurrencyHint() {
    const auto isCandidate = [](MergeItemData* item) {
        return item->isItemCurrency() && !item->isLocked() && !item->isItemBubble();
    };
    const auto isBetter = [](const MergeItemData* item, const MergeItemData* best) {
        return item->getItemLevel() < best->getItemLevel();
    };
    return keep(kMergeHintCurrencyClick, choose(false, isCandidate, isBetter));
}

bool MergeMatrixHint::checkCookwareClickHint(bool isSelectedOnly) {
    std::set<int> dishes;
    for (const MergeOrderData* const order : orders().getOrderDatas())
        if (order->getStatus() == kOrderCooking)
            for (const MergeOrderItem* const item : order->getOrderItems())
                if (item->getCookDoneCount() > 0)
                    dishes.insert(MergeConfig::getItemIndex(item->getItemID(), item->getItemLevel()));

    const auto isCandidate = [&dishes](MergeItemData* item) {
        return item->isItemCookware() && !item->isLocked() && item->isCookDone() && item->getDishItem() &&
               dishes.contains(item->getDishItem()->getItemIndex());
    };
    return keep(kMergeHintCookwareClick, choose(isSelectedOnly, isCandidate, standsBefore));
}

// What is done keeps the next dish out, also when its customer lacks more; or nobody has lit the fire.
bool MergeMatrixHint::checkIdleCookwareHint() {
    const auto isCandidate = [this](MergeItemData* item) {
        if (!item->isItemCookware() || item->isLocked()) return false;
        if (item->isCookDone()) return !page_->isBoardFull();
        const MergeItemData* const dish = item->takesIngredients() ? item->getDishItem() : nullptr;
        return dish && orders().isNeededDish(dish->getItemID(), dish->getItemLevel());
    };
    return keep(kMergeHintCookwareClick, choose(false, isCandidate, standsBefore));
}

// The orders want a dish of it, but none that what lies in it can still become.
bool MergeMatrixHint::checkTakeOutHint() {
    if (page_->isBoardFull()) return false;
    const auto isWanted = [](const MergeItemDishCfg* dish) {
        return orders().isNeededDish(dish->getItemID(), dish->getItemLevel());
    };
    const auto isCandidate = [&](MergeItemData* item) {
        if (item->isLocked() || !item->takesIngredients() || item->isCookwareEmpty()) return false;
        return std::ranges::any_of(MergeConfig::shareInstance()->getDishCfgs(item->getItemID()), isWanted) &&
               std::ranges::none_of(item->getCookwareData().getCurrentPossibleDishes(), isWanted);
    };
    return keep(kMergeHintTakeOut, choose(false, isCandidate, standsBefore));
}

// The selected item, if it is a candidate, else the best one.
MergeItemData* MergeMatrixHint::choose(bool isSelectedOnly, const Test& isCandidate,
                                       const Order& isBetter) const {
    MergeItemData* const selected = page_->getSelectedItem();
    if (selected && isCandidate(selected)) return selected;
    MergeItemData* best = nullptr;
    if (isSelectedOnly) return best;
    for (const auto& [key, item] : page_->getItemDatas())
        if (isCandidate(item) && (!best || isBetter(item, best))) best = item;
    return best;
}

// --- Ingredients ---

bool MergeMatrixHint::checkIngredientDragHint(bool isSelectedOnly, bool isCookwareSelection) {
    enum Bucket { kSelected, kOther, kCount };
    std::array<Hints, kCount> buckets;
    const MergeItemData* const selected = page_->getSelectedItem();
    for (const auto& [key, item] : page_->getItemDatas()) {
        if (!item->isItemIngredient() && !item->isItemDish()) continue;
        if (item->isItemBubble() || item->isChecked() || !isIdle(item)) continue;
        if (!orders().isNeededIngredientIndex(item->getItemID(), item->getItemLevel())) continue;
        const std::vector<int> keys =
            page_->getPopRemindCookwarePosKeys(item->getItemID(), item->getItemLevel());
        for (const int cookwareKey : std::set(keys.begin(), keys.end())) {
            MergeItemData* const cookware = page_->getItemData(cookwareKey);
            if (!cookware || !cookware->takesIngredients() || !isIdle(cookware)) continue;
            const bool isSelected =
                selected && (selected == cookware || (!isCookwareSelection && selected == item));
            if (isSelectedOnly && !isSelected) continue;
            buckets[isSelected ? kSelected : kOther].append(
                MergeHint::create(kMergeHintIngredientDrag, item, cookware));
        }
    }
    return keepFirst(buckets);
}

// --- The inventory ---

bool MergeMatrixHint::checkInventoryHint() {
    if (!findWantedInInventory()) return false;
    hints_.append(MergeHint::create(kMergeHintInventory));
    return true;
}

// The orders count on what was put away, but it is of no use there. Ordered items themselves are.
MergeItemData* MergeMatrixHint::findWantedInInventory() {
    if (page_->isBoardFull()) return nullptr;
    for (MergeItemData* const item : current::inventory().getItemDatas()) {
        const int wanted = orders().getUncookedDishIndexs(item->getItemID(), item->getItemLevel()).size();
        if (page_->getItemCount(item->getItemID(), item->getItemLevel()) < wanted ||
            isOrderIngredientHintItem(item) || givesWantedItem(item) || isMissingCookware(item))
            return item;
    }
    return nullptr;
}

// A customer's dish is in it, or an ingredient on the page waits for it and no other one is free.
bool MergeMatrixHint::isMissingCookware(MergeItemData* item) const {
    if (!item->isItemCookware()) return false;
    const MergeItemData* const dish = item->getDishItem();
    if (dish && orders().isOrderDish(dish->getItemID(), dish->getItemLevel())) return true;
    const auto isFreeOne = [id = item->getItemID()](const auto& entry) {
        return entry.second->getItemID() == id && !entry.second->isLocked();
    };
    const auto waits = [id = item->getItemID()](const auto& entry) {
        const MergeItemData& it = *entry.second;
        return contains(orders().getRequiredCookwareIDs(it.getItemID(), it.getItemLevel()), id);
    };
    const auto& items = page_->getItemDatas();
    return std::ranges::none_of(items, isFreeOne) && std::ranges::any_of(items, waits);
}
