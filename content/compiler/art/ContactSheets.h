#pragma once

#include <string>
#include <vector>

#include "compiler/Build.h"

namespace pack {

// Lays out all frames and loose pictures of the finished pack on pages to look at, one PNG a sheet or folder.
// Only names that hold `filter` are shown, for a frame its whole sheet, the skeletons after the pictures;
// there must be one.
int makeContactSheets(const Folders& folders, const std::filesystem::path& target, const std::string& filter);

// Every animation of these skeletons at three moments, one PNG a skeleton, one row an animation and skin.
int makeSkeletonSheets(const std::vector<std::filesystem::path>& skeletons,
                       const std::filesystem::path& target);

}  // namespace pack
