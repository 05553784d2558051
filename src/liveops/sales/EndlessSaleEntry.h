#pragma once

#include "liveops/sales/EndlessSaleItem.h"
#include "main/LiveEventEntry.h"

// The endless sale on a main screen. Only the home screen has a button for it.
class EndlessSaleEntry : public LiveEventEntry {
public:
    using LiveEventEntry::LiveEventEntry;

    void update() override;

private:
    bool mayOpen() const override { return true; }  // its window waits until the screen is free
    bool offer() override;
    bool showWindow() override;

    bool settleSale();  // pays the steps of a sale that is over

    engine::Ptr<EndlessSaleItem> button_;
    int buttonID_ = 0;  // of the sale that it shows
};
