#include "liveops/videospin/VideoSpinMenuItem.h"

#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "framework/event/TDEventCenter.h"
#include "platform/AdCallbacks.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kVideoPoll = 5, kVideoDelay = 0.1f;
constexpr Vec2 kDiskAt{0, 190}, kPointerAnchor{0.5f, 0.41f};
constexpr float kTurn = 720, kTurnTime = 5, kTurnPause = 0.5f;
constexpr int kTurnTag = 999;

}  // namespace

VideoSpinMenuItem::VideoSpinMenuItem() : spin_(current::ads().getSpinVideoAdData()) {}

bool VideoSpinMenuItem::init() {
    const bool made =
        MainMenuItem::init({.button = SideButton::VideoSpin,
                            .picture = "MainButton/VideoSpin/button_spin.png",
                            .badgeAt = {240, 280},
                            .secondsLeft = [spin = spin_] { return spin->getRemainSeconds(); }});
    if (!made) return false;
    disk_ = put(this, frame("MainButton/VideoSpin/button_spinDisk.png"), anchor::bottom, kDiskAt);
    put(this, frame("MainButton/VideoSpin/button_spinPointer.png"), anchor::bottom, kDiskAt)
        ->setAnchorPoint(kPointerAnchor);
    put(this, frame("MainButton/VideoSpin/button_titleBg.png"), anchor::bottom, {0, 72});
    setRepeatDiskAction(true);
    updateMenuItem();
    return true;
}

void VideoSpinMenuItem::setRepeatDiskAction(bool repeats) {
    disk_->stopActionByTag(kTurnTag);
    if (!repeats) return;
    Action* const turn = Repeat::create(Sequence::create(
        Ease::create(RotateBy::create(kTurnTime, kTurn), ease::backInOut), Delay::create(kTurnPause)));
    turn->setTag(kTurnTag);
    disk_->runAction(turn);
}

bool VideoSpinMenuItem::canWatchVideoAd() const {
    if (!spin_->isJackpotVideoAd()) spin_->checkResetVideoAdsCount();
    return spin_->getRemainCount() >= 1 && spin_->getRemainSeconds() < 1;
}

void VideoSpinMenuItem::updateMenuItem() {
    if (!disk_) return;  // while it is built
    updateVideoReminder(0);
    const bool waits = spin_->getRemainSeconds() > 0 && spin_->getRemainCount() > 0;
    if (waits) {
        hiddenTitleLabel();
        showTimeLabel();
    } else {
        hiddenTimeLabel();
        showTitleLabel("MainMenuItem.spin");
    }
    AdManager::prepareAdVideo();
}

void VideoSpinMenuItem::updateVideoReminder(float) {
    const bool ready = canWatchVideoAd() && AdManager::isAdVideoCached(true);
    ready ? showReminder() : hiddenReminder();
    setRepeatRemindAction(ready);
}

void VideoSpinMenuItem::onEnter() {
    MainMenuItem::onEnter();
    for (const char* event : {kAdVideoCallbackEventDidCache, kAdVideoCallbackEventDidCacheFailed,
                              kAdVideoCallbackEventDidDismiss, kAdVideoCallbackEventDidShowFailed})
        TDEventCenter::sharedInstance()->addListener(event, this, [this](TDEvent*) {
            scheduleOnce("video", kVideoDelay, [this](float) { updateMenuItem(); });
        });
    schedule(&VideoSpinMenuItem::updateVideoReminder, kVideoPoll);
    updateMenuItem();
}
