#pragma once

#include "main/LiveEventEntry.h"

// The missions of the week on a main screen.
class MissionEntry : public LiveEventEntry {
public:
    using LiveEventEntry::LiveEventEntry;

    bool check() override;
    bool open() override;
    void update() override;

private:
    bool settleWeek();  // pays a week that is over and begins the next
};
