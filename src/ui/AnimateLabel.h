#pragma once

#include <functional>
#include <string>

#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/LabelExt.h"

// A number that can count up to a new value. Lengths are points.
class AnimateLabel : public engine::Node {
public:
    enum AnimateType : int {
        kPowerIn = 2,
        kPowerOut,
        kPowerInOut,
        kExponentialIn,
        kExponentialOut,
        kExponentialInOut,
        kSineIn,
        kSineOut,
        kSineInOut,
    };

    static AnimateLabel* createWithSpriteFrame(const std::string& text, const std::string& framePrefix);
    static AnimateLabel* createWithTTF(const std::string& text, const std::string& fontFile, float fontSize);

    std::function<void(AnimateLabel*)> finishCallback;  // after each count

    void updateLabelNumber(int number, bool animated);  // only rises are counted
    void setString(const std::string& text);
    void setPerfectWidth(float width);  // shrinks what is wider; 0 or less: no limit
    void setCharacterOffset(engine::Vec2 offset);
    void setNumberFormatting(bool groupsThousands) { groupsThousands_ = groupsThousands; }
    void setAnimateType(AnimateType type) { type_ = type; }
    void setDuration(float seconds) { duration_ = seconds; }
    void setUpdateInterval(float seconds) { interval_ = seconds; }
    void setEaseRate(float rate) { rate_ = rate; }

    // Null when the label is of the other kind.
    tandrel2d::TDLabelSpriteFrame* getLabelSpriteFrame() const { return digits_; }
    LabelExt* getLabelTTF() const { return label_; }

private:
    void init(const std::string& text, engine::Node* inner);
    void count(float seconds);
    float eased(float progress) const;
    void showNumber(int number);
    void fit();

    engine::Ptr<tandrel2d::TDLabelSpriteFrame> digits_;
    engine::Ptr<LabelExt> label_;
    std::string text_;
    bool groupsThousands_ = true;
    AnimateType type_ = kSineIn;
    float duration_ = 1.5f, interval_ = 0, rate_ = 3;
    float elapsed_ = 0, lastProgress_ = 0;
    int from_ = 0, target_ = 0, shown_ = 0;
    float perfectWidth_ = -1;
};
