#include "GameWindow.h"
#include "common/Constants.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/Allocations.h"
#include "merge/game/MergeGameLayer.h"
#include "support/GameFixture.h"

using namespace engine;

namespace {

struct LatePlayer : GameFixture {
    using GameFixture::latePlayer;
};

// The kitchen late in the game: a full board, all customers and panels.
struct MergeScene : GameWindow {
    void prepare() override {
        LatePlayer::latePlayer();
        fillBoard();
        open();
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
};

}  // namespace

// The time is that of update, visit and filling the vertex buffer.
BENCHMARK_DEFINE_F(MergeScene, Frame)(benchmark::State& state) {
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
    state.counters["draw_calls"] = Director::shared().renderer().lastFrame().drawCalls;
    state.counters["allocations"] = benchmark::Counter(allocations, benchmark::Counter::kAvgIterations);
}
BENCHMARK_REGISTER_F(MergeScene, Frame)->Unit(benchmark::kMillisecond)->Iterations(500);
