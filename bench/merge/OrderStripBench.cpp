#include <benchmark/benchmark.h>

#include "app/GameApplication.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"
#include "framework/date/TDDateOnline.h"
#include "support/BoardStand.h"
#include "support/StripStand.h"

using namespace engine;

namespace {

// Eight customers who want three things each, above a full board.
MergeOrderLayer* openStrip() {
    static GameApplication game;
    Files::shared().setRoot(VELMORRAND_ASSETS);
    Clock::shared().driveByHand();
    tandrel2d::TDDateOnline::setServerAddresses({});
    Director::shared().setView(View::create("bench"));
    Director::shared().getView()->setFrameSize({1080, 1920});
    game.applicationDidFinishLaunching();

    std::vector<std::vector<StripStand::Wish>> wishes;
    for (int i = 1; i <= 8; ++i) wishes.push_back({{1001, i}, {1005, i}, {2001, 1}});
    StripStand::invite(wishes);
    BoardStand::fill(DataManager::currentMergeData()->getTilePageData(), BoardStand::samples());
    StripStand* const stand = StripStand::create();
    Scene* const scene = Scene::create();
    scene->addChild(stand);
    Director::shared().replaceScene(scene);
    Director::shared().frame(0);
    return stand->strip();
}

}  // namespace

// All cards recount after a change of the board that one of them waits for.
static void OrderStrip(benchmark::State& state) {
    static MergeOrderLayer* const strip = openStrip();
    MergeTilePageData* const page = DataManager::currentMergeData()->getTilePageData();
    const Ptr<MergeItemData> item = page->getItemData(1, 6);  // the only one of its kind
    bool isThere = true;
    for (auto _ : state) {
        isThere ? page->removeItemData(item) : page->setItemData(item);
        isThere = !isThere;
        strip->updateOrderStatus();
    }
}
BENCHMARK(OrderStrip)->Unit(benchmark::kMicrosecond);
