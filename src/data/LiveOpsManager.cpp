#include "data/LiveOpsManager.h"

#include "data/DataManager.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"

LiveOpsManager* LiveOpsManager::getInstance() {
    static LiveOpsManager manager;
    return &manager;
}

void LiveOpsManager::checkActive() {
    UserData* const user = DataManager::currentUser();
    MergeData* const merge = user->getMergeData();
    user->getMissionData()->checkActive();
    user->getSeasonPassData()->checkActive();
    merge->getPinataPartyData()->checkActive();
    merge->getLeaderboardData()->checkActive();
    user->getMiniMergeData()->checkActive();
    // Orders show what the events pay now.
    merge->getOrderManager()->updateLiveOpsReward();
    DataManager::saveUserData();
}

bool LiveOpsManager::checkMiniMergeActive() {
    return DataManager::currentUser()->getMiniMergeData()->checkActive();
}
