#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace pack {

// A drawn picture: premultiplied pixels as Cairo keeps them, alpha in the highest byte, blue in the lowest.
struct Picture {
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;

    Picture() = default;
    Picture(int width, int height)
        : width(width), height(height), pixels(static_cast<std::size_t>(width) * height) {}

    uint32_t& at(int x, int y) { return pixels[static_cast<std::size_t>(y) * width + x]; }
    uint32_t at(int x, int y) const { return pixels[static_cast<std::size_t>(y) * width + x]; }
};

// The smallest part that holds everything visible; at least one pixel.
struct Trim {
    int left = 0, top = 0, width = 1, height = 1;
};

Picture drawSvg(const std::string& svg, int width, int height, std::string& problem);
Trim trimOf(const Picture& picture);

// The file's bytes. Sheets are decoded while somebody waits: their kind of WebP takes more room than that of
// backgrounds, but half of the time.
std::string toSheetWebp(const Picture& picture);
std::string toBackgroundWebp(const Picture& picture);
std::string toPng(const Picture& picture);

// Reads a WebP or PNG file's bytes; a damaged one gives a picture of one pixel.
Picture fromFile(const std::string& bytes);

// Lays `from` over `to`, its upper left corner at (x, y); what lies outside is cut off.
void layOver(Picture& to, const Picture& from, int x, int y);

}  // namespace pack
