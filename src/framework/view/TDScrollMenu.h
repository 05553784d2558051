#pragma once

#include "engine/menu/Menu.h"

namespace tandrel2d {

// A menu inside scrolled content: refuses touches outside any clipping ancestor and those that only stop a
// coasting view, gives a press up once the finger has travelled, and lets the view behind it scroll with the
// same touch.
class TDScrollMenu : public engine::Menu {
public:
    static TDScrollMenu* create() { return engine::create<TDScrollMenu>(); }
    bool init() override;

    void setMoveToCancenl(float distance) { cancelDistance_ = distance; }
    void enableTouch();
    void disableTouch();

    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;
    void onTouchMoved(engine::Touch* touch, engine::Event* event) override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
    void onTouchCancelled(engine::Touch* touch, engine::Event* event) override;
    void letGo() override;

private:
    void giveUpPress();

    bool touchEnabled_ = false;
    float cancelDistance_ = 5;
    engine::Vec2 touchBegin_;
    bool moved_ = false;
};

}  // namespace tandrel2d
