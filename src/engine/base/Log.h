#pragma once

#include <functional>
#include <string_view>

namespace engine {

// Writes one line exactly as given, from any thread. Never pass keys, tokens or save contents.
void log(std::string_view line);
// The same for what could repeat every frame: one line is written once.
void logOnce(std::string_view line);

// Sends the lines elsewhere (a test that reads them), from the first one on; an empty function restores
// the standard place.
void setLogSink(std::function<void(std::string_view)> sink);

}  // namespace engine
