#pragma once

#include "main/LiveEventEntry.h"

class LeaderboardItem;

// The leaderboard on a main screen. Its rounds follow one another without an end: when the rewards of one are
// claimed, the next begins.
class LeaderboardEntry : public LiveEventEntry {
public:
    using LiveEventEntry::LiveEventEntry;

    void update() override;
    void checkAutoPopup();  // once a second: a round may end at any time

private:
    bool settle() override;
    bool offer() override;
    bool showWindow() override;
};
