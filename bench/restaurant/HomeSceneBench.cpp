/*
 * Measures the restaurant scene in two ways: a single frame after 300 frames of settling, and the
 * whole way from creating the scene to its first frame after the build. `prepare` only advances
 * the player's progress; each benchmark calls `open` itself once it knows that there is a window.
 */
#include "GameWindow.h"
#include "common/Constants.h"
#include "data/player/RestaurantBuildData.h"
#include "data/player/ValueData.h"
#include "restaurant/RestaurantLayer.h"

using namespace engine;

namespace {

// The second restaurant, finished but for its last part, with its chef and all its guests.
struct HomeScene : GameWindow {
    void prepare() override {
        RestaurantBuildData* const progress = DataManager::currentRestaurantData();
        // Stops one step short of the total: with 10 steps, step 9 ends the loop, since 9 + 1 < 10
        // is false.
        while (progress->getRestaurantID() < 2 || progress->getCurrentRestaurantProgressStep() + 1 <
                                                      progress->getTotalRestaurantProgressStep()) {
            // The coins are set anew on each pass because every step names its own price.
            DataManager::currentUser()->getCoinData()->init(progress->getCurrentStepCfg()->getCoinConsume());
            progress->upgradeBuilding();
            progress->didClaimChestReward();
            progress->didCelebrate();
        }
        DataManager::sharedAppInfo()->setRatedRestaurantID(progress->getRestaurantID() + 1);
    }

    // What the loading cover hides.
    static void open() {
        Scene* const scene = RestaurantLayer::scene(kLayerTypeNone, false);
        Director::shared().replaceScene(scene);
        Director::shared().frame(kStep);
        auto* const layer = dynamic_cast<RestaurantLayer*>(scene->getChildByTag(kSceneLayerTag));
        layer->load();
        layer->build();
    }
};

}  // namespace

BENCHMARK_DEFINE_F(HomeScene, Frame)(benchmark::State& state) {
    if (!window) return state.SkipWithError("no GL driver");
    open();
    for (int i = 0; i < 300; ++i) Director::shared().frame(kStep);
    measureFrames(state);
}
BENCHMARK_REGISTER_F(HomeScene, Frame)->Unit(benchmark::kMillisecond)->Iterations(500);

// From the files to the first picture.
BENCHMARK_DEFINE_F(HomeScene, Open)(benchmark::State& state) {
    if (!window) return state.SkipWithError("no GL driver");
    for (auto _ : state) {
        open();
        Director::shared().frame(kStep);
        state.PauseTiming();
        // An empty scene replaces the restaurant off the clock, so that each timed pass starts
        // from the same state.
        Director::shared().replaceScene(Scene::create());
        Director::shared().frame(kStep);
        state.ResumeTiming();
    }
}
BENCHMARK_REGISTER_F(HomeScene, Open)->Unit(benchmark::kMillisecond)->UseRealTime();
