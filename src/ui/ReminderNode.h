#pragma once

#include <string>

#include "engine/scene/Node.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/SpriteExt.h"

// The badge on a button's corner: a number, an exclamation mark or a plain dot. All but the dot bob.
class ReminderNode : public engine::Node {
public:
    enum Style : int { Default = 1, Dot = 2, Number = 3 };

    static ReminderNode* create(Style style, int number);
    static ReminderNode* create(int number) { return create(Number, number); }
    static ReminderNode* createDot() { return create(Dot, 0); }
    static ReminderNode* createDefault() { return create(Default, 0); }

    void setNum(int number, bool animated);
    void setStyle(Style style);
    Style getStyle() const { return style_; }
    void updateDisplay(bool animated);
    void setHintAnimation(bool enabled);

private:
    bool init(Style style, int number);
    void displayDotSprite();
    void displayNumSprite(bool animated);
    void displayToString(const std::string& text, bool animated);
    void createDisc();
    void startHintAnimation();
    void stopHintAnimation();

    Style style_ = Default;
    int number_ = 0;
    bool hintEnabled_ = true, isHinting_ = false;
    engine::Ptr<SpriteExt> dot_, disc_;
    engine::Ptr<engine::Node> textHolder_;  // on the disc; its scale fits and pops the text
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> label_;
};
