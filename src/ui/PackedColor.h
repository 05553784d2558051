#pragma once

#include <array>
#include <cstdint>

#include "engine/base/Color.h"

// The engine's colours from one number, as the tables of the screens write them.

struct exColor3B : engine::Color3 {  // 0xRRGGBB
    constexpr explicit exColor3B(uint32_t packed)
        : Color3{static_cast<uint8_t>(packed >> 16), static_cast<uint8_t>(packed >> 8),
                 static_cast<uint8_t>(packed)} {}
};

struct exColor4B : engine::Color4 {  // 0xRRGGBBAA
    constexpr explicit exColor4B(uint32_t packed)
        : Color4(static_cast<uint8_t>(packed >> 24), static_cast<uint8_t>(packed >> 16),
                 static_cast<uint8_t>(packed >> 8), static_cast<uint8_t>(packed)) {}
};

// As a shader takes them.
inline std::array<float, 4> channels(engine::Color4 color) {
    const engine::Color4F real(color);
    return {real.r, real.g, real.b, real.a};
}
