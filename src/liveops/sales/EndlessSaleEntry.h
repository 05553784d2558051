#pragma once

#include "liveops/sales/EndlessSaleItem.h"
#include "main/LiveEventEntry.h"

// The endless sale on a main screen. Only the home screen has a button for it.
class EndlessSaleEntry : public LiveEventEntry {
public:
    using LiveEventEntry::LiveEventEntry;

    bool check() override;
    bool open() override;
    void update() override;

private:
    bool settleSale();  // pays the steps of a sale that is over

    engine::Ptr<EndlessSaleItem> button_;
    int buttonID_ = 0;  // of the sale that it shows
};
