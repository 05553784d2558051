/*
 * Translates file numbers into path prefixes, and the steps of a building into file numbers. Both
 * tables consist of rows that cover a range of consecutive numbers, so one row can stand for a
 * whole series of folders. The prefix goes to UISpineData and UISpineLoader, which add the file
 * endings. The functions for buildings and environments find a number first and then ask the
 * loader for a node; 0 means that there is no file, and ends in a null pointer.
 */
#include "ui/UISpineRes.h"

#include <algorithm>
#include <array>

#include "ui/UISpineLoader.h"

namespace {

// A skeleton's files lie in a folder of their own name. Of several in a row each has its number behind it.
struct Row {
    // The first number of the row, which covers `id` up to `id + count - 1`. Ranges in a table
    // must not overlap, because the search stops at the first match.
    int id;
    const char* folder;
    int count = 1;
    // The number behind the folder name for `id` itself; the files after it count up from there.
    // As 0 means no number, a series can't start at 0.
    int firstNumber = 0;  // 0: without a number
};

// A row with a count uses up that many numbers. The first cookware row covers kSpineCookware to
// kSpineCookware + 6 with the endings 4 to 10, so the next one starts at + 7; a larger count would
// hide the first files of the row behind it. Files whose names end in a word, such as the blue and
// yellow pairs, need a row each.
constexpr Row kRows[] = {
    {kSpineMonthlyBonus, "Effect_MonthlyBonus"},
    {kSpineClock, "Effect_Clock"},
    {kSpineBoxReward, "BoxReward"},
    {kSpineShine, "PiggyBankOpenShine"},

    {kSpineCurrencyCollect, "Merge/CurrencyCollect"},
    {kSpineDiamondCollection, "Merge/DiamondCollection"},
    {kSpineEnergyCollection, "Merge/EnergyCollection"},
    {kSpineEnergyBoostIllustration, "Merge/EnergyBoostIllustration"},
    {kSpineCoinCollection, "Merge/CoinCollection"},
    {kSpineItemCreate, "Merge/ItemCreate"},
    {kSpineItemProduce, "Merge/ItemProduce"},
    {kSpineBoxItemShine, "Merge/BoxItemShine"},
    {kSpineItemProduceEnergy, "Merge/ItemProduceEnergy"},
    {kSpineItemHint, "Merge/ItemHint"},
    {kSpineItemMerge, "Merge/ItemMerge"},
    {kSpineItemAccelerate, "Merge/ItemAccelerate"},
    {kSpineItemDisappear, "Merge/ItemDisappear"},
    {kSpineBubbleBreakShine, "Merge/BubbleBreakShine"},
    {kSpineRainbow, "Merge/MergeItemRainbow"},
    {kSpineScissors, "Merge/MergeItemScissors"},
    {kSpineCookwareSandglass, "Merge/CookwareSandglass"},
    {kSpineClockItemActivate, "Merge/ClockItemActivate"},
    {kSpineInventoryIcon, "Merge/MergeInventoryIcon"},
    {kSpineInventoryShine, "Merge/MergeInventoryShine"},
    {kSpineOrderSubmit, "Merge/MergeOrderSubmit"},
    {kSpineOrderShine, "Merge/MergeOrderShine"},
    {kSpineOrderSubmitShine, "Merge/OrderSubmitShine"},
    {kSpineGuideShine, "Merge/GuideShine"},
    {kSpineOrderRole, "Merge/MergeRole/MainOrderRole_", 8, 1},
    {kSpineCategoryBox, "Merge/MergeCategoryBoxAni"},
    {kSpineCookware, "Merge/ItemCookware/GrillLv", 7, 4},
    {kSpineCookware + 7, "Merge/ItemCookware/PrepCounterLv", 7, 4},
    {kSpineCookware + 14, "Merge/ItemCookware/JuicerLv", 7, 4},
    {kSpineCookware + 21, "Merge/ItemCookware/PanLv", 7, 4},
    {kSpineCookware + 28, "Merge/ItemCookware/OvenLv", 7, 4},
    {kSpineCookware + 35, "Merge/ItemCookware/PotLv", 7, 4},
    {kSpineCookwareShine, "Merge/CookwareShine"},
    {kSpineChefHatUpgrade, "Merge/ChefHat/ChefHatUpgrade"},
    {kSpineChefHatIconShine, "Merge/ChefHat/ChefHatIconShine"},
    {kSpineChefHatUpgradeFirework, "Merge/ChefHat/ChefHatUpgradeFirework"},
    {kSpineLevelCompletePlate, "Merge/CookLevelComplete/LevelCompletePlate"},
    {kSpineAreaUnlock, "Merge/Lock/AreaUnlock"},
    {kSpineAreaUnlockShine, "Merge/Lock/AreaUnlockShine"},
    {kSpineItemLock, "Merge/Lock/ItemLock"},
    {kSpineRewardItemShine, "Merge/CookLevelComplete/RewardItemShine"},
    {kSpineLevelCompleteTitle, "Merge/CookLevelComplete/LevelCompleteTitle"},
    {kSpineUpgradeRewardCharacters, "Merge/CookLevelComplete/UpgradeRewardCharacters"},

    {kSpineSummerGardenItem, "LiveOps/SummerGarden/SummerGardenItem"},
    {kSpineMainItemCollect, "MainMenu/MainItemCollect"},
    {kSpineMissionClaimReward, "Mission/MissionClaimReward"},
    {kSpineMissionCollectMedal, "Mission/MissionCollectMedal"},
    {kSpineMissionItem, "Mission/MissionItem"},
    {kSpinePartyPinata, "Merge/PinataParty/PartyPinata"},
    {kSpineSmashPinata, "Merge/PinataParty/SmashPinata"},
    {kSpineFlambeChefCharacter, "Merge/FlambeChef/FlambeChef_Character"},
    {kSpineFlambeChefIllustration, "Merge/FlambeChef/FlambeChef_Illustration_", 2, 1},
    {kSpineFlambeCount, "Merge/FlambeChef/FlambeCount"},
    {kSpineFlambeCharge, "Merge/FlambeChef/FlambeModeCharge_Blue"},
    {kSpineFlambeCharge + 1, "Merge/FlambeChef/FlambeModeCharge_Yellow"},
    {kSpineFlambeOrder, "Merge/FlambeChef/FlambeOrder_Blue"},
    {kSpineFlambeOrder + 1, "Merge/FlambeChef/FlambeOrder_Yellow"},
    {kSpineFlambeProduce, "Merge/FlambeChef/FlambeProduce_Blue"},
    {kSpineFlambeProduce + 1, "Merge/FlambeChef/FlambeProduce_Yellow"},
    {kSpineFlambeChef, "Merge/FlambeChef/FlambeChef_Blue"},
    {kSpineFlambeChef + 1, "Merge/FlambeChef/FlambeChef_Yellow"},
    {kSpineSeasonPassPurchase, "LiveOps/SeasonPass/SeasonPassPurchase"},
    {kSpineSeasonPassItem, "LiveOps/SeasonPass/MusicSeasonMainItem"},
    {kSpineSeasonPassItem + 1, "LiveOps/SeasonPass/MusicSeasonGameItem"},
    {kSpineSeasonPassItem + 2, "LiveOps/SeasonPass/HalloweenMainItem"},
    {kSpineSeasonPassItem + 3, "LiveOps/SeasonPass/HalloweenGameItem"},
    {kSpineSeasonPassItem + 4, "LiveOps/SeasonPass/ThanksgivingMainItem"},
    {kSpineSeasonPassItem + 5, "LiveOps/SeasonPass/ThanksgivingGameItem"},
    {kSpineSeasonPassMain, "LiveOps/SeasonPass/SeasonPassMain"},
    {kSpineSeasonPassBoxReward, "LiveOps/SeasonPass/SeasonPassBoxReward"},

    {kSpineRestaurantChest, "RestaurantLayer/RestaurantMainChest"},
    {kSpineRestaurantCompleted, "RestaurantLayer/RestaurantCompleted"},
    {kSpineCategoryPlate, "RestaurantLayer/CategoryPlate"},
    {kSpineRestaurantLock, "RestaurantLayer/RestaurantLock"},
    {kSpineStarlight, "RestaurantLayer/RewardAlertStarlight"},
    {kSpineRestaurantMainRole, "RestaurantLayer/Role/RestaurantMainRole_1"},
    {kSpineRestaurantCustomer, "RestaurantLayer/Role/RestaurantCustomer_", 8, 1},
    {kSpineEnvironment_3, "MainBuilding/Building_3/MainEnvironment_3_1"},
};

// By building; each step has its own.
constexpr std::array<Row, 5> kBuildings{{
    {1062, "MainBuilding/Building_1/MainBuilding_1_", 10, 1},
    {1072, "MainBuilding/Building_2/MainBuilding_2_", 30, 1},
    {1181, "MainBuilding/Building_3/MainBuilding_3_", 44, 1},
    {1226, "MainBuilding/Building_4/MainBuilding_4_", 44, 1},
    {1270, "MainBuilding/Building_5/MainBuilding_5_", 45, 1},
}};

// Finds the row that holds the number and builds the path without a file ending. It takes either
// table, the plain array or the std::array. For 1075 the second building's row gives 1075 - 1072 +
// 1 = 4, and so "Spine/MainBuilding/Building_2/MainBuilding_2_4/MainBuilding_2_4". A number in no
// row gives an empty string, which initBinary and loadAll take as nothing to load.
std::string prefixIn(const auto& rows, int id) {
    // The end is exclusive: the row at 1062 with 10 files holds 1071, while 1072 belongs to the
    // next.
    const auto holdsIt = [id](const Row& row) { return id >= row.id && id < row.id + row.count; };
    const auto row = std::ranges::find_if(rows, holdsIt);
    if (row == std::end(rows)) return {};
    std::string folder = std::string("Spine/") + row->folder;
    // Has to come before the last part is repeated, since the files carry the number as well as
    // their folder.
    if (row->firstNumber) folder += std::to_string(id - row->id + row->firstNumber);
    // Repeats the last part with its slash: "Spine/Effect_Clock" becomes
    // "Spine/Effect_Clock/Effect_Clock".
    return folder + folder.substr(folder.rfind('/'));
}

// Stops at 0, so the loader is never asked for the number that means no file.
UISpineAnimation* animationOf(int fileID) {
    return fileID ? UISpineLoader::sharedInstance()->getAnimation(fileID) : nullptr;
}

}  // namespace

