#pragma once

#include <cmath>
#include <compare>
#include <concepts>
#include <cstdint>
#include <limits>
#include <utility>

namespace engine {

// The whole part of a number, held inside the range of the wanted type; not-a-number gives 0.
template <std::integral To, std::floating_point From>
constexpr To saturate(From value) {
    using Limits = std::numeric_limits<To>;
    if (value != value) return 0;
    // The largest value of a wide type rounds up to a power of two, which no longer fits: hence >=.
    if (value >= static_cast<From>(Limits::max())) return Limits::max();
    if (value <= static_cast<From>(Limits::min())) return Limits::min();
    return static_cast<To>(value);
}

template <std::integral To, std::integral From>
constexpr To saturate(From value) {
    using Limits = std::numeric_limits<To>;
    if (std::cmp_greater(value, Limits::max())) return Limits::max();
    if (std::cmp_less(value, Limits::min())) return Limits::min();
    return static_cast<To>(value);
}

// Compares as if both had endless precision: 2^53 + 1 is above the double 2^53.
template <std::integral Int>
std::partial_ordering compareExactly(Int whole, double real) {
    if (std::isnan(real)) return std::partial_ordering::unordered;
    const double floor = std::floor(real);
    const double limit = std::ldexp(1.0, std::numeric_limits<Int>::digits);
    if (floor >= limit) return std::partial_ordering::less;
    if (floor < static_cast<double>(std::numeric_limits<Int>::min())) return std::partial_ordering::greater;
    const Int below = static_cast<Int>(floor);
    if (whole != below) return whole <=> below;
    return floor == real ? std::partial_ordering::equivalent : std::partial_ordering::less;
}

}  // namespace engine
