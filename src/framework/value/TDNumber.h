#pragma once

#include <cstdint>
#include <string>
#include <type_traits>
#include <variant>

#include "engine/base/Create.h"

namespace engine {
class Value;
}

namespace tandrel2d {

// These codes are the positions in TDNumber::Value.
enum TDNumberType : int32_t {
    kTDNumberInt,
    kTDNumberUInt,
    kTDNumberBool,
    kTDNumberFloat,
    kTDNumberDouble,
    kTDNumberInt64,
    kTDNumberUInt64,
};

// The type under which a plain number is held: small integers as int, the others by size and sign.
template <class T>
using TDNumberHeld = std::conditional_t<
    std::is_same_v<T, bool> || std::is_floating_point_v<T>, T,
    std::conditional_t<sizeof(T) == 8, std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>,
                       std::conditional_t<sizeof(T) == 4 && std::is_unsigned_v<T>, unsigned int, int>>>;

template <class T>
concept TDPlainNumber = std::is_arithmetic_v<T> && !std::is_same_v<T, long double>;

// A number that remembers which of seven types it holds. It converts to all of them, and says so in the log
// when range or sign is lost. A plain value as well as a counted object.
class TDNumber final : public engine::Ref {
public:
    using Value = std::variant<int, unsigned int, bool, float, double, int64_t, uint64_t>;

    // The right-hand side of a comparison or a calculation: a plain number, another TDNumber or null.
    class Operand {
    public:
        template <TDPlainNumber T>
        Operand(T value) : plain_(static_cast<TDNumberHeld<T>>(value)), value_(&plain_) {}
        Operand(const TDNumber& number) : value_(&number.value_) {}
        Operand(const TDNumber* number) : value_(number ? &number->value_ : nullptr) {}
        Operand(const Operand&) = delete;
        Operand& operator=(const Operand&) = delete;

        const Value* value() const { return value_; }

    private:
        Value plain_;
        const Value* value_;
    };

    static TDNumber* create() { return engine::makePooled<TDNumber>(); }
    template <TDPlainNumber T>
    static TDNumber* create(T value) {
        return engine::makePooled<TDNumber>(value);
    }
    static TDNumber* create(const std::string& text) { return engine::makePooled<TDNumber>(text); }
    static TDNumber* create(const engine::Value* value);

    TDNumber() = default;
    template <TDPlainNumber T>
    TDNumber(T value) : value_(static_cast<TDNumberHeld<T>>(value)) {}
    TDNumber(const TDNumber* other) : value_(other ? other->value_ : Value()) {}  // null gives int 0
    // "true" and "false" give bools, a text with a point or an e a double, all else a whole number.
    explicit TDNumber(const std::string& text);

    // The game's test for equal floats and doubles.
    static bool isFloatEqual(float a, float b);
    static bool isDoubleEqual(double a, double b);

    TDNumberType valueType() const { return static_cast<TDNumberType>(value_.index()); }
    const Value& value() const { return value_; }
    bool isFinite() const;

    template <TDPlainNumber T>
    void setValue(T value) {
        value_ = static_cast<TDNumberHeld<T>>(value);
    }
    template <TDPlainNumber T>
    TDNumber& operator=(T value) {
        setValue(value);
        return *this;
    }
    TDNumber& operator=(const TDNumber* other) { return *this = TDNumber(other); }

    bool boolValue() const;
    int intValue() const;
    unsigned int uintValue() const;
    float floatValue() const;
    double doubleValue() const;
    int64_t int64Value() const;
    uint64_t uint64Value() const;

    // Floats and doubles count as equal within their epsilon; a bool equals only a bool; null equals nothing.
    bool isEqual(const Operand& other) const;
    template <class T>
    requires std::is_convertible_v<const T&, Operand>
    bool operator==(const T& other) const { return isEqual(other); }

    // "Less" is exact, the others follow from it and from equality. Nothing with a bool in it is less.
    bool operator<(const Operand& other) const;
    bool operator<=(const Operand& other) const { return *this < other || isEqual(other); }
    bool operator>(const Operand& other) const { return !(*this <= other); }
    bool operator>=(const Operand& other) const { return !(*this < other); }

    // The two types decide the type of the result. Bools, null and a division by 0 leave the number as it is.
    TDNumber& add(const Operand& other);
    TDNumber& sub(const Operand& other);
    TDNumber& multiply(const Operand& other);
    TDNumber& divide(const Operand& other);
    TDNumber& negate();

    TDNumber& operator+=(const Operand& other) { return add(other); }
    TDNumber& operator-=(const Operand& other) { return sub(other); }
    TDNumber& operator*=(const Operand& other) { return multiply(other); }
    TDNumber& operator/=(const Operand& other) { return divide(other); }
    TDNumber operator+(const Operand& other) const { return TDNumber(*this).add(other); }
    TDNumber operator-(const Operand& other) const { return TDNumber(*this).sub(other); }
    TDNumber operator*(const Operand& other) const { return TDNumber(*this).multiply(other); }
    TDNumber operator/(const Operand& other) const { return TDNumber(*this).divide(other); }
    TDNumber operator-() const { return TDNumber(*this).negate(); }

private:
    Value value_;
};

}  // namespace tandrel2d
