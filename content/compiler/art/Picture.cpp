/*
 * Renders SVG into premultiplied pixels, trims and overlays them, and converts them to and from
 * WebP and PNG. Every encoder goes through straightPixels, as the files hold colours not
 * multiplied by alpha, and fromFile multiplies them again on reading. Failures come back as
 * values: encoders give an empty string, drawSvg and fromFile a picture of one pixel, and drawSvg
 * also fills in `problem`.
 */
#include "compiler/art/Picture.h"

#include <cairo.h>
#include <librsvg/rsvg.h>
#include <png.h>
#include <webp/decode.h>
#include <webp/encode.h>

#include <algorithm>
#include <memory>

namespace pack {
namespace {

constexpr uint32_t kFaintest = 3;  // alpha below this is invisible and is trimmed away

// Wraps a C library's release function as a deleter type, so that Held frees its object on every
// way out.
template <class T, auto Free>
struct Releaser {
    void operator()(T* object) const { Free(object); }
};
template <class T, auto Free>
using Held = std::unique_ptr<T, Releaser<T, Free>>;

// Files hold straight colours, red first.
std::vector<uint8_t> straightPixels(const Picture& picture) {
    std::vector<uint8_t> bytes;
    bytes.reserve(picture.pixels.size() * 4);
    for (const uint32_t pixel : picture.pixels) {
        const uint32_t alpha = pixel >> 24;
        const auto straight = [&](int shift) {
            const uint32_t channel = pixel >> shift & 255;
            // Undoes the multiplication, rounded: channel 64 at alpha 128 gives (16320 + 64) / 128
            // = 128. Alpha 0 would divide by zero, and a channel above its alpha would pass 255.
            return static_cast<uint8_t>(alpha == 0 ? 0 : std::min(255u, (channel * 255 + alpha / 2) / alpha));
        };
        bytes.insert(bytes.end(), {straight(16), straight(8), straight(0), static_cast<uint8_t>(alpha)});
    }
    return bytes;
}

std::string encode(const Picture& picture, const WebPConfig& config) {
    WebPPicture image;
    if (!WebPPictureInit(&image)) return {};
    // Must be set before the import, which would otherwise convert the pixels to YUV and lose
    // colour even for lossless files.
    image.use_argb = 1;
    image.width = picture.width;
    image.height = picture.height;
    WebPMemoryWriter file;
    WebPMemoryWriterInit(&file);
    image.writer = WebPMemoryWrite;
    image.custom_ptr = &file;
    const std::vector<uint8_t> pixels = straightPixels(picture);
    const bool done =
        WebPPictureImportRGBA(&image, pixels.data(), picture.width * 4) && WebPEncode(&config, &image);
    std::string bytes;
    if (done) bytes.assign(reinterpret_cast<const char*>(file.mem), file.size);
    WebPPictureFree(&image);
    WebPMemoryWriterClear(&file);
    return bytes;
}

}  // namespace

// `problem` is left alone on success, so callers pass in an empty string and test it afterwards.
Picture drawSvg(const std::string& svg, int width, int height, std::string& problem) {
    GError* error = nullptr;
    const auto refuse = [&](const char* why) {
        problem = error ? error->message : why;
        g_clear_error(&error);
        return Picture(1, 1);
    };
    const Held<RsvgHandle, g_object_unref> drawing(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error));
    if (!drawing) return refuse("no drawing");

    Picture picture(width, height);
    // Cairo draws straight into the picture's own pixels, which start out transparent, so the
    // picture has to outlive the surface.
    const Held<cairo_surface_t, cairo_surface_destroy> surface(
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(picture.pixels.data()),
                                            CAIRO_FORMAT_ARGB32, width, height, width * 4));
    const Held<cairo_t, cairo_destroy> context(cairo_create(surface.get()));
    // The drawing is scaled to fit this rectangle, whatever size the SVG itself states.
    const RsvgRectangle whole{0, 0, static_cast<double>(width), static_cast<double>(height)};
    if (!rsvg_handle_render_document(drawing.get(), context.get(), &whole, &error))
        return refuse("cannot draw");
    cairo_surface_flush(surface.get());
    return picture;
}

