#pragma once

#include <string_view>

#include "engine/base/Value.h"

namespace engine {

// Small whole numbers that outlive the app, apart from the save files. Game thread only.
class Settings {
public:
    static Settings& shared();

    int get(std::string_view key, int fallback = 0) const;
    void set(std::string_view key, int value);
    bool flush();  // writes them; answers success

private:
    Settings();

    ValueMap values_;
};

}  // namespace engine
