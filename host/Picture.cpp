#include "host/Picture.h"

#include <GLES2/gl2.h>
#include <png.h>

#include <vector>

#include "engine/base/Log.h"
#include "engine/platform/Window.h"

namespace host {

bool savePicture(const std::string& file) {
    const engine::Size size = engine::Window::current()->getFrameSize();
    const auto width = static_cast<int>(size.width), height = static_cast<int>(size.height);
    std::vector<unsigned char> pixels(width * static_cast<std::size_t>(height) * 4);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    for (std::size_t alpha = 3; alpha < pixels.size(); alpha += 4) pixels[alpha] = 255;

    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = PNG_FORMAT_RGBA;
    const int fromBelow = -width * 4;  // GL's first row is the lowest
    if (png_image_write_to_file(&image, file.c_str(), 0, pixels.data(), fromBelow, nullptr)) return true;
    engine::log("Cannot save " + file + ": " + image.message);
    return false;
}

}  // namespace host
