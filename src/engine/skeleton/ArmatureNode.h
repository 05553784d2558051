#pragma once

#include <functional>
#include <string>

#include "engine/scene/Node.h"

namespace engine {

// The older kind of skeletal animation. No file of it is left, so its movements have no length: they start
// and end without a picture.
class ArmatureNode : public Node {
public:
    enum class Movement { Start = 0, Complete = 1, LoopComplete = 2 };

    static ArmatureNode* create() { return engine::create<ArmatureNode>(); }

    void play(const std::string& movement, float blendSeconds = -1, bool loop = false);

    std::function<void(ArmatureNode*, Movement, const std::string&)> onMovement;

private:
    void report(Movement kind, const std::string& movement);
};

}  // namespace engine
