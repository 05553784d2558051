/*
 * Makes pooled string objects and reads numbers and bools out of texts. createWithFormat starts
 * from an empty object and fills it through initWithFormatAndValist. The static helpers hold the
 * logic, and the member forms in the class hand them their own text. Parsing is left to the
 * engine, with sign and width adjusted here.
 */
#include "framework/value/TDString.h"

#include <algorithm>
#include <cstdio>
#include <memory>
#include <new>

#include "engine/base/Create.h"
#include "engine/base/Text.h"

namespace tandrel2d {
namespace {

constexpr std::size_t kFormatBuffer = 102400;

char lowered(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; }
char raised(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 32) : c; }

}  // namespace

TDString* TDString::create(const std::string& text) { return engine::makePooled<TDString>(text); }

TDString* TDString::createWithString(const TDString* other) { return engine::makePooled<TDString>(other); }

TDString* TDString::createWithFormat(const char* format, ...) {
    TDString* string = create({});
    if (!string) return nullptr;
    va_list arguments;
    va_start(arguments, format);
    // The result is not looked at: without memory for the buffer the caller gets an empty string,
    // not null.
    string->initWithFormatAndValist(format, arguments);
    va_end(arguments);
    return string;
}

bool TDString::initWithFormatAndValist(const char* format, va_list arguments) {
    const std::unique_ptr<char[]> buffer(new (std::nothrow) char[kFormatBuffer]);
    if (!buffer) return false;
    // After a failed conversion the buffer's content can't be relied on, so the text becomes
    // empty.
    if (std::vsnprintf(buffer.get(), kFormatBuffer, format, arguments) < 0) buffer[0] = '\0';
    text_ = buffer.get();
    return true;
}

int TDString::intValue(std::string_view text) { return engine::parseInt(text); }

// Parsed in 64 bits, then reduced modulo 2^32: 4294967297 gives 1.
unsigned int TDString::uintValue(std::string_view text) { return engine::parseInt64(text); }

int64_t TDString::int64Value(std::string_view text) { return engine::parseInt64(text); }

uint64_t TDString::uint64Value(std::string_view text) {
    const int64_t value = engine::parseInt64(text);
    // A negative number wraps, -1 to 18446744073709551615; the rest are parsed again as unsigned.
    return value < 0 ? static_cast<uint64_t>(value) : engine::parseUint64(text);
}

float TDString::floatValue(std::string_view text) { return engine::parseFloat(text); }
double TDString::doubleValue(std::string_view text) { return engine::parseDouble(text); }

bool TDString::boolValue(std::string_view text) {
    // The word is compared, not its number: "0.0" and "no" are true.
    const std::string word = lowercaseString(std::string(text.substr(0, text.find('\0'))));
    return !text.empty() && word != "0" && word != "false";
}

std::string TDString::lowercaseString(std::string text) {
    std::ranges::transform(text, text.begin(), lowered);
    return text;
}

std::string TDString::uppercaseString(std::string text) {
    std::ranges::transform(text, text.begin(), raised);
    return text;
}

std::vector<std::string> TDString::componentsSeparatedByStringV(std::string_view text,
                                                                std::string_view separator, bool dropEmpty) {
    std::vector<std::string> pieces;
    if (text.empty() || separator.empty()) return pieces;
    // With "," the text "a,,b," gives "a", "", "b" and "", or just "a" and "b" when empty pieces
    // are dropped.
    for (;;) {
        const std::size_t end = text.find(separator);
        const std::string_view piece = text.substr(0, end);
        if (!piece.empty() || !dropEmpty) pieces.emplace_back(piece);
        if (end == std::string_view::npos) return pieces;
        text.remove_prefix(end + separator.size());
    }
}

}  // namespace tandrel2d
