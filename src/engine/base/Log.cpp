#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>
#include <set>

namespace engine {
namespace {

std::mutex mutex;
std::function<void(std::string_view)> logSink;
std::set<std::string, std::less<>> saidOnce;

}  // namespace

void log(std::string_view line) {
    const std::lock_guard lock(mutex);
    if (logSink) return logSink(line);
    std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
}

void logOnce(std::string_view line) {
    {
        const std::lock_guard lock(mutex);
        if (!saidOnce.emplace(line).second) return;
    }
    log(line);
}

void setLogSink(std::function<void(std::string_view)> sink) {
    const std::lock_guard lock(mutex);
    saidOnce.clear();
    logSink = std::move(sink);
}

}  // namespace engine
