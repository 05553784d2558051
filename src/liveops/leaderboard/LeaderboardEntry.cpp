#include "liveops/leaderboard/LeaderboardEntry.h"

#include "data/Current.h"
#include "data/merge/LeaderboardData.h"
#include "framework/view/Tell.h"
#include "liveops/leaderboard/LeaderboardAlert.h"
#include "liveops/leaderboard/LeaderboardItems.h"

using namespace engine;
using namespace tandrel2d;
using current::leaderboard;

void LeaderboardEntry::update() {
    showButton(leaderboard().isOpen(), [this] {
        LeaderboardItem* const item = LeaderboardItem::create();
        item->tickCallback = [this] { checkAutoPopup(); };
        return item;
    });
}

// The next round needs the trusted time.
bool LeaderboardEntry::settle() {
    if (leaderboard().getState() == kLeaderboardClaimed && !leaderboard().startNextRound())
        askForServerTime();
    return false;
}

bool LeaderboardEntry::offer() { return leaderboard().canAutoShowAlert() && showWindow(); }

bool LeaderboardEntry::showWindow() {
    if (leaderboard().getState() == kLeaderboardClaimed) return false;
    LeaderboardAlert* const window = LeaderboardAlert::create();
    if (!window) return false;
    if (leaderboard().getNowTimestamp() <= 0) askForServerTime();
    show(window,
         [this, window] { window->isDidClickPlay() && playCallback ? tell(playCallback) : resume(); });
    leaderboard().didShowAlert();
    return true;
}

void LeaderboardEntry::checkAutoPopup() {
    if (!screen_.isRunning() || !screen_.isLayerEnabled() || !mayOpen() || !leaderboard().canAutoShowAlert())
        return;
    const bool canBegin =
        leaderboard().getState() != kLeaderboardClaimed || leaderboard().getNowTimestamp() > 0;
    canBegin ? screen_.checkAutoPopup() : askForServerTime();
}
