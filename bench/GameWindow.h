#pragma once

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <memory>
#include <optional>

#include "app/GameApplication.h"
#include "data/DataManager.h"
#include "engine/action/ActionRunner.h"
#include "engine/base/Clock.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Files.h"
#include "engine/platform/Window.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/date/TDDateOnline.h"

// The started game in an offscreen window, with a fresh folder for its saves and a clock that only frames
// move. `window` is null without a GL driver.
class GameWindow : public benchmark::Fixture {
public:
    void SetUp(benchmark::State&) override {
        DataManager::forget();
        folder_ = std::make_unique<TemporaryFolder>();
        engine::Files::shared().setRoot(VELMORRAND_ASSETS);
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
        engine::Clock::shared().driveByHand();
        tandrel2d::TDDateOnline::setServerAddresses({});
        window = engine::Window::open({.size = kFrame, .offscreen = true, .verticalSync = false});
        if (window && game_.emplace().applicationDidFinishLaunching()) prepare();
    }
    void TearDown(benchmark::State&) override {
        engine::Director::shared().shutDown();
        game_.reset();
        window.reset();
        DataManager::forget();
        folder_.reset();
    }

protected:
    static constexpr float kStep = 1 / 60.0f;
    static constexpr engine::Size kFrame{1080, 1920};

    virtual void prepare() {}  // the player, and what is on screen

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

    std::unique_ptr<engine::Window> window;

private:
    std::unique_ptr<TemporaryFolder> folder_;
    std::optional<GameApplication> game_;
};
