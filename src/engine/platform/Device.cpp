#include "engine/platform/Device.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <mutex>

namespace engine {
namespace {

std::mutex mutex;  // the app's Java part asks for texts on its own threads
std::string chosenLocale;

}  // namespace

std::string Device::language() {
    std::string code = locale().substr(0, 2);
    std::ranges::transform(code, code.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return code == "c." || code == "c" || code == "po" ? "en" : code;  // the locales "C" and "POSIX"
}

void Device::setLocale(std::string_view locale) {
    const std::lock_guard lock(mutex);
    chosenLocale = locale;
}

std::string Device::locale() {
    const std::lock_guard lock(mutex);
    if (!chosenLocale.empty()) return chosenLocale;
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && *value) return value;
    return "en";
}

}  // namespace engine
