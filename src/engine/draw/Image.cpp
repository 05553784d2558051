#include "engine/draw/Image.h"

#include <new>

namespace engine {

bool Image::init(int width, int height) {
    pixels_.reset();
    width_ = height_ = 0;
    if (width < 1 || height < 1 || width > longestSide || height > longestSide) return false;
    pixels_.reset(new (std::nothrow) uint8_t[std::size_t(4) * width * height]);
    if (!pixels_) return false;
    width_ = width;
    height_ = height;
    return true;
}

}  // namespace engine
