#include <benchmark/benchmark.h>

#include <algorithm>
#include <optional>

#include "config/MergeConfig.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeItemProduce.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/Allocations.h"
#include "engine/base/Create.h"
#include "engine/files/Files.h"
#include "support/Cook.h"

using namespace engine;

namespace {

// A full board, as late players have it: generators that charge, pans that cook, a box that unlocks.
struct BoardRules : benchmark::Fixture {
    std::optional<Cook> player;
    MergeTilePageData* page = nullptr;

    void SetUp(benchmark::State&) override {
        Files::shared().setRoot(VELMORRAND_ASSETS);
        page = player.emplace().merge->getTilePageData();
        for (const auto& [key, item] : MergeTilePageData::Items(page->getItemDatas()))
            page->removeItemData(key);
        const std::pair<ItemID, int> kinds[] = {{1001, 3}, {1005, 2}, {601, 5}, {1002, 4}, {501, 4},
                                                {1009, 1}, {602, 6},  {407, 1}, {2001, 1}};
        for (int i = 0; const MergeTilePos* tile = page->getEmptyTilePos(false); ++i) {
            const auto& [itemID, itemLevel] = kinds[i % std::size(kinds)];
            const Ptr<MergeItemData> item =
                page->createNewItemData(itemID, itemLevel, tile->getRow(), tile->getCol());
            page->setItemData(item);
            item->didProduce();
            if (MergeItemBox* box = item->getBoxData()) box->unlock();
            if (item->isItemCookware()) cook(item);
        }
    }
    void TearDown(benchmark::State&) override { player.reset(); }

    // The dish that takes longest.
    static void cook(MergeItemData* pan) {
        const auto& dishes = MergeConfig::shareInstance()->getDishCfgs(pan->getItemID());
        const MergeItemDishCfg* longest = *std::ranges::max_element(
            dishes, [](auto* a, auto* b) { return a->getCookTime() < b->getCookTime(); });
        for (const MergeItemRecipeCfg* entry : longest->getItemRecipeCfgs())
            pan->getCookwareData().addIngredientItem(
                make<MergeItemData>(entry->getItemID(), entry->getItemLevel()));
        pan->getCookwareData().startCook();
    }
};

BENCHMARK_F(BoardRules, Merge)(benchmark::State& state) {
    const Ptr<MergeItemData> dragged = page->getItemData(0, 0), target = page->getItemData(1, 2);
    MergeRules rules(page);
    for (auto _ : state) {
        rules.merge(dragged, target);
        state.PauseTiming();
        target->didSplit();
        page->setItemData(target);
        page->setItemData(dragged);
        ReleasePool::shared().drain();
        state.ResumeTiming();
    }
}

BENCHMARK_F(BoardRules, Count)(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(page->getItemCount(1001, 3) + page->getCookingDishCount(1001, 3) +
                                 page->getCookDoneDishCount(1001, 3));
}

BENCHMARK_F(BoardRules, Tick)(benchmark::State& state) {
    const uint64_t before = countAllocations();
    for (auto _ : state)
        for (const auto& [key, item] : page->getItemDatas())
            benchmark::DoNotOptimize(item->getRemainSeconds() + item->getRemainPercentage());
    if (countAllocations() != before) state.SkipWithError("A tick allocates");
}

}  // namespace
