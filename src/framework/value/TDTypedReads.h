/*
 * Looks up a place in a container and delivers its content as the type the caller asks for. Each
 * static getter wraps the container in a Source, fetches the object through at(key) and hands it
 * to read, which converts, or to readObject, which only checks the class; the getter for numbers
 * makes that choice itself. The member getters pass self() to the static ones, so the rules stand
 * in one place.
 */
#pragma once

#include <concepts>
#include <cstdint>

#include "framework/value/TDNumber.h"
#include "framework/value/TDString.h"
#include "framework/value/ValueCast.h"

namespace tandrel2d {

// A declaration is enough for these pointers, but code that calls tryToGetArrayValue must see
// TDArray whole, since valueCast asks for its typeid and whether it is final.
class TDArray;
class TDDictionary;

// The typed getters that arrays and dictionaries share. They convert numbers, parse any text, and answer the
// fallback for a missing place and for a value of another kind. The static forms take null for a container.
// `Self` is the container, `Key` its index or key; it offers `at(key)`.
template <class Self, class Key, class Dictionary>
class TDTypedReads {
    // A container that may be null. A plain 0 is no container: it is the first index.
    class Source {
    public:
        // Deducing the argument's type keeps a plain 0 out: it arrives as int, which does not
        // convert to a pointer, while nullptr does. A parameter of type const Self* would take 0
        // for a null container.
        template <std::convertible_to<const Self*> Pointer>
        Source(const Pointer& container) : container_(container) {}
        engine::Ref* at(Key key) const { return container_ ? container_->at(key) : nullptr; }

    private:
        const Self* container_;
    };

public:
    static int tryToGetIntValue(Source from, Key key, int fallback = 0) {
        // TDString::intValue names both a static and a member function; the plain function pointer
        // that read expects picks the static one.
        return read(from.at(key), fallback, &TDNumber::intValue, &TDString::intValue);
    }
    static unsigned int tryToGetUIntValue(Source from, Key key, unsigned int fallback = 0) {
        return read(from.at(key), fallback, &TDNumber::uintValue, &TDString::uintValue);
    }
    static int64_t tryToGetInt64Value(Source from, Key key, int64_t fallback = 0) {
        return read(from.at(key), fallback, &TDNumber::int64Value, &TDString::int64Value);
    }
    static uint64_t tryToGetUInt64Value(Source from, Key key, uint64_t fallback = 0) {
        return read(from.at(key), fallback, &TDNumber::uint64Value, &TDString::uint64Value);
    }
    static float tryToGetFloatValue(Source from, Key key, float fallback = 0) {
        return read(from.at(key), fallback, &TDNumber::floatValue, &TDString::floatValue);
    }
    static double tryToGetDoubleValue(Source from, Key key, double fallback = 0) {
        return read(from.at(key), fallback, &TDNumber::doubleValue, &TDString::doubleValue);
    }
    static bool tryToGetBoolValue(Source from, Key key, bool fallback = false) {
        // An empty text counts as an answer: it gives false even when the fallback is true.
        return read(from.at(key), fallback, &TDNumber::boolValue, &TDString::boolValue);
    }
    static TDNumber* tryToGetNumberValue(Source from, Key key, TDNumber* fallback, bool parseText) {
        engine::Ref* const object = from.at(key);
        // A stored number comes back as the container's own object, so changing it changes what
        // the container holds.
        if (auto* number = valueCast<TDNumber>(object)) return number;
        auto* const text = parseText ? valueCast<TDString>(object) : nullptr;
        // A text gives a new number at each call, and changes to it do not reach the container.
        // The fallback is then skipped, whatever the text says.
        return text ? TDNumber::create(text->getString()) : fallback;
    }
    static TDNumber* tryToGetNumberValue(Source from, Key key, bool parseText) {
        return tryToGetNumberValue(from, key, nullptr, parseText);
    }
    static TDString* tryToGetStringValue(Source from, Key key, TDString* fallback = nullptr) {
        // No conversion here: a number in this place gives the fallback, not its digits.
        return readObject(from.at(key), fallback);
    }
    static Dictionary* tryToGetDictionaryValue(Source from, Key key, Dictionary* fallback = nullptr) {
        return readObject(from.at(key), fallback);
    }
    static TDArray* tryToGetArrayValue(Source from, Key key, TDArray* fallback = nullptr) {
        return readObject(from.at(key), fallback);
    }

    int tryToGetIntValue(Key key, int fallback = 0) const { return tryToGetIntValue(self(), key, fallback); }
    unsigned int tryToGetUIntValue(Key key, unsigned int fallback = 0) const {
        return tryToGetUIntValue(self(), key, fallback);
    }
    int64_t tryToGetInt64Value(Key key, int64_t fallback = 0) const {
        return tryToGetInt64Value(self(), key, fallback);
    }
    uint64_t tryToGetUInt64Value(Key key, uint64_t fallback = 0) const {
        return tryToGetUInt64Value(self(), key, fallback);
    }
    float tryToGetFloatValue(Key key, float fallback = 0) const {
        return tryToGetFloatValue(self(), key, fallback);
    }
    double tryToGetDoubleValue(Key key, double fallback = 0) const {
        return tryToGetDoubleValue(self(), key, fallback);
    }
    bool tryToGetBoolValue(Key key, bool fallback = false) const {
        return tryToGetBoolValue(self(), key, fallback);
    }
    TDNumber* tryToGetNumberValue(Key key, TDNumber* fallback, bool parseText) const {
        return tryToGetNumberValue(self(), key, fallback, parseText);
    }
    TDNumber* tryToGetNumberValue(Key key, bool parseText) const {
        return tryToGetNumberValue(self(), key, parseText);
    }
    TDString* tryToGetStringValue(Key key, TDString* fallback = nullptr) const {
        return tryToGetStringValue(self(), key, fallback);
    }
    Dictionary* tryToGetDictionaryValue(Key key, Dictionary* fallback = nullptr) const {
        return tryToGetDictionaryValue(self(), key, fallback);
    }
    TDArray* tryToGetArrayValue(Key key, TDArray* fallback = nullptr) const {
        return tryToGetArrayValue(self(), key, fallback);
    }

private:
    template <class T>
    static T read(engine::Ref* object, T fallback, T (TDNumber::*convert)() const,
                  T (*parse)(std::string_view)) {
        if (const auto* number = valueCast<TDNumber>(object)) return (number->*convert)();
        // A text is parsed even if no number starts it, so "abc" with fallback 7 gives 0, not 7.
        if (const auto* text = valueCast<TDString>(object)) return parse(text->getString());
        return fallback;
    }
    template <class T>
    static T* readObject(engine::Ref* object, T* fallback) {
        T* const found = valueCast<T>(object);
        return found ? found : fallback;
    }

    // Right only for a container that derives from this class and names itself as Self.
    const Self* self() const { return static_cast<const Self*>(this); }
};

}  // namespace tandrel2d
