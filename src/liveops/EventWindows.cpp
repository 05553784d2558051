#include "liveops/EventWindows.h"

#include "ui/AlertMenuItem.h"
#include "ui/TimerPanel.h"

using namespace engine;

namespace {

constexpr float kClockX = -140, kTimeX = 40;

}  // namespace

void addEventHeader(AlertBoard* window, const EventHeader& header, std::function<int()> secondsLeft) {
    LocalizedLabel* const title =
        put(window, label(text(header.title), header.titleLook, {header.titleWidth}), anchor::bottom,
            {0, header.titleY});
    if (header.arch > 0) title->setArched(design(header.arch), 1, -1);
    put(window,
        TimerPanel::create({.frame = "",
                            .text = header.timer,
                            .clockScale = header.clockScale,
                            .clockAt = {kClockX, -header.clockDrop},
                            .textAt = {kTimeX, 0}},
                           std::move(secondsLeft)),
        anchor::bottom, {0, header.timerY});
}

EventStateAlert::EventStateAlert(AlertLook window, const Look& look, std::function<int()> secondsLeft)
    : AlertBoard(std::move(window)), eventLook_(look), secondsLeft_(std::move(secondsLeft)) {}

bool EventStateAlert::createView() {
    if (!AlertBoard::createView()) return false;
    addEventHeader(this, eventLook_.header, [this] { return secondsLeft_ ? secondsLeft_() : 0; });
    AlertMenuItem* const answer = AlertMenuItem::createWithTitle(text(eventLook_.answer), onClick([this] {
                                                                     didClickPlay_ =
                                                                         secondsLeft_ && secondsLeft_() > 0;
                                                                     dismissAlert();
                                                                 }));
    put(menu_.get(), answer, anchor::bottom, {0, eventLook_.answerY})
        ->setOriginalScale(eventLook_.answerScale);
    return true;
}
