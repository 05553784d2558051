#pragma once

#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>

#include "framework/json/TDJson.h"

namespace tandrel2d {

// Turns trees of values into JSON. Inside the JSON layer only; everybody else calls TDJson.
class TDJsonWriter {
public:
    using Allocator = rapidjson::Document::AllocatorType;

    static TDString* writeJson(const TDJsonSource& source);
    static TDData* writeData(const TDJsonSource& source);
    static bool writeData(const TDJsonSource& source, TDData* data);

    // False for null, for a tree with a number that is not finite and for one that is nested too deep to be
    // read again; the buffer then holds rubbish.
    static bool writeToBuffer(const TDJsonSource& source, rapidjson::StringBuffer& buffer);

    // One value of a document that owns the allocator.
    static rapidjson::Value dictionaryJsonValue(const TDDictionary* dictionary, Allocator& allocator);
    static rapidjson::Value arrayJsonValue(const TDArray* array, Allocator& allocator);
    static rapidjson::Value numberJsonValue(const TDNumber* number, Allocator& allocator);
    static rapidjson::Value stringJsonValue(const TDString* string, Allocator& allocator);  // "" for null
};

}  // namespace tandrel2d
