#include <chrono>
#include <filesystem>

#include "GameWindow.h"
#include "app/SplashLayer.h"
#include "config/DataConfig.h"
#include "config/MergeConfig.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/base/Create.h"
#include "framework/coding/SaveSet.h"
#include "support/GameFixture.h"
#include "support/SavedRecords.h"

using namespace engine;

namespace {

// Somebody late in the game with a full board, full inventories and every event running.
struct WholePlayer : StartedGame {
    void prepare() override {
        Clock::shared().startAt("2026-03-13 10:00:00");  // a Friday: every event may run
        GameFixture::latePlayer();
        startEvents();
        fill();
        DataManager::saveDataManager();
        tandrel2d::SaveSet::finish();
    }
    void TearDown(benchmark::State& state) override {
        StartedGame::TearDown(state);
        tandrel2d::TDDateOnline::setServerDate(nullptr);
    }

    static void fill() {
        MergeData* const merge = DataManager::currentMergeData();
        MergeTilePageData* const page = merge->getTilePageData();
        while (const MergeTilePos* const tile = page->getEmptyTilePos(false))
            page->setItemData(page->createNewItemData(1005, 4, tile->getRow(), tile->getCol()));
        MergeInventoryData* const inventory = merge->getInventoryData();
        while (inventory->getCapacity() < 30) inventory->unlockNewSlot();
        while (inventory->pushItem(make<MergeItemData>(1001, 3))) continue;
        merge->getTempInventoryData()->addItem(1001, 1, 50);
    }

    double countBytes() const {
        double bytes = 0;
        for (const auto& entry : std::filesystem::directory_iterator(folder->path() + "Data"))
            if (entry.is_regular_file()) bytes += static_cast<double>(entry.file_size());
        return bytes;
    }
};

// From the splash's first picture to the point where a main scene can be built, without the splash's own
// wait.
BENCHMARK_F(WholePlayer, Boot)(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        DataManager::forget();
        SplashLayer* const splash = SplashLayer::create(false);
        Scene* const scene = Scene::create();
        scene->addChild(splash);
        Director::shared().replaceScene(scene);
        Director::shared().frame(0);
        state.ResumeTiming();
        DataConfig::shareInstance()->init();  // both are empty in a new process
        MergeConfig::shareInstance()->init();
        splash->loadGame(0);
    }
}

// Writing every file: the processor time is that of the game thread, `disk_ms` is what its files then take.
BENCHMARK_F(WholePlayer, SavePlayer)(benchmark::State& state) {
    double disk = 0;
    for (auto _ : state) {
        for (tandrel2d::TDCoding* const record : savedRecords()) record->dataChanged();
        DataManager::saveDataManager();
        state.PauseTiming();
        const auto start = std::chrono::steady_clock::now();
        tandrel2d::SaveSet::finish();
        disk += std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
        ReleasePool::shared().drain();
        state.ResumeTiming();
    }
    state.counters["disk_ms"] = benchmark::Counter(disk, benchmark::Counter::kAvgIterations);
    state.counters["bytes"] = countBytes();
}

}  // namespace
