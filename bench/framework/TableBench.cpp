#include <benchmark/benchmark.h>

#include "engine/Allocations.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "framework/view/TDTableLayer.h"

using namespace tandrel2d;

namespace {

constexpr unsigned int kRows = 10000;
constexpr int kMostCells = 12 + 2;  // 480 points of rows of 44, and two that wait
constexpr float kStep = 13;         // points a frame

int cellsAlive = 0;

struct Cell : TDTableLayerCell {
    Cell() { ++cellsAlive; }
    ~Cell() override { --cellsAlive; }
};

struct Rows : TDTableLayerDataSource {
    unsigned int tableLayerNumberOfRows(TDTableLayer*) override { return kRows; }
    TDTableLayerCell* tableLayerCellForRow(TDTableLayer* table, unsigned int) override {
        ++shown;
        if (TDTableLayerCell* used = table->dequeueReusableCellWithIdentifier("row")) return used;
        return engine::createWith<Cell>([](Cell& cell) { return cell.init("row"); });
    }
    int shown = 0;
};

// A table that scrolls from end to end and back, without what its cells show.
void TableScroll(benchmark::State& state) {
    engine::Director& director = engine::Director::shared();
    Rows rows;
    const engine::Ptr<TDTableLayer> table = TDTableLayer::create({480, 480}, &rows);
    engine::Scene* scene = engine::Scene::create();
    scene->addChild(table);
    director.replaceScene(scene);
    director.frame(0);

    float step = kStep;
    for (auto _ : state) {
        const float next = table->getContentOffset().y + step;
        if (next > table->maxOffsetY() || next < table->minOffsetY()) step = -step;
        const int shown = rows.shown;
        const uint64_t allocations = countAllocations();
        table->setContentOffset(table->getContentOffset() + engine::Vec2{0, step}, false);
        if (rows.shown == shown && countAllocations() != allocations)
            state.SkipWithError("A step without a new cell allocates");
        if (cellsAlive > kMostCells) state.SkipWithError("Too many cells are alive");
        engine::ReleasePool::shared().drain();
    }
    director.shutDown();
}
BENCHMARK(TableScroll)->Unit(benchmark::kMicrosecond);

}  // namespace
