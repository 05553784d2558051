#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

namespace engine {

// A handle for one letter: where it is, how it is turned and coloured. Its label draws it together with all
// others.
class Label::Letter : public Sprite {
public:
    void draw(Renderer&, const Transform&, uint32_t) override {}

    uint32_t cluster = 0;
    Rect home;  // its place in the line, in points of the label
};

}  // namespace engine
