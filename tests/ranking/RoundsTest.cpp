/*
 * Plays a leaderboard round to its end on either main screen: its window opens by itself, the
 * player closes it, the time runs out, the reward is paid and the next round is announced. The
 * helpers search the running scene anew at each call, because scenes and windows are replaced
 * while the test waits. The conditions given to until() also close other offers, so they act on
 * the game and do not just look at it.
 */
#include "data/DataManager.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeGuideManager.h"
#include "debug/SampleRound.h"
#include "engine/scene/Scene.h"
#include "liveops/leaderboard/LeaderboardAlert.h"
#include "liveops/leaderboard/LeaderboardItems.h"
#include "merge/game/MergeGameLayer.h"
#include "ranking/TimeServer.h"
#include "restaurant/RestaurantLayer.h"
#include "restaurant/RestaurantRateAlert.h"
#include "support/Find.h"
#include "support/GameFixture.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/LoadingTransitionScene.h"

using namespace engine;

namespace {

constexpr float kRound = 90;
constexpr MergeGuideID kLastGuide = 60;

// On both main screens.
struct RoundsTest : GameFixture, testing::WithParamInterface<LayerType> {
    static Scene* createScene() {
        return GetParam() == kLayerTypeMerge ? MergeGameLayer::scene()
                                             : RestaurantLayer::scene(kLayerTypeNone, false);
    }
};

// Nothing during a change of scenes.
template <class T>
Vector<T*> seen() {
    Scene* const scene = Director::shared().getRunningScene();
    return scene ? find<T>(scene) : Vector<T*>();
}

MainLayerBoard* screen() { return seen<MainLayerBoard>().first(); }

template <class T>
T* window() {
    // A window that is not enabled does not count as open, so the search goes on to the next.
    for (T* const alert : seen<T>())
        if (alert->isEnabled()) return alert;
    return nullptr;
}

// Other offers come first; the player closes them.
void closeOthers() {
    AlertBoard* const alert = window<AlertBoard>();
    // Leaderboard windows are spared, or this would close the very window that the test is waiting
    // for.
    if (alert && !dynamic_cast<LeaderboardAlert*>(alert)) alert->dismissAlert();
}

TEST_P(RoundsTest, ARoundShowsItselfEndsAndLeadsToTheNext) {
    latePlayer();
    tellTime();
    SampleRound{.secondsLeft = kRound}.begin();
    LeaderboardData& board = *DataManager::currentMergeData()->getLeaderboardData();
    const int round = board.getRound();
    // Guides 1 to 60 are marked as finished and the request for a rating is turned off, so that
    // neither gets in the way of the round.
    for (MergeGuideID guide = 1; guide <= kLastGuide; ++guide)
        DataManager::currentMergeData()->getGuideManager()->didFinishGuide(guide);
    DataManager::sharedAppInfo()->setRatedRestaurantID(RestaurantRateAlert::kNeverAgain);
    Director::shared().replaceScene(LoadingTransitionScene::create(createScene(), true));

    // The comma closes another offer first and then looks for the leaderboard, so each check
    // clears the way for the next one.
    const auto isOpen = [] { return closeOthers(), window<LeaderboardAlert>() != nullptr; };
    ASSERT_TRUE(until(isOpen, 40));
    window<LeaderboardAlert>()->onKeyBackClicked();
    ASSERT_TRUE(until([] { return closeOthers(), screen()->isLayerEnabled(); }, 10));
    EXPECT_EQ(seen<LeaderboardEntryNode>().size(), 1);

    // Ignored to its end. Then it comes by itself, pays, and the next one is announced.
    ASSERT_TRUE(until([] { return window<ClaimRewardsLayer>() != nullptr; }, kRound + 10));
    // The round counts as claimed as soon as the rewards are shown, before the player has tapped
    // anything.
    EXPECT_EQ(board.getState(), kLeaderboardClaimed);
    // The tap dismisses the rewards; after it the board must move on to the next round.
    tap(Vec2{100, 100});
    ASSERT_TRUE(until([&] { return board.getRound() == round + 1; }, 5));
    ASSERT_TRUE(until(isOpen, 5));
    window<LeaderboardAlert>()->onKeyBackClicked();
    EXPECT_TRUE(until([] { return closeOthers(), screen()->isLayerEnabled(); }, 10));
}

INSTANTIATE_TEST_SUITE_P(Screens, RoundsTest, testing::Values(kLayerTypeRestaurant, kLayerTypeMerge));

}  // namespace
