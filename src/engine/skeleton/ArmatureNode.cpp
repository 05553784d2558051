/*
 * Reports a movement's start and its end back to back from one scheduled callback, never from
 * within play itself.
 */
#include "engine/skeleton/ArmatureNode.h"

namespace engine {

void ArmatureNode::play(const std::string& movement, float blendSeconds, bool loop) {
    scheduleOnce("movement", 0, [this, movement, loop](float) {
        const Ptr<ArmatureNode> self = this;  // the listener may remove it
        report(Movement::Start, movement);
        report(loop ? Movement::LoopComplete : Movement::Complete, movement);
    });
}

void ArmatureNode::report(Movement kind, const std::string& movement) {
    // The copy lets a listener replace or clear onMovement while it runs.
    if (const auto listener = onMovement) listener(this, kind, movement);
}

}  // namespace engine
