#include "data/LiveOpsManager.h"

#include <utility>

#include "common/Times.h"
#include "data/Current.h"
#include "data/events/EndlessSaleData.h"
#include "data/events/MergeEnergySaleData.h"
#include "data/events/MergeSaleData.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeStoreData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"
#include "engine/base/Clock.h"
#include "framework/coding/Changes.h"

using engine::Clock;

namespace {

int dayOf(double time) {  // -1 when the time is not known
    const auto day = time > 0 ? Clock::toCalendar(static_cast<int64_t>(time)) : std::nullopt;
    return day ? day->tm_yday : -1;
}

template <class Event>
int phaseOf(Event& event) {
    return event.isActive() ? 1 + event.isExpired() : 0;
}

// What the time alone changes.
LiveOpsManager::Moment currentMoment() {
    MergeData& merge = current::merge();
    LiveOpsManager::Moment moment{dayOf(deviceTime()),
                                  dayOf(serverTime()),
                                  phaseOf(current::missions()),
                                  phaseOf(current::seasonPass()),
                                  phaseOf(current::pinataParty()),
                                  phaseOf(current::miniMerge()),
                                  phaseOf(current::endlessSale()),
                                  current::leaderboard().isExpired(),
                                  merge.getEnergySaleData()->isActive()};
    for (MergeSaleData* const sale : merge.getSales()) moment.push_back(sale->isActive());
    return moment;
}

// On whatever screen the player is.
void beginMissionDay() {
    current::missions().checkLoginMission();
    current::missions().unlockMissionGroup();
}

void countReadyDishes() {
    for (const auto& [key, item] : current::page().getItemDatas()) item->getCookwareData().updateCooking();
    for (MergeItemData* const item : current::inventory().getItemDatas())
        item->getCookwareData().updateCooking();
}

}  // namespace

LiveOpsManager* LiveOpsManager::getInstance() {
    static LiveOpsManager manager;
    return &manager;
}

void LiveOpsManager::checkActive() {
    MissionData& missions = current::missions();
    if (missions.isActive() && missions.isExpired()) countReadyDishes();  // the week may close now
    missions.checkActive();
    beginMissionDay();
    current::seasonPass().checkActive();
    current::pinataParty().checkActive();
    current::leaderboard().checkActive();
    current::miniMerge().checkActive();
    current::endlessSale().checkFinished();
    current::endlessSale().checkActive();
    // Orders show what the events pay now.
    current::orders().updateLiveOpsReward();
    moment_ = currentMoment();
}

bool LiveOpsManager::hasTimeTurned() {
    current::store().checkReminder();  // renews its specials at their hour, which tell of themselves
    countReadyDishes();
    beginMissionDay();
    const Moment now = currentMoment();
    if (now == std::exchange(moment_, now)) return false;
    tandrel2d::didChange();
    return true;
}

bool LiveOpsManager::checkMiniMergeActive() { return current::miniMerge().checkActive(); }
