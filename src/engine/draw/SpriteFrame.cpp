/*
 * Stores which part of a texture makes up one picture and how it was trimmed and turned. The short
 * create stands for an untrimmed, upright picture: its offset is zero and its original size is the
 * rectangle's own.
 */
#include "engine/draw/SpriteFrame.h"

#include "engine/base/Create.h"

namespace engine {

SpriteFrame* SpriteFrame::create(Texture* texture, const Rect& rect) {
    return create(texture, rect, false, {}, rect.size());
}

SpriteFrame* SpriteFrame::create(Texture* texture, const Rect& rect, bool rotated, Vec2 offset,
                                 Size originalSize) {
    return engine::create<SpriteFrame>(texture, rect, rotated, offset, originalSize);
}

bool SpriteFrame::init(Texture* texture, const Rect& rect, bool rotated, Vec2 offset, Size originalSize) {
    texture_ = texture;
    rect_ = rect;
    rotated_ = rotated;
    offset_ = offset;
    originalSize_ = originalSize;
    return texture != nullptr;
}

}  // namespace engine
