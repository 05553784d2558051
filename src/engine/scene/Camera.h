#pragma once

#include "engine/base/Geometry.h"

namespace engine {

// The eye through which the window shows the world. There is one, and it never moves: points of the screen
// are world points. Handlers of touches ask for it, because they must refuse touches that no eye has seen.
class Camera {
public:
    static const Camera* current();

    // Does this point of the screen lie in a rectangle of a node? A node scaled to nothing is never hit.
    static bool hits(Vec2 screenPoint, const Camera* camera, const Transform& worldToNode, const Rect& rect);
};

}  // namespace engine
