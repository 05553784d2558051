#pragma once

#include <string>
#include <string_view>

namespace engine {

class Image;

// The file formats behind Image. False for damaged or foreign data, an empty text when encoding fails.
bool decodePicture(std::string_view bytes, Image& into);
std::string encodePng(const Image& image);
std::string encodeJpeg(const Image& image);

}  // namespace engine
