#pragma once

#include <map>
#include <vector>

#include "compiler/Build.h"
#include "compiler/Record.h"

namespace pack {

// What `fonts/fonts.json` says.
struct FontLists {
    struct Entry {
        std::string file;
        int face = 0;  // in a collection
    };
    std::map<std::string, std::filesystem::path> files;  // where each file of the pack comes from
    // By the game's names. The first that has a letter draws it.
    std::map<std::string, std::vector<Entry>> fonts;
};

FontLists readFontLists(const Folders& folders, Problems& problems);

}  // namespace pack
