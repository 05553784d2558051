#pragma once

#include <filesystem>

#include "compiler/tables/Tables.h"

namespace pack {

// The tables below the source folder, those that are composed included; see tables/README.md there.
TableTexts readTableSources(const std::filesystem::path& source, Problems& problems);

}  // namespace pack
