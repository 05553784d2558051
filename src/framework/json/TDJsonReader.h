#pragma once

#include <string_view>

#include "engine/base/Ptr.h"
#include "engine/base/Ref.h"

namespace tandrel2d {

// Reads a whole text straight into the framework's values, without a document between: for files that are
// wanted entire, such as saves. The values are those that TDJsonObject gives.
class TDJsonReader {
public:
    // Null for bad JSON, and for one nested deeper than any file of ours.
    static engine::Ptr<engine::Ref> read(std::string_view text);
};

}  // namespace tandrel2d
