#pragma once

#include <functional>
#include <string>
#include <vector>

namespace engine {

// A dialog of the system's own that does not stop the game. The answer, the index of the button, comes on the
// game thread in a later frame; -1 when the dialog was closed without a button. Without a screen the text
// goes to the log and the first button counts as pressed.
void showMessageBox(std::string title, std::string text, std::vector<std::string> buttons = {"OK"},
                    std::function<void(int)> answer = {});

}  // namespace engine
