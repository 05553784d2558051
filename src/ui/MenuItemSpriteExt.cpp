/*
 * Makes menu items with a picture and a title for each state, which shrink under the finger and
 * can bounce, wiggle and carry a badge. The create overloads lead to initWithTitle or
 * initWithScale9Sprite, and both hand the pictures to the base class. Three movements, for
 * pressing, bouncing and reminding, change the same scale and are kept apart by their tags. They
 * are all measured from originalScale_, so a new scale at rest has to go through setOriginalScale.
 * A press stops all three, and the end of the release starts the two lasting ones again.
 */
#include "ui/MenuItemSpriteExt.h"

#include <algorithm>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/base/Log.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Program.h"
#include "ui/Scale9SpriteExt.h"
#include "ui/SpriteExt.h"

using namespace engine;

namespace {

// The numbers only need to differ from the tags of other actions that run on the same item.
enum ActionTag { kBounceTag = 6790, kRemindTag, kZoomTag };

constexpr Color3 kPressedTint{205, 205, 205};
constexpr int kReminderZOrder = 100;
constexpr float kPressTime = 0.1f;
constexpr float kPressAtOnce = 0.4f;  // of the shrinking: an action is seen only two frames after the finger
constexpr float kRemindPause = 2;
constexpr float kPopUp = 0.4f, kFadeIn = 0.3f, kVanish = 0.2f;

struct Step {
    float seconds, x, y;
};

// After the release: past the size at rest and back, in shares of the pressed shrinking.
constexpr Step kRelease[] = {
    {0.1f, 1.5f, 1.5f}, {0.08f, -0.75f, -0.75f}, {0.06f, 0.35f, 0.35f}, {0.04f, 0, 0}};

constexpr Step kWiggle[] = {
    {0.2f, 0.85f, 1.15f},   {0.175f, 1.125f, 0.875f}, {0.15f, 0.9f, 1.1f}, {0.15f, 1.075f, 0.925f},
    {0.125f, 0.95f, 1.05f}, {0.125f, 1.025f, 0.975f}, {0.1f, 1, 1}};

SpriteExt* spriteOf(const std::string& frame) { return SpriteExt::createWithSpriteFrameName(frame); }

// Null when there is no such frame.
Node* stretched(const std::string& frame, float width) {
    if (FrameCache::shared().find(frame)) return Scale9SpriteExt::createStretched(frame, {width, 0});
    // An empty name means that no picture is wanted, so it isn't logged.
    if (!frame.empty()) logOnce("Missing frame: " + frame);
    return nullptr;
}

Node* greyed(Node* picture) {
    // Only sprites can be greyed here; null and other nodes pass through unchanged.
    if (auto* const sprite = dynamic_cast<Sprite*>(picture)) sprite->setProgram(Program::grey());
    return picture;
}

Action* tagged(Action* action, ActionTag tag) {
    action->setTag(tag);
    return action;
}

// Whatever neither shrinks nor has a pressed picture gets darker under the finger.
bool darkensWhenPressed(const MenuItemSpriteExt& item) {
    return !item.getSelectedImage() && (!item.getZoomActionEnable() || item.getSelectedScaleOffset() == 0);
}

}  // namespace

// --- Creation ---

MenuItemSpriteExt* MenuItemSpriteExt::create(Node* normal, Node* selected, Node* disabled,
                                             const Callback& callback) {
    return createWithTitle(normal, selected, disabled, nullptr, nullptr, nullptr, callback);
}

MenuItemSpriteExt* MenuItemSpriteExt::create(Node* normal, Node* selected, const Callback& callback) {
    return create(normal, selected, nullptr, callback);
}

MenuItemSpriteExt* MenuItemSpriteExt::create(const std::string& normalFrame, const std::string& selectedFrame,
                                             const Callback& callback) {
    return create(spriteOf(normalFrame), spriteOf(selectedFrame), nullptr, callback);
}

MenuItemSpriteExt* MenuItemSpriteExt::create(const std::string& normalFrame, const std::string& selectedFrame,
                                             const std::string& disabledFrame, const Callback& callback) {
    return create(spriteOf(normalFrame), spriteOf(selectedFrame), spriteOf(disabledFrame), callback);
}

MenuItemSpriteExt* MenuItemSpriteExt::create(const std::string& frame, const Callback& callback,
                                             const Size& minimum) {
    return create(spriteOf(frame), callback, minimum);
}

