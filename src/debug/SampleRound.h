#pragma once

#include <cstdint>

// A round of the leaderboard that has gone on for some days, for the gallery and tests.
struct SampleRound {
    int64_t medals = 1240;
    int stars = 0;
    int displayedStars = 0, displayedRank = 0;  // what the window has shown last
    double secondsLeft = 200000;
    int unanswered = 0;  // hundreds of his medals that the opponents answer only at the end
    bool isFinished = false;

    void begin() const;
};
