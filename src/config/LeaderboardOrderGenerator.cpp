/*
 * Prices items, builds orders from them, takes orders out of a stock and weighs how desirable an
 * order is. Prices and stock both follow a dish down through its parts, with a depth limit because
 * the recipes may form a loop. makeOrder gives the energy and price that reserve and weigh later
 * rely on. Reserving also records which ingredients are needed or short, so the weight of an order
 * depends on what was reserved from the same stock before it.
 */
#include "config/LeaderboardOrderGenerator.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "config/MergeConfig.h"

namespace {

constexpr int kDeepest = 32;  // parts of parts: tables may loop

// Of what another ingredient turns into.
constexpr double kRawSurcharge = 1, kCookSurcharge = 1.9;

constexpr ItemID kDearDish = 2012;  // one that takes a single ingredient
constexpr double kDearDishFactor = 1.1;

// How much likelier an order is whose ingredients nobody needs yet, or which are needed but not short.
constexpr double kNewFactor = 30, kNeededFactor = 10;

bool sharesItem(const std::vector<int>& a, const std::vector<int>& b) {
    return std::find_first_of(a.begin(), a.end(), b.begin(), b.end()) != a.end();
}

}  // namespace

// --- Prices.

int LeaderboardOrderGenerator::toMedals(double price) {
    // Fractions are cut off here, so a price that must be rounded up has to go through ceil first.
    return price > std::numeric_limits<int>::max() ? -1 : price;
}

// A common ingredient, or what is made from one.
bool LeaderboardOrderGenerator::isMainIngredient(ItemID itemID) {
    const MergeConfig* const config = MergeConfig::shareInstance();
    const MergeItemCfg* const source = config->getItemProduceByItemCfg(itemID);
    return config->isCommonIngredient(itemID) || (source && config->isCommonIngredient(source->getItemID()));
}

// What another ingredient turns into begins in the table where that one has come.
int LeaderboardOrderGenerator::getIngredientLevelOffset(ItemID itemID) {
    const MergeItemCfg* const source = MergeConfig::shareInstance()->getItemProduceByItemCfg(itemID);
    // If the source has level 4, the offset is 3, and level 1 of this ingredient is read from row
    // 4.
    return source && source->getItemProduceType() == kProduceChanging ? source->getItemLevel() - 1 : 0;
}

int LeaderboardOrderGenerator::getIngredientPrice(const Item& item, bool isRaw) const {
    const auto& prices =
        isMainIngredient(item.itemID) ? settings_.mainIngredientPrices : settings_.subIngredientPrices;
    const int offset = getIngredientLevelOffset(item.itemID);
    // Levels below 1 are refused before the offset is added, since the offset could otherwise move
    // them onto a valid row.
    const auto row = item.itemLevel < 1 ? prices.end() : prices.find(item.itemLevel + offset);
    if (row == prices.end()) return -1;
    double price = isRaw ? row->second.rawPrice : row->second.cookPrice;
    if (!std::isfinite(price) || price < 0) return -1;
    // The surcharge doubles with each level: at level 3 it is 4 for a raw ingredient and 1.9 * 4 =
    // 7.6 for a cooked one, before rounding up.
    if (offset != 0) price += (isRaw ? kRawSurcharge : kCookSurcharge) * std::exp2(item.itemLevel - 1);
    return toMedals(std::ceil(price));
}

// A dish costs the sum of its parts, which are priced as cooked whatever isRaw says; the flag
// matters only when the item itself is an ingredient. One part without a price leaves the whole
// dish without one.
int LeaderboardOrderGenerator::getPrice(int itemIndex, bool isRaw, int depth) const {
    const auto found = items_.find(itemIndex);
    if (depth > kDeepest || found == items_.end()) return -1;
    const Item& item = found->second;
    if (item.isIngredient) return getIngredientPrice(item, isRaw);
    if (item.parts.empty()) return -1;
    double sum = 0;
    for (const int part : item.parts) {
        const int price = getPrice(part, false, depth + 1);
        if (price < 0) return -1;
        sum += price;
    }
    // Parts that come to 25 give 27.5 here, rounded up to 28.
    if (item.itemID == kDearDish && item.parts.size() == 1) sum = std::ceil(sum * kDearDishFactor);
    return toMedals(sum);
}

LeaderboardOrderGenerator::Order LeaderboardOrderGenerator::makeOrder(
    const std::vector<int>& itemIndexes) const {
    Order order{.items = itemIndexes, .energy = 0, .price = 0, .baseIngredientEnergy = {}};
    std::sort(order.items.begin(), order.items.end());
    for (const int index : itemIndexes) {
        const auto item = items_.find(index);
        const int price = getPrice(index, true, 0);
        const int sum = toMedals(order.price + static_cast<double>(price));
        // The price must be tested first: an unknown index has price -1, which ends the condition
        // before the item iterator is dereferenced.
        if (price < 0 || sum < 0 || item->second.energy < 0) {
            // Energy and price both become -1, but baseIngredientEnergy keeps what earlier items
            // added, so callers must look at energy or price before using it.
            order.energy = order.price = -1;
            break;
        }
        order.price = sum;
        order.energy += item->second.energy;
        for (const auto& [ingredient, energy] : item->second.baseIngredientEnergy)
            order.baseIngredientEnergy[ingredient] += energy;
    }
    return order;
}

