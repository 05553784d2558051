/*
 * Builds the list of flambe and leaderboard windows for the gallery, each with a name and a
 * function that creates it. The flambe panels, the target window, the leaderboard and its cards
 * take no state through their arguments, so a helper first changes the shared data behind
 * current:: and creates the window only then. light() does this for the flambe mode,
 * SampleRound::begin() for the leaderboard. Building the list runs none of this; the work is done
 * when an entry is called.
 */
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "debug/Gallery.h"
#include "debug/SampleRound.h"
#include "debug/Shelf.h"
#include "liveops/flambe/FireModeHelpAlert.h"
#include "liveops/flambe/FlambeChefAlert.h"
#include "liveops/flambe/FlambeModePanel.h"
#include "liveops/leaderboard/LeaderboardAlert.h"
#include "liveops/leaderboard/LeaderboardHelpAlert.h"
#include "liveops/leaderboard/LeaderboardItems.h"
#include "liveops/leaderboard/LeaderboardStarRewardsAlert.h"
#include "merge/orders/MergeTargetAlert.h"

using namespace engine;

namespace {

constexpr int kBoost = 7199;

// Loads the tables, turns the mode on and only then reports the orders, counted from 0: served = 3
// reports 0, 1 and 2, while served = 0 leaves the mode as active() has set it.
void light(CookLevelCfg::CombeMode mode, int served) {
    MergeConfig::shareInstance()->initConfig();
    current::flambe().active(mode);
    for (int i = 0; i < served; ++i) current::flambe().onOrderCompleted(i);
}

AlertBoard* flambeTarget() {
    light(CookLevelCfg::kCombeFiveFire, 3);
    return MergeTargetAlert::create();
}

Node* flambePanel(CookLevelCfg::CombeMode mode, int served) {
    light(mode, served);
    // The sheet is loaded before the panel is created in the row below.
    Shelf* const shelf = Shelf::create();
    shelf->load(FlambeClock::kSheet);
    return shelf->row({FlambeModePanel::create(nullptr)}, 900);
}

AlertBoard* leaderboard(const SampleRound& round) {
    round.begin();
    return LeaderboardAlert::create();
}

// A default round is enough here. The two widgets share a row 1620 wide, so they stand at x = 405
// and 1215.
Node* leaderboardCards() {
    SampleRound{}.begin();
    return Shelf::create()->row({LeaderboardItem::create(), LeaderboardPanel::create(nullptr)}, 500);
}

// Takes its two rewards as arguments, so no round has to begin first.
AlertBoard* starRewards() {
    return LeaderboardStarRewardsAlert::create(
        {Reward::create(kRewardDiamond, 20), Reward::create(kRewardEnergy, 50)},
        "LeaderboardAlert/plate3.png", design(Vec2{1154, 2112}), design(380));
}

}  // namespace

std::vector<GalleryEntry> Gallery::ranking() {
    // LeaderboardStars has 4 stars with 3 shown last, which leaves the window one star behind the
    // data.
    return {
        {"FlambeChef", [] { return FlambeChefAlert::create(false, kBoost); }},
        {"FlambeChefRelay", [] { return FlambeChefAlert::create(true, kBoost); }},
        {"FlambeHelp", [] { return FireModeHelpAlert::create(false); }},
        {"FlambeHelpRelay", [] { return FireModeHelpAlert::create(true); }},
        {"FlambePanel", [] { return flambePanel(CookLevelCfg::kCombeFiveFire, 3); }},
        {"FlambePanelBurning", [] { return flambePanel(CookLevelCfg::kCombeFiveFire, 5); }},
        {"FlambePanelRelay", [] { return flambePanel(CookLevelCfg::kCombeRelay, 0); }},
        {"FlambeTarget", flambeTarget},
        {"Leaderboard", [] { return leaderboard({.displayedRank = 9}); }},
        {"LeaderboardCards", leaderboardCards},
        {"LeaderboardChest", starRewards},
        {"LeaderboardFinished", [] { return leaderboard({.displayedRank = 6, .isFinished = true}); }},
        {"LeaderboardHelp", LeaderboardHelpAlert::create},
        {"LeaderboardStars", [] { return leaderboard({.stars = 4, .displayedStars = 3}); }},
    };
}
