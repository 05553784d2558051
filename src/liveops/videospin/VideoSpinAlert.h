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
    bool isAtRest() const override;
    void startShowAdVideo();
    void runSpinAction();  // the video was watched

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

    // --- A turn. It is paid before the wheel shows it.
    struct Turn {
        int segment = -1;  // from 0
        engine::Ptr<Reward> reward;
        engine::Vector<Reward*> jackpot;
    };
    static Turn payTurn(bool isSeen);
    static void checkJackpotVideo();
    bool isBusy() const { return turn_.segment >= 0; }
    void watchMenuItemAction();
    void spinActionDone();
    void showJackpotRewardAction();
    void finishTurn();

    void toggleJackpotInfo();
    void hiddenJackpotInfo();
    void checkDisplayUMPConsent();
    void consentUMPDidObtain();
    void hideConsentBubble();

    const engine::Ptr<SpinVideoAdData> spin_;
    engine::Ptr<engine::Node> board_, wheel_;
    engine::Ptr<LocalizedLabel> info_;
    engine::Ptr<LabelExt> resetTime_;
    engine::Ptr<ProgressNode> progress_;
    engine::Ptr<SpinMenuItem> watchItem_;
    engine::Ptr<MenuItemSpriteExt> jackpotItem_;
    engine::Ptr<VideoAdDelegate> video_;
    engine::Ptr<VideoAdStatus> status_;
    engine::Ptr<TipNode> jackpotTip_, consentBubble_;
    Hold turnHold_;
    Turn turn_;  // until all that it has won was shown
};
