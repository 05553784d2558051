#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace host {

// One line of a script, taken apart.
struct Step {
    std::string name;
    std::vector<double> numbers;
    std::string text;

    // Nothing when the line is no step.
    static std::optional<Step> parse(std::string_view line);
};

// Plays a file of steps with the window's own events, so the game cannot tell it from a player.
class Script {
public:
    // False, with the file and the line in the log, when it cannot be read or a line is wrong.
    bool load(const std::string& file);

    // Before every frame, with the length of that frame.
    void play(double seconds);
    bool isFinished() const { return next_ == steps_.size() && !gesture_; }

    std::function<void(const std::string& file)> onShot;  // the next picture is to be saved

private:
    std::vector<Step> steps_;
    std::size_t next_ = 0;
    std::function<bool(double)> gesture_;  // the step under way: told its age, it answers whether it goes on
    double elapsed_ = 0;
};

}  // namespace host
