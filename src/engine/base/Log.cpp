#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>

namespace engine {
namespace {

std::mutex mutex;
std::function<void(std::string_view)> logSink;

}  // namespace

void log(std::string_view line) {
    const std::lock_guard lock(mutex);
    if (logSink) return logSink(line);
    std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
}

void setLogSink(std::function<void(std::string_view)> sink) {
    const std::lock_guard lock(mutex);
    logSink = std::move(sink);
}

}  // namespace engine
