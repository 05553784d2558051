#include <SDL.h>
#include <benchmark/benchmark.h>

#include <memory>
#include <optional>

#include "app/GameApplication.h"
#include "common/Constants.h"
#include "data/DataManager.h"
#include "data/player/RestaurantBuildData.h"
#include "data/player/ValueData.h"
#include "engine/action/ActionRunner.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/platform/Window.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/date/TDDateOnline.h"
#include "restaurant/RestaurantLayer.h"

using namespace engine;

namespace {

constexpr float kStep = 1 / 60.0f;
constexpr Size kFrame{1080, 1920};

// The second restaurant, finished but for its last part, with its chef and all its guests.
struct HomeScene : benchmark::Fixture {
    void SetUp(benchmark::State&) override {
        DataManager::forget();
        folder = std::make_unique<TemporaryFolder>();
        Files::shared().setRoot(VELMORRAND_ASSETS);
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
        Clock::shared().driveByHand();
        tandrel2d::TDDateOnline::setServerAddresses({});
        window = Window::open({.size = kFrame, .offscreen = true, .verticalSync = false});
        if (!window || !game.emplace().applicationDidFinishLaunching()) return;
        RestaurantBuildData* const progress = DataManager::currentRestaurantData();
        while (progress->getRestaurantID() < 2 || progress->getCurrentRestaurantProgressStep() + 1 <
                                                      progress->getTotalRestaurantProgressStep()) {
            DataManager::currentUser()->getCoinData()->init(progress->getCurrentStepCfg()->getCoinConsume());
            progress->upgradeBuilding();
            progress->didClaimChestReward();
        }
        DataManager::sharedAppInfo()->setRatedRestaurantID(progress->getRestaurantID() + 1);
    }
    void TearDown(benchmark::State&) override {
        Director::shared().shutDown();
        game.reset();
        window.reset();
        DataManager::forget();
        folder.reset();
    }

    // What the loading cover hides.
    static void open() {
        Scene* const scene = RestaurantLayer::scene(kLayerTypeNone, false);
        Director::shared().replaceScene(scene);
        Director::shared().frame(kStep);
        auto* const layer = dynamic_cast<RestaurantLayer*>(scene->getChildByTag(kSceneLayerTag));
        layer->load();
        layer->createView();
    }

    std::unique_ptr<TemporaryFolder> folder;
    std::optional<GameApplication> game;
    std::unique_ptr<Window> window;
};

}  // namespace

// The time is that of update, visit and filling the vertex buffer.
BENCHMARK_DEFINE_F(HomeScene, Frame)(benchmark::State& state) {
    if (!window) return state.SkipWithError("no GL driver");
    open();
    Director& director = Director::shared();
    for (int i = 0; i < 300; ++i) director.frame(kStep);
    Renderer& renderer = director.renderer();
    for (auto _ : state) {
        director.actions().step(kStep);
        director.scheduler().step(kStep);
        director.getRunningScene()->visit(renderer, {}, 0);
        state.PauseTiming();
        renderer.beginFrame(DrawTarget::window({{}, kFrame}, director.getWinSize()));
        renderer.endFrame();
        window->present();
        state.ResumeTiming();
    }
    state.counters["draw_calls"] = renderer.lastFrame().drawCalls;
}
BENCHMARK_REGISTER_F(HomeScene, Frame)->Unit(benchmark::kMillisecond);

// From the files to the first picture.
BENCHMARK_DEFINE_F(HomeScene, Open)(benchmark::State& state) {
    if (!window) return state.SkipWithError("no GL driver");
    for (auto _ : state) {
        open();
        Director::shared().frame(kStep);
        state.PauseTiming();
        Director::shared().replaceScene(Scene::create());
        Director::shared().frame(kStep);
        state.ResumeTiming();
    }
}
BENCHMARK_REGISTER_F(HomeScene, Open)->Unit(benchmark::kMillisecond)->UseRealTime();
