#include "engine/draw/PictureFormats.h"

#include <png.h>
#include <webp/decode.h>

#include <csetjmp>
#include <cstdlib>
#include <memory>
#include <vector>

// After <cstdio>, which it needs.
#include <jpeglib.h>

#include "engine/draw/Image.h"

namespace engine {
namespace {

constexpr int kJpegQuality = 90;

const uint8_t* raw(std::string_view bytes) { return reinterpret_cast<const uint8_t*>(bytes.data()); }

void premultiply(std::span<uint8_t> pixels) {
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        const unsigned alpha = pixels[i + 3];
        if (alpha == 255) continue;
        for (std::size_t channel = i; channel < i + 3; ++channel)
            pixels[channel] = static_cast<uint8_t>((pixels[channel] * alpha + 127) / 255);
    }
}

bool decodeWebp(std::string_view bytes, Image& into) {
    WebPDecoderConfig config;
    if (!WebPInitDecoderConfig(&config) ||
        WebPGetFeatures(raw(bytes), bytes.size(), &config.input) != VP8_STATUS_OK ||
        !into.init(config.input.width, config.input.height))
        return false;
    into.setHasAlpha(config.input.has_alpha);
    config.options.use_threads = 1;
    config.output.colorspace = config.input.has_alpha ? MODE_rgbA : MODE_RGBA;
    config.output.is_external_memory = 1;
    config.output.u.RGBA = {into.pixels().data(), 4 * into.getWidth(), into.pixels().size()};
    return WebPDecode(raw(bytes), bytes.size(), &config) == VP8_STATUS_OK;
}

bool decodePng(std::string_view bytes, Image& into) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    bool good = png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()) &&
                into.init(std::min(png.width, png_uint_32(Image::longestSide + 1)),
                          std::min(png.height, png_uint_32(Image::longestSide + 1)));
    if (good) {
        into.setHasAlpha(png.format & PNG_FORMAT_FLAG_ALPHA);
        png.format = PNG_FORMAT_RGBA;
        good = png_image_finish_read(&png, nullptr, into.pixels().data(), 0, nullptr);
    }
    png_image_free(&png);
    if (good && into.hasAlpha()) premultiply(into.pixels());
    return good;
}

// The JPEG library leaves a failure by a jump. No object with a destructor may live in a function that it
// leaves.
struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf back;

    JpegErrors() {
        jpeg_std_error(this);
        error_exit = [](j_common_ptr jpeg) { std::longjmp(static_cast<JpegErrors*>(jpeg->err)->back, 1); };
        output_message = [](j_common_ptr) {};
    }
};

bool decodeJpeg(std::string_view bytes, Image& into) {
    JpegErrors errors;
    jpeg_decompress_struct jpeg;
    jpeg.err = &errors;
    if (setjmp(errors.back)) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, raw(bytes), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    bool good = into.init(jpeg.image_width, jpeg.image_height);
    if (good) {
        into.setHasAlpha(false);
        jpeg.out_color_space = JCS_EXT_RGBA;
        jpeg_start_decompress(&jpeg);
        while (jpeg.output_scanline < jpeg.output_height) {
            JSAMPROW row = into.pixels().data() + std::size_t(4) * jpeg.output_width * jpeg.output_scanline;
            jpeg_read_scanlines(&jpeg, &row, 1);
        }
        good = errors.num_warnings == 0;  // a cut file only warns, and its rest is grey
    }
    jpeg_destroy_decompress(&jpeg);
    return good;
}

// Compresses into memory of the C library, which the caller frees. A failure may leave `bytes` at memory that
// is gone.
bool compressJpeg(const Image& image, unsigned char*& bytes, unsigned long& size) {
    JpegErrors errors;
    jpeg_compress_struct jpeg;
    jpeg.err = &errors;
    if (setjmp(errors.back)) {
        jpeg_destroy_compress(&jpeg);
        return false;
    }
    jpeg_create_compress(&jpeg);
    jpeg_mem_dest(&jpeg, &bytes, &size);
    jpeg.image_width = static_cast<JDIMENSION>(image.getWidth());
    jpeg.image_height = static_cast<JDIMENSION>(image.getHeight());
    jpeg.input_components = 4;
    jpeg.in_color_space = JCS_EXT_RGBX;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, kJpegQuality, TRUE);
    jpeg_start_compress(&jpeg, TRUE);
    while (jpeg.next_scanline < jpeg.image_height) {
        auto* row = const_cast<JSAMPROW>(image.pixels().data()) +
                    std::size_t(4) * jpeg.image_width * jpeg.next_scanline;
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    return true;
}

}  // namespace

bool decodePicture(std::string_view bytes, Image& into) {
    if (bytes.starts_with("RIFF")) return decodeWebp(bytes, into);
    if (bytes.starts_with("\x89PNG")) return decodePng(bytes, into);
    if (bytes.starts_with("\xFF\xD8")) return decodeJpeg(bytes, into);
    return false;
}

std::string encodeJpeg(const Image& image) {
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    if (!compressJpeg(image, bytes, size)) return {};
    const std::unique_ptr<unsigned char, decltype(&std::free)> held(bytes, std::free);
    return {reinterpret_cast<char*>(bytes), size};
}

std::string encodePng(const Image& image) {
    std::vector<uint8_t> straight(image.pixels().begin(), image.pixels().end());
    for (std::size_t i = 0; i < straight.size(); i += 4) {
        const unsigned alpha = straight[i + 3];
        if (alpha == 0 || alpha == 255) continue;
        for (std::size_t channel = i; channel < i + 3; ++channel)
            straight[channel] =
                static_cast<uint8_t>(std::min(255u, (straight[channel] * 255 + alpha / 2) / alpha));
    }
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(image.getWidth());
    png.height = static_cast<png_uint_32>(image.getHeight());
    png.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, straight.data(), 0, nullptr)) size = 0;
    bytes.resize(size);
    return bytes;
}

}  // namespace engine
