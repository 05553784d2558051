#pragma once

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <memory>
#include <optional>

#include "app/GameApplication.h"
#include "data/DataManager.h"
#include "engine/Allocations.h"
#include "engine/action/ActionRunner.h"
#include "engine/base/Clock.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Files.h"
#include "engine/platform/Window.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/date/TDDateOnline.h"

// The started game, with a fresh folder for its saves and a clock that only frames move.
class StartedGame : public benchmark::Fixture {
public:
    void SetUp(benchmark::State&) override {
        DataManager::forget();
        folder = std::make_unique<TemporaryFolder>();
        engine::Files::shared().setRoot(VELMORRAND_ASSETS);
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
        engine::Clock::shared().driveByHand();
        tandrel2d::TDDateOnline::setServerAddresses({});
        if (!openView() || !game_.emplace().applicationDidFinishLaunching()) return;
        DataManager::sharedInstance();  // as the splash does
        prepare();
    }
    void TearDown(benchmark::State&) override {
        engine::Director::shared().shutDown();
        game_.reset();
        DataManager::forget();
        folder.reset();
    }

protected:
    static constexpr float kStep = 1 / 60.0f;
    static constexpr engine::Size kFrame{1080, 1920};

    virtual bool openView() {
        engine::Director::shared().setView(engine::View::create("bench"));
        engine::Director::shared().getView()->setFrameSize(kFrame);
        return true;
    }
    virtual void prepare() {}  // the player, and what is on screen

    std::unique_ptr<TemporaryFolder> folder;

private:
    std::optional<GameApplication> game_;
};

// The same in an offscreen window. `window` is null without a GL driver.
class GameWindow : public StartedGame {
public:
    void TearDown(benchmark::State& state) override {
        StartedGame::TearDown(state);
        window.reset();
    }

protected:
    bool openView() override {
        window = engine::Window::open({.size = kFrame, .offscreen = true, .verticalSync = false});
        return window != nullptr;
    }

    // The game's part of a frame: update, visit and filling the vertex buffer.
    static void step() {
        engine::Director& director = engine::Director::shared();
        director.actions().step(kStep);
        director.scheduler().step(kStep);
        director.getRunningScene()->visit(director.renderer(), {}, 0);
    }
    // The driver's part.
    void draw() const {
        engine::Director& director = engine::Director::shared();
        director.renderer().beginFrame(engine::DrawTarget::window({{}, kFrame}, director.getWinSize()));
        director.renderer().endFrame();
        window->present();
    }

    // The time is that of the game's part alone.
    void measureFrames(benchmark::State& state) const {
        if (!window) return state.SkipWithError("no GL driver");
        uint64_t allocations = 0;
        for (auto _ : state) {
            const uint64_t before = countAllocations();
            step();
            allocations += countAllocations() - before;
            state.PauseTiming();
            draw();
            state.ResumeTiming();
        }
        state.counters["draw_calls"] = engine::Director::shared().renderer().lastFrame().drawCalls;
        state.counters["allocations"] = benchmark::Counter(allocations, benchmark::Counter::kAvgIterations);
    }

    std::unique_ptr<engine::Window> window;
};
