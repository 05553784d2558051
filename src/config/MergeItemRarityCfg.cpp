/*
 * Keeps the prices, cash and bubble odds of one rarity, taken from a single table row. The
 * constructor copies every number out of the row, and the getters then answer from those copies
 * alone. The tables are filled for levels 1 to 15; other levels get a fixed answer instead of an
 * array access.
 */
#include "config/MergeItemRarityCfg.h"

#include "config/MergeConstant.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "framework/value/TDDictionary.h"

using namespace tandrel2d;

namespace {

constexpr int kBubbleRateStep = 5;  // percent a level

}  // namespace

MergeItemRarityCfg::MergeItemRarityCfg(const TDDictionary* cfg)
    : rarity_(TDDictionary::tryToGetIntValue(cfg, "RarityID")),
      storeCoinsLv1_(TDDictionary::tryToGetIntValue(cfg, "StoreCoinsLv1")),
      storeCoinsLv2_(TDDictionary::tryToGetIntValue(cfg, "StoreCoinsLv2")),
      bubbleRateLevel_(TDDictionary::tryToGetIntValue(cfg, "BubbleRateLevel")),
      bubbleRate_(TDDictionary::tryToGetIntValue(cfg, "BubbleRate")) {
    // Slot 0 stays zero and is never handed out, so an item level indexes the arrays directly.
    for (int level = 1; level <= kLevels; ++level) {
        storeCoins_[level] = TDDictionary::tryToGetIntValue(cfg, "StoreLv" + engine::toText(level));
        orderCash_[level] = TDDictionary::tryToGetIntValue(cfg, "OrderLv" + engine::toText(level));
    }
}

int MergeItemRarityCfg::getStoreCoins(int itemLevel) const {
    return itemLevel >= 1 && itemLevel <= kLevels ? storeCoins_[itemLevel] : 0;
}

int MergeItemRarityCfg::getOrderCash(int itemLevel) const {
    return itemLevel >= 1 && itemLevel <= kLevels ? orderCash_[itemLevel] : 1;
}

int MergeItemRarityCfg::getBubbleRate(int itemLevel) const {
    // With a start level of 5 and a base rate of 10, level 7 gives (7 - 5) * 5 + 10 = 20 percent,
    // level 4 gives 0.
    if (itemLevel < bubbleRateLevel_ || itemLevel > kLevels) return 0;
    return std::min(kBubbleItemMaxRate, (itemLevel - bubbleRateLevel_) * kBubbleRateStep + bubbleRate_);
}

int MergeItemRarityCfg::getBubbleDiamonds(int itemLevel) const {
    // The cast drops the fraction, and a level outside the table costs 0 because its store price
    // is 0.
    return static_cast<int>(kBubbleItemDiamondsDiscount * getStoreCoins(itemLevel));
}

bool MergeItemRarityCfg::checkNewBubbleItem(int itemLevel) const {
    // The level is tested first, so levels below the start use up no random number.
    return itemLevel >= bubbleRateLevel_ &&
           getBubbleRate(itemLevel) >= engine::Random::shared().between(1, 100);
}
