#include "ui/VideoAdStatus.h"

#include "data/Current.h"
#include "platform/AdManager.h"

VideoAdStatus::VideoAdStatus(VideoAdType type) : data_(current::ads().getVideoAdData(type)) {}

void VideoAdStatus::setButton(CommonVideoItem* button) {
    showVideo = [button](bool isReady) { isReady ? button->showTitle(true) : button->showLoading(); };
    showWaiting = [button](int seconds) {
        button->showCD();
        button->updateTimeLabel(seconds);
    };
}

int VideoAdStatus::getWaitingSeconds() const {
    return data_->getRemainCount() < 1 ? data_->getResetRemainSeconds() : data_->getRemainSeconds();
}

void VideoAdStatus::update() {
    unschedule(&VideoAdStatus::tick);
    data_->checkResetVideoAdsCount();
    const int seconds = getWaitingSeconds();
    if (seconds < 1) return showVideo(AdManager::isAdVideoCached(true));
    showWaiting(seconds);
    schedule(&VideoAdStatus::tick, 1);
}

void VideoAdStatus::tick(float) {
    const int seconds = getWaitingSeconds();
    if (seconds > 0) return showWaiting(seconds);
    update();
    if (waitIsOver) waitIsOver();
}
