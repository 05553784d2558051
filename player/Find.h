#pragma once

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

// All nodes of a class from this one down, as they are drawn.
template <class T>
engine::Vector<T*> find(engine::Node* node) {
    engine::Vector<T*> found;
    if (auto* const match = dynamic_cast<T*>(node)) found.append(match);
    for (engine::Node* const child : node->getChildren()) found.append(find<T>(child));
    return found;
}

// The one of its class that lies in front on the screen; null for none.
template <class T>
T* seen() {
    engine::Scene* const scene = engine::Director::shared().getRunningScene();
    const auto matches = [](const engine::Node* node) { return dynamic_cast<const T*>(node); };
    return scene ? dynamic_cast<T*>(scene->findInFront(matches)) : nullptr;
}
