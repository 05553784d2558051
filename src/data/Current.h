#pragma once

#include "data/DataManager.h"
#include "data/merge/MergeData.h"

// The records of the player who plays. They exist as soon as the game has loaded, so nobody asks for null.
// Tests of rules put a player of their own in place, who has what those rules ask for.
namespace current {

inline Player& user() { return Player::current(); }
inline CoinData& coins() { return *user().getCoinData(); }
inline DiamondData& diamonds() { return *user().getDiamondData(); }
inline EnergyData& energy() { return *user().getEnergyData(); }
inline CookingBoostData& cookingBoost() { return *user().getCookingBoostData(); }
inline ProfileData& profile() { return *DataManager::currentUser()->getProfileData(); }
inline RestaurantBuildData& restaurants() { return *user().getRestaurantBuildData(); }
inline AdData& ads() { return *DataManager::currentUser()->getAdData(); }
inline EndlessSaleData& endlessSale() { return *DataManager::currentUser()->getEndlessSaleData(); }
inline MissionData& missions() { return *DataManager::currentUser()->getMissionData(); }
inline MiniMergeData& miniMerge() { return *user().getMiniMergeData(); }
inline SeasonPassData& seasonPass() { return *user().getSeasonPassData(); }

inline MergeData& merge() { return *user().getMergeData(); }
inline MergeTilePageData& page() { return *merge().getTilePageData(); }
inline MergeOrderManager& orders() { return *merge().getOrderManager(); }
inline MergeInventoryData& inventory() { return *merge().getInventoryData(); }
inline MergeTempInventoryData& queue() { return *merge().getTempInventoryData(); }
inline MergeStoreData& store() { return *merge().getStoreData(); }
inline MergeGuideManager& guides() { return *merge().getGuideManager(); }
inline MergeItemCollection& itemCollection() { return *merge().getItemCollection(); }
inline MergeEnergyBoostData& energyBoost() { return *merge().getEnergyBoostData(); }
inline FlambeModeData& flambe() { return *merge().getFlambeModeData(); }
inline LeaderboardData& leaderboard() { return *merge().getLeaderboardData(); }
inline PinataPartyData& pinataParty() { return *merge().getPinataPartyData(); }

}  // namespace current
