#include "ui/RadioMenuItem.h"

#include "ui/Look.h"

using namespace engine;

bool RadioMenuItem::init(Node* off, Node* on, const Callback& callback) {
    Node* const area = Node::create();
    if (off) area->setContentSize(off->getContentSize());
    if (!initWithImages(area, nullptr, nullptr, callback)) return false;
    off_ = put(this, off, anchor::middle);
    on_ = put(this, on, anchor::middle);
    switchMenuItem(false);
    return true;
}

void RadioMenuItem::switchMenuItem(bool isOn) {
    isOn_ = isOn;
    if (!off_ || !on_) return;
    off_->setVisible(!isOn);
    on_->setVisible(isOn);
}
