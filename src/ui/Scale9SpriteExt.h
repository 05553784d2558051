#pragma once

#include <string>

#include "engine/draw/NineSlice.h"

// A picture that stretches in its middle; empty when it is missing.
class Scale9SpriteExt : public engine::NineSlice {
public:
    static Scale9SpriteExt* createWithFile(const engine::Rect& centre, const std::string& file);
    static Scale9SpriteExt* createWithSpriteFrameName(const std::string& name,
                                                      const engine::Rect& centre = {});
    static Scale9SpriteExt* createWithSpriteFrame(engine::SpriteFrame* frame,
                                                  const engine::Rect& centre = {});
    static Scale9SpriteExt* createWithTexture(engine::Texture* texture, const engine::Rect& rect,
                                              const engine::Rect& centre = {});
    // A frame in another size, in points; it stretches in its very middle. A length of 0 is the frame's own.
    static Scale9SpriteExt* createStretched(const std::string& frame, engine::Size size);
};

// A panel by the number of its frame.
class AlertBackground : public engine::NineSlice {
public:
    using Type = int;
    static AlertBackground* createWithContentSize(const engine::Size& size, Type type);  // in points
};
