#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/Ref.h"

namespace engine {

// A decoded picture in memory: four bytes a pixel, colours premultiplied, the top row first. Needs neither GL
// nor the release pool, so any thread may make and fill its own.
class Image : public Ref {
public:
    static constexpr int longestSide = 8192;
    static constexpr int mostPixels = 4096 * 4096;

    Image() = default;
    Image(const Image&) = delete;

    // WebP, PNG or JPEG, told apart by their content. A missing or damaged one is named in the log.
    bool initWithFile(std::string_view name);
    bool initWithData(std::string_view bytes, std::string_view name);
    bool init(int width, int height);  // the pixels are not cleared; false beyond the limits above

    int getWidth() const { return width_; }
    int getHeight() const { return height_; }
    bool hasAlpha() const { return hasAlpha_; }
    void setHasAlpha(bool hasAlpha) { hasAlpha_ = hasAlpha; }
    std::span<uint8_t> pixels() { return {pixels_.get(), byteCount()}; }
    std::span<const uint8_t> pixels() const { return {pixels_.get(), byteCount()}; }

    // For pictures that the graphics card unpacks itself, perhaps enciphered. There are none in our formats,
    // so these are accepted and change nothing.
    static void setCompressedPicturesPremultiplied(bool) {}
    static void setCompressedPicturesKey(const std::array<uint32_t, 4>&) {}

    // PNG, or JPEG for a path that ends so, which has no alpha.
    bool save(const std::string& path) const;

private:
    std::size_t byteCount() const { return std::size_t(4) * width_ * height_; }

    int width_ = 0, height_ = 0;
    bool hasAlpha_ = true;
    std::unique_ptr<uint8_t[]> pixels_;
};

}  // namespace engine
