#include "data/Current.h"
#include "data/events/MissionData.h"
#include "debug/Gallery.h"
#include "debug/Shelf.h"
#include "framework/date/TDDateOnline.h"
#include "liveops/mission/MissionAlert.h"
#include "liveops/mission/MissionCompletedPanel.h"
#include "liveops/mission/MissionHelpAlert.h"
#include "liveops/mission/MissionItems.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kClaimedTasks = 2;

// In the middle of a week: some tasks are paid, some are done.
MissionData& startWeek() {
    if (!TDDateOnline::isUpdated()) TDDateOnline::setServerDate(TDDate::create());
    MissionData& missions = current::missions();
    missions.active();
    missions.unlockMissionGroup();
    MissionGroup* const first = missions.getMissionGroup(1);
    first->unlock();
    int index = 0;
    for (MissionTask* const task : first->getMissions()) {
        if (index % 2 == 0) task->collect(task->getTarget());
        if (index < 2 * kClaimedTasks) missions.claimMission(task);
        ++index;
    }
    // A box that is due would open over the window.
    for (int step = 1; step <= MissionConstant::kRewardTotalCount; ++step) missions.claimReward(step);
    return missions;
}

Node* buttons() {
    startWeek();
    const auto nothing = [](Ref*) {};
    return Shelf::create()->row({MissionItem::create()}, 500)->row({MissionPanel::create(nothing)}, 500);
}

Node* banner() {
    return MissionCompletedPanel::create(startWeek().getMissionGroup(1)->getMissions().last(), 1);
}

}  // namespace

std::vector<GalleryEntry> Gallery::missions() {
    return {
        {"MissionButtons", buttons},
        {"MissionCompleted", banner},
        {"MissionHelp", MissionHelpAlert::create},
        {"Missions",
         [] {
             startWeek();
             return MissionAlert::create();
         }},
    };
}
