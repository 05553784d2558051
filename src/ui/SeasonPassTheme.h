#pragma once

#include <string>

#include "config/SeasonPassCfg.h"
#include "ui/SpriteExt.h"

// Each season of the pass has colours and pictures of its own.
namespace season {
enum Theme { Music, Halloween, Thanksgiving };
Theme theme();  // of the present one
Theme theme(SeasonPassID season);
}  // namespace season

std::string seasonPassThemeName();
std::string seasonPassThemeName(SeasonPassID season);
std::string seasonPassThemeFile(const std::string& picture);
SpriteExt* seasonPassPoint();            // the icon of its points
SpriteExt* seasonPassPoint(float side);  // no longer than this, in design units
