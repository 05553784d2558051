#pragma once

#include "engine/base/Ptr.h"
#include "engine/base/Ref.h"

namespace tandrel2d {

// What a delivery holds on to while it calls: a call-back may end the target of the next one.
template <class Listener>
struct HeldListener {
    explicit HeldListener(Listener* listener) : listener(listener) {
        // A target that causes the delivery from its own destructor can't be kept any more.
        if (listener->getTarget()->referenceCount() > 0) target = listener->getTarget();
    }
    engine::Ptr<Listener> listener;
    engine::Ptr<engine::Ref> target;
};

}  // namespace tandrel2d
