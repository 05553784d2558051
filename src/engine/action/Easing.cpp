/*
 * Bends the time of interval actions. A curve turns progress into another progress, and some are
 * built from an "in" form by the two helpers. Ease passes start, update and stop on to the action
 * it wraps, so that action never counts time itself here; clone and reverse wrap a copied or
 * reversed action in the same curve.
 */
#include "engine/action/Easing.h"

#include <cmath>
#include <numbers>

namespace engine {
namespace ease {
namespace {

constexpr float pi = std::numbers::pi_v<float>;
constexpr float overshoot = 1.70158f;  // of the back curves: a tenth of the way

// The other curves of a family follow from its "in" curve.
template <class Curve>
float mirrored(Curve in, float t) {
    // backIn is about -0.1 at 0.42, so backOut is about 1.1 at 0.58.
    return 1 - in(1 - t);
}
template <class Curve>
float bothWays(Curve in, float t) {
    // With a square curve 0.25 gives 0.5 * 0.5 / 2 = 0.125 and 0.75 gives 1 - 0.125 = 0.875.
    return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

}  // namespace

float sineIn(float t) { return 1 - std::cos(t * pi / 2); }
float sineOut(float t) { return std::sin(t * pi / 2); }
float sineInOut(float t) { return (1 - std::cos(pi * t)) / 2; }
float exponentialIn(float t) { return t == 0 ? 0 : std::exp2(10 * (t - 1)); }
float exponentialOut(float t) { return t == 1 ? 1 : 1 - std::exp2(-10 * t); }
float exponentialInOut(float t) {
    return t < 0.5f ? exponentialIn(2 * t) / 2 : 0.5f + exponentialOut(2 * t - 1) / 2;
}
float cubicIn(float t) { return t * t * t; }
float backIn(float t) { return t * t * ((overshoot + 1) * t - overshoot); }
float backOut(float t) { return mirrored(backIn, t); }
float backInOut(float t) { return bothWays(backIn, t); }
float bounceOut(float t) {
    // Parabolas of falling height; 2.75 spans of time in all.
    constexpr float gravity = 7.5625f;
    struct Hop {
        float until, middle, ground;
    };
    // Gravity is 2.75 squared, so hops meet at 1: the second begins 0.5 / 2.75 before its middle,
    // which gives 0.25 + 0.75.
    constexpr Hop hops[] = {{1 / 2.75f, 0, 0},
                            {2 / 2.75f, 1.5f / 2.75f, 0.75f},
                            {2.5f / 2.75f, 2.25f / 2.75f, 0.9375f},
                            {1, 2.625f / 2.75f, 0.984375f}};
    for (const Hop& hop : hops)
        if (t < hop.until) return gravity * (t - hop.middle) * (t - hop.middle) + hop.ground;
    return 1;
}

Curve in(float rate) {
    return [rate](float t) { return std::pow(t, rate); };
}
Curve inOut(float rate) {
    return [rate](float t) { return bothWays([rate](float u) { return std::pow(u, rate); }, t); };
}
Curve elasticOut(float period) {
    // The sine begins at -1, which makes 0 at the start. The period is a divisor and must not be
    // 0.
    return
        [period](float t) { return std::exp2(-10 * t) * std::sin((t - period / 4) * 2 * pi / period) + 1; };
}

}  // namespace ease

bool Ease::init(IntervalAction* action, ease::Curve curve) {
    // An inner action whose reverse is null arrives here as null, so the pointer is tested before
    // its duration is read.
    if (!action || !curve || action->getDuration() == endless) return false;
    action_ = action;
    curve_ = std::move(curve);
    return IntervalAction::init(action->getDuration());
}

void Ease::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    action_->startWithTarget(target);
}

void Ease::update(float progress) {
    action_->update(progress <= 0   ? 0
                    : progress >= 1 ? 1
                                    : curve_(progress));  // the ends are exact on every curve
}

void Ease::stop() {
    action_->stop();
    IntervalAction::stop();
}

Ease* Ease::clone() const { return create(dynamic_cast<IntervalAction*>(action_->clone()), curve_); }

Ease* Ease::reverse() const { return create(dynamic_cast<IntervalAction*>(action_->reverse()), curve_); }

}  // namespace engine
