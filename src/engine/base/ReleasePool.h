#pragma once

#include <utility>
#include <vector>

#include "engine/base/Ptr.h"
#include "engine/base/Ref.h"

namespace engine {

// Holds objects until the end of the frame, so that a function can answer a new object without an owner.
// For the game thread, whose director drains it once a frame; any other needs a ReleaseScope.
class ReleasePool {
public:
    static ReleasePool& shared();

    void add(Ptr<Ref> object) {
        if (object) objects_.push_back(std::move(object));
    }
    void drain();

private:
    std::vector<Ptr<Ref>> objects_;
    std::vector<Ptr<Ref>> draining_;
};

// Until it ends, its thread has a pool of its own: for what any thread may be the first to load.
class ReleaseScope {
public:
    ReleaseScope();
    ~ReleaseScope();
    ReleaseScope(const ReleaseScope&) = delete;
    ReleaseScope& operator=(const ReleaseScope&) = delete;

private:
    ReleasePool pool_;
    ReleasePool* outer_;
};

}  // namespace engine
