#pragma once

#include <variant>

#include "framework/json/TDJsonObject.h"

namespace tandrel2d {

// What can be written as JSON: a dictionary, an array, or the document behind a view.
using TDJsonSource = std::variant<const TDDictionary*, const TDArray*, const TDJsonObject*>;

// The entry to JSON texts. Reading answers null for bad JSON, writing null or false for values that JSON
// cannot hold.
class TDJson {
public:
    static TDJsonObject* parseFile(const std::string& path);  // a byte-order mark is skipped
    static engine::Ptr<TDString> newJsonStringFromFile(const std::string& path);
    static TDJsonObject* parseJson(std::string_view text, bool skipByteOrderMark = false);
    static TDJsonObject* parseJson(const TDData* data);

    static TDString* writeJson(const TDJsonSource& source);
    static TDData* writeData(const TDJsonSource& source);
    static bool writeData(const TDJsonSource& source, TDData* data);  // a failure leaves `data` as it was
    static bool writeFile(const TDJsonSource& source, const std::string& path);
};

}  // namespace tandrel2d
