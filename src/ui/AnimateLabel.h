#pragma once

#include <functional>
#include <string>

#include "engine/action/Easing.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/LabelExt.h"

// A number that counts up to its new value. Lengths are points.
class AnimateLabel : public engine::Node {
public:
    static AnimateLabel* createWithSpriteFrame(const std::string& text, const std::string& prefix);
    static AnimateLabel* createWithTTF(const std::string& text, const std::string& font, float fontSize);

    std::function<void(AnimateLabel*)> didFinishCallback;  // of counting

    // Only a rise is counted; anything else is shown at once. Below 0 is 0.
    void updateLabelNumber(int number, bool animated);
    void setString(const std::string& text);

    void setAnimateType(engine::ease::Curve curve) { curve_ = std::move(curve); }
    void setDuration(float seconds) { duration_ = seconds; }
    void setNumberFormatting(bool grouped) { isGrouped_ = grouped; }  // 1 234 567
    void setPerfectWidth(float width);                                // shrinks what is wider; 0: no limit
    void setCharacterOffset(engine::Vec2 offset);

    // Null when it is of the other kind.
    tandrel2d::TDLabelSpriteFrame* getLabelSpriteFrame() const { return digits_; }
    LabelExt* getLabelTTF() const { return label_; }

private:
    bool initWith(engine::Node* label, const std::string& text);
    void count(float seconds);
    void showNumber();
    void fit();

    engine::Ptr<tandrel2d::TDLabelSpriteFrame> digits_;
    engine::Ptr<LabelExt> label_;
    std::string text_;
    engine::ease::Curve curve_ = engine::ease::sineIn;
    float duration_ = 1.5f, elapsed_ = 0;
    int from_ = 0, target_ = 0, shown_ = 0;
    bool isGrouped_ = true;
    float perfectWidth_ = -1;
};
