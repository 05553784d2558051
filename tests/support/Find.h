#pragma once

#include "engine/scene/Node.h"

// All nodes of a class from this one down, as they are drawn.
template <class T>
engine::Vector<T*> find(engine::Node* node) {
    engine::Vector<T*> found;
    if (auto* const match = dynamic_cast<T*>(node)) found.append(match);
    for (engine::Node* const child : node->getChildren()) found.append(find<T>(child));
    return found;
}