Trim trimOf(const Picture& picture) {
    int left = picture.width, top = picture.height, right = -1, bottom = -1;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            if (picture.at(x, y) >> 24 < kFaintest) continue;
            left = std::min(left, x), right = std::max(right, x);
            top = std::min(top, y), bottom = y;
        }
    // Nothing visible leaves `right` at -1 and gives the default single pixel. Otherwise both
    // edges count: columns 3 to 7 are 5 wide.
    if (right < 0) return {};
    return {left, top, right - left + 1, bottom - top + 1};
}

std::string toSheetWebp(const Picture& picture) {
    constexpr int kEffort = 50;
    WebPConfig config;
    // The preset fills the whole configuration, so changes to single fields must follow it. In
    // lossless mode the quality number sets the effort spent, not the fidelity.
    if (!WebPConfigPreset(&config, WEBP_PRESET_DRAWING, kEffort)) return {};
    config.lossless = 1;
    config.near_lossless = 40;  // rounds colours where nobody sees it
    return encode(picture, config);
}

std::string toBackgroundWebp(const Picture& picture) {
    constexpr int kQuality = 86;
    WebPConfig config;
    if (!WebPConfigPreset(&config, WEBP_PRESET_DRAWING, kQuality)) return {};
    config.use_sharp_yuv = 1;  // keeps the edges between strong colours clean
    config.alpha_quality = 90;
    return encode(picture, config);
}

std::string toPng(const Picture& picture) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(picture.width);
    image.height = static_cast<png_uint_32>(picture.height);
    image.format = PNG_FORMAT_RGBA;
    const std::vector<uint8_t> pixels = straightPixels(picture);
    png_alloc_size_t size = 0;
    // The first call has no buffer and only finds the size; the second writes the bytes.
    if (!png_image_write_to_memory(&image, nullptr, &size, 0, pixels.data(), 0, nullptr)) return {};
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels.data(), 0, nullptr)) return {};
    bytes.resize(size);
    return bytes;
}

Picture fromFile(const std::string& bytes) {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    // PNG is tried first; whatever libpng refuses is read as WebP.
    if (png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) {
        image.format = PNG_FORMAT_RGBA;
        // The size depends on the format, which therefore has to be set before.
        pixels.resize(PNG_IMAGE_SIZE(image));
        width = static_cast<int>(image.width), height = static_cast<int>(image.height);
        if (!png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr)) return {1, 1};
    } else {
        const auto* const data = reinterpret_cast<const uint8_t*>(bytes.data());
        if (!WebPGetInfo(data, bytes.size(), &width, &height)) return {1, 1};
        pixels.resize(width * static_cast<std::size_t>(height) * 4);
        if (!WebPDecodeRGBAInto(data, bytes.size(), pixels.data(), pixels.size(), width * 4)) return {1, 1};
    }
    Picture picture(width, height);
    for (std::size_t i = 0; i < picture.pixels.size(); ++i) {
        const uint32_t alpha = pixels[i * 4 + 3];
        // Rounded counterpart of straightPixels: 128 at alpha 128 gives (16384 + 127) / 255 = 64.
        const auto channel = [&](std::size_t at) { return (pixels[i * 4 + at] * alpha + 127) / 255; };
        picture.pixels[i] = alpha << 24 | channel(0) << 16 | channel(1) << 8 | channel(2);
    }
    return picture;
}

void layOver(Picture& to, const Picture& from, int x, int y) {
    // The bounds keep both pictures in range: with x = -5 the columns start at 5, and with nothing
    // in common the loops don't run.
    for (int row = std::max(0, -y); row < std::min(from.height, to.height - y); ++row)
        for (int column = std::max(0, -x); column < std::min(from.width, to.width - x); ++column) {
            const uint32_t above = from.at(column, row);
            uint32_t& below = to.at(x + column, y + row);
            // With premultiplied colours, alpha mixes by the same formula as the channels. 128 at
            // alpha 128 over 255 gives 128 + (255 * 127 + 127) / 255 = 255; the minimum keeps a
            // sum from spilling into the next byte.
            const uint32_t rest = 255 - (above >> 24);
            uint32_t mixed = 0;
            for (int shift = 0; shift < 32; shift += 8)
                mixed |= std::min(255u, (above >> shift & 255) + ((below >> shift & 255) * rest + 127) / 255)
                         << shift;
            below = mixed;
        }
}

}  // namespace pack
