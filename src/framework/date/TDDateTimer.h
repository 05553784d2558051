#pragma once

#include <cstdint>

#include "engine/base/Ref.h"

namespace tandrel2d {

// A point on the clock that never jumps, for measuring how long something takes.
class TDDateTimer : public engine::Ref {
public:
    static TDDateTimer* now() { return create(); }
    static TDDateTimer* create() { return createWithSecondsSinceNow(0); }
    static TDDateTimer* createWithSecondsSinceNow(double seconds) {
        return createWithSinceDate(nullptr, seconds);
    }
    static TDDateTimer* createWithSinceDate(const TDDateTimer* timer, double seconds);  // null: the present

    TDDateTimer();
    explicit TDDateTimer(const TDDateTimer* timer) : TDDateTimer(timer ? *timer : TDDateTimer()) {}

    void addSeconds(double seconds) { offset_ += seconds; }
    TDDateTimer& operator+=(double seconds) {
        addSeconds(seconds);
        return *this;
    }
    TDDateTimer operator+(double seconds) const { return TDDateTimer(*this) += seconds; }

    double timeIntervalSinceDate(const TDDateTimer& timer) const;  // to the microsecond
    double timeIntervalSinceDate(const TDDateTimer* timer) const {
        return timeIntervalSinceDate(TDDateTimer(timer));
    }
    double operator-(const TDDateTimer& timer) const { return timeIntervalSinceDate(timer); }
    double operator-(const TDDateTimer* timer) const { return timeIntervalSinceDate(timer); }

private:
    int64_t nanoseconds_;
    double offset_ = 0;
};

}  // namespace tandrel2d
