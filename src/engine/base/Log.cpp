#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>
#include <set>
#include <string>

namespace engine {
namespace {

struct State {
    std::mutex mutex;
    std::function<void(std::string_view)> sink;
    std::set<std::string, std::less<>> saidOnce;
};

// Never destroyed: other threads may still log while the process ends.
State& state() {
    static State& state = *new State;
    return state;
}

}  // namespace

void log(std::string_view line) {
    State& state = engine::state();
    const std::lock_guard lock(state.mutex);
    if (state.sink) return state.sink(line);
    std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
}

void logOnce(std::string_view line) {
    {
        State& state = engine::state();
        const std::lock_guard lock(state.mutex);
        if (!state.saidOnce.emplace(line).second) return;
    }
    log(line);
}

void setLogSink(std::function<void(std::string_view)> sink) {
    State& state = engine::state();
    const std::lock_guard lock(state.mutex);
    state.saidOnce.clear();
    state.sink = std::move(sink);
}

}  // namespace engine
