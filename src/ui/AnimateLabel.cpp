#include "ui/AnimateLabel.h"

#include <algorithm>

#include "common/CommonUtil.h"
#include "common/Constants.h"

using namespace engine;
using namespace tandrel2d;

AnimateLabel* AnimateLabel::createWithSpriteFrame(const std::string& text, const std::string& prefix) {
    return createWith<AnimateLabel>([&](AnimateLabel& label) {
        label.digits_ = TDLabelSpriteFrame::create(text, prefix);
        return label.initWith(label.digits_, text);
    });
}

AnimateLabel* AnimateLabel::createWithTTF(const std::string& text, const std::string& font, float fontSize) {
    return createWith<AnimateLabel>([&](AnimateLabel& label) {
        label.label_ = LabelExt::createWithTTF(text, font, fontSize);
        return label.initWith(label.label_, text);
    });
}

bool AnimateLabel::initWith(Node* label, const std::string& text) {
    if (!label) return false;
    label->setAnchorPoint({0, 0});
    addChild(label);
    text_ = text;
    setContentSize(label->getContentSize());
    return true;
}

void AnimateLabel::updateLabelNumber(int number, bool animated) {
    if (number == target_ && isScheduled(&AnimateLabel::count)) return;  // on its way there
    unschedule(&AnimateLabel::count);
    target_ = std::max(number, 0);
    from_ = shown_;
    if (animated && from_ < target_) {
        elapsed_ = 0;
        return schedule(&AnimateLabel::count, 0);
    }
    shown_ = target_;
    showNumber();
}

// By one at least, so that a small rise ends early.
void AnimateLabel::count(float seconds) {
    elapsed_ += seconds;
    const float progress = duration_ > 0 ? std::min(elapsed_ / duration_, 1.0f) : 1;
    const float counted = (target_ - from_) * curve_(progress);
    shown_ = std::min(std::max(shown_ + 1, from_ + static_cast<int>(counted)), target_);
    if (progress == 1) shown_ = target_;
    showNumber();
    if (shown_ < target_) return;
    unschedule(&AnimateLabel::count);
    if (didFinishCallback) didFinishCallback(this);
}

void AnimateLabel::showNumber() {
    const std::string text =
        isGrouped_ ? CommonUtil::numberFormatting(shown_, kThousandsSeparator) : std::to_string(shown_);
    if (text != text_) setString(text);
}

void AnimateLabel::setString(const std::string& text) {
    text_ = text;
    if (digits_) digits_->setString(text);
    else label_->setString(text);
    setContentSize(getChildren().first()->getContentSize());
    fit();
}

void AnimateLabel::setPerfectWidth(float width) {
    perfectWidth_ = width;
    fit();
}

void AnimateLabel::fit() {
    if (perfectWidth_ > 0) setScale(std::min(perfectWidth_ / std::max(getContentSize().width, 1.0f), 1.0f));
}

void AnimateLabel::setCharacterOffset(Vec2 offset) {
    if (digits_) digits_->setCharacterOffset(offset);
}
