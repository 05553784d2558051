#pragma once

#include <string>
#include <vector>

#include "compiler/Build.h"

namespace pack {

// What the game asks for: a line of the catalogue, `assets.tsv`. Its other columns are for those who make it.
struct CatalogueLine {
    std::string kind, name, file;
    std::string need;  // empty, `optional`, `must` or `clear`: see content/README.md
};

std::vector<CatalogueLine> readCatalogue(const std::filesystem::path& source);

// What the pack lacks of the catalogue.
struct Missing {
    // Frames of sheets that are made, goods of every kind that is made whole, and whatever the game needs to
    // go on: they fail the pack.
    std::vector<std::string> faults;
    // Pictures, skeletons and whole sheets that nobody has drawn yet.
    std::vector<std::string> toCome;
};

Missing compareWithCatalogue(const Folders& folders);

}  // namespace pack
