#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/base/Number.h"

namespace engine {

// UTF-8 to code points and back; nothing for broken text (cut or overlong forms, surrogates, beyond
// U+10FFFF).
std::optional<std::u32string> toCodePoints(std::string_view utf8);
std::optional<std::string> toUtf8(std::u32string_view codePoints);

// Numbers to text and back. The locale never matters.

std::string toText(int64_t value);
std::string toText(uint64_t value);
std::string toText(float value);  // the shortest text that reads back as the same number
std::string toText(double value);
template <std::integral T>
std::string toText(T value) {
    if constexpr (std::signed_integral<T>) return toText(static_cast<int64_t>(value));
    else return toText(static_cast<uint64_t>(value));
}

// These read the longest number at the start of the text, after white space: 0 when there is none,
// the nearest end of the range when it is too large.
int64_t parseInt64(std::string_view text);
uint64_t parseUint64(std::string_view text);  // negative numbers give 0
double parseDouble(std::string_view text);
inline int parseInt(std::string_view text) { return saturate<int>(parseInt64(text)); }
inline float parseFloat(std::string_view text) { return static_cast<float>(parseDouble(text)); }

// The forms of property lists and configuration: {x,y}, {width,height}, {{x,y},{width,height}}.
// Bad text gives zeros.
std::string toText(Vec2 point);
std::string toText(Size size);
std::string toText(const Rect& rect);
Vec2 parsePoint(std::string_view text);
Size parseSize(std::string_view text);
Rect parseRect(std::string_view text);

}  // namespace engine
