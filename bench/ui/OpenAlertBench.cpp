#include <benchmark/benchmark.h>
#include <malloc.h>

#include "app/GameApplication.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"
#include "framework/date/TDDateOnline.h"
#include "ui/AlertBoard.h"
#include "ui/Look.h"

using namespace engine;

namespace {

constexpr int kRows = 25;  // of four nodes

// As much as a full store shows.
class StoreLikeAlert : public AlertBoard {
public:
    static StoreLikeAlert* create() { return createAlert<StoreLikeAlert>(); }
    StoreLikeAlert() : AlertBoard(card({1567, 2600}, {1470, 2300}), None) {}

    bool createView() override {
        if (!AlertBoard::createView()) return false;
        updateTitleLabel("Store");
        for (int i = 0; i < kRows; ++i) {
            const Vec2 place{0, 100 + 90.0f * i};
            put(this, stretched("Common/panelBg.png", {1400, 0}), anchor::bottom, place);
            put(this, frame("Common/icon_diamond.png"), anchor::bottom, place + Vec2{-600, 0});
            put(this, label("A basket of seven strawberries", style::info, {600}), anchor::bottom, place);
            put(menu_, MenuItemSpriteExt::create("Common/button_info.png", nullptr, design(Size{100, 100})),
                anchor::bottom, place + Vec2{600, 0});
        }
        return true;
    }
};

// The started game without a window.
Node* stage() {
    static GameApplication game;
    static Layer* const layer = [] {
        Files::shared().setRoot(VELMORRAND_ASSETS);
        Clock::shared().driveByHand();
        tandrel2d::TDDateOnline::setServerAddresses({});
        Director::shared().setView(View::create("bench"));
        Director::shared().getView()->setFrameSize({1080, 1920});
        game.applicationDidFinishLaunching();
        Scene* const scene = Scene::create();
        Layer* const made = Layer::create();
        scene->addChild(made);
        Director::shared().replaceScene(scene);
        Director::shared().frame(0);
        return made;
    }();
    return layer;
}

}  // namespace

// A window of a hundred nodes, its textures loaded. What a thousand openings leave in memory is counted too.
static void OpenAlert(benchmark::State& state) {
    Node* const below = stage();
    tandrel2d::TDSpriteFrameLoader sheet;
    sheet.load("Common/Common", tandrel2d::kTextureWebp);
    const auto open = [&] {
        StoreLikeAlert* const alert = StoreLikeAlert::create();
        alert->showInNode(below, true);
        return alert;
    };
    const auto close = [](AlertBoard* alert) {
        alert->dismissAlert();
        Director::shared().frame(1 / 60.0f);
    };
    close(open());
    for (auto _ : state) {
        AlertBoard* const alert = open();
        state.PauseTiming();
        close(alert);
        state.ResumeTiming();
    }
    const std::size_t before = mallinfo2().uordblks;
    for (int i = 0; i < 1000; ++i) close(open());
    state.counters["left"] = mallinfo2().uordblks - static_cast<double>(before);
}
BENCHMARK(OpenAlert)->Unit(benchmark::kMillisecond);
