#include <utility>

#include "config/MergeConstant.h"
#include "framework/action/TDActions.h"
#include "merge/board/ItemMotion.h"
#include "merge/board/MergeItemNode.h"
#include "ui/Look.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kWayTag = 10001;
constexpr float kShrunken = 0.25f;  // when the picture changes
constexpr Color3 kCharging{200, 200, 200};
constexpr float kBlowUp = 0.3f;
constexpr float kTapAtOnce = 0.85f;  // an action is seen only two frames after the finger

// --- A charge: the burst, a dark moment, and the new look
constexpr float kUntilBurst = 0.05f, kDark = 0.13f, kUntilCharged = 0.07f;
constexpr float kAccelerateLead = 0.4f;

// --- "+5" out of a generator
constexpr float kCapacityFadeIn = 0.3f, kCapacityJump = 0.3f, kCapacityBounce = 0.1f;
constexpr float kCapacityHold = 0.2f, kCapacityFadeOut = 0.1f;

// --- Bubbles and locks
constexpr float kUntilBubbleBursts = 0.22f, kUntilBubbleGone = 0.6f;
constexpr float kUntilLockPops = 0.434f;

// --- How long the board waits for an item
constexpr float kChangeTime = 0.2f, kAccelerateTime = 0.25f, kCapacityTime = 0.4f;
constexpr float kBounceAwayTime = 0.267f, kShrinkAwayTime = 0.21f;

IntervalAction* shrink() { return scales({{kShrunken, 0.15f, ease::sineOut}}); }
IntervalAction* growBack() { return scales({{1.1f, 0.1f}, {1, 0.1f, ease::sineOut}}); }

// A soap bubble or the like: larger and gone.
IntervalAction* blowUp() {
    return Ease::create(Together::create(ScaleTo::create(kBlowUp, 2), FadeTo::out(kBlowUp)), ease::sineOut);
}

}  // namespace

// --- What the actions share ---

void MergeItemNode::runLater(float delay, std::function<void()> call) {
    if (delay <= 0) return call();
    runAction(after(delay, std::move(call)));
}

void MergeItemNode::runWay(Action* way) {
    stopActionByTag(kWayTag);
    way->setTag(kWayTag);
    runAction(way);
}

void MergeItemNode::restIcon() {
    iconNode_->setScale(1);
    iconNode_->setPosition(getContentSize().corner() / 2);
}

void MergeItemNode::runIconAction(float scale, Action* action) {
    iconNode_->stopAllActions();
    restIcon();
    iconNode_->setScale(scale);
    iconNode_->runAction(action);
}

// The look is new in between, also when a tap has ended the movement by then.
float MergeItemNode::runNewLookAction(Action* away, Action* back) {
    runLater(away->getDuration(), [this] { updateNode(); });
    Sequence* const way = Sequence::create(away, back);
    runIconAction(1, way);
    return way->getDuration();
}

float MergeItemNode::playBurst(int fileID, const std::string& animation, const Burst& burst) {
    UISpineAnimation* const effect =
        put(this, UISpineLoader::sharedInstance()->getAnimation(fileID), anchor::middle, {}, burst.zOrder);
    if (!effect) return 0;
    effect->setScale(burst.scale);
    if (!burst.skin.empty()) effect->setSkin(burst.skin);
    return playOnce(effect, animation, burst.wait);
}

// --- On its tile ---

void MergeItemNode::runTapAction() {
    if (itemData_->getItemLockedLevel() == kItemLocked) return;
    runIconAction(kTapAtOnce, Sequence::create(scales({{0.6f, 0.05f, ease::sineOut}}), settle(),
                                               Call::create([this] { startBubbleIdleAction(); })));
}

float MergeItemNode::runMoveAction(Vec2 target) {
    constexpr float kWay = 0.15f;
    stopBubbleIdleAction();
    runWay(Sequence::create(glide(kWay, target), Call::create([this] { startBubbleIdleAction(); })));
    return kWay;
}

float MergeItemNode::runUpgradeAction(float delay) {
    forgetCharge();
    hide(kMarkProduce);
    runLater(delay, [this] {
        runNewLookAction(shrink(), growBack());
        runLater(kUntilBurst, [this] { playBurst(kSpineItemMerge, "Merge", {.zOrder = 1, .wait = 0.2f}); });
    });
    return delay + kChangeTime;
}

// While an accelerate burst plays, the charge waits for it.
float MergeItemNode::runChargeAction() {
    const float lead = isAccelerating_ ? kAccelerateLead : 0;
    hide(kMarkEnergy);
    hide(kMarkProduce);
    tintPicture(kCharging);
    runAction(Sequence::create(Delay::create(lead + kUntilBurst), Call::create([this] {
                                   playBurst(kSpineItemMerge, "Merge", {.wait = 0.3f, .scale = 0.8f});
                               }),
                               Delay::create(kDark), Call::create([this] { tintPicture(Color3::white); }),
                               Delay::create(kUntilCharged), Call::create([this] { updateNode(); })));
    Sequence* const swing = Sequence::create(
        Delay::create(lead),
        scales({{1.2f, 0.08f, ease::sineOut}, {0.7f, 0.1f}, {1.1f, 0.1f}, {1, 0.1f, ease::sineOut}}));
    runIconAction(1, swing);
    return swing->getDuration();
}

float MergeItemNode::runChangeAction() {
    hide(kMarkProduce);
    runNewLookAction(shrink(), growBack());
    return kChangeTime;
}

float MergeItemNode::runRollbackAction() {
    hide(kMarkEnergy);
    hide(kMarkProduce);
    return runNewLookAction(scales({{0.6f, 0.05f, ease::sineOut}}), settle());
}

