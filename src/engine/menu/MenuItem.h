#pragma once

#include <functional>

#include "engine/scene/Node.h"
#include "engine/text/TextNode.h"

namespace engine {

// Something that can be pressed in a menu. Its size is its touch area. The call-back gets the item itself and
// may disable, move or destroy it, its menu or the whole screen.
class MenuItem : public Node {
public:
    using Callback = std::function<void(Ref* sender)>;

    static MenuItem* create(const Callback& callback = nullptr);
    MenuItem();
    bool init() override { return initWithCallback(nullptr); }
    bool initWithCallback(const Callback& callback);

    void setCallback(const Callback& callback) { callback_ = callback; }

    virtual void selected() { selected_ = true; }
    virtual void unselected() { selected_ = false; }
    virtual void activate();  // calls back when enabled
    bool isSelected() const { return selected_; }
    bool isEnabled() const { return enabled_; }
    virtual void setEnabled(bool enabled) { enabled_ = enabled; }

private:
    Callback callback_;
    bool selected_ = false, enabled_ = true;
};

// An item with a picture for each state. Each may be any node, or missing: then the normal one is shown.
// Pictures lie behind the item's other children of the same z-order.
class SpriteItem : public MenuItem {
public:
    static SpriteItem* create(Node* normal, Node* selected = nullptr, const Callback& callback = nullptr) {
        return create(normal, selected, nullptr, callback);
    }
    static SpriteItem* create(Node* normal, Node* selected, Node* disabled,
                              const Callback& callback = nullptr);
    bool initWithImages(Node* normal, Node* selected, Node* disabled, const Callback& callback);

    Node* getNormalImage() const { return normalImage_; }
    void setNormalImage(Node* image);  // gives the item its size
    Node* getSelectedImage() const { return selectedImage_; }
    void setSelectedImage(Node* image);
    void setDisabledImage(Node* image);

    void selected() override;
    void unselected() override;
    void setEnabled(bool enabled) override;

protected:
    virtual void updateImagesVisibility();

private:
    void replaceImage(Ptr<Node>& place, Node* image);

    Ptr<Node> normalImage_, selectedImage_, disabledImage_;
};

// An item that shows a text. Its colour tints the label.
class LabelItem : public MenuItem {
public:
    // Any node that shows a text; null without one.
    static LabelItem* create(Node* label, const Callback& callback = nullptr);
    bool initWithLabel(Node* label, const Callback& callback);

    const std::string& getString() const { return dynamic_cast<const TextNode&>(*label_).getString(); }
    void setString(const std::string& text);  // the item takes the size of its text

private:
    void fit();

    Ptr<Node> label_;
};

// Shows one of several items; a press shows the next one and then calls back.
class ToggleItem : public MenuItem {
public:
    static ToggleItem* create(const Callback& callback, const Vector<MenuItem*>& items);
    bool initWithItems(const Callback& callback, const Vector<MenuItem*>& items);

    const Vector<MenuItem*>& getItems() const { return items_; }
    void addItem(MenuItem* item);
    MenuItem* getShownItem() const { return items_.at(shown_); }
    int getShownIndex() const { return shown_; }
    void setShownIndex(int index);  // without a call-back

    void selected() override;
    void unselected() override;
    void activate() override;
    void setEnabled(bool enabled) override;

private:
    void show();

    Vector<MenuItem*> items_;
    int shown_ = 0;
};

}  // namespace engine
