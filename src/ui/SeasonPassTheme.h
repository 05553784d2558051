#pragma once

#include <string>

#include "config/SeasonPassCfg.h"
#include "ui/SpriteExt.h"

// Each season of the pass has pictures of its own.
std::string seasonPassThemeName();  // of the present one
std::string seasonPassThemeName(SeasonPassID season);
std::string seasonPassThemeFile(const std::string& picture);
SpriteExt* seasonPassPoint();            // the icon of its points
SpriteExt* seasonPassPoint(float side);  // no longer than this, in design units
