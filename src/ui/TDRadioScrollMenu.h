/*
 * Adds a current item to the scrolling menu and overrides the touch steps so that this item keeps
 * its selected look.
 */
#pragma once

#include "framework/view/TDScrollMenu.h"

// A scrolling menu in which one item is the current one.
class TDRadioScrollMenu : public tandrel2d::TDScrollMenu {
public:
    static TDRadioScrollMenu* create() { return engine::create<TDRadioScrollMenu>(); }

    engine::MenuItem* getCurrentMenuItem() const { return current_; }
    void setCurrentMenuItem(engine::MenuItem* item);

    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
    void letGo() override;

protected:
    void childWillLeave(engine::Node* child) override;

private:
    // Null until an item is picked, and again once that item leaves the menu.
    engine::Ptr<engine::MenuItem> current_;
};
