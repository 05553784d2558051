/*
 * Tracks the item under the finger without changing its look, and on release makes it current and
 * activates it, unless it was current already.
 */
#include "ui/TDRadioMenu.h"

using namespace engine;

TDRadioMenu* TDRadioMenu::createWithArray(const Vector<MenuItem*>& items) {
    return createWith<TDRadioMenu>([&](TDRadioMenu& menu) {
        if (!menu.init()) return false;
        for (MenuItem* const item : items) menu.addChild(item);
        return true;
    });
}

void TDRadioMenu::setCurrentMenuItem(MenuItem* item) {
    // The old item is swapped out and held before it is deselected; setting the same item again
    // ends with it selected.
    if (const Ptr<MenuItem> before = std::exchange(current_, item)) before->unselected();
    if (item) item->selected();
}

bool TDRadioMenu::onTouchBegan(Touch* touch, Event*) {
    if (state_ != State::Waiting || !isEnabled() || !isVisibleWithAncestors()) return false;
    touched_ = getItemForTouch(touch);
    if (!touched_) return false;
    state_ = State::TrackingTouch;
    return true;
}

void TDRadioMenu::onTouchMoved(Touch* touch, Event*) {
    if (state_ == State::TrackingTouch) touched_ = getItemForTouch(touch);
}

void TDRadioMenu::onTouchEnded(Touch*, Event*) {
    if (state_ != State::TrackingTouch) return;
    // The call in activate may release this menu or the item, so both are held until the end.
    const Ptr<TDRadioMenu> held = this;
    const Ptr<MenuItem> item = touched_;
    letGo();
    if (!item || item == current_) return;
    if (current_) current_->unselected();
    current_ = item;
    item->activate();
    // The call may have picked another item or removed this one.
    if (current_ == item) item->selected();
}

void TDRadioMenu::letGo() {
    Menu::letGo();
    touched_ = nullptr;
}

void TDRadioMenu::childWillLeave(Node* child) {
    if (current_ == child) current_ = nullptr;
    if (touched_ == child) touched_ = nullptr;
    Menu::childWillLeave(child);
}
