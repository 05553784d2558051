#pragma once

#include "ui/MenuItemSpriteExt.h"

// Stands before the customers when no more will come: the next ones wait for the restaurant, to which a tap
// leads, or the level has no more orders.
class MergeOrderLockPanel : public MenuItemSpriteExt {
public:
    static MergeOrderLockPanel* create(int buildTimes, bool isFinished, const Callback& callback);

private:
    bool initPanel(int buildTimes, bool isFinished, const Callback& callback);
    void createIcon();
    void createBuildTimes(int buildTimes);
};
