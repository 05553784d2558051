#include "engine/base/ReleasePool.h"

namespace engine {
namespace {

thread_local ReleasePool* scoped = nullptr;  // that of the innermost scope

}  // namespace

ReleasePool& ReleasePool::shared() {
    if (scoped) return *scoped;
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

ReleaseScope::ReleaseScope() : outer_(std::exchange(scoped, &pool_)) {}

ReleaseScope::~ReleaseScope() {
    pool_.drain();
    scoped = outer_;
}

}  // namespace engine
