#pragma once

#include <functional>
#include <vector>

class AlertBoard;

// The windows that show what the player's records say.
struct RecordWindow {
    const char* name;
    std::function<AlertBoard*()> create;  // null when it has nothing to show
};

const std::vector<RecordWindow>& recordWindows();
