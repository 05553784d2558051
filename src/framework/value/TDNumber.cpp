/*
 * Holds a number as one of seven types in a variant and converts, compares and calculates across
 * them. The public typed reads go through read, which logs when a value falls outside the range
 * listed for that pair of types; arithmetic uses converted, which is silent. An operation looks up
 * its result type, brings both operands to it and stores the outcome in value_, so a number's type
 * can change as it is used. The variant's index serves as TDNumberType, so the alternatives, that
 * enum and the rows of kResults must keep the same order.
 */
#include "framework/value/TDNumber.h"

#include <functional>
#include <utility>

#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Value.h"
#include "framework/value/TDString.h"

namespace tandrel2d {
namespace {

using Value = TDNumber::Value;

template <class T>
constexpr bool isBool = std::is_same_v<T, bool>;
// std::is_integral also accepts bool, which std::cmp_equal and std::make_unsigned reject, so bool
// has to be kept out of the whole-number branches.
template <class T>
constexpr bool isWhole = std::is_integral_v<T> && !isBool<T>;

#ifdef __SIZEOF_FLOAT128__
using Quad = __float128;
#else
using Quad = long double;
#endif

// The general value serves Quad; float and double have their own below. All are used as absolute
// tolerances, not scaled to the operands.
template <class T>
constexpr T kEpsilon = static_cast<T>(0x1p-112);
template <>
constexpr float kEpsilon<float> = 0x1p-23f;
template <>
constexpr double kEpsilon<double> = 0x1p-52;

// --- Conversions

// A read from one type by another is quiet inside this range and warns outside.
struct CastWarning {
    TDNumberType to, from;
    // Both bounds are inside the quiet range. A row with low 1 and high 0 admits nothing: a value
    // under 1 fails the first test and any other fails the second.
    long double low, high;
    const char* text;
};

constexpr long double kEndless = std::numeric_limits<long double>::infinity();
// Held as long double because 2^63 - 1 needs 63 bits, more than the 53 of a double.
constexpr long double kMaxInt = 0x1p31L - 1, kMaxUInt = 0x1p32L - 1, kMaxInt64 = 0x1p63L - 1;
constexpr long double kMaxFloat = std::numeric_limits<float>::max();

// A pair without a row converts quietly, as float to int does and any read as bool. The lower
// bound for signed reads is -kMaxInt, so an int64 of -2147483648 warns.
constexpr CastWarning kCastWarnings[] = {
    {kTDNumberInt, kTDNumberUInt, 0, kMaxInt, "Warning: TDNumber cast unsigned to int overflow!"},
    {kTDNumberInt, kTDNumberDouble, -kMaxInt, kMaxInt, "Warning: TDNumber cast double to int overflow!"},
    {kTDNumberInt, kTDNumberInt64, -kMaxInt, kMaxInt, "Warning: TDNumber cast int64 to int overflow!"},
    {kTDNumberInt, kTDNumberUInt64, 0, kMaxInt, "Warning: TDNumber cast uint64 to int overflow!"},
    {kTDNumberUInt, kTDNumberInt, 0, kMaxInt, "Warning: TDNumber cast int to uint overflow!"},
    {kTDNumberUInt, kTDNumberFloat, 0, kEndless, "Warning: TDNumber cast float to uint overflow!"},
    {kTDNumberUInt, kTDNumberDouble, 0, kEndless, "Warning: TDNumber cast double to uint overflow!"},
    {kTDNumberUInt, kTDNumberInt64, 0, kMaxUInt, "Warning: TDNumber cast int64 to uint overflow!"},
    {kTDNumberUInt, kTDNumberUInt64, 0, kMaxUInt, "Warning: TDNumber cast uint64 to uint overflow!"},
    {kTDNumberFloat, kTDNumberUInt, 1, 0, "Warning: TDNumber cast unsigned to float overflow!"},  // always
    {kTDNumberFloat, kTDNumberDouble, -kMaxFloat, kMaxFloat,
     "Warning: TDNumber cast double to float overflow!"},
    {kTDNumberFloat, kTDNumberInt64, 1 - 0x1p23L, 0x1p23L - 1,
     "Warning: TDNumber cast int64 to float overflow!"},
    {kTDNumberFloat, kTDNumberUInt64, 1, 0, "Warning: TDNumber cast uint64 to float overflow!"},  // always
    {kTDNumberInt64, kTDNumberUInt64, 0, kMaxInt64, "Warning: TDNumber cast uint64 to int64 overflow!"},
    {kTDNumberUInt64, kTDNumberInt, 0, kMaxInt, "Warning: TDNumber cast int to uint64 overflow!"},
    {kTDNumberUInt64, kTDNumberFloat, 0, kEndless, "Warning: TDNumber cast float to uint64 overflow!"},
    {kTDNumberUInt64, kTDNumberDouble, 0, kEndless, "Warning: TDNumber cast double to uint64 overflow!"},
    {kTDNumberUInt64, kTDNumberInt64, 0, kMaxInt64, "Warning: TDNumber cast int64 to uint64 overflow!"},
};

template <class To, class From>
constexpr const CastWarning* findCastWarning() {
    // Finds a type's enum value by putting a zero of it into a Value and asking for the index. All
    // of this can run at compile time.
    for (const CastWarning& warning : kCastWarnings)
        if (Value(To()).index() == std::size_t(warning.to) &&
            Value(From()).index() == std::size_t(warning.from))
            return &warning;
    return nullptr;
}

template <class To, class From>
constexpr To converted(From held) {
    // 1e-8f lies within the float tolerance of 2^-23 and becomes false, while 0.001f becomes true.
    // The negated test makes NaN true. Whole targets go through saturate because a plain cast of a
    // float that is out of range is undefined.
    if constexpr (isBool<To> && std::is_floating_point_v<From>) return !(std::abs(held) <= kEpsilon<From>);
    else if constexpr (isWhole<To> && std::is_floating_point_v<From>) return engine::saturate<To>(held);
    else return static_cast<To>(held);
}

template <class To>
To converted(const Value& value) {
    return std::visit([](auto held) { return converted<To>(held); }, value);
}

template <class To>
To read(const Value& value) {
    return std::visit(
        [](auto held) {
            using From = decltype(held);
            constexpr const CastWarning* warning = findCastWarning<To, From>();
            if constexpr (warning != nullptr) {
                // The bounds are brought to the held type, so the test compares like with like: a
                // double of 3e9 read as int exceeds 2147483647 and is logged, then still
                // converted. NaN fails both tests and passes without a warning.
                constexpr From low = converted<From>(warning->low), high = converted<From>(warning->high);
                if (std::less<>()(held, low) || held > high) engine::log(warning->text);
            }
            return converted<To>(held);
        },
        value);
}

// --- Comparisons

// The precision in which two numbers meet when at least one of them is a float or a double.
template <class A, class B>
using Meeting = std::conditional_t<
    (isWhole<A> && sizeof(A) == 8) || (isWhole<B> && sizeof(B) == 8), Quad,
    std::conditional_t<(sizeof(A) == 8 || sizeof(B) == 8 || std::is_same_v<A, unsigned int> ||
                        std::is_same_v<B, unsigned int>),
                       double, float>>;

struct Equal {
    template <class A, class B>
    bool operator()(A a, B b) const {
        // A bool equals only a bool, so true is not equal to 1. Whole numbers compare by
        // mathematical value, so -1 differs from 4294967295u. Beside an unsigned number a negative
        // float is refused before the tolerance can apply. Otherwise both move to Meeting: int and
        // float meet as float, where 16777217 equals 16777216.0f, and 64-bit whole numbers meet a
        // float or double as Quad.
        if constexpr (isBool<A> || isBool<B>) return std::is_same_v<A, B> && a == static_cast<A>(b);
        else if constexpr (isWhole<A> && isWhole<B>) return std::cmp_equal(a, b);
        else if constexpr (std::is_unsigned_v<A>) return !(b < 0) && near<Meeting<A, B>>(a, b);
        else if constexpr (std::is_unsigned_v<B>) return !(a < 0) && near<Meeting<A, B>>(a, b);
        else return near<Meeting<A, B>>(a, b);
    }
    template <class T>
    static bool near(T a, T b) {
        const T difference = a - b;
        // 1.0f equals the next float above it, 2^-23 away; from 2 upwards neighbours are at least
        // 2^-22 apart, so there only identical values match. A NaN difference fails both tests.
        return difference <= kEpsilon<T> && -difference <= kEpsilon<T>;
    }
};

struct Less {
    template <class A, class B>
    bool operator()(A a, B b) const {
        // Bools have no order, so neither side is less. Floating values are compared without
        // tolerance, so two close numbers can be equal by Equal and still ordered here.
        if constexpr (isBool<A> || isBool<B>) return false;
        else if constexpr (isWhole<A> && isWhole<B>) return std::cmp_less(a, b);
        else return static_cast<Meeting<A, B>>(a) < static_cast<Meeting<A, B>>(b);
    }
};

// --- Arithmetic

// Whole numbers wrap around.
template <class Operation>
struct Wrapping {
    template <class T>
    T operator()(T a, T b) const {
        if constexpr (isWhole<T>) {
            using Bits = std::make_unsigned_t<T>;
            // Signed overflow is undefined, so the work is done in the unsigned twin and cast
            // back: as ints, 2147483647 + 1 gives -2147483648.
            return static_cast<T>(Operation()(static_cast<Bits>(a), static_cast<Bits>(b)));
        } else {
            return Operation()(a, b);
        }
    }
};

struct Quotient {
    template <class T>
    T operator()(T a, T b) const {
        // Dividing the lowest value by -1 would overflow; the wrapping subtraction returns that
        // lowest value instead. Other whole quotients drop the fraction, so 7 / 2 is 3. A zero
        // divisor is turned away in divide.
        if constexpr (isWhole<T> && std::is_signed_v<T>)
            if (b == -1) return Wrapping<std::minus<>>()(T(0), a);  // the lowest value has no positive twin
        return a / b;
    }
};

// Only the type of these zeros matters. kNone is the bool one, which calculated takes as the order
// to leave the left operand unchanged.
constexpr Value kInt = int(), kUInt = 0u, kNone = false, kFloat = 0.0f, kDouble = 0.0, kInt64 = int64_t(),
                kUInt64 = uint64_t();

// The type of a result, as a zero of that type: rows for this number, columns for the operand.
constexpr Value kResults[7][7] = {
    //          int      uint     bool   float    double   int64    uint64
    /* int */ {kInt, kInt64, kNone, kFloat, kDouble, kInt64, kInt64},
    /* uint */ {kInt64, kUInt, kNone, kFloat, kDouble, kInt64, kUInt64},
    /* bool */ {kNone, kNone, kNone, kNone, kNone, kNone, kNone},
    /* float */ {kFloat, kFloat, kNone, kFloat, kDouble, kDouble, kDouble},
    /* double */ {kDouble, kDouble, kNone, kDouble, kDouble, kDouble, kDouble},
    /* int64 */ {kInt64, kInt64, kNone, kDouble, kDouble, kInt64, kInt64},
    /* uint64 */ {kInt64, kUInt64, kNone, kDouble, kDouble, kInt64, kUInt64},
};

// An int plus a uint is worked out as int64, which holds the full range of both. The references
// point to constants that live as long as the program.
const Value& resultOf(const Value& a, const Value& b) { return kResults[a.index()][b.index()]; }

// A difference of whole numbers has a sign, whatever they were.
const Value& differenceOf(const Value& a, const Value& b) {
    const Value& result = resultOf(a, b);
    // For uint 3 minus uint 5 the table says uint; switching to int64 gives -2 instead of a huge
    // number.
    const bool isUnsigned = result.index() == kTDNumberUInt || result.index() == kTDNumberUInt64;
    return isUnsigned ? kInt64 : result;
}

template <class Operation>
Value calculated(const Value& a, const Value& b, const Value& result, Operation operation) {
    // `result` is visited for its type alone, and its zero is not used in the calculation.
    return std::visit(
        [&](auto zero) -> Value {
            using T = decltype(zero);
            if constexpr (isBool<T>) return a;
            else return operation(converted<T>(a), converted<T>(b));
        },
        result);
}

Value parsed(const std::string& text) {
    const std::string word = TDString::lowercaseString(text);
    // The words must be tested first: both contain an "e", which the next search would take for an
    // exponent.
    if (word == "true") return true;
    if (word == "false") return false;
    if (text.find_first_of(".eE") != std::string::npos) return TDString::doubleValue(text);
    const int64_t value = TDString::int64Value(text);
    // "12" becomes an int and "3000000000" an int64. The lower limit is -INT32_MAX, so
    // "-2147483648" is an int64 too.
    if (value > INT32_MAX || value < -INT32_MAX) return value;
    return static_cast<int>(value);
}

TDNumber fromEngine(const engine::Value& value) {
    using Type = engine::Value::Type;
    switch (value.type()) {
        case Type::UnsignedInt: return value.asUnsignedInt();
        case Type::Float: return value.asFloat();
        case Type::Double: return value.asDouble();
        case Type::Bool: return value.asBool();
        // Text takes the same path as any string, so "2.5" arrives as a double.
        case Type::Text: return TDNumber(value.asText());
        default: return value.asInt();
    }
}

}  // namespace

TDNumber::TDNumber(const std::string& text) : value_(parsed(text)) {}

TDNumber* TDNumber::create(const engine::Value* value) {
    // A null value gives a default TDNumber, not a null result.
    return engine::makePooled<TDNumber>(value ? fromEngine(*value) : TDNumber());
}

bool TDNumber::isFloatEqual(float a, float b) { return Equal::near(a, b); }
bool TDNumber::isDoubleEqual(double a, double b) { return Equal::near(a, b); }

// Goes through double, since a large double narrowed to float could look infinite. Whole numbers
// and bools are always finite.
bool TDNumber::isFinite() const { return std::isfinite(converted<double>(value_)); }

bool TDNumber::boolValue() const { return read<bool>(value_); }
int TDNumber::intValue() const { return read<int>(value_); }
unsigned int TDNumber::uintValue() const { return read<unsigned int>(value_); }
float TDNumber::floatValue() const { return read<float>(value_); }
double TDNumber::doubleValue() const { return read<double>(value_); }
int64_t TDNumber::int64Value() const { return read<int64_t>(value_); }
uint64_t TDNumber::uint64Value() const { return read<uint64_t>(value_); }

bool TDNumber::isEqual(const Operand& other) const {
    if (!other.value()) return false;
    // The address test makes a number equal to itself even when it holds NaN. An operand without a
    // value equals nothing.
    return other.value() == &value_ || std::visit(Equal(), value_, *other.value());
}

bool TDNumber::operator<(const Operand& other) const {
    return other.value() && std::visit(Less(), value_, *other.value());
}

TDNumber& TDNumber::add(const Operand& other) {
    if (!other.value()) return *this;
    const Value& b = *other.value();
    // Two bools combine as a logical or. A bool on just one side selects kNone, so this number
    // stays as it is.
    if (valueType() == kTDNumberBool && b.index() == kTDNumberBool)
        value_ = std::get<bool>(value_) || std::get<bool>(b);
    else value_ = calculated(value_, b, resultOf(value_, b), Wrapping<std::plus<>>());
    return *this;
}

TDNumber& TDNumber::sub(const Operand& other) {
    // Has no case for two bools, unlike add: the result type is kNone and nothing changes.
    if (const Value* b = other.value())
        value_ = calculated(value_, *b, differenceOf(value_, *b), Wrapping<std::minus<>>());
    return *this;
}

TDNumber& TDNumber::multiply(const Operand& other) {
    if (const Value* b = other.value())
        value_ = calculated(value_, *b, resultOf(value_, *b), Wrapping<std::multiplies<>>());
    return *this;
}

TDNumber& TDNumber::divide(const Operand& other) {
    const Value* b = other.value();
    // Bools leave before the zero test, so dividing by false logs nothing.
    if (!b || b->index() == kTDNumberBool) return *this;
    if (converted<double>(*b) == 0) {
        engine::log("Warning: TDNumber divide 0 is illegal!");
        return *this;
    }
    // Two ints give an int, so 7 by 2 is 3, while 7 by 2.0f is the float 3.5.
    value_ = calculated(value_, *b, resultOf(value_, *b), Quotient());
    return *this;
}

TDNumber& TDNumber::negate() {
    // Unsigned numbers turn into int64, so uint 5 becomes -5; the negation is done in uint64_t,
    // where wrapping is defined. Signed ones use Wrapping, which leaves the lowest value
    // unchanged, and bools stay as they are.
    value_ = std::visit(
        [](auto held) -> Value {
            using T = decltype(held);
            if constexpr (isBool<T>) return held;
            else if constexpr (std::is_floating_point_v<T>) return -held;
            else if constexpr (std::is_unsigned_v<T>)
                return static_cast<int64_t>(-static_cast<uint64_t>(held));
            else return Wrapping<std::minus<>>()(T(0), held);
        },
        value_);
    return *this;
}

}  // namespace tandrel2d
