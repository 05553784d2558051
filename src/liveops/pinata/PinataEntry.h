#pragma once

#include "main/LiveEventEntry.h"

// The pinata party on a main screen.
class PinataEntry : public LiveEventEntry {
public:
    using LiveEventEntry::LiveEventEntry;

    bool check() override;
    bool open() override;
    void update() override;

private:
    void end(bool complete);
    void payTheRest();
};
