#include "engine/menu/MenuItem.h"

#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"

namespace engine {

MenuItem::MenuItem() { setAnchorPoint({0.5f, 0.5f}); }

MenuItem* MenuItem::create(const Callback& callback) {
    return createWith<MenuItem>([&](MenuItem& item) { return item.initWithCallback(callback); });
}

bool MenuItem::initWithCallback(const Callback& callback) {
    callback_ = callback;
    setCascadeColorEnabled(true);
    return true;
}

void MenuItem::activate() {
    if (!enabled_) return;
    Director::shared().events().answerTaps();
    const Ptr<MenuItem> held = this;
    if (const Callback call = callback_) call(this);
}

// --- Pictures ---

SpriteItem* SpriteItem::create(Node* normal, Node* selected, Node* disabled, const Callback& callback) {
    return createWith<SpriteItem>(
        [&](SpriteItem& item) { return item.initWithImages(normal, selected, disabled, callback); });
}

bool SpriteItem::initWithImages(Node* normal, Node* selected, Node* disabled, const Callback& callback) {
    if (!initWithCallback(callback)) return false;
    setNormalImage(normal);
    setSelectedImage(selected);
    setDisabledImage(disabled);
    return true;
}

void SpriteItem::replaceImage(Ptr<Node>& place, Node* image) {
    if (place == image) return;
    const Ptr<Node> old = std::exchange(place, image);
    if (old) detachChild(old, true);
    if (!image) return;
    image->setAnchorPoint({0, 0});
    image->setPosition(0, 0);
    attachFirst(image);
}

void SpriteItem::setNormalImage(Node* image) {
    replaceImage(normalImage_, image);
    if (image) setContentSize(image->getContentSize());
    updateImagesVisibility();
}

void SpriteItem::setSelectedImage(Node* image) {
    replaceImage(selectedImage_, image);
    updateImagesVisibility();
}

void SpriteItem::setDisabledImage(Node* image) {
    replaceImage(disabledImage_, image);
    updateImagesVisibility();
}

void SpriteItem::selected() {
    MenuItem::selected();
    updateImagesVisibility();
}

void SpriteItem::unselected() {
    MenuItem::unselected();
    updateImagesVisibility();
}

void SpriteItem::setEnabled(bool enabled) {
    MenuItem::setEnabled(enabled);
    updateImagesVisibility();
}

void SpriteItem::updateImagesVisibility() {
    Node* shown = !isEnabled() ? disabledImage_ : isSelected() ? selectedImage_ : normalImage_;
    if (!shown) shown = normalImage_;
    for (Node* image : {normalImage_.get(), selectedImage_.get(), disabledImage_.get()})
        if (image) image->setVisible(image == shown);
}

// --- Text ---

LabelItem* LabelItem::create(Node* label, const Callback& callback) {
    return createWith<LabelItem>([&](LabelItem& item) { return item.initWithLabel(label, callback); });
}

bool LabelItem::initWithLabel(Node* label, const Callback& callback) {
    if (!dynamic_cast<TextNode*>(label) || label->getParent() || !initWithCallback(callback)) return false;
    label_ = label;
    label->setAnchorPoint({0, 0});
    label->setPosition(0, 0);
    addChild(label);
    fit();
    return true;
}

void LabelItem::setString(const std::string& text) {
    dynamic_cast<TextNode&>(*label_).setString(text);
    fit();
}

void LabelItem::fit() { setContentSize(label_->getContentSize()); }

// --- Toggle ---

ToggleItem* ToggleItem::create(const Callback& callback, const Vector<MenuItem*>& items) {
    return createWith<ToggleItem>([&](ToggleItem& toggle) { return toggle.initWithItems(callback, items); });
}

bool ToggleItem::initWithItems(const Callback& callback, const Vector<MenuItem*>& items) {
    if (!initWithCallback(callback)) return false;
    for (MenuItem* item : items) addItem(item);
    return true;
}

void ToggleItem::addItem(MenuItem* item) {
    if (!item || item->getParent()) return;
    items_.append(item);
    addChild(item);
    show();
}

void ToggleItem::setShownIndex(int index) {
    if (index < 0 || index >= items_.size()) return;
    shown_ = index;
    show();
}

void ToggleItem::show() {
    MenuItem* shown = getShownItem();
    for (MenuItem* item : items_) item->setVisible(item == shown);
    if (!shown) return;
    setContentSize(shown->getContentSize());
    shown->setPosition(getContentSize().corner() / 2);
}

void ToggleItem::selected() {
    MenuItem::selected();
    if (MenuItem* shown = getShownItem()) shown->selected();
}

void ToggleItem::unselected() {
    MenuItem::unselected();
    if (MenuItem* shown = getShownItem()) shown->unselected();
}

void ToggleItem::activate() {
    if (!isEnabled()) return;
    if (!items_.empty()) setShownIndex((shown_ + 1) % items_.size());
    MenuItem::activate();
}

void ToggleItem::setEnabled(bool enabled) {
    MenuItem::setEnabled(enabled);
    for (MenuItem* item : items_) item->setEnabled(enabled);
}

}  // namespace engine
