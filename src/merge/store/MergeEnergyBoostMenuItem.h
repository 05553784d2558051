#pragma once

#include "data/events/MergeEnergyBoostData.h"
#include "ui/MenuItemSpriteExt.h"

// The button of the energy boost, with the time left. It hides itself while no boost runs.
class MergeEnergyBoostMenuItem : public MenuItemSpriteExt {
public:
    static MergeEnergyBoostMenuItem* create() { return nullptr; }

    void prepareCollectAction(int minutes) {}  // they are not shown before their action
    void runCollectAction(int minutes, const std::function<void()>& done) {
        if (done) done();
    }
};

// Drops into the middle of the screen and tells what the boost has gained.
class MergeEnergyBoostTipNode : public engine::Node {
public:
    // Null without minutes.
    static MergeEnergyBoostTipNode* create(EnergyBoost boost, int minutes, int extraMinutes, float scale) {
        return nullptr;
    }

    std::function<void(engine::Vec2)> onCollect;  // from where the icon flies on
    void runShowAction() {}
};
