#pragma once

#include "ui/TimerLabel.h"

// Writes the last day in words, "5m 30s", where others show a clock.
class FlambeModeTimerLabel : public TimerLabel {
public:
    static FlambeModeTimerLabel* create(const _TimerOptions& options = {}) {
        return engine::makePooled<FlambeModeTimerLabel>(options);
    }
    using TimerLabel::TimerLabel;

    void updateTimerLabel(int seconds) override;
};