// --- The stock.

double LeaderboardOrderGenerator::consume(int itemIndex, Stock& stock, int parentDish, int depth) const {
    const auto found = items_.find(itemIndex);
    if (depth > kDeepest || found == items_.end()) return 0;
    const Item& item = found->second;
    // A parentDish of 0 means that the item is ordered by itself, and then what lies in cookware
    // does not count.
    if (parentDish != 0 && takePrepared(itemIndex, stock, parentDish)) return std::max(item.energy, 0.0);
    if (stock.counts.of(itemIndex) >= 1) {
        stock.counts.remove(itemIndex);
        return std::max(item.energy, 0.0);
    }
    if (item.isIngredient) return consumeLowerLevels(item, stock);
    if (item.energy < 0) return 0;  // its recipe may need the dish itself
    double covered = 0;
    for (const int part : item.parts) covered += consume(part, stock, itemIndex, depth + 1);
    return covered;
}

// What already lies in cookware goes into the dish first that has the fewest alternatives.
bool LeaderboardOrderGenerator::takePrepared(int itemIndex, Stock& stock, int parentDish) {
    const auto prepared = stock.prepared.find(itemIndex);
    if (prepared == stock.prepared.end()) return false;
    std::vector<std::vector<int>>& dishes = prepared->second;
    auto best = dishes.end();
    for (auto at = dishes.begin(); at != dishes.end(); ++at)
        if (contains(*at, parentDish) && (best == dishes.end() || at->size() < best->size())) best = at;
    if (best == dishes.end()) return false;
    dishes.erase(best);
    return true;
}

// An ingredient can be merged from lower ones.
double LeaderboardOrderGenerator::consumeLowerLevels(const Item& item, Stock& stock) {
    const int64_t total = levelUnits(item.itemLevel);
    if (total < 1) return 0;
    int64_t need = total;
    for (int level = item.itemLevel - 1; level >= 1; --level) {
        const int index = MergeConfig::getItemIndex(item.itemID, level);
        // The division rounds down, so no more units are taken than are still needed and need
        // cannot fall below zero.
        const int64_t used = std::min<int64_t>(stock.counts.of(index), need / levelUnits(level));
        if (used < 1) continue;
        stock.counts.remove(index, used);
        need -= used * levelUnits(level);
    }
    if (item.energy <= 0) return 0;
    // An ingredient counts as short even when lower levels covered some of it.
    if (need > 0) stock.shortIngredients.insert(item.itemID);
    // The saving is in proportion to the units found: with 3 of 4 units and an energy of 8 it is
    // 6.
    return (total - need) * item.energy / total;
}

double LeaderboardOrderGenerator::reserve(const Order& order, Stock& stock) const {
    for (const auto& [ingredient, energy] : order.baseIngredientEnergy)
        if (energy > 0) stock.neededIngredients.insert(ingredient);
    // Whole items first: none of them may end as a part of another.
    double covered = 0;
    std::vector<int> missing;
    for (const int index : order.items) {
        if (stock.counts.of(index) < 1) {
            missing.push_back(index);
            continue;
        }
        stock.counts.remove(index);
        if (const auto item = items_.find(index); item != items_.end())
            covered += std::max(item->second.energy, 0.0);
    }
    for (const int index : missing) covered += consume(index, stock, 0, 0);
    // The saving stays between nothing and the cost of the order; an order that cannot be made,
    // with energy -1, saves 0.
    return std::clamp(covered, 0.0, std::max(order.energy, 0.0));
}

// --- Chance.

double LeaderboardOrderGenerator::getWeight(const Order& order, const Stock& stock, double covered,
                                            const History& history) const {
    // One common item with one past order is enough to count as repeated.
    const bool isRepeated = std::ranges::any_of(history, [&](const auto& group) {
        return std::ranges::any_of(
            group, [&](const std::vector<int>& items) { return sharesItem(items, order.items); });
    });
    return weigh(order, stock, covered, isRepeated);
}

// Multiplies three factors: newness, the share that the stock covers, and the penalty for repeats.
// Newness is the geometric mean over the ingredients, so the number of ingredients alone does not
// raise it: one new and one short ingredient give sqrt(30 * 1), about 5.5. With a stockBonus of 2,
// an order that is half covered has its weight doubled.
double LeaderboardOrderGenerator::weigh(const Order& order, const Stock& stock, double covered,
                                        bool isRepeated) const {
    double logarithms = 0;
    int count = 0;
    for (const auto& [ingredient, energy] : order.baseIngredientEnergy) {
        if (energy <= 0) continue;
        ++count;
        if (stock.shortIngredients.contains(ingredient)) continue;  // ln 1
        logarithms += std::log(stock.neededIngredients.contains(ingredient) ? kNeededFactor : kNewFactor);
    }
    const double newness = count > 0 ? std::exp(logarithms / count) : 1;
    const double fill = order.energy > 0 ? std::clamp(covered / order.energy, 0.0, 1.0) : 0;
    return newness * (1 + settings_.stockBonus * fill) * (isRepeated ? settings_.repeatPenalty : 1);
}
