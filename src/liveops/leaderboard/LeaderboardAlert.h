#pragma once

#include <array>

#include "liveops/leaderboard/LeaderboardRanking.h"
#include "ui/AlertBoard.h"
#include "ui/CommonItems.h"
#include "ui/TimerLabel.h"
#include "ui/TipNode.h"

// The round of the leaderboard: its stars, the chests that they open, and the ranking. First it plays what
// has happened since the player last looked; only then it takes touches. When the round is over, it hands out
// the rewards and closes.
//
// The sources: _Presentation (what plays first).
class LeaderboardAlert : public AlertBoard {
public:
    static LeaderboardAlert* create();  // null before the first round
    LeaderboardAlert();

    bool isDidClickPlay() const { return didClickPlay_; }

    bool createView() override;
    void onEnter() override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override { hideTip(); }

protected:
    void refresh() override;
    void showActionDone() override;

private:
    struct Chest {
        int stars;
        std::string plateFrame;
        engine::Ptr<MenuItemSpriteExt> button;
        engine::Ptr<SpriteExt> plate, lock;
        bool isUnlocked = false;
    };

    // --- The view
    void createStars();
    void createTimer();
    void createChest(int index);
    void createRanking();
    void refreshStars();
    void refreshChests();

    // --- The round goes on
    void followRound(float seconds = 0);  // closes with it, or pays when it is over
    void showTime();
    void recordDisplayedRank();
    void claimRankRewards();

    // --- Taps
    void onPlayItem();
    void onChest(Chest& chest);
    void showTip(const engine::Vector<Reward*>& rewards, const engine::Node* at);
    void hideTip();

    // --- The presentation
    void runIfStillOpen(float seconds, std::function<void()> call);  // unless the window leaves before
    void lightNextStar();
    void didLightStar();
    void showNextStarReward();
    bool showStarReward(Chest& chest);  // false when there is nothing to show
    void unlock(Chest& chest);
    void startRankPresentation();
    void finishPresentation();

    const int round_;
    int displayedStars_;
    Hold presentationHold_ = hold(), closingHold_;
    bool showsClaim_ = false, didClickPlay_ = false;

    std::array<engine::Ptr<SpriteExt>, 5> stars_;  // as they are lit
    std::array<Chest, 3> chests_;
    engine::Ptr<LeaderboardRanking> ranking_;
    engine::Ptr<TimerLabel> timer_;
    engine::Ptr<CommonTitleItem> playItem_;
    engine::Ptr<TipNode> tip_;
};
