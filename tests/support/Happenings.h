#pragma once

#include <functional>
#include <ostream>
#include <vector>

// What can happen behind the back of a screen or window that stands open.
struct Happening {
    const char* name;
    const char* before;  // the local time at which the screen is opened
    std::function<void()> happen;
    bool knowsTime = true;       // a time server has answered by then
    bool onlyOnScreens = false;  // a window keeps it from happening
};

const std::vector<Happening>& happenings();

inline std::ostream& operator<<(std::ostream& stream, const Happening& happening) {
    return stream << happening.name;
}
