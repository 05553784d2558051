/*
 * Plays a movement on an armature that the caller brings and, if asked, takes the armature from
 * its parent once the movement completes.
 */
#include "ui/UIAnimationLoader.h"

using namespace engine;

UIAnimationLoader* UIAnimationLoader::sharedInstance() {
    static auto* loader = new UIAnimationLoader;  // never destroyed
    return loader;
}

void UIAnimationLoader::playArmature(ArmatureNode* armature, const std::string& movement,
                                     bool removesWhenDone, bool loops) {
    if (!armature || movement.empty()) return;
    // Without removal, a handler that was set earlier stays in place.
    if (removesWhenDone)
        armature->onMovement = [this](ArmatureNode* node, MovementKind kind, const std::string& name) {
            didPlayArmature(node, kind, name);
        };
    armature->play(movement, -1, loops);
}

void UIAnimationLoader::didPlayArmature(ArmatureNode* armature, MovementKind kind, const std::string&) {
    if (armature && kind == MovementKind::Complete) armature->removeFromParent();
}
