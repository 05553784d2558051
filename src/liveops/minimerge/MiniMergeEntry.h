#pragma once

#include "main/LiveEventEntry.h"

// The mini-merge event on a main screen.
class MiniMergeEntry : public LiveEventEntry {
public:
    using LiveEventEntry::LiveEventEntry;

    bool check() override;
    bool open() override;
    void update() override;

private:
    void end();
    void payTheRest();
};
