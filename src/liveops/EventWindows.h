#pragma once

#include <functional>

#include "ui/AlertBoard.h"
#include "ui/Look.h"
#include "ui/TimerLabel.h"

// What the windows of live events have in common.

// The head of a window: the event's title, below it a ticking clock and the time left. Lengths are design
// units.
struct EventHeader {
    const char* title;  // key
    TextLook titleLook;
    float titleWidth;
    float arch = 0;  // radius of a bent title
    ByLanguage titleY;
    _TimerOptions timer;
    float clockScale;
    float clockDrop = 0;  // of the clock below the middle of its text
    float timerY;
};
void addEventHeader(AlertBoard* window, const EventHeader& header, std::function<int()> secondsLeft);

// Says that an event begins or has ended, with one button.
class EventStateAlert : public AlertBoard {
public:
    // The player wants to play at once. Only the window of a beginning knows that.
    bool isDidClickPlay() const { return didClickPlay_; }

    bool createView() override;

protected:
    struct Look {
        EventHeader header;
        const char* answer;  // key of the button's title
        float answerY;
        float answerScale = 1;
    };
    // Without `secondsLeft` the event is over.
    EventStateAlert(AlertLook window, const Look& look, std::function<int()> secondsLeft);

private:
    const Look eventLook_;
    const std::function<int()> secondsLeft_;
    bool didClickPlay_ = false;
};