float MergeItemNode::runAccelerateAction() {
    isAccelerating_ = true;
    const float seconds = playBurst(kSpineItemAccelerate, "Accelerate", {.wait = 0.2f});
    runLater(seconds, [this] { isAccelerating_ = false; });
    return kAccelerateTime;
}

float MergeItemNode::runAddBoostCapacityAction(int capacity, int bubbleLevel, float delay) {
    runLater(delay, [=, this] {
        playBurst(kSpineBubbleBreakShine, "CapacityBreak", {.skin = "skin_" + std::to_string(bubbleLevel)});
        updateNode();
        floatCapacity(capacity);
    });
    return delay + kCapacityTime;
}

// "+5" jumps out of the generator, bounces and fades.
void MergeItemNode::floatCapacity(int capacity) {
    TDLabelSpriteFrame* const label =
        put(this, TDLabelSpriteFrame::create("+" + std::to_string(capacity), "MergeItem/AddCapacityNumber/"),
            anchor::middle, {0, -10}, 6);
    label->setScale(0);
    label->setOpacity(127);
    const float middle = getContentSize().height / 2;
    const auto hop = [middle](float seconds, float y, float width, float height, auto curve) {
        return Ease::create(Together::create(TDMoveY::create(seconds, middle + design(y)),
                                             ScaleTo::create(seconds, width, height)),
                            curve);
    };
    label->runAction(FadeTo::in(kCapacityFadeIn));
    label->runAction(
        Sequence::create(hop(kCapacityJump, 120, 0.9f, 1.1f, ease::sineInOut),
                         hop(kCapacityBounce, 35, 1.1f, 0.9f, ease::sineIn),
                         hop(kCapacityBounce, 60, 1, 1, ease::sineOut), Delay::create(kCapacityHold),
                         Ease::create(FadeTo::out(kCapacityFadeOut), ease::sineIn), RemoveSelf::create()));
}

// --- Bubbles and locks ---

float MergeItemNode::runUnlockBubbleAction() {
    iconNode_->stopAllActions();
    restIcon();
    if (const Ptr<Node> bubble = std::exchange(marks_[kMarkBubble], nullptr))
        bubble->runAction(Sequence::create(blowUp(), RemoveSelf::create()));
    updateNode();
    IntervalAction* const swing = settle();
    runIconAction(1, swing);
    return swing->getDuration();
}

void MergeItemNode::runBubbleDisappearAction(Vec2 position) {
    hideMarks();
    hide(kMarkBubbleTime);
    iconNode_->stopAllActions();
    restIcon();
    getPicture()->runAction(scales({{0, 0.25f, ease::sineOut}}));
    if (marks_[kMarkBubble])
        marks_[kMarkBubble]->runAction(Sequence::create(Delay::create(kUntilBubbleBursts), blowUp()));
    stopAllActions();
    setPosition(position);
    runAction(Sequence::create(Delay::create(kUntilBubbleGone), RemoveSelf::create()));
}

// Its pieces fly already: for a moment they need something that they come from.
void MergeItemNode::dropLock() {
    constexpr float kFade = 0.12f;
    if (const Ptr<Node> lock = std::exchange(marks_[kMarkLock], nullptr))
        lock->runAction(Sequence::create(Together::create(ScaleTo::create(kFade, 1.2f), FadeTo::out(kFade)),
                                         RemoveSelf::create()));
}

void MergeItemNode::runUnlockAction(float delay) {
    runLater(delay, [this] {
        dropLock();
        updateLocks();
        updatePictureLook();  // no more: a merge still shows the old level
        updateProduce();
        if (itemData_->getItemLockedLevel() != kItemLockedMergeable) return;
        const auto pop = [] {
            return Sequence::create(Delay::create(kUntilLockPops),
                                    scales({{1.15f, 0.133f, ease::sineOut}, {1, 0.133f}}));
        };
        runIconAction(0, pop());
        marks_[kMarkLock]->setScale(0);
        marks_[kMarkLock]->runAction(pop());
    });
}

void MergeItemNode::runAreaUnlockAction(float delay) {
    runLater(delay, [this] {
        dropLock();
        updateLocks();
        updateNode();
    });
}

// --- Leaving ---

void MergeItemNode::runDismissAction(Vec2 target) {
    constexpr float kWay = 0.15f;
    stopClockUpdate();
    hide(kMarkProduce);
    runIconAction(iconNode_->getScale(), shrink());
    stopAllActions();
    runAction(Sequence::create(glide(kWay, target), RemoveSelf::create()));
}

float MergeItemNode::runDestoryAction(bool isBouncing) {
    hideMarks();
    setChecked(false);
    if (isBouncing) {
        runIconAction(1, scales({{1.2f, 0.167f, ease::sineOut}, {0, 0.1f}}));
        return kBounceAwayTime;
    }
    stopAllActions();
    runIconAction(iconNode_->getScale(), scales({{0, 0.2f, ease::sineOut}}));
    return kShrinkAwayTime;
}

float MergeItemNode::runCancelAction() {
    stopAllActions();
    contentNode_->stopAllActions();
    restContent();
    IntervalAction* const swing = settle();
    runIconAction(iconNode_->getScale(), swing);
    return swing->getDuration();
}

float MergeItemNode::runSubmitOrderAction(Vec2 target, float scale) {
    constexpr float kFlight = kMergeOrderSubmitDuration;
    hideMarks();
    hide(kMarkBubble);
    hide(kMarkBubbleTime);
    setScale(1);
    runWay(Sequence::create(Together::create(Ease::create(MoveTo::create(kFlight, target), ease::inOut(1.5f)),
                                             scales({{1.6f, 0.75f * kFlight, ease::sineOut},
                                                     {scale, 0.25f * kFlight, ease::sineIn}})),
                            RemoveSelf::create()));
    return kFlight;
}
