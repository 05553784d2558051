#include "data/LiveOpsManager.h"

#include "data/Current.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"

LiveOpsManager* LiveOpsManager::getInstance() {
    static LiveOpsManager manager;
    return &manager;
}

void LiveOpsManager::checkActive() {
    current::missions().checkActive();
    current::seasonPass().checkActive();
    current::pinataParty().checkActive();
    current::leaderboard().checkActive();
    current::miniMerge().checkActive();
    // Orders show what the events pay now.
    current::orders().updateLiveOpsReward();
    DataManager::saveUserData();
}

bool LiveOpsManager::checkMiniMergeActive() { return current::miniMerge().checkActive(); }
