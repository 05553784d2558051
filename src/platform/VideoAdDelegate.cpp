#include "platform/VideoAdDelegate.h"

#include "engine/action/Composite.h"
#include "framework/view/Tell.h"
#include "platform/AdCallbacks.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kUnlockActionTag = 2000, kNextTryTag = 2001;
constexpr float kSilence = 5;        // after a start that nothing more is heard of
constexpr float kCompletion = 1.5f;  // some platforms report it only after the video was closed
constexpr float kNextTry = 5;        // after a video that could not be loaded
// After the platform's report has returned.
constexpr float kReportDelay = 0.1f;
constexpr float kCompletedDelay = 0.2f;

// Whose video was started last and may still be reported complete. Reports come to the very end.
Ptr<VideoAdDelegate>& watching() {
    static auto* const latest = new Ptr<VideoAdDelegate>;
    return *latest;
}

}  // namespace

void VideoAdDelegate::onExit() {
    enableMenuForVideoAd();
    Node::onExit();
    if (watching() != this) removeVideoAdListener();
    if (isVideoAdCompleted_) adVideoDidCompleted();
}

void VideoAdDelegate::addVideoAdListener() {
    if (std::exchange(isListening_, true)) return;
    const auto listen = [this](const char* event, void (VideoAdDelegate::*handle)(TDEvent*)) {
        TDEventCenter::sharedInstance()->addListener(event, this, std::bind_front(handle, this));
    };
    listen(kAdVideoCallbackEventDidCache, &VideoAdDelegate::adVideoDidCache);
    listen(kAdVideoCallbackEventDidCacheFailed, &VideoAdDelegate::adVideoDidCacheFailed);
    listen(kAdVideoCallbackEventDidShowFailed, &VideoAdDelegate::adVideoDidShowFailed);
    listen(kAdVideoCallbackEventDidDismiss, &VideoAdDelegate::adVideoDidDismiss);
    listen(kAdVideoCallbackEventCompleted, &VideoAdDelegate::adVideoCompleted);
}

void VideoAdDelegate::removeVideoAdListener() {
    if (std::exchange(isListening_, false)) TDEventCenter::sharedInstance()->removeListener(this);
}

bool VideoAdDelegate::showVideoAd(Pay pay) {
    disableMenuForVideoAd();
    isLoadingVideoAd_ = isVideoAdCompleted_ = false;
    if (!AdManager::showAdVideo(true)) {
        enableMenuForVideoAd();
        updateVideoAdStatus(true);
        return false;
    }
    watching() = this;
    pay_ = std::move(pay);
    unlockAfter(kSilence);
    return true;
}

void VideoAdDelegate::updateVideoAdStatus(bool prepare) {
    tell(updateStatusCallback);
    isLoadingVideoAd_ = !AdManager::isAdVideoCached(true);
    if (isLoadingVideoAd_ && prepare) AdManager::prepareAdVideo();
}

void VideoAdDelegate::enableMenuForVideoAd() {
    stopActionByTag(kUnlockActionTag);
    tell(enableMenuCallback);
}

void VideoAdDelegate::disableMenuForVideoAd() {
    stopActionByTag(kUnlockActionTag);
    tell(disableMenuCallback);
}

void VideoAdDelegate::unlockAfter(float seconds) {
    stopActionByTag(kUnlockActionTag);
    runAction(after(seconds,
                    [this] {
                        enableMenuForVideoAd();
                        updateVideoAdStatus(true);
                    }),
              kUnlockActionTag);
}

void VideoAdDelegate::adVideoDidCompleted() {
    if (isRunning()) enableMenuForVideoAd();
    if (const Pay pay = std::exchange(pay_, nullptr)) pay(isRunning());
}

// --- Reports

void VideoAdDelegate::adVideoDidCache(TDEvent*) {
    if (std::exchange(isLoadingVideoAd_, false))
        runAction(after(kReportDelay, [this] { updateVideoAdStatus(false); }));
}

void VideoAdDelegate::adVideoDidCacheFailed(TDEvent*) {
    if (isLoadingVideoAd_ && !getActionByTag(kNextTryTag))
        runAction(after(kNextTry, [] { AdManager::prepareAdVideo(); }), kNextTryTag);
}

void VideoAdDelegate::adVideoDidShowFailed(TDEvent*) {
    if (watching() != this) return;
    const Ptr<VideoAdDelegate> held = std::exchange(watching(), nullptr);
    if (isRunning()) unlockAfter(kReportDelay);
}

void VideoAdDelegate::adVideoDidDismiss(TDEvent*) {
    if (!isRunning()) return;
    if (watching() != this)
        return void(runAction(after(kReportDelay, [this] { updateVideoAdStatus(false); })));
    disableMenuForVideoAd();
    unlockAfter(kCompletion);
}

void VideoAdDelegate::adVideoCompleted(TDEvent*) {
    if (watching() != this) return;
    const Ptr<VideoAdDelegate> held = std::exchange(watching(), nullptr);
    isVideoAdCompleted_ = true;
    if (isRunning()) return void(runAction(after(kCompletedDelay, [this] { adVideoDidCompleted(); })));
    removeVideoAdListener();
    adVideoDidCompleted();
}
