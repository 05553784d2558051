#include "liveops/leaderboard/LeaderboardEntry.h"

#include "data/DataManager.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeData.h"
#include "engine/base/Clock.h"
#include "framework/date/TDDateOnline.h"
#include "framework/view/Tell.h"
#include "liveops/leaderboard/LeaderboardAlert.h"
#include "liveops/leaderboard/LeaderboardItems.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kTimeOut = 20;
constexpr int64_t kRequestPause = 30'000'000'000;  // nanoseconds

LeaderboardData& board() { return *DataManager::currentMergeData()->getLeaderboardData(); }

}  // namespace

void LeaderboardEntry::update() {
    showButton(board().isOpen(), [this] {
        LeaderboardItem* const item = LeaderboardItem::create();
        item->tickCallback = [this] { checkAutoPopup(); };
        return item;
    });
}

bool LeaderboardEntry::check() {
    if (!mayOpen()) return false;
    return board().canAutoShowAlert() && open();
}

bool LeaderboardEntry::open() {
    if (!mayOpen()) return false;
    if (board().getState() == kLeaderboardClaimed) return startNextRound();
    LeaderboardAlert* const window = LeaderboardAlert::create();
    if (!window) return false;
    if (board().getNowTimestamp() <= 0) askForTime();
    show(window, [this, window] {
        update();
        if (board().getState() == kLeaderboardClaimed && startNextRound()) return;
        window->isDidClickPlay() && playCallback ? tell(playCallback) : resume();
    });
    if (board().didShowAlert()) save();
    return true;
}

// It needs the trusted time.
bool LeaderboardEntry::startNextRound() {
    if (!board().startNextRound()) return askForTime(), false;
    tell(roundStartedCallback);
    update();
    return open();
}

void LeaderboardEntry::askForTime() {
    const int64_t now = Clock::shared().steadyNanoseconds();
    if (TDDateOnline::isUpdating() || now < nextRequest_) return;
    nextRequest_ = now + kRequestPause;
    TDDateOnline::updateServerTime(kTimeOut);
}

void LeaderboardEntry::checkAutoPopup() {
    if (!screen_.isRunning() || !screen_.isLayerEnabled() || !mayOpen() || !board().canAutoShowAlert())
        return;
    const bool canBegin = board().getState() != kLeaderboardClaimed || board().getNowTimestamp() > 0;
    canBegin ? screen_.checkAutoPopup() : askForTime();
}
