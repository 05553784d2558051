#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace engine {

class Image;

enum class TextureFormat { Rgba8888, Rgb888 };

// A picture on the graphics card, premultiplied. Without a GL context it knows only its sizes.
class Texture : public Ref {
public:
    static Texture* create(const Image& image);  // null when the card refuses it
    Texture() = default;
    Texture(const Texture&) = delete;
    ~Texture() override;
    bool init(const Image& image) { return init(image, getDefaultFormat()); }
    bool init(const Image& image, TextureFormat format);
    bool init(int pixelsWide, int pixelsHigh);  // transparent, for drawing into

    // What textures are stored as from now on.
    static TextureFormat getDefaultFormat();
    static void setDefaultFormat(TextureFormat format);

    // Replaces a part; rows of four premultiplied bytes a pixel, the upper one first.
    void write(int x, int y, int width, int height, std::span<const uint8_t> pixels);

    // Makes it the texture that the next triangles show. After a lost context it is filled again first.
    void bind();
    uint32_t getHandle() const;  // GL name, 0 when there is none in this context

    int getPixelsWide() const { return pixelsWide_; }
    int getPixelsHigh() const { return pixelsHigh_; }
    Size getContentSize() const;  // in points, at the content scale of the moment of loading
    float getContentScale() const { return contentScale_; }
    const std::string& getPath() const { return path_; }  // full path of its file, empty for others

    // Fills the texture again after a lost context; it is transparent by then and has its old size.
    void setRefill(std::function<void(Texture&)> refill) { refill_ = std::move(refill); }
    void refillFromFile(std::string_view name);

private:
    bool store(int width, int height, const uint8_t* pixels);

    uint32_t handle_ = 0;
    uint32_t context_ = 0;  // the one in which the handle counts
    int pixelsWide_ = 0, pixelsHigh_ = 0;
    TextureFormat format_ = TextureFormat::Rgba8888;
    float contentScale_ = 1;
    std::string path_;
    std::function<void(Texture&)> refill_;
};

}  // namespace engine
