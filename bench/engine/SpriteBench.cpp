#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <string>

#include "engine/Allocations.h"
#include "engine/draw/Image.h"
#include "engine/draw/Sprite.h"
#include "engine/platform/Window.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

constexpr int kSprites = 10000;
constexpr float kStep = 1 / 60.0f;
constexpr Size kFrame{720, 1280};

class Mote : public Sprite {
public:
    static Mote* create(Texture* texture, int number) {
        return createWith<Mote>([&](Mote& mote) {
            if (!mote.initWithTexture(texture)) return false;
            mote.setPosition(number % 100 * 4.8f, number / 100 * 8.5f);
            mote.scheduleUpdate();
            return true;
        });
    }
    void update(float seconds) override {
        setRotation(getRotation() + 90 * seconds);
        setPosition(getPosition() + Vec2{seconds, -seconds});
    }
};

// Moving and turning sprites of one texture. The time is that of update, visit and filling the vertex buffer;
// the counter `frame_ms` tells how long the whole frame takes, GL's part included.
void Sprites(benchmark::State& state) {
    const auto window = Window::open({.size = kFrame, .offscreen = true, .verticalSync = false});
    if (!window) return state.SkipWithError("no GL driver");
    Image image;
    image.init(16, 16);
    std::ranges::fill(image.pixels(), uint8_t(255));
    Texture* const texture = Texture::create(image);

    Director& director = Director::shared();
    const Ptr<Scene> scene = Scene::create();
    for (int i = 0; i < kSprites; ++i) scene->addChild(Mote::create(texture, i));
    director.replaceScene(scene);
    for (int i = 0; i < 3; ++i) director.frame(kStep);  // buffers grow to their size

    Renderer& renderer = director.renderer();
    const uint64_t before = countAllocations();
    const auto start = std::chrono::steady_clock::now();
    for (auto _ : state) {
        director.scheduler().step(kStep);
        scene->visit(renderer, {}, 0);
        state.PauseTiming();
        renderer.beginFrame(DrawTarget::window({{}, kFrame}, director.getWinSize()));
        renderer.endFrame();
        window->present();
        state.ResumeTiming();
    }
    const uint64_t allocations = countAllocations() - before;
    const std::chrono::duration<double, std::milli> whole = std::chrono::steady_clock::now() - start;
    state.counters["frame_ms"] = whole.count() / state.iterations();
    state.counters["draw_calls"] = renderer.lastFrame().drawCalls;
    if (allocations > 0)
        state.SkipWithError(("A steady frame allocates: " + std::to_string(allocations)).c_str());
    director.shutDown();
}
BENCHMARK(Sprites)->Unit(benchmark::kMillisecond);

}  // namespace
