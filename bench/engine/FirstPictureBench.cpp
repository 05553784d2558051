#include <benchmark/benchmark.h>

#include <cstdlib>
#include <string>

#include "engine/support/TemporaryFolder.h"

namespace {

// The whole game in a process of its own, from its start over the first picture to its end.
void FirstPicture(benchmark::State& state) {
    const TemporaryFolder saves;
    const std::string command =
        std::string("\"") + VELMORRAND_LAUNCHER + "\" --offscreen --seconds 0.001 --writable " + saves.path();
    for (auto _ : state)
        if (std::system(command.c_str()) != 0) return state.SkipWithError("the game does not start");
}
BENCHMARK(FirstPicture)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
