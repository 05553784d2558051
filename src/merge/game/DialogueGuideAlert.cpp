#include "merge/game/DialogueGuideAlert.h"

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "ui/Look.h"

using namespace engine;

namespace {

constexpr int kLines = 3;  // the last one is the second person's
constexpr Size kStage{1620, 3240};
constexpr float kMargin = 80;  // beside the bubble

// From the middle of the stage. On a wide window both people stand further apart.
constexpr Vec2 kRole1{-498, -338}, kRole2{432, -137}, kDialogue{6, -831}, kArrow{633, -1001};
constexpr Vec2 kNameTag1{-450, -600}, kNameTag2{460, -600};

constexpr float kBubbleHeight = 511, kTextMargin = 110, kTextHeight = 261, kTextRise = 25;
constexpr TextLook kName{.outline = 0xba194aff};
constexpr TextLook kText{.size = 70, .color = 0xa85034ff};

constexpr float kTypingTime = 1, kTapPause = 0.3f;
constexpr Vec2 kStep{160, 0};  // in which people come and go
constexpr float kStepTime = 0.3f, kBubbleTime = 0.35f, kBubbleStart = 0.75f;

}  // namespace

DialogueGuideAlert::DialogueGuideAlert()
    : AlertBoard(
          {.size = kStage, .perfectHeight = kStage.height, .shadow = 0, .sheets = {"GuideNode/GuideNode"}},
          None) {}

float DialogueGuideAlert::dialogueBubbleWidth() {
    const float window = Director::shared().getWinSize().width / design(alertContainerScale());
    return std::max(kBubbleWidth, window - 2 * kMargin);
}

bool DialogueGuideAlert::createView() {
    if (!AlertBoard::createView()) return false;
    const Vec2 aside{dialogueBubbleSideOffsetX(), 0};
    role1_ = put(this, picture("GuideNode/DialogueRole1.webp"), anchor::middle, kRole1 - aside);
    role2_ = put(this, picture("GuideNode/DialogueRole2.webp"), anchor::middle, kRole2 + aside);
    role2_->setScaleX(-role2_->getScaleX());
    createDialogue();
    updateDialogue();
    return true;
}

void DialogueGuideAlert::createDialogue() {
    const float width = dialogueBubbleWidth(), textWidth = width - 2 * kTextMargin;
    dialogue_ = put(this, group({}), anchor::middle, kDialogue);
    Node* const bubble = put(
        dialogue_.get(), stretched("GuideNode/dialogueBubble.png", {width, kBubbleHeight}), anchor::middle);
    text_ = put(bubble, LabelAnimated::createWithLocalizationTTF("", design(kText.size), design(textWidth)),
                anchor::left, {kTextMargin, kTextHeight / 2 + kTextRise});
    text_->setAnchorPoint(anchor::topLeft);
    applyLook(text_, kText);

    nameTag_ = put<Node>(dialogue_, frame("GuideNode/dialogueNameTag.png"), anchor::middle);
    name_ = put(nameTag_.get(), label("", kName, {400}), anchor::middle, {1, 14});
    put(dialogue_.get(), frame("GuideNode/dialogueArrow.png"), anchor::middle,
        kArrow - kDialogue + Vec2{dialogueBubbleSideOffsetX(), 0});
}

// --- Lines ---

void DialogueGuideAlert::updateDialogue() {
    const bool isSecond = index_ == kLines;
    if (isSecond) {
        runRoleMoveOut(role1_, -kStep);
        runRoleMoveIn(role2_, kStep);
    } else {
        role1_->setVisible(true);
        role2_->setVisible(false);
    }

    // The tag is mirrored, but not what stands on it.
    const Vec2 aside{dialogueBubbleSideOffsetX(), 0};
    nameTag_->setPosition(design((isSecond ? kNameTag2 + aside : kNameTag1 - aside) - kDialogue));
    nameTag_->setScaleX(isSecond ? -1 : 1);
    name_->setString(text(isSecond ? "MergeDialogueName_2" : "MergeDialogueName_1", kMergeTextFile));
    name_->setScaleX(isSecond ? -name_->getScaleY() : name_->getScaleY());

    finishTyping();
    text_->setString(text("MergeDialogueGuide_" + std::to_string(index_), kMergeTextFile));
    text_->setPerfectDimension(design(Size{dialogueBubbleWidth() - 2 * kTextMargin, kTextHeight}));
    isTyping_ = text_->getChildrenCount() > 1;
    if (isTyping_) text_->animateInTypeWriter(kTypingTime, false, [this] { isTyping_ = false; });
}

void DialogueGuideAlert::finishTyping() {
    isTyping_ = false;
    text_->stopActionsOnAllSprites();
    text_->setAllCharsScale(1);
}

void DialogueGuideAlert::onTouchEnded(Touch*, Event*) {
    if (!std::exchange(isTapEnabled_, false)) return;
    if (isTyping_) {
        finishTyping();
    } else if (index_ < kLines) {
        ++index_;
        updateDialogue();
    } else {
        return dismissAlert();
    }
    enableTapAfterDelay();
}

void DialogueGuideAlert::enableTapAfterDelay() {
    runAction(after(kTapPause, [this] { isTapEnabled_ = true; }));
}

// --- Movements ---

void DialogueGuideAlert::runRoleMoveIn(Node* role, Vec2 from) {
    const Vec2 place = role->getPosition();
    role->stopAllActions();
    role->setVisible(true);
    role->setOpacity(0);
    role->setPosition(place + design(from));
    role->runAction(Ease::create(Together::create(FadeTo::in(kStepTime), MoveTo::create(kStepTime, place)),
                                 ease::sineInOut));
}

void DialogueGuideAlert::runRoleMoveOut(Node* role, Vec2 to) {
    role->stopAllActions();
    role->setVisible(true);
    role->setOpacity(255);
    role->runAction(Sequence::create(
        Ease::create(Together::create(FadeTo::out(kStepTime), MoveBy::create(kStepTime, design(to))),
                     ease::sineOut),
        Show::hide()));
}

void DialogueGuideAlert::runShowAlertAction(Animation) {
    runRoleMoveIn(role1_, -kStep);
    dialogue_->setScale(kBubbleStart);
    dialogue_->setOpacity(0);
    dialogue_->runAction(
        Sequence::create(Together::create(Ease::create(FadeTo::in(kBubbleTime), ease::sineOut),
                                          Ease::create(ScaleTo::create(kBubbleTime, 1), ease::backOut)),
                         Call::create([this] { showActionDone(); })));
}

void DialogueGuideAlert::showActionDone() {
    AlertBoard::showActionDone();
    isTapEnabled_ = true;
}
