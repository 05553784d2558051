#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "host/LaunchOptions.h"

namespace host {

struct StepForm;

// One line of a script, taken apart.
struct Step {
    const StepForm* form = nullptr;
    std::vector<double> numbers;
    std::vector<std::string> texts;
    std::string place;  // file, line and text, for the log

    // Nothing when the line is no step.
    static std::optional<Step> parse(std::string_view line);
};

// Plays a file of steps with the window's own events, so the game cannot tell it from a player. Each step
// "restart" ends a part, and another run of the game plays the next one.
class Script {
public:
    enum class Progress { GoesOn, Done, Failed };
    using Gesture = std::function<Progress(double)>;  // told the time since its start

    // False, with the file and the line in the log, when it cannot be read or a line is wrong.
    bool load(const std::string& file);

    // Before every frame, with the length of that frame.
    void play(double seconds);
    bool isFinished() const { return failed_ || !(gesture_ || hasStepsLeft()); }  // with this part
    bool hasStepsLeft() const { return next_ < parts_.front().size(); }           // that have not begun
    bool hasFailed() const { return failed_; }  // at a step that the log names; no further one is played

    bool isLastPart() const { return parts_.size() == 1; }
    // Goes on with the next part; what this one changed becomes a start option.
    void skipPart(LaunchOptions& options);

    std::function<void(const std::string& file)> onShot;  // the next picture is to be saved

private:
    std::deque<std::vector<Step>> parts_{{}};
    std::size_t next_ = 0;  // in the first of them
    Gesture gesture_;       // the step under way
    double elapsed_ = 0;
    bool failed_ = false;
};

}  // namespace host
