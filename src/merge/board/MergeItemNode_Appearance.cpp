#include "config/MergeConfig.h"
#include "merge/board/ItemMotion.h"
#include "merge/board/MergeItemNode.h"

using namespace engine;

namespace {

// Hint loops of the content and the lock, and their way back to rest.
constexpr int kHintTag = 20000, kHintEndTag = 20001;

// How far the path from a generator bows out: in tiles, for each tile of distance.
constexpr float kBow = 0.2f;

constexpr float kGlowFade = 0.2f;

float tileSize() { return MergeConfig::shareInstance()->getTileSize(); }

// Three times, then a pause, for ever.
Action* hintLoop(IntervalAction* once) {
    constexpr int kTimes = 3;
    constexpr float kPause = 2;
    Action* const loop =
        Repeat::create(Sequence::create(Repeat::create(once, kTimes), Delay::create(kPause)));
    loop->setTag(kHintTag);
    return loop;
}

Action* pulse() { return hintLoop(scales({{1.2f, 0.5f, ease::sineOut}, {1, 0.5f, ease::sineOut}})); }

IntervalAction* lean(Vec2 place, float scale) {
    constexpr float kHalf = 0.5f;
    return Ease::create(Together::create(MoveTo::create(kHalf, place), ScaleTo::create(kHalf, scale)),
                        ease::sineOut);
}

}  // namespace

// --- How it comes ---

void MergeItemNode::playCreation(bool isSuper) {
    playBurst(kSpineItemCreate, isSuper ? "SuperCreate" : "Create", {.zOrder = 1, .wait = 0.2f});
}

// Out of the generator it rises first, or goes aside first, so that it seems to be thrown.
float MergeItemNode::runProduceAction(const MergeTilePos* source, Vec2 from, Vec2 to, float delay) {
    constexpr float kFlight = 0.5f;
    if (!source) return 0;
    const float bow = kBow * tileSize();
    const Vec2 aside{bow * std::abs(source->getCol() - getCol()) * (to.x > from.x ? 1 : -1), 0};
    const Vec2 up{0, bow * std::abs(source->getRow() - getRow())};
    const BezierPath path =
        to.y > from.y ? BezierPath{from + up, to - aside, to} : BezierPath{from + aside, to + up, to};
    setPosition(from);
    runIconAction(0, Sequence::create(Delay::create(delay),
                                      scales({{1.5f, 0.3f, ease::sineOut},
                                              {0.75f, 0.2f, ease::sineOut},
                                              {1.1f, 0.15f},
                                              {1, 0.1f, ease::sineOut}}),
                                      Call::create([this] { startBubbleIdleAction(); })));
    runWay(Sequence::create(Delay::create(delay), BezierTo::create(kFlight, path),
                            Call::create([this] { playCreation(false); })));
    return delay + kFlight;
}

float MergeItemNode::runProduceAction(float delay) {
    IntervalAction* const swing = settle();
    runIconAction(0, Sequence::create(Delay::create(delay), swing));
    return delay + swing->getDuration();
}

float MergeItemNode::runPopAction(Vec2 from, Vec2 to) {
    constexpr float kWay = 0.4f;
    setPosition(from);
    runIconAction(0.5f, scales({{1.5f, 0.2f, ease::sineOut},
                                {0.9f, 0.2f, ease::sineOut},
                                {1.1f, 0.15f},
                                {1, 0.1f, ease::sineOut}}));
    runWay(Sequence::create(glide(kWay, to, ease::sineInOut), Call::create([this] { playCreation(false); })));
    return kWay;
}

float MergeItemNode::runRewardAction(Vec2 from, Vec2 to, float delay) {
    constexpr float kWay = 0.5f;
    setPosition(from);
    setVisible(false);
    runIconAction(0.5f, Sequence::create(Delay::create(delay), scales({{1.5f, 0.2f, ease::sineOut},
                                                                       {0.95f, 0.2f, ease::sineOut},
                                                                       {1.1f, 0.15f},
                                                                       {1, 0.1f, ease::sineOut}})));
    runWay(Sequence::create(Delay::create(delay), Show::create(), glide(kWay, to, ease::sineInOut),
                            Call::create([this] { playCreation(false); })));
    return delay + kWay;
}

void MergeItemNode::runCreateAction(float delay, bool isSuper) {
    runLater(delay, [this, isSuper] { playCreation(isSuper); });
}

// --- The glow under a dragged item ---

void MergeItemNode::showHintAnimation() {
    if (isHintShown_) return;
    isHintShown_ = true;
    UISpineAnimation* const glow = showAnimation(kMarkHint, kSpineItemHint, "Hint");
    if (!glow) return;
    glow->stopAllActions();
    glow->setOpacity(0);
    glow->runAction(Ease::create(FadeTo::in(kGlowFade), ease::sineOut));
}

void MergeItemNode::hiddenHintAnimation() {
    if (!isHintShown_) return;
    isHintShown_ = false;
    Node* const glow = marks_[kMarkHint];
    if (!glow) return;
    glow->stopAllActions();
    glow->runAction(Sequence::create(Ease::create(FadeTo::out(kGlowFade), ease::sineIn),
                                     Call::create([this] { hide(kMarkHint); })));
}

// --- Hints to a player who pauses ---

void MergeItemNode::restContent() {
    contentNode_->setScale(1);
    contentNode_->setPosition(getContentSize().corner() / 2);
}

void MergeItemNode::runHintLoop(Action* loop) {
    contentNode_->stopAllActions();
    restContent();
    contentNode_->runAction(loop);
}

void MergeItemNode::runHintAction(const MergeTilePos* partner, Vec2 direction) {
    if (!partner) return;
    if (isLocked()) runLockedHintAction();
    else runMergeHintAction(partner, direction);
}

void MergeItemNode::runMergeHintAction(const MergeTilePos* partner, Vec2 direction) {
    if (!partner) return;
    const Vec2 middle = getContentSize().corner() / 2;
    runHintLoop(
        hintLoop(Sequence::create(lean(middle + direction * (kBow * tileSize()), 1.2f), lean(middle, 1))));
}

void MergeItemNode::runLockedHintAction() {
    runHintLoop(pulse());
    Node* const lock = marks_[kMarkLock];
    if (!lock) return;
    lock->stopAllActions();
    lock->setScale(1);
    lock->runAction(pulse());
}

void MergeItemNode::runInventoryHintAction() { runHintLoop(pulse()); }

// Back to rest within half a second, and at once when asked again.
void MergeItemNode::stopHintAction() {
    const Vec2 middle = getContentSize().corner() / 2;
    for (Node* const node : {contentNode_.get(), marks_[kMarkLock].get()}) {
        if (!node) continue;
        if (node->getActionByTag(kHintTag)) {
            node->stopAllActions();
            node->runAction(lean(middle, 1))->setTag(kHintEndTag);
        } else if (node->getActionByTag(kHintEndTag)) {
            node->stopAllActions();
            node->setScale(1);
            node->setPosition(middle);
        }
    }
}
