#pragma once

#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"

namespace host {

// What the command line asks of the launcher.
struct LaunchOptions {
    engine::Size size;  // frame pixels; zero: the usual window
    bool offscreen = false;
    bool fast = false;
    bool developer = false;
    double seconds = 0;  // 0: until the game or the script ends
    std::string screenshot, film, script, writable, assets, language, clock, zone;
    std::map<std::string, std::string> standIns;  // name and value, as VirtualMachine::setOption takes them

    // Nothing, with the reason in `error`, when the arguments make no sense.
    static std::optional<LaunchOptions> parse(std::span<char* const> arguments, std::string& error);
    // One option by its name without dashes; false when the value makes no sense.
    bool set(std::string_view name, const std::string& value);
    // Whether the option can take this value while the game runs.
    static bool canChange(std::string_view name, const std::string& value);
    static std::string help();
};

}  // namespace host
