// The orders of a round: their numbers and groups, the five special dishes, and the medals that they bring.

#include <algorithm>
#include <bit>
#include <limits>

#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeOrderManager.h"
#include "engine/base/Random.h"

using namespace engine;
using namespace LeaderboardConstant;

namespace {

// Together with kFirstOrderID this bounds the numbers that leaderboard orders may take.
constexpr int kLastOrderID = 19999999;
constexpr std::size_t kGroupsRemembered = 2;
constexpr int kGroupsOfACycle = 5;
// Lifts a minimum just above a sum already reached, so that an equal sum falls short of it.
constexpr double kALittleMore = 0.000001;

bool isSpecial(int special) { return special >= 1 && special <= kSpecialOrders; }

}  // namespace

// The counter goes round within its range: after 19999999 it holds 20000000, which the next call
// finds out of range and replaces by kFirstOrderID. Numbers that a current order still carries are
// passed over, so the loop needs at least one free number in the range to end.
int LeaderboardData::takeNextOrderID() {
    const MergeOrderManager::Orders& orders = current::orders().getOrderDatas();
    int id;
    do {
        id = nextOrderID_ >= kFirstOrderID && nextOrderID_ <= kLastOrderID ? nextOrderID_ : kFirstOrderID;
        nextOrderID_ = id + 1;
    } while (
        std::ranges::any_of(orders, [id](const MergeOrderData* order) { return order->getOrderID() == id; }));
    dataChanged();
    return id;
}

void LeaderboardData::beginNextGroup() {
    ++group_;
    // Groups 3, 6, 9 and so on get the relay, the two between them the five fire mode.
    current::flambe().active(group_ % 3 == 0 ? CookLevelCfg::kCombeRelay : CookLevelCfg::kCombeFiveFire);
    dataChanged();
}

void LeaderboardData::recordGeneratedGroup(const std::vector<LeaderboardOrderGenerator::Order>& orders) {
    // A group of another size is dropped whole, so the sums and the history stay as they were.
    if (orders.size() != LeaderboardOrderGenerator::kGroupOrders) return;
    // Here group_ is already the number of the new group. At group 6 the sum of groups 1 to 5
    // becomes the previous cycle, and the new sum starts from zero before group 6 is added.
    if (group_ % kGroupsOfACycle == 1) previousCycleEnergy_ = std::exchange(cycleEnergy_, 0);
    groupEnergy_ = 0;
    std::vector<std::vector<int>> items;
    for (const LeaderboardOrderGenerator::Order& order : orders) {
        groupEnergy_ += order.energy;
        items.push_back(order.items);
    }
    cycleEnergy_ += groupEnergy_;
    orderHistory_.push_back(std::move(items));
    if (orderHistory_.size() > kGroupsRemembered) orderHistory_.erase(orderHistory_.begin());
    dataChanged();
}

// Each group costs more than the one before, and the last of a cycle lifts its sum above that of the last
// cycle.
double LeaderboardData::getMinimumNextGroupEnergy() const {
    // Here group_ is still the group before the one asked for, so this must be read before
    // beginNextGroup() counts on. After group 5 a new cycle starts and the minimum falls back to
    // 0.
    const double minimum = group_ % kGroupsOfACycle == 0 ? 0 : groupEnergy_ + kALittleMore;
    // After these groups come 10, 15 and 20, each the last of its cycle. With 500 for the previous
    // cycle, 380 so far and 100 for the last group, the minimum is 120.000001 instead of
    // 100.000001.
    const bool closesCycle = group_ == 9 || group_ == 14 || group_ == 19;
    return closesCycle ? std::max(minimum, previousCycleEnergy_ - cycleEnergy_ + kALittleMore) : minimum;
}

bool LeaderboardData::mayServe(const MergeOrderData* order) {
    return !order->isLeaderboardOrder() || (order->getLeaderboardRound() == round_ && isUnderWay());
}

