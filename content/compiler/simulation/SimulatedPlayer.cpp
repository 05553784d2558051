#include "compiler/simulation/SimulatedPlayer.h"

#include <algorithm>

#include "common/Constants.h"
#include "common/Times.h"
#include "config/DataConfig.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/ABTestData.h"
#include "data/player/EnergyData.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/ReleasePool.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "framework/date/TDDate.h"
#include "framework/date/TDDateOnline.h"

using namespace engine;

namespace pack {
namespace {

// Seconds that a move takes with the look before it.
constexpr double kTap = 2, kDrag = 2, kServe = 8, kBuild = 25, kRise = 15;
constexpr double kShortWait = kSecondsPerMinute, kLongWait = 15 * kSecondsPerMinute;
constexpr double kPatience = 7 * kSecondsPerDay;  // without an order or a building

// An eager day.
constexpr int kSittings = 10;
constexpr double kSitting = 20 * kSecondsPerMinute, kAwake = 15 * kSecondsPerHour;
constexpr int kFirstRefill = 10;  // diamonds

constexpr int kOrdersAtOnce = 4;
constexpr int kWorthAClock = 3;                         // generators that charge
constexpr int kBoxesAtOnce = 2;                         // they open one after the other
constexpr int kRoomForRewards = 4, kRoomToKeepAll = 8;  // free tiles

bool isFree(const MergeItemData* item) { return !item->isLocked() && !item->isItemBubble(); }

// What nobody gives away: it makes everything else.
bool isTool(const MergeItemData* item) { return item->isItemProduceMain() || item->isItemCookware(); }

}  // namespace

void SimulatedPlayer::begin(const char* localTime, int seed) {
    Clock::shared().driveByHand();
    Clock::shared().startAt(localTime);
    Random::shared().seed(seed);
    tandrel2d::TDDateOnline::setServerDate(tandrel2d::TDDate::now());
}

SimulatedPlayer::SimulatedPlayer(const std::string& saveFolder, int testGroup)
    : user_([&]() -> UserData& {
          DataManager::forget();
          Files::shared().setWritablePath(saveFolder);
          return *DataManager::currentUser();
      }()),
      merge_(*user_.getMergeData()),
      page_(*merge_.getTilePageData()),
      rules_(&page_),
      start_(deviceTime()),
      lastProgress_(start_) {
    user_.getABTestData()->resetABTest1(testGroup);
    merge_.checkProgressItemRewards();
    merge_.getOrderManager()->checkNewOrders();
    level_.level = user_.getOrderLevel();
}

SimulatedPlayer::~SimulatedPlayer() { DataManager::forget(); }

// --- Time

void SimulatedPlayer::pass(double seconds) {
    Clock::shared().advance(seconds);
    user_.getEnergyData()->updateEnergy();
}

void SimulatedPlayer::spend(double seconds) {
    pass(seconds);
    level_.playMinutes += seconds / kSecondsPerMinute;
}

bool SimulatedPlayer::playLevel() {
    const int level = user_.getOrderLevel();
    if (level_.level != level) level_ = {.level = level};
    while (user_.getOrderLevel() == level)
        if (!play()) return false;
    level_.hours = (deviceTime() - start_) / kSecondsPerHour;
    level_.restaurant = user_.getRestaurantBuildData()->getRestaurantID();
    return true;
}

bool SimulatedPlayer::playFor(double seconds) {
    for (const double end = deviceTime() + seconds; deviceTime() < end;)
        if (!play()) return false;
    return true;
}

bool SimulatedPlayer::playDay() {
    dearestRefill_ = kFirstRefill;
    const double morning = deviceTime();
    for (int i = 1; i <= kSittings; ++i) {
        if (!playFor(kSitting)) return false;
        const double next = i < kSittings ? i * kAwake / kSittings : kSecondsPerDay;
        pass(morning + next - deviceTime());
    }
    return true;
}

void SimulatedPlayer::rest(int days) {
    pass(std::max(start_ + days * kSecondsPerDay - deviceTime(), 0.0));
    lastProgress_ = deviceTime();  // who was away has not waited in vain
}

bool SimulatedPlayer::playUntilReadyToServe() {
    const auto& orders = merge_.getOrderManager()->getOrderDatas();
    const auto isReady = [this](MergeOrderData* order) { return canServe(order); };
    while (std::none_of(orders.begin(), orders.end(), isReady))
        if (!play()) return false;
    return true;
}

bool SimulatedPlayer::play() {
    const bool goesOn = moves() || wait();
    ReleasePool::shared().drain();
    return goesOn;
}

bool SimulatedPlayer::moves() {
    using This = SimulatedPlayer;
    constexpr Move kMoves[] = {
        &This::visitEvents, &This::collect,      &This::serve,        &This::raiseLevel, &This::build,
        &This::takeDish,    &This::cook,         &This::mergeTwo,     &This::takeBack,   &This::takeReward,
        &This::useSpecial,  &This::changeSource, &This::tapGenerator, &This::makeRoom,   &This::refill,
    };
    for (const Move move : kMoves) {
        if (!(this->*move)()) continue;
        changed();
        level_.fullest = std::max(level_.fullest, page_.getItemDatas().size());
        return true;
    }
    return false;
}

bool SimulatedPlayer::wait() {
    if (deviceTime() - lastProgress_ > kPatience) {
        deadEnd_ = describe();
        return false;
    }
    const bool isTired = user_.getEnergyData()->getEnergys() < 1;
    level_.idle += !isTired;
    const double seconds = isTired ? kLongWait : kShortWait;
    pass(seconds);
    level_.waitMinutes += seconds / kSecondsPerMinute;
    page_.reloadDishCountCache();
    changed();
    return true;
}

const ShoppingList& SimulatedPlayer::list() {
    if (!list_) list_.emplace(merge_, kOrdersAtOnce);
    return *list_;
}

int SimulatedPlayer::freeTiles() const {
    return page_.getMaxTileWidth() * page_.getMaxTileHeight() - page_.getItemDatas().size();
}

// What the first order lacks, and what lies on the board.
std::string SimulatedPlayer::describe() const {
    std::string text = "order level " + toText(user_.getOrderLevel()) + ":";
    for (const MergeOrderData* order : merge_.getOrderManager()->getOrderDatas()) {
        text += " order " + toText(order->getOrderID()) + " wants";
        for (const MergeOrderItem* item : order->getOrderItems())
            text += " " + toText(item->getRequiredCount()) + "x" + toText(item->getItemID()) + "_" +
                    toText(item->getItemLevel());
        text += ";";
    }
    text += " " + toText(user_.getEnergyData()->getEnergys()) + " energy; on the board:";
    ItemCounts counts;
    for (const auto& [key, item] : page_.getItemDatas()) counts.add(item->getItemIndex());
    for (const auto& [index, count] : counts)
        text += " " + toText(count) + "x" + toText(MergeConfig::getItemID(index)) + "_" +
                toText(MergeConfig::getItemLevel(index));
    return text;
}

// --- Orders and buildings

// Rewards that flew to their counters have arrived.
void SimulatedPlayer::arrive(const Vector<Reward*>& rewards) {
    for (Reward* reward : rewards) {
        ValueData::finishDisplay(reward);
        merge_.getTempInventoryData()->clearTempReward(reward);
    }
}

bool SimulatedPlayer::canServe(MergeOrderData* order) const {
    order->recount(page_, *merge_.getInventoryData());
    return rules_.planServing(order).has_value();
}

bool SimulatedPlayer::serve() {
    for (const Ptr<MergeOrderData> order : merge_.getOrderManager()->getOrderDatas()) {
        if (!canServe(order)) continue;
        const int before = user_.getCoinData()->getCoins();
        const MergeRules::Served served = rules_.serve(order, *rules_.planServing(order));
        if (!served.isAccepted) continue;
        arrive(served.rewards);
        if (served.miniMergeCount > 0)
            gardens_.back().fromOrders += served.miniMergeCount * levelUnits(served.miniMergeLevel);
        level_.coins += user_.getCoinData()->getCoins() - before;
        watchEvents();  // an order may have lit the fire
        merge_.getOrderManager()->checkNewOrders();
        lastProgress_ = deviceTime();
        spend(kServe);
        return true;
    }
    return false;
}

bool SimulatedPlayer::raiseLevel() {
    if (!merge_.getOrderManager()->checkUpgrade()) return false;
    user_.raiseOrderLevel(merge_.getCookLevelRewards(user_.getOrderLevel()), false);
    watchEvents();  // some begin at a level
    rules_.openAreas();
    merge_.getOrderManager()->checkNewOrders();
    spend(kRise);
    return true;
}

bool SimulatedPlayer::build() {
    RestaurantBuildData& restaurants = *user_.getRestaurantBuildData();
    if (!restaurants.canUpgrade()) return false;
    const Vector<Reward*> rewards = restaurants.getUpgradeRewards();
    restaurants.upgradeBuilding();
    arrive(rewards);
    if (restaurants.getUnclaimChestID() > 0) {
        user_.addRewards(restaurants.getUnclaimChestRewards(), kGemBonusRestaurant, false);
        restaurants.didClaimChestReward();
    }
    merge_.getOrderManager()->checkNewOrders();  // some levels waited for the restaurant
    ++level_.buildings;
    lastProgress_ = deviceTime();
    spend(kBuild);
    return true;
}

// --- The board

bool SimulatedPlayer::takeReward() {
    MergeTempInventoryData& queue = *merge_.getTempInventoryData();
    MergeItemData* const item = queue.getLastItem();
    if (!item || freeTiles() < (isTool(item) ? 1 : kRoomForRewards)) return false;
    if (item->isItemBox() && countBoxes() >= kBoxesAtOnce) return false;
    const MergeTilePos* const tile = page_.getEmptyTilePos(true);
    item->setPos(tile->getRow(), tile->getCol());
    rules_.receive(item);
    queue.didPopItem();
    spend(kTap);
    return true;
}

int SimulatedPlayer::countBoxes() const {
    int count = 0;
    for (const auto& [key, item] : page_.getItemDatas()) count += item->isItemBox();
    return count;
}

bool SimulatedPlayer::collect() {
    for (const auto& [key, item] : page_.getItemDatas()) {
        if (!item->isCanCollected() || !isFree(item)) continue;
        arrive({rules_.collect(item)});
        spend(kTap);
        return true;
    }
    return false;
}

bool SimulatedPlayer::mergeTwo() { return merge(freeTiles() >= kRoomToKeepAll); }

bool SimulatedPlayer::merge(bool onlyUseful) {
    std::vector<std::pair<int, MergeItemData*>> items;
    for (const auto& [key, item] : page_.getItemDatas())
        if (!item->isItemBubble() && item->getItemLockedLevel() != kItemLocked &&
            item->getAreaUnlockLevel() == 0)
            items.emplace_back(item->getItemIndex(), item);
    // Of each kind those that wait for a merge come last.
    std::sort(items.begin(), items.end(), [](const auto& a, const auto& b) {
        return std::tuple(a.first, a.second->isLocked(), a.second->getTilePosKey()) <
               std::tuple(b.first, b.second->isLocked(), b.second->getTilePosKey());
    });
    for (auto first = items.begin(); first != items.end();) {
        const int index = first->first;
        const auto end =
            std::find_if(first, items.end(), [index](const auto& entry) { return entry.first != index; });
        const auto locked =
            std::find_if(first, end, [](const auto& entry) { return entry.second->isLocked(); });
        const int spare = static_cast<int>(locked - first) - list().kept(index);
        MergeItemData* const dragged = first->second;
        MergeItemData* const target =
            locked != end ? locked->second : (first + 1 != end ? (first + 1)->second : nullptr);
        const bool canSpare = spare >= (locked != end ? 1 : 2);
        const bool isUseful = locked != end || !dragged->isItemIngredient() ||
                              dragged->getItemLevel() < list().goal(dragged->getItemID());
        if (target && canSpare && (isUseful || !onlyUseful) && target->canMerge(dragged)) {
            const Ptr<MergeItemData> held = dragged;
            rules_.merge(dragged, target);
            spend(kDrag);
            return true;
        }
        first = end;
    }
    return false;
}

bool SimulatedPlayer::tap(MergeItemData* generator) {
    if (generator->getTotalCapacity() < 1) return false;
    if (generator->getItemProduceType() == kProduceChanging || generator->canEnergyBoost())
        merge_.getOrderManager()->updateOrderItemIndexs();
    const MergeRules::Produced produced = rules_.produce(generator);
    if (!produced.item) return false;
    level_.energy += produced.energy;
    if (produced.gaveEventItem) ++gardens_.back().fromGenerators;
    spend(kTap);
    return true;
}

bool SimulatedPlayer::changeSource() {
    for (const auto& [index, count] : list().sources())
        for (const auto& [key, item] : page_.getItemDatas())
            if (item->getItemIndex() == index && isFree(item) && tap(item)) return true;
    return false;
}

bool SimulatedPlayer::tapGenerator() {
    if (page_.isBoardFull()) return false;
    std::vector<std::pair<double, ItemID>> wanted;
    for (const auto& [id, taps] : list().taps()) wanted.emplace_back(-taps, id);
    std::sort(wanted.begin(), wanted.end());
    for (const auto& [taps, id] : wanted)
        for (const auto& [key, item] : page_.getItemDatas())
            if (item->getItemID() == id && isFree(item) && item->isItemProduce() && tap(item)) return true;
    return false;
}

bool SimulatedPlayer::makeRoom() {
    if (freeTiles() > 1) return false;
    if (merge(false) || putAway()) return true;
    MergeItemData* spare = nullptr;
    for (int orders = kOrdersAtOnce; orders >= 1 && !spare; --orders) {
        const ShoppingList needs(merge_, orders);
        for (const auto& [key, item] : page_.getItemDatas())
            if (isFree(item) && item->isItemIngredient() && (item->canSell() || item->canDelete()) &&
                !needs.isNeeded(item->getItemIndex()) &&
                (!spare || item->getItemLevel() < spare->getItemLevel()))
                spare = item;
    }
    if (!spare) return false;
    if (spare->canSell()) arrive({rules_.sell(spare)});
    else rules_.remove(spare);
    spend(kTap);
    return true;
}

// Finished dishes that wait for their order, and generators and cookware that wait for their like.
bool SimulatedPlayer::putAway() {
    for (const auto& [key, item] : page_.getItemDatas()) {
        if (!isFree(item)) continue;
        const bool isWaiting =
            item->isItemDish() ? list().kept(item->getItemIndex()) > 0 : isTool(item) && !isBest(item);
        if (!isWaiting || !rules_.store(item)) continue;
        spend(kDrag);
        return true;
    }
    return false;
}

bool SimulatedPlayer::isBest(const MergeItemData* tool) const {
    for (const auto& [key, item] : page_.getItemDatas())
        if (item->getItemID() == tool->getItemID() && item->getItemLevel() > tool->getItemLevel() &&
            isFree(item))
            return false;
    return true;
}

// What was put away comes back when it can be merged.
bool SimulatedPlayer::takeBack() {
    MergeInventoryData& inventory = *merge_.getInventoryData();
    if (page_.isBoardFull()) return false;
    for (int i = 0; i < inventory.getItemDatas().size(); ++i) {
        const MergeItemData* const stored = inventory.getItemDatas()[i];
        if (!isTool(stored)) continue;
        for (const auto& [key, item] : page_.getItemDatas()) {
            if (!item->isSameItem(stored) || !isFree(item)) continue;
            inventory.reloadItemDatasCache();
            inventory.popItem(i);
            inventory.clearPopItemDatas();
            rules_.boardDidChange();
            spend(kDrag);
            return true;
        }
    }
    return false;
}

// --- Cooking

bool SimulatedPlayer::takeDish() {
    if (page_.isBoardFull()) return false;
    for (const auto& [key, item] : page_.getItemDatas()) {
        if (!isFree(item) || !item->isCookDone()) continue;
        rules_.takeDish(item);
        page_.reloadDishCountCache();
        spend(kTap);
        return true;
    }
    return false;
}

bool SimulatedPlayer::cook() {
    for (const MergeItemDishCfg* dish : list().dishes())
        if (startCooking(*dish)) return true;
    return false;
}

bool SimulatedPlayer::startCooking(const MergeItemDishCfg& dish) {
    MergeItemData* cookware = nullptr;
    for (const auto& [key, item] : page_.getItemDatas())
        if (item->getItemID() == dish.getCookwareItemID() && isFree(item) && item->getCookwareData() &&
            item->isCookwareEmpty() && (!cookware || item->getItemLevel() > cookware->getItemLevel()))
            cookware = item;
    if (!cookware) return false;
    MergeItemData::Items parts;
    for (const MergeItemRecipeCfg* part : dish.getItemRecipeCfgs()) {
        MergeItemData* found = nullptr;
        for (const auto& [key, item] : page_.getItemDatas())
            if (item->isSameItem(part->getItemID(), part->getItemLevel()) && isFree(item) &&
                !parts.contains(item))
                found = item;
        if (!found) return false;
        parts.append(found);
    }
    for (MergeItemData* part : parts) {
        rules_.addIngredient(part, cookware);
        spend(kDrag);
    }
    return rules_.startCooking(cookware);
}

// --- Boxes, choices and tools

bool SimulatedPlayer::useSpecial() {
    for (const auto& [key, item] : page_.getItemDatas()) {
        if (item->isLocked()) continue;
        const Ptr<MergeItemData> held = item;
        bool isUsed = false;
        if (item->isItemBubble()) isUsed = burst(held);
        else if (item->isItemBox()) isUsed = open(held);
        else if (item->isItemSpecial() || item->isItemCapacityBubble()) isUsed = useTool(held);
        if (!isUsed) continue;
        spend(kTap);
        return true;
    }
    return false;
}

bool SimulatedPlayer::burst(MergeItemData* bubble) {
    if (bubble->getRemainSeconds() > 0) return false;
    if (Reward* const reward = rules_.burstBubble(bubble)) arrive({reward});
    return true;
}

bool SimulatedPlayer::open(MergeItemData* box) {
    if (page_.isBoardFull()) return false;
    if (!box->getBoxData()->isLocked()) return rules_.produceFree(box, true).item;
    return rules_.startUnlocking(box);
}

bool SimulatedPlayer::useTool(MergeItemData* tool) {
    if (tool->isItemChoice()) {
        rules_.offerChoices(tool);
        if (tool->getOptionsItems().empty()) return false;
        rules_.choose(tool, tool->getOptionsItems().first());
        return true;
    }
    if (tool->isItemClock()) {
        if (page_.getChargingMainProducerCount() < kWorthAClock && !page_.isBoardFull()) return false;
        rules_.useClock(tool);
        return true;
    }
    MergeItemData* target = nullptr;
    for (const auto& [key, item] : page_.getItemDatas())
        if (item != tool && (!target || item->getItemLevel() > target->getItemLevel()) && suits(tool, item))
            target = item;
    if (!target) return false;
    if (tool->isItemCapacityBubble()) rules_.useCapacityBubble(tool, target);
    else if (tool->isItemRainbow()) rules_.useRainbow(tool, target);
    else rules_.useScissors(tool, target);
    return true;
}

bool SimulatedPlayer::suits(MergeItemData* tool, MergeItemData* item) {
    if (tool->isItemCapacityBubble()) return rules_.canUseCapacityBubble(item);
    if (!item->isItemIngredient() || list().kept(item->getItemIndex()) > 0) return false;
    return tool->isItemRainbow() ? rules_.canUseRainbow(item)
                                 : tool->isItemScissors() && rules_.canUseScissors(tool, item);
}

}  // namespace pack
