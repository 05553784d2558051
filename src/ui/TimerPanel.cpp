/*
 * Builds a badge from an optional background, a looping clock animation and a time label. The
 * seconds come either from a callback handed to the label or from the owner through
 * updateTimerLabel. Both ways end in stopClock, which replaces the ticking with a single run of
 * "Stop".
 */
#include "ui/TimerPanel.h"

#include "ui/Look.h"
#include "ui/UISpineLoader.h"

using namespace engine;

namespace {

constexpr float kTextWidth = 310;

}  // namespace

TimerPanel* TimerPanel::create(const ClockLook& look, std::function<int()> secondsLeft,
                               std::function<void()> timeUp) {
    TimerPanel* const panel = createWith<TimerPanel>([&](TimerPanel& made) { return made.init(look); });
    if (!panel || !secondsLeft) return panel;
    // The lambda holds a bare pointer because the panel already owns the label; an owning capture
    // kept by the label would close a reference cycle.
    panel->label_->countDown(std::move(secondsLeft), [panel, timeUp = std::move(timeUp)] {
        panel->stopClock();
        if (timeUp) timeUp();
    });
    return panel;
}

TimerPanel* TimerPanel::create(TimerPanelDelegate* delegate) {
    return create(ClockLook(), [delegate] { return delegate->getTimerPanelRemainSeconds(); });
}

TimerPanel* TimerPanel::create(const std::string& frame, const _TimerOptions& options, float clockScale,
                               float clockOffset) {
    // The offset is added to the default x of 20, so an offset of 5 puts the clock at 25. The
    // label keeps its default place.
    return create({.frame = frame,
                   .text = options,
                   .clockScale = clockScale,
                   .clockAt = {ClockLook().clockAt.x + clockOffset, 0}});
}

bool TimerPanel::init(const ClockLook& look) {
    if (!look.frame.empty()) {
        SpriteExt* const background = frame(look.frame);
        setContentSize(background->getContentSize());
        put(this, background, anchor::middle);
    }
    clock_ =
        put(this, UISpineLoader::sharedInstance()->getAnimation(kSpineClock), anchor::left, look.clockAt);
    if (clock_) {
        clock_->setScale(look.clockScale);
        clock_->setAnimation("Idle", true);
    }
    label_ = put(this, TimerLabel::create(look.text), anchor::left, look.textAt);
    if (look.text.width <= 0) label_->setPerfectWidth(design(kTextWidth));
    return true;
}

void TimerPanel::updateTimerLabel(int seconds) {
    label_->updateTimerLabel(seconds);
    if (seconds <= 0) stopClock();
}

void TimerPanel::stopClock() {
    if (clock_) clock_->setAnimation("Stop", false);
}
