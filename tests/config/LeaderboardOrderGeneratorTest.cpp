/*
 * Checks how leaderboard orders are priced, matched against the stock, weighted and put together
 * into groups of seven. The first tests use small hand-made items and a constant draw, so results
 * can be computed by hand. One test then generates twenty groups from the real tables, passing the
 * recent history along, and checks the rules on each group. The last ones give the generator very
 * few items and follow its fallbacks, from loosened rules to repeated orders and finally to no
 * orders.
 */
#include "config/LeaderboardOrderGenerator.h"

#include <gtest/gtest.h>

#include <numeric>

#include "config/MergeConfig.h"
#include "engine/base/Random.h"
#include "support/OrderItems.h"
#include "support/Tables.h"

namespace {

using Generator = LeaderboardOrderGenerator;
using Item = Generator::Item;

// Item 1001 at level 3 becomes 10010003; levels must stay below 10000 to keep the indices
// distinct.
constexpr int indexOf(ItemID id, int level) { return id * 10000 + level; }

// A constant draw takes chance out of the generator, so exact results can be expected.
double half() { return 0.5; }
double chance() { return engine::Random::shared().unit(); }

// Its base energy names itself, which is how the energy of an order is traced back to ingredients.
Item ingredient(ItemID id, int level, double energy) {
    return {.itemID = id,
            .itemLevel = level,
            .energy = energy,
            .isIngredient = true,
            .isAvailable = true,
            .parts = {},
            .baseIngredientEnergy = {{id, energy}}};
}

// Base energies stay empty here, so tests that need them write them into the order.
Item dish(ItemID id, double energy, std::vector<int> parts) {
    return {.itemID = id,
            .itemLevel = 1,
            .energy = energy,
            .isAvailable = true,
            .parts = std::move(parts),
            .baseIngredientEnergy = {}};
}

TEST(LeaderboardOrders, TargetsGrowInCyclesOfFive) {
    const Generator::Settings settings;
    // The five targets repeat with a growing factor: group 6 is 600 * 1.2 = 720 and group 16 is
    // 600 * 1.6 = 960. From group 21 on the factor no longer grows in these cases.
    constexpr std::pair<int, double> kTargets[] = {{0, 0},     {1, 600},   {2, 690},   {5, 1230},
                                                   {6, 720},   {10, 1476}, {15, 1722}, {16, 960},
                                                   {20, 1968}, {21, 960},  {25, 1968}};
    for (const auto& [group, target] : kTargets)
        EXPECT_NEAR(Generator::getTarget(settings, group), target, 1e-6) << group;
}

TEST(LeaderboardOrders, MedalsFollowThePriceTables) {
    openPack();
    Generator::Settings settings;
    // Keyed by level, with the raw price first and the cooked one second; -1 means that there is
    // none.
    settings.mainIngredientPrices = {{2, {-1, 10}}, {3, {5, 7}}, {7, {10, 10}}};
    settings.subIngredientPrices = {{1, {3, 19}}};
    const std::map<int, Item> items{
        {indexOf(1003, 2), ingredient(1003, 2, 1)},
        {indexOf(1001, 2), ingredient(1001, 2, 1)},
        {indexOf(1001, 3), ingredient(1001, 3, 1)},
        {indexOf(1001, 9), ingredient(1001, 9, 1)},
        {indexOf(1002, 1), ingredient(1002, 1, 1)},
        {indexOf(2012, 1), dish(2012, 1, {indexOf(1002, 1)})},
        {indexOf(2013, 1), dish(2013, 1, {indexOf(1002, 1), indexOf(1001, 3)})},
        {indexOf(2014, 1), dish(2014, 1, {indexOf(1002, 1), indexOf(1001, 9)})},
        {indexOf(2015, 1), dish(2015, 1, {})},
        {indexOf(2016, 1), dish(2016, 1, {indexOf(2016, 1), indexOf(2016, 1)})},  // needs itself
    };
    const Generator generator(settings, items, half);
    const struct {
        int item;
        int raw, cooked;
    } kPrices[] = {
        {indexOf(1003, 2), 12, 14}, {indexOf(1001, 2), -1, 10}, {indexOf(1001, 3), 5, 7},
        {indexOf(1001, 9), -1, -1}, {indexOf(2012, 1), 21, 21}, {indexOf(2013, 1), 26, 26},
        {indexOf(2014, 1), -1, -1}, {indexOf(2015, 1), -1, -1}, {indexOf(2016, 1), -1, -1},
        {indexOf(9999, 1), -1, -1},
    };
    // Dish 2013 adds the cooked prices of its parts, 19 + 7 = 26, whichever price is asked for.
    // One part without a price, as in 2014, leaves the whole dish without one. Dish 2016 contains
    // itself, so the lookup has to end on a loop too.
    for (const auto& [item, raw, cooked] : kPrices) {
        EXPECT_EQ(generator.getPrice(item, true, 0), raw) << item;
        EXPECT_EQ(generator.getPrice(item, false, 0), cooked) << item;
    }

    // The dish is given first and comes out second, since items are sorted by index. The price is
    // 26 for the dish plus 5 for the raw ingredient.
    const Generator::Order order = generator.makeOrder({indexOf(2013, 1), indexOf(1001, 3)});
    EXPECT_EQ(order.items, (std::vector{indexOf(1001, 3), indexOf(2013, 1)}));
    EXPECT_EQ(order.price, 31);
    EXPECT_EQ(order.energy, 2);
    EXPECT_EQ(generator.makeOrder({}).price, 0);
    // An order with an item that has no price is marked by an energy of -1.
    EXPECT_EQ(generator.makeOrder({indexOf(1001, 9)}).energy, -1);
}

TEST(LeaderboardOrders, TheStockIsUsedUpFromWholeItemsToLowerLevels) {
    const Generator::Settings settings;
    const int part = indexOf(1001, 3), other = indexOf(1002, 1);
    const int soup = indexOf(2001, 1), stew = indexOf(2002, 1), loop = indexOf(2003, 1);
    const std::map<int, Item> items{{part, ingredient(1001, 3, 8)},
                                    {other, ingredient(1002, 1, 5)},
                                    {soup, dish(2001, 13, {part, other})},
                                    {stew, dish(2002, 8, {part})},
                                    {loop, dish(2003, -1, {loop, loop})}};
    const Generator generator(settings, items, half);

    Generator::Stock stock;
    stock.counts.add(indexOf(1001, 2));
    stock.counts.add(indexOf(1001, 1));
    // A level 3 item is worth four of level 1. Level 2 and level 1 together make three, so 8 * 3 /
    // 4 = 6 is covered, and the missing unit lists 1001 as short.
    EXPECT_EQ(generator.consume(part, stock, 0, 0), 6);  // three of four units
    EXPECT_TRUE(stock.counts.empty());
    EXPECT_EQ(stock.shortIngredients, (std::set<ItemID>{1001}));

    stock = {};
    stock.counts.add(indexOf(1001, 2), 2);
    EXPECT_EQ(generator.consume(part, stock, 0, 0), 8);
    EXPECT_TRUE(stock.shortIngredients.empty());

    // What lies in cookware goes where it has the fewest alternatives.
    stock = {};
    // Each inner list names the dishes that one prepared piece can go into. The soup takes the
    // piece that fits nothing else and leaves the one that could still become stew.
    stock.prepared[part] = {{soup, stew}, {soup}};
    // Covers the prepared part, 8; the other ingredient, worth 5, is not in stock.
    EXPECT_EQ(generator.consume(soup, stock, 0, 0), 8);
    EXPECT_EQ(stock.prepared[part], (std::vector<std::vector<int>>{{soup, stew}}));
    EXPECT_EQ(generator.consume(part, stock, 0, 0), 0) << "it is in cookware already";

    // An order's own items are not cut up for one another.
    stock = {};
    stock.counts.add(part);
    stock.counts.add(other);
    const Generator::Order order{
        .items = {part, soup}, .energy = 21, .price = 1, .baseIngredientEnergy = {{1001, 16}}};
    // The single part covers the ordered part, 8, and the other ingredient covers 5 of the soup.
    // The soup's own part stays open, which is why 1001 is needed.
    EXPECT_EQ(generator.reserve(order, stock), 13);
    EXPECT_EQ(stock.neededIngredients, (std::set<ItemID>{1001}));

    // A dish that contains itself must end the search and cover nothing.
    EXPECT_EQ(generator.consume(loop, stock, 0, 0), 0);
}

TEST(LeaderboardOrders, NewIngredientsAndWhatIsThereWeighMore) {
    const Generator::Settings settings;
    const std::map<int, Item> items;
    const Generator generator(settings, items, half);
    const Generator::Order order{
        .items = {7}, .energy = 10, .price = 1, .baseIngredientEnergy = {{1001, 5}, {1002, 5}}};
    Generator::Stock stock;
    // The order's energy of 10 triples while its ingredients are new. A third argument of 5, half
    // that energy, doubles the 30 to 60.
    EXPECT_NEAR(generator.getWeight(order, stock, 0, {}), 30, 1e-9);
    EXPECT_NEAR(generator.getWeight(order, stock, 5, {}), 60, 1e-9);
    // Item 7 also appears in the history, which lowers the weight even though the third argument
    // is far larger.
    EXPECT_NEAR(generator.getWeight(order, stock, 99, {{{7, 8}}}), 45, 1e-9);
    stock.neededIngredients = {1001, 1002};
    // Both ingredients are already needed by other orders, so the bonus for new ones is gone and
    // the plain 10 remains. A short ingredient then reduces this to its square root.
    EXPECT_NEAR(generator.getWeight(order, stock, 0, {}), 10, 1e-9);
    stock.shortIngredients = {1001};
    EXPECT_NEAR(generator.getWeight(order, stock, 0, {}), std::sqrt(10), 1e-9);
}

// Groups from the real tables, with the history that they leave behind.
TEST(LeaderboardOrders, GroupsKeepTheirRulesThroughARound) {
    openPack();
    // A fixed seed makes the draws of chance() repeatable, so a failure can be reproduced.
    engine::Random::shared().seed(7);
    const Generator::Settings& settings = MergeConfig::shareInstance()->getLeaderboardCfg()->getSettings();
    const std::map<int, Item> items = orderItems();
    const std::vector<int> candidates = orderCandidates(items, settings);
    const Generator generator(settings, items, chance);
    Generator::Stock stock;
    stock.counts.add(indexOf(1001, 4), 3);
    stock.counts.add(indexOf(1009, 2), 5);

    Generator::History history;
    for (int group = 1; group <= 20; ++group) {
        const Generator::Result result = generator.generate(candidates, stock, history, group, 0);
        const double target = Generator::getTarget(settings, group);
        ASSERT_EQ(result.orders.size(), 7u) << group;
        // Zero means that the group was found under the full rules, with none of them loosened.
        EXPECT_EQ(result.relaxation, 0) << group;
        EXPECT_NEAR(result.energy, target, target * settings.groupTolerance) << group;

        std::map<ItemID, double> ingredients;
        std::map<int, int> uses;
        double last = 0, sum = 0;
        std::vector<std::vector<int>> orders;
        for (const Generator::Order& order : result.orders) {
            EXPECT_GE(order.energy, last);
            EXPECT_GT(order.price, 0);
            last = order.energy;
            sum += order.energy;
            for (const auto& [id, energy] : order.baseIngredientEnergy) ingredients[id] += energy;
            // Counts across the whole group, so an item that appears in several orders adds up.
            for (const int item : order.items) EXPECT_LE(++uses[item], settings.maxItemRepeats);
            orders.push_back(order.items);
        }
        EXPECT_NEAR(sum, result.energy, 1e-6);
        EXPECT_GE(static_cast<int>(ingredients.size()), settings.minDistinctIngredients);
        for (const auto& [id, energy] : ingredients)
            EXPECT_LE(energy, sum * settings.maxIngredientShare + 1e-6);
        // The first group has no predecessor to compare with.
        if (!history.empty()) {
            std::set<int> before;
            for (const auto& order : history.back()) before.insert(order.begin(), order.end());
            // Counts distinct shared items, however often this group uses them.
            EXPECT_LE(
                std::ranges::count_if(uses, [&](const auto& use) { return before.contains(use.first); }),
                settings.maxSharedWithLastGroup);
        }
        history.push_back(orders);
        // The generator sees at most the two latest groups.
        if (history.size() > 2) history.erase(history.begin());
    }
}

// Players with few things to order.
class FewItems : public testing::Test {
protected:
    // Runs group 1, whose target is 600, with no stock and no history, so the items alone decide
    // the outcome.
    Generator::Result generate(bool isAlways, double minimumEnergy = 0) const {
        std::vector<int> candidates;
        for (const auto& [index, item] : items) candidates.push_back(index);
        const Generator generator(settings, items, half);
        return isAlways ? generator.generateAlways(candidates, {}, {}, 1, minimumEnergy)
                        : generator.generate(candidates, {}, {}, 1, minimumEnergy);
    }
    void add(ItemID id, double energy) { items[indexOf(id, 1)] = ingredient(id, 1, energy); }

