#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace engine {

// What a platform with compressed textures must know of them. Our art is WebP and PNG: it is all accepted and
// has no effect.
class CompressedTextures {
public:
    static void setPremultipliedAlpha(bool premultiplied) {}
    static void setKey(const std::array<uint32_t, 4>& words) {}
    static void setAlphaFileSuffix(std::string_view suffix) {}  // of a companion file, empty for none
};

}  // namespace engine
