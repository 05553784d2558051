#pragma once

#include <initializer_list>

#include "engine/menu/MenuItem.h"
#include "engine/scene/Layer.h"

namespace engine {

// A layer of items at free positions; one finger presses one of them. It starts in the middle of the window.
// Only `init` makes the menu listen: a subclass that runs the layer's `init` in its place brings touches by
// itself.
class Menu : public Layer {
public:
    static Menu* create() { return engine::create<Menu>(); }
    static Menu* create(const Vector<MenuItem*>& items);
    bool init() override;

    bool isEnabled() const { return enabled_; }
    void setEnabled(bool enabled);  // disabling lets go of a pressed item
    void letGo() override;          // back to waiting, with no item pressed

    bool onTouchBegan(Touch* touch, Event* event) override;
    void onTouchMoved(Touch* touch, Event* event) override;
    void onTouchEnded(Touch* touch, Event* event) override;
    void onTouchCancelled(Touch* touch, Event* event) override;
    void onExit() override;

    // Around the menu's origin, from the top down.
    void alignItemsInColumn(float padding = 5);
    void alignItemsInRows(std::initializer_list<int> lengths);  // what is left over goes into a last row
    void alignItemsInRows(int length);                          // all of one length

protected:
    enum class State { Waiting, TrackingTouch };

    // The enabled, visible item under the touch that is drawn on top, or null.
    MenuItem* getItemForTouch(const Touch* touch);
    void childWillLeave(Node* child) override;

    bool enabled_ = true;
    State state_ = State::Waiting;
    Ptr<MenuItem> selectedItem_;

private:
    void alignRows(const std::vector<int>& lengths);
};

}  // namespace engine
