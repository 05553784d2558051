#include <GLES2/gl2.h>
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <memory>
#include <optional>

#include "app/GameApplication.h"
#include "data/DataManager.h"
#include "engine/action/ActionRunner.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/platform/Window.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/date/TDDate.h"
#include "framework/date/TDDateOnline.h"
#include "liveops/seasonpass/SeasonPassAlert.h"
#include "support/Find.h"

using namespace engine;

namespace {

constexpr float kStep = 1 / 60.0f;
constexpr Size kFrame{1080, 1920};
constexpr int kFrames = 240;  // from the last level to the first

// The season's window in the middle of its levels.
struct SeasonPass : benchmark::Fixture {
    void SetUp(benchmark::State&) override {
        DataManager::forget();
        folder = std::make_unique<TemporaryFolder>();
        Files::shared().setRoot(VELMORRAND_ASSETS);
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
        Clock::shared().driveByHand();
        tandrel2d::TDDateOnline::setServerAddresses({});
        window = Window::open({.size = kFrame, .offscreen = true, .verticalSync = false});
        if (!window || !game.emplace().applicationDidFinishLaunching()) return;
        Clock::shared().startAt("2026-09-15");
        tandrel2d::TDDateOnline::setServerDate(tandrel2d::TDDate::now());
        season::data().active(kSeasonPassNone);
        while (season::data().getCurrentLevel() < season::data().getMaxLevel() / 2) season::data().addExp(1);
        season::data().didSyned();
        season::data().didShowMainProgress();
        stage = Layer::create();
        Scene* const scene = Scene::create();
        scene->addChild(stage);
        Director::shared().replaceScene(scene);
        Director::shared().frame(kStep);
    }
    void TearDown(benchmark::State&) override {
        stage = nullptr;
        Director::shared().shutDown();
        game.reset();
        window.reset();
        DataManager::forget();
        folder.reset();
    }

    void draw() const {
        Renderer& renderer = Director::shared().renderer();
        renderer.beginFrame(DrawTarget::window({{}, kFrame}, Director::shared().getWinSize()));
        renderer.endFrame();
        window->present();
        glFinish();  // else a new letter waits for all that is queued
    }

    std::unique_ptr<TemporaryFolder> folder;
    std::optional<GameApplication> game;
    std::unique_ptr<Window> window;
    Ptr<Layer> stage;
};

}  // namespace

// Through all levels: update, visit and filling the vertex buffer, and the longest frame of all.
BENCHMARK_DEFINE_F(SeasonPass, Scroll)(benchmark::State& state) {
    using Milliseconds = std::chrono::duration<double, std::milli>;
    if (!window) return state.SkipWithError("no GL driver");
    SeasonPassAlert* const alert = SeasonPassAlert::create();
    alert->showInNode(stage, false);
    auto* const levels = find<tandrel2d::TDScrollLayer>(alert).first();
    Director& director = Director::shared();
    director.frame(kStep);
    draw();
    double longest = 0;
    int frame = 0;
    for (auto _ : state) {
        const float way = static_cast<float>(frame++ % kFrames) / kFrames;
        const auto begin = std::chrono::steady_clock::now();
        levels->setContentOffset({0, levels->minOffsetY() * way}, false);
        director.actions().step(kStep);
        director.scheduler().step(kStep);
        director.getRunningScene()->visit(director.renderer(), {}, 0);
        const Milliseconds taken = std::chrono::steady_clock::now() - begin;
        longest = std::max(longest, taken.count());
        state.PauseTiming();
        draw();
        state.ResumeTiming();
    }
    state.counters["longest_ms"] = longest;
    state.counters["draw_calls"] = director.renderer().lastFrame().drawCalls;
}
BENCHMARK_REGISTER_F(SeasonPass, Scroll)->Unit(benchmark::kMillisecond)->Iterations(kFrames);
