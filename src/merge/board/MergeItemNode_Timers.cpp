#include <algorithm>
#include <utility>

#include "common/CommonUtil.h"
#include "common/EventManager.h"
#include "data/merge/MergeItemCookware.h"
#include "engine/action/SpriteActions.h"
#include "framework/action/TDActions.h"
#include "framework/coding/Changes.h"
#include "merge/board/ItemMotion.h"
#include "merge/board/MergeItemNode.h"
#include "platform/SoundManager.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kBubbleIdleTag = 10000;
constexpr float kBubbleTimeWidth = 180, kBubbleSinking = 10;

}  // namespace

// --- The one timer that the player sees ---

// What is over stays until the next frame has told it.
void MergeItemNode::updateTimer() {
    if (!timer_.isHeld() && !timer_.isOver(*itemData_)) startTimer();
}

// It has become another generator: nobody waited for what that one has.
void MergeItemNode::forgetCharge() {
    if (timer_.is(Timer::Clock)) startTimer();
}

void MergeItemNode::startTimer() {
    timer_.start(*itemData_);
    if (!timer_.is(Timer::Bubble)) hide(kMarkBubbleTime);
    else if (!marks_[kMarkBubbleTime]) createBubbleTime();
    if (!timer_.is(Timer::Clock)) hide(kMarkClock);
    else if (!marks_[kMarkClock]) createClock();
    if (!timer_.is(Timer::Cooking)) hide(kMarkCooking);
    else if (!marks_[kMarkCooking]) createCookingProgress();

    updatePictureLook();
    showTime();
}

void MergeItemNode::createBubbleTime() {
    bubbleTime_ = TDLabelSpriteFrame::create("", "MergeItem/TimeNumber/");
    bubbleTime_->setPerfectWidth(design(kBubbleTimeWidth));
    add(kMarkBubbleTime, bubbleTime_);
}

void MergeItemNode::createClock() {
    Node* const clock = group({});
    put(clock, frame("MergeItem/clock_1.png"), anchor::middle);
    clockProgress_ = put(clock, ProgressTimer::create(frame("MergeItem/clock_2.png")), anchor::middle);
    clockProgress_->setReverseDirection(true);
    add(kMarkClock, clock);
}

void MergeItemNode::createCookingProgress() {
    cookingProgress_ = ProgressNode::create({.backgroundFrame = "MergeItem/progressBg.png",
                                             .timerFrame = "MergeItem/progress_1.png",
                                             .backgroundWidth = 200,
                                             .barWidth = 182});
    add(kMarkCooking, cookingProgress_);
}

void MergeItemNode::update(float) {
    if (!timer_.runs()) return;
    showTime();
    if (timer_.isOver(*itemData_)) finishTimer();
}

void MergeItemNode::showTime() {
    if (timer_.is(Timer::Bubble))
        bubbleTime_->setString(
            CommonUtil::secondsFormatting(std::max(itemData_->getRemainSeconds(), 0), true));
    if (timer_.is(Timer::Clock)) clockProgress_->setPercentage(itemData_->getRemainPercentage());
    if (timer_.is(Timer::Cooking)) {
        const bool isDone = itemData_->isCookDone();
        cookingProgress_->updateProgress(
            isDone ? 1 : itemData_->getCookwareData().getCookingTimePercent() / 100, false);
    }
}

// The one place that tells what has become ready, whatever made it so. The board hears of it and changes the
// item.
void MergeItemNode::finishTimer() {
    const Ptr<MergeItemNode> held = this;
    const int row = getRow(), col = getCol();
    const MergeItemTimer ended = std::exchange(timer_, {});
    tandrel2d::didChange();  // by the time alone
    if (ended.is(Timer::Bubble)) return EventManager::postEventItemBubbleDisappear(row, col);
    if (ended.is(Timer::Cooking)) {
        EventManager::postEventCookwareCookDone(row, col);
        return updateNode();
    }
    startTimer();
    updateProduce();
    if (itemData_->isItemProduce()) EventManager::postEventItemChargeFinished(row, col);
    else EventManager::postEventItemUnlockFinished(row, col);
}

// --- The clock item speeds up a generator ---

