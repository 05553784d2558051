#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Log.h"

// Collects the lines of the log while it lives.
class LogLines {
public:
    LogLines() {
        engine::setLogSink([this](std::string_view line) { lines_.emplace_back(line); });
    }
    ~LogLines() { engine::setLogSink({}); }
    LogLines(const LogLines&) = delete;
    LogLines& operator=(const LogLines&) = delete;

    // The lines since the last call.
    std::vector<std::string> take() { return std::exchange(lines_, {}); }

private:
    std::vector<std::string> lines_;
};
