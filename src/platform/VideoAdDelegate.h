#pragma once

#include <functional>

#include "engine/scene/Node.h"
#include "framework/event/TDEventCenter.h"

// Runs the rewarded videos of one screen, which adds it to itself: starts a video, locks the screen's buttons
// until it is over, and asks for the next one. Videos of other screens leave it without a reward. A reward is
// given even when the screen leaves before it is due.
class VideoAdDelegate : public engine::Node {
public:
    static VideoAdDelegate* create() { return engine::create<VideoAdDelegate>(); }
    ~VideoAdDelegate() override;

    std::function<void()> enableMenuCallback;
    std::function<void()> disableMenuCallback;
    std::function<void()> updateStatusCallback;  // a video has come, or is awaited
    std::function<void()> completedCallback;     // watched to the end: the reward is due

    void addVideoAdListener();
    void removeVideoAdListener();  // by itself, too, when it leaves the scene

    bool showVideoAd();  // whether the video started
    void updateVideoAdStatus(bool prepare);
    void enableMenuForVideoAd();
    void disableMenuForVideoAd();
    void adVideoDidCompleted();
    bool isLoadingVideoAd() const { return isLoadingVideoAd_; }
    bool isVideoAdCompleted() const { return isVideoAdCompleted_; }

    void onExit() override;

private:
    void adVideoDidCache(tandrel2d::TDEvent*);
    void adVideoDidShowFailed(tandrel2d::TDEvent*);
    void adVideoDidDismiss(tandrel2d::TDEvent*);
    void adVideoCompleted(tandrel2d::TDEvent*);
    static VideoAdDelegate* watching;  // who has started the latest video; null once it was rewarded

    bool isLoadingVideoAd_ = false;
    bool isVideoAdCompleted_ = false;
    bool isRewardDue_ = false;
    bool isListening_ = false;
};
