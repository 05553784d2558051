#include "liveops/flambe/FlambeClock.h"

#include "ui/Look.h"

using namespace engine;

namespace {

constexpr float kGap = 18;

}  // namespace

FlambeClock* FlambeClock::create(bool isRelay, float fontSize, float outlineWidth) {
    return createWith<FlambeClock>([=](FlambeClock& clock) {
        clock.time_ = FlambeModeTimerLabel::create({.fontSize = fontSize,
                                                    .color = 0xffffffff,
                                                    .outline = isRelay ? 0x2d56bdffu : 0xb2320cffu,
                                                    .outlineWidth = outlineWidth});
        const char* const face = isRelay ? "clock_blue.png" : "clock_red.png";
        return clock.initWithNodes(
            design(kGap), {frame(std::string("MergeGameLayer/FlambeMode/") + face), clock.time_}, {});
    });
}

void FlambeClock::showSeconds(int seconds) {
    time_->updateTimerLabel(seconds);
    updateGridNode();
}
