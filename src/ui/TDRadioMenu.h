#pragma once

#include "engine/menu/Menu.h"

// A menu in which one item is the current one; a tap on another makes that current and calls it. Nothing is
// pressed while the finger is down.
class TDRadioMenu : public engine::Menu {
public:
    static TDRadioMenu* create() { return engine::create<TDRadioMenu>(); }
    static TDRadioMenu* createWithArray(const engine::Vector<engine::MenuItem*>& items);
    template <class... Items>
    static TDRadioMenu* create(engine::MenuItem* first, Items*... others) {
        return createWithArray({first, others...});
    }

    engine::MenuItem* getCurrentMenuItem() const { return current_; }
    void setCurrentMenuItem(engine::MenuItem* item);  // without a call

    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;
    void onTouchMoved(engine::Touch* touch, engine::Event* event) override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
    void letGo() override;

protected:
    void childWillLeave(engine::Node* child) override;

private:
    engine::Ptr<engine::MenuItem> touched_, current_;
};
