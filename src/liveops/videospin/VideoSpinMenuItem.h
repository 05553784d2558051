#pragma once

#include "data/events/AdData.h"
#include "main/MainMenuItem.h"

// The wheel's button on the home screen. A badge tells when a video can be watched.
class VideoSpinMenuItem : public MainMenuItem {
public:
    static VideoSpinMenuItem* create() { return engine::create<VideoSpinMenuItem>(); }
    VideoSpinMenuItem();
    bool init() override;

    void updateMenuItem() override;
    bool canWatchVideoAd() const;
    void setRepeatDiskAction(bool repeats);

    void onEnter() override;

private:
    void updateVideoReminder(float);

    const engine::Ptr<SpinVideoAdData> spin_;
    engine::Ptr<SpriteExt> disk_;
};
