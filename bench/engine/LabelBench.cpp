#include <benchmark/benchmark.h>

#include "engine/text/Label.h"

using namespace engine;

// A label that looks for the largest size in which its text fits: a thousand sizes within a frame.
static void FontSizes(benchmark::State& state) {
    const Ptr<Label> label = Label::createWithSystemFont(
        "Merge two dishes of a kind, serve your guests in time and open a new restaurant.", "Arial", 60);
    label->setDimensions({300, 0});
    float height = 0;
    for (auto _ : state) {
        for (int i = 1; i <= 1000; ++i) {
            label->setSystemFontSize(0.06f * i);
            height += label->getContentSize().height;
        }
    }
    benchmark::DoNotOptimize(height);
}
BENCHMARK(FontSizes)->Unit(benchmark::kMillisecond);
