/*
 * Converts between property lists and the framework's containers, in both directions and to any
 * depth. Reading goes from the file to engine values and through newRefFromValue(), which calls
 * toArray() and toDictionary() for nested containers, and these call it again for their elements.
 * Writing goes the other way: toValue() picks the converter by the object's type, and the
 * container converters call it for what they hold. Nothing is kept between calls.
 */
#include "framework/plist/TDPlistHelper.h"

#include "engine/base/Create.h"
#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"

namespace tandrel2d {
namespace {

engine::Ptr<TDArray> toArray(const engine::ValueList& list) {
    engine::Ptr<TDArray> array = engine::make<TDArray>(list.size());
    for (const engine::Value& element : list) array->add(TDPlistHelper::newRefFromValue(element));
    return array;
}

// Serves both kinds of map. TDDictionary has text keys, so an integer key 7 becomes "7", and it
// stays text when the dictionary is written back.
template <class Map>
engine::Ptr<TDDictionary> toDictionary(const Map& map) {
    engine::Ptr<TDDictionary> dictionary = engine::make<TDDictionary>(map.size());
    for (const auto& [key, value] : map) {
        // Has to be decided at compile time: std::to_string() does not take the text keys of the
        // other map.
        if constexpr (std::is_same_v<Map, engine::ValueIntMap>)
            dictionary->set(TDPlistHelper::newRefFromValue(value), std::to_string(key));
        else dictionary->set(TDPlistHelper::newRefFromValue(value), key);
    }
    return dictionary;
}

// None for what a property list cannot hold.
engine::Value toValue(engine::Ref* object) {
    // The casts have ruled out null, the one case in which the array and dictionary converters
    // return no value, so their results can be dereferenced.
    if (const auto* number = valueCast<TDNumber>(object)) return *TDPlistHelper::newValueFromTDNumber(number);
    if (const auto* text = valueCast<TDString>(object)) return text->getString();
    if (const auto* array = valueCast<TDArray>(object))
        return *TDPlistHelper::newValueVectorFromTDArray(array);
    if (const auto* dictionary = valueCast<TDDictionary>(object))
        return *TDPlistHelper::newValueMapFromTDDictionary(dictionary);
    return {};
}

}  // namespace

// The new... methods hand the caller a counted reference; the create... ones leave it to the
// release pool, so who wants to keep the object retains it.
TDDictionary* TDPlistHelper::createDictionaryWithPlist(const std::string& path) {
    return engine::pooled(newDictionaryWithPlist(path));
}

engine::Ptr<TDDictionary> TDPlistHelper::newDictionaryWithPlist(const std::string& path) {
    // Asked first so that the caller can tell a missing file from an empty one.
    if (!engine::Files::shared().exists(path)) return nullptr;
    return toDictionary(engine::readPropertyMap(path));
}

TDArray* TDPlistHelper::createArrayWithPlist(const std::string& path) {
    return engine::pooled(newArrayWithPlist(path));
}

engine::Ptr<TDArray> TDPlistHelper::newArrayWithPlist(const std::string& path) {
    if (!engine::Files::shared().exists(path)) return nullptr;
    return toArray(engine::readPropertyList(path));
}

bool TDPlistHelper::writeDictionaryToFile(const TDDictionary* dictionary, const std::string& path) {
    const std::optional<engine::ValueMap> map = newValueMapFromTDDictionary(dictionary);
    // A null dictionary writes nothing and returns false, while an empty one is still written.
    return map && engine::writePropertyList(*map, path);
}

bool TDPlistHelper::writeArrayToFile(const TDArray* array, const std::string& path) {
    const std::optional<engine::ValueList> list = newValueVectorFromTDArray(array);
    return list && engine::writePropertyList(*list, path);
}

engine::Ptr<engine::Ref> TDPlistHelper::newRefFromValue(const engine::Value& value) {
    using Type = engine::Value::Type;
    switch (value.type()) {
        case Type::None: return nullptr;
        // Bytes become whole numbers like Int, and newValueFromTDNumber() does not turn them back
        // into bytes.
        case Type::Byte:
        case Type::Int: return engine::make<TDNumber>(value.asInt());
        case Type::UnsignedInt: return engine::make<TDNumber>(value.asUnsignedInt());
        case Type::Float: return engine::make<TDNumber>(value.asFloat());
        case Type::Double: return engine::make<TDNumber>(value.asDouble());
        case Type::Bool: return engine::make<TDNumber>(value.asBool());
        case Type::Text: return engine::make<TDString>(value.asText());
        case Type::List: return toArray(value.asList());
        case Type::Map: return toDictionary(value.asMap());
        case Type::IntMap: return toDictionary(value.asIntMap());
    }
    // The cases above all return, so this is reached only with a type that they don't list. A new
    // type needs its own case, or its values come out as null.
    return nullptr;
}

std::optional<engine::Value> TDPlistHelper::newValueFromTDNumber(const TDNumber* number) {
    if (!number) return std::nullopt;
    switch (number->valueType()) {
        case kTDNumberInt:
        case kTDNumberInt64: return number->intValue();
        case kTDNumberUInt:
        case kTDNumberUInt64: return number->uintValue();
        // Kept apart from the whole numbers, so that true is written as a boolean and not as 1.
        case kTDNumberBool: return number->boolValue();
        case kTDNumberFloat: return number->floatValue();
        case kTDNumberDouble: return number->doubleValue();
    }
    return std::nullopt;
}

// The containers must not hold themselves, directly or through others, because the recursion ends
// only at the leaves.
std::optional<engine::ValueList> TDPlistHelper::newValueVectorFromTDArray(const TDArray* array) {
    if (!array) return std::nullopt;
    engine::ValueList list;
    // What toValue() can't convert is skipped and the rest moves up: of three elements with an
    // unknown one in the middle, the third ends at index 1. An empty container counts as a value
    // and stays.
    for (engine::Ref* object : *array)
        if (engine::Value value = toValue(object); !value.isNone()) list.push_back(std::move(value));
    return list;
}

std::optional<engine::ValueMap> TDPlistHelper::newValueMapFromTDDictionary(const TDDictionary* dictionary) {
    if (!dictionary) return std::nullopt;
    engine::ValueMap map;
    // A key whose object can't be converted is dropped along with it.
    for (const auto& [key, object] : *dictionary)
        if (engine::Value value = toValue(object); !value.isNone()) map.emplace(key, std::move(value));
    return map;
}

}  // namespace tandrel2d
