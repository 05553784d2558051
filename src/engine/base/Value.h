#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <variant>
#include <vector>

namespace engine {

class Value;
using ValueList = std::vector<Value>;
using ValueMap = std::map<std::string, Value, std::less<>>;
using ValueIntMap = std::map<int, Value>;

// A value of any kind that a property list can hold. Copies are deep.
class Value {
public:
    enum class Type { None, Byte, Int, UnsignedInt, Float, Double, Bool, Text, List, Map, IntMap };

    Value() = default;
    Value(uint8_t value) : data_(value) {}
    Value(int value) : data_(value) {}
    Value(unsigned int value) : data_(value) {}
    Value(float value) : data_(value) {}
    Value(double value) : data_(value) {}
    Value(bool value) : data_(value) {}
    Value(std::string value) : data_(std::move(value)) {}
    Value(const char* value) : data_(std::string(value)) {}
    Value(ValueList value) : data_(std::move(value)) {}
    Value(ValueMap value) : data_(std::move(value)) {}
    Value(ValueIntMap value) : data_(std::move(value)) {}
    template <class T>
    Value(T*) = delete;  // a pointer would quietly become true

    Type type() const { return static_cast<Type>(data_.index()); }
    bool isNone() const { return type() == Type::None; }

    // Scalars convert into one another, held inside the range of the wanted type. None, lists and maps
    // read as 0, false and empty text.
    uint8_t asByte() const;
    int asInt() const;
    unsigned int asUnsignedInt() const;
    float asFloat() const { return static_cast<float>(asDouble()); }
    double asDouble() const;
    bool asBool() const;  // of a text: false for "", "0" and "false"
    std::string asText() const;

    // Empty when the value is of another kind.
    const ValueList& asList() const;
    const ValueMap& asMap() const;
    const ValueIntMap& asIntMap() const;

    bool operator==(const Value&) const = default;

private:
    // In the order of Type.
    std::variant<std::monostate, uint8_t, int, unsigned int, float, double, bool, std::string, ValueList,
                 ValueMap, ValueIntMap>
        data_;
};

}  // namespace engine
