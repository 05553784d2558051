#pragma once

#include "main/LiveEventEntry.h"

// The missions of the week on a main screen.
class MissionEntry : public LiveEventEntry {
public:
    using LiveEventEntry::LiveEventEntry;

    void update() override;

private:
    bool settle() override;
    bool offer() override;
    bool showWindow() override;
};
