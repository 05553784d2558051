#pragma once

#include <functional>
#include <map>
#include <set>
#include <vector>

#include "common/Lists.h"
#include "common/Types.h"

// Makes up the orders of a leaderboard round: groups of seven that cost the player about a given energy, grow
// from first to last, ask for different ingredients and prefer what the player already has. Items go by
// their index, see MergeConfig::getItemIndex.
class LeaderboardOrderGenerator {
public:
    static constexpr int kGroupOrders = 7;

    struct PriceRow {
        double rawPrice = -1, cookPrice = -1;  // -1: none
    };

    struct Settings {
        double baseEnergy = 600;                                              // of the first group
        std::vector<double> groupMultipliers{1, 1.15, 1.3, 1.45, 2.05};       // by the place in a cycle
        std::vector<double> cycleMultipliers{1, 1.2, 1.4, 1.6};               // the last one goes on
        std::vector<double> slotFractions{.06, .09, .12, .14, .16, .2, .23};  // of the energy, by order
        std::vector<ItemID> rawIngredientIds{1003, 1005, 1012, 1016, 1017};   // may be ordered uncooked
        double groupTolerance = 0.08;
        double slotTolerance = 0.15;
        double stockBonus = 2;
        double maxIngredientShare = 0.4;
        double repeatPenalty = 0.5;
        int minDistinctIngredients = 3;
        int maxItemRepeats = 2;
        int maxSharedWithLastGroup = 2;
        int searchBudget = 160;
        int beamWidth = 8;
        std::map<int, PriceRow> mainIngredientPrices, subIngredientPrices;  // by level
    };

    // What the player could be asked for.
    struct Item {
        ItemID itemID = 0;
        int itemLevel = 0;
        double energy = -1;  // to make one; -1: unknown
        bool isIngredient = false;
        bool isAvailable = false;  // the player has what it takes
        std::vector<int> parts;    // of a dish
        std::map<ItemID, double> baseIngredientEnergy;
    };

    struct Order {
        std::vector<int> items;  // ascending
        double energy = -1;      // -1: cannot be made
        int price = -1;          // in chef medals; -1: has none
        std::map<ItemID, double> baseIngredientEnergy;
    };

    // What the player has. Reserving an order takes it out.
    struct Stock {
        ItemCounts counts;
        // For each ingredient that lies in cookware, the dishes that it can still become.
        std::map<int, std::vector<std::vector<int>>> prepared;
        std::set<ItemID> neededIngredients, shortIngredients;
    };

    struct Result {
        std::vector<Order> orders;  // seven or none
        double energy = 0;
        int relaxation = 0;  // how many rules had to go, 0 to 5
        int searchCalls = 0;
    };

    using History = std::vector<std::vector<std::vector<int>>>;  // the items of orders of the last groups

    // `random` answers numbers in [0, 1). Settings and items must outlive the generator.
    LeaderboardOrderGenerator(const Settings& settings, const std::map<int, Item>& items,
                              const std::function<double()>& random)
        : settings_(settings), items_(items), random_(random) {}

    static double getTarget(const Settings& settings, int group);  // energy; groups count from 1
    // Empty when there is no such group.
    Result generate(const std::vector<int>& candidates, const Stock& stock, const History& history, int group,
                    double minimumEnergy) const;
    // For a player who must not be left without orders: aims higher and higher, and at last repeats orders.
    // Empty only when nothing at all can be ordered.
    Result generateAlways(const std::vector<int>& candidates, const Stock& stock, const History& history,
                          int group, double minimumEnergy) const;
    double getWeight(const Order& order, const Stock& stock, double covered, const History& history) const;

    // Chef medals for one item, -1 without a price. `isRaw`: ordered by itself, not as part of a dish.
    int getPrice(int itemIndex, bool isRaw, int depth) const;
    int getIngredientPrice(const Item& item, bool isRaw) const;
    static bool isMainIngredient(ItemID itemID);
    static int getIngredientLevelOffset(ItemID itemID);

    Order makeOrder(const std::vector<int>& itemIndexes) const;
    // These take from the stock and answer the energy that this saves.
    double consume(int itemIndex, Stock& stock, int parentDish, int depth) const;
    double reserve(const Order& order, Stock& stock) const;

private:
    class Search;  // for one group

    static int toMedals(double price);  // -1 when it is too much

    double weigh(const Order& order, const Stock& stock, double covered, bool isRepeated) const;

    static bool takePrepared(int itemIndex, Stock& stock, int parentDish);
    static double consumeLowerLevels(const Item& item, Stock& stock);

    const Settings& settings_;
    const std::map<int, Item>& items_;
    std::function<double()> random_;
};
