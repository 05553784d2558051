#pragma once

#include "compiler/Build.h"

namespace pack {

// Each step reads its sources and adds its goods to the build. A step lives in a folder of its own.
void addArt(Build& build);

}  // namespace pack
