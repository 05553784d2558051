#include "engine/draw/Image.h"

#include <new>

#include "engine/base/Log.h"
#include "engine/draw/PictureFormats.h"
#include "engine/files/Files.h"

namespace engine {

bool Image::init(int width, int height) {
    pixels_.reset();
    width_ = height_ = 0;
    if (width < 1 || height < 1 || width > longestSide || height > longestSide || width * height > mostPixels)
        return false;
    pixels_.reset(new (std::nothrow) uint8_t[std::size_t(4) * width * height]);
    if (!pixels_) return false;
    width_ = width;
    height_ = height;
    return true;
}

bool Image::initWithFile(std::string_view name) {
    const std::optional<std::string> bytes = Files::shared().read(name);
    if (bytes) return initWithData(*bytes, name);
    log("Picture not found: " + std::string(name));
    return false;
}

bool Image::initWithData(std::string_view bytes, std::string_view name) {
    if (decodePicture(bytes, *this)) return true;
    pixels_.reset();
    width_ = height_ = 0;
    log("Picture cannot be read: " + std::string(name));
    return false;
}

bool Image::save(const std::string& path) const {
    const bool jpeg = path.ends_with(".jpg") || path.ends_with(".jpeg");
    const std::string bytes = jpeg ? encodeJpeg(*this) : encodePng(*this);
    return !bytes.empty() && Files::shared().write(path, bytes);
}

}  // namespace engine
