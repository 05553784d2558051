/*
 * Keeps one item of a scrolling menu selected by letting the base handle a touch and then
 * restoring the current item's look.
 */
#include "ui/TDRadioScrollMenu.h"

#include <utility>

using namespace engine;
using namespace tandrel2d;

void TDRadioScrollMenu::setCurrentMenuItem(MenuItem* item) {
    if (const Ptr<MenuItem> before = std::exchange(current_, item)) before->unselected();
    if (item) item->selected();
}

// Only the current item looks pressed, also under the finger.
bool TDRadioScrollMenu::onTouchBegan(Touch* touch, Event* event) {
    if (!TDScrollMenu::onTouchBegan(touch, event)) return false;
    if (selectedItem_ != current_) selectedItem_->unselected();
    return true;
}

void TDRadioScrollMenu::onTouchEnded(Touch* touch, Event* event) {
    const Ptr<TDRadioScrollMenu> held = this;
    const Ptr<MenuItem> touched = selectedItem_;  // null once the menu has scrolled
    // Runs before the base ends the touch, so a callback from there already reads the new current
    // item.
    if (touched) setCurrentMenuItem(touched);
    TDScrollMenu::onTouchEnded(touch, event);
    if (current_) current_->selected();
}

void TDRadioScrollMenu::letGo() {
    TDScrollMenu::letGo();
    if (current_) current_->selected();
}

void TDRadioScrollMenu::childWillLeave(Node* child) {
    // Dropped before the base runs, so that a letGo from there can't select an item on its way
    // out.
    if (current_ == child) current_ = nullptr;
    TDScrollMenu::childWillLeave(child);
}
