#pragma once

#include <string>

#include "ui/SpriteExt.h"

// Each season of the pass has pictures of its own.
std::string seasonPassThemeName();
std::string seasonPassThemeFile(const std::string& picture);
SpriteExt* seasonPassPoint();            // the icon of its points
SpriteExt* seasonPassPoint(float side);  // no longer than this, in design units
