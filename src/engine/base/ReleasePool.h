#pragma once

#include <utility>
#include <vector>

#include "engine/base/Ptr.h"
#include "engine/base/Ref.h"

namespace engine {

// Holds objects until the end of the frame, so that a function can answer a new object without an owner.
// Game thread only; the director drains it once a frame.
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

}  // namespace engine
