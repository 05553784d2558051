#pragma once

#include "common/MergeTilePos.h"
#include "common/Types.h"

// Numbers of the merge game that are no tables.

inline constexpr int kMergeBubbleDuration = 60;  // seconds
inline constexpr int kStoreRefreshInterval = 28800;
inline constexpr int kStoreRefreshDiamonds = 10;
inline constexpr ItemID kItemChefParcel = 301, kItemDailyBox = 302;
inline constexpr int kMergeItemCollectionEnergy = 1;
inline constexpr int kMergeItemCollectionCookingBoost = 5;  // for a dish
inline constexpr float kMergeOrderItemScale = 0.9f;
inline constexpr float kMergeOrderItemScaleExt = 0.75f;  // on top, from three items on
inline constexpr float kMergeOrderSubmitDuration = 0.5f;
inline constexpr int kBubbleItemMaxRate = 30;  // percent
inline constexpr int kBubbleItemMaxCount = 3;
inline constexpr float kBubbleItemDiamondsDiscount = 0.8f;
inline constexpr int kMergeItemDifficultyEasyMin = 5;
inline constexpr int kMergeItemDifficultyEasyMax = 50;
inline constexpr int kMergeItemDifficultyNormalMin = 50;
inline constexpr int kMergeItemDifficultyNormalMax = 190;
inline constexpr int kMergeItemDifficultyHardMin = 190;
inline constexpr int kMergeItemDifficultyHardMax = 1500;
inline constexpr float kCookTimeAcceleratePointRate = 0.2f;  // cooking-boost points a second
inline constexpr float kCookTimeDiamondRate = 0.004f;        // diamonds a second
inline constexpr int kMaxChain = 32;                         // of recipes and generators within one another

// Order levels that wait until a restaurant is finished: the first for the first one.
inline constexpr int kOrderLocks[] = {8, 19, 34, 54, 76};

struct MergeConstant {
    // Order levels that open something.
    static constexpr int kBubbleItemUnlockLevel = 6;
    static constexpr int kEnergyBoostX2UnlockLevel = 25;
    static constexpr int kEnergyBoostX4UnlockLevel = 35;
    static constexpr int kProduceInventoryUnlockLevel = 2;
    static constexpr int kAdsUnlockLevel = 1;
    static constexpr int kVideoSpinUnlockLevel = 8;
    static constexpr int kPinataPartyUnlockLevel = 10;
    static constexpr int kMiniMergeUnlockLevel = 10;
};
