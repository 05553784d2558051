#include "compiler/simulation/SimulatedPlayer.h"

#include <algorithm>

#include "common/Constants.h"
#include "common/Scenes.h"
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
#include "engine/files/Files.h"
#include "framework/coding/Changes.h"
#include "framework/date/TDDate.h"
#include "framework/date/TDDateOnline.h"
#include "player/BoardPlan.h"

using namespace engine;

namespace pack {
namespace {

// Seconds that a move takes with the look before it.
constexpr double kMove = 2, kServe = 8, kBuild = 25, kRise = 15;
constexpr double kShortWait = kSecondsPerMinute, kLongWait = 15 * kSecondsPerMinute;
constexpr double kPatience = 7 * kSecondsPerDay;  // without an order or a building

// An eager day.
constexpr int kSittings = 10;
constexpr double kSitting = 20 * kSecondsPerMinute, kAwake = 15 * kSecondsPerHour;
constexpr int kFirstRefill = 10;  // diamonds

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
    tandrel2d::didChange();  // by the time alone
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
    while (std::ranges::none_of(orders, isReady))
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
    constexpr bool (This::*kMoves[])() = {&This::visitEvents, &This::serve,       &This::raiseLevel,
                                          &This::build,       &This::burstBubble, &This::followPlan,
                                          &This::refill,      &This::watchRipen};
    for (const auto move : kMoves) {
        if (!(this->*move)()) continue;
        level_.fullest = std::max(level_.fullest, page_.getItemDatas().size());
        return true;
    }
    return false;
}

bool SimulatedPlayer::wait() {
    if (deviceTime() - lastProgress_ > kPatience) {
        deadEnd_ = BoardPlan::describe(merge_);
        return false;
    }
    const bool needsEnergy = isTired();
    level_.idle += !needsEnergy;
    const double seconds = needsEnergy ? kLongWait : kShortWait;
    pass(seconds);
    level_.waitMinutes += seconds / kSecondsPerMinute;
    return true;
}

// --- Orders and buildings

// Rewards that flew to their counters have arrived.
void SimulatedPlayer::arrive(const Vector<Reward*>& rewards) {
    for (Reward* reward : rewards) {
        ValueData::finishDisplay(reward);
        merge_.getTempInventoryData()->clearTempReward(reward);
    }
}

bool SimulatedPlayer::canServe(MergeOrderData* order) const { return rules_.planServing(order).has_value(); }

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
        user_.addRewards(restaurants.getUnclaimChestRewards(), {.scene = kGemBonusRestaurant});
        restaurants.didClaimChestReward();
    }
    merge_.getOrderManager()->checkNewOrders();  // some levels waited for the restaurant
    ++level_.buildings;
    lastProgress_ = deviceTime();
    spend(kBuild);
    return true;
}

// --- The board

// A crate is ripe in a few seconds: nobody calls that a wait.
bool SimulatedPlayer::watchRipen() {
    for (const auto& [key, item] : page_.getItemDatas()) {
        if (item->isLocked() || item->getItemProduceType() != kProduceChanging || !item->isProduceEmpty())
            continue;
        spend(std::max(item->getRemainSeconds(), 1));
        return true;
    }
    return false;
}

// On the screen they burst by themselves.
bool SimulatedPlayer::burstBubble() {
    for (const auto& [key, item] : page_.getItemDatas()) {
        if (!item->isItemBubble() || item->getRemainSeconds() > 0) continue;
        if (Reward* const reward = rules_.burstBubble(Ptr<MergeItemData>(item))) arrive({reward});
        return true;
    }
    return false;
}

// What he would do next takes more energy than he has.
bool SimulatedPlayer::isTired() const {
    return user_.getEnergyData()->getEnergys() < BoardPlan(merge_).next().energy;
}

bool SimulatedPlayer::followPlan() {
    using Step = BoardPlan::Step;
    const Step step = BoardPlan(merge_).next();
    const Ptr<MergeItemData> item = step.item, target = step.target;  // they may leave the board
    bool isDone = false;
    switch (step.kind) {
        case Step::None: return false;
        case Step::Tap: isDone = tap(item); break;
        case Step::Drag: isDone = drag(item, target); break;
        case Step::Cook: isDone = rules_.startCooking(item); break;
        case Step::PutAway: isDone = rules_.store(item); break;
        case Step::TakeReward: isDone = takeReward(); break;
        case Step::GiveUp:
            if (item->canSell()) arrive({rules_.sell(item)});
            else rules_.remove(item);
            isDone = true;
    }
    if (isDone) spend(kMove);
    return isDone;
}

bool SimulatedPlayer::tap(MergeItemData* item) {
    if (item->isItemProduce()) return produce(item);
    if (item->isCookDone()) return rules_.takeDish(item).item != nullptr;
    if (item->isItemBox())
        return item->getBoxData()->isLocked() ? rules_.startUnlocking(item)
                                              : rules_.produceFree(item, true).item != nullptr;
    if (item->isItemChoice()) {
        rules_.offerChoices(item);
        rules_.choose(item, item->getOptionsItems().first());
    } else if (item->isItemClock()) {
        rules_.useClock(item);
    } else {
        arrive({rules_.collect(item)});
    }
    return true;
}

bool SimulatedPlayer::produce(MergeItemData* generator) {
    MergeRules::Produced produced = rules_.produce(generator);
    if (produced.refusal == MergeRules::Refusal::NotNeeded) produced = rules_.change(generator);
    level_.energy += produced.energy;
    if (produced.gaveEventItem) ++gardens_.back().fromGenerators;
    return produced.item != nullptr;
}

bool SimulatedPlayer::drag(MergeItemData* item, MergeItemData* target) {
    if (target->canMerge(item)) rules_.merge(item, target);
    else if (item->isItemClock()) rules_.joinTools(item, target);
    else if (item->isItemCapacityBubble()) rules_.useCapacityBubble(item, target);
    else if (item->isItemRainbow()) rules_.useRainbow(item, target);
    else if (item->isItemScissors()) rules_.useScissors(item, target);
    else return rules_.addIngredient(item, target);
    return true;
}

bool SimulatedPlayer::takeReward() {
    MergeTempInventoryData& queue = *merge_.getTempInventoryData();
    MergeItemData* const item = queue.getLastItem();
    const MergeTilePos* const tile = page_.getEmptyTilePos(true);
    item->setPos(tile->getRow(), tile->getCol());
    rules_.receive(item);
    queue.didPopItem();
    return true;
}

}  // namespace pack
