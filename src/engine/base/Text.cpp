#include "engine/base/Text.h"

#include <locale.h>
#include <unicode/utf8.h>

#include <charconv>
#include <cstdlib>

namespace engine {
namespace {

bool isSpace(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
bool isDigit(char c) { return c >= '0' && c <= '9'; }

void skipSpace(std::string_view& text) {
    while (!text.empty() && isSpace(text.front())) text.remove_prefix(1);
}

template <class T>
std::string realText(T value) {
    char buffer[64];
    // The shortest form would turn 100000 into 1e+05, which a reader of whole numbers takes for 1.
    const double size = std::abs(static_cast<double>(value));
    const bool plain = size == 0 || (size >= 1e-5 && size < 1e17);
    const auto format = plain ? std::chars_format::fixed : std::chars_format::general;
    return {buffer, std::to_chars(buffer, std::end(buffer), value, format).ptr};
}

template <class T>
T parseWhole(std::string_view text) {
    skipSpace(text);
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+')) text.remove_prefix(1);
    if (text.empty() || !isDigit(text.front())) return 0;

    uint64_t size = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), size).ec != std::errc()) size = UINT64_MAX;
    if (!negative) return saturate<T>(size);
    return size > static_cast<uint64_t>(INT64_MAX) ? std::numeric_limits<T>::min()
                                                   : saturate<T>(-static_cast<int64_t>(size));
}

// Takes a decimal number off the front of the text.
std::optional<double> takeReal(std::string_view& text) {
    skipSpace(text);
    std::string_view digits = text;
    if (digits.starts_with('-') || digits.starts_with('+')) digits.remove_prefix(1);
    if (digits.starts_with('.')) digits.remove_prefix(1);
    if (digits.empty() || !isDigit(digits.front())) return std::nullopt;  // also keeps out "inf" and "nan"

    // Not by `from_chars`: the phone's standard library has it for whole numbers only.
    static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
    const std::string number(text.substr(0, text.find_first_not_of("+-.0123456789eE")));
    char* end = nullptr;
    const double value = strtod_l(number.c_str(), &end, plain);
    text.remove_prefix(end - number.c_str());
    return value;
}

// Reads the numbers that stand where the pattern has a '#'; everything else must match, spaces aside.
bool parsePattern(std::string_view text, std::string_view pattern, float* numbers) {
    for (const char expected : pattern) {
        skipSpace(text);
        if (expected == '#') {
            const std::optional<double> number = takeReal(text);
            if (!number) return false;
            *numbers++ = *number;
        } else {
            if (!text.starts_with(expected)) return false;
            text.remove_prefix(1);
        }
    }
    skipSpace(text);
    return text.empty();
}

std::string pairText(float first, float second) { return "{" + toText(first) + "," + toText(second) + "}"; }

}  // namespace

std::optional<std::u32string> toCodePoints(std::string_view utf8) {
    std::u32string result;
    result.reserve(utf8.size());
    for (std::size_t at = 0; at < utf8.size();) {
        UChar32 codePoint = 0;
        U8_NEXT(utf8.data(), at, utf8.size(), codePoint);
        if (codePoint < 0) return std::nullopt;
        result += codePoint;
    }
    return result;
}

std::optional<std::string> toUtf8(std::u32string_view codePoints) {
    std::string result;
    result.reserve(codePoints.size());
    for (const char32_t codePoint : codePoints) {
        char letter[U8_MAX_LENGTH];
        int length = 0;
        bool isBroken = false;
        U8_APPEND(letter, length, U8_MAX_LENGTH, codePoint, isBroken);
        if (isBroken) return std::nullopt;
        result.append(letter, length);
    }
    return result;
}

std::string toText(int64_t value) { return std::to_string(value); }
std::string toText(uint64_t value) { return std::to_string(value); }
std::string toText(float value) { return realText(value); }
std::string toText(double value) { return realText(value); }

int64_t parseInt64(std::string_view text) { return parseWhole<int64_t>(text); }
uint64_t parseUint64(std::string_view text) { return parseWhole<uint64_t>(text); }
double parseDouble(std::string_view text) { return takeReal(text).value_or(0); }

std::string toText(Vec2 point) { return pairText(point.x, point.y); }
std::string toText(Size size) { return pairText(size.width, size.height); }
std::string toText(const Rect& rect) { return "{" + toText(rect.origin()) + "," + toText(rect.size()) + "}"; }

Vec2 parsePoint(std::string_view text) {
    float n[2];
    return parsePattern(text, "{#,#}", n) ? Vec2{n[0], n[1]} : Vec2{};
}

Size parseSize(std::string_view text) {
    float n[2];
    return parsePattern(text, "{#,#}", n) ? Size{n[0], n[1]} : Size{};
}

Rect parseRect(std::string_view text) {
    float n[4];
    return parsePattern(text, "{{#,#},{#,#}}", n) ? Rect{n[0], n[1], n[2], n[3]} : Rect{};
}

}  // namespace engine
