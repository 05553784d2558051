#pragma once

#include <cstdarg>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"

namespace tandrel2d {

// A text that can stand in arrays and dictionaries, and the framework's helpers for plain texts.
// Everything works on bytes: lengths count bytes, case change touches ASCII letters only.
class TDString final : public engine::Ref {
public:
    static TDString* create(const std::string& text);
    static TDString* createWithString(const TDString* other);
    static TDString* createWithFormat(const char* format, ...) __attribute__((format(printf, 1, 2)));

    TDString() = default;
    explicit TDString(std::string text) : text_(std::move(text)) {}
    explicit TDString(const char* text) : text_(text) {}
    explicit TDString(const TDString* other) : text_(other ? other->text_ : std::string()) {}

    // Replaces the text; a result beyond 102399 bytes is cut. False when there is no memory for it.
    bool initWithFormatAndValist(const char* format, va_list arguments);

    const std::string& getString() const { return text_; }
    const char* getCString() const { return text_.c_str(); }
    std::size_t length() const { return text_.size(); }
    bool empty() const { return text_.empty(); }

    // The number at the start of the text, 0 when there is none.
    static int intValue(std::string_view text);
    static unsigned int uintValue(std::string_view text);  // "-1" gives 4294967295
    static int64_t int64Value(std::string_view text);
    static uint64_t uint64Value(std::string_view text);
    static float floatValue(std::string_view text);
    static double doubleValue(std::string_view text);
    static bool boolValue(std::string_view text);  // false for "", "0" and "false" in any case

    int intValue() const { return intValue(text_); }
    unsigned int uintValue() const { return uintValue(text_); }
    int64_t int64Value() const { return int64Value(text_); }
    uint64_t uint64Value() const { return uint64Value(text_); }
    float floatValue() const { return floatValue(text_); }
    double doubleValue() const { return doubleValue(text_); }
    bool boolValue() const { return boolValue(text_); }

    static std::string lowercaseString(std::string text);
    static std::string uppercaseString(std::string text);
    std::string lowercaseString() const { return lowercaseString(text_); }
    std::string uppercaseString() const { return uppercaseString(text_); }
    TDString* lowercaseTDString() const { return create(lowercaseString()); }
    TDString* uppercaseTDString() const { return create(uppercaseString()); }

    // Nothing for an empty text or an empty separator.
    static std::vector<std::string> componentsSeparatedByStringV(std::string_view text,
                                                                 std::string_view separator, bool dropEmpty);
    std::vector<std::string> componentsSeparatedByStringV(std::string_view separator, bool dropEmpty) const {
        return componentsSeparatedByStringV(text_, separator, dropEmpty);
    }

    bool containsString(const char* needle) const {
        return needle && text_.find(needle) != std::string::npos;
    }
    bool containsString(const std::string& needle) const { return text_.find(needle) != std::string::npos; }
    bool containsString(const TDString* needle) const { return needle && containsString(needle->text_); }

    // Up to the first NUL of either text; null equals nothing.
    bool isEqual(const char* other) const { return other && std::string_view(getCString()) == other; }
    bool isEqual(const std::string& other) const { return isEqual(other.c_str()); }
    bool isEqual(const TDString* other) const { return other && isEqual(other->getCString()); }
    bool isEqual(const TDString& other) const { return isEqual(other.getCString()); }
    template <class T>
    bool operator==(const T& other) const {
        return isEqual(other);
    }

private:
    std::string text_;
};

}  // namespace tandrel2d
