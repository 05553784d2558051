#include "platform/VideoAdDelegate.h"

#include "common/Player.h"
#include "common/Times.h"
#include "engine/action/Composite.h"
#include "engine/scene/Director.h"
#include "framework/coding/SaveSet.h"
#include "framework/view/Tell.h"
#include "platform/AdCallbacks.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kUnlockActionTag = 2000;
constexpr float kSilence = 5;         // after a start that nothing more is heard of
constexpr float kCompletion = 1.5f;   // some platforms report it only after the video was closed
constexpr float kReportDelay = 0.1f;  // after the platform's report has returned
constexpr double kShortestVideo = 2;  // seconds until one can be complete

}  // namespace

// The videos that may still be reported complete. A report doesn't say which one it means, and some come only
// when the next video has begun.
struct VideoAdDelegate::Started : Ref {
    struct Video {
        Ptr<VideoAdDelegate> screen;
        Pay pay;
    };
    Video latest, earlier;
    double startedAt = 0;  // the latest, on the boot clock

    static Started& shared() {
        static auto* const started = new Started;
        return *started;
    }

    Started() {
        const auto listen = [this](const char* event, void (Started::*handle)()) {
            TDEventCenter::sharedInstance()->addListener(event, this,
                                                         [=, this](TDEvent*) { (this->*handle)(); });
        };
        listen(kAdVideoCallbackEventDidShowFailed, &Started::didShowFailed);
        listen(kAdVideoCallbackEventCompleted, &Started::completed);
    }

    void add(Video video) {
        earlier = std::exchange(latest, std::move(video));
        startedAt = bootTime();
    }
    void didShowFailed() {
        const Video failed = std::exchange(latest, std::exchange(earlier, {}));
        if (failed.screen) failed.screen->adVideoDidShowFailed();
    }
    // What has hardly started can't be over: then the report is the earlier one's. Later that one was closed
    // early, and a second report says the same again. That a video shows is reported late by some platforms.
    void completed() {
        const bool isOver = latest.screen && bootTime() - startedAt >= kShortestVideo;
        const Video video = std::exchange(earlier.screen && !isOver ? earlier : latest, {});
        if (isOver) earlier = {};
        if (video.screen) video.screen->adVideoDidCompleted(video.pay);
    }
};

void VideoAdDelegate::onExit() {
    enableMenuForVideoAd();
    Node::onExit();
    removeVideoAdListener();
}

void VideoAdDelegate::addVideoAdListener() {
    if (std::exchange(isListening_, true)) return;
    const auto listen = [this](const char* event, void (VideoAdDelegate::*handle)(TDEvent*)) {
        TDEventCenter::sharedInstance()->addListener(event, this, std::bind_front(handle, this));
    };
    listen(kAdVideoCallbackEventDidCache, &VideoAdDelegate::adVideoDidCache);
    listen(kAdVideoCallbackEventDidCacheFailed, &VideoAdDelegate::adVideoDidCacheFailed);
    listen(kAdVideoCallbackEventDidDismiss, &VideoAdDelegate::adVideoDidDismiss);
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
    Started::shared().add({this, std::move(pay)});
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

bool VideoAdDelegate::isAwaitingReport() const { return Started::shared().latest.screen == this; }

// --- Reports

void VideoAdDelegate::adVideoDidCache(TDEvent*) {
    if (std::exchange(isLoadingVideoAd_, false))
        runAction(after(kReportDelay, [this] { updateVideoAdStatus(false); }));
}

void VideoAdDelegate::adVideoDidCacheFailed(TDEvent*) {
    if (isLoadingVideoAd_) AdManager::prepareAdVideo();
}

void VideoAdDelegate::adVideoDidDismiss(TDEvent*) {
    if (!isAwaitingReport())
        return void(runAction(after(kReportDelay, [this] { updateVideoAdStatus(false); })));
    disableMenuForVideoAd();
    unlockAfter(kCompletion);
}

void VideoAdDelegate::adVideoDidShowFailed() {
    if (isRunning()) unlockAfter(kReportDelay);
}

// At once: phones show videos with the game in the background, where no frame saves it, and the player may
// never come back to it.
void VideoAdDelegate::adVideoDidCompleted(const Pay& pay) {
    isVideoAdCompleted_ = !isAwaitingReport();
    if (isRunning() && isVideoAdCompleted_) enableMenuForVideoAd();
    pay(isRunning());
    if (!Director::shared().isPaused()) return;
    Player::current().saveAll();
    SaveSet::finish();
}
