#pragma once

#include "data/DataManager.h"
#include "data/merge/MergeData.h"

// The records of the player who plays. They exist as soon as the game has loaded, so nobody asks for null.
namespace current {

inline UserData& user() { return *DataManager::currentUser(); }
inline CoinData& coins() { return *Player::current().getCoinData(); }
inline DiamondData& diamonds() { return *Player::current().getDiamondData(); }
inline EnergyData& energy() { return *Player::current().getEnergyData(); }
inline CookingBoostData& cookingBoost() { return *Player::current().getCookingBoostData(); }
inline ProfileData& profile() { return *user().getProfileData(); }
inline RestaurantBuildData& restaurants() { return *Player::current().getRestaurantBuildData(); }
inline AdData& ads() { return *user().getAdData(); }
inline EndlessSaleData& endlessSale() { return *user().getEndlessSaleData(); }
inline MissionData& missions() { return *user().getMissionData(); }
inline MiniMergeData& miniMerge() { return *Player::current().getMiniMergeData(); }
inline SeasonPassData& seasonPass() { return *Player::current().getSeasonPassData(); }

inline MergeData& merge() { return *Player::current().getMergeData(); }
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
