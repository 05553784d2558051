#pragma once

#include "liveops/leaderboard/LeaderboardEntry.h"
#include "liveops/minimerge/MiniMergeEntry.h"
#include "liveops/mission/MissionEntry.h"
#include "liveops/pinata/PinataEntry.h"
#include "liveops/seasonpass/SeasonPassEntry.h"

// The live events on a main screen. They open by themselves in this order.
class LiveEvents {
public:
    explicit LiveEvents(MainLayerBoard& screen);

    PinataEntry pinata;
    SeasonPassEntry seasonPass;
    MissionEntry missions;
    MiniMergeEntry miniMerge;
    LeaderboardEntry leaderboard;

    void update();  // their buttons
    // Both answer true when something is shown.
    bool check();
    bool checkAgain();  // what is over, and those that may begin while the player stays
};