    Generator::Settings settings = [] {
        Generator::Settings made;
        // Both tables get the same price for level 1, so it does not matter which one an item
        // falls under.
        made.mainIngredientPrices = made.subIngredientPrices = {{1, {1, 1}}};
        return made;
    }();
    std::map<int, Item> items;
};

TEST_F(FewItems, TheCheapestOrdersDoWhenNoSearchFindsAGroup) {
    for (ItemID id = 1005; id < 1010; ++id) add(id, 2);
    const Generator::Result result = generate(false);
    EXPECT_EQ(result.relaxation, 4);
    EXPECT_EQ(result.orders.size(), 7u);
    // Five items yield five single orders of 2; the two places left go to the cheapest pairs, of 4
    // each. The sum of 18 is far from 600, which shows that the target was given up.
    EXPECT_EQ(result.energy, 5 * 2 + 2 * 4);
}

TEST_F(FewItems, DearOrdersMakeUpForMissingSizes) {
    for (ItemID id = 1005; id < 1010; ++id) add(id, 5);
    // Five items of 5 could not come near 600, so the ones of 90 have to carry the group.
    for (ItemID id = 1010; id < 1015; ++id) add(id, 90);
    const Generator::Result result = generate(false);
    EXPECT_EQ(result.relaxation, 3);
    EXPECT_NEAR(result.energy, 600, 600 * settings.groupTolerance);
}

TEST_F(FewItems, ATargetBelowTheirEnergyIsRaised) {
    for (ItemID id = 1005; id < 1010; ++id) add(id, 500);
    // Five singles and two pairs already cost 4500 against a target of 600, so the plain search
    // gives up; generateAlways raises the target instead, up to 16 times.
    EXPECT_TRUE(generate(false).orders.empty());
    const Generator::Result result = generate(true);
    ASSERT_EQ(result.orders.size(), 7u);
    EXPECT_LE(result.energy, 600 * 16);
}

TEST_F(FewItems, OrdersAreRepeatedRatherThanMissing) {
    add(1005, 5);
    add(1006, 8);
    EXPECT_TRUE(generate(false).orders.empty());
    const Generator::Result result = generate(true);  // one of each, and both together
    ASSERT_EQ(result.orders.size(), 7u);
    // Two items allow just three orders, worth 5, 8 and 13. Seven places take them in turn from
    // the cheapest, so 5 comes three times and the others twice.
    EXPECT_EQ(result.energy, 3 * 5 + 2 * 8 + 2 * 13);
    // Repeats have to be sorted in as well, since groups are listed by rising energy.
    EXPECT_TRUE(std::ranges::is_sorted(result.orders,
                                       [](const auto& a, const auto& b) { return a.energy < b.energy; }));

    items.clear();
    // With no items there is nothing to repeat, so a caller of generateAlways must still expect an
    // empty group.
    EXPECT_TRUE(generate(true).orders.empty());
}

}  // namespace
