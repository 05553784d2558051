#include <benchmark/benchmark.h>

#include "app/GameApplication.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeTilePageData.h"
#include "debug/SampleItems.h"
#include "engine/Allocations.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/input/EventDispatcher.h"
#include "engine/platform/Window.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "framework/date/TDDateOnline.h"
#include "support/BoardStand.h"

using namespace engine;

namespace {

constexpr float kStep = 1 / 60.0f;
constexpr Size kFrame{360, 640};

// A full board in the middle of a long evening: 63 items, 20 of them animated, 5 timers running.
std::vector<BoardStand::Spot> evening() {
    std::vector<BoardStand::Spot> spots{{601, 6}, {602, 6}, {603, 5}, {604, 5}, {605, 4}, {606, 4}, {607, 5},
                                        {501, 5}, {502, 6}, {503, 7}, {504, 5}, {505, 6}, {506, 7}, {409, 1},
                                        {101, 5}, {102, 5}, {301, 1}, {302, 1}, {403, 1}, {404, 1}};
    for (int i = 0; spots.size() < 63; ++i) spots.push_back({1001 + i % 17, 1 + i % 8});
    return spots;
}

class Evening {
public:
    Evening() {
        Files::shared().setRoot(VELMORRAND_ASSETS);
        Clock::shared().driveByHand();
        tandrel2d::TDDateOnline::setServerAddresses({});
        window_ = Window::open({.size = kFrame, .offscreen = true, .verticalSync = false});
        if (!window_) return;
        game_.applicationDidFinishLaunching();
        MergeTilePageData* const page = DataManager::currentMergeData()->getTilePageData();
        BoardStand::fill(page, evening());
        for (const int col : {0, 1}) sample::empty(page->getItemData(0, col));
        for (const int col : {1, 2}) sample::cook(page->getItemData(1, col));
        page->getItemData(8, 6)->setBubble(true);
        stand_ = BoardStand::create(page);
        scene_ = Scene::create();
        scene_->addChild(stand_);
        Director::shared().replaceScene(scene_);
        for (int i = 0; i < 30; ++i) Director::shared().frame(kStep);
    }
    ~Evening() {
        stand_ = nullptr;
        scene_ = nullptr;
        Director::shared().shutDown();
    }

    bool isOpen() const { return window_ != nullptr; }
    Scene* scene() const { return scene_; }
    MergeTilePageLayer& board() const { return *stand_->board(); }

private:
    GameApplication game_;
    std::unique_ptr<Window> window_;
    Ptr<BoardStand> stand_;
    Ptr<Scene> scene_;
};

// The time is that of update and of queueing the drawing.
void BusyBoard(benchmark::State& state) {
    const Evening evening;
    if (!evening.isOpen()) return state.SkipWithError("no GL driver");
    Director& director = Director::shared();
    Renderer& renderer = director.renderer();
    const uint64_t before = countAllocations();
    for (auto _ : state) {
        director.scheduler().step(kStep);
        evening.scene()->visit(renderer, {}, 0);
        state.PauseTiming();
        renderer.flush();
        state.ResumeTiming();
    }
    state.counters["allocations"] =
        benchmark::Counter(countAllocations() - before, benchmark::Counter::kAvgIterations);
    director.frame(kStep);
    state.counters["draw_calls"] = renderer.lastFrame().drawCalls;
}
BENCHMARK(BusyBoard)->Unit(benchmark::kMillisecond)->Iterations(1000);

// The frame in which the player lets go of an item above its like, on the same board.
void MergeOnABusyBoard(benchmark::State& state) {
    const Evening evening;
    if (!evening.isOpen()) return state.SkipWithError("no GL driver");
    MergeTilePageLayer& board = evening.board();
    Director& director = Director::shared();
    const auto wait = [&director](int frames) {
        for (int i = 0; i < frames; ++i) director.frame(kStep);
    };
    static constexpr ItemID kItem = 1012;
    const auto put = [&board](int col) {
        if (MergeItemNode* const there = board.getMergeItemNode(8, col)) board.onDeleteItemNode(there);
        const Ptr<MergeItemData> item = make<MergeItemData>(kItem, 2);
        item->setPos(8, col);
        board.onPopTempInventory(item, {});
    };
    for (auto _ : state) {
        state.PauseTiming();
        put(0);
        put(1);
        wait(60);
        const Vec2 from = board.getTilePositionForWorldSpace(8, 0),
                   to = board.getTilePositionForWorldSpace(8, 1);
        director.events().touchBegan(0, from);
        director.events().touchMoved(0, to);
        wait(2);
        state.ResumeTiming();
        director.events().touchEnded(0, to);
        director.scheduler().step(kStep);
        evening.scene()->visit(director.renderer(), {}, 0);
        state.PauseTiming();
        if (!board.getMergeItemNode(8, 1) || board.getMergeItemNode(8, 1)->getItemLevel() != 3)
            state.SkipWithError("nothing was merged");
        wait(30);
        state.ResumeTiming();
    }
}
BENCHMARK(MergeOnABusyBoard)->Unit(benchmark::kMillisecond)->Iterations(50);

}  // namespace
