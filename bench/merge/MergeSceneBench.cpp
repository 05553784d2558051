/*
 * Measures a frame of the whole merge scene with no free cell left on its board. `prepare` sets up
 * the player, then fills the page and opens the scene last, so the layer loads and builds on
 * finished data.
 */
#include "GameWindow.h"
#include "common/Constants.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeTilePageData.h"
#include "merge/game/MergeGameLayer.h"
#include "support/GameFixture.h"

using namespace engine;

namespace {

// The kitchen late in the game: a full board, all customers and panels.
struct MergeScene : GameWindow {
    void prepare() override {
        GameFixture::latePlayer();
        fillBoard();
        open();
    }

    static void fillBoard() {
        MergeTilePageData* const page = DataManager::currentMergeData()->getTilePageData();
        // Each pass asks anew for a free cell, and the loop ends when there is none. Levels run
        // from 1 to 8 and start over, as 8 % 8 + 1 = 1.
        for (int level = 1; const MergeTilePos* const tile = page->getEmptyTilePos(false);
             level = level % 8 + 1)
            page->setItemData(page->createNewItemData(1005, level, tile->getRow(), tile->getCol()));
    }
    // As behind the loading cover, with some time to settle.
    static void open() {
        Scene* const scene = MergeGameLayer::scene();
        auto* const layer = dynamic_cast<MergeGameLayer*>(scene->getChildByTag(kSceneLayerTag));
        layer->load();
        layer->build();
        Director::shared().replaceScene(scene);
        for (int i = 0; i < 300; ++i) Director::shared().frame(kStep);
    }
};

}  // namespace

BENCHMARK_DEFINE_F(MergeScene, Frame)(benchmark::State& state) { measureFrames(state); }
BENCHMARK_REGISTER_F(MergeScene, Frame)->Unit(benchmark::kMillisecond)->Iterations(500);
