#pragma once

// Where something happened, for the analytics service: it knows the numbers. Saves also know those of
// TAPayScene.

enum TAPayScene : int {
    kPaySceneNone = 0,
    kPaySceneEnergySale,
    kPaySceneBeginSale,
    kPaySceneClockSale,
    kPaySceneCookSale,
    kPaySceneShop,
    kPaySceneSpeedUp,
    kPaySceneBubble,
    kPaySceneInventorySlot,
    kPaySceneEnergyStore,
    kPaySceneItemInfo,
    kPaySceneCancelCooking,
    kPaySceneEndlessSale3,
    kPaySceneEndlessSale6,
    kPaySceneSeasonPass,
};

enum TAGemConsume : int {
    kGemConsumeNone = 0,
    kGemConsumeSpeedUp,
    kGemConsumeBubble,
    kGemConsumeInventorySlot,
    kGemConsumeEnergyStore,
    kGemConsumeStoreItem,  // from the item information too
    kGemConsumeStoreRefresh,
    kGemConsumeCancelCooking,
};

enum TAGemBonus : int {
    kGemBonusNone = 0,
    kGemBonusPurchase = 1,
    kGemBonusBoard = 2,
    kGemBonusOrderLevel = 4,
    kGemBonusRestaurant = 5,
    kGemBonusMission = 6,
    kGemBonusEndlessSale = 7,
    kGemBonusSeasonPass = 8,
    kGemBonusLeaderboard = 9,
};

enum TAVideoAdScene : int {
    kVideoAdSceneNone = 0,
    kVideoAdSceneSpin,
    kVideoAdSceneEnergyStore,
    kVideoAdScene15,
    kVideoAdSceneStoreRefresh,
    kVideoAdSceneUnlockBubble,
    kVideoAdScene18,
    kVideoAdSceneFreeDiamonds,
    kVideoAdSceneStoreSpecial,
    kVideoAdSceneRechargeProducer,
};

enum LeaderboardAction : int {
    kLeaderboardActionStart = 1,
    kLeaderboardActionStars = 2,  // a chest was opened
    kLeaderboardActionRank = 3,   // the round's reward was claimed
};
