#include "engine/scene/Camera.h"

namespace engine {

const Camera* Camera::current() {
    static const Camera camera;
    return &camera;
}

bool Camera::hits(Vec2 screenPoint, const Camera* camera, const Transform& worldToNode, const Rect& rect) {
    const bool flattened = worldToNode.a * worldToNode.d == worldToNode.b * worldToNode.c;
    return camera && !flattened && rect.contains(worldToNode.apply(screenPoint));
}

}  // namespace engine
