#include "liveops/mission/MissionEntry.h"

#include "data/Current.h"
#include "data/events/MissionData.h"
#include "liveops/mission/MissionAlert.h"
#include "liveops/mission/MissionItems.h"

using namespace engine;
using current::missions;

void MissionEntry::update() {
    showButton(missions().isActive(), [] { return MissionItem::create(); });
}

bool MissionEntry::settle() {
    if (!missions().isActive() || !missions().isExpired()) return false;
    const Vector<Reward*> rewards = missions().claimUnclaimedRewards();
    missions().checkActive();
    if (rewards.empty()) return false;
    showRewards(rewards, text("Mission.finished") + text("Common.UnclaimedRewards"), [this] { resume(); });
    return true;
}

bool MissionEntry::offer() { return missions().canAutoShow() && showWindow(); }

bool MissionEntry::showWindow() {
    MissionAlert* const window = missions().isActive() ? MissionAlert::create() : nullptr;
    if (!window) return false;
    missions().didAutoShow();
    show(window, [this] {
        if (!settle()) resume();
    });
    return true;
}
