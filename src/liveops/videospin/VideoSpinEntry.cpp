#include "liveops/videospin/VideoSpinEntry.h"

#include "data/Current.h"
#include "liveops/videospin/VideoSpinAlert.h"
#include "platform/AdManager.h"

namespace {

SpinVideoAdData& spin() { return *current::ads().getSpinVideoAdData(); }

}  // namespace

void VideoSpinEntry::update() {
    if (button_) return button_->updateMenuItem();
    if (!current::ads().isVideoAdActive(kVideoAdSpin)) return;
    button_ = VideoSpinMenuItem::create();
    screen_.addMenuItem(button_, [this] { open(); });
}

bool VideoSpinEntry::offer() {
    return !wasShown_ && button_ && spin().canWatchVideoAd() && spin().checkAutoPop() &&
           AdManager::isAdVideoCached(true) && showWindow();
}

bool VideoSpinEntry::showWindow() {
    VideoSpinAlert* const window = VideoSpinAlert::create();
    if (!window) return false;
    wasShown_ = true;
    spin().didAutoPop();
    show(window, {});
    return true;
}
