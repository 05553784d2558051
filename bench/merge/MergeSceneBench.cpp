#include <SDL.h>
#include <benchmark/benchmark.h>

#include <memory>
#include <optional>

#include "common/Constants.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/Allocations.h"
#include "engine/action/ActionRunner.h"
#include "engine/base/Clock.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"
#include "framework/date/TDDateOnline.h"
#include "merge/game/MergeGameLayer.h"
#include "support/GameFixture.h"

using namespace engine;

namespace {

constexpr float kStep = 1 / 60.0f;
constexpr Size kFrame{1080, 1920};

struct LatePlayer : GameFixture {
    using GameFixture::latePlayer;
};

// The kitchen late in the game: a full board, all customers and panels.
struct MergeScene : benchmark::Fixture {
    void SetUp(benchmark::State&) override {
        folder = std::make_unique<TemporaryFolder>();
        Files::shared().setRoot(VELMORRAND_ASSETS);
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
        Clock::shared().driveByHand();
        tandrel2d::TDDateOnline::setServerAddresses({});
        window = Window::open({.size = kFrame, .offscreen = true, .verticalSync = false});
        if (!window || !game.emplace().applicationDidFinishLaunching()) return;
        LatePlayer::latePlayer();
        fillBoard();
        open();
    }
    void TearDown(benchmark::State&) override {
        Director::shared().shutDown();
        game.reset();
        window.reset();
        DataManager::forget();
        folder.reset();
    }

    static void fillBoard() {
        MergeTilePageData* const page = DataManager::currentMergeData()->getTilePageData();
        for (int level = 1; const MergeTilePos* const tile = page->getEmptyTilePos(false);
             level = level % 8 + 1)
            page->setItemData(page->createNewItemData(1005, level, tile->getRow(), tile->getCol()));
    }
    // As behind the loading cover, with some time to settle.
    static void open() {
        Scene* const scene = MergeGameLayer::scene();
        auto* const layer = dynamic_cast<MergeGameLayer*>(scene->getChildByTag(kSceneLayerTag));
        layer->load();
        layer->createView();
        Director::shared().replaceScene(scene);
        for (int i = 0; i < 300; ++i) Director::shared().frame(kStep);
    }

    std::unique_ptr<TemporaryFolder> folder;
    std::optional<GameApplication> game;
    std::unique_ptr<Window> window;
};

}  // namespace

// The time is that of update, visit and filling the vertex buffer.
BENCHMARK_DEFINE_F(MergeScene, Frame)(benchmark::State& state) {
    if (!window) return state.SkipWithError("no GL driver");
    Director& director = Director::shared();
    Renderer& renderer = director.renderer();
    uint64_t allocations = 0;
    for (auto _ : state) {
        const uint64_t before = countAllocations();
        director.actions().step(kStep);
        director.scheduler().step(kStep);
        director.getRunningScene()->visit(renderer, {}, 0);
        allocations += countAllocations() - before;
        state.PauseTiming();
        renderer.beginFrame(DrawTarget::window({{}, kFrame}, director.getWinSize()));
        renderer.endFrame();
        window->present();
        state.ResumeTiming();
    }
    state.counters["draw_calls"] = renderer.lastFrame().drawCalls;
    state.counters["allocations"] =
        benchmark::Counter(double(allocations), benchmark::Counter::kAvgIterations);
}
BENCHMARK_REGISTER_F(MergeScene, Frame)->Unit(benchmark::kMillisecond)->Iterations(500);
