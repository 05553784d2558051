#include "player/BoardPlan.h"

#include <algorithm>

#include "data/Current.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/EnergyData.h"
#include "engine/base/Text.h"

using engine::toText;

namespace {

constexpr int kOrdersAtOnce = 4;
constexpr int kWorthAClock = 3;  // generators that charge
constexpr int kBoxesAtOnce = 2;  // they open one after the other

bool isFree(const MergeItemData* item) { return !item->isLocked() && !item->isItemBubble(); }

// What nobody gives away: it makes everything else.
bool isEquipment(const MergeItemData* item) { return item->isItemProduceMain() || item->isItemCookware(); }

}  // namespace

BoardPlan::BoardPlan(MergeData& merge)
    : merge_(merge), page_(*merge.getTilePageData()), rules_(&page_), list_(merge, kOrdersAtOnce) {
    for (const auto& [key, item] : page_.getItemDatas())
        if (isFree(item)) free_.push_back(item);
}

BoardPlan::Step BoardPlan::next() const {
    using Look = Step (BoardPlan::*)() const;
    constexpr Look kLooks[] = {&BoardPlan::collect,      &BoardPlan::cook,       &BoardPlan::mergeTwo,
                               &BoardPlan::takeReward,   &BoardPlan::useSpecial, &BoardPlan::changeSource,
                               &BoardPlan::tapGenerator, &BoardPlan::makeRoom};
    for (const Look look : kLooks)
        if (const Step step = (this->*look)()) return step;
    return {};
}

// Coins and the like, and finished dishes.
BoardPlan::Step BoardPlan::collect() const {
    for (MergeItemData* const item : free_)
        if (item->isItemCurrency() || (item->isCookDone() && !page_.isBoardFull())) return {Step::Tap, item};
    return {};
}

// --- Cooking

BoardPlan::Step BoardPlan::cook() const {
    std::vector<MergeItemData*> cookware;
    for (MergeItemData* const item : free_)
        if (item->takesIngredients()) cookware.push_back(item);
    // What has been begun comes first, then the quickest.
    std::ranges::sort(cookware, std::greater(), [](MergeItemData* item) {
        return std::tuple(item->getIngredientItems().size(), item->getItemLevel(), item->getTilePosKey());
    });
    for (const MergeItemDishCfg* const dish : list_.dishes())
        for (MergeItemData* const item : cookware)
            if (item->getItemID() == dish->getCookwareItemID())
                if (const Step step = fill(item, *dish)) return step;
    return {};
}

// Puts in what it lacks once all of that is there.
BoardPlan::Step BoardPlan::fill(MergeItemData* cookware, const MergeItemDishCfg& dish) const {
    MergeItemData::Items inside = cookware->getIngredientItems(), missing;
    for (const MergeItemRecipeCfg* const part : dish.getItemRecipeCfgs()) {
        const auto suits = [&](const MergeItemData* item) {
            return item->isSameItem(part->getItemID(), part->getItemLevel()) && !missing.contains(item);
        };
        if (const auto held = std::ranges::find_if(inside, suits); held != inside.end()) {
            inside.remove(*held);
            continue;
        }
        const auto found = std::ranges::find_if(free_, suits);
        if (found == free_.end()) return {};
        missing.append(*found);
    }
    if (!inside.empty()) return {};
    return missing.empty() ? Step{Step::Cook, cookware} : Step{Step::Drag, missing.first(), cookware};
}

// --- Merging

// With a locked one first: that frees it.
BoardPlan::Step BoardPlan::mergeTwo() const {
    Step best;
    for (MergeItemData* const item : free_) {
        const int spare =
            page_.getItemCount(item->getItemID(), item->getItemLevel()) - list_.kept(item->getItemIndex());
        if (spare < 1) continue;
        for (const auto& [key, target] : page_.getItemDatas()) {
            if (target == item || spare < (target->isLocked() ? 1 : 2) || !target->canMerge(item)) continue;
            if (target->isLocked()) return {Step::Drag, item, target};
            best = {Step::Drag, item, target};
        }
    }
    return best;
}

// --- Rewards, boxes, choices and tools

BoardPlan::Step BoardPlan::takeReward() const {
    const MergeItemData* const next = merge_.getTempInventoryData()->getLastItem();
    if (!next || page_.isBoardFull()) return {};
    const int boxes = std::ranges::count_if(free_, &MergeItemData::isItemBox);
    return next->isItemBox() && boxes >= kBoxesAtOnce ? Step{} : Step{Step::TakeReward};
}

BoardPlan::Step BoardPlan::useSpecial() const {
    for (MergeItemData* const item : free_) {
        if (item->isItemChoice() || (item->isItemBox() && canOpen(item))) return {Step::Tap, item};
        if (item->isItemClock())
            if (const Step step = useClock(item)) return step;
        if (item->isItemRainbow() || item->isItemScissors() || item->isItemCapacityBubble())
            if (const Step step = useTool(item)) return step;
    }
    return {};
}

// Until it is worth one, they lie together on one tile.
BoardPlan::Step BoardPlan::useClock(MergeItemData* clock) const {
    if (page_.hasRestingGenerator() &&
        (page_.isBoardFull() || page_.getChargingMainProducerCount() >= kWorthAClock))
        return {Step::Tap, clock};
    for (MergeItemData* const other : free_)
        if (other != clock && other->isItemClock()) return {Step::Drag, clock, other};
    return {};
}

