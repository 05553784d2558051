#include <benchmark/benchmark.h>

#include "config/MergeConfig.h"
#include "engine/base/Random.h"
#include "support/OrderItems.h"
#include "support/Tables.h"

namespace {

using Generator = LeaderboardOrderGenerator;

// One group of leaderboard orders for a late player with a full board. The argument is the energy that the
// group must have at least, in percent of its target: beyond 108 no search can succeed, and all are tried.
void OrderNeeds_LeaderboardGroup(benchmark::State& state) {
    openPack();
    engine::Random::shared().seed(1);
    const Generator::Settings& settings = MergeConfig::shareInstance()->getLeaderboardCfg()->getSettings();
    const std::map<int, Generator::Item> items = orderItems();
    const std::vector<int> candidates = orderCandidates(items, settings);
    const Generator generator(settings, items, [] { return engine::Random::shared().unit(); });

    Generator::Stock stock;
    for (const auto& [index, item] : items)
        if (item.itemLevel <= 4) stock.counts.add(index);
    for (int i = 0; i < 6; ++i) stock.prepared[candidates[i]].push_back(candidates);
    const Generator::Result last = generator.generate(candidates, stock, {}, 1, 0);
    Generator::History history(1);
    for (const Generator::Order& order : last.orders) history[0].push_back(order.items);

    const double least = Generator::getTarget(settings, 2) * static_cast<double>(state.range(0)) / 100;
    int calls = 0;
    for (auto _ : state) {
        Generator::Result result = generator.generate(candidates, stock, history, 2, least);
        calls = result.searchCalls;
        benchmark::DoNotOptimize(result);
    }
    state.counters["steps"] = calls;
}
BENCHMARK(OrderNeeds_LeaderboardGroup)->Arg(0)->Arg(107)->Arg(110)->Unit(benchmark::kMillisecond);

}  // namespace
