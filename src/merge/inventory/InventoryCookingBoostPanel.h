#pragma once

#include <functional>

#include "engine/scene/Node.h"
#include "framework/sprite/TDLabelSpriteFrame.h"

// Shows the player's points of the cooking boost.
class InventoryCookingBoostPanel : public engine::Node {
public:
    static InventoryCookingBoostPanel* create() { return engine::makePooled<InventoryCookingBoostPanel>(); }
    InventoryCookingBoostPanel();
    void updatePoints();

    std::function<void()> onShowInfo;

private:
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> points_;
};
