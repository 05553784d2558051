/*
 * Gives a scene the window's size and, once it is shown, lets a transition leading to it enter it.
 */
#include "engine/scene/Scene.h"

#include "engine/scene/Director.h"
#include "engine/scene/Transition.h"

namespace engine {

bool Scene::init() {
    setContentSize(Director::shared().getWinSize());
    return Node::init();
}

void Scene::setVisible(bool visible) {
    Node::setVisible(visible);
    if (visible && transition_) transition_->enterIncoming();
}

}  // namespace engine
