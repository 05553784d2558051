#include "engine/base/ReleasePool.h"

namespace engine {

ReleasePool& ReleasePool::shared() {
    static ReleasePool* pool = new ReleasePool;  // never destroyed: objects may go at process end
    return *pool;
}

void ReleasePool::drain() {
    // A destructor may hand over further objects: they go in the same drain.
    while (!objects_.empty()) {
        draining_.swap(objects_);
        draining_.clear();
    }
}

}  // namespace engine
