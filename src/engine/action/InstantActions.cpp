/*
 * Carries out the actions that happen in one moment: each init stores a value or function, and
 * execute later applies it to the target.
 */
#include "engine/action/InstantActions.h"

#include "engine/scene/Node.h"

namespace engine {

Call* Call::create(std::function<void()> function) {
    // An empty function is passed on as empty, which execute skips. Wrapped in the lambda below it
    // would count as set and throw when called.
    if (!function) return createWithNode(nullptr);
    return createWithNode([function = std::move(function)](Node*) { function(); });
}

Call* Call::createWithNode(std::function<void(Node*)> function) {
    return engine::create<Call>(std::move(function));
}

bool Call::init(std::function<void(Node*)> function) {
    function_ = std::move(function);
    return true;
}

void Call::execute() {
    if (function_) function_(getTarget());
}

bool Show::init(bool visible) {
    visible_ = visible;
    return true;
}

void Show::execute() { getTarget()->setVisible(visible_); }

bool Place::init(Vec2 position) {
    position_ = position;
    return true;
}

void Place::execute() { getTarget()->setPosition(position_); }

void RemoveSelf::execute() { getTarget()->removeFromParent(); }

}  // namespace engine
