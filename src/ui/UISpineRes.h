#pragma once

#include <string>

class UISpineAnimation;
using UISpineAnimationID = int;

// The skeletal animations of the game. Where a kind has several, its name is that of the first.
enum UISpineFileID : int {
    kSpineNone = 0,

    kSpineMonthlyBonus = 500,
    kSpineClock = 501,
    kSpineBoxReward = 513,
    kSpineShine = 520,  // behind what was won

    // --- Board ---
    kSpineCurrencyCollect = 1003,
    kSpineDiamondCollection = 1004,
    kSpineEnergyCollection = 1005,
    kSpineEnergyBoostIllustration = 1006,
    kSpineCoinCollection = 1007,
    kSpineItemCreate = 1008,
    kSpineItemProduce = 1009,
    kSpineBoxItemShine = 1010,
    kSpineItemProduceEnergy = 1011,
    kSpineItemHint = 1012,
    kSpineItemMerge = 1013,
    kSpineItemAccelerate = 1014,
    kSpineItemDisappear = 1015,
    kSpineBubbleBreakShine = 1016,
    kSpineRainbow = 1018,
    kSpineScissors = 1019,
    kSpineCookwareSandglass = 1020,
    kSpineClockItemActivate = 1021,
    kSpineInventoryIcon = 1022,
    kSpineInventoryShine = 1023,
    kSpineOrderSubmit = 1024,
    kSpineOrderShine = 1025,
    kSpineOrderSubmitShine = 1026,
    kSpineGuideShine = 1027,
    kSpineOrderRole = 1028,  // 8 customers
    kSpineCategoryBox = 1036,
    kSpineCookware = 1102,  // 6 kinds of 7 levels
    kSpineCookwareShine = 1144,
    kSpineChefHatUpgrade = 1145,
    kSpineChefHatIconShine = 1146,
    kSpineChefHatUpgradeFirework = 1147,
    kSpineLevelCompletePlate = 1165,
    kSpineAreaUnlock = 1166,
    kSpineAreaUnlockShine = 1167,
    kSpineItemLock = 1168,
    kSpineRewardItemShine = 1169,
    kSpineLevelCompleteTitle = 1170,
    kSpineUpgradeRewardCharacters = 1171,

    // --- Events ---
    kSpineSummerGardenItem = 1037,
    kSpineMainItemCollect = 1046,
    kSpineMissionClaimReward = 1049,
    kSpineMissionCollectMedal = 1050,
    kSpineMissionItem = 1051,
    kSpinePartyPinata = 1052,
    kSpineSmashPinata = 1053,
    kSpineFlambeChefCharacter = 1148,
    kSpineFlambeChefIllustration = 1149,  // 2
    kSpineFlambeCount = 1151,
    kSpineFlambeCharge = 1152,  // of these four the blue one, then the yellow one
    kSpineFlambeOrder = 1154,
    kSpineFlambeProduce = 1156,
    kSpineFlambeChef = 1158,
    kSpineSeasonPassPurchase = 1315,
    kSpineSeasonPassItem = 1316,  // 3 themes, each with an item for the home and one for the merge scene
    kSpineSeasonPassMain = 1322,
    kSpineSeasonPassBoxReward = 1323,

    // --- Restaurants ---
    kSpineRestaurantChest = 1160,
    kSpineRestaurantCompleted = 1161,
    kSpineCategoryPlate = 1162,
    kSpineRestaurantLock = 1163,
    kSpineStarlight = 1164,
    kSpineRestaurantMainRole = 1172,
    kSpineRestaurantCustomer = 1173,  // 8
    kSpineEnvironment_3 = 1225,
};

// Where the files of skeletal animations are.
class UISpineRes {
public:
    // Path and name without extension; empty for an unknown id.
    static std::string getFilePrefix(int fileID);

    // What is built in a restaurant; 0 or null when nothing moves there.
    static int getMainBuildingFileID(int building, int step);
    static UISpineAnimation* getMainBuildingAnimation(int building, int step);
    static int getMainEnvironmentFileID(int building, int index);
    static UISpineAnimation* getMainEnvironmentAnimation(int building, int index);

    static std::string getAnimationName(UISpineAnimationID animationID) {
        return {};
    }  // animations are played by name
};
