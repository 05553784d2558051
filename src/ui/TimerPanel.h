#pragma once

#include <string>

#include "ui/TimerLabel.h"
#include "ui/UISpineAnimation.h"

// The badge with the time left. Lengths are design units, places count from the middle of its left edge.
struct ClockLook {
    std::string frame = "Common/timerBg.png";  // "": no background, and no size
    _TimerOptions text{};                      // 310 wide if it says nothing else
    float clockScale = 0.8f;
    engine::Vec2 clockAt{20, 0}, textAt{250, 4};
};

class TimerPanelDelegate {
public:
    virtual ~TimerPanelDelegate() = default;
    virtual int getTimerPanelRemainSeconds() = 0;
};

// A ticking clock and the time left. The clock stops when it is over.
class TimerPanel : public engine::Node {
public:
    // Counts by itself, as TimerLabel::countDown does; without `secondsLeft` its owner updates it.
    static TimerPanel* create(const ClockLook& look = {}, std::function<int()> secondsLeft = {},
                              std::function<void()> timeUp = {});
    static TimerPanel* create(TimerPanelDelegate* delegate);
    static TimerPanel* create(const std::string& frame, const _TimerOptions& options, float clockScale,
                              float clockOffset);

    void updateTimerLabel(int seconds);

private:
    bool init(const ClockLook& look);
    void stopClock();

    engine::Ptr<UISpineAnimation> clock_;  // null without its files
    engine::Ptr<TimerLabel> label_;
};
