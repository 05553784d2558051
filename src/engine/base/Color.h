#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

struct Color3 {
    uint8_t r = 255, g = 255, b = 255;
    bool operator==(const Color3&) const = default;
    static const Color3 white;
    static const Color3 black;
};

struct Color4 {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    constexpr Color4() = default;
    constexpr Color4(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    constexpr explicit Color4(Color3 color, uint8_t a = 255) : r(color.r), g(color.g), b(color.b), a(a) {}
    bool operator==(const Color4&) const = default;
    Color3 rgb() const { return {r, g, b}; }
};

struct Color4F {
    float r = 1, g = 1, b = 1, a = 1;
    Color4F() = default;
    Color4F(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
    Color4F(Color4 color)
        : r(color.r / 255.0f), g(color.g / 255.0f), b(color.b / 255.0f), a(color.a / 255.0f) {}
    bool operator==(const Color4F&) const = default;
};

// The nearest value that a channel can have.
inline uint8_t toChannel(float value) {
    return static_cast<uint8_t>(std::lround(std::clamp(value, 0.0f, 255.0f)));
}

inline constexpr Color3 Color3::white{255, 255, 255};
inline constexpr Color3 Color3::black{0, 0, 0};

}  // namespace engine
