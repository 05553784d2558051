#pragma once

#include "main/LiveEventEntry.h"

class IAPTransaction;

// The season on a main screen: its announcement, its window, and at its end what it still owes.
class SeasonPassEntry : public LiveEventEntry {
public:
    using LiveEventEntry::LiveEventEntry;

    void update() override;

private:
    bool settle() override;
    bool offer() override;
    bool showWindow() override;

    void finish();        // says that the season is over
    void settleSeason();  // pays
};
