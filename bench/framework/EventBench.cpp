#include <benchmark/benchmark.h>

#include "framework/event/TDEventCenter.h"

using namespace tandrel2d;

namespace {

void PostEvent(benchmark::State& state) {
    struct Target : engine::Ref {
    } targets[100];
    TDEventCenter centre;
    int calls = 0;
    for (Target& target : targets) centre.addListener("event", &target, [&calls](TDEvent*) { ++calls; });
    for (auto _ : state) centre.postEvent("event");
    benchmark::DoNotOptimize(calls);
}
BENCHMARK(PostEvent);

}  // namespace
