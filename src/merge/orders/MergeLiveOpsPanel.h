#pragma once

#include "ui/MenuItemSpriteExt.h"
#include "ui/TimerLabel.h"

enum MergeLiveOpsPanelType : int {
    kPanelNone = 0,
    kPanelMission = 1,
    kPanelPinataParty = 2,
    kPanelMiniMerge = 3,
    kPanelSeasonPass = 4,
    kPanelBuilding = 5,
    kPanelTempInventory = 6,
    kPanelFlambeMode = 7,
    kPanelLeaderboard = 8,
};

// The base of the buttons at the left end of the customers' strip, one for each live event and a few more.
// The strip makes a panel when it is first needed and then only shows and hides it.
class MergeLiveOpsPanel : public MenuItemSpriteExt {
public:
    MergeLiveOpsPanelType getPanelType() const { return type_; }

    virtual void updatePanel(bool animated) {}
    virtual void onOrderServed() {}                   // a customer got his dishes
    virtual engine::Vec2 getCollectPosition() const;  // where rewards land, in the world

    void scheduleUpdateTime();  // counts down from now on
    virtual int getRemainSeconds() { return 0; }

protected:
    bool initPanel(MergeLiveOpsPanelType type, engine::Size size,  // in design units
                   const Callback& callback);
    virtual void createTimer() {}  // fills `timerLabel_`

    engine::Ptr<TimerLabel> timerLabel_;  // null without a countdown

private:
    MergeLiveOpsPanelType type_ = kPanelNone;
};
