#pragma once

#include <optional>
#include <string>

#include "engine/base/Value.h"
#include "framework/value/TDArray.h"
#include "framework/value/TDDictionary.h"

namespace tandrel2d {

// Reads property lists into the framework's values and writes them back. A missing file gives null, an
// unreadable one an empty container.
class TDPlistHelper {
public:
    static TDDictionary* createDictionaryWithPlist(const std::string& path);
    static engine::Ptr<TDDictionary> newDictionaryWithPlist(const std::string& path);
    static TDArray* createArrayWithPlist(const std::string& path);
    static engine::Ptr<TDArray> newArrayWithPlist(const std::string& path);

    static bool writeDictionaryToFile(const TDDictionary* dictionary, const std::string& path);
    static bool writeArrayToFile(const TDArray* array, const std::string& path);

    // The engine's values to the framework's, and back. What the other side does not know is left out.
    static engine::Ptr<engine::Ref> newRefFromValue(const engine::Value& value);
    static std::optional<engine::Value> newValueFromTDNumber(const TDNumber* number);
    static std::optional<engine::ValueList> newValueVectorFromTDArray(const TDArray* array);
    static std::optional<engine::ValueMap> newValueMapFromTDDictionary(const TDDictionary* dictionary);
};

}  // namespace tandrel2d
