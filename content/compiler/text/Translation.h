#pragma once

#include <map>
#include <string>

#include "compiler/Record.h"

namespace pack {

using StringTable = std::map<std::string, std::string>;
using Language = std::map<std::string, StringTable>;

// A translation may leave texts out, but has none of its own, and the same placeholders as English.
void checkTranslation(const std::string& code, const Language& language, const Language& english,
                      Problems& problems);

}  // namespace pack
