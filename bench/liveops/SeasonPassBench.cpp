#include <GLES2/gl2.h>

#include <algorithm>
#include <chrono>

#include "GameWindow.h"
#include "framework/date/TDDate.h"
#include "liveops/seasonpass/SeasonPassAlert.h"
#include "player/Find.h"

using namespace engine;

namespace {

constexpr int kFrames = 240;  // from the last level to the first

// The season's window in the middle of its levels.
struct SeasonPass : GameWindow {
    void prepare() override {
        Clock::shared().startAt("2026-09-15");
        tandrel2d::TDDateOnline::setServerDate(tandrel2d::TDDate::now());
        current::seasonPass().active(kSeasonPassNone);
        while (current::seasonPass().getCurrentLevel() < current::seasonPass().getMaxLevel() / 2)
            current::seasonPass().addExp(1);
        current::seasonPass().didSyned();
        current::seasonPass().didShowMainProgress();
        stage = Layer::create();
        Scene* const scene = Scene::create();
        scene->addChild(stage);
        Director::shared().replaceScene(scene);
        Director::shared().frame(kStep);
    }
    void TearDown(benchmark::State& state) override {
        stage = nullptr;
        GameWindow::TearDown(state);
    }

    void drawToTheEnd() const {
        draw();
        glFinish();  // else a new letter waits for all that is queued
    }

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
    Director::shared().frame(kStep);
    drawToTheEnd();
    double longest = 0;
    int frame = 0;
    for (auto _ : state) {
        const float way = static_cast<float>(frame++ % kFrames) / kFrames;
        const auto begin = std::chrono::steady_clock::now();
        levels->setContentOffset({0, levels->minOffsetY() * way}, false);
        step();
        const Milliseconds taken = std::chrono::steady_clock::now() - begin;
        longest = std::max(longest, taken.count());
        state.PauseTiming();
        drawToTheEnd();
        state.ResumeTiming();
    }
    state.counters["longest_ms"] = longest;
    state.counters["draw_calls"] = Director::shared().renderer().lastFrame().drawCalls;
}
BENCHMARK_REGISTER_F(SeasonPass, Scroll)->Unit(benchmark::kMillisecond)->Iterations(kFrames);