MenuItemSpriteExt* MenuItemSpriteExt::create(Node* picture, const Callback& callback, const Size& minimum) {
    // The picture may not be null, as its size is read at once.
    const Size own = picture->getContentSize();
    // The holder gives a small picture a larger area to tap: one of 60 x 40 with a minimum of 100
    // x 100 lies in the middle of 100 x 100. A larger picture keeps its size.
    Node* const holder = Node::create();
    // The tint of a press is set on the item, so the holder has to pass colours on to the picture
    // inside.
    holder->setCascadeColorEnabled(true);
    holder->setContentSize({std::max(own.width, minimum.width), std::max(own.height, minimum.height)});
    picture->setAnchorPoint({0.5f, 0.5f});
    picture->setPosition(holder->getContentSize().corner() / 2);
    holder->addChild(picture);
    return create(holder, nullptr, nullptr, callback);
}

MenuItemSpriteExt* MenuItemSpriteExt::createWithTitle(Node* normal, Node* normalTitle,
                                                      const Callback& callback) {
    return createWithTitle(normal, nullptr, nullptr, normalTitle, nullptr, nullptr, callback);
}

MenuItemSpriteExt* MenuItemSpriteExt::createWithTitle(Node* normal, Node* selected, Node* normalTitle,
                                                      Node* selectedTitle, const Callback& callback) {
    return createWithTitle(normal, selected, nullptr, normalTitle, selectedTitle, nullptr, callback);
}

// The other overloads that take nodes or frame names end here; null stands for a picture or title
// that isn't given.
MenuItemSpriteExt* MenuItemSpriteExt::createWithTitle(Node* normal, Node* selected, Node* disabled,
                                                      Node* normalTitle, Node* selectedTitle,
                                                      Node* disabledTitle, const Callback& callback) {
    return createWith<MenuItemSpriteExt>([&](MenuItemSpriteExt& item) {
        return item.initWithTitle(normal, selected, disabled, normalTitle, selectedTitle, disabledTitle,
                                  callback);
    });
}

// The second name is a title, while in create() with two names it is the selected picture.
MenuItemSpriteExt* MenuItemSpriteExt::createWithTitle(const std::string& frame, const std::string& titleFrame,
                                                      const Callback& callback) {
    return createWithTitle(spriteOf(frame), spriteOf(titleFrame), callback);
}

MenuItemSpriteExt* MenuItemSpriteExt::createWithTitle(const std::string& normalFrame,
                                                      const std::string& selectedFrame,
                                                      const std::string& normalTitleFrame,
                                                      const std::string& selectedTitleFrame,
                                                      const Callback& callback) {
    return createWithTitle(spriteOf(normalFrame), spriteOf(selectedFrame), spriteOf(normalTitleFrame),
                           spriteOf(selectedTitleFrame), callback);
}

MenuItemSpriteExt* MenuItemSpriteExt::createWithTitle(
    const std::string& normalFrame, const std::string& selectedFrame, const std::string& disabledFrame,
    const std::string& normalTitleFrame, const std::string& selectedTitleFrame,
    const std::string& disabledTitleFrame, const Callback& callback) {
    return createWithTitle(spriteOf(normalFrame), spriteOf(selectedFrame), spriteOf(disabledFrame),
                           spriteOf(normalTitleFrame), spriteOf(selectedTitleFrame),
                           spriteOf(disabledTitleFrame), callback);
}

MenuItemSpriteExt* MenuItemSpriteExt::createWithScale9Sprite(const std::string& normalFrame,
                                                             const std::string& selectedFrame,
                                                             const std::string& disabledFrame, float width,
                                                             const Callback& callback) {
    return createWith<MenuItemSpriteExt>([&](MenuItemSpriteExt& item) {
        return item.initWithScale9Sprite(normalFrame, selectedFrame, disabledFrame, width, callback);
    });
}

bool MenuItemSpriteExt::initWithTitle(Node* normal, Node* selected, Node* disabled, Node* normalTitle,
                                      Node* selectedTitle, Node* disabledTitle, const Callback& callback) {
    // The pictures come first, because titles are placed in the middle of the item's content size.
    if (!initWithImages(normal, selected, disabled, callback)) return false;
    setNormalTitle(normalTitle);
    setSelectedTitle(selectedTitle);
    setDisabledTitle(disabledTitle);
    return true;
}

bool MenuItemSpriteExt::initWithScale9Sprite(const std::string& normalFrame, const std::string& selectedFrame,
                                             const std::string& disabledFrame, float width,
                                             const Callback& callback) {
    // Without a disabled frame a second copy of the normal picture is greyed. It has to be a node
    // of its own, since the program would otherwise grey the normal picture too.
    Node* const disabled =
        disabledFrame.empty() ? greyed(stretched(normalFrame, width)) : stretched(disabledFrame, width);
    return initWithImages(stretched(normalFrame, width), stretched(selectedFrame, width), disabled, callback);
}

