/*
 * Puts pictures on the graphics card and brings them back after the GL context is lost. Both init
 * functions and bind lead to store, which notes the sizes and, if there is a context, creates the
 * storage. The handle counts only in the context it was made in; when bind finds none, it stores a
 * transparent texture of the old size and lets the refill function write the pixels.
 */
#include "engine/draw/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <vector>

#include "engine/base/Create.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/Image.h"
#include "engine/files/Files.h"
#include "engine/scene/Director.h"

namespace engine {
namespace {

TextureFormat defaultFormat = TextureFormat::Rgba8888;

constexpr int kRowsAtOnce = 64;

// To the bound texture, a few rows at a time: whole backgrounds would need their memory once more.
void writeOpaque(int x, int y, int width, int height, const uint8_t* rgba) {
    // One buffer serves all strips, so it has the size of the tallest: 1000 by 150 pixels take
    // 192000 bytes and go up as 64, 64 and 22 rows.
    std::vector<uint8_t> rgb(std::size_t(3) * width * std::min(kRowsAtOnce, height));
    for (int row = 0; row < height; row += kRowsAtOnce) {
        const int rows = std::min(kRowsAtOnce, height - row);
        for (std::size_t to = 0; to < std::size_t(3) * width * rows; to += 3, rgba += 4)
            std::copy_n(rgba, 3, &rgb[to]);
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, y + row, width, rows, GL_RGB, GL_UNSIGNED_BYTE, rgb.data());
    }
}

}  // namespace

Texture* Texture::create(const Image& image) { return engine::create<Texture>(image); }

Texture::~Texture() {
    // A handle from a lost context reads as 0 here, so a texture of the present context with the
    // same number is not deleted.
    if (const GLuint name = getHandle()) glDeleteTextures(1, &name);
}

TextureFormat Texture::getDefaultFormat() { return defaultFormat; }
void Texture::setDefaultFormat(TextureFormat format) { defaultFormat = format; }

uint32_t Texture::getHandle() const { return context_ == Graphics::context() ? handle_ : 0; }

bool Texture::init(const Image& image, TextureFormat format) {
    format_ = format;
    contentScale_ = Director::shared().getContentScaleFactor();
    return store(image.getWidth(), image.getHeight(), image.pixels().data());
}

bool Texture::init(int pixelsWide, int pixelsHigh) {
    format_ = TextureFormat::Rgba8888;
    contentScale_ = Director::shared().getContentScaleFactor();
    return store(pixelsWide, pixelsHigh, nullptr);
}

bool Texture::store(int width, int height, const uint8_t* pixels) {
    if (width < 1 || height < 1 || width > Image::longestSide || height > Image::longestSide) return false;
    pixelsWide_ = width;
    pixelsHigh_ = height;
    // The sizes are noted by now, so bind can create the storage once there is a context.
    if (!Graphics::hasContext()) return true;

    GLint longest = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &longest);
    if (width > longest || height > longest) return false;

    GLuint name = getHandle();
    if (!name) glGenTextures(1, &name);
    handle_ = name;
    context_ = Graphics::context();
    glBindTexture(GL_TEXTURE_2D, name);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);

    // Given null, glTexImage2D leaves the content undefined, so transparency needs real zeros.
    std::vector<uint8_t> transparent;
    if (!pixels) {
        transparent.resize(std::size_t(4) * width * height);
        pixels = transparent.data();
    }
    const bool opaque = format_ == TextureFormat::Rgb888;
    const GLenum layout = opaque ? GL_RGB : GL_RGBA;
    glGetError();  // an old one is not ours
    // By default GL expects rows to start at multiples of four bytes; five RGB pixels take 15, and
    // the second row would be read one byte late.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(layout), width, height, 0, layout, GL_UNSIGNED_BYTE,
                 opaque ? nullptr : pixels);
    if (opaque) writeOpaque(0, 0, width, height, pixels);
    return glGetError() == GL_NO_ERROR;
}

void Texture::write(int x, int y, int width, int height, std::span<const uint8_t> pixels) {
    if (!getHandle() || width < 1 || height < 1) return;
    glBindTexture(GL_TEXTURE_2D, handle_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (format_ == TextureFormat::Rgb888) {
        writeOpaque(x, y, width, height, pixels.data());
    } else {
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    }
}

void Texture::bind() {
    if (!getHandle() && Graphics::hasContext()) {
        // This has to come before the refill, since write does nothing without a handle. Format
        // and content scale stay as they were.
        store(pixelsWide_, pixelsHigh_, nullptr);
        if (refill_) refill_(*this);
    }
    glBindTexture(GL_TEXTURE_2D, getHandle());
}

void Texture::refillFromFile(std::string_view name) {
    // Resolved now, so that a later change of the search folders doesn't lead the refill to
    // another file. If the file can't be read then, the texture stays transparent.
    path_ = Files::shared().fullPath(name);
    setRefill([](Texture& self) {
        Image again;
        if (again.initWithFile(self.path_))
            self.write(0, 0, again.getWidth(), again.getHeight(), again.pixels());
    });
}

Size Texture::getContentSize() const {
    return Size{static_cast<float>(pixelsWide_), static_cast<float>(pixelsHigh_)} / contentScale_;
}

}  // namespace engine
