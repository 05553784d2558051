#pragma once

#include "main/LiveEventEntry.h"

// The pinata party on a main screen.
class PinataEntry : public LiveEventEntry {
public:
    using LiveEventEntry::LiveEventEntry;

    void update() override;

private:
    bool settle() override;
    bool offer() override;
    bool showWindow() override;

    void end(bool complete);
    void payTheRest();
};
