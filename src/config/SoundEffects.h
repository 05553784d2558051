#pragma once

#include <string>
#include <string_view>

// Every sound by its number. Those of building a restaurant have numbers alone, 2001 to 2059, and stand in
// the restaurants' table by the name of their file.
enum SoundEffect : int {
    kSoundNone = 0,
    kSoundButtonClick = 1,
    kSoundAlertShow = 2,
    kSoundCoins = 3,
    kSoundCoinsFly = 4,
    kSoundReward = 7,
    kSoundMergeFirst = 1001,  // merged to level 1; the next ten follow
    kSoundMergeLast = 1011,
    kSoundBoardFull = 1012,
    kSoundProduceItem = 1013,
    kSoundOrderChecked = 1014,
    kSoundOrderSubmit = 1015,
    kSoundBuildingUnlock = 1017,
    kSoundBuildingUpgrade = 1018,
    kSoundSmashPinata = 1019,
    kSoundCount = 1023,
    kSoundCountUpdated = 1024,
    kSoundCut = 1025,  // cookware from here
    kSoundStir = 1026,
    kSoundGrill = 1027,
    kSoundBlender = 1028,
    kSoundPan = 1029,
    kSoundOven = 1030,
    kSoundPot = 1031,
    kSoundAreaUnlock = 1032,
    kSoundMove = 1033,
    kSoundClick = 1034,
    kSoundCookDone = 1035,
    kSoundBuildShine = 1036,
    kSoundRestaurantChest = 1037,
    kSoundBuildCompleted = 1038,
    kSoundRestaurantUnlock = 1039,
    kSoundPlate = 1040,
    kSoundUpgrade = 1041,
    kSoundFlambeChef = 1042,
    kSoundFlambeFire = 1043,
    kSoundRestaurantBuild = 2000,  // plus the number of the file
};

// The file's name without folder and ending, empty for a number without a file.
std::string soundEffectFileName(SoundEffect effect);
// The number of a restaurant's build sound by such a name, none for any other.
SoundEffect restaurantSoundEffect(std::string_view fileName);
