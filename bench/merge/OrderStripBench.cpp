#include "GameWindow.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeTilePageData.h"
#include "support/BoardStand.h"
#include "support/StripStand.h"

using namespace engine;

namespace {

// Eight customers who want three things each, above a full board.
struct OrderStrip : StartedGame {
    void prepare() override {
        std::vector<std::vector<StripStand::Wish>> wishes;
        for (int i = 1; i <= 8; ++i) wishes.push_back({{1001, i}, {1005, i}, {2001, 1}});
        StripStand::invite(wishes);
        BoardStand::fill(DataManager::currentMergeData()->getTilePageData(), BoardStand::samples());
        StripStand* const stand = StripStand::create();
        strip = stand->strip();
        Scene* const scene = Scene::create();
        scene->addChild(stand);
        Director::shared().replaceScene(scene);
        Director::shared().frame(0);
    }

    MergeOrderLayer* strip = nullptr;
};

}  // namespace

// All cards recount after a change of the board that one of them waits for.
BENCHMARK_DEFINE_F(OrderStrip, Update)(benchmark::State& state) {
    MergeTilePageData* const page = DataManager::currentMergeData()->getTilePageData();
    const Ptr<MergeItemData> item = page->getItemData(1, 6);  // the only one of its kind
    bool isThere = true;
    for (auto _ : state) {
        isThere ? page->removeItemData(item) : page->setItemData(item);
        isThere = !isThere;
        strip->updateOrderStatus();
    }
}
BENCHMARK_REGISTER_F(OrderStrip, Update)->Unit(benchmark::kMicrosecond);
