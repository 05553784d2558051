#include <benchmark/benchmark.h>

#include <filesystem>
#include <string>

#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"
#include "framework/localization/TDLocalizedString.h"

using namespace tandrel2d;

namespace {

// A text that was asked for before, from a table of 2,000.
void LocalisedText(benchmark::State& state) {
    const std::string table = std::filesystem::temp_directory_path() / "velmorrand-bench-texts.plist";
    engine::ValueMap texts;
    for (int i = 0; i < 2000; ++i) texts["Screen.Text" + std::to_string(i)] = engine::Value("Hello");
    engine::writePropertyList(texts, table);
    const std::string key = "Screen.Text77";
    if (TDLocalizedString::getLocalizedString(key, table)->getString() != "Hello")
        state.SkipWithError("No text");
    for (auto _ : state) benchmark::DoNotOptimize(TDLocalizedString::getLocalizedString(key, table));
    std::filesystem::remove(table);
    TDLocalizedString::clearCache();
}
BENCHMARK(LocalisedText);

}  // namespace
