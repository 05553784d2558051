#pragma once

#include "engine/scene/Node.h"

namespace engine {

// The root of what is on screen: an empty node of window size.
class Scene : public Node {
public:
    static Scene* create() { return engine::create<Scene>(); }
    bool init() override;
};

}  // namespace engine
