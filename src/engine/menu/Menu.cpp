#include "engine/menu/Menu.h"

#include <algorithm>

#include "engine/scene/Director.h"

namespace engine {
namespace {

constexpr float kRowPadding = 5;

float heightOf(const Node* item) { return item->getContentSize().height * item->getScaleY(); }

}  // namespace

Menu* Menu::create(const Vector<MenuItem*>& items) {
    Menu* menu = create();
    if (menu)
        for (MenuItem* item : items) menu->addChild(item);
    return menu;
}

bool Menu::init() {
    if (!Layer::init()) return false;
    setCascadeColorEnabled(true);
    setPosition(Director::shared().getWinSize().corner() / 2);
    listenToTouches();
    return true;
}

void Menu::setEnabled(bool enabled) {
    enabled_ = enabled;
    if (!enabled) letGo();
}

void Menu::letGo() {
    state_ = State::Waiting;
    if (const Ptr<MenuItem> item = std::exchange(selectedItem_, nullptr)) item->unselected();
}

void Menu::childWillLeave(Node* child) {
    if (selectedItem_ == child) letGo();
}

void Menu::onExit() {
    if (state_ == State::TrackingTouch) letGo();
    Layer::onExit();
}

MenuItem* Menu::getItemForTouch(const Touch* touch) {
    if (!touch) return nullptr;
    sortChildren();
    for (int i = children_.size() - 1; i >= 0; --i) {
        auto* item = dynamic_cast<MenuItem*>(children_[i]);
        if (item && item->isVisible() && item->isEnabled() && item->isHit(touch)) return item;
    }
    return nullptr;
}

bool Menu::onTouchBegan(Touch* touch, Event* event) {
    if (state_ != State::Waiting || !enabled_ || !isVisibleWithAncestors()) return false;
    const Ptr<MenuItem> item = getItemForTouch(touch);
    if (!item) return false;
    state_ = State::TrackingTouch;
    selectedItem_ = item;
    item->selected();
    return true;
}

void Menu::onTouchMoved(Touch* touch, Event* event) {
    if (state_ != State::TrackingTouch) return;
    const Ptr<MenuItem> item = getItemForTouch(touch);
    if (item == selectedItem_) return;
    const Ptr<MenuItem> left = std::exchange(selectedItem_, item);
    if (left) left->unselected();
    if (item) item->selected();
}

void Menu::onTouchEnded(Touch* touch, Event* event) {
    if (state_ != State::TrackingTouch) return;
    const Ptr<Menu> held = this;
    const Ptr<MenuItem> item = selectedItem_;
    letGo();
    if (item && enabled_ && item->isVisibleWithAncestors()) item->activate();
}

void Menu::onTouchCancelled(Touch* touch, Event* event) {
    if (state_ == State::TrackingTouch) letGo();
}

// --- Places ---

void Menu::alignItemsInColumn(float padding) {
    float height = -padding;
    for (const Node* item : children_) height += heightOf(item) + padding;
    float top = height / 2;
    for (Node* item : children_) {
        item->setPosition(0, top - heightOf(item) / 2);
        top -= heightOf(item) + padding;
    }
}

void Menu::alignItemsInRows(int length) { alignRows(std::vector<int>(children_.size(), length)); }

void Menu::alignItemsInRows(std::initializer_list<int> lengths) { alignRows(lengths); }

void Menu::alignRows(const std::vector<int>& lengths) {
    struct Row {
        int first, count;
        float height;
    };
    std::vector<Row> rows;
    float total = -kRowPadding;
    for (int first = 0; first < children_.size();) {
        const int rest = children_.size() - first;
        const int length = rows.size() < lengths.size() ? lengths[rows.size()] : rest;
        Row row{first, std::min(std::max(length, 1), rest), 0};
        for (int i = 0; i < row.count; ++i) row.height = std::max(row.height, heightOf(children_[first + i]));
        total += row.height + kRowPadding;
        first += row.count;
        rows.push_back(row);
    }

    const float width = Director::shared().getWinSize().width;
    float top = total / 2;
    for (const Row& row : rows) {
        const float step = width / (row.count + 1);
        for (int i = 0; i < row.count; ++i)
            children_[row.first + i]->setPosition(step * (i + 1) - width / 2, top - row.height / 2);
        top -= row.height + kRowPadding;
    }
}

}  // namespace engine
