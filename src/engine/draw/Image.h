#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

#include "engine/base/Ref.h"

namespace engine {

// A decoded picture in memory: four bytes a pixel, colours premultiplied, the top row first. Needs neither GL
// nor the release pool, so any thread may make and fill its own.
class Image : public Ref {
public:
    static constexpr int longestSide = 8192;

    // Both sides must be between 1 and the longest; the pixels are not cleared.
    bool init(int width, int height);

    int getWidth() const { return width_; }
    int getHeight() const { return height_; }
    std::span<uint8_t> pixels() { return {pixels_.get(), byteCount()}; }
    std::span<const uint8_t> pixels() const { return {pixels_.get(), byteCount()}; }

private:
    std::size_t byteCount() const { return std::size_t(4) * width_ * height_; }

    int width_ = 0, height_ = 0;
    std::unique_ptr<uint8_t[]> pixels_;
};

}  // namespace engine
