#pragma once

#include "compiler/Build.h"

namespace pack {

// Each step reads its sources and adds its goods to the build. A step lives in a folder of its own.
void addArt(Build& build);
void addTables(Build& build);
void addTexts(Build& build);
void addSounds(Build& build);
void addFonts(Build& build);
void addPriceFonts(Build& build);

int showSeason(const Folders& folders);  // prints what each order level costs; answers the exit code

}  // namespace pack
