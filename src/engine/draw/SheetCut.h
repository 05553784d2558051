#pragma once

#include <span>
#include <string_view>

#include "engine/draw/SheetFormat.h"

namespace engine {

class Image;

// Sheets hold pictures that a screen never shows, as the old look of what has been renewed. These two make a
// smaller sheet for it.

// The same frames in the same order, moved together; the unseen ones are empty.
Sheet withoutFrames(const Sheet& whole, std::span<const std::string_view> unseen);
// The texture of that part, cut from the whole one. False when the picture is not the sheet's.
bool cutOut(const Sheet& whole, const Image& from, const Sheet& part, Image& into);

}  // namespace engine