bool BoardPlan::canOpen(MergeItemData* box) const {
    return box->getBoxData()->isLocked() ? !page_.checkUnlockingBoxItem() : !page_.isBoardFull();
}

// On the highest item that it suits.
BoardPlan::Step BoardPlan::useTool(MergeItemData* tool) const {
    MergeItemData* target = nullptr;
    for (const auto& [key, item] : page_.getItemDatas())
        if (item != tool && (!target || item->getItemLevel() > target->getItemLevel()) && suits(tool, item))
            target = item;
    return target ? Step{Step::Drag, tool, target} : Step{};
}

bool BoardPlan::suits(const MergeItemData* tool, MergeItemData* target) const {
    if (tool->isItemCapacityBubble()) return rules_.canUseCapacityBubble(target);
    if (!target->isItemIngredient() || list_.kept(target->getItemIndex()) > 0) return false;
    return tool->isItemRainbow() ? rules_.canUseRainbow(target) : rules_.canUseScissors(tool, target);
}

// --- Generators

// Some change themselves, which needs no room.
bool BoardPlan::canGive(MergeItemData* generator) const {
    return generator->isItemProduce() && generator->getTotalCapacity() > 0 && generator->canProduce() &&
           (generator->getItemProduceType() == kProduceChanging || !page_.isBoardFull());
}

BoardPlan::Step BoardPlan::use(MergeItemData* generator) {
    return {.kind = Step::Tap, .item = generator, .energy = MergeRules::energyFor(generator)};
}

BoardPlan::Step BoardPlan::changeSource() const {
    for (MergeItemData* const item : free_)
        if (list_.isSource(item->getItemIndex()) && canGive(item)) return use(item);
    return {};
}

// The one of which most taps are still needed.
BoardPlan::Step BoardPlan::tapGenerator() const {
    MergeItemData* best = nullptr;
    double most = 0;
    for (MergeItemData* const item : free_) {
        const auto wanted = list_.taps().find(item->getItemID());
        if (wanted == list_.taps().end() || wanted->second <= most || !canGive(item)) continue;
        most = wanted->second;
        best = item;
    }
    return best ? use(best) : Step{};
}

// --- Making room

// Nobody buys an empty bowl.
BoardPlan::Step BoardPlan::makeRoom() const {
    const int tiles = page_.getMaxTileWidth() * page_.getMaxTileHeight();
    if (page_.getItemDatas().size() < tiles - 1) return {};
    if (const Step step = putAway()) return step;
    MergeItemData* spare = nullptr;
    for (int orders = kOrdersAtOnce; orders >= 1 && !spare; --orders) {
        const ShoppingList needs(merge_, orders);
        for (MergeItemData* const item : free_)
            if (item->isItemIngredient() && (item->canSell() || item->canDelete()) &&
                !item->isProduceEmpty() && !needs.isNeeded(item->getItemIndex()) &&
                (!spare || item->getItemLevel() < spare->getItemLevel()))
                spare = item;
    }
    return spare ? Step{Step::GiveUp, spare} : Step{};
}

// Finished dishes that wait for their order, and generators and cookware that wait for their like.
BoardPlan::Step BoardPlan::putAway() const {
    if (merge_.getInventoryData()->isInventoryFull()) return {};
    for (MergeItemData* const item : free_) {
        const bool isWaiting = item->isItemDish()
                                   ? list_.kept(item->getItemIndex()) > 0
                                   : isEquipment(item) && item->isCookwareEmpty() && !isBest(item);
        if (isWaiting && item->canStoreToInventory()) return {Step::PutAway, item};
    }
    return {};
}

bool BoardPlan::isBest(const MergeItemData* tool) const {
    return std::ranges::none_of(free_, [tool](const MergeItemData* item) {
        return item->getItemID() == tool->getItemID() && item->getItemLevel() > tool->getItemLevel();
    });
}

// --- For whoever wonders why nothing goes on

std::string BoardPlan::describe(MergeData& merge) {
    const auto name = [](int itemIndex) {
        return toText(MergeConfig::getItemID(itemIndex)) + "_" + toText(MergeConfig::getItemLevel(itemIndex));
    };
    std::string text = "order level " + toText(merge.getOrderLevel()) + ":";
    for (const MergeOrderData* const order : merge.getOrderManager()->getOrderDatas()) {
        text += " order " + toText(order->getOrderID()) + " wants";
        for (const MergeOrderItem* const item : order->getOrderItems())
            text += " " + toText(item->getRequiredCount()) + "x" +
                    name(MergeConfig::getItemIndex(item->getItemID(), item->getItemLevel()));
        text += ";";
    }
    text += " " + toText(current::energy().getEnergys()) + " energy; on the board:";
    ItemCounts counts;
    for (const auto& [key, item] : merge.getTilePageData()->getItemDatas()) {
        counts.add(item->getItemIndex());
        if (item->getIngredientItems().empty()) continue;
        text += " in " + name(item->getItemIndex()) + ":";
        for (const MergeItemData* const part : item->getIngredientItems())
            text += " " + name(part->getItemIndex());
        text += ";";
    }
    for (const auto& [index, count] : counts) text += " " + toText(count) + "x" + name(index);
    return text;
}
