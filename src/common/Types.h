#pragma once

// Numbers that more than one folder names. Saves, tables and the analytics service know them: none changes
// its meaning.

// An item of the board. These are asked for by name.
using ItemID = int;
inline constexpr ItemID kItemCoin = 101;
inline constexpr ItemID kItemEnergy = 102;
inline constexpr ItemID kItemDiamond = 103;
inline constexpr ItemID kItemCookingBoost = 104;
inline constexpr ItemID kItemCapacityBubble = 201;
inline constexpr ItemID kItemRainbow = 401;
inline constexpr ItemID kItemScissors = 402;
inline constexpr ItemID kItemClock = 409;
inline constexpr ItemID kItemLeaderboardIngredient = 1501;
inline constexpr ItemID kItemLeaderboardDish = 2501;
inline constexpr ItemID kItemMiniMerge = 5002;
inline constexpr ItemID kItemMiniMergeFlower = 5003;

// What kind an item is follows from its id, whether the tables know it or not.
inline constexpr ItemID kFirstChoice = 403;
inline constexpr ItemID kFirstCookware = 501, kLastCookware = 600;
constexpr bool isCurrency(ItemID id) { return id >= kItemCoin && id <= kItemCookingBoost; }
constexpr bool isDailyBox(ItemID id) { return id >= 302 && id <= 304; }
constexpr bool isChoice(ItemID id) { return id >= kFirstChoice && id <= 405; }
constexpr bool isChest(ItemID id) { return id >= 406 && id <= 408; }
constexpr bool isCookware(ItemID id) { return id >= kFirstCookware && id <= kLastCookware; }
constexpr bool isMainGenerator(ItemID id) { return id >= 601 && id <= 700; }
constexpr bool isIngredient(ItemID id) { return id >= 1001 && id <= 2000; }
constexpr bool isDish(ItemID id) { return id >= 2001 && id <= 3000; }

enum LayerType : int {
    kLayerTypeNone = -1,
    kLayerTypeRestaurant = 1,
    kLayerTypeMerge = 2,
};

enum RewardType : int {
    kRewardNone = 0,
    kRewardCoin = 1,
    kRewardDiamond = 2,
    kRewardEnergy = 3,
    kRewardItem = 4,
    kRewardCookingBoost = 5,
    kRewardSeasonPassExp = 6,
    kRewardFrameValentine = 1001,
    kRewardFrameHarvest = 1002,
    kRewardAvatarHarvest = 2001,
};

// A product of the shop. Families go by ranges, see IAPProductCfg.
using IAPProductID = int;

// The player's group in a remotely steered experiment; -1 until it is chosen.
using ABTestTag = int;
using ABOrderCfgTest = int;