float MergeItemNode::runClockSpeedUpProgressAction(float from, float to, bool isCompleted,
                                                   std::function<void()> done) {
    constexpr float kWay = 0.2f, kTurn = 0.6f;
    if (!timer_.is(Timer::Clock)) {  // charged by a merge meanwhile
        if (done) done();
        return 0;
    }
    stopClockUpdate();

    clockProgress_->setPercentage(std::clamp(from, 0.0f, 100.0f));
    clockProgress_->runAction(Sequence::create(
        Delay::create(kWay), ProgressTo::create(kTurn, isCompleted ? 0 : std::clamp(to, 0.0f, 100.0f))));

    Node* const clock = marks_[kMarkClock];
    const Vec2 place = clock->getPosition(), middle = getContentSize().corner() / 2;
    IntervalAction* const end = isCompleted ? scales({{2.5f, 0.12f, ease::sineOut}, {0, 0.15f, ease::sineIn}})
                                            : glide(kWay, place, ease::sineInOut);
    Sequence* const way = Sequence::create(glide(kWay, middle), Delay::create(kTurn), end,
                                           Call::create([this, done = std::move(done)] {
                                               timer_.goOn();
                                               if (done) done();
                                           }));
    clock->runAction(way);
    return way->getDuration();
}

// --- Bubbles float ---

void MergeItemNode::startBubbleIdleAction() {
    if (!isItemBubble() || iconNode_->getActionByTag(kBubbleIdleTag)) return;
    constexpr float kHalf = 0.8f;
    const auto smooth = [](Sequence* way) { return Ease::create(way, ease::inOut(1.2f)); };
    const float middle = getContentSize().height / 2, low = middle - design(kBubbleSinking);
    Action* const floating = Repeat::create(Together::create(
        smooth(Sequence::create(TDMoveY::create(kHalf, low), TDMoveY::create(kHalf, middle))),
        smooth(Sequence::create(ScaleTo::create(kHalf, 1.05f), ScaleTo::create(kHalf, 1)))));
    floating->setTag(kBubbleIdleTag);
    iconNode_->runAction(floating);
}

void MergeItemNode::stopBubbleIdleAction() {
    if (!isItemBubble()) return;
    iconNode_->stopActionByTag(kBubbleIdleTag);
    restIcon();
}

// --- Cookware at work ---

struct MergeItemNode::Cooking {
    ItemID cookware;
    const char* begin = "CookBegin";
    const char* idle = "CookIdle";
    SoundEffect sound = kSoundNone;
};

const MergeItemNode::Cooking& MergeItemNode::getCooking() const {
    static constexpr ItemID kCounter = 501, kFirstCutDish = 2001, kLastCutDish = 2003;
    static constexpr Cooking kCutting{kCounter, "CutBegin", "CutIdle", kSoundCut};
    static constexpr Cooking kCookings[] = {
        {kCounter, "StirBegin", "StirIdle", kSoundStir},
        {.cookware = 502, .sound = kSoundGrill},
        {.cookware = 503, .sound = kSoundBlender},
        {.cookware = 504, .sound = kSoundPan},
        {.cookware = 505, .sound = kSoundOven},
        {.cookware = 506, .sound = kSoundPot},
        {.cookware = 0},
    };
    const MergeItemData* const dish = itemData_->getDishItem();
    if (getItemID() == kCounter && dish && dish->getItemID() >= kFirstCutDish &&
        dish->getItemID() <= kLastCutDish)
        return kCutting;
    const auto found = std::ranges::find(kCookings, getItemID(), &Cooking::cookware);
    return found == std::end(kCookings) ? *std::prev(found) : *found;
}

const char* MergeItemNode::getCookingAnimation() const { return getCooking().idle; }

void MergeItemNode::playCookwareSound() {
    if (itemData_->isCooking()) SoundManager::playEffect(getCooking().sound, false);
}

void MergeItemNode::playCookwareCookBeginAnimation() {
    constexpr float kPause = 0.1f;
    if (!iconAnimation_) return;
    playCookwareSound();
    iconAnimation_->setAnimation("Idle", true);
    iconAnimation_->addAnimation(getCooking().begin, false, kPause);
    iconAnimation_->addAnimation(getCooking().idle, true);
}

// --- Cooking is sped up ---

void MergeItemNode::playCookwareSandglassSpeedUpAnimation() {
    UISpineAnimation* const sandglass =
        showAnimation(kMarkSandglass, kSpineCookwareSandglass, "SpeedUp", false);
    if (!sandglass || isSandglassSpeedUpAnimating_) return;
    isSandglassSpeedUpAnimating_ = true;
    sandglass->runAction(
        after(sandglass->getAnimationDuration("SpeedUp"), [this] { finishSandglassSpeedUp(); }));
}

void MergeItemNode::finishSandglassSpeedUp() {
    const Ptr<MergeItemNode> held = this;
    isSandglassSpeedUpAnimating_ = false;
    updateNode();
    for (const std::function<void()>& call : std::exchange(sandglassFinishedCallbacks_, {})) call();
}

void MergeItemNode::runAfterCookwareSandglassSpeedUpFinished(std::function<void()> call) {
    if (!call) return;
    if (isSandglassSpeedUpAnimating_) sandglassFinishedCallbacks_.push_back(std::move(call));
    else call();
}
