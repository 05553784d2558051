#pragma once

#include <array>

#include "config/MergeItemPartCfg.h"

// What items of one rarity cost and pay, level by level.
class MergeItemRarityCfg : public engine::Ref {
public:
    explicit MergeItemRarityCfg(const tandrel2d::TDDictionary* cfg);

    ItemRarity getItemRarity() const { return rarity_; }
    int getStoreCoinsLv1() const { return storeCoinsLv1_; }
    int getStoreCoinsLv2() const { return storeCoinsLv2_; }
    int getBubbleRateLevel() const { return bubbleRateLevel_; }  // the first level that may bring a bubble
    int getBubbleRate() const { return bubbleRate_; }            // its chance in percent

    int getStoreCoins(int itemLevel) const;
    int getOrderCash(int itemLevel) const;  // 1 beyond the table
    // In percent, of the table; the game rolls MergeItemData::checkNewBubbleItem, which has rates of its own.
    int getBubbleRate(int itemLevel) const;
    int getBubbleDiamonds(int itemLevel) const;
    bool checkNewBubbleItem(int itemLevel) const;  // draws

private:
    static constexpr int kLevels = 15;

    ItemRarity rarity_;
    int storeCoinsLv1_, storeCoinsLv2_, bubbleRateLevel_, bubbleRate_;
    std::array<int, kLevels + 1> storeCoins_{}, orderCash_{};  // by level
};
