#pragma once

#include <functional>

#include "merge/energy/MergeEnergyBoostMenuItem.h"
#include "merge/energy/MergeEnergyBoostTipNode.h"

class MainLayerBoard;

// The energy boost on a main screen: its button below the energy, and the tip about what it has gained. The
// screen owns it.
class EnergyBoostEntry {
public:
    explicit EnergyBoostEntry(MainLayerBoard& screen) : screen_(screen) {}

    std::function<void()> toldCallback;  // the tip has told of a boost; the screen fills it

    MergeEnergyBoostMenuItem* createEnergyBoostItem();  // for the top bar
    void listenToBoost();                               // from the screen's entering to its exit

    MergeEnergyBoostMenuItem* getEnergyBoostItem() const {  // null without a boost
        return boostItem_->isVisible() ? boostItem_.get() : nullptr;
    }
    bool isBoostTipDue() const;  // or shown
    bool isBoostTipShown() const { return boostTip_ && boostTip_->isRunning(); }

private:
    void showEnergyBoostAction();
    void onEnergyBoostActivated(int minutes);
    void onEnergyBoostUnlocked(int unlocked);
    void onEnergyBoostDurationAdded(int added);
    void announceBoost();
    void showPendingEnergyBoostTip();
    void runEnergyBoostIconFlyAction(EnergyBoost level, engine::Vec2 from);

    MainLayerBoard& screen_;
    engine::Ptr<MergeEnergyBoostMenuItem> boostItem_;
    engine::Ptr<MergeEnergyBoostTipNode> boostTip_;  // the last one
    int boostMinutes_ = 0, addedBoostMinutes_ = 0;   // that the next one tells of
};
