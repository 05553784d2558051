#include <benchmark/benchmark.h>

#include <optional>

#include "config/MergeConfig.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/base/Create.h"
#include "support/Cook.h"
#include "support/Tables.h"

using namespace engine;

namespace {

// A late level with all its customers at once, and a full board of ingredients and half-filled cookware.
struct OrderNeeds : benchmark::Fixture {
    std::optional<Cook> player;
    MergeTilePageData* page = nullptr;
    MergeOrderManager* orders = nullptr;

    void SetUp(benchmark::State&) override {
        openPack();
        MergeData& merge = *player.emplace().merge;
        merge.orderUpgrade(60);
        page = merge.getTilePageData();
        orders = merge.getOrderManager();
        for (const MergeOrderCfg* cfg : MergeConfig::shareInstance()->getOrderCfgs(60))
            orders->addNewOrder(make<MergeOrderData>(nullptr, cfg));
        for (const auto& [key, item] : MergeTilePageData::Items(page->getItemDatas()))
            page->removeItemData(key);
        for (int i = 0; const MergeTilePos* tile = page->getEmptyTilePos(false); ++i) {
            const bool isCookware = i % 8 == 0;
            const ItemID id = isCookware ? 501 + i / 8 % 6 : 1001 + i % 17;
            MergeItemData* const item =
                page->createNewItemData(id, 1 + i % 4, tile->getRow(), tile->getCol());
            page->setItemData(item);
            if (const auto& dishes = MergeConfig::shareInstance()->getDishCfgs(id);
                isCookware && !dishes.empty())
                fill(item, *dishes.first());
        }
    }
    void TearDown(benchmark::State&) override { player.reset(); }

    static void fill(MergeItemData* cookware, const MergeItemDishCfg& dish) {
        const MergeItemRecipeCfg* part = dish.getItemRecipeCfgs().first();
        cookware->getCookwareData().addIngredientItem(
            make<MergeItemData>(part->getItemID(), part->getItemLevel()));
    }
};

// What the board asks for after every move.
BENCHMARK_F(OrderNeeds, Recount)(benchmark::State& state) {
    for (auto _ : state) {
        tandrel2d::didChange();
        orders->updateOrderItemIndexs();
        ReleasePool::shared().drain();
    }
    state.counters["orders"] = orders->getOrderDatas().size();
    state.counters["items"] = page->getItemDatas().size();
}

}  // namespace
