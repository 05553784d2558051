#pragma once

// Brings all live events up to date: what has come begins, what is over ends.
class LiveOpsManager {
public:
    static LiveOpsManager* getInstance();

    void checkActive();
    bool checkMiniMergeActive();
};
