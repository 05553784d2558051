#pragma once

#include "data/events/MergeEnergyBoostData.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "merge/game/GuidedAlert.h"
#include "ui/UISpineAnimation.h"

// Tells about the energy boost that runs, and switches its level.
class MergeEnergyBoostAlert : public GuidedAlert {
public:
    static MergeEnergyBoostAlert* create() { return createAlert<MergeEnergyBoostAlert>(); }
    MergeEnergyBoostAlert();

    bool createView() override;

protected:
    void showActionDone() override;

private:
    void updateView(bool animated);
    void showTime();
    void updateCountdown(float seconds);  // closes the window with the boost
    void switchBoost();
    void checkGuide();

    MergeEnergyBoostData& data_;
    EnergyBoost shown_ = kEnergyBoostNone;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> time_;
    engine::Ptr<UISpineAnimation> illustration_;  // null without its files
    engine::Ptr<LocalizedLabel> info_;
    engine::Ptr<MenuItemSpriteExt> switch_;
};
