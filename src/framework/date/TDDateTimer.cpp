#include "framework/date/TDDateTimer.h"

#include "engine/base/Clock.h"
#include "engine/base/Create.h"

namespace tandrel2d {

TDDateTimer::TDDateTimer() : nanoseconds_(engine::Clock::shared().steadyNanoseconds()) {}

TDDateTimer* TDDateTimer::createWithSinceDate(const TDDateTimer* timer, double seconds) {
    TDDateTimer* copy = engine::makePooled<TDDateTimer>(timer);
    if (copy) copy->addSeconds(seconds);
    return copy;
}

double TDDateTimer::timeIntervalSinceDate(const TDDateTimer& timer) const {
    return offset_ + static_cast<double>((nanoseconds_ - timer.nanoseconds_) / 1000) / 1e6 - timer.offset_;
}

}  // namespace tandrel2d
