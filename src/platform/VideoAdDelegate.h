#pragma once

#include <functional>

#include "engine/scene/Node.h"
#include "framework/event/TDEventCenter.h"

// Runs the rewarded videos of one screen, which adds it to itself: starts a video, locks the screen's buttons
// until it is over, and asks for the next one. It knows what its video pays, and stays for as long as that
// may still be due, also when the screen has gone.
class VideoAdDelegate : public engine::Node {
public:
    // What a video pays, said when it starts. When the screen is not there any more the call must not touch
    // it, and changes records only.
    using Pay = std::function<void(bool isScreenThere)>;

    static VideoAdDelegate* create() { return engine::create<VideoAdDelegate>(); }
    ~VideoAdDelegate() override { removeVideoAdListener(); }

    std::function<void()> enableMenuCallback;
    std::function<void()> disableMenuCallback;
    std::function<void()> updateStatusCallback;  // a video has come, or is awaited

    void addVideoAdListener();
    void removeVideoAdListener();  // by itself, too, when the screen goes

    bool showVideoAd(Pay pay);  // whether the video started
    void updateVideoAdStatus(bool prepare);
    void enableMenuForVideoAd();
    void disableMenuForVideoAd();
    bool isLoadingVideoAd() const { return isLoadingVideoAd_; }
    bool isVideoAdCompleted() const { return isVideoAdCompleted_; }

    void onExit() override;

private:
    struct Started;

    void adVideoDidCache(tandrel2d::TDEvent*);
    void adVideoDidCacheFailed(tandrel2d::TDEvent*);
    void adVideoDidDismiss(tandrel2d::TDEvent*);
    void adVideoDidShowFailed();
    void adVideoDidCompleted(const Pay& pay);
    bool isAwaitingReport() const;  // the latest video is its own
    void unlockAfter(float seconds);

    bool isLoadingVideoAd_ = false;
    bool isVideoAdCompleted_ = false;
    bool isListening_ = false;
};
