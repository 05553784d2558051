#pragma once

#include "framework/sprite/TDSpriteFrameManager.h"
#include "main/MainMenuItem.h"
#include "merge/orders/MergeLiveOpsPanel.h"
#include "ui/CommonItems.h"

int secondsOfMissions();  // until the week ends; below 0 while the time isn't known

// The button on the home screen.
class MissionItem : public MainMenuItem {
public:
    static MissionItem* create();
};

// The panel beside the customers.
class MissionPanel : public MergeLiveOpsPanel {
public:
    static MissionPanel* create(const Callback& callback);

    void updatePanel(bool animated) override;
    engine::Vec2 getReminderPosition() override;

private:
    bool initPanel(const Callback& callback);

    tandrel2d::TDSpriteFrameLoader sheet_;
    engine::Ptr<CommonTitleItem> claim_;  // a sign, no button
};