// --- Titles ---

void MenuItemSpriteExt::replaceTitle(Ptr<Node>& place, Node* title) {
    // Setting the same title again must stop here, or it would be taken off its parent as the old
    // one.
    if (place == title) return;
    // The old title is held until it has left the item; place is one of the three title members
    // and already has its new value, which may be null.
    const Ptr<Node> old = std::exchange(place, title);
    if (old) old->removeFromParent();
    if (title) {
        title->setAnchorPoint({0.5f, 0.5f});
        placeTitle(title);
        addChild(title);
    }
    updateTitlesVisibility();
}

void MenuItemSpriteExt::placeTitle(Node* title) {
    // Reads the content size at this moment; if that changes later, the titles have to be placed
    // again.
    if (title) title->setPosition(getContentSize().corner() / 2 + titlePositionOffset_);
}

void MenuItemSpriteExt::setTitlePositionOffset(Vec2 offset) {
    titlePositionOffset_ = offset;
    placeTitle(normalTitle_);
    placeTitle(selectedTitle_);
    placeTitle(disabledTitle_);
}

void MenuItemSpriteExt::updateTitlesVisibility() {
    // Disabled goes before selected. A state without a title of its own falls back to the normal
    // one, so a button with a single title shows it in every state.
    Node* shown = !isEnabled() ? disabledTitle_ : isSelected() ? selectedTitle_ : normalTitle_;
    if (!shown) shown = normalTitle_;
    for (Node* const title : {normalTitle_.get(), selectedTitle_.get(), disabledTitle_.get()})
        if (title) title->setVisible(title == shown);
}

void MenuItemSpriteExt::updateImagesVisibility() {
    // The titles follow in the same call, so picture and title change state together.
    SpriteItem::updateImagesVisibility();
    updateTitlesVisibility();
}

// --- Pressing ---

void MenuItemSpriteExt::selected() {
    SpriteItem::selected();
    if (darkensWhenPressed(*this)) setColor(kPressedTint);
    if (!zoomActionEnable_) return;
    // The movements all set the scale, so one left running would pull against the shrinking.
    for (const int tag : {kBounceTag, kRemindTag, kZoomTag}) stopActionByTag(tag);
    // With a scale at rest of 1 and an offset of 0.1 the item jumps to 0.96 and then shrinks to
    // 0.9 within kPressTime.
    setScale(originalScale_ * (1 - selectedScaleOffset_ * kPressAtOnce));
    runAction(tagged(ScaleTo::create(kPressTime, originalScale_ * (1 - selectedScaleOffset_)), kZoomTag));
}

void MenuItemSpriteExt::unselected() {
    SpriteItem::unselected();
    if (darkensWhenPressed(*this)) setColor(Color3::white);
    if (!zoomActionEnable_) return;
    stopActionByTag(kBounceTag);
    stopActionByTag(kZoomTag);
    Vector<Action*> steps;
    // With the same numbers the release goes through 1.15, 0.925 and 1.035 back to 1, in 0.28
    // seconds.
    for (const Step& step : kRelease)
        steps.append(ScaleTo::create(step.seconds, originalScale_ * (1 + selectedScaleOffset_ * step.x)));
    // The lasting movements wait for the end of the release. Both check their own switch, so this
    // is right even when neither is wanted. The action runs on the item itself, which is why it
    // may capture this.
    steps.append(Call::create([this] {
        runBounceAction();
        runRemindAction();
    }));
    runAction(tagged(Sequence::create(steps), kZoomTag));
}

void MenuItemSpriteExt::setEnabled(bool enabled) {
    // The same value again is ignored, so the base class does its work only on a real change.
    if (enabled != isEnabled()) SpriteItem::setEnabled(enabled);
}

void MenuItemSpriteExt::onEnter() {
    SpriteItem::onEnter();
    // May be called on each entry: runBounceAction does nothing while a bounce is already there.
    runBounceAction();
}

void MenuItemSpriteExt::setOriginalScale(float scale) {
    originalScale_ = scale;
    // Stopping a release also drops its final call, so the movements are started directly below.
    for (const int tag : {kBounceTag, kRemindTag, kZoomTag}) stopActionByTag(tag);
    setScale(scale);
    runBounceAction();  // anew: both move around the scale at rest
    runRemindAction();
}

void MenuItemSpriteExt::resetScale() {
    // Only the press or release is stopped. A bounce or reminder goes on and sets the scale again,
    // so switch it off first if the item has to stand still.
    stopActionByTag(kZoomTag);
    setScale(originalScale_);
}

// --- Coming and going ---

