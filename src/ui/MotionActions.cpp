/*
 * Implements actions that follow, turn, fly, circle and count, and builds shared movements out of
 * the engine's simpler ones. The classes note what they need in startWithTarget and then set the
 * node's position, rotation or text at each step from it. The functions below them either return
 * an action for the caller to run or, for floating texts, run it at once and remove the node at
 * the end.
 */
#include "ui/MotionActions.h"

#include <cmath>
#include <numbers>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/text/TextNode.h"

using namespace engine;

namespace {

// Times in seconds. The fades are shorter than the scaling they accompany.
constexpr float kGrow = 0.3f, kGrowFade = 0.2f, kShrink = 0.25f, kShrinkFade = 0.15f;
constexpr float kTipRise = 0.6f, kTipFadeIn = 0.3f, kTipHold = 0.3f, kTipFadeOut = 0.15f;
// The rise equals fade, hold and fade, 0.2 + 0.3 + 0.2 = 0.7. Change them together, or the text
// stops before it is gone or vanishes before it arrives.
constexpr float kAmountRise = 0.7f, kAmountFade = 0.2f, kAmountHold = 0.3f;
constexpr float kHandTouch = 0.3f, kHandDrag = 1, kHandPause = 0.5f;

}  // namespace

// --- FollowNode ---

bool FollowNode::init(Node* followed, bool fromAnchor, Vec2 offset) {
    followed_ = followed;
    fromAnchor_ = fromAnchor;
    offset_ = offset;
    // A null node makes init fail; step and isDone use the pointer without asking.
    return followed;
}

void FollowNode::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    // Places the node at once, so it is not drawn at its old position first.
    step(0);
}

float FollowNode::step(float) {
    const Node* const parent = getTarget()->getParent();
    if (!parent) return 0;
    // Goes through world space because the two nodes may have different parents. The offset is
    // added afterwards, in the space of the target's parent.
    const Vec2 place =
        fromAnchor_ ? parent->convertToNodeSpaceFromAnchor(followed_->convertToWorldSpaceFromAnchor({}))
                    : parent->convertToNodeSpace(followed_->convertToWorldSpace({}));
    getTarget()->setPosition(place + offset_);
    return 0;
}

bool FollowNode::isDone() const {
    return !getTarget() || !getTarget()->isRunning() || !followed_->isRunning();
}

// --- AutoRotate ---

bool AutoRotate::init(float degrees, Node* watched) {
    degrees_ = degrees;
    watched_ = watched;
    return true;
}

void AutoRotate::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    // Without this the first step would measure the way from the origin and turn the node wrongly.
    last_ = position();
}

float AutoRotate::step(float) {
    const Vec2 way = position() - last_;
    // Standing still keeps the last rotation; a zero way has no direction, and atan2 would give 0
    // for it.
    if (way == Vec2()) return 0;
    last_ = position();
    // Moving right gives 90 - 0 = 90 and moving up 90 - 90 = 0, which suits a picture pointing
    // upwards. degrees_ is subtracted for pictures drawn at another angle.
    getTarget()->setRotation(90 - std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> - degrees_);
    return 0;
}

// --- TrackingBezierAction ---

bool TrackingBezierAction::init(float duration, Vec2 control1, Vec2 control2, Node* tracked) {
    control1_ = control1;
    control2_ = control2;
    tracked_ = tracked;
    return tracked && IntervalAction::init(duration);
}

void TrackingBezierAction::startWithTarget(Node* target) {
    PathAction::startWithTarget(target);
    start_ = target->getPosition();
}

// A cubic Bezier curve measured from the start, whose own term is therefore zero. The tracked
// node's position is read anew each time, so at t = 1 the offset leads exactly to where it is
// then. At t = 0.5 the weights are 0.375, 0.375 and 0.125.
Vec3 TrackingBezierAction::offsetAt(float t) const {
    const float u = 1 - t;
    const Vec2 offset = (control1_ - start_) * (3 * t * u * u) + (control2_ - start_) * (3 * t * t * u) +
                        (tracked_->getPosition() - start_) * (t * t * t);
    return {offset.x, offset.y, 0};
}

// --- ArcByAction ---

