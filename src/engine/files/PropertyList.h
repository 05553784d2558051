#pragma once

#include <string>
#include <string_view>

#include "engine/base/Value.h"

namespace engine {

// Property lists are XML files of texts, numbers, truth values, lists and dictionaries. They are read on
// every request. A missing or damaged file gives an empty container and one line in the log. Any thread may
// use these.

ValueMap readPropertyMap(std::string_view name);
ValueList readPropertyList(std::string_view name);
Value parsePropertyList(std::string_view xml);  // none for damaged text

// Values of no kind are left out, int keys become texts.
std::string propertyListText(const ValueMap& map);
// Answer success.
bool writePropertyList(const ValueMap& map, const std::string& path);
bool writePropertyList(const ValueList& list, const std::string& path);

}  // namespace engine
