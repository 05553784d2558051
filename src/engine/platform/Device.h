#pragma once

#include <string>
#include <string_view>

namespace engine {

// What the device says about its owner.
class Device {
public:
    // A lower-case two-letter code, from the system's locale.
    static std::string language();

    // In place of the system's locale, as "ja" or "zh_TW"; a start option and the scripted player use it.
    static void setLocale(std::string_view locale);
    static std::string locale();
};

}  // namespace engine
