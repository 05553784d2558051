#include "merge/game/MergeHintHand.h"

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "ui/Look.h"
#include "ui/MotionActions.h"
#include "ui/NodeUtil.h"
#include "ui/UISpineLoader.h"

using namespace engine;

namespace {

constexpr float kPressed = 0.8f;

constexpr Vec2 kTapLift{2.5f, -4};  // points, as below
constexpr float kTapRest = 0.84f, kTapTime = 0.2f, kTapPause = 0.6f;
constexpr float kShineStart = 0.15f;  // of the ring's movement

constexpr Vec2 kDragLift{20, -20};
constexpr float kDragRest = 0.88f;

bool isSeen(const Node* node) { return node && node->getParent() && node->isVisible(); }

template <class... Parts>
Action* together(ease::Curve curve, Parts*... parts) {
    return Ease::create(Together::create(parts...), std::move(curve));
}

}  // namespace

void MergeHintHand::tap(Node* target) {
    hide();
    if (!isSeen(target)) return;
    const Vec2 at = middleOf(target);
    if (!ring_) ring_ = put(this, UISpineLoader::sharedInstance()->getAnimation(kSpineGuideShine), {});
    if (ring_) {
        ring_->setPosition(at);
        ring_->setVisible(false);
    }
    run(at + kTapLift, kTapRest,
        Sequence::create(
            Call::create([this] { shine(); }),
            together(ease::sineOut, MoveTo::create(kTapTime, at), ScaleTo::create(kTapTime, kPressed)),
            together(ease::sineIn, MoveTo::create(kTapTime, at + kTapLift),
                     ScaleTo::create(kTapTime, kTapRest)),
            Delay::create(kTapPause)));
}

void MergeHintHand::drag(Node* from, Node* to) {
    hide();
    if (!isSeen(from) || !isSeen(to)) return;
    const Vec2 start = middleOf(from), end = middleOf(to);
    run(start + kDragLift, kDragRest, dragHand(start, end, kDragLift, kPressed, kDragRest));
}

void MergeHintHand::hide() {
    stopAllActions();  // it may still wait
    if (hand_) {
        hand_->stopAllActions();
        hand_->setVisible(false);
    }
    if (ring_) ring_->setVisible(false);
}

Vec2 MergeHintHand::middleOf(const Node* target) const {
    return convertToNodeSpace(NodeUtil::convertToWorldSpace(target));
}

void MergeHintHand::run(Vec2 at, float scale, Action* cycle) {
    if (!hand_) {
        hand_ = put(this, frame("Common/hand.png"), {}, {}, 1);
        hand_->setAnchorPoint(anchor::topLeft);  // the tip of its finger
    }
    hand_->setVisible(true);
    hand_->setPosition(at);
    hand_->setScale(scale);
    hand_->setOpacity(255);
    hand_->runAction(Repeat::create(cycle));
}

void MergeHintHand::shine() {
    if (!ring_) return;
    ring_->setVisible(true);
    ring_->setAnimation("GuideShine", false);
    ring_->setCurrentTrackProgress(kShineStart);
}
