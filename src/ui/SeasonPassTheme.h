#pragma once

#include <string>

#include "ui/SpriteExt.h"

// Each season of the pass has pictures of its own.
std::string seasonPassThemeName();
std::string seasonPassThemeFile(const std::string& picture);
SpriteExt* seasonPassPoint();  // the icon of its points