bool ArcByAction::init(float duration, Vec2 centre, float angle) {
    centre_ = centre;
    angle_ = angle;
    return IntervalAction::init(duration);
}

void ArcByAction::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    start_ = target->getPosition() - centre_;
}

// Turns the stored start around the centre, so rounding does not add up over the steps. From (10,
// 0) beside the centre, a quarter turn ends at (0, -10), which is clockwise.
void ArcByAction::update(float progress) {
    const float sine = std::sin(angle_ * progress), cosine = std::cos(angle_ * progress);
    getTarget()->setPosition(centre_ +
                             Vec2{start_.x * cosine + start_.y * sine, start_.y * cosine - start_.x * sine});
}

// --- LabelAction ---

bool LabelAction::init(float duration, int from, int to, const std::string& suffix) {
    from_ = from;
    to_ = to;
    suffix_ = suffix;
    return IntervalAction::init(duration);
}

void LabelAction::update(float progress) {
    auto* const label = dynamic_cast<TextNode*>(getTarget());
    if (!label) return;
    // The cast cuts towards zero: from 10 to 20 at 0.55 shows 15. The end takes to_ directly, so
    // float rounding cannot leave it one short.
    const int number = progress < 1 ? from_ + static_cast<int>((to_ - from_) * progress) : to_;
    label->setString(std::to_string(number) + suffix_);
}

// The easing spans the whole cycle of 0.9 seconds, pause included. The scales are absolute and
// replace the mark's own.
Action* beckon() {
    return Repeat::create(Ease::create(
        Sequence::create(ScaleTo::create(0.35f, 1), ScaleTo::create(0.35f, 0.8f), Delay::create(0.2f)),
        ease::inOut(1.2f)));
}

// Does not reset the node: the caller sets scale and opacity to 0 beforehand. backOut overshoots
// the scale before settling on it.
Action* growIn(float scale) {
    return Together::create(Ease::create(ScaleTo::create(kGrow, scale), ease::backOut),
                            Ease::create(FadeTo::in(kGrowFade), ease::sineOut));
}

// Leaves the node in its parent, invisible; removing it is up to the caller.
Action* shrinkOut() {
    return Ease::create(Together::create(ScaleTo::create(kShrink, 0), FadeTo::out(kShrinkFade)),
                        ease::sineOut);
}

// Takes 0.6 + 0.3 + 0.15 = 1.05 seconds, then removes the tip, so the caller must not count on it
// afterwards.
void floatTip(Node* tip, float rise) {
    tip->setOpacity(0);
    tip->runAction(Sequence::create(
        Together::create(Ease::create(MoveBy::create(kTipRise, {0, rise}), ease::sineOut),
                         FadeTo::in(kTipFadeIn)),
        Delay::create(kTipHold), Ease::create(FadeTo::out(kTipFadeOut), ease::sineIn), RemoveSelf::create()));
}

void floatAmount(Node* amount, float rise) {
    amount->setOpacity(0);
    amount->runAction(Sequence::create(
        Together::create(
            MoveBy::create(kAmountRise, {0, rise}),
            Sequence::create(Ease::create(FadeTo::in(kAmountFade), ease::sineOut), Delay::create(kAmountHold),
                             Ease::create(FadeTo::out(kAmountFade), ease::sineIn))),
        RemoveSelf::create()));
}

Action* dragHand(Vec2 from, Vec2 to, Vec2 lift, float touching, float lifted) {
    // The first three steps take no time and put the hand back to lifted and invisible, so the
    // sequence can be repeated. One round lasts 0.3 + 1 + 0.3 + 0.5 = 2.1 seconds.
    return Sequence::create(
        Place::create(from + lift), ScaleTo::create(0, lifted), FadeTo::out(0),
        Ease::create(Together::create(ScaleTo::create(kHandTouch, touching), FadeTo::in(kHandTouch),
                                      MoveTo::create(kHandTouch, from)),
                     ease::sineOut),
        Ease::create(MoveTo::create(kHandDrag, to), ease::sineInOut),
        Ease::create(Together::create(FadeTo::out(kHandTouch), ScaleTo::create(kHandTouch, lifted),
                                      MoveTo::create(kHandTouch, to + lift)),
                     ease::sineIn),
        Delay::create(kHandPause));
}
