#include "platform/VideoAdDelegate.h"

#include "engine/action/Composite.h"
#include "framework/view/Tell.h"
#include "platform/AdCallbacks.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kUnlockActionTag = 2000;
constexpr float kUnlockDelay = 5;  // after a start that nothing more is heard of
// After the platform's report has returned.
constexpr float kReportDelay = 0.1f;
constexpr float kCompletedDelay = 0.2f;

}  // namespace

VideoAdDelegate* VideoAdDelegate::watching = nullptr;

VideoAdDelegate::~VideoAdDelegate() {
    removeVideoAdListener();
    if (watching == this) watching = nullptr;
}

void VideoAdDelegate::onExit() {
    removeVideoAdListener();
    if (isRewardDue_) adVideoDidCompleted();
    Node::onExit();
}

void VideoAdDelegate::addVideoAdListener() {
    if (std::exchange(isListening_, true)) return;
    const auto listen = [this](const char* event, void (VideoAdDelegate::*handle)(TDEvent*)) {
        TDEventCenter::sharedInstance()->addListener(event, this, std::bind_front(handle, this));
    };
    listen(kAdVideoCallbackEventDidCache, &VideoAdDelegate::adVideoDidCache);
    listen(kAdVideoCallbackEventDidShowFailed, &VideoAdDelegate::adVideoDidShowFailed);
    listen(kAdVideoCallbackEventDidDismiss, &VideoAdDelegate::adVideoDidDismiss);
    listen(kAdVideoCallbackEventCompleted, &VideoAdDelegate::adVideoCompleted);
}

void VideoAdDelegate::removeVideoAdListener() {
    if (std::exchange(isListening_, false)) TDEventCenter::sharedInstance()->removeListener(this);
}

bool VideoAdDelegate::showVideoAd() {
    disableMenuForVideoAd();
    isLoadingVideoAd_ = isVideoAdCompleted_ = false;
    if (AdManager::showAdVideo(true)) {
        watching = this;
        runAction(after(kUnlockDelay, [this] {
            enableMenuForVideoAd();
            updateVideoAdStatus(true);
        }))->setTag(kUnlockActionTag);
        return true;
    }
    enableMenuForVideoAd();
    updateVideoAdStatus(true);
    return false;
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

void VideoAdDelegate::adVideoDidCompleted() {
    isRewardDue_ = false;
    enableMenuForVideoAd();
    tell(completedCallback);
}

// --- Reports

void VideoAdDelegate::adVideoDidCache(TDEvent*) {
    if (std::exchange(isLoadingVideoAd_, false))
        runAction(after(kReportDelay, [this] { updateVideoAdStatus(false); }));
}

void VideoAdDelegate::adVideoDidShowFailed(TDEvent*) {
    if (watching != this) return;
    runAction(after(kReportDelay, [this] {
        enableMenuForVideoAd();
        updateVideoAdStatus(true);
    }));
}

void VideoAdDelegate::adVideoDidDismiss(TDEvent* event) {
    if (watching == this) return adVideoDidShowFailed(event);
    runAction(after(kReportDelay, [this] { updateVideoAdStatus(false); }));
}

void VideoAdDelegate::adVideoCompleted(TDEvent*) {
    if (watching != this) return;
    watching = nullptr;
    isVideoAdCompleted_ = isRewardDue_ = true;
    runAction(after(kCompletedDelay, [this] { adVideoDidCompleted(); }));
}
