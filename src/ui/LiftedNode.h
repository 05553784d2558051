#pragma once

#include "engine/menu/Menu.h"

// A button, card or other node that stands for a while on top of everything, like in the tutorial. It keeps
// its place and size on the screen and all that it is doing, and goes back to where it came from, at the
// latest when this object goes.
class LiftedNode {
public:
    LiftedNode() = default;
    ~LiftedNode() { giveBack(); }
    LiftedNode(const LiftedNode&) = delete;
    LiftedNode& operator=(const LiftedNode&) = delete;

    void lift(engine::Node* node, engine::Node* overlay, int zOrder = 0);
    void giveBack();
    engine::Node* get() const { return node_; }  // null while nothing is lifted

private:
    engine::Ptr<engine::Node> node_, home_;
    engine::Ptr<engine::Menu> stand_;  // in the overlay, scaled and placed as the home is
    int homeZOrder_ = 0;
};
