#pragma once

#include <vector>

#include "engine/base/Ref.h"

namespace engine {

// Holds objects until the end of the frame, so that a function can answer a new object without an owner.
// Game thread only; the director drains it once a frame.
class ReleasePool {
public:
    static ReleasePool& shared();

    void add(Ref* object) { objects_.push_back(object); }
    void drain();

private:
    std::vector<Ref*> objects_;
    std::vector<Ref*> draining_;
};

// Hands the caller's reference to the pool.
template <class T>
T* pooled(T* object) {
    if (object) ReleasePool::shared().add(object);
    return object;
}

}  // namespace engine
