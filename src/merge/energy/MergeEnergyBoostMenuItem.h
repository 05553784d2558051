#pragma once

#include "data/events/MergeEnergyBoostData.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "ui/LabelExt.h"
#include "ui/MenuItemSpriteExt.h"

// The button of the energy boost, with the time left. It hides itself while no boost runs. Minutes that a
// refill has added are shown by an action of their own.
class MergeEnergyBoostMenuItem : public MenuItemSpriteExt {
public:
    static MergeEnergyBoostMenuItem* create(const Callback& callback = nullptr);

    void prepareCollectAction(int minutes);                    // they are held back until their action
    void runCollectAction(const std::function<void()>& done);  // of all of them

    void onEnter() override;
    void onExit() override;

private:
    bool initItem(const Callback& callback);
    void updateItem(float seconds = 0);
    void updateCountdownLabel(int seconds);
    void finishCollectAction();
    void endCollecting();

    tandrel2d::TDSpriteFrameLoader sheets_;
    EnergyBoost shown_ = kEnergyBoostNone;
    engine::Ptr<LabelExt> time_;
    bool isCollecting_ = false;  // the time counts up
    int pendingSeconds_ = 0, shownSeconds_ = 0;
    // Of the action that runs. A second one ends it first.
    engine::Ptr<LabelExt> gain_;
    std::function<void()> collected_;
};