void MenuItemSpriteExt::showAction(float delay) {
    // The bounce is off while the item pops up, as both change the scale, and comes back at the
    // end. Until then getRepeatBonuceAction() answers false.
    const bool bounces = getRepeatBonuceAction();
    setRepeatBonuceAction(false);
    setOpacity(0);
    // Has to follow setRepeatBonuceAction(false), which puts the scale back to the one at rest.
    setScale(0);
    runAction(Sequence::create(
        Delay::create(delay),
        Together::create(Ease::create(ScaleTo::create(kPopUp, getOriginalScale()), ease::backOut),
                         Ease::create(FadeTo::in(kFadeIn), ease::sineOut)),
        Call::create([this, bounces] { setRepeatBonuceAction(bounces); })));
}

void MenuItemSpriteExt::hiddenAction(float) {
    // The bounce stays switched off afterwards. The item ends invisible, with a scale and an
    // opacity of 0.
    setRepeatBonuceAction(false);
    resetScale();
    runAction(Sequence::create(
        Ease::create(Together::create(ScaleTo::create(kVanish, 0), FadeTo::out(kVanish)), ease::sineIn),
        Show::hide()));
}

// --- Asking for attention ---

void MenuItemSpriteExt::runBounceAction() {
    // Nothing starts under the finger, when switched off or when already running, so callers
    // needn't check. A refused start during a press is made up for at the end of the release.
    if (isSelected() || !repeatBounceAction_ || getActionByTag(kBounceTag)) return;
    const float low = originalScale_ * (1 - bounceActionOffset_);
    const float high = originalScale_ * (1 + bounceActionOffset_);
    const auto breathe = [this](float x, float y) {
        return Ease::create(ScaleTo::create(bounceActionTime_, x, y), ease::sineInOut);
    };
    // With a rest of 1 and an offset of 0.05 it goes to 0.95 x 1.05 and then to 1.05 x 0.95. One
    // round lasts twice bounceActionTime_.
    runAction(tagged(Repeat::create(Sequence::create(breathe(low, high), breathe(high, low))), kBounceTag));
}

void MenuItemSpriteExt::runRemindAction() {
    if (isSelected() || !repeatRemindAction_ || getActionByTag(kRemindTag)) return;
    // Each round begins with the pause, so the first wiggle comes two seconds after the start.
    Vector<Action*> steps{Delay::create(kRemindPause)};
    for (const Step& step : kWiggle)
        steps.append(ScaleTo::create(step.seconds, originalScale_ * step.x, originalScale_ * step.y));
    runAction(tagged(Repeat::create(Sequence::create(steps)), kRemindTag));
}

void MenuItemSpriteExt::setRepeatBonuceAction(bool repeats) {
    repeatBounceAction_ = repeats;
    if (repeats) return runBounceAction();
    // The bounce may stop in mid-breath, so the scale is put back. This happens even if it was off
    // before, unlike in setRepeatRemindAction.
    stopActionByTag(kBounceTag);
    setScale(originalScale_);
}

void MenuItemSpriteExt::setRepeatRemindAction(bool repeats) {
    // The same value again must not restart the round, or frequent calls would keep it in its
    // opening pause.
    if (repeats == repeatRemindAction_) return;
    repeatRemindAction_ = repeats;
    stopActionByTag(kRemindTag);
    setScale(originalScale_);
    runRemindAction();
}

// --- Badge ---

ReminderNode* MenuItemSpriteExt::reminder(ReminderNode::Style style) {
    // The badge is made at its first use and then kept. Place and style are set on each call, so
    // one badge serves all styles and follows a changed position.
    if (!reminder_) {
        reminder_ = ReminderNode::create(style, 0);
        reminder_->setAnchorPoint({0.5f, 0.5f});
        reminder_->setScale(getReminderScale());
        addChild(reminder_, kReminderZOrder);
    }
    reminder_->setPosition(getReminderPosition());
    reminder_->setStyle(style);
    reminder_->setVisible(true);
    return reminder_;
}

void MenuItemSpriteExt::showReminder(int number) {
    // Zero and negative numbers hide the badge instead of showing them.
    if (number < 1) return hiddenReminder();
    reminder(ReminderNode::Number)->setNum(number, false);
}

void MenuItemSpriteExt::showReminder() { reminder(ReminderNode::Default); }

void MenuItemSpriteExt::showDotReminder() { reminder(ReminderNode::Dot); }

void MenuItemSpriteExt::hiddenReminder() {
    // The badge stays a child and is shown again by reminder(); before its first use there is
    // nothing to hide.
    if (reminder_) reminder_->setVisible(false);
}
