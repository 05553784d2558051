#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ptr.h"
#include "engine/base/Ref.h"
#include "engine/draw/Texture.h"

namespace engine {

// A part of a texture that shows one picture, perhaps trimmed and turned. All lengths in points.
class SpriteFrame : public Ref {
public:
    // Null without a texture.
    static SpriteFrame* create(Texture* texture, const Rect& rect);
    static SpriteFrame* create(Texture* texture, const Rect& rect, bool rotated, Vec2 offset,
                               Size originalSize);
    bool init(Texture* texture, const Rect& rect, bool rotated, Vec2 offset, Size originalSize);

    Texture* getTexture() const { return texture_; }
    // In the texture, from its upper left corner; the size is that of the picture as it is shown.
    const Rect& getRect() const { return rect_; }
    bool isRotated() const { return rotated_; }  // stored a quarter turn clockwise
    // From the middle of the untrimmed picture to that of the trimmed one.
    Vec2 getOffset() const { return offset_; }
    Size getOriginalSize() const { return originalSize_; }

private:
    Ptr<Texture> texture_;
    Rect rect_;
    bool rotated_ = false;
    Vec2 offset_;
    Size originalSize_;
};

}  // namespace engine
