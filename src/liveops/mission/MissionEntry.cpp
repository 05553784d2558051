#include "liveops/mission/MissionEntry.h"

#include "data/Current.h"
#include "data/events/MissionData.h"
#include "liveops/mission/MissionAlert.h"
#include "liveops/mission/MissionItems.h"

using namespace engine;
using current::missions;

void MissionEntry::update() {
    if (missions().isActive()) {
        missions().checkLoginMission();
        missions().unlockMissionGroup();
    }
    showButton(missions().isActive(), [] { return MissionItem::create(); });
}

bool MissionEntry::check() {
    if (!mayOpen()) return false;
    return settleWeek() || (missions().canAutoShow() && open());
}

bool MissionEntry::open() {
    if (!mayOpen() || !missions().isActive()) return false;
    if (missions().isExpired()) return settleWeek();
    MissionAlert* const window = MissionAlert::create();
    if (!window) return false;
    missions().didAutoShow();
    save();
    show(window, [this] {
        if (!settleWeek()) resume();
    });
    return true;
}

bool MissionEntry::settleWeek() {
    if (!missions().isActive() || !missions().isExpired()) return false;
    const Vector<Reward*> rewards = missions().claimUnclaimedRewards();
    missions().checkActive();
    save();
    if (rewards.empty()) return false;
    settle(rewards, text("Mission.finished") + text("Common.UnclaimedRewards"), [this] { resume(); });
    return true;
}
