/*
 * Scales the shared generator's output; the float range is built on random0_1.
 */
#include "framework/value/TDRandom.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"

namespace tandrel2d {

float TDRandom::random0_1() { return engine::Random::shared().next() * 0x1p-32f; }

int TDRandom::randomIntBetween(int a, int b) { return engine::Random::shared().between(a, b); }

float TDRandom::randomFloatBetween(float a, float b) {
    const auto [low, high] = std::minmax(a, b);
    const float span = high - low;
    // Equal bounds give low without a draw, so the generator does not advance.
    return span == 0 ? low : std::fma(span, random0_1(), low);
}

}  // namespace tandrel2d
