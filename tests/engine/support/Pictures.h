/*
 * Packs RGBA pixels, four bytes each in rows without gaps, into WebP bytes in memory, either
 * lossless or at quality 90.
 */
#pragma once

#include <webp/encode.h>

#include <cstdint>
#include <span>
#include <string>

// The bytes of a WebP file; `pixels` hold straight colours.
inline std::string toWebp(std::span<const uint8_t> pixels, int width, int height, bool lossless = true) {
    uint8_t* bytes = nullptr;
    const std::size_t size = lossless
                                 ? WebPEncodeLosslessRGBA(pixels.data(), width, height, 4 * width, &bytes)
                                 : WebPEncodeRGBA(pixels.data(), width, height, 4 * width, 90, &bytes);
    // Copies the bytes before the library's buffer is freed.
    const std::string file(reinterpret_cast<char*>(bytes), size);
    WebPFree(bytes);
    return file;
}