void LeaderboardData::onOrderCompleted(MergeOrderData* order) {
    if (!order || !order->isLeaderboardOrder() || order->getLeaderboardRound() != round_ || !isActive())
        return;
    isCompleting_ = true;
    for (const MergeOrderReward* reward : order->getOrderRewards()) {
        if (reward->getRewardType() != kOrderRewardChefMedals) continue;
        const int count = std::max(reward->getCount(), 0);
        // The sum is cut before the addition, so it stops at the largest int64_t instead of
        // overflowing.
        medals_ = std::min(medals_, std::numeric_limits<int64_t>::max() - count) + count;
    }
    if (order->getOrderType() == kOrderLeaderboardSpecial) {
        // Special n sets bit n and bit 0 stays free: specials 1 and 3 give 2 + 8 = 10, which
        // getStars() counts as two stars.
        if (isSpecial(order->getLeaderboardSequence()))
            completedSpecialMask_ |= 1 << order->getLeaderboardSequence();
    } else {
        for (const MergeOrderReward* reward : order->getOrderRewards()) {
            const int special = reward->getItemLevel();
            const bool isRecipe = reward->getRewardType() == kOrderRewardItem && reward->getCount() >= 1 &&
                                  reward->getItemID() == kItemLeaderboardIngredient && isSpecial(special);
            // A recipe is handed out once for each special: not when its dish is already chosen,
            // nor when its order is done.
            if (!isRecipe || getSpecialDishLevel(special) != 0 || isSpecialOrderCompleted(special)) continue;
            onItemObtained(kItemLeaderboardIngredient, special);
            current::user().addReward(Reward::create(kRewardItem, 1, kItemLeaderboardIngredient, special));
        }
    }
    isCompleting_ = false;
    updateOpponents(getNowTimestamp());
    dataChanged();
}

// --- Special dishes

int LeaderboardData::getNextRecipeRewardLevel() const {
    if (!isActive()) return 0;
    // Only the lowest unfinished special counts. If 1 is done and the dish of 2 is known, the
    // answer is 0, even though 3 still lacks its recipe.
    for (int special = 1; special <= kSpecialOrders; ++special)
        if (!isSpecialOrderCompleted(special)) return getSpecialDishLevel(special) == 0 ? special : 0;
    return 0;
}

// Answers 0 both for a number out of range and for a dish whose recipe has not been obtained.
int LeaderboardData::getSpecialDishLevel(int special) const {
    return isSpecial(special) ? specialDishLevels_[special - 1] : 0;
}

bool LeaderboardData::isSpecialOrderCompleted(int special) const {
    return isSpecial(special) && (completedSpecialMask_ & (1 << special));
}

int LeaderboardData::getStars() const { return std::popcount(static_cast<unsigned>(completedSpecialMask_)); }

// There are two variants of each dish. The first two rounds show one each, later ones rather the one that the
// player has not cooked yet.
void LeaderboardData::onItemObtained(ItemID itemID, int itemLevel) {
    if (itemID != kItemLeaderboardIngredient || !isSpecial(itemLevel)) return;
    if (!canCollect() || getSpecialDishLevel(itemLevel) != 0) return;
    const auto isCooked = [](int level) {
        return current::itemCollection().getItemCollection(kItemLeaderboardDish, level) > kCollectionSeen;
    };
    bool isSecond = round_ == 2;
    if (round_ > 2) {
        const bool first = isCooked(itemLevel), second = isCooked(itemLevel + kSpecialOrders);
        // If both or neither are cooked, chance decides; otherwise the second is taken exactly
        // when the first is the cooked one.
        isSecond = first == second ? Random::shared().below(2) == 1 : first;
    }
    // With five specials, dish 2 is stored as level 2 or 7. Once stored it is no longer 0, so
    // later recipes of this special cannot change the variant.
    specialDishLevels_[itemLevel - 1] = isSecond ? itemLevel + kSpecialOrders : itemLevel;
    dataChanged();
}
