#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace engine {

class Image;

// A picture on the graphics card, premultiplied.
class Texture : public Ref {
public:
    static Texture* create(const Image& image);  // null when the card refuses it
    ~Texture() override;
    bool init(const Image& image);
    bool init(int pixelsWide, int pixelsHigh);   // empty, for drawing into

    uint32_t getHandle() const { return handle_; }  // GL name, 0 after a lost context
    int getPixelsWide() const { return pixelsWide_; }
    int getPixelsHigh() const { return pixelsHigh_; }
    Size getContentSize() const;                      // in points, at the content scale of the moment of loading
    const std::string& getPath() const { return path_; }  // full path of its file, empty for others

private:
    friend class TextureCache;

    uint32_t handle_ = 0;
    int pixelsWide_ = 0, pixelsHigh_ = 0;
    float contentScale_ = 1;
    std::string path_;
};

}  // namespace engine