std::string UISpineRes::getFilePrefix(int fileID) {
    const std::string prefix = prefixIn(kRows, fileID);
    // Building numbers are looked up only when kRows has no match, so a number found in both
    // tables would belong to kRows.
    return prefix.empty() ? prefixIn(kBuildings, fileID) : prefix;
}

// The reverse of the search in prefixIn, with buildings and steps counted from 1. Step 44 of
// building 3 is 1181 + 43 = 1224; step 45 is beyond its count and gives 0, not a number of another
// row.
int UISpineRes::getMainBuildingFileID(int building, int step) {
    if (building < 1 || building > static_cast<int>(kBuildings.size())) return 0;
    const Row& row = kBuildings[building - 1];
    return step >= 1 && step <= row.count ? row.id + step - 1 : 0;
}

// Building 3 with index 1 is the one pair that has an environment; others give 0.
int UISpineRes::getMainEnvironmentFileID(int building, int index) {
    return building == 3 && index == 1 ? kSpineEnvironment_3 : 0;
}

// Null for a building or step outside the table as well as for missing files, so the result needs
// a check before use.
UISpineAnimation* UISpineRes::getMainBuildingAnimation(int building, int step) {
    return animationOf(getMainBuildingFileID(building, step));
}

UISpineAnimation* UISpineRes::getMainEnvironmentAnimation(int building, int index) {
    return animationOf(getMainEnvironmentFileID(building, index));
}
