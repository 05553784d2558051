#include "engine/files/Settings.h"

#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"

namespace engine {
namespace {

std::string path() { return Files::shared().writablePath() + "Settings.plist"; }

}  // namespace

Settings::Settings() {
    if (Files::shared().exists(path())) values_ = readPropertyMap(path());
}

Settings& Settings::shared() {
    static Settings settings;
    return settings;
}

int Settings::get(std::string_view key, int fallback) const {
    const auto found = values_.find(key);
    return found == values_.end() ? fallback : found->second.asInt();
}

void Settings::set(std::string_view key, int value) { values_.insert_or_assign(std::string(key), value); }

bool Settings::flush() { return writePropertyList(values_, path()); }

}  // namespace engine
