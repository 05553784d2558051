#include "ui/ReminderNode.h"

#include <algorithm>

#include "common/Design.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kNumberFrames = "Common/Reminder/Number/";
constexpr int kHintTag = 101;
constexpr float kWidestText = 62;
constexpr float kPopTime = 0.167f, kPopScale = 1.2f;

// The hint: the disc bobs, its text grows and shakes.
constexpr float kBob = 10, kBobTime = 0.5f;
constexpr float kLean = 0.23f, kGrow = 0.13f, kStayLarge = 0.5f, kSettle = 0.14f;
constexpr float kShake = 0.1f, kTwitch = 0.04f, kTwitchBack = 0.06f;
constexpr float kHintPause = 1.5f;

Action* scaleTo(float seconds, float scale) {
    return Ease::create(ScaleTo::create(seconds, scale), ease::sineInOut);
}

Action* moveBy(float seconds, float y, ease::Curve curve) {
    return Ease::create(MoveBy::create(seconds, {0, design(y)}), std::move(curve));
}

Action* wiggle() {
    return Sequence::create(
        Ease::create(RotateTo::create(kLean, 3), ease::sineInOut), RotateTo::create(kGrow, -3),
        RotateTo::create(kShake, 3), RotateTo::create(kTwitch, -3), RotateTo::create(kTwitchBack, 3),
        RotateTo::create(kShake, -3), RotateTo::create(kShake, 3), RotateTo::create(kShake, -3),
        RotateTo::create(kSettle, 0), Delay::create(kHintPause));
}

Action* pulse() {
    return Sequence::create(Delay::create(kLean), scaleTo(kGrow, 1.1f), Delay::create(kStayLarge),
                            scaleTo(kSettle, 1), Delay::create(kHintPause));
}

void repeatHint(Node* node, Action* action) {
    Action* const hint = Repeat::create(action);
    node->runAction(hint, kHintTag);
}

}  // namespace

ReminderNode* ReminderNode::create(Style style, int number) {
    return createWith<ReminderNode>([&](ReminderNode& node) { return node.init(style, number); });
}

bool ReminderNode::init(Style style, int number) {
    style_ = style;
    number_ = number;
    updateDisplay(false);
    return true;
}

void ReminderNode::setNum(int number, bool animated) {
    setStyle(Number);
    if (number == number_) return;
    number_ = number;
    displayNumSprite(animated);
}

void ReminderNode::setStyle(Style style) {
    if (style == style_) return;
    style_ = style;
    updateDisplay(false);
}

void ReminderNode::updateDisplay(bool animated) {
    style_ == Dot ? displayDotSprite() : displayNumSprite(animated);
}

void ReminderNode::displayDotSprite() {
    stopHintAnimation();
    if (!dot_) {
        dot_ = SpriteExt::createWithSpriteFrameName("Common/Reminder/dot.png");
        dot_->setPosition(dot_->getContentSize().corner() / 2);
        addChild(dot_);
    }
    dot_->setVisible(true);
    setContentSize(dot_->getContentSize());
    if (disc_) disc_->setVisible(false);
}

void ReminderNode::createDisc() {
    disc_ = SpriteExt::createWithSpriteFrameName("Common/Reminder/bg.png");
    addChild(disc_);

    const Size size = disc_->getContentSize();
    textHolder_ = Node::create();
    textHolder_->setContentSize(size);
    textHolder_->setAnchorPoint({0.5f, 0.5f});
    textHolder_->setPosition(size.corner() / 2);
    disc_->addChild(textHolder_);

    label_ = TDLabelSpriteFrame::create("", kNumberFrames);
    label_->setCharacterOffset({design(-3), 0});
    label_->setAnchorPoint({0.5f, 0});
    textHolder_->addChild(label_);
}

void ReminderNode::displayNumSprite(bool animated) {
    if (dot_) dot_->setVisible(false);
    if (!disc_) createDisc();
    if (getContentSize() != disc_->getContentSize() || !disc_->isVisible()) {
        setContentSize(disc_->getContentSize());
        disc_->setPosition(getContentSize().corner() / 2);
    }
    disc_->setVisible(true);

    const std::string text = style_ == Number ? std::to_string(number_) : "!";
    textHolder_->stopAllActions();
    if (animated) {
        textHolder_->runAction(Sequence::create(scaleTo(kPopTime, textHolder_->getScale() * kPopScale),
                                                Call::create([this, text] { displayToString(text, true); })));
    } else {
        displayToString(text, false);
    }
    if (hintEnabled_) startHintAnimation();
}

void ReminderNode::displayToString(const std::string& text, bool animated) {
    label_->setString(text);
    const Size size = label_->getContentSize();
    label_->setPosition(textHolder_->getContentSize().width / 2,
                        (textHolder_->getContentSize().height - size.height) / 2);
    const float scale = std::min(design(kWidestText) / std::max(size.width, 1.0f), 1.0f);
    if (animated) textHolder_->runAction(scaleTo(kPopTime, scale));
    else textHolder_->setScale(scale);
}

// --- Hint ---

void ReminderNode::setHintAnimation(bool enabled) {
    if (enabled == hintEnabled_) return;
    hintEnabled_ = enabled;
    if (enabled && style_ != Dot) startHintAnimation();
    else stopHintAnimation();
}

// Three movements of 2.5 s each, so that they stay in step.
void ReminderNode::startHintAnimation() {
    if (isHinting_) return;
    isHinting_ = true;
    repeatHint(disc_, Sequence::create(moveBy(kBobTime, kBob, ease::sineInOut),
                                       moveBy(kBobTime, -kBob, ease::sineIn), Delay::create(kHintPause)));
    repeatHint(label_, Together::create(pulse(), wiggle()));
}

void ReminderNode::stopHintAnimation() {
    if (!isHinting_) return;
    isHinting_ = false;
    disc_->stopActionByTag(kHintTag);
    disc_->setPosition(getContentSize().corner() / 2);
    label_->stopActionByTag(kHintTag);
    label_->setScale(1);
    label_->setRotation(0);
}
