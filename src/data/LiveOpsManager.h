#pragma once

#include <vector>

// Brings all live events up to date: what has come begins, what is over ends.
class LiveOpsManager {
public:
    using Moment = std::vector<int>;  // what the time alone changes

    static LiveOpsManager* getInstance();

    void checkActive();
    bool checkMiniMergeActive();
    // To be asked once a second: whether a day, an event or an offer has begun or ended, or the trusted time
    // has become known. Then all that shows records is out of date. A new day's missions begin with it, and
    // dishes that are ready count.
    bool hasTimeTurned();

private:
    Moment moment_{};
};
