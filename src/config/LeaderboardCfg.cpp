/*
 * Turns configuration tables into lookups: ingredient prices by level for the order generator, and
 * reward lists by star count and by rank. The constructor reads them once, and later requests for
 * rewards go through find.
 */
#include "config/LeaderboardCfg.h"

#include "config/Tables.h"
#include "engine/base/Text.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kStarChests[] = {1, 3, 5};
constexpr int kRanks = 10;

std::map<int, LeaderboardOrderGenerator::PriceRow> readPrices(const TDArray* table) {
    std::map<int, LeaderboardOrderGenerator::PriceRow> prices;
    // Rows without a level above zero are skipped, and of two rows for one level the later one
    // wins. A price of -1 is what getIngredientPrice turns down as no price.
    for (const TDDictionary* row : tableRows(table))
        if (const int level = row->tryToGetIntValue("Level"); level > 0)
            prices[level] = {row->tryToGetDoubleValue("RawPrices", -1),
                             row->tryToGetDoubleValue("CookPrices", -1)};
    return prices;
}

Vector<Reward*> readRewards(const TDDictionary* table, int key) {
    return Reward::parseRewards(tableText(table, toText(key)));
}

}  // namespace

LeaderboardCfg::LeaderboardCfg(const TDDictionary* cfg, const TDArray* mainPrices, const TDArray* subPrices) {
    settings_.mainIngredientPrices = readPrices(mainPrices);
    settings_.subIngredientPrices = readPrices(subPrices);
    const TDDictionary* stars = TDDictionary::tryToGetDictionaryValue(cfg, "StarRewards");
    for (const int count : kStarChests) starRewards_[count] = readRewards(stars, count);
    const TDDictionary* ranks = TDDictionary::tryToGetDictionaryValue(cfg, "RankRewards");
    for (int rank = 1; rank <= kRanks; ++rank) rankRewards_[rank] = readRewards(ranks, rank);
}

// A key that was never read, such as 2 or 4 stars, gives an empty list.
Vector<Reward*> LeaderboardCfg::find(const Rewards& rewards, int key) {
    const auto found = rewards.find(key);
    return found == rewards.end() ? Vector<Reward*>() : found->second;
}
