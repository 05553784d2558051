#pragma once

#include <string>

#include "compiler/Build.h"

namespace pack {

// Lays out all frames and loose pictures of the finished pack on pages to look at, one PNG a sheet or folder.
// Only names that hold `filter` are shown.
int makeContactSheets(const Folders& folders, const std::filesystem::path& target, const std::string& filter);

// Every animation of every skeleton at three moments, one PNG a skeleton, one row an animation and skin.
int makeSkeletonSheets(const Folders& folders, const std::filesystem::path& target,
                       const std::string& filter);

}  // namespace pack
