/*
 * Times how long a large window takes to build and show, and counts the heap bytes still in use
 * after a thousand further openings. `StoreLikeAlert` adds rows of panel, icon, text and button to
 * an `AlertBoard`. The benchmark opens it over an empty layer, with the sheet loaded beforehand.
 */
#include <malloc.h>

#include "GameWindow.h"
#include "platform/AppData.h"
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
            // Rows stand 90 apart: the first at 100, the last at 100 + 90 * 24 = 2260.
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

}  // namespace

// A window of a hundred nodes, its textures loaded. What a thousand openings leave in memory is counted too.
BENCHMARK_DEFINE_F(StartedGame, OpenAlert)(benchmark::State& state) {
    Scene* const scene = Scene::create();
    Layer* const below = Layer::create();
    scene->addChild(below);
    Director::shared().replaceScene(scene);
    Director::shared().frame(0);
    AppData::shared()->getAppSettings()->setIsEffectSoundOn(false);  // the last sounds would stay in memory
    tandrel2d::TDSpriteFrameLoader sheet;
    sheet.load("Common/Common", tandrel2d::kTextureWebp);
    const auto open = [&] {
        StoreLikeAlert* const alert = StoreLikeAlert::create();
        alert->showInNode(below, true);
        return alert;
    };
    const auto close = [](AlertBoard* alert) {
        alert->dismissAlert();
        Director::shared().frame(kStep);
    };
    // One opening goes ahead of the loop, so that whatever only the first one sets up counts
    // neither as time nor as memory left behind.
    close(open());
    for (auto _ : state) {
        AlertBoard* const alert = open();
        state.PauseTiming();
        close(alert);
        state.ResumeTiming();
    }
    const std::size_t before = mallinfo2().uordblks;
    for (int i = 0; i < 1000; ++i) close(open());
    // Subtracting as double lets a heap that shrank show as a negative number, where unsigned
    // values would wrap around. The counter is the sum over all openings: 8000 means 8 bytes for
    // each.
    state.counters["left"] = mallinfo2().uordblks - static_cast<double>(before);
}
BENCHMARK_REGISTER_F(StartedGame, OpenAlert)->Unit(benchmark::kMillisecond);
