#pragma once

#include "data/events/AdData.h"
#include "liveops/videospin/SpinMenuItem.h"
#include "platform/VideoAdDelegate.h"
#include "ui/AlertBoard.h"
#include "ui/ProgressNode.h"
#include "ui/TipNode.h"

class VideoAdStatus;

// The wheel that turns for a video and pays the segment on which it stops. Every fifth turn wins the jackpot
// too.
class VideoSpinAlert : public AlertBoard {
public:
    static constexpr int kSegments = 8;

    static VideoSpinAlert* create() { return createAlert<VideoSpinAlert>(); }
    VideoSpinAlert();

    bool createView() override;
    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;

    // How far the wheel has turned after so many seconds of a turn by `whole` degrees.
    static float getTurn(float seconds, float whole);
    static float getSpinTime(float whole);

protected:
    void showActionDone() override;
    void refresh() override;
    void startShowAdVideo();

private:
    void createTitle();
    bool createWheel();
    void createLights();
    void createJackpot();
    void createWatchItem();
    void updateResetTime(float seconds);
    void updateJackpotProgress(int progress, bool animated);
    void updateVideoStatus();
    void awaitVideo();

    // --- A turn
    bool isOpen() const { return isRunning() && !isDidDismiss(); }  // else nobody sees what is won
    bool isBusy() const { return segment_ >= 0 || !jackpot_.empty(); }
    void watchMenuItemAction();
    void checkJackpotVideo();
    void runSpinAction();
    void spinActionDone();
    void claimSpinReward(Reward* reward);
    void showJackpotRewardAction();

    void toggleJackpotInfo();
    void hiddenJackpotInfo();
    void checkDisplayUMPConsent();
    void consentUMPDidObtain();
    void hideConsentBubble();

    const engine::Ptr<SpinVideoAdData> spin_;
    engine::Ptr<engine::Node> board_, wheel_;
    engine::Ptr<LocalizedLabel> info_;
    engine::Ptr<LabelExt> resetTime_;
    engine::Ptr<ProgressTimerExt> progress_;
    engine::Ptr<SpinMenuItem> watchItem_;
    engine::Ptr<MenuItemSpriteExt> jackpotItem_;
    engine::Ptr<VideoAdDelegate> video_;
    engine::Ptr<VideoAdStatus> status_;
    engine::Ptr<TipNode> jackpotTip_, consentBubble_;
    Hold turnHold_;                    // until the wheel's reward was shown
    int segment_ = -1;                 // that the wheel turns to, from 0; until its reward was shown
    engine::Vector<Reward*> jackpot_;  // paid, and not yet shown
};
