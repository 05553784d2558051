#pragma once

#include <functional>

#include "engine/scene/Node.h"

// Shows the player's points of the cooking boost.
class InventoryCookingBoostPanel : public engine::Node {
public:
    static InventoryCookingBoostPanel* create() { return engine::makePooled<InventoryCookingBoostPanel>(); }
    InventoryCookingBoostPanel();

    std::function<void()> onShowInfo;
};
