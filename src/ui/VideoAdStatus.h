#pragma once

#include <functional>

#include "data/events/AdData.h"
#include "engine/scene/Node.h"
#include "ui/CommonVideoItem.h"

// Knows what a button that offers a video has to show: that there is one, that one is awaited, or how long
// the player must wait. It stands on the screen and counts the seconds.
class VideoAdStatus : public engine::Node {
public:
    static VideoAdStatus* create(VideoAdType type) { return engine::makePooled<VideoAdStatus>(type); }
    explicit VideoAdStatus(VideoAdType type);

    std::function<void(bool isReady)> showVideo;
    std::function<void(int seconds)> showWaiting;  // each second
    std::function<void()> waitIsOver;              // a video may be needed
    void setButton(CommonVideoItem* button);       // shows all of it

    void update();
    VideoAdType getVideoAdType() const { return data_->getVideoAdType(); }

private:
    int getWaitingSeconds() const;
    void tick(float seconds);

    const engine::Ptr<VideoAdData> data_;
};
