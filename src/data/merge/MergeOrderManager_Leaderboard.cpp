// Orders of a leaderboard round: seven at a time that the player can really make, and those for special
// dishes.

#include <algorithm>

#include "common/EventManager.h"
#include "common/Lists.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "data/merge/PriceTable.h"
#include "engine/base/Create.h"
#include "engine/base/Random.h"

using namespace engine;

namespace {

using Generator = LeaderboardOrderGenerator;

constexpr int kRecipeOrders = 5;  // the recipe comes with one of the first

bool isCollected(const Generator::Item& item) {
    const MergeItemCollection& book = current::itemCollection();
    return item.isIngredient ? book.getMaxCollectedItemLevel(item.itemID) >= item.itemLevel
                             : book.getItemCollection(item.itemID, item.itemLevel) > kCollectionSeen;
}

std::vector<int> candidatesOf(const PriceTable& prices, const Generator::Settings& settings) {
    const std::vector<ItemID>& raw = settings.rawIngredientIds;
    std::vector<int> candidates;
    for (const auto& [index, item] : prices.items()) {
        const bool isOffered = !item.isIngredient || contains(raw, item.itemID);
        if (item.itemID != kItemLeaderboardDish && item.isAvailable && isOffered && isCollected(item))
            candidates.push_back(index);
    }
    return candidates;
}

// What is left for new orders: the open ones take theirs first, and nothing that only cooks counts.
Generator::Stock freeStock(const Generator& generator, const PriceTable& prices,
                           const MergeOrderManager::Orders& orders) {
    const MergeTilePageData& page = current::page();
    Generator::Stock stock;
    stock.counts = prices.held();
    stock.prepared = page.getCookwarePreparedIngredients();
    for (const ItemCounts* counts : {&page.getCookingDishCountCache(), &page.getCookDoneDishCountCache()})
        for (const auto& [index, count] : *counts) stock.counts.add(index, count);

    std::vector<int> demand;
    for (const MergeOrderData* order : orders)
        if (!order->isServed())
            for (const MergeOrderItem* item : order->getOrderItems())
                demand.insert(demand.end(), item->getRequiredCount(),
                              MergeConfig::getItemIndex(item->getItemID(), item->getItemLevel()));
    generator.reserve(generator.makeOrder(demand), stock);

    ItemCounts left;
    for (const auto& [index, count] : stock.counts)
        if (const int most = std::min(count, prices.held().of(index)); most > 0) left.add(index, most);
    stock.counts = left;
    stock.prepared.clear();
    return stock;
}

// The special dishes whose customers have not come yet.
std::vector<int> dueSpecials(const LeaderboardData& leaderboard, const MergeOrderManager::Orders& orders) {
    std::vector<int> due;
    for (int special = 1; special <= LeaderboardConstant::kSpecialOrders; ++special) {
        const bool isOpen = std::ranges::any_of(orders, [&](const MergeOrderData* order) {
            return order->getOrderType() == kOrderLeaderboardSpecial &&
                   order->getLeaderboardRound() == leaderboard.getRound() &&
                   order->getLeaderboardSequence() == special;
        });
        if (!isOpen && leaderboard.getSpecialDishLevel(special) != 0 &&
            !leaderboard.isSpecialOrderCompleted(special))
            due.push_back(special);
    }
    return due;
}

Ptr<MergeOrderData> makeOrder(tandrel2d::TDCodingMark* mark, LeaderboardData& leaderboard, OrderType type,
                              int group, int sequence, const Generator::Order& made) {
    const Ptr<MergeOrderData> order =
        make<MergeOrderData>(mark, leaderboard.takeNextOrderID(), kOrderDifficultyNormal, type);
    order->setLeaderboardContext(leaderboard.getRound(), group, sequence);
    order->setLeaderboardEnergy(made.energy);
    for (const int index : made.items)
        order->addOrderItems(
            make<MergeOrderItem>(mark, MergeConfig::getItemID(index), MergeConfig::getItemLevel(index), 1));
    return order;
}

MergeOrderManager::Orders makeSpecialOrders(tandrel2d::TDCodingMark* mark, LeaderboardData& leaderboard,
                                            const Generator& generator, const std::vector<int>& specials) {
    MergeOrderManager::Orders orders;
    for (const int special : specials) {
        const int dish =
            MergeConfig::getItemIndex(kItemLeaderboardDish, leaderboard.getSpecialDishLevel(special));
        const Generator::Order made = generator.makeOrder({dish});
        if (made.price < 1 || made.energy < 0) continue;
        const Ptr<MergeOrderData> order =
            makeOrder(mark, leaderboard, kOrderLeaderboardSpecial, 0, special, made);
        order->addOrderReward(make<MergeOrderReward>(mark, kOrderRewardLeaderboard, 1));
        order->addOrderReward(make<MergeOrderReward>(mark, kOrderRewardChefMedals, made.price));
        orders.append(order);
    }
    return orders;
}

// The next group of the round, of which one order may pay with a part of the special recipe.
MergeOrderManager::Orders makeGroup(tandrel2d::TDCodingMark* mark, LeaderboardData& leaderboard,
                                    const std::vector<Generator::Order>& group) {
    MergeOrderManager::Orders orders;
    leaderboard.beginNextGroup();
    const int recipe = leaderboard.getNextRecipeRewardLevel();
    const int recipeOrder = recipe >= 1 ? Random::shared().between(1, kRecipeOrders) : 0;
    for (int i = 1; i <= Generator::kGroupOrders; ++i) {
        const Generator::Order& made = group[i - 1];
        const Ptr<MergeOrderData> order =
            makeOrder(mark, leaderboard, kOrderLeaderboard, leaderboard.getGroup(), i, made);
        if (i == recipeOrder)
            order->addOrderReward(
                make<MergeOrderReward>(mark, kOrderRewardItem, 1, kItemLeaderboardIngredient, recipe));
        order->addOrderReward(make<MergeOrderReward>(mark, kOrderRewardChefMedals, made.price));
        orders.append(order);
    }
    leaderboard.recordGeneratedGroup(group);
    return orders;
}

}  // namespace

MergeOrderManager::Orders MergeOrderManager::checkLeaderboardOrders() {
    Orders added;
    LeaderboardData& leaderboard = current::leaderboard();
    const LeaderboardCfg* cfg = MergeConfig::shareInstance()->getLeaderboardCfg();
    if (!leaderboard.canCollect() || !cfg) return added;

    const bool isGroupDue = std::ranges::none_of(
        orders_, [](const MergeOrderData* order) { return order->getOrderType() == kOrderLeaderboard; });
    const std::vector<int> specials = dueSpecials(leaderboard, orders_);
    if (!isGroupDue && specials.empty()) return added;

    const PriceTable prices(*this);
    const Generator generator(cfg->getSettings(), prices.items(), [] { return Random::shared().unit(); });
    const auto add = [&](const Orders& orders) {
        for (MergeOrderData* const order : orders) addNewOrder(order);
        added.append(orders);
    };
    add(makeSpecialOrders(codingMark, leaderboard, generator, specials));
    if (!isGroupDue) return added;

    const Generator::Result result = generator.generateAlways(
        candidatesOf(prices, cfg->getSettings()), freeStock(generator, prices, orders_),
        leaderboard.getOrderHistory(), leaderboard.getGroup() + 1, leaderboard.getMinimumNextGroupEnergy());
    if (result.orders.size() != Generator::kGroupOrders) return added;
    add(makeGroup(codingMark, leaderboard, result.orders));
    EventManager::postEventCheckFlambeMode();
    return added;
}
