#pragma once

#include "ui/MenuItemSpriteExt.h"

// A tab: one picture while off, another while on. Its owner switches it.
class RadioMenuItem : public MenuItemSpriteExt {
public:
    static RadioMenuItem* create(engine::Node* off, engine::Node* on, const Callback& callback) {
        return engine::create<RadioMenuItem>(off, on, callback);
    }
    bool init(engine::Node* off, engine::Node* on, const Callback& callback);

    virtual void switchMenuItem(bool isOn);
    bool isOn() const { return isOn_; }

private:
    using MenuItemSpriteExt::init;

    bool isOn_ = false;
    engine::Ptr<engine::Node> off_, on_;
};
