#pragma once

#include "main/LiveEventEntry.h"

// The mini-merge event on a main screen.
class MiniMergeEntry : public LiveEventEntry {
public:
    using LiveEventEntry::LiveEventEntry;

    void update() override;

private:
    bool settle() override;
    bool offer() override;
    bool showWindow() override;

    void end();
    void payTheRest();
};
