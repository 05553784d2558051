#pragma once

#include "engine/scene/Node.h"

namespace engine {

class TransitionScene;

// The root of what is on screen: an empty node of window size.
class Scene : public Node {
public:
    static Scene* create() { return engine::create<Scene>(); }
    bool init() override;
    void setVisible(bool visible) override;

private:
    friend class TransitionScene;
    TransitionScene* transition_ = nullptr;  // that leads here and wants to know when this becomes visible
};

}  // namespace engine
