/*
 * Measures frames of a crowded merge board, both at rest and at the moment two items merge.
 * `prepare` fills the current player's page, shows it through a `BoardStand` and keeps the stand's
 * board in `board` for the benchmarks. The merge benchmark lays a fresh pair into two cells before
 * each pass and drags one onto the other through the event dispatcher. Only the release and the
 * step after it are on the clock.
 */
#include "GameWindow.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeTilePageData.h"
#include "debug/SampleItems.h"
#include "engine/input/EventDispatcher.h"
#include "support/BoardStand.h"

using namespace engine;

namespace {

// A full board in the middle of a long evening: 63 items, 20 of them animated, 5 timers running.
std::vector<BoardStand::Spot> evening() {
    std::vector<BoardStand::Spot> spots{{601, 6}, {602, 6}, {603, 5}, {604, 5}, {605, 4}, {606, 4}, {607, 5},
                                        {501, 5}, {502, 6}, {503, 7}, {504, 5}, {505, 6}, {506, 7}, {409, 1},
                                        {101, 5}, {102, 5}, {301, 1}, {302, 1}, {403, 1}, {404, 1}};
    // The list above gives 20 spots, so this adds 43. The last has i = 42: item 1001 + 8 = 1009 at
    // level 1 + 2 = 3.
    for (int i = 0; spots.size() < 63; ++i) spots.push_back({1001 + i % 17, 1 + i % 8});
    return spots;
}

struct Evening : GameWindow {
    void prepare() override {
        MergeTilePageData* const page = DataManager::currentMergeData()->getTilePageData();
        BoardStand::fill(page, evening());
        for (const int col : {0, 1}) sample::empty(page->getItemData(0, col));
        for (const int col : {1, 2}) sample::cook(page->getItemData(1, col));
        page->getItemData(8, 6)->setBubble(true);
        BoardStand* const stand = BoardStand::create(page);
        board = stand->board();
        Scene* const scene = Scene::create();
        scene->addChild(stand);
        Director::shared().replaceScene(scene);
        wait(30);
    }
    static void wait(int frames) {
        for (int i = 0; i < frames; ++i) Director::shared().frame(kStep);
    }

    MergeTilePageLayer* board = nullptr;
};

}  // namespace

BENCHMARK_DEFINE_F(Evening, Frame)(benchmark::State& state) { measureFrames(state); }
BENCHMARK_REGISTER_F(Evening, Frame)->Unit(benchmark::kMillisecond)->Iterations(1000);

// The frame in which the player lets go of an item above its like, on the same board.
BENCHMARK_DEFINE_F(Evening, Merge)(benchmark::State& state) {
    if (!window) return state.SkipWithError("no GL driver");
    EventDispatcher& events = Director::shared().events();
    static constexpr ItemID kItem = 1012;
    // Empties the cell before filling it, since a merge leaves its level 3 result in column 1,
    // where the next pass needs a level 2 item.
    const auto put = [this](int col) {
        if (MergeItemNode* const there = board->getMergeItemNode(8, col)) board->onDeleteItemNode(there);
        const Ptr<MergeItemData> item = make<MergeItemData>(kItem, 2);
        item->setPos(8, col);
        board->onPopTempInventory(item, {});
    };
    for (auto _ : state) {
        state.PauseTiming();
        put(0);
        put(1);
        wait(60);
        const Vec2 from = board->getTilePositionForWorldSpace(8, 0),
                   to = board->getTilePositionForWorldSpace(8, 1);
        events.touchBegan(0, from);
        events.touchMoved(0, to);
        wait(2);
        state.ResumeTiming();
        events.touchEnded(0, to);
        step();
        state.PauseTiming();
        // Two items of level 2 must have become one of level 3. Without this check, a drag that
        // missed would pass for a very fast merge.
        if (!board->getMergeItemNode(8, 1) || board->getMergeItemNode(8, 1)->getItemLevel() != 3)
            state.SkipWithError("nothing was merged");
        wait(30);
        state.ResumeTiming();
    }
}
BENCHMARK_REGISTER_F(Evening, Merge)->Unit(benchmark::kMillisecond)->Iterations(50);
