#include "framework/view/TDScrollMenu.h"

#include <utility>

#include "framework/view/TDScrollView.h"

namespace tandrel2d {

bool TDScrollMenu::init() {
    if (!Layer::init()) return false;  // the plain menu would listen and sit in the middle of the window
    ignoreAnchorForPosition(false);
    setAnchorPoint({0, 0});
    setPosition(0, 0);
    setCascadeColorEnabled(true);
    enableTouch();
    return true;
}

void TDScrollMenu::enableTouch() {
    if (!std::exchange(touchEnabled_, true)) listenToTouches(false);
}

void TDScrollMenu::disableTouch() {
    if (std::exchange(touchEnabled_, false)) stopListeningToTouches();
}

bool TDScrollMenu::onTouchBegan(engine::Touch* touch, engine::Event* event) {
    touchBegin_ = touch->getLocation();
    moved_ = false;
    for (const Node* node = getParent(); node; node = node->getParent()) {
        const auto* clip = dynamic_cast<const TDClipLayer*>(node);
        const engine::Rect window{engine::Vec2{}, node->getContentSize()};
        if (clip && clip->getClipTopBounds() && !window.contains(node->convertToNodeSpace(touchBegin_)))
            return false;
        const auto* view = dynamic_cast<const TDScrollView*>(node);
        if (view && view->isCoasting()) return false;
    }
    return Menu::onTouchBegan(touch, event);
}

void TDScrollMenu::onTouchMoved(engine::Touch* touch, engine::Event* event) {
    if (touchBegin_.distance(touch->getLocation()) >= cancelDistance_) {
        moved_ = true;
        giveUpPress();
    }
    if (!moved_ && state_ == State::TrackingTouch) Menu::onTouchMoved(touch, event);
}

void TDScrollMenu::onTouchEnded(engine::Touch* touch, engine::Event* event) {
    if (moved_ || state_ != State::TrackingTouch) onTouchCancelled(touch, event);
    else Menu::onTouchEnded(touch, event);
}

void TDScrollMenu::onTouchCancelled(engine::Touch*, engine::Event*) { letGo(); }

void TDScrollMenu::letGo() {
    Menu::letGo();
    moved_ = false;
    touchBegin_ = {};
}

void TDScrollMenu::giveUpPress() {
    if (const auto item = std::exchange(selectedItem_, nullptr)) item->unselected();
}

}  // namespace tandrel2d
