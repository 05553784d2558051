#include "restaurant/RestaurantCompleteAlert.h"

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "ui/Look.h"
#include "ui/UISpineAnimation.h"

using namespace engine;

namespace {

constexpr Size kPage{1620, 3240};
constexpr float kOver = 0.167f, kBack = 0.267f;        // past the size and back to it
constexpr float kSwell = 0.2f, kVanish = 0.167f;       // before it goes
constexpr float kAnimationAt = 0.2f, kSoundAt = 0.4f;  // of the celebration
constexpr Vec2 kFarUp{0, 335}, kDip{0, -20};           // of the hint to tap

}  // namespace

RestaurantCompleteAlert::RestaurantCompleteAlert()
    : AlertBoard({.size = kPage,
                  .perfectHeight = kPage.height,
                  .sheets = {"RestaurantLayer/RestaurantCompleteAlert/RestaurantCompleteAlert"}}) {}

bool RestaurantCompleteAlert::createView() {
    if (!AlertBoard::createView()) return false;
    content_ = put(this, group(kPage), anchor::middle);
    celebration_ = put(content_.get(), skeleton(kSpineRestaurantCompleted), anchor::middle, {}, -1);
    if (celebration_) celebration_->setVisible(false);
    put(content_.get(), picture("RestaurantLayer/Webp/RestaurantComplete/roleBg.webp"), anchor::middle);
    put(content_.get(), picture("RestaurantLayer/Webp/RestaurantComplete/mainRole.webp"), anchor::middle,
        {0, 127.6f});
    put(content_.get(), picture("RestaurantLayer/Webp/RestaurantComplete/titleBg.webp"), anchor::middle,
        {0, -283});
    put(content_.get(),
        LocalizationSprite::createWithSpriteFrameName("RestaurantCompleteAlert/Complete/Complete.png"),
        anchor::middle, {0, -250});

    tapBackground_ = put(this, picture("Common/tapToContinue_bg.webp"), anchor::middle, {0, -1280});
    tapLabel_ = put(this, tapHint(), anchor::middle, {0, -1275}, 1);
    return true;
}

void RestaurantCompleteAlert::onTouchEnded(Touch*, Event*) {
    if (!std::exchange(closesOnTouch_, false)) return;
    playEffect(kSoundButtonClick);
    dismissAlert();
}

// --- Coming ---

void RestaurantCompleteAlert::runShowAlertAction(Animation) {
    showShadowLayer(false);
    if (celebration_) runCompletedAnimation();
    content_->setScale(0);
    content_->runAction(Sequence::create(Ease::create(ScaleTo::create(kOver, 1.05f), ease::sineOut),
                                         Ease::create(ScaleTo::create(kBack, 1), ease::sineInOut),
                                         Call::create([this] { showActionDone(); })));
    dropIn(tapBackground_);
    dropIn(tapLabel_);
}

void RestaurantCompleteAlert::showActionDone() {
    AlertBoard::showActionDone();
    closesOnTouch_ = true;
}

void RestaurantCompleteAlert::runCompletedAnimation() {
    runAction(after(kAnimationAt, [this] {
        celebration_->setVisible(true);
        celebration_->setAnimation("Show", false);
        celebration_->addAnimation("Idle", true);
    }));
    delayPlayEffect(kSoundBuildCompleted, kSoundAt);
}

void RestaurantCompleteAlert::dropIn(Node* node) {
    const Vec2 place = node->getPosition();
    const float scale = node->getScale();
    node->setPosition(place + design(kFarUp));
    node->setScale(0);
    node->runAction(Sequence::create(
        Ease::create(Together::create(MoveTo::create(kOver, place + design(kDip)),
                                      ScaleTo::create(kOver, 1.1f * scale)),
                     ease::sineOut),
        Ease::create(Together::create(MoveTo::create(kBack, place), ScaleTo::create(kBack, scale)),
                     ease::sineInOut)));
}

// --- Going ---

void RestaurantCompleteAlert::runDismissAlertAction(Animation, bool) {
    content_->runAction(Sequence::create(
        Ease::create(ScaleTo::create(kSwell, 1.05f), ease::sineOut),
        Together::create(Ease::create(ScaleTo::create(kVanish, 0), ease::sineInOut), FadeTo::out(kVanish)),
        Call::create([this] { dismissActionDone(); })));
    flyOut(tapBackground_);
    flyOut(tapLabel_);
}

void RestaurantCompleteAlert::flyOut(Node* node) {
    const Vec2 place = node->getPosition();
    node->runAction(Sequence::create(
        Ease::create(Together::create(MoveTo::create(kSwell, place + design(kDip)),
                                      ScaleTo::create(kSwell, 1.1f * node->getScale())),
                     ease::sineOut),
        Together::create(Ease::create(Together::create(MoveTo::create(kVanish, place + design(kFarUp)),
                                                       ScaleTo::create(kVanish, 0)),
                                      ease::sineInOut),
                         FadeTo::out(kVanish))));
}
